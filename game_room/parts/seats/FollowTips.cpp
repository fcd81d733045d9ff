/*
 * Puts a hint at a seat: a box of words whose pointer aims at the seat's middle, and a bobbing
 * arrow. The two `add` functions build these parts without placing them, and `besideSeat` works
 * out places by arithmetic alone, so other heads can use either. `show` joins them on the layer
 * and starts the timer that ends in `clear`.
 */
#include "game_room/parts/seats/FollowTips.h"

#include <algorithm>

#include "foundation/color/palette.h"
#include "foundation/page/ScreenMetrics.h"
#include "foundation/widgets/TipArrow.h"
#include "game_room/core/LayerManager.h"
#include "game_room/core/RoomContext.h"
#include "platform/PageHost.h"
#include "platform/views/HostAnimation.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLabel.h"

namespace kx::room {
namespace {

constexpr Size Pointer{15, 5.5}, Arrow{41.4, 52.8};

}  // namespace

HostView& addFollowBox(HostView& parent, std::string_view words, double pointerLeft) {
  HostView& box = parent.add<HostView>().size(FollowBox.width, FollowBox.height).touchable(false);
  HostLabel& label = box.add<HostLabel>().text(words).font(11.5).color(white());
  // The words get 36 of the 41.5, and the pointer fills the rest below them.
  label.size(FollowBox.width, FollowBox.height - Pointer.height).padding({20, 0, 20, 0}).corner(8).background(Blue);
  TipArrow& pointer = box.add<TipArrow>(TipArrow::Down, Blue).size(Pointer.width, Pointer.height);
  pointer.left(pointerLeft).top(FollowBox.height - Pointer.height);
  return box;
}

HostView& addFollowArrow(RoomContext& room, HostView& parent, Size size) {
  // The holder takes the place and the turn from the caller, while the animation moves only the
  // picture inside it, so neither disturbs the other.
  HostView& holder = parent.add<HostView>().size(size.width, size.height).touchable(false);
  HostImageView& arrow = holder.add<HostImageView>().image("follow_arrow").fill();
  room.page().animate(arrow).y(0, 8).seconds(0.5).times(HostAnimation::Forever).start();
  return holder;
}

Point besideSeat(const Rect& seat, Size content, bool above, const ScreenMetrics& screen) {
  constexpr double Slack = 10;
  // On a column of 375, a box 208 wide at a seat from 147 to 183 would reach 381 even after the
  // slack, so it should end with the seat. That would begin at -25, hence the least left edge of
  // 10.
  const bool endsAtSeat = seat.right() + content.width - Slack > screen.column;
  const double left = endsAtSeat ? std::max(seat.right() - content.width, Slack) : seat.x;
  const bool fitsBelow = seat.bottom() + content.height <= screen.height;
  return {left, above || !fitsBelow ? seat.y - content.height : seat.bottom()};
}

void FollowTips::show(const HostView& seat, std::string_view words, bool hideArrow) {
  if (m_box) return;
  HostView& layer = m_room.layers().getLayerView(LAYER::BEFORE);
  const Rect inWindow = seat.frameInWindow();
  const Point corner = layer.fromWindow(inWindow.origin());  // on wide screens the layer lies in the middle
  const Rect place{corner.x, corner.y, inWindow.width, inWindow.height};
  const auto beside = [&](Size content, bool above) { return besideSeat(place, content, above, m_room.screen()); };
  const Point box = beside(FollowBox, true);
  // The pointer's place counts from the box: a seat with its middle at 338 and a box at 148 give
  // 182.5.
  m_box = addFollowBox(layer, words, place.center().x - Pointer.width / 2 - box.x).left(box.x).top(box.y);
  if (!hideArrow) {
    // For content without a size this is the seat's own lower left corner, and the anchor makes
    // the arrow turn about that point.
    const Point arrow = beside({}, false);
    m_arrow = addFollowArrow(m_room, layer, Arrow).anchor(0, 0).rotate(30).left(arrow.x).top(arrow.y);
  }
  m_room.page().after(Seconds, m_time, [this] { clear(); });
}

void FollowTips::clear() {
  // Drops the pending call, so that the old timer cannot end a later tip too early.
  m_time.restart();
  m_box.reset();
  m_arrow.reset();
}

}  // namespace kx::room
