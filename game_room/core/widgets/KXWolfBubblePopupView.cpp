/*
 * Adds one view that fills the parent and takes the taps, then hangs a label and an arrow on it.
 * Both are placed from the single point `at`, so they move together.
 */
#include "game_room/core/widgets/KXWolfBubblePopupView.h"

#include <utility>

#include "foundation/color/palette.h"
#include "foundation/widgets/TipArrow.h"
#include "platform/views/HostLabel.h"

namespace kx::room {

KXWolfBubblePopupView::KXWolfBubblePopupView(HostView& parent, Point at, std::string_view text, double width,
                                             std::function<void()> tapped)
    : m_view(parent.add<HostView>().fill().swallow().onTap(std::move(tapped))) {
  constexpr double PastSpot = 31.25;  // the bubble's right end
  HostLabel& words = m_view->add<HostLabel>().text(text).font(15).color(white()).lines(0).width(width);
  // The right end is fixed and the width grows to the left: at.x = 300 and width = 200 give a left
  // edge of 131.25 and a right end of 331.25. The top is 10 below the spot and the arrow is 11.5
  // high, so they overlap by 1.5 and leave no gap.
  words.padding({20, 12, 20, 12}).corner(8).background(Magenta).left(at.x + PastSpot - width).top(at.y + 10);
  m_view->add<TipArrow>(TipArrow::Up, Magenta).size(25, 11.5).left(at.x - 6.25).top(at.y);
}

}  // namespace kx::room
