/*
 * Shows a scrolled row of titles and moves the choice between them, by a tap, by code or along
 * with a linked pager. What is seen comes from one Blend, two tabs and the way between them:
 * show() turns it into sizes, weights and colours, and placeIndicator() reads it again once the
 * row is laid out. `current` is the chosen tab and can differ from the blend while titles are
 * moving. switchTo() drives the blend by an animation and sets `switching`, which shuts out the
 * pager's scroll reports until endSwitch().
 */
#include "platform/views/HostTabSegmentView.h"

#include <algorithm>
#include <cmath>
#include <optional>
#include <utility>

#include "platform/PageHost.h"
#include "platform/time/Listeners.h"
#include "platform/views/HostLinearLayout.h"
#include "platform/views/HostScrollView.h"
#include "platform/views/HostViewPager.h"
#include "platform/views/PageWindow.h"

namespace kx {
namespace {

constexpr double SwitchTime = 0.25;
constexpr double NearTab = 0.005;  // of the way between two tabs: as good as there
// The selected title is brought into view when the titles have stood still for so long.
constexpr double PauseAtRest = 0.05, PauseOnTheWay = 0.2;

double between(double a, double b, double way) { return a + (b - a) * way; }

}  // namespace

// Callbacks of the pager, the titles and the timers hold its address, so it stays in one place on
// the heap for as long as the strip lives.
struct HostTabSegmentView::State {
  explicit State(HostTabSegmentView& itsStrip) : strip(itsStrip) {}
  HostTabSegmentView& strip;
  HostScrollView* scroll = nullptr;
  HostLinearLayout* row = nullptr;
  std::vector<Ref<HostTabItem>> items;
  std::function<void(HostTabItem&, int)> dress;

  struct Look {
    double alpha = 1;
    Weight weight = Weight::Regular;
  } normal, selected;
  double fontSize = 16, scale = 1.3125;
  Color color = black();
  // Unset, the selected title has the normal colour, also when that changes later.
  std::optional<Color> selectColor;
  double leftSpacing = 20, rightSpacing = 0, tabSpacing = 20, tabWidth = 0;

  Ref<HostView> indicator;
  // The first is the indicator's own width, used when `widthOf` is empty; `widen` is how many
  // times as wide it gets midway between two tabs.
  double indicatorWidth = 0, widen = 1;
  std::function<double(int)> widthOf;

  // The titles stand between two tabs while a finger or an animation moves them, else `from` and `to` are one.
  struct Blend {
    int from = 0, to = 0;
    double way = 0;
  } blend;
  // The tab last chosen. During a switch started by a tap it is still the old one until the pager
  // reports the new page.
  int current = 0;
  HostAnimation::Running running;
  bool switching = false;

  Ref<HostViewPager> pager;
  bool turnAnimated = false;
  Listeners<int, int> onSelected;
  Listeners<int> onTap;
  double width = 0;  // as it was laid out last
  Lifetime switches, reveal, links;

