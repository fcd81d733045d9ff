/*
 * Draws the closing row of a room list: a short notice in the middle with a thin line on either
 * side.
 */
#include "game_hall/rooms/EndCell.h"

#include "foundation/color/palette.h"
#include "platform/views/HostLabel.h"

namespace kx::hall {

EndCell::EndCell(HostView& cell, const ListPlace& place) {
  // Margins of 15 at both ends and 95 for the words make 125: at a width of 375 each line is 125
  // long, the second from 235 to 360.
  const double line = (place.hall.width() - 125) / 2;
  HostView& row = cell.add<HostView>().width(Dim::match()).height(16).top(41);
  row.add<HostView>().size(line, 1).left(15).centerY().background(Ink.withAlpha(0.1));
  row.add<HostView>().size(line, 1).left(15 + line + 95).centerY().background(Ink.withAlpha(0.1));
  row.add<HostLabel>().text("没有更多房间了").font(11).color(Ink.withAlpha(0.3)).center();
}

}  // namespace kx::hall
