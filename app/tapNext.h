#pragma once
#include <optional>
#include <set>
#include <string>

#include "platform/simulated/RecordedPictures.h"
#include "platform/simulated/TestHost.h"
#include "platform/views/HostTableView.h"
#include "platform/views/ViewBackend.h"

namespace kx {

// Whether anything hears of a tap there.
inline bool takesTaps(const TestHost& phone, const HostView* view) {
  const HostView* taker = view ? ViewBackend::takerAt(phone.window(), view->frameInWindow().center()) : nullptr;
  const auto* handlers = taker ? ViewBackend::handlersOf(*taker) : nullptr;
  return (handlers && (handlers->tap || handlers->touch)) || dynamic_cast<const ListCore*>(taker);
}

// Taps on the next text or picture that was not tapped yet, from the top, and tells which. Absent: there is none.
inline std::optional<std::string> tapNext(TestHost& phone, std::set<std::string>& tapped) {
  for (const std::string& text : phone.texts()) {
    if (!tapped.insert(text).second || !takesTaps(phone, phone.find(text))) continue;
    phone.tap(text);
    return text;
  }
  const std::string painting = phone.painting();
  for (const std::string& picture : std::set(phone.pictures.asked.begin(), phone.pictures.asked.end())) {
    if (picture.empty() || painting.find(picture) == painting.npos || !tapped.insert(picture).second) continue;
    if (!takesTaps(phone, phone.findPicture(picture))) continue;
    phone.tapPicture(picture);
    return picture;
  }
  return {};
}

}  // namespace kx
