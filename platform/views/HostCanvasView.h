#pragma once
#include <functional>

#include "platform/views/HostView.h"

namespace kx {

// Calls a function of its page to draw itself. The function may only paint.
class HostCanvasView : public Chained<HostCanvasView, HostView> {
 public:
  HostCanvasView& onDraw(std::function<void(Painter& painter, Rect box)> draw);
  void refresh() { redraw(); }

 protected:
  void drawContent(Painter& painter, Rect box) const override;
  void silenced() override { m_draw = nullptr; }

 private:
  std::function<void(Painter&, Rect)> m_draw;
};

}  // namespace kx
