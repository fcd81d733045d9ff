/*
 * Stacks two round sides of equal size in one view, with the gift in front at first and the head
 * hidden behind it. Progress from 0 to 1 is stored by setProgress(), which has the canvas drawn
 * again; the countdown is a timer that feeds it. The turn is separate from the countdown: it runs
 * once, swaps the two sides part of the way through and then reports its end.
 */
#include "game_room/core/widgets/KXWolfCompanyGiftAnimationView.h"

#include <algorithm>
#include <utility>

#include "game_room/core/KXWolfBridge.h"
#include "game_room/core/RoomContext.h"
#include "platform/views/Painter.h"

namespace kx::room {
namespace {

constexpr Color RingColor{225, 222, 32}, HeadGround{255, 222, 255};
constexpr double RingWidth = 2;

}  // namespace

KXWolfCompanyGiftAnimationView::KXWolfCompanyGiftAnimationView(RoomContext& room, double diameter,
                                                               std::string_view gift, std::string_view head,
                                                               GiftRing ring)
    : m_room(room), m_ring(ring), m_countdown(room.page().loop(), 1, 59) {
  const double inside = diameter - 2 * RingWidth;
  const auto addDisc = [](HostView& parent, double side, Color color) -> HostView& {
    return parent.add<HostView>().size(side, side).corner(side / 2).center().background(color);
  };
  size(diameter, diameter).center();
  m_giftSide = addDisc(*this, diameter, black());
  // The order of adding is the order of stacking: the sector lies at the bottom, the smaller black
  // disc covers all but its rim, and the picture comes on top.
  m_canvas =
      m_giftSide->add<HostCanvasView>().fill().onDraw([this](Painter& painter, Rect box) { drawRing(painter, box); });
  addDisc(*m_giftSide, inside, black());
  HostImageView& picture =
      m_giftSide->add<HostImageView>().image(gift).size(inside, inside).corner(inside / 2).center();
  room.page().animate(picture).scale(0.6, 1).seconds(1).andBack().times(HostAnimation::Forever).start();

  m_headSide = addDisc(*this, diameter, HeadGround).hidden();
  m_head = m_headSide->add<HostImageView>().size(inside, inside).corner(inside / 2).center();
  updateHeadView(head);
}

// The disc over it leaves a rim of the sector.
void KXWolfCompanyGiftAnimationView::drawRing(Painter& painter, Rect box) const {
  // The start stays and the end moves back. With the default ring a progress of 0.25 leaves 270 -
  // 90 + 90 = 270 degrees from -90; at 1 nothing is left to draw.
  const double sweep = m_ring.endAngle - 360 * m_progress - m_ring.startAngle;
  if (sweep <= 0) return;
  painter.fill(Path().moveTo(box.center()).arc(box.center(), box.width / 2, m_ring.startAngle, sweep).close(),
               RingColor);
}

void KXWolfCompanyGiftAnimationView::setProgress(double progress) {
  m_progress = std::clamp(progress, 0., 1.);
  m_canvas->refresh();
}

void KXWolfCompanyGiftAnimationView::startCountdown(const LifeSign& owner, std::function<void()> end) {
  // The timer belongs to this view and may run longer than the owner lives, so the owner is asked
  // again at the moment of the call.
  const auto over = [owner, end = std::move(end)] {
    if (owner.on()) end();
  };
  // m_sixtieths starts at 1, so the first tick sets 2/60 and the 59th sets 60/60, which is an
  // empty ring.
  m_countdown.start([this] { setProgress(++m_sixtieths / 60.); }, over);
}

void KXWolfCompanyGiftAnimationView::updateHeadView(std::string_view avatar) {
  m_head->image(m_room.bridge().pictureUrl(avatar));
}

void KXWolfCompanyGiftAnimationView::showRotatingAnimation(const LifeSign& owner, std::function<void()> end) {
  // A second call is dropped together with its `end`, which is then never called.
  if (std::exchange(m_hasTurned, true)) return;
  // A turn that is broken off doesn't count, and `end` stays silent.
  const auto turned = [end = std::move(end)](bool finished) {
    if (finished) end();
  };
  // It ends at 360 degrees, where the head is upright and not mirrored. The end depends on the
  // caller's life sign, the swap below on this view's own.
  m_room.page().animate(*m_headSide).flip(180, 360).seconds(1).onEnd(owner, turned).start();
  m_room.page().after(0.3, m_life, [this] {
    m_giftSide->hidden();
    m_headSide->hidden(false);
  });
}

}  // namespace kx::room
