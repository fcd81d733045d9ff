#pragma once
#include <set>
#include <string>

#include "platform/simulated/RecordedPictures.h"
#include "platform/simulated/TestHost.h"

namespace kx {

// Taps on the next text or picture that was not tapped yet, from the top. False: there is none.
inline bool tapNext(TestHost& phone, std::set<std::string>& tapped) {
  for (const std::string& text : phone.texts()) {
    if (!tapped.insert(text).second) continue;
    phone.tap(text);
    return true;
  }
  for (const std::string& picture : std::set(phone.pictures.asked.begin(), phone.pictures.asked.end())) {
    if (picture.empty() || !phone.findPicture(picture) || !tapped.insert(picture).second) continue;
    phone.tapPicture(picture);
    return true;
  }
  return false;
}

}  // namespace kx
