#pragma once
#include <vector>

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
  struct Item {
    HostView* view;
    Size size;
  };
  std::vector<Item> measureItems(Size room, bool wraps);
  Size offered(Size room, double length, const Placing& child) const;
  double along(Size size) const { return m_across ? size.width : size.height; }

  bool m_across = false;
  double m_gap = 0;
};

}  // namespace kx
