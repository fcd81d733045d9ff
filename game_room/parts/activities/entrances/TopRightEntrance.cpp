/*
 * Places small movable entrances under the top bar on the right: an activity with its time left,
 * and the box of a vote. Both store the latest data in m_data, build their views through open()
 * when first needed, and afterwards only refresh them. changeHideState() then decides whether the
 * frame is seen.
 */
#include "game_room/parts/activities/entrances/TopRightEntrance.h"

#include <cmath>
#include <utility>

#include "foundation/page/ScreenMetrics.h"
#include "game_room/core/LayerManager.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/widgets/looks.h"
#include "game_room/parts/activities/activityLook.h"
#include "platform/Host.h"
#include "platform/services/HostNavigator.h"

namespace kx::room {
namespace {

constexpr double OtherHeight = 50;

}  // namespace

HostView& TopRightEntrance::open(double lower) {
  // Reads m_data at the tap, so the address is that of the latest update, even though the frame
  // was built earlier.
  const auto tapped = [this] {
    if (const std::string there = m_data["gotoUrl"].text(); !there.empty()) m_room.host().navigator.open(there);
  };
  const double statusBar = m_room.screen().statusBarHeight;
  HostView& layer = m_room.layers().getLayerView(LAYER::MIDDLE_LEVEL);
  m_frame = layer.add<KXWolfRoomTouchMoveFloatButton>(m_room.page(), Rect{}, tapped).reach(4, statusBar);
  // The top edge lies under the status bar and the top bar; lower pushes it further down to leave
  // room for another entrance.
  return m_frame->size(m_size.width, m_size.height)
      .right(EntranceMargin)
      .top(statusBar + TopBarHeight + EntranceMargin + lower);
}

void TopRightEntrance::changeHideState() {
  // The frame is only hidden, not destroyed, so it can come back with its views and place.
  if (m_frame) m_frame->gone(hidesEntrances(m_room) || !hasNews());
}

// ---- The activity

KXWolfComponentFloatActiveView::KXWolfComponentFloatActiveView(RoomContext& room)
    : TopRightEntrance(room, {53, 53}), m_timer(room.page().loop(), 1) {}

void KXWolfComponentFloatActiveView::updateFloatActiveData(const Value& data) {
  m_data = data;
  // A count still running for the old data would otherwise close the new entrance.
  m_timer.stop();
  const double duration = data["duration"].num();
  // A duration of 0 means that it is over. A negative one stays valid: the icon shows without a
  // time, and no timer starts.
  if (data["icon"].text().empty() || duration == 0) return m_frame.reset();
  if (!m_frame) {
    HostView& frame = open(0);
    m_icon = frame.add<HostImageView>().fill();
    m_left = frame.add<HostLabel>().font(9, Weight::Semibold).color(white()).align(Align::Center);
    m_left->background(black(0.45)).corner(6).padding({4, 1, 4, 1}).centerX().bottom(4);  // others may stand close
                                                                                          // below
  }
  m_icon->image(data["icon"].text());
  m_left->gone(duration < 0);
  // The end is kept as a point in time, so ticks that come late do not make the count drift.
  m_end = m_room.host().unixTime() + duration;
  if (duration > 0) m_timer.start([this] { countDown(); });
  m_left->text(clockText(int(std::max(duration, 0.))));
  changeHideState();
}

void KXWolfComponentFloatActiveView::countDown() {
  // Rounds up, so 0.4 seconds still read as 1. The thousandth taken off first keeps a tick that is
  // a hair early, with 9.0004 left, from showing 10 instead of 9.
  const int left = int(std::ceil(m_end - m_room.host().unixTime() - 1e-3));
  if (left > 0) return void(m_left->text(clockText(left)));
  m_timer.stop();
  m_frame.reset();
}

// ---- The vote

KXWolfComponentVoteBoxView::KXWolfComponentVoteBoxView(RoomContext& room, std::function<bool()> hasOther)
    : TopRightEntrance(room, {52.5, 57.5}), m_hasOther(std::move(hasOther)) {}

void KXWolfComponentVoteBoxView::build() {
  // Asked once, while building: next to another entrance the box starts 50 lower.
  HostView& frame = open(m_hasOther() ? OtherHeight : 0);
  m_ground = frame.add<HostImageView>().fill();
  m_avatar = frame.add<HostImageView>().size(34, 34).corner(17).centerX().top(5);
  m_strip = frame.add<HostImageView>().height(16).left(0).right(0).bottom(0);
  m_text =
      frame.add<HostLabel>().font(9, Weight::Medium).color(white()).align(Align::Center).left(2).right(2).bottom(2);
}

// The end of another vote does not concern the one that shows.
void KXWolfComponentVoteBoxView::updateFloatActiveData(const Value& data) {
  // Compared before m_data is replaced, while it still holds the vote on show.
  if (data["type"].num() == 1 && data["id"].text() != m_data["id"].text()) return;
  m_data = data;
  if (!m_frame) {
    // Empty data builds no box. If one exists, its pictures and text are emptied below and
    // changeHideState() settles the rest.
    if (data.empty()) return;
    build();
  }
  const std::pair<HostImageView*, Value> pictures[] = {
      {m_avatar.get(), data["avatar"]}, {m_ground.get(), data["bgUrl"]}, {m_strip.get(), data["bottomBgUrl"]}};
  // A view without an address is taken out of sight, so no picture of an earlier vote remains.
  for (const auto& [view, address] : pictures) view->image(address.text()).gone(address.text().empty());
  m_text->text(data["desc"].text()).gone(data["desc"].text().empty());
  changeHideState();
}

}  // namespace kx::room
