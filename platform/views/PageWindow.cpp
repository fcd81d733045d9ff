#include "platform/views/PageWindow.h"

#include <algorithm>
#include <array>
#include <utility>

#include "platform/Host.h"
#include "platform/PageHost.h"
#include "platform/services/HostNavigator.h"
#include "platform/services/HostSystem.h"
#include "platform/time/Listeners.h"
#include "platform/views/TextTarget.h"
#include "platform/views/ViewBackend.h"
#include "platform/views/WindowTouch.h"

namespace kx {

struct PageWindow::State {
  explicit State(PageWindow& window) : touch(window) {}

  Listeners<> appear, disappear, destroy;
  Listeners<Size> sized;
  struct BackHandler {
    Callback<> call;
    bool abovePage;
  };
  std::vector<BackHandler> back;  // those above the page last
  bool backKey = true;

  Callback<double> keyboardShown, keyboardHeight;
  Callback<> keyboardHidden;
  bool keyboardOn = false;
  Ref<HostView> field;

  std::array<Ref<HostView>, 3> above;
  Size size;
  Rect damage;
  std::vector<Ref<HostView>> toArrange;
  WindowTouch touch;
  bool destroyed = false;
  bool lightStatusBar = true;  // as this page wants it
  bool hidesStatusBar = false;
  static void chooseStatusBar(Host& host);
  enum Phase : std::uint8_t { Resting, Placing, Arranging } phase = Resting;
};

namespace {

// For as long as a block runs, also when a handler in it throws.
template <class T>
class Meanwhile {
 public:
  Meanwhile(T& variable, T value) : m_variable(variable), m_before(std::exchange(variable, value)) {}
  ~Meanwhile() { m_variable = m_before; }
  Meanwhile(const Meanwhile&) = delete;
  Meanwhile& operator=(const Meanwhile&) = delete;

 private:
  T& m_variable;
  T m_before;
};

}  // namespace

PageWindow::PageWindow(PageHost& page, PageRequest request)
    : m_page(page), m_request(std::move(request)), m_state(std::make_unique<State>(*this)) {
  ViewBackend::makeRoot(*this, this);
}

PageWindow::~PageWindow() {
  onTyping = nullptr;
  m_state->above = {};
  // Handlers often keep the very views that hold them, and what waits elsewhere may keep a list with all its rows.
  while (!children().empty()) {
    const Ref<HostView> child = children().back();
    silence(*child);
    ViewBackend::end(*child);
  }
  ViewBackend::makeRoot(*this, nullptr);
}

double PageWindow::homeBarHeight() const { return m_page.host().system.homeBarHeight; }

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

void PageWindow::onBackKey(const LifeSign& owner, std::function<void()> handler, bool abovePage) {
  std::erase_if(m_state->back, [](const State::BackHandler& earlier) { return !earlier.call; });
  const auto above = std::ranges::find(m_state->back, true, &State::BackHandler::abovePage);
  m_state->back.insert(abovePage ? m_state->back.end() : above, {{owner, std::move(handler)}, abovePage});
}

void PageWindow::backKeyEnabled(bool enabled) { m_state->backKey = enabled; }
bool PageWindow::isBackKeyEnabled() const { return m_state->backKey; }

void PageWindow::backKey() {
  for (std::size_t i = m_state->back.size(); i-- > 0;) {
    if (!m_state->back[i].call) continue;
    if (!m_state->backKey && !m_state->back[i].abovePage) return;
    return m_state->back[i].call();
  }
  if (m_state->backKey) m_page.close();
}

void PageWindow::onKeyboardShown(const LifeSign& owner, std::function<void(double)> handler) {
  m_state->keyboardShown = {owner, std::move(handler)};
}
void PageWindow::onKeyboardHeight(const LifeSign& owner, std::function<void(double)> handler) {
  m_state->keyboardHeight = {owner, std::move(handler)};
}
void PageWindow::onKeyboardHidden(const LifeSign& owner, std::function<void()> handler) {
  m_state->keyboardHidden = {owner, std::move(handler)};
}

void PageWindow::keyboard(bool shown, double height) {
  const bool was = std::exchange(m_state->keyboardOn, shown);
  if (!shown) {
    if (was) m_state->keyboardHidden();
    return;
  }
  if (!was) m_state->keyboardShown(height);
  m_state->keyboardHeight(height);
}

void PageWindow::focus(HostView& field) {
  if (m_state->field.get() == &field || !ViewBackend::textTarget(field)) return;
  const Ref<HostView> now(field), before = std::exchange(m_state->field, now);
  if (before) ViewBackend::focusChanged(*before, false);
  if (m_state->field == now) ViewBackend::focusChanged(field, true);  // unless the other one took it back
  if (onTyping) onTyping(typing());
}

void PageWindow::dropFocus() {
  const Ref<HostView> field = std::exchange(m_state->field, nullptr);
  if (!field) return;
  ViewBackend::focusChanged(*field, false);
  if (onTyping) onTyping(nullptr);
}

TextTarget* PageWindow::typing() const { return m_state->field ? ViewBackend::textTarget(*m_state->field) : nullptr; }

void PageWindow::left(HostView& view) {
  m_state->touch.left(view);
  if (m_state->field.get() == &view) dropFocus();
}

void PageWindow::statusBarLight(bool lightText) {
  m_state->lightStatusBar = lightText;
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
    return page->window().size().height >= host.system.screen.height && !page->window().isCard();
  });
  const State* wishes = decides == pages.rend() ? nullptr : (*decides)->window().m_state.get();
  host.system.lightStatusBar = !wishes || wishes->lightStatusBar;
  host.system.hidesStatusBar = wishes && wishes->hidesStatusBar;
}

