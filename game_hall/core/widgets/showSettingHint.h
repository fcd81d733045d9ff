#pragma once
#include <functional>
#include <string_view>

namespace kx {
class PageHost;
}

namespace kx::hall {

// Explains what a switch does before it is turned. `confirmed` hears the button; the card closes with it, or without a
// word by its cross.
void showSettingHint(PageHost& page, std::string_view text, std::function<void()> confirmed,
                     std::string_view picture = "hall_switch");

}  // namespace kx::hall
