#pragma once
#include <functional>
#include <string_view>

namespace kx {
class HostLinearLayout;
}

namespace kx::nimbus {

class NimbusContext;

// Who somebody is in the feed from now on, with the button that leads there.
HostLinearLayout& addPassCard(HostLinearLayout& column, const NimbusContext& nimbus, std::string_view name,
                              std::string_view photo, std::function<void()> enter);

}  // namespace kx::nimbus
