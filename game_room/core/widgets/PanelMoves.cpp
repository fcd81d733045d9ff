/*
 * Moves a view in or out and calls back when the movement ends. Sheets and cards share the flag
 * m_moving and the common ending in start(); side slides have m_sliding, so a slide can run beside
 * a sheet or card. Each flag is taken on entry and given back at the end.
 */
#include "game_room/core/widgets/PanelMoves.h"

#include <algorithm>
#include <utility>

#include "platform/PageHost.h"
#include "platform/views/HostView.h"

namespace kx::room {
namespace {

// Seconds per point, which keeps the speed equal for all widths: 300 points take 0.18 seconds.
constexpr double SlideTimeOfPoint = 0.03 / 50;

}  // namespace

void PanelMoves::bottomWithUpAnimation(HostView& sheet, bool in, Done done) {
  if (std::exchange(m_moving, true)) return;
  // A sheet that was only just built has not been laid out yet.
  const double height = std::max(sheet.size().height, sheet.naturalSize().height);
  // A sheet 400 high comes in from 400 to 0 and leaves from 0 to 400.
  HostAnimation move = m_page.animate(sheet).y(in ? height : 0, in ? 0 : height).seconds(0.25);
  start(std::move(move), in, std::move(done));
}

void PanelMoves::centerEnterAnimation(HostView& card, bool in, Done done) {
  if (std::exchange(m_moving, true)) return;
  HostAnimation move = m_page.animate(card);
  if (in) {
    // Leaving ends at alpha 0, so a card that is shown again must first be made opaque.
    card.alpha(1);
    move.scale(0.2, 1).seconds(0.45).curve(Curve::Overshoot);
  } else {
    move.scale(1, 0).alpha(1, 0).seconds(0.3).curve(Curve::Accel);
  }
  start(std::move(move), in, std::move(done));
}

void PanelMoves::start(HostAnimation move, bool in, Done done) {
  // Whether the movement was completed is ignored: a broken-off one must free the flag too, or all
  // later ones would be dropped.
  move.onEnd(m_life, [this, in, done = std::move(done)](bool) {
    // Freed before `done`, which may therefore start the next movement.
    m_moving = false;
    if (done) done(in);
  });
  move.start();
}

void PanelMoves::playSlideOutAnimation_RightToLeft(HostView& panel, Slide slide, std::function<void()> done) {
  if (std::exchange(m_sliding, true)) return;
  const double width = std::max(panel.size().width, panel.naturalWidth());
  // A page 300 wide moves from 300 to 0 for InFromRight and from 0 to -300 for OutToLeft. Two
  // pages that move together need two objects, since the second call would find m_sliding set.
  const double from = slide == Slide::InFromRight ? width : slide == Slide::InFromLeft ? -width : 0;
  const double to = slide == Slide::OutToRight ? width : slide == Slide::OutToLeft ? -width : 0;
  m_page.animate(panel)
      .x(from, to)
      .seconds(width * SlideTimeOfPoint)
      .onEnd(m_life,
             [this, done = std::move(done)](bool) {
               m_sliding = false;
               if (done) done();
             })
      .start();
}

}  // namespace kx::room
