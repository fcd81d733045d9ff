/*
 * Builds the small room's bar from three pills, for the way back, for name, id and heat, and for
 * the online count. The labels made on the way are kept, and the update methods only rewrite their
 * texts.
 */
#include "game_room/parts/top_bar/KXWolfSmallRoomTopInfo.h"

#include <algorithm>
#include <utility>

#include "game_room/core/state/RoomInfo.h"
#include "game_room/core/widgets/shortNumbers.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLinearLayout.h"

namespace kx::room {
namespace {

constexpr double PillSide = 34, Edge = 10;
constexpr int MostCounted = 99;

HostView& addPill(HostView& bar) {
  // Half the height as the corner makes the ends round, 17 for 34.
  return bar.add<HostView>().height(PillSide).centerY().corner(PillSide / 2).background(white(0.1));
}

}  // namespace

KXWolfSmallRoomTopInfo::KXWolfSmallRoomTopInfo(HostView& bar, std::function<void()> close) {
  HostView& back = addPill(bar).width(PillSide).left(Edge);
  back.add<HostImageView>().image("back").size(24, 24).center().onTap(std::move(close));
  addInfo(bar);
  addOnline(bar);
  // Writes to m_hot, so it must come after addInfo has made that label.
  refreshHot({});
}

void KXWolfSmallRoomTopInfo::addInfo(HostView& bar) {
  // The back pill ends at 10 + 34 = 44, which leaves a gap of 6.
  HostView& pill = addPill(bar).left(50);
  m_name =
      pill.add<HostLabel>().text("zire").font(13, Weight::Bold).color(white()).height(14).margin({Edge, 5, Edge, 15});
  HostLinearLayout& row = pill.add<HostLinearLayout>().across().height(10).margin({Edge, 21, Edge, 3});
  row.contentGravity({Align::Start, Align::Center});
  m_id = row.add<HostLabel>().font(9).color(white(0.6));
  row.add<HostImageView>().image("hot").size(6, 7).marginLeft(3);
  m_hot = row.add<HostLabel>().font(9, Weight::Medium).color(white(0.6)).marginLeft(2);
}

void KXWolfSmallRoomTopInfo::addOnline(HostView& bar) {
  HostView& pill = addPill(bar).width(60).right(Edge);
  pill.add<HostImageView>().image("online").size(24, 24).left(3).centerY();
  m_online = pill.add<HostLabel>().text("0").font(12).color(white()).align(Align::Center);
  m_online->left(30).right(5).height(14).centerY();
}

void KXWolfSmallRoomTopInfo::updateRoomName(const Value& name) {
  if (name) m_name->text(name.text());
}

void KXWolfSmallRoomTopInfo::refreshRoomId(const Value& id) {
  if (id) m_id->text(id.text());
}

// Unlike the other values, an absent heat isn't skipped but shown as 0.
void KXWolfSmallRoomTopInfo::refreshHot(const Value& hot) { m_hot->text(HBZShortNum(hot ? hot : Value(0))); }

void KXWolfSmallRoomTopInfo::refreshOnlineNum(const Value& count) {
  if (!count) return;
  // Held at 0 from below before the upper limit is looked at: -3 gives 0, 99 gives 99 and 100
  // gives 99+.
  const int online = std::max(asInt(count), 0);
  m_online->text(online > MostCounted ? "99+" : std::to_string(online));
}

}  // namespace kx::room
