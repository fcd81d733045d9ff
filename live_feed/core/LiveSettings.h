#pragma once
#include <string>

namespace kx::live {

// What an operator of the live feed sets.
struct LiveSettings {
  std::string api = "https://live.starnight.example/";

  // Where the title bar's button leads when the service names no other page.
  std::string settingsPage =
      "https://scripts.starnight.example/live_settings/LiveSettings.vela"
      "?_abid=1000717&_ibid=1000718&_iproj=live_settings_ios&_aproj=live_settings_android&supportDark=1";

  std::string slideGuide = "slide_up_guide";  // an animation of 100 x 250 points
};

}  // namespace kx::live
