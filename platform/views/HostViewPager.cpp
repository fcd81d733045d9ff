/*
 * Shows one page of an adapter, or two during a turn, and moves between them by finger, wheel,
 * timer or call. All of these work on one shared Turn, which contentShift makes into an offset and
 * showPages into the cells that are needed. Cells are made in a later layout round, or at once
 * when pageAt asks. Animated turns and released drags go through run and end in finish, which puts
 * the turn to rest before listeners hear of a new page, then of the rest. Adapters and listeners
 * may call back into the pager, hence the references and copies held around such calls.
 */
#include "platform/views/HostViewPager.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "platform/Host.h"
#include "platform/PageHost.h"
#include "platform/time/Listeners.h"
#include "platform/views/CellPool.h"
#include "platform/views/LastTap.h"
#include "platform/views/PageWindow.h"
#include "platform/views/ScrollDrag.h"

namespace kx {
namespace {

constexpr double TurnTime = 0.25;
constexpr double ThrowSpeed = 200;   // points a second; a slower finger leaves the choice to the nearer page
constexpr double NearRest = 0.005;   // of a page: at rest, as far as listeners are concerned
constexpr double WheelPause = 0.15;  // the swing of a wheel turns one page, however long it runs on

// Where a pager stands between two pages.
struct Turn {
  int from = 0, to = 0;
  int side = 0;    // on which `to` lies: 1 behind `from`, -1 before it; 0 at rest
  double way = 0;  // from 0 to 1
  // The same place on the screen, seen from the other page: 1->2 at 0.25 becomes 2->1 at 0.75, so
  // turning round makes no leap.
  Turn reversed() const { return {to, from, -side, 1 - way}; }
};

}  // namespace

struct HostViewPager::State {
  explicit State(HostViewPager& itsPager) : pager(itsPager) {}
  HostViewPager& pager;

  std::shared_ptr<HostListAdapter> adapter;
  std::optional<LifeSign> owner;
  bool across = true, swipes = true, endless = false;
  double autoTurn = 0;
  int ahead = 0;
  Listeners<double, int, int> scrolling;
  Listeners<int> changed, settled;

  // ---- Where it stands
  int current = 0;  // as listeners know it
  // At rest `from` and `to` are the same page. During a turn `current` stays at the page last
  // told, even if a drag has passed others.
  Turn turn;
  std::optional<Turn> told;  // what they heard last, unless that was the end
  bool held = false;         // by a finger
  bool isByHand = false;     // a finger or a wheel has begun the turn
  ScrollDrag finger;
  double lastWheel = -WheelPause;

  // ---- The pages on the screen, and beside it
  std::vector<Ref<HostCell>> shown;
  CellPool pool;
  bool reloads = false;
  bool showing = false;

  // Restarting one of these drops what still waits on it: the animation on `motion`, the timer on
  // `nextTurn`. A copy of `motion` therefore tells whether another move or a finger has come
  // since.
  Lifetime motion, nextTurn;

  std::shared_ptr<HostListAdapter> source() const { return !owner || owner->on() ? adapter : nullptr; }
  int count() const;
  std::optional<int> neighbour(int page, int side) const;
  double along(Point point) const { return across ? point.x : point.y; }
  double length() const;
  double now() const { return pager.window()->page().now(); }

  void jump(int page);
  void start(int page, int side);
  void run();
  void moveTo(double way);
  void moved();
  void finish();
  void drag(double pages);
  void letGo();
  void tellWay();
  void changeTo(int page);
  void turnLater();

