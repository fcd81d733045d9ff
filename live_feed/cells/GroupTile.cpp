/*
 * Builds a square-pitched tile whose cover carries a tag, a badge and two lines of text. The
 * constructor creates the views once and fillData puts a row's values into them, so a tile can
 * take another row later. The video address is only stored on filling; appear() hands it to the
 * player together with the cover, and disappear() stops it.
 */
#include "live_feed/cells/GroupTile.h"

#include "foundation/color/darkTwins.h"
#include "live_feed/cells/look.h"
#include "live_feed/core/LiveContext.h"
#include "live_feed/core/liveType.h"

namespace kx::live {
namespace {

constexpr double Texts = 60;

}  // namespace

// As high as it is wide, together with the gap below it.
GroupTile::GroupTile(HostView& cell, LiveContext& live) : m_video(live, 0.4, TileCorner) {
  auto& room = cell.add<HostView>().width(Dim::match()).height(live.tileWidth() - LiveContext::TileGap);
  room.marginBottom(LiveContext::TileGap).corner(TileCorner).background(Color::pair({250, 250, 250}, black()));
  m_cover = room.add<HostImageView>().fill().corner(TileCorner).background(Color::pair({240, 240, 240}, black(0.1)));
  auto& texts = room.add<HostView>().width(Dim::match()).height(Texts).bottom(0).touchable(false);
  // Darkens from clear to 0.45 black towards the bottom, so that the white texts stay readable on
  // a bright cover.
  texts.corner(TileCorner, Corners::Bottom).background(Gradient{{white(0), black(0.45)}, Gradient::TopToBottom});
  addDarkMask(room, TileCorner);
  m_title = texts.add<HostLabel>().font(14, Weight::Bold).color(white()).left(10).right(8).top(15);
  m_subTitle = texts.add<HostLabel>().font(12).color(white(0.6)).left(10).right(8).bottom(8);
  m_tag = room.add<TagLabelView>(Gradient::LeftToRight).marginRight(50);  // beside the badge
  room.add<LiveBadge>().right(6).top(6).show(LiveType::Live);
}

void GroupTile::fillData(const Record& row) {
  // love_cover wins when it has text; an empty one falls back to cover.
  m_cover->image(row["love_cover"].text().empty() ? row["cover"].text() : row["love_cover"].text());
  m_tag->fillData(row["tag"]);
  m_title->text(row["first_title"].text());
  m_subTitle->text(row["second_title"].text());
  m_coverVideo = row["cover_video"].text();
}

}  // namespace kx::live
