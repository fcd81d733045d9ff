#pragma once
#include <functional>
#include <string_view>

#include "platform/views/HostLabel.h"

// Small marks that the seats of several games share.
namespace kx::room {

constexpr Color sexColor(std::string_view sex) { return sex == "F" ? Color{249, 99, 189} : Color{29, 222, 255}; }

// In the shows; orange for a free seat and for whoever wears a mask.
constexpr Color guestColor(std::string_view sex) {
  return sex == "F" ? Color{255, 82, 185} : sex == "M" ? Color{67, 167, 235} : Color{255, 161, 62};
}

// The number of a seat, usually in the colour of its player.
HostLabel& addSeatTag(HostView& parent, int seat, Color ground, double side = 14);

// From here managers reach the seat's menu. Its area is larger than its disc, for fingers.
HostView& addMenuArrow(HostView& marks, std::function<void(HostView& arrow)> open);

}  // namespace kx::room