// ---- Views above all others

// Nobody is locked in by a spinner: dialogs that come while it turns lie above it, and so does what follows them.
HostView& PageWindow::above(Above layer) {
  const Ref<HostView>& loading = m_state->above[std::size_t(Above::Loading)];
  if (layer == Above::Dialog && loading && !loading->children().empty()) return *loading;
  Ref<HostView>& view = m_state->above[std::size_t(layer)];
  if (view) return *view;
  const int below =
      topPosition() + int(std::count_if(m_state->above.begin(), m_state->above.begin() + std::size_t(layer),
                                        [](const Ref<HostView>& lower) { return bool(lower); }));
  Ref<HostView> made = makeRef<HostView>();
  made->fill();
  ViewBackend::insertAt(*this, made, below);
  return *(view = std::move(made));
}

int PageWindow::topPosition() const {
  return int(children().size()) - int(std::count_if(m_state->above.begin(), m_state->above.end(),
                                                    [](const Ref<HostView>& view) { return bool(view); }));
}

// ---- Its life

void PageWindow::resize(Size size) {
  if (m_state->size == size) return;
  m_state->size = size;
  layoutChanged();
  m_state->damage = {0, 0, size.width, size.height};
  layout();
  m_state->sized.tell(size);
}

void PageWindow::appear() {
  State::chooseStatusBar(m_page.host());
  m_state->appear.tell();
}

void PageWindow::disappear() {
  m_state->touch.cancel();
  State::chooseStatusBar(m_page.host());
  m_state->disappear.tell();
}

void PageWindow::destroy() {
  if (std::exchange(m_state->destroyed, true)) return;
  m_state->touch.cancel();
  if (m_page.host().system.tellsPageEnd) m_state->destroy.tell();
}

void PageWindow::touch(Touch::Phase phase, Point at) { m_state->touch.handle(phase, at); }
bool PageWindow::isHeld(const HostView& view) const { return m_state->touch.isOn(view); }
void PageWindow::wheel(Point at, Point delta) { m_state->touch.wheel(at, delta); }

// ---- Layout and painting

bool PageWindow::needsLayout() const { return ViewBackend::isStale(*this) || !m_state->toArrange.empty(); }

// Views that make their children by their size may change anything, so both steps take turns until nothing is left.
// Two views that keep changing each other are stopped and go on in the next turn.
void PageWindow::layout() {
  constexpr int MostRounds = 20;
  if (m_state->phase != State::Resting) return place();  // somebody who arranges must know a size
  for (int round = 0; round < MostRounds && needsLayout(); ++round) {
    place();
    const Meanwhile arranging(m_state->phase, State::Arranging);
    const auto views = m_state->toArrange;
    for (const Ref<HostView>& view : views) {
      std::erase(m_state->toArrange, view);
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
  if (m_state->damage != all)
    m_state->damage = ViewBackend::common(m_state->damage.united(ViewBackend::reach(view)), all);
  if (onDamage) onDamage();
}

Rect PageWindow::takeDamage() {
  const Rect all{0, 0, m_state->size.width, m_state->size.height};
  const Rect stale = ViewBackend::takeStale(*this);
  const Rect damage = ViewBackend::common(std::exchange(m_state->damage, {}).united(stale), all);
  return damage.empty() ? Rect{} : damage;
}

void PageWindow::paint(Painter& painter, Rect part) { ViewBackend::paint(*this, painter, part); }

void PageWindow::changeAppearance() {
  ViewBackend::appearanceChanged(*this);
  m_state->damage = {0, 0, m_state->size.width, m_state->size.height};
}

}  // namespace kx
