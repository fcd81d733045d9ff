#pragma once
#include <vector>

#include "platform/views/HostView.h"

namespace kx {

// Children one after another, downwards by default. The layout's `contentGravity` places the whole run along the axis;
// a child's own gravity, else the layout's, places it across.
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
  using Items = std::vector<Item>;
  Items items(bool withFollowers) const;  // those that match the breadth follow the others
  std::vector<Item*> byPriority(Items& items) const;
  void measure(Items& items, Size room, bool grows);  // `grows`: the layout is as long as its children
  void measure(Item& item, Size room, double most);
  double lengthOf(const Items& items) const;

  // Lengths run along the axis, breadths across it.
  template <class SizeOrConst>
  auto& length(SizeOrConst& size) const {
    return m_across ? size.width : size.height;
  }
  double& breadth(Size& size) const { return m_across ? size.height : size.width; }
  double lengthOf(const Insets& around) const { return m_across ? around.across() : around.down(); }
  double breadthOf(const Insets& around) const { return m_across ? around.down() : around.across(); }
  bool matchesLength(const Placing& p) const { return m_across ? p.matchesWidth() : p.matchesHeight(); }
  bool matchesBreadth(const Placing& p) const { return m_across ? p.matchesHeight() : p.matchesWidth(); }
  bool wrapsLength() const { return m_across ? placing().wrapsWidth() : placing().wrapsHeight(); }
  bool wrapsBreadth() const { return m_across ? placing().wrapsHeight() : placing().wrapsWidth(); }

  bool m_across = false;
  double m_gap = 0;
};

}  // namespace kx
