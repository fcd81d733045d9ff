#pragma once
#include <functional>
#include <string_view>

namespace kx {
class PageHost;
}

namespace kx::hall {

// Explains a switch before the user turns it. `confirmed` runs at the button, which closes the card; the cross only
// closes it.
void showSettingHint(PageHost& page, std::string_view text, std::function<void()> confirmed,
                     std::string_view picture = "hall_switch");

}  // namespace kx::hall
