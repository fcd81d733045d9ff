/*
 * Builds three styles of tab strip inside a box the caller owns, and returns the strip so the
 * caller can go on configuring it. Each strip fills its box; the two styles with a hairline add
 * that line first, so the strip comes after it among the box's children. The lined and capsule
 * styles share one set of fonts and colours through dress().
 */
#include "game_hall/core/widgets/tabStrips.h"

#include <cmath>

#include "foundation/color/palette.h"

namespace kx::hall {
namespace {

// The title's own ground is the capsule.
class RoundTabItem final : public HostTabItem {
 public:
  RoundTabItem() {
    label().height(Dim::match()).marginTop(9).marginBottom(9).corner(16).border(1, black(0.05));
    point().size(10, 10).corner(5).top(5);
  }

 private:
  // The factor and the 30 leave room around the text, rounded up to a whole unit. The tiny
  // subtraction keeps a rounding error from adding one more: a text of 50 gives 53 + 30 = 83 and
  // must not become 84.
  double measuredWidth(double text) const override { return std::ceil(text * 1.06 + 30 - 1e-9); }
};

HostTabSegmentView& dress(HostTabSegmentView& tabs, double fontSize) {
  return tabs.alignment(Align::Start)
      .leftSpacing(15)
      .rightSpacing(15)
      .normalFontSize(fontSize)
      .selectScale(1)
      .normalColor(Ink)
      .normalAlpha(0.4)
      .selectWeight(Weight::Bold);
}

}  // namespace

HostTabSegmentView& addPlainTabs(HostView& box, const std::vector<std::string>& titles) {
  box.add<HostView>().height(1).left(15).right(15).bottom(0).background(Hairline);
  return box.add<HostTabSegmentView>()
      .fill()
      .titles(titles)
      .alignment(Align::Center)
      .normalFontSize(15)
      .selectScale(1.2);
}

HostTabSegmentView& addLinedTabs(HostView& box, const std::vector<std::string>& titles) {
  box.add<HostView>().height(0.5).left(15).right(15).bottom(0).background(Ink.withAlpha(0.05));
  HostTabSegmentView& tabs = dress(box.add<HostTabSegmentView>().fill().titles(titles), 16);
  tabs.indicatorView(makeRef<HostView>()->size(32, 2).corner(1).background(Ink));
  return tabs.indicatorWidth(HostTabSegmentView::IndicatorWidth::FitText);
}

HostTabSegmentView& addRoundTabs(HostView& box, const std::vector<std::string>& titles) {
  return dress(box.add<HostTabSegmentView>().fill().titles<RoundTabItem>(titles), 14).tabSpacing(10);
}

}  // namespace kx::hall
