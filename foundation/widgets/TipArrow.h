#pragma once
#include "platform/views/HostView.h"

namespace kx {

// The small triangle by which a bubble points at something, in the bubble's own colour.
class TipArrow : public Chained<TipArrow, HostView> {
 public:
  static constexpr Size Usual{24, 10};
  enum Way : bool { Down, Up };
  TipArrow(Way way, Color color) : m_way(way), m_color(color) { size(Usual.width, Usual.height); }

 protected:
  void drawContent(Painter& painter, Rect box) const override;

 private:
  const Way m_way;
  const Color m_color;
};

}  // namespace kx
