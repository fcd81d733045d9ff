#pragma once
#include "platform/views/HostView.h"

namespace kx {

// Children one after another, downwards unless told. The own `contentGravity` places the whole run along the
// axis; a child's own gravity, else the container's, places it across.
class HostLinearLayout : public Chained<HostLinearLayout, HostView> {
 public:
  HostLinearLayout& across(bool horizontal = true);
  HostLinearLayout& gap(double between);

 protected:
  Size measureContent(Size most) override;
  void placeChildren(Rect box) override;

 private:
  bool m_across = false;
  double m_gap = 0;
};

}  // namespace kx
