#pragma once
#include <functional>
#include <string_view>

#include "platform/views/HostView.h"

namespace kx {

// Congratulates on a new level of nobility, above all else on the layer. `open` hears that the user wants to see what
// it brings.
Ref<HostView> showNobilityCard(HostView& layer, std::string_view levelName, std::string_view icon,
                               std::function<void()> open);

}  // namespace kx
