#pragma once
#include <string>

#include "desktop/PhoneClock.h"
#include "desktop/PhoneScreen.h"
#include "desktop/Sources.h"
#include "desktop/Speaker.h"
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

  Speaker speaker;
  PhoneClock clock;
  Sources sources;
  Host host;
  PhoneScreen screen;

  bool isLoading() const;  // pictures, or answers of a server

  // Somebody rings: the call takes the microphone from the room that has it, and gives it back when it ends.
  void call(bool begins);
  bool isCalling() const { return m_isCalling; }

  // The look that its user has chosen in its settings, also while pages are open.
  void turnDark(bool dark);

  // The app goes to the background, or comes back. Rooms ask to hear of it.
  void hide(bool hidden);

 private:
  bool m_isCalling = false, m_isHidden = false, m_tellsWhenHidden = false;
};

}  // namespace kx
