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

// The next text, or "@" and the next picture, that takes a tap and isn't `known` yet, from the top. Absent: there is
// none.
inline std::optional<std::string> findNext(const TestHost& phone, std::set<std::string>& known) {
  for (const std::string& text : phone.texts()) {
    if (known.insert(text).second && takesTaps(phone, phone.find(text))) return text;
  }
  const std::string painting = phone.painting();
  for (const std::string& picture : std::set(phone.pictures.asked.begin(), phone.pictures.asked.end())) {
    if (picture.empty() || painting.find(picture) == painting.npos || !known.insert(picture).second) continue;
    if (takesTaps(phone, phone.findPicture(picture))) return "@" + picture;
  }
  return {};
}

// Taps on it, and tells which.
inline std::optional<std::string> tapNext(TestHost& phone, std::set<std::string>& tapped) {
  const auto next = findNext(phone, tapped);
  if (!next) return next;
  if (phone.find(*next)) {
    phone.tap(*next);
  } else {
    phone.tapPicture(next->substr(1));
  }
  return next;
}

}  // namespace kx
