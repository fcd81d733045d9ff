#include "platform/views/HostCanvasView.h"

#include "platform/views/Painter.h"

namespace kx {

HostCanvasView& HostCanvasView::onDraw(std::function<void(Painter&, Rect)> draw) {
  m_draw = std::move(draw);
  redraw();
  return *this;
}

// Whatever the page's function leaves set ends here.
void HostCanvasView::drawContent(Painter& painter, Rect box) const {
  if (!m_draw) return;
  painter.save();
  m_draw(painter, box);
  painter.restore();
}

}  // namespace kx