  // Null for a number outside the row, which callers use to pass over tabs that do not exist.
  HostTabItem* item(int tab) const {
    return tab >= 0 && tab < int(items.size()) ? items[std::size_t(tab)].get() : nullptr;
  }
  void add(const Ref<HostTabItem>& made, std::string_view title);
  void tapped(int tab);
  void space();
  void style();
  void styleItem(int tab, double way, bool chosen);
  void show(Blend now);
  void rest(int tab);
  void switchTo(int tab);
  void endSwitch();
  int startOfSwitch(int from, int to) const;
  void choose(int tab);
  void revealLater(double pause);
  void bringIntoView();
  double centerOf(int tab) const;
  double indicatorWidthAt(int tab) const;
  void placeIndicator();
};

HostTabSegmentView::HostTabSegmentView() : m_strip(std::make_unique<State>(*this)) {
  m_strip->scroll = &add<HostScrollView>().across().indicator(false).fill();
  m_strip->row = &m_strip->scroll->add<HostLinearLayout>().across().width(Dim::wrap()).height(Dim::match());
}

HostTabSegmentView::~HostTabSegmentView() = default;

void HostTabSegmentView::silenced() {
  State& state = *m_strip;
  // Ends the animation, the delayed scrolling and the pager's callbacks. The restart of `links`
  // also tells tapped() that its handler has silenced the strip.
  state.switches.restart(), state.reveal.restart(), state.links.restart();
  state.onSelected.clear(), state.onTap.clear();
  state.dress = nullptr, state.widthOf = nullptr;
}

// ---- Titles

HostTabSegmentView& HostTabSegmentView::setTitles(const std::vector<std::string>& titles, Ref<HostTabItem> (*make)()) {
  State& state = *m_strip;
  state.row->removeAll();
  state.items.clear();
  for (const std::string& title : titles) state.add(make(), title);
  // Keeps the choice where it can: with tab 4 chosen, three new titles leave tab 2, and none leave
  // 0. Handlers are not told.
  state.current = std::clamp(state.current, 0, std::max(0, tabCount() - 1));
  state.space();
  // Ends a switch as well, which would otherwise go on between tabs of the old row.
  state.rest(state.current);
  return *this;
}

void HostTabSegmentView::State::add(const Ref<HostTabItem>& made, std::string_view title) {
  const int tab = int(items.size());
  HostTabItem& item = *made;
  row->insert(made);
  item.fontSize(fontSize).title(title).gravity({Align::Unset, Align::End});
  // The number can be fixed here because setTitles() rebuilds the whole row instead of moving
  // items.
  item.onTap([this, tab] { tapped(tab); });
  items.push_back(Ref<HostTabItem>(item));
  // Last, so that the page's function finds the item titled, in the row and reachable by its
  // number.
  if (dress) dress(item, tab);
}

HostTabSegmentView& HostTabSegmentView::title(int tab, std::string_view text) {
  if (HostTabItem* item = m_strip->item(tab)) item->title(text);
  return *this;
}

HostTabSegmentView& HostTabSegmentView::onItem(std::function<void(HostTabItem&, int)> dress) {
  // Applied at once to the tabs that are there and by add() to those that come later.
  m_strip->dress = std::move(dress);
  for (int tab = 0; tab < tabCount(); ++tab) m_strip->dress(*m_strip->items[std::size_t(tab)], tab);
  return *this;
}

HostTabSegmentView& HostTabSegmentView::redPoint(int tab, bool shown) {
  if (HostTabItem* item = m_strip->item(tab)) item->redPoint(shown);
  return *this;
}

bool HostTabSegmentView::isRedPointShown(int tab) const {
  const HostTabItem* item = m_strip->item(tab);
  return item && item->isRedPointShown();
}

HostTabItem* HostTabSegmentView::item(int tab) const { return m_strip->item(tab); }
int HostTabSegmentView::tabCount() const { return int(m_strip->items.size()); }

// ---- Look

HostTabSegmentView& HostTabSegmentView::normalFontSize(double size) {
  return m_strip->fontSize = size, m_strip->style(), *this;
}
HostTabSegmentView& HostTabSegmentView::selectScale(double scale) {
  return m_strip->scale = scale, m_strip->style(), *this;
}
HostTabSegmentView& HostTabSegmentView::normalColor(Color color) {
  return m_strip->color = color, m_strip->style(), *this;
}
HostTabSegmentView& HostTabSegmentView::selectColor(Color color) {
  return m_strip->selectColor = color, m_strip->style(), *this;
}
HostTabSegmentView& HostTabSegmentView::normalAlpha(double alpha) {
  return m_strip->normal.alpha = std::clamp(alpha, 0., 1.), m_strip->style(), *this;
}
HostTabSegmentView& HostTabSegmentView::selectAlpha(double alpha) {
  return m_strip->selected.alpha = std::clamp(alpha, 0., 1.), m_strip->style(), *this;
}
HostTabSegmentView& HostTabSegmentView::normalWeight(Weight weight) {
  return m_strip->normal.weight = weight, m_strip->style(), *this;
}
HostTabSegmentView& HostTabSegmentView::selectWeight(Weight weight) {
  return m_strip->selected.weight = weight, m_strip->style(), *this;
}

HostTabSegmentView& HostTabSegmentView::leftSpacing(double points) {
  return m_strip->leftSpacing = points, m_strip->space(), *this;
}
HostTabSegmentView& HostTabSegmentView::rightSpacing(double points) {
  return m_strip->rightSpacing = points, m_strip->space(), *this;
}
HostTabSegmentView& HostTabSegmentView::tabSpacing(double points) {
  return m_strip->tabSpacing = points, m_strip->space(), *this;
}
HostTabSegmentView& HostTabSegmentView::tabWidth(double points) {
  return m_strip->tabWidth = points, m_strip->space(), *this;
}

HostTabSegmentView& HostTabSegmentView::alignment(Align align) {
  m_strip->row->gravity({align, Align::Unset});
  return *this;
}

void HostTabSegmentView::State::space() {
  row->gap(tabSpacing).padding({leftSpacing, 0, rightSpacing, 0});
  for (const auto& item : items) item->fixedWidth(tabWidth);
}

// Shows the same blend again, so a new look takes effect without disturbing titles that are on
// their way.
void HostTabSegmentView::State::style() { show(blend); }

// `way`: how far the title has become the selected one. Its weight and colour change at once.
void HostTabSegmentView::State::styleItem(int tab, double way, bool chosen) {
  HostTabItem* item = this->item(tab);
  if (!item) return;
  // With size 16 and scale 1.3125 the selected title has 21 points and one halfway there 18.5.
  item->fontSize(between(fontSize, fontSize * scale, way)).textAlpha(between(normal.alpha, selected.alpha, way));
  item->textWeight(chosen ? selected.weight : normal.weight);
}

void HostTabSegmentView::State::show(Blend now) {
  blend = now;
  const bool moves = now.from != now.to;
  for (int tab = 0; tab < int(items.size()); ++tab) {
    const bool leaves = moves && tab == now.from, comes = tab == now.to;
    // From tab 0 to tab 1 at 0.3, tab 0 is 0.7 selected, tab 1 is 0.3 and the others 0. The weight
    // passes over beyond 0.5, the colour belongs to `to` from the first step.
    const double way = !moves ? comes : leaves ? 1 - now.way : comes ? now.way : 0;
    styleItem(tab, way, !moves ? comes : now.way > 0.5 ? comes : leaves);
    item(tab)->textColor(comes ? selectColor.value_or(color) : color);
  }
  // The new font sizes change the places of the titles, so the indicator waits for arrange()
  // instead of being moved here.
  strip.arrangeSoon();
}

void HostTabSegmentView::State::rest(int tab) {
  endSwitch();
  show({tab, tab, 0});
}

// ---- The indicator lies in the scrolled row, so it follows by itself.

HostTabSegmentView& HostTabSegmentView::indicatorView(Ref<HostView> view, double widen) {
  State& state = *m_strip;
  if (state.indicator) state.indicator->removeFromParent();
  state.indicator = view;
  state.widen = widen;
  if (view) {
    // Taken from the view as it comes, so its size has to be set before. An empty view takes the
    // indicator away.
    state.indicatorWidth = view->size().width;
    view->gravity({Align::Start, Align::End});
    state.scroll->insert(view);
  }
  arrangeSoon();
  return *this;
}

HostTabSegmentView& HostTabSegmentView::indicatorColor(Color color) {
  if (!m_strip->indicator) indicatorView(makeRef<HostView>()->size(16, 3).corner(1.5));
  m_strip->indicator->background(color);
  return *this;
}

HostTabSegmentView& HostTabSegmentView::indicatorWidth(IndicatorWidth mode) {
  if (mode == IndicatorWidth::Fixed) return indicatorWidth(nullptr);
  return indicatorWidth([this](int tab) {
    const HostTabItem* item = m_strip->item(tab);
    return item ? item->textWidth() : m_strip->indicatorWidth;
  });
}

HostTabSegmentView& HostTabSegmentView::indicatorWidth(std::function<double(int tab)> widthOf) {
  m_strip->widthOf = std::move(widthOf);
  arrangeSoon();
  return *this;
}

double HostTabSegmentView::State::indicatorWidthAt(int tab) const { return widthOf ? widthOf(tab) : indicatorWidth; }

double HostTabSegmentView::State::centerOf(int tab) const {
  const HostTabItem* item = this->item(tab);
  // In the measures of the scrolled content, without the scroll offset. A tab that does not exist
  // counts as lying at the left spacing, which places the indicator of an empty strip.
  return row->frame().x + (item ? item->frame().center().x : leftSpacing);
}

void HostTabSegmentView::State::placeIndicator() {
  if (!indicator) return;
  // Rises from 0 to 0.5 in the middle and falls again. With `widen` 2 and both widths 16, the
  // indicator has 24 at a quarter of the way, 32 at half and 16 on arrival.
  const double half = blend.way <= 0.5 ? blend.way : 1 - blend.way;
  const double width =
      between(indicatorWidthAt(blend.from), indicatorWidthAt(blend.to), blend.way) * (1 + (widen - 1) * half * 2);
  // Leaves width and shift alone when they already fit, because a change could bring another
  // layout, and placeChildren() asks for arranging each time.
  if (std::abs(indicator->size().width - width) > 0.01) indicator->width(width);
  const double x = between(centerOf(blend.from), centerOf(blend.to), blend.way) - width / 2;
  if (indicator->motion().shift.x != x) indicator->shift({x, 0});
}

void HostTabSegmentView::placeChildren(Rect box) {
  HostView::placeChildren(box);
  arrangeSoon();  // titles may have other places and widths now
  // A new width can push the chosen title out of sight. The stored width starts at 0, so the first
  // real layout brings it into view too.
  if (std::exchange(m_strip->width, box.width) != box.width) m_strip->revealLater(0);
}

void HostTabSegmentView::arrange() { m_strip->placeIndicator(); }

// ---- Choice

int HostTabSegmentView::currentIndex() const { return m_strip->current; }

HostTabSegmentView& HostTabSegmentView::currentIndex(int tab) {
  // Taken as it is, so a tab can be chosen before there are titles; setTitles() brings it into
  // range. Neither the handlers nor the pager hear of it.
  m_strip->current = tab;
  m_strip->rest(tab);
  m_strip->revealLater(0);
  return *this;
}

void HostTabSegmentView::select(int tab, bool animated) {
  State& state = *m_strip;
  if (tab == state.current) return;
  const int before = state.current;
  if (animated) {
    // Before `current` changes: switchTo() starts from the old tab, and would rest at once if the
    // new one were already current.
    state.switchTo(tab);
    state.current = tab;
  } else {
    currentIndex(tab);
  }
  if (state.pager) {
    state.pager->scrollTo(tab, animated);
  } else {
    state.onSelected.tell(tab, before);
  }
}

void HostTabSegmentView::State::tapped(int tab) {
  // A handler may remove the strip; this keeps it until the method returns.
  const Ref<HostView> kept(strip);
  // A sign of the present links. If the handler silences the strip or links a pager anew, it goes
  // out and the tap ends there.
  const LifeSign undisturbed = links;
  onTap.tell(tab);
  if (!undisturbed.on()) return;
  if (!pager) return strip.select(tab, true);
  // Before the pager moves, so that `switching` already shuts out the scroll reports of the turn.
  switchTo(tab);
  pager->scrollTo(tab, turnAnimated);
  if (pager->current() == tab) choose(tab);  // also when the page was there before any title was chosen
}

void HostTabSegmentView::State::choose(int tab) {
  // The pager may report one page both as changed and as settled; the second report ends here.
  if (tab == current) return;
  // The new tab is in place before handlers run, so they read it from currentIndex().
  const int before = std::exchange(current, tab);
  onSelected.tell(tab, before);
}

HostTabSegmentView& HostTabSegmentView::onSelected(const LifeSign& owner, std::function<void(int, int)> handler) {
  m_strip->onSelected.add(owner, std::move(handler));
  return *this;
}

HostTabSegmentView& HostTabSegmentView::onTap(const LifeSign& owner, std::function<void(int)> handler) {
  m_strip->onTap.add(owner, std::move(handler));
  return *this;
}

HostTabSegmentView& HostTabSegmentView::link(HostViewPager& pager, bool turnAnimated) {
  State& state = *m_strip;
  // Cuts off the pager that was linked before; its callbacks hang on this lifetime.
  state.links.restart();
  state.pager = Ref<HostViewPager>(pager);
  state.turnAnimated = turnAnimated;
  pager.onScrolling(state.links, [&state](double way, int from, int to) {
    if (state.switching) return;
    // Snaps near the ends: 0.996 counts as 1 and 0.004 as 0, so a swipe that stops a hair short
    // still leaves its title fully selected.
    state.show({from, to, way >= 1 - NearTab ? 1 : way <= NearTab ? 0 : way});
    state.revealLater(way >= 1 - NearTab || way <= NearTab ? PauseAtRest : PauseOnTheWay);
  });
  pager.onPageChanged(state.links, [&state](int page) {
    // A page that changed without a swipe: the titles go there by themselves, also when they were on another way.
    if (state.blend.to != page) state.switchTo(page);
    state.choose(page);
  });
  pager.onSettled(state.links, [&state](int page) {
    if (state.blend.to != page) state.switchTo(page);  // it came back to where it was, which is no change
    state.choose(page);
    state.revealLater(PauseOnTheWay);
  });
  return *this;
}

// ---- Moving by itself

// A long way begins with the last title before those that are seen.
int HostTabSegmentView::State::startOfSwitch(int from, int to) const {
  const int side = to > from ? 1 : -1;
  // Going right, a title is reached once its centre is not left of the strip; going left, once it
  // is not beyond the right edge.
  const auto isReached = [&](int tab) {
    const double center = centerOf(tab) - scroll->offset();
    return side > 0 ? center >= 0 : center <= strip.size().width;
  };
  // From 0 to 9 with tabs 0 to 4 scrolled out on the left, it steps on while neither the tab nor
  // its neighbour is reached, and stops at 4.
  int start = from;
  while (start != to && !isReached(start) && !isReached(start + side)) start += side;
  // Nothing seen lies before the goal, so the switch begins at the old tab after all.
  return start == to ? from : start;
}

void HostTabSegmentView::State::switchTo(int tab) {
  // Without a window there is no page to animate on, and a return to the chosen tab needs no way:
  // both show the result at once.
  if (!strip.window() || tab == current) return rest(tab);
  const int from = startOfSwitch(current, tab);
  endSwitch();
  switching = true;
  // Keeps a finger from scrolling the row under the moving titles; endSwitch() gives it back.
  scroll->scrollEnabled(false);
  show({from, tab, 0});
  strip.window()
      ->page()
      .animate(strip)
      .seconds(SwitchTime)
      .curve(Curve::Linear)
      .onProgress(switches,
                  [this, from, tab](double way) {
                    show({from, tab, way});
                  })
      .onEnd(switches,
             [this, tab](bool) {
               // Leaves the blend on one tab and the row free to scroll before the chosen title is
               // brought into view.
               rest(tab);
               revealLater(PauseAtRest);
             })
      .start();
}

// Its next step would show the title that was chosen before.
void HostTabSegmentView::State::endSwitch() {
  switches.restart();
  // Gives the scrolling back just when a switch had taken it, so it can be called at rest too.
  if (std::exchange(switching, false)) scroll->scrollEnabled(true);
}

void HostTabSegmentView::State::revealLater(double pause) {
  // A new request replaces the waiting one. While a swipe keeps reporting, the row therefore stays
  // put until the reports pause.
  reveal.restart();
  if (strip.window()) strip.window()->page().after(pause, reveal, [this] { bringIntoView(); });
}

void HostTabSegmentView::State::bringIntoView() {
  const HostTabItem* item = this->item(current);
  if (!item) return;
  // Both edges as seen in the strip, with the scrolling taken off.
  const double left = row->frame().x + item->frame().x - scroll->offset(), right = left + item->frame().width;
  const double room = strip.size().width - rightSpacing;
  // Scrolls just far enough: in a strip of 300 without right spacing, a title from 280 to 340
  // moves the row on by 40. One that starts at 5 with a left spacing of 20 moves it back by 15.
  if (right > room) {
    scroll->scrollTo(scroll->offset() + right - room, true);
  } else if (left < leftSpacing) {
    scroll->scrollTo(scroll->offset() - (leftSpacing - left), true);
  }
}

}  // namespace kx
