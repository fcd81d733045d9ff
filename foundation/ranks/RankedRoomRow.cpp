/*
 * Lays out a room's row once and refills it from the server's record. Both show() and showOwn()
 * set the place and hand the common part to fill(), which also fits the name to the width of the
 * texts at the right. The user's own row differs in its plain number and its gap text.
 */
#include "foundation/ranks/RankedRoomRow.h"

#include <algorithm>

#include "foundation/color/palette.h"
#include "foundation/text/ShortNumber.h"

namespace kx {
namespace {

constexpr Color Rose{255, 61, 124};

}  // namespace

RankedRoomRow::RankedRoomRow(HostView& row, PageHost& page, const std::string& onlineMovie) : m_place(row) {
  constexpr double Cover = 55, Left = PlaceMark::Width + Cover + 10;
  HostView& head = row.add<HostView>().size(Cover, Cover).left(PlaceMark::Width).centerY();
  m_cover = head.add<HostImageView>().fill().corner(Cover / 2).image("picture_placeholder");
  m_online = head.add<OnlineMark>(page, onlineMovie);
  m_name = row.add<HostLabel>().font(16).color(Ink).left(Left).centerY();
  m_status = row.add<HostLabel>().font(12).color(Muted).left(Left).centerY(12);
  m_value = row.add<HostLabel>().font(12).color(Rose).right(15).centerY();
  m_gap = row.add<HostLabel>().font(11).color(Muted).right(15).centerY(10);
}

std::string RankedRoomRow::popularity(const Value& value) { return shortCount(value.whole()) + "人气火爆值"; }

void RankedRoomRow::show(const Value& room, const std::string& place) {
  m_place.show(place);
  fill(room);
  m_online->show(isPlaying(room));
}

void RankedRoomRow::showOwn(const Value& room, const std::string& place, const std::string& gap) {
  m_place.show(place, false);
  // Must come before fill(), which measures this label to find the room left for the name.
  m_gap->text(gap);
  fill(room);
  // Value and gap stand 10 above and below the middle; without a gap the value is centred.
  m_value->centerY(gap.empty() ? 0 : -10);
}

void RankedRoomRow::fill(const Value& room) {
  const bool plays = isPlaying(room);
  const std::string cover = room["cover"].text();
  m_cover->image(cover.empty() ? "picture_placeholder" : cover);
  m_value->text(popularity(room["value"]));
  m_name->text(room["name"].text()).centerY(plays ? -11 : 0);
  // 15 is the margin of the texts at the right and 10 the space before them, so a widest text of
  // 60 keeps the name 85 from the edge.
  m_name->marginRight(25 + std::max(m_value->naturalWidth(), m_gap->naturalWidth()));
  m_status->text(plays ? "正在游戏" : "");
}

}  // namespace kx
