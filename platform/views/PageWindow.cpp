/*
 * Runs the root of a page's views: it takes size, keyboard, touches and the back key from outside
 * and hands them to views and handlers. Its `State` holds what these share, in the window's own
 * units: lengths from the screen are divided by the zoom on their way in and multiplied on their
 * way out. Changes gather as stale views, `toArrange` and `damage`, until `layout` and
 * `takeDamage` work them off. Handlers may call back into the window, so state is mostly changed
 * before they are told.
 */
#include "platform/views/PageWindow.h"

#include <algorithm>
#include <array>
#include <optional>
#include <utility>

#include "platform/Host.h"
#include "platform/PageHost.h"
#include "platform/services/HostNavigator.h"
#include "platform/services/HostSystem.h"
#include "platform/time/Listeners.h"
#include "platform/views/LastTap.h"
#include "platform/views/Matrix.h"
#include "platform/views/Painter.h"
#include "platform/views/TextTarget.h"
#include "platform/views/ViewBackend.h"
#include "platform/views/WindowTouch.h"

namespace kx {

struct PageWindow::State {
  explicit State(PageWindow& window) : touch(window) {}

  Listeners<> appear, disappear, destroy;
  Listeners<Size> sized;
  // The newest comes last and is asked first.
  std::vector<Callback<>> back;

  struct KeyboardListener {
    const HostView* around;  // while it lives
    Callback<Keyboard> call;
  };
  std::vector<KeyboardListener> keyboardListeners;
  // The one told last, kept so that it can be told when the keyboard goes or another hearer takes
  // over.
  Callback<Keyboard> keyboardHearer;
  Keyboard keyboard;
  Callback<Keyboard> hearerAround(const HostView* field) const;
  Ref<HostView> field;
  // In the time of `m_page.now()`; until then `keepWords` says yes even without a field.
  double keepsWordsUntil = 0;

  // By the number of `Above`, the lowest first; empty until somebody asks for the layer. Those
  // that exist are the last children of the window.
  std::array<Ref<HostView>, 3> above;
  // The size of the screen divided by the zoom.
  Size size;
  std::function<double(Size)> zoomOn;
  double zoom = 1;
  Damage damage;
  std::vector<Ref<HostView>> toArrange;
  WindowTouch touch;
  bool destroyed = false;
  std::optional<bool> lightStatusBar = true;  // as this page wants it; empty: by the phone's look
  bool hidesStatusBar = false;
  static void chooseStatusBar(Host& host);
  // Keeps `layout` and `place` from starting anew inside themselves.
  enum Phase : std::uint8_t { Resting, Placing, Arranging } phase = Resting;
};

namespace {

// For as long as a block runs, also when a handler in it throws.
template <class T>
class Meanwhile {
 public:
  Meanwhile(T& variable, T value) : m_variable(variable), m_before(std::exchange(variable, value)) {}
  ~Meanwhile() { m_variable = m_before; }
  // A copy would put the old value back a second time.
  Meanwhile(const Meanwhile&) = delete;
  Meanwhile& operator=(const Meanwhile&) = delete;

