#pragma once
#include "platform/views/HostCanvasView.h"

namespace kx {
class PageHost;
}

namespace kx::room {

// Around the seat of whoever wears the crown runs a light, in any size.
class CrownFrame {
 public:
  CrownFrame(PageHost& page, HostView& seat);
  void show(bool isCrowned, Color color);

 private:
  void draw(Painter& painter) const;

  PageHost& m_page;
  const Ref<HostCanvasView> m_view;
  Color m_color;
  double m_way = 0;  // of the light, from the upper left corner round to it
  bool m_runs = false;
  Lifetime m_life;
};

}  // namespace kx::room
