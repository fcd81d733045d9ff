#pragma once
#include <cstdint>
#include <functional>
#include <string>
#include <string_view>

#include "platform/views/Geometry.h"

namespace kx {

enum class Os : std::uint8_t { Android, iOS };

// Facts about the phone and the app. Plain settings: tests and the command line change them freely.
struct HostSystem {
  Os os = Os::Android;
  std::string osVersion = "13";
  int apiLevel = 33;       // of Android
  int appVersion = 11000;  // the app's build number; each system has its own count
  std::string appVersionText = "7.61.0";
  std::string engineVersion = "3.0";
  std::string device = "Phone";
  Size screen{375, 812};
  double scale = 2;  // pixels in a point
  double statusBarHeight = 24;
  double homeBarHeight = 0;  // the strip at the bottom that gestures need
  bool dark = false;
  bool network = true;
  bool lightStatusBar = true;   // white text, as pages ask for it
  bool hidesStatusBar = false;  // as pages ask for it, too
  double keyboardHeight = 291;  // of the keyboard on the screen, which comes with the focus of a text field
  int secondsEastOfUtc = 8 * 3600;
  bool tellsPageEnd = true;  // old apps don't: their pages never hear that they are closed

  bool isIos() const { return os == Os::iOS; }
  bool isAndroid() const { return os == Os::Android; }
  // On old phones a page can't lie below the status bar.
  bool keepsStatusBarApart() const { return isAndroid() && apiLevel < 21; }

  std::function<void()> vibrate;  // only on Android; other phones vibrate through the app

  // Makes the address of a picture from its id. The kind is a size; empty: the album's, 250 pixels wide.
  std::function<std::string(std::string_view id, std::string_view kind)> pictureUrl;
};

}  // namespace kx
