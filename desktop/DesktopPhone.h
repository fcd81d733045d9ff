#pragma once
#include <string>

#include "desktop/PhoneClock.h"
#include "desktop/PhoneScreen.h"
#include "desktop/Sources.h"
#include "platform/Host.h"

namespace kx {

// A phone on this computer: the real clock, network, fonts and sound, and a screen that a window or a picture shows.
class DesktopPhone {
 public:
  struct Settings {
    std::string folder;     // what the phone keeps; empty: it forgets all when it ends
    bool keyboard = false;  // on the screen
  };
  explicit DesktopPhone(Settings settings);
  ~DesktopPhone();

  PhoneClock clock;
  Sources sources;
  Host host;
  PhoneScreen screen;

  bool isLoading() const;  // pictures, or answers of a server
};

}  // namespace kx