  void showPages();
  HostCell* find(int page) const;
  void take(HostListAdapter& source, int page);
  void hide(HostListAdapter* source, const std::function<bool(int page)>& leaves);
  void clampPages(int count);
};

int HostViewPager::State::count() const {
  const auto now = source();
  return now ? std::max(0, now->rows(0)) : 0;
}

std::optional<int> HostViewPager::State::neighbour(int page, int side) const {
  const int pages = count(), next = page + side;
  // Adding `pages` keeps the remainder from going negative: before page 0 of 4 comes (-1 + 4) % 4
  // = 3. A single page has no neighbour, even in a circle.
  if (endless && pages > 1) return (next + pages) % pages;
  return next >= 0 && next < pages ? std::optional(next) : std::nullopt;
}

double HostViewPager::State::length() const {
  const Insets& padding = pager.placing().padding;
  const Size size = pager.size();
  return std::max(0., across ? size.width - padding.across() : size.height - padding.down());
}

// ---- Turning by itself

void HostViewPager::State::start(int page, int side) {
  // Called back to the page that it left, it turns round on the spot: 1->3 at 0.4 becomes 3->1 at
  // 0.6.
  if (turn.side != 0 && page == turn.from) {
    turn = turn.reversed();
  } else if (turn.side == 0 || page != turn.to) {
    // From rest, or towards a third page, it begins at 0 from the nearer of the two pages. The
    // same target as before skips this and goes on from its present way.
    turn = {turn.way < 0.5 ? turn.from : turn.to, page, side, 0};
  }
  isByHand = false;
  run();
}

// Goes on to `to` from wherever it is. The pager's own animations may be cleared, so their end is the end in any case.
void HostViewPager::State::run() {
  motion.restart();
  held = false;
  pager.layoutChanged();
  const double begin = turn.way;
  // The animation's part from 0 to 1 covers only what is left of the way: from 0.6, half of it
  // gives 0.8.
  const auto step = [this, begin](double part) { moveTo(begin + (1 - begin) * part); };
  // With nowhere to go it takes no time but still passes through onEnd, so a finger that lifts
  // without a turn is settled by finish too.
  const double seconds = turn.side == 0 || begin >= 1 ? 0 : TurnTime;
  pager.window()
      ->page()
      .animate(pager)
      .seconds(seconds)
      .curve(Curve::Decel)
      .onProgress(motion, step)
      .onEnd(motion, [this](bool) { finish(); })
      .start();
}

void HostViewPager::State::moveTo(double way) {
  if (turn.side == 0) return;
  turn.way = way;
  moved();
}

void HostViewPager::State::moved() {
  // A turn by code or timer has isByHand false and isn't told to lastTap. The window may be gone
  // while the animation goes on.
  if (isByHand && pager.window()) pager.window()->page().host().lastTap.scrolled(pager);
  pager.redraw();
  tellWay();
}

// A rest is told as the end of a way to the page that it rests on, never as the begin of one that leads away.
void HostViewPager::State::tellWay() {
  if (turn.side != 0 && turn.way >= NearRest) {
    if (told && told->from == turn.from && told->to == turn.to && told->way == turn.way) return;
    told = turn;
    scrolling.tell(turn.way, turn.from, turn.to);
  } else if (const auto last = std::exchange(told, std::nullopt)) {
    // The way told last is closed in one of two directions: after 1->2, arriving at 2 tells 1->2
    // at 1, and falling back to 1 tells 2->1 at 1.
    scrolling.tell(1, last->to == turn.from ? last->from : last->to, turn.from);
  }
}

void HostViewPager::State::finish() {
  const Ref<HostView> kept(pager);
  const LifeSign undisturbed = motion;  // a listener may send it on
  moveTo(1);
  if (!undisturbed.on()) return;
  told = std::nullopt;
  turn = {turn.to, turn.to};
  pager.layoutChanged();
  pager.arrangeSoon();
  changeTo(turn.from);
  // A listener that began a new turn in changeTo has restarted `motion`; this rest is then passed
  // over.
  if (undisturbed.on()) settled.tell(current);
  turnLater();
}

void HostViewPager::State::changeTo(int page) {
  if (std::exchange(current, page) != page) changed.tell(page);
}

void HostViewPager::State::jump(int page) {
  const Ref<HostView> kept(pager);
  // Read before the state is reset: only a jump that cuts short a turn or a finger reports a rest.
  const bool wasMoving = held || turn.side != 0;
  motion.restart();
  const LifeSign undisturbed = motion;
  held = false;
  told = std::nullopt;
  turn = {page, page};
  pager.layoutChanged();
  pager.redraw();
  pager.arrangeSoon();
  changeTo(page);
  if (wasMoving && undisturbed.on()) settled.tell(page);
  turnLater();
}

void HostViewPager::State::turnLater() {
  // Each call replaces the timer before it. Since finish and jump call this, the wait counts anew
  // from each rest.
  nextTurn.restart();
  if (autoTurn <= 0 || !pager.window()) return;
  pager.window()->page().after(autoTurn, nextTurn, [this] {
    if (held || turn.side != 0 || pager.isHeld()) return turnLater();
    const auto next = neighbour(turn.from, 1);
    pager.scrollTo(next.value_or(0), true);
    turnLater();
  });
}

// ---- Under a finger

// So many pages further; negative back.
void HostViewPager::State::drag(double pages) {
  // `at` is the signed distance from `turn.from` in pages. On 1->2 at 0.9, a pull of 0.3 gives
  // 1.2: page 2 becomes `from`, 0.2 is left over, and the turn goes on as 2->3 at 0.2.
  double at = turn.side * turn.way + pages;
  if (at * turn.side >= 1) {
    at -= turn.side;
    turn = {turn.to, turn.to};
  }
  const int side = at > 0 ? 1 : at < 0 ? -1 : 0;
  if (side != turn.side) {
    // With no neighbour on that side the page stays at rest; the pull is dropped instead of
    // drawing it beyond the edge.
    const auto next = side == 0 ? std::nullopt : neighbour(turn.from, side);
    turn = next ? Turn{turn.from, *next, side} : Turn{turn.from, turn.from};
    pager.layoutChanged();
    pager.arrangeSoon();
  }
  turn.way = turn.side == 0 ? 0 : std::min(std::abs(at), 1.);
  moved();
}

void HostViewPager::State::letGo() {
  finger.letGo(now());
  // Positive towards `to`, whichever side that is. A slow finger at 0.33 turns back; one faster
  // than ThrowSpeed towards `to` goes on even from 0.13.
  const double speed = finger.speed() * turn.side;
  const bool onward = std::abs(speed) > ThrowSpeed ? speed > 0 : turn.way >= 0.5;
  if (turn.side != 0 && !onward) turn = turn.reversed();
  run();
}

bool HostViewPager::catchesTouches() const { return m_pager->swipes; }

// At its last page it leaves the finger to a pager around it.
bool HostViewPager::wantsDrag(Point moved) const {
  const double way = -m_pager->along(moved), aside = m_pager->across ? moved.y : moved.x;
  if (!m_pager->swipes || std::abs(way) <= std::abs(aside)) return false;
  return m_pager->turn.side != 0 || m_pager->neighbour(m_pager->turn.from, way > 0 ? 1 : -1);
}

void HostViewPager::dragged(const Touch& touch) {
  const Ref<HostView> kept(*this);
  State& p = *m_pager;
  const double at = p.along(touch.screen);
  if (touch.phase == Touch::Begin) {
    // Stops the animation but keeps `turn`, so the page is caught where it stands.
    p.motion.restart();
    p.held = p.isByHand = true;
    p.finger.hold(at, p.now());
  } else if (!p.held || p.length() <= 0) {
    return;  // code has taken it over meanwhile
  } else if (touch.phase == Touch::Move) {
    p.drag(p.finger.follow(at, p.now()) / p.length());
  } else {
    p.letGo();
  }
}

bool HostViewPager::wheeled(Point delta) {
  State& p = *m_pager;
  const double way = p.along(delta);
  if (!p.swipes || way == 0 || !window()) return false;
  // The time is noted even for events that turn nothing, so a swing lasts as long as its gaps stay
  // under WheelPause.
  const bool goesOn = p.now() - std::exchange(p.lastWheel, p.now()) < WheelPause;
  if (goesOn || p.held || p.turn.side != 0) return true;
  const int side = way > 0 ? 1 : -1;
  const auto next = p.neighbour(p.turn.from, side);
  // start clears isByHand, so it is set afterwards.
  if (next) p.start(*next, side), p.isByHand = true;
  return next.has_value();
}

// ---- The pages on the screen: the one at rest, or the two of a turn; beside it those that are made ahead

void HostViewPager::State::hide(HostListAdapter* source, const std::function<bool(int page)>& leaves) {
  // Backwards, and with the index checked again, since didDisappear may change `shown`. The cell
  // leaves the list before the adapter hears of it.
  for (std::size_t i = shown.size(); i-- > 0;) {
    if (i >= shown.size() || !leaves(shown[i]->at().row)) continue;
    const Ref<HostCell> cell = shown[i];
    shown.erase(shown.begin() + std::ptrdiff_t(i));
    if (source) source->didDisappear(*cell, cell->at());
    pool.give(cell);
  }
}

HostCell* HostViewPager::State::find(int page) const {
  const auto found =
      std::find_if(shown.begin(), shown.end(), [page](const Ref<HostCell>& cell) { return cell->at().row == page; });
  return found == shown.end() ? nullptr : found->get();
}

void HostViewPager::State::take(HostListAdapter& source, int page) {
  if (find(page)) return;
  const RowAt at(page);
  const Ref<HostCell> cell = pool.take(source, pager, at, source.reuseId(at));
  cell->fill();
  // In the list before it is filled, so that find already knows the page when the adapter is
  // called.
  shown.push_back(cell);
  source.fill(*cell, at);
  source.willAppear(*cell, at);
}

// Everything in here may call anything: what changes meanwhile is shown in the next round of the layout.
void HostViewPager::State::showPages() {
  const auto now = source();
  // `showing` is set last: if an earlier condition returns, there is no `end` yet to clear it.
  if (!now || !pager.window() || length() <= 0 || std::exchange(showing, true)) return;
  struct End {
    bool& showing;
    ~End() { showing = false; }
  } end{showing};
  const int pages = count();
  if (std::exchange(reloads, false)) hide(now.get(), [](int) { return true; });
  clampPages(pages);
  const Turn wanted = turn;
  const auto isNear = [&](int page) { return page < pages && std::abs(page - wanted.from) <= ahead; };
  hide(now.get(), [&](int page) { return pages == 0 || (page != wanted.from && page != wanted.to && !isNear(page)); });
  if (pages == 0) return;
  take(*now, wanted.from);
  if (wanted.to != wanted.from) take(*now, wanted.to);
  // With `ahead` 1 around page 2 these are 1 to 3; take skips those already shown. The count is
  // asked again, since filling a page may have changed it.
  for (int page = std::max(0, wanted.from - ahead); isNear(page) && page < count(); ++page) take(*now, page);
}

void HostViewPager::State::clampPages(int pages) {
  // Pages may have gone since the last round: resting on 3 with 2 left, it jumps to 1. With none
  // left the numbers stay for later.
  if (pages > 0 && std::max({turn.from, turn.to, current}) >= pages) jump(std::min(turn.to, pages - 1));
}

void HostViewPager::placeChildren(Rect box) {
  constexpr int OutOfSight = 2;  // a turn moves everything by one page at most
  const Turn& turn = m_pager->turn;
  for (const Ref<HostCell>& cell : m_pager->shown) {
    const int page = cell->at().row;
    // `to` is tried first, on the side of the turn, because in a circle it may lie behind `from`
    // with a lower number. Pages made ahead stay two lengths off: even a full turn brings them
    // only to the edge.
    const int side = turn.side != 0 && page == turn.to ? turn.side : page == turn.from ? 0 : OutOfSight;
    const double aside = side * m_pager->length();
    place(*cell, box.moved(m_pager->across ? Point{aside, 0} : Point{0, aside}));
  }
  arrangeSoon();
}

Point HostViewPager::contentShift() const {
  const Turn& turn = m_pager->turn;
  const double shift = -turn.side * turn.way * m_pager->length();
  return m_pager->across ? Point{shift, 0} : Point{0, shift};
}

void HostViewPager::arrange() {
  const Ref<HostView> kept(*this);
  m_pager->showPages();
}

void HostViewPager::attached() {
  arrangeSoon();
  m_pager->turnLater();
}

void HostViewPager::detached() {
  m_pager->nextTurn.restart();
  if (!std::exchange(m_pager->held, false)) return;  // what turns by itself comes to its end
  // A finger that is cut off this way ends without a word to listeners, back at `current`.
  m_pager->told = std::nullopt;
  m_pager->turn = {m_pager->current, m_pager->current};
}

void HostViewPager::silenced() {
  m_pager->adapter = nullptr;
  m_pager->scrolling.clear();
  m_pager->changed.clear();
  m_pager->settled.clear();
  m_pager->nextTurn.restart();
}

void HostViewPager::pageEnded() {
  m_pager->shown.clear();
  m_pager->pool.clear();
}

// ---- For pages

HostViewPager::HostViewPager() : m_pager(std::make_unique<State>(*this)) { clip(); }
HostViewPager::~HostViewPager() = default;

HostViewPager& HostViewPager::setAdapter(std::optional<LifeSign> owner, std::shared_ptr<HostListAdapter> adapter) {
  State& p = *m_pager;
  // The old adapter must still be in place to hear didDisappear, and the new one must not be given
  // its cells.
  p.hide(p.source().get(), [](int) { return true; });
  p.pool.clear();
  p.adapter = std::move(adapter);
  p.owner = std::move(owner);
  reload();
  return *this;
}

HostViewPager& HostViewPager::adapter(std::shared_ptr<HostListAdapter> adapter) {
  return setAdapter({}, std::move(adapter));
}

HostViewPager& HostViewPager::adapter(const LifeSign& owner, std::shared_ptr<HostListAdapter> adapter) {
  return setAdapter(owner, std::move(adapter));
}

HostViewPager& HostViewPager::adapter(const LifeSign& owner, HostListAdapter& adapter) {
  // An aliasing pointer that owns nothing: the adapter has to live as long as `owner` is on.
  return setAdapter(owner, {std::shared_ptr<void>(), &adapter});
}

HostViewPager& HostViewPager::tabs(const LifeSign& owner, int count, TabPage make, TabPage seen) {
  struct Tabs final : HostListAdapter {
    int rows(int) override { return count; }
    std::string reuseId(RowAt at) override { return std::to_string(at.row); }  // so that none gets another's page
    void create(HostCell& page) override { make(page, page.at().row); }
    void fill(HostCell& page, RowAt at) override {
      if (seen) seen(page, at.row);
    }
    int count = 0;
    TabPage make, seen;
  };
  const auto tabs = std::make_shared<Tabs>();
  tabs->count = count;
  tabs->make = std::move(make);
  tabs->seen = std::move(seen);
  return adapter(owner, tabs);
}

HostViewPager& HostViewPager::across(bool horizontal) {
  m_pager->across = horizontal;
  layoutChanged();
  return *this;
}

HostViewPager& HostViewPager::swipeEnabled(bool enabled) {
  m_pager->swipes = enabled;
  return *this;
}

HostViewPager& HostViewPager::loop(bool endless) {
  m_pager->endless = endless;
  return *this;
}

HostViewPager& HostViewPager::autoTurn(double seconds) {
  m_pager->autoTurn = seconds;
  m_pager->turnLater();
  return *this;
}

HostViewPager& HostViewPager::ahead(int pages) {
  m_pager->ahead = pages;
  arrangeSoon();
  return *this;
}

HostViewPager& HostViewPager::onScrolling(const LifeSign& owner, std::function<void(double, int, int)> handler) {
  m_pager->scrolling.add(owner, std::move(handler));
  return *this;
}

HostViewPager& HostViewPager::onPageChanged(const LifeSign& owner, std::function<void(int)> handler) {
  m_pager->changed.add(owner, std::move(handler));
  return *this;
}

HostViewPager& HostViewPager::onSettled(const LifeSign& owner, std::function<void(int)> handler) {
  m_pager->settled.add(owner, std::move(handler));
  return *this;
}

void HostViewPager::reload() {
  m_pager->reloads = true;
  arrangeSoon();
}

// Before there are pages, the number is kept for them.
void HostViewPager::scrollTo(int page, bool animated) {
  State& p = *m_pager;
  const int pages = p.count();
  page = std::max(pages > 0 ? std::min(page, pages - 1) : page, 0);
  if (pages == 0) {
    p.current = page;
    p.turn = {page, page};
  } else if (!animated || !window() || p.length() <= 0) {
    p.jump(page);
  } else if (p.held || p.turn.side != 0 || page != p.turn.from) {
    // In a circle the first page lies behind the last, so of 4 pages 3->0 goes onward instead of
    // back.
    const bool next = p.endless && p.neighbour(p.turn.from, 1) == page;
    p.start(page, next || page > p.turn.from ? 1 : -1);
  }
}

int HostViewPager::current() const { return m_pager->current; }
int HostViewPager::pageCount() { return m_pager->count(); }

HostCell* HostViewPager::pageAt(int page) {
  // Makes the pages now instead of in the next round, so a page is found right after the scrollTo
  // that starts towards it.
  m_pager->showPages();
  return m_pager->find(page);
}

}  // namespace kx
