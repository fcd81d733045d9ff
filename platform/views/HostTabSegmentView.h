#pragma once
#include <concepts>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "platform/time/Lifetime.h"
#include "platform/views/HostLabel.h"

namespace kx {

class HostViewPager;

// One title of a strip, with its red point.
class HostTabItem : public Chained<HostTabItem, HostView> {
 public:
  HostTabItem();
  HostTabItem& title(std::string_view text);
  HostTabItem& fontSize(double size);
  HostTabItem& textColor(Color color);
  HostTabItem& textWeight(Weight weight);
  HostTabItem& textAlpha(double alpha);    // of the title alone
  HostTabItem& fixedWidth(double points);  // 0: as the title
  HostTabItem& redPoint(bool shown = true);

  bool isRedPointShown() const;
  double fontSize() const { return m_fontSize; }
  double textWidth() const { return m_textWidth; }  // with a little slack, in whole points
  // The width that the strip lays it out with.
  virtual double contentWidth() const { return m_textWidth; }
  HostLabel& label() const { return *m_label; }

 protected:
  // From the width of the bare text.
  virtual double measuredWidth(double text) const;
  void attached() override;
  HostView& point() const { return *m_redPoint; }

 private:
  void measure();
  Ref<HostLabel> m_label;
  Ref<HostView> m_redPoint;
  double m_fontSize = 16;
  double m_textWidth = 0;
  double m_fixedWidth = 0;
};

// A row of titles above a pager. The titles and the indicator follow a swipe step by step; a tap moves them by
// itself and turns the pager; the selected title is brought into view afterwards. Tabs count from 0.
class HostTabSegmentView : public Chained<HostTabSegmentView, HostView> {
 public:
  // Between two tabs the indicator takes a width between those of both.
  enum class IndicatorWidth : std::uint8_t { Fixed, FitText };

  HostTabSegmentView();
  ~HostTabSegmentView() override;

  // `Item`: a class for the titles, derived from HostTabItem.
  template <std::derived_from<HostTabItem> Item = HostTabItem>
  HostTabSegmentView& titles(std::vector<std::string> titles) {
    return setTitles(titles, [] { return Ref<HostTabItem>(makeRef<Item>()); });
  }
  HostTabSegmentView& title(int tab, std::string_view text);
  // Called for each item: for the existing ones now, for others when they are made.
  HostTabSegmentView& onItem(std::function<void(HostTabItem& item, int tab)> dress);

  // ---- Look
  HostTabSegmentView& normalFontSize(double size);  // 16
  HostTabSegmentView& selectScale(double scale);    // 1.3125: the selected title is drawn at 21
  HostTabSegmentView& normalColor(Color color);
  HostTabSegmentView& selectColor(Color color);  // the normal one until it is set
  HostTabSegmentView& normalAlpha(double alpha);
  HostTabSegmentView& selectAlpha(double alpha);
  HostTabSegmentView& textWeight(Weight both) { return normalWeight(both).selectWeight(both); }
  HostTabSegmentView& normalWeight(Weight weight);
  HostTabSegmentView& selectWeight(Weight weight);
  HostTabSegmentView& leftSpacing(double points);   // 20
  HostTabSegmentView& rightSpacing(double points);  // 0
  HostTabSegmentView& tabSpacing(double points);    // 20
  HostTabSegmentView& tabWidth(double points);      // 0: as the title
  HostTabSegmentView& alignment(Align align);       // of a row that is shorter than the strip

  // Any view, under the selected title. `widen`: how much wider it is half way between two tabs.
  HostTabSegmentView& indicatorView(Ref<HostView> view, double widen = 1);
  HostTabSegmentView& indicatorColor(Color color);  // a short line, when there is no other view
  HostTabSegmentView& indicatorWidth(IndicatorWidth mode);
  HostTabSegmentView& indicatorWidth(std::function<double(int tab)> widthOf);

  // ---- Choice
  int currentIndex() const;
  // Selects a tab without calling any handler.
  HostTabSegmentView& currentIndex(int tab);
  // Like a choice of the user: turns the pager; without a pager `onSelected` is called.
  void select(int tab, bool animated = true);
  // The two follow each other. `turnAnimated`: whether a tap turns the pager with animation.
  HostTabSegmentView& link(HostViewPager& pager, bool turnAnimated = false);

  // The choice changed, by a tap or a swipe. `before` is -1 when there was none.
  HostTabSegmentView& onSelected(const LifeSign& owner, std::function<void(int tab, int before)> handler);
  // Every tap on a title, also on the selected one.
  HostTabSegmentView& onTap(const LifeSign& owner, std::function<void(int tab)> handler);

  HostTabSegmentView& redPoint(int tab, bool shown = true);
  bool isRedPointShown(int tab) const;
  HostTabItem* item(int tab) const;  // nothing when there is none
  int tabCount() const;

 protected:
  void placeChildren(Rect box) override;
  void arrange() override;
  void silenced() override;

 private:
  HostTabSegmentView& setTitles(const std::vector<std::string>& titles, Ref<HostTabItem> (*make)());
  struct State;
  std::unique_ptr<State> m_strip;
};

}  // namespace kx
