/*
 * Makes two kinds of tip. The bubble with its arrow below gets its texts and height when it is
 * made, but its width and place only in `attached`, from the window and the measured words; it
 * removes itself when the window's size changes. The pointer tip needs no such step: a stack at
 * the right of a covering view holds the arrow and the words, and a tap on the cover ends it.
 */
#include "foundation/widgets/KXBubbleTipView.h"

#include "foundation/color/palette.h"
#include "foundation/widgets/TipArrow.h"
#include "platform/views/HostLabel.h"
#include "platform/views/HostLinearLayout.h"
#include "platform/views/PageWindow.h"

namespace kx {
namespace {

constexpr double FontSize = 15, FromEnd = 27;  // the arrow's middle, where it stands at one end

class KXBubbleTipView : public Chained<KXBubbleTipView, HostView> {
 public:
  // Only what does not depend on the window is set here. The height takes in the arrow, which
  // hangs directly below the words.
  KXBubbleTipView(std::string_view text, double arrowX, TipPlace place) : m_arrowX(arrowX), m_place(place) {
    const bool isTall = place == TipPlace::TwoLinesAtEdge;
    const double height = isTall ? 63 : 45;
    m_edge = isTall ? 12 : 0;
    m_text = add<HostLabel>().text(text).font(FontSize).color(white()).align(Align::Center).lines(isTall ? 2 : 1);
    m_text->width(Dim::match()).height(height).padding({m_edge, 0, m_edge, 0}).corner(8).background(Azure);
    m_arrow = add<TipArrow>(TipArrow::Down, Azure).top(height);
    this->height(height + TipArrow::Usual.height);
  }

 protected:
  // Only now the fonts and the screen are known.
  void attached() override {
    window()->onSizeChanged(*this, [this](Size) { removeFromParent(); });  // what it points at has moved
    // The label's own padding is taken off, so that `words` is the text alone.
    const double screen = window()->size().width, words = m_text->naturalWidth() - 2 * m_edge;
    double width = words + 30, left = 0, arrow = 0;
    switch (m_place) {
      case TipPlace::ArrowAtLeft: left = m_arrowX - FromEnd, arrow = FromEnd - 12; break;
      // The 12 leads from the arrow's left side to its middle. With `arrowX` 100 and words of 90
      // the width is 120, `left` 40 and `arrow` 48, so the middle is at 40 + 48 + 12 = 100.
      case TipPlace::ArrowInMiddle: left = m_arrowX - width / 2, arrow = width / 2 - 12; break;
      case TipPlace::ArrowAtRight: left = m_arrowX - width + FromEnd, arrow = width - FromEnd - 12; break;
      // `arrowX` plays no part here. On a screen of 375, words of 200 give a width of 135, `left`
      // 230 and `arrow` 68: the arrow's middle is at 310, which is 65 from the right.
      case TipPlace::TwoLinesAtEdge:
        width = words / 2 + 35;
        left = screen - width - 10;
        arrow = width - 67;
    }
    // A bubble that would pass the right side is moved back to end there, and the arrow is worked
    // out again to keep pointing at `arrowX`. On a screen of 375 with `arrowX` 350 and a width of
    // 120, `left` becomes 255 and `arrow` 83.
    if (left + width > screen) {
      left = screen - width;
      arrow = m_arrowX - left - 12;
    }
    this->width(width).left(left);
    m_arrow->left(arrow);
  }

 private:
  const double m_arrowX;
  const TipPlace m_place;
  double m_edge;  // free room beside the words
  Ref<HostLabel> m_text;
  Ref<TipArrow> m_arrow;
};

}  // namespace

Ref<HostView> makeBubbleTip(std::string_view text, double arrowX, TipPlace place) {
  return makeRef<KXBubbleTipView>(text, arrowX, place);
}

HostView& showPointerTip(HostView& parent, const PointerTip& tip) {
  HostView& cover = parent.add<HostView>().fill();
  cover.onTap([&cover] { silence(cover); });
  // The cover fills the parent, so `top` and `right` count from the parent's edges. The arrow goes
  // into the stack first and so stands above the words.
  HostLinearLayout& stack = cover.add<HostLinearLayout>().top(tip.top).right(tip.right);
  stack.add<TipArrow>(TipArrow::Up, tip.ground).right(10);
  HostLabel& words = stack.add<HostLabel>().text(tip.text).font(tip.fontSize).color(tip.color).lines(0);
  words.padding({tip.beside, tip.above, tip.beside, tip.above}).corner(tip.corner).background(tip.ground);
  return cover;
}

}  // namespace kx
