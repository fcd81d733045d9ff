#pragma once
#include <functional>
#include <string_view>
#include <vector>

#include "platform/time/Lifetime.h"
#include "platform/views/HostView.h"

namespace kx::room {

class RoomContext;

struct MenuChoice {
  std::string_view title;
  std::function<void()> choose;
  std::string_view icon = {};
};

// What a button offers, as icons side by side on a dark ground above it. A choice or a tap beside it closes it.
void showStripAbove(RoomContext& room, HostView& layer, const HostView& button, const std::vector<MenuChoice>& choices,
                    const LifeSign& owner);

}  // namespace kx::room
