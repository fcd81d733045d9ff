/*
 * Shows a room as a cover with tags, a shaded foot with title, level and city, and a button to
 * follow. fillData sets them and stores the address of the video, which appear later hands to the
 * player. The texts must end short of the button while it is shown, so their margin is worked out
 * again after a fill and after a follow.
 */
#include "live_feed/cells/RoomTile.h"

#include "foundation/color/darkTwins.h"
#include "foundation/events/EventBus.h"
#include "live_feed/cells/look.h"
#include "live_feed/core/LiveContext.h"
#include "platform/Host.h"
#include "platform/services/HostSystem.h"
#include "platform/views/HostLinearLayout.h"

namespace kx::live {
namespace {

// ButtonRoom counts from the tile's edge: 6 up to the button and 58 for the button itself, whose
// paddings alone take 30.
constexpr double LineGap = 7, Shade = 72, ButtonRoom = 64;
constexpr Color Letters = Color::pair(white(), white(0.8));

}  // namespace

RoomTile::RoomTile(HostView& cell, LiveContext& live) : m_video(live, 0.4, TileCorner) {
  const double side = live.tileWidth();
  auto& room = cell.add<HostView>().width(Dim::match()).height(side + 1).marginBottom(LineGap).corner(TileCorner);
  room.background(Color::pair({240, 240, 240}, black()));
  m_cover = room.add<HostImageView>().fill().corner(TileCorner);
  m_tags = room.add<NewTagView>(TileCorner, live.host().system.isIos() ? Weight::Bold : Weight::Regular);
  room.add<HostView>()
      .width(Dim::match())
      .height(Shade)
      .bottom(0)
      .corner(TileCorner, Corners::Bottom)
      .touchable(false)
      .background(Gradient{{black(0), black(0.45)}, Gradient::TopToBottom});
  addDarkMask(room, TileCorner);

  auto& texts = room.add<HostLinearLayout>().gap(2).left(8).right(8).bottom(6).touchable(false);
  m_texts = texts;
  m_title = texts.add<HostLabel>().font(14, Weight::Bold).color(Letters).lines(2);
  auto& line = texts.add<HostLinearLayout>().across().gap(4).height(16);
  m_level = line.add<HostImageView>().height(12).centerY();
  m_city = line.add<HostLabel>().font(11).color(Letters).alpha(0.8).centerY();
  // Needs the room's view as its parent, which exists only here in the body, hence the optional.
  m_follow.emplace(room, live, FollowButton::Filled);
  m_follow->view().right(6).bottom(6);
  // Registered after the button's own listener, as makeRoom reads whether the button is gone.
  live.events().on<StreamerFollowed>(m_life, [this](const auto&) { makeRoom(); });
}

void RoomTile::fillData(const Record& row) {
  m_cover->image(row["cover"].text());
  m_tags->update(row["tagList"]);
  m_title->text(row["title"].text());
  m_level->image(row["level_icon"].text()).gone(row["level_icon"].text().empty());
  m_city->text(row["city"].text());
  m_follow->fillData(row);
  // Comes after the button is filled, since that decides whether it is gone.
  makeRoom();
  m_coverVideo = row["cover_video"].text();
}

void RoomTile::makeRoom() const { m_texts->marginRight(m_follow->view().isGone() ? 8 : ButtonRoom); }

}  // namespace kx::live
