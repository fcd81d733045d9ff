#pragma once
#include <cstdint>
#include <optional>
#include <string>

#include "foundation/color/palette.h"
#include "platform/views/HostView.h"

namespace kx {

// A speech bubble that points at something in its parent, and moves when that changes. It lasts as long as this object.
class BubbleTipView {
 public:
  enum ArrowType : std::uint8_t { upType, downType };  // above the content and pointing up, or the other way round
  struct Arrow {
    Point at;  // its tip, in the parent's coordinates
    ArrowType type = downType;
    std::optional<double> relativeX;  // from the bubble's left edge, if that matters
    std::string icon;                 // a picture of its own
    Size size{24, 10};
    Color color = Magenta;  // without a picture
  };

  explicit BubbleTipView(HostView& parent) : m_parent(parent) {}

  // Shows this content, which has a size, or moves the bubble that stands.
  void show(const Ref<HostView>& content, const Arrow& arrow);
  void hide() const;  // until the next `show`
  void dismiss() { m_bubble.reset(); }

 private:
  const Ref<HostView> m_parent;
  Owned<HostView> m_bubble;
};

// Where a bubble stands in so much room, and its arrow within it: above the middle, unless a side is too near.
struct BubblePlace {
  double left = 0, arrowLeft = 0;
};
BubblePlace placeBubble(double room, double width, double arrowWidth, double arrowX,
                        std::optional<double> relativeX = {});

}  // namespace kx
