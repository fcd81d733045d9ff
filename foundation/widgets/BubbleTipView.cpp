/*
 * Places a speech bubble and its arrow in a parent view. `show` makes the bubble once and refills
 * it on later calls; `placeBubble` works out the horizontal positions from plain numbers, and the
 * vertical ones follow from the arrow's direction. `hide` keeps the bubble for the next `show`,
 * while after `dismiss` a new one is built.
 */
#include "foundation/widgets/BubbleTipView.h"

#include "foundation/widgets/TipArrow.h"
#include "platform/views/HostImageView.h"
#include "platform/views/PageWindow.h"

namespace kx {
namespace {

constexpr double Edge = 15, NearEdge = 40;

}  // namespace

BubblePlace placeBubble(double room, double width, double arrowWidth, double arrowX, std::optional<double> relativeX) {
  // The arrow's offset is fixed, so the bubble moves instead: a tip at 100, an arrow 24 wide and
  // an offset of 20 put it at 68.
  if (relativeX) return {arrowX - arrowWidth / 2 - *relativeX, *relativeX};
  const double roomRight = room - arrowX;
  if (width / 2 < arrowX && width / 2 < roomRight) return {arrowX - width / 2, (width - arrowWidth) / 2};
  if (arrowX <= width / 2) {
    const double left = arrowX > NearEdge ? Edge : 0;
    // Keeps the arrow's middle on `arrowX`: for a tip at 50 the bubble stands at 15, and an arrow
    // 24 wide begins at 23 within it.
    return {left, arrowX - left - arrowWidth / 2};
  }
  const double right = roomRight < NearEdge ? 0 : Edge;
  // The same from the right: in a room of 375, a bubble 200 wide with its tip at 325 stands at
  // 160, its arrow at 153.
  return {room - right - width, width - (roomRight - right) - arrowWidth / 2};
}

void BubbleTipView::show(const Ref<HostView>& content, const Arrow& arrow) {
  if (!m_bubble) {
    m_bubble = m_parent->add<HostView>();
    if (PageWindow* window = m_parent->window())
      window->onSizeChanged(*m_bubble, [this](Size) { dismiss(); });  // what it speaks of has moved
  }
  m_bubble->removeAll();
  const Size size = content->size();
  const BubblePlace place =
      placeBubble(m_parent->size().width, size.width, arrow.size.width, arrow.at.x, arrow.relativeX);
  const bool isDown = arrow.type == downType;
  // A tip that points down is the bubble's lower end: at 200, with content 60 high and an arrow of
  // 10, the top is 130.
  m_bubble->left(place.left).top(isDown ? arrow.at.y - size.height - arrow.size.height : arrow.at.y).hidden(false);
  m_bubble->insert(content);
  content->left(0).top(isDown ? 0 : arrow.size.height);

  HostView& tip =
      arrow.icon.empty()
          ? m_bubble->add<TipArrow>(isDown ? TipArrow::Down : TipArrow::Up, arrow.color)
          : static_cast<HostView&>(m_bubble->add<HostImageView>().image(arrow.icon).fit(PictureFit::Stretch));
  tip.size(arrow.size.width, arrow.size.height).left(place.arrowLeft).top(isDown ? size.height : 0);
}

void BubbleTipView::hide() const {
  if (m_bubble) m_bubble->hidden();
}

}  // namespace kx
