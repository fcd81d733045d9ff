/*
 * Shares one vertical movement between a header and the lists below it. `State` is the
 * SharedScroll: `share` takes what the header can use of a way and returns that part, `hide` keeps
 * the points that are hidden, and `contentShift` moves the parts up by them. The new value is told
 * from `arrange`, once for however many changes came before it. Touches and the wheel that reach
 * this view itself go to the list in view, or to `ground` where there is none.
 */
#include "platform/views/HostCoordinatorLayout.h"

#include <algorithm>
#include <utility>

#include "platform/Host.h"
#include "platform/PageHost.h"
#include "platform/time/Listeners.h"
#include "platform/views/HostScrollView.h"
#include "platform/views/LastTap.h"
#include "platform/views/PageWindow.h"
#include "platform/views/SharedScroll.h"
#include "platform/views/ViewBackend.h"

namespace kx {

// Header, strip and content one below another, moved up together by what is hidden of the header. The lists move it; a
// finger or a wheel on the header moves the list that shows.
struct HostCoordinatorLayout::State : Chained<State, HostView>, SharedScroll {
  State() {
    header = add<HostView>().width(Dim::match());
    content = add<HostView>().fill();
    pinned = add<HostView>().width(Dim::match());
    ground = add<HostScrollView>().size(0, 0);
    fill();
  }

  void hide(double points) {
    points = std::clamp(points, 0., header->size().height);
    if (std::exchange(hidden, points) == points) return;
    redraw();
    arrangeSoon();
  }

  bool canShare(double way) const override { return way > 0 ? hidden < header->size().height : hidden > 0; }
  // With 60 of 100 points hidden, a way of 50 up hides the last 40 and returns 40; a way of 50
  // down returns -50.
  double share(double way) override {
    const double before = hidden;
    hide(hidden + way);
    window()->page().host().lastTap.scrolled(*this);
    return hidden - before;
  }

  Ref<HostView> header, pinned, content;
  Ref<HostScrollView> ground;  // takes the place of a list where there is none
  Ref<ScrollCore> mover;       // has the finger
  double hidden = 0, told = 0;
  Listeners<double> moved;

 protected:
  void placeChildren(Rect box) override {
    const double top = sizeOf(*header, {box.width, Unlimited}).height,
                 strip = sizeOf(*pinned, {box.width, Unlimited}).height;
    place(*header, {0, 0, box.width, top});
    place(*pinned, {0, top, box.width, strip});
    // As high as if the header were away: in a box of 400 with a strip of 40 it gets 360, and
    // reaches below the box while the header shows.
    place(*content, {0, top + strip, box.width, std::max(0., box.height - strip)});
    // Clamps again, as the header may have become lower than what was hidden of it.
    hide(hidden);
  }
  Point contentShift() const override { return {0, -hidden}; }
  void arrange() override {
    if (std::exchange(told, hidden) != hidden) moved.tell(hidden);
  }
  void silenced() override { moved.clear(); }

  bool catchesTouches() const override { return true; }
  bool hearsTaps() const override { return false; }
  // What slides along under the finger isn't meant. Once the header is away, the strip stands still above the list.
  bool pressed() override {
    const bool slides = hidden > 0 && hidden < header->size().height;
    // `stopGlide` comes first so that a press stops the list also when the header rests.
    return listInView()->stopGlide() && slides && isHeld();
  }
  bool wheeled(Point delta) override { return listInView()->wheel(delta); }
  bool wantsDrag(Point way) const override { return std::abs(way.y) >= std::abs(way.x); }
  void dragged(const Touch& touch) override {
    // Chosen once for the whole drag, so another list that comes into view doesn't take it over
    // midway.
    if (touch.phase == Touch::Begin) mover = listInView();
    if (mover) ViewBackend::dragged(*Ref<ScrollCore>(mover), touch);
  }

 private:
  Ref<ScrollCore> listInView() {
    // The answer is never empty: without a list that wants a drag straight up or down it stays
    // `ground`.
    Ref<ScrollCore> found = ground;
    ViewBackend::visitAt(*content, content->frame().center(), [&](HostView& view) {
      auto* list = dynamic_cast<ScrollCore*>(&view);
      const bool moves = list && (ViewBackend::wantsDrag(view, {0, 1}) || ViewBackend::wantsDrag(view, {0, -1}));
      if (moves) found = Ref<ScrollCore>(list);
      return moves;
    });
    return found;
  }
};

HostCoordinatorLayout::HostCoordinatorLayout() : m_parts(&add<State>()) {}
HostCoordinatorLayout::~HostCoordinatorLayout() = default;

HostView& HostCoordinatorLayout::header() const { return *m_parts->header; }
HostView& HostCoordinatorLayout::pinned() const { return *m_parts->pinned; }
HostView& HostCoordinatorLayout::content() const { return *m_parts->content; }

double HostCoordinatorLayout::headerHidden() const { return m_parts->hidden; }
void HostCoordinatorLayout::showHeader() { m_parts->hide(0); }

HostCoordinatorLayout& HostCoordinatorLayout::onHeaderMoved(const LifeSign& owner,
                                                            std::function<void(double)> handler) {
  m_parts->moved.add(owner, std::move(handler));
  return *this;
}

}  // namespace kx
