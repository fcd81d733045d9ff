#pragma once
#include <string>
#include <string_view>

#include "platform/views/HostLabel.h"

namespace kx::room {

constexpr Color sexColor(std::string_view sex) { return sex == "F" ? Color{249, 99, 189} : Color{29, 222, 255}; }

// The number of a seat, usually in the colour of its player.
inline HostLabel& addSeatTag(HostView& parent, int seat, Color ground, double side = 14) {
  HostLabel& tag = parent.add<HostLabel>().text(std::to_string(seat)).align(Align::Center);
  return tag.font(side * 0.64, Weight::Bold).color(white()).size(side, side).corner(side / 2).background(ground);
}

}  // namespace kx::room