 private:
  T& m_variable;
  T m_before;
};

// False: it is on its way out, or busy.
bool isActive(const HostView& taker) {
  // Climbs until a disabled view stops it. Running out of parents means that the view and all
  // those around it are enabled.
  const HostView* view = &taker;
  while (view && view->isEnabled()) view = view->parent();
  return !view;
}

}  // namespace

PageWindow::PageWindow(PageHost& page, PageRequest request)
    : m_page(page), m_request(std::move(request)), m_state(std::make_unique<State>(*this)) {
  ViewBackend::makeRoot(*this, this);
}

PageWindow::~PageWindow() {
  // Views that end below may drop the focus, which must no longer reach a listener outside.
  onTyping = nullptr;
  m_state->above = {};
  // Handlers often keep the very views that hold them, and what waits elsewhere may keep a list with all its rows.
  while (!children().empty()) {
    // Holds the child while it is silenced and ended. The loop counts on `end` taking it out of
    // `children`.
    const Ref<HostView> child = children().back();
    silence(*child);
    ViewBackend::end(*child);
  }
  ViewBackend::makeRoot(*this, nullptr);
}

double PageWindow::homeBarHeight() const { return m_page.host().system.homeBarHeight / m_state->zoom; }

void PageWindow::keepsLayout(std::function<double(Size)> zoomOn) { m_state->zoomOn = std::move(zoomOn); }
double PageWindow::zoom() const { return m_state->zoom; }
Point PageWindow::toOwn(Point onScreen) const { return {onScreen.x / m_state->zoom, onScreen.y / m_state->zoom}; }
Size PageWindow::sizeOnScreen() const { return {size().width * m_state->zoom, size().height * m_state->zoom}; }

// Scales first, then shifts down, so that a window lower than the screen stands at its bottom. On
// a screen 800 high, a window of 300 at zoom 2 covers 600 and is shifted by 200: its point (10,
// 10) lies at (20, 220).
Matrix PageWindow::onScreen() const {
  const double top = std::max(0., m_page.host().system.screen.height - sizeOnScreen().height);
  return Matrix::shifting({0, top}) * Matrix::scaling(m_state->zoom, m_state->zoom);
}

// ---- Handlers

void PageWindow::onAppear(const LifeSign& owner, std::function<void()> handler) {
  m_state->appear.add(owner, std::move(handler));
}
void PageWindow::onDisappear(const LifeSign& owner, std::function<void()> handler) {
  m_state->disappear.add(owner, std::move(handler));
}
void PageWindow::onDestroy(const LifeSign& owner, std::function<void()> handler) {
  m_state->destroy.add(owner, std::move(handler));
}
void PageWindow::onSizeChanged(const LifeSign& owner, std::function<void(Size)> handler) {
  m_state->sized.add(owner, std::move(handler));
}

// The handler runs once right away, before it is added, so its caller needs no separate first
// call.
void PageWindow::onSize(const LifeSign& owner, const std::function<void(Size)>& handler) {
  handler(size());
  onSizeChanged(owner, handler);
}

void PageWindow::onBackKey(const LifeSign& owner, std::function<void()> handler) {
  // Handlers whose owner is gone are cleared out here, whenever a new one comes.
  std::erase_if(m_state->back, [](const Callback<>& earlier) { return !earlier; });
  m_state->back.emplace_back(owner, std::move(handler));
}

bool PageWindow::isCovered() {
  const HostView* taker = ViewBackend::backTakerIn(*this);
  return m_state->field || (taker && isActive(*taker));
}

// Writing ends first: the keyboard may cover what would answer the key, and the words would go with their page.
void PageWindow::backKey() {
  m_page.host().lastTap.acted();
  // An empty field without a keyboard doesn't use up the key; it goes on to the views and handlers
  // below.
  if (const TextTarget* field = typing(); field && (m_state->keyboard.height > 0 || !field->isEmpty()))
    return dropFocus();
  if (const Ref<HostView> taker(ViewBackend::backTakerIn(*this)); taker) {
    // A taker that is disabled still swallows the key, so that the page behind it doesn't close.
    if (!isActive(*taker)) return;
    const auto back = ViewBackend::handlersOf(*taker)->back;  // a copy: the handler may end its view
    return back();
  }
  const auto handler =
      std::find_if(m_state->back.rbegin(), m_state->back.rend(), [](const auto& each) { return !!each; });
  if (handler == m_state->back.rend()) return m_page.close();
  // Again a copy: the handler may call `onBackKey`, which moves the entries of the list.
  const Callback<> call = *handler;
  call();
}

void PageWindow::onKeyboard(const LifeSign& owner, HostView& around, std::function<void(Keyboard)> handler) {
  std::erase_if(m_state->keyboardListeners, [](const State::KeyboardListener& earlier) { return !earlier.call; });
  m_state->keyboardListeners.push_back({&around, {owner, std::move(handler)}});
}

// Goes from the field outwards. The nearest view with a living listener wins, even over one added
// later further out; at the same view the newest wins. Without a field the result is empty.
Callback<PageWindow::Keyboard> PageWindow::State::hearerAround(const HostView* view) const {
  for (; view; view = view->parent()) {
    // `around` is only compared, not followed, and counts only together with a living `call`.
    const auto found = std::find_if(keyboardListeners.rbegin(), keyboardListeners.rend(),
                                    [view](const auto& each) { return each.around == view && each.call; });
    if (found != keyboardListeners.rend()) return found->call;
  }
  return {};
}

void PageWindow::keyboard(Keyboard now) {
  // A keyboard 600 high on the screen covers 300 of a window at zoom 2.
  now.height /= m_state->zoom;
  const Callback<Keyboard> hearer = now.isUp ? m_state->hearerAround(m_state->field.get()) : Callback<Keyboard>();
  const Callback<Keyboard> before = std::exchange(m_state->keyboardHearer, hearer);
  const Keyboard was = std::exchange(m_state->keyboard, now);
  if (before == hearer && was == now) return;
  // When the keyboard goes down there is no new hearer, so this is how the old one learns of it.
  // When the hearer changes, the old one is told first.
  if (before != hearer) before({});
  hearer(now);
}

void PageWindow::focus(HostView& field) {
  if (m_state->field.get() == &field || !ViewBackend::textTarget(field)) return;
  // The field is exchanged before either view is told, so that both find the new state if they ask
  // for it.
  const Ref<HostView> now(field), before = std::exchange(m_state->field, now);
  if (before) ViewBackend::focusChanged(*before, false);
  if (m_state->field == now) ViewBackend::focusChanged(field, true);  // unless the other one took it back
  // Asks `typing` anew, because the views just told may have moved the focus on.
  if (onTyping) onTyping(typing());
}

void PageWindow::dropFocus() {
  // Emptied first, so that a call from within `focusChanged` finds no field and returns. The
  // reference holds the view until it has been told.
  const Ref<HostView> field = std::exchange(m_state->field, nullptr);
  if (!field) return;
  ViewBackend::focusChanged(*field, false);
  if (onTyping) onTyping(nullptr);
}

// Nor does the second tap of a hasty finger close it.
bool PageWindow::keepWords(const HostView& card) {
  const TextTarget* field = typing();
  if (field && !field->isEmpty() && m_state->field->isInside(card)) {
    dropFocus();
    m_state->keepsWordsUntil = m_page.now() + LastTap::ReadingTime;
  }
  return m_page.now() < m_state->keepsWordsUntil;
}

// Something that came by itself may need the room of the keyboard, and not every phone has a back key.
void PageWindow::missed() {
  HostView* const field = m_state->field.get();
  // Looks at what would take a touch in the middle of the field. If that is neither part of the
  // field nor around it, something covers the field, and the writing ends.
  const HostView* const there = field ? ViewBackend::takerAt(*this, field->frameInWindow().center()) : nullptr;
  if (there && !there->isInside(*field) && !field->isInside(*there)) dropFocus();
}

TextTarget* PageWindow::typing() const { return m_state->field ? ViewBackend::textTarget(*m_state->field) : nullptr; }

void PageWindow::left(HostView& view) {
  if (m_state->field.get() == &view) dropFocus();
}

void PageWindow::statusBarLight(bool lightText) {
  m_state->lightStatusBar = lightText;
  // Not set directly, since another page may be the one that decides.
  State::chooseStatusBar(m_page.host());
}

void PageWindow::statusBarByLook() {
  m_state->lightStatusBar.reset();
  State::chooseStatusBar(m_page.host());
}

void PageWindow::hideStatusBar() {
  m_state->hidesStatusBar = true;
  State::chooseStatusBar(m_page.host());
}

// The uppermost page that reaches up to the bar decides; a card leaves that to the page below it.
void PageWindow::State::chooseStatusBar(Host& host) {
  const auto& pages = host.navigator.pages();
  const auto decides = std::find_if(pages.rbegin(), pages.rend(), [&host](const auto& page) {
    return page->window().sizeOnScreen().height >= host.system.screen.height && !page->window().isCard();
  });
  const State* wishes = decides == pages.rend() ? nullptr : (*decides)->window().m_state.get();
  // With no page to decide, the text is light and the bar is shown. A page without a wish gets
  // light text on a dark system.
  host.system.lightStatusBar = !wishes || wishes->lightStatusBar.value_or(host.system.dark);
  host.system.hidesStatusBar = wishes && wishes->hidesStatusBar;
}

// ---- Views above all others

// Nobody is locked in by a spinner: dialogs that come while it turns lie above it, and so does what follows them.
HostView& PageWindow::above(Above layer) {
  const Ref<HostView>& loading = m_state->above[std::size_t(Above::Loading)];
  // Only while something is in the loading layer; otherwise dialogs get their own.
  if (layer == Above::Dialog && loading && !loading->children().empty()) return *loading;
  Ref<HostView>& view = m_state->above[std::size_t(layer)];
  if (view) return *view;
  // Behind the page's own views and the lower layers. With 5 views and layer 0 there, layer 2
  // comes in at 5 + 1 = 6; if layer 1 is made later it gets 6 too and pushes layer 2 to 7.
  const int below =
      topPosition() + int(std::count_if(m_state->above.begin(), m_state->above.begin() + std::size_t(layer),
                                        [](const Ref<HostView>& lower) { return bool(lower); }));
  Ref<HostView> made = makeRef<HostView>();
  made->fill();
  ViewBackend::insertAt(*this, made, below);
  return *(view = std::move(made));
}

// Where the page's own views end and the layers begin.
int PageWindow::topPosition() const {
  return int(children().size()) - int(std::count_if(m_state->above.begin(), m_state->above.end(),
                                                    [](const Ref<HostView>& view) { return bool(view); }));
}

// ---- Its life

void PageWindow::resize(Size screen) {
  // The stored height is in units of the old zoom, so it is brought back to the screen before the
  // zoom changes. 300 at zoom 2 are 600 on the screen, and `keyboard` makes 400 of them at zoom
  // 1.5.
  const Keyboard onScreen{m_state->keyboard.isUp, m_state->keyboard.height * m_state->zoom};
  m_state->zoom = m_state->zoomOn ? m_state->zoomOn(screen) : 1;
  const Size size{screen.width / m_state->zoom, screen.height / m_state->zoom};
  if (m_state->size == size) return;
  m_state->size = size;
  layoutChanged();
  m_state->damage = Rect{0, 0, size.width, size.height};
  // Comes before the listeners, so that they find the views at their new places.
  layout();
  m_state->sized.tell(size);
  keyboard(onScreen);
}

void PageWindow::appear() {
  State::chooseStatusBar(m_page.host());
  m_state->appear.tell();
}

void PageWindow::disappear() {
  m_state->touch.cancel();
  dropFocus();
  State::chooseStatusBar(m_page.host());
  m_state->disappear.tell();
}

void PageWindow::destroy() {
  // Only the first call does anything.
  if (std::exchange(m_state->destroyed, true)) return;
  m_state->touch.cancel();
  if (m_page.host().system.tellsPageEnd) m_state->destroy.tell();
}

void PageWindow::touch(Touch::Phase phase, Point at) { m_state->touch.handle(phase, toOwn(at)); }

void PageWindow::tappedBeside(Point at) {
  LastTap& last = m_page.host().lastTap;
  if (!last.isMeant(*this, toOwn(at))) return;
  // The tap is noted for all the space above the page, from its upper edge without end, as no view
  // stands for it.
  last.hit(*this, {0, -Unlimited, size().width, Unlimited}, toOwn(at));
  // Words being written are kept first; otherwise such a tap does the same as the back key, so
  // dialogs and handlers have their say.
  if (!keepWords(*this)) backKey();
}

bool PageWindow::isHeld(const HostView& view) const { return m_state->touch.isOn(view); }
void PageWindow::wheel(Point at, Point delta) { m_state->touch.wheel(toOwn(at), delta); }

// ---- Layout and painting

bool PageWindow::needsLayout() const { return ViewBackend::isStale(*this) || !m_state->toArrange.empty(); }

// Views that make their children by their size may change anything, so both steps take turns until nothing is left.
// Two views that keep changing each other are stopped and go on in the next turn.
void PageWindow::layout() {
  constexpr int MostRounds = 20;
  // Called from a handler that arranges, this only brings sizes up to date; the list of waiting
  // views is left to the outer call.
  if (m_state->phase != State::Resting) return place();  // somebody who arranges must know a size
  for (int round = 0; round < MostRounds && needsLayout(); ++round) {
    place();
    const Meanwhile arranging(m_state->phase, State::Arranging);
    // A copy, because arranging may add views to the list.
    const auto views = m_state->toArrange;
    for (const Ref<HostView>& view : views) {
      // Taken out before its turn: if it asks again while it is arranged, it is kept for the next
      // round. If a handler throws, those not yet reached are still waiting.
      std::erase(m_state->toArrange, view);
      // It may have left this window since it was put on the list.
      if (view->window() == this) ViewBackend::arrange(*view);
    }
  }
}

void PageWindow::place() {
  if (m_state->phase == State::Placing || !ViewBackend::isStale(*this)) return;
  const Meanwhile placing(m_state->phase, State::Placing);
  ViewBackend::layOut(*this, m_state->size);
}

void PageWindow::arrangeLater(HostView& view) {
  const Ref<HostView> kept(view);
  if (std::find(m_state->toArrange.begin(), m_state->toArrange.end(), kept) == m_state->toArrange.end())
    m_state->toArrange.push_back(kept);
}

void PageWindow::damaged(const ViewCore& view) {
  const Rect all{0, 0, m_state->size.width, m_state->size.height};
  if (m_state->damage.around() != all) m_state->damage.add(ViewBackend::common(ViewBackend::reach(view), all));
  if (onDamage) onDamage();
}

Rect PageWindow::takeDamage() { return ViewBackend::takeDamage(*this).around(); }

Damage ViewBackend::takeDamage(PageWindow& window) {
  PageWindow::State& state = *window.m_state;
  const Rect all{0, 0, state.size.width, state.size.height};
  Damage damage = std::exchange(state.damage, {});
  const Damage stale = takeStale(window);
  // Cut to the window, as views may reach beyond its edge.
  for (const Rect& box : stale.boxes()) damage.add(common(box, all));
  Damage onScreen;
  // Painting is asked for in units of the screen: a box {10, 10, 20, 20} becomes {15, 15, 30, 30}
  // at zoom 1.5.
  for (const Rect& box : damage.boxes()) onScreen.add(Matrix::scaling(state.zoom, state.zoom).around(box));
  return onScreen;
}

void PageWindow::paint(Painter& painter, Rect part) {
  const Matrix zoom = Matrix::scaling(m_state->zoom, m_state->zoom);
  if (m_state->zoom == 1) return ViewBackend::paint(*this, painter, part);
  painter.save();
  painter.transform(zoom);
  // `part` comes in units of the screen but the painter now scales, so it is turned back: at zoom
  // 2, {20, 40, 100, 60} becomes {10, 20, 50, 30}.
  ViewBackend::paint(*this, painter, zoom.inverse().around(part));
  painter.restore();
}

void PageWindow::changeAppearance() {
  State::chooseStatusBar(m_page.host());
  ViewBackend::appearanceChanged(*this);
  // Colors may change where no size does, so everything is painted again.
  m_state->damage = Rect{0, 0, m_state->size.width, m_state->size.height};
}

}  // namespace kx
