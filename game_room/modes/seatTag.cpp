/*
 * Adds two small marks to a seat's views and hands each back, so that the caller can place it.
 */
#include "game_room/modes/seatTag.h"

#include <string>
#include <utility>

#include "platform/views/HostImageView.h"

namespace kx::room {

HostLabel& addSeatTag(HostView& parent, int seat, Color ground, double side) {
  HostLabel& tag = parent.add<HostLabel>().text(std::to_string(seat)).align(Align::Center);
  // Half the side as corner makes a disc; a side of 14 gives a font of 8.96.
  return tag.font(side * 0.64, Weight::Bold).color(white()).size(side, side).corner(side / 2).background(ground);
}

HostView& addMenuArrow(HostView& marks, std::function<void(HostView& arrow)> open) {
  HostView& arrow = marks.add<HostView>().size(24, 24);
  arrow.add<HostView>().size(16, 16).center().corner(8).background(black(0.45));
  arrow.add<HostImageView>().image("arrow_down").size(10, 10).center();
  // The handler belongs to the arrow it refers to, so open gets the very view that was tapped.
  return arrow.onTap([&arrow, open = std::move(open)] { open(arrow); });
}

}  // namespace kx::room
