#pragma once
#include <string>

#include "platform/views/HostLabel.h"

namespace kx::room {

// The number of a seat, usually in the colour of its player.
inline HostLabel& addSeatTag(HostView& parent, int seat, Color ground, double side = 14) {
  HostLabel& tag = parent.add<HostLabel>().text(std::to_string(seat)).align(Align::Center);
  return tag.font(side * 0.64, Weight::Bold).color(white()).size(side, side).corner(side / 2).background(ground);
}

}  // namespace kx::room
