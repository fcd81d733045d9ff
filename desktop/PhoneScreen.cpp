#include "desktop/PhoneScreen.h"

#include <QPainter>
#include <algorithm>
#include <cmath>
#include <utility>

#include "desktop/PhoneClock.h"
#include "desktop/PhoneGlass.h"
#include "platform/Host.h"
#include "platform/services/HostNavigator.h"
#include "platform/services/HostSystem.h"
#include "platform/views/Animator.h"
#include "platform/views/PageWindow.h"

namespace kx {
namespace {

constexpr int FrameMs = 16;
constexpr double ChangeTime = 0.3;
constexpr double FollowedBy = 0.3;  // the page below moves along by this part of the way
constexpr double Shade = 0.4;       // on the page below a lower one

}  // namespace

PhoneScreen::PhoneScreen(PhoneClock& clock, Host& host, QtFonts& fonts, bool keyboard)
    : m_clock(clock), m_host(host), m_fonts(fonts), m_hasKeyboard(keyboard), m_size(host.system.screen) {
  m_sinceFrame.start();
  m_next.setSingleShot(true);
  m_next.setTimerType(Qt::PreciseTimer);
  m_next.callOnTimeout([this] { frame(); });
  m_glass = std::make_unique<PhoneGlass>(host);
  m_glassLayer = std::make_unique<PageLayer>(m_glass->page);
  host.navigator.onTopChanged = [this](PageHost*, PageAnimation animation) { follow(animation); };
  clock.onRun = [this] { soon(); };
}

PhoneScreen::~PhoneScreen() {
  m_clock.onRun = nullptr;
  m_host.navigator.onTopChanged = nullptr;
  for (const auto& page : m_host.navigator.pages()) page->window().onTyping = nullptr;
}

void PhoneScreen::resize(Size points, double pixelsPerPoint) {
  m_size = points;
  m_host.system.scale = m_scale = pixelsPerPoint;
  m_clock.act([this] { m_host.navigator.resize(m_size); });
}

// Pages leave the last pixel half clear where their points end within it: it is not shown.
QSize PhoneScreen::pixels() const {
  constexpr double Rounding = 1e-6;
  return {int(m_size.width * m_scale + Rounding), int(m_size.height * m_scale + Rounding)};
}

// ---- Frames

void PhoneScreen::soon() {
  if (m_inFrame || m_paused) return;
  const int wait = int(std::clamp<qint64>(FrameMs - m_sinceFrame.elapsed(), 0, FrameMs));
  if (!m_next.isActive() || m_next.remainingTime() > wait) m_next.start(wait);
}

void PhoneScreen::pause(bool paused) {
  m_paused = paused;
  if (!paused) soon();
}

void PhoneScreen::frame() {
  m_next.stop();
  m_sinceFrame.restart();
  m_inFrame = true;
  m_clock.act([this] { m_host.animator.frame(m_host.now()); });
  const QRegion painted = paint();
  m_inFrame = false;
  if (!painted.isEmpty() && onPainted) onPainted(painted);
  constexpr double Minute = 60;  // after which the time at the top changes
  const double rest = m_change ? 0 : std::min(m_host.animator.rest(), Minute - std::fmod(m_host.unixTime(), Minute));
  if (rest * 1000 <= FrameMs) return soon();
  if (!m_paused) m_next.start(int(std::ceil(rest * 1000)));
}

// Pages may end below the top. One that was replaced stays in sight until the new one covers it.
void PhoneScreen::forgetClosed() {
  const bool covering = m_change && !m_change->leaving && m_layers.size() > 1;
  if (covering && !m_layers[m_layers.size() - 2]->page()) m_change->closed = std::move(m_layers[m_layers.size() - 2]);
  if (std::erase_if(m_layers, [](const auto& layer) { return !layer || !layer->page(); })) m_hasOtherPages = true;
}

QRegion PhoneScreen::paint() {
  const PageLayer::Brush brush{m_fonts, m_store, m_scale, m_host.system.dark};
  QRegion painted;
  forgetClosed();
  const std::size_t lowest = lowestSeen();
  for (std::size_t i = 0; i < m_layers.size(); ++i) {
    PageLayer& layer = *m_layers[i];
    if (i < lowest) {
      layer.forget();
    } else if (const QRegion part = layer.paint(brush); !part.isEmpty()) {
      painted |= part.translated(pixelAt(placeOf(layer)));
    }
  }
  if (m_change && !m_layers.empty()) keepStill(*m_layers.back());  // which has its first picture now
  m_glass->update();
  m_glass->page.window().layout();
  painted |= m_glassLayer->paint(brush);
  if (!std::exchange(m_hasOtherPages, false) && !m_change) return painted;
  if (m_change && change() >= 1) m_change.reset();
  return QRect({}, pixels());
}

// ---- Pages

// Called when another page lies on top, or none; the layers still show how it was.
void PhoneScreen::follow(PageAnimation animation) {
  std::vector<std::unique_ptr<PageLayer>> before = std::exchange(m_layers, {});
  const PageLayer* const topBefore = before.empty() ? nullptr : before.back().get();
  bool isNew = false;
  for (const auto& page : m_host.navigator.pages()) {
    const auto known = std::find_if(before.begin(), before.end(),
                                    [&](const auto& layer) { return layer && layer->page() == page.get(); });
    isNew = known == before.end();
    m_layers.push_back(isNew ? std::make_unique<PageLayer>(*page) : std::move(*known));
    page->window().onTyping = [this](TextTarget*) { typingChanged(); };
  }
  m_hasOtherPages = true;
  m_isBeside = false;  // a finger beside the page before means no other
  m_change.reset();
  if (topBefore && !m_layers.empty() && m_layers.back().get() != topBefore) {
    begin(animation, isNew ? *m_layers.back() : *topBefore, !isNew);
    if (m_change) m_change->closed = std::move(before.back());  // none when the page is still open below
  }
  typingChanged();
  if (m_layers.empty() && onEmpty) onEmpty();
}

// The first pages are there when somebody looks.
void PhoneScreen::begin(PageAnimation animation, const PageLayer& moving, bool leaving) {
  if (animation == PageAnimation::None || !m_isSeen) return;
  const PageHost* page = moving.page();
  const double height = page ? page->window().sizeOnScreen().height : moving.size().height;
  const bool upwards =
      animation == PageAnimation::BottomToTop || (animation == PageAnimation::Default && height < m_size.height);
  m_change = std::make_unique<Change>(
      Change{m_host.now(), leaving, upwards, animation == PageAnimation::Default && !upwards, nullptr});
  if (leaving) keepStill(moving);
}

// A page through which one sees another is a sheet that moves by itself.
void PhoneScreen::keepStill(const PageLayer& moving) {
  if (std::exchange(m_change->isUsual, false) && !moving.covers()) m_change.reset();
}

// From 0, when the page that comes or goes is away, to 1.
double PhoneScreen::change() const {
  return eased(Curve::Decel, std::clamp((m_host.now() - m_change->start) / ChangeTime, 0., 1.));
}

std::size_t PhoneScreen::lowestSeen() const {
  std::size_t lowest = m_layers.empty() ? 0 : m_layers.size() - 1;
  if (m_change && !m_change->leaving && lowest > 0) --lowest;
  while (lowest > 0 && !(m_layers[lowest]->covers() && m_layers[lowest]->size().height >= m_size.height)) --lowest;
  return lowest;
}

// ---- Drawing

Point PhoneScreen::placeOf(const PageLayer& layer) const {
  return {0, std::max(0., m_size.height - layer.size().height)};
}

// How far a page is from its place while one comes or goes: that page, or those below it.
Point PhoneScreen::shift(bool moves) const {
  if (!m_change) return {};
  const double away = m_change->leaving ? change() : 1 - change();  // of the page that moves; 0: it is at its place
  if (moves) return m_change->upwards ? Point{0, m_size.height * away} : Point{m_size.width * away, 0};
  return m_change->upwards ? Point{} : Point{-FollowedBy * m_size.width * (1 - away), 0};
}

// Where a page begins is where it is drawn and what is shown anew of it.
QPoint PhoneScreen::pixelAt(Point place) const {
  return {int(std::lround(place.x * m_scale)), int(std::lround(place.y * m_scale))};
}

void PhoneScreen::draw(QPainter& painter, const QRect& pixels) {
  m_isSeen = true;
  painter.fillRect(pixels, m_host.system.dark ? Qt::black : Qt::white);
  const PageLayer* const closed = m_change ? m_change->closed.get() : nullptr;
  for (std::size_t i = lowestSeen(); i < m_layers.size(); ++i) {
    const bool comes = m_change && !m_change->leaving && i + 1 == m_layers.size();
    if (comes && closed) draw(painter, pixels, *closed, shift(false));
    draw(painter, pixels, *m_layers[i], shift(comes));
  }
  if (closed && m_change->leaving) draw(painter, pixels, *closed, shift(true));
  draw(painter, pixels, *m_glassLayer, {});
}

void PhoneScreen::draw(QPainter& painter, const QRect& pixels, const PageLayer& layer, Point shift) const {
  if (layer.image().isNull()) return;  // closed before anybody saw it
  const Point place = placeOf(layer) + shift;
  if (place.y > shift.y) {
    const double shown = 1 - std::clamp(shift.y / m_size.height, 0., 1.);
    painter.fillRect(pixels, QColor::fromRgbF(0, 0, 0, float(Shade * shown)));
  }
  const QPoint at = pixelAt(place);
  const QRect part = pixels & QRect(at, layer.image().size());
  if (!part.isEmpty()) painter.drawImage(part.topLeft(), layer.image(), part.translated(-at));
}

// ---- Hands

PageWindow* PhoneScreen::top() const {
  PageHost* page = m_host.navigator.top();
  return page ? &page->window() : nullptr;
}

Point PhoneScreen::inPage(Point onScreen) const {
  const PageWindow* window = top();
  return window ? onScreen - Point{0, std::max(0., m_size.height - window->sizeOnScreen().height)} : onScreen;
}

void PhoneScreen::touch(Touch::Phase phase, Point onScreen) {
  m_clock.act([this, phase, onScreen] {
    if (phase == Touch::Begin) m_isOnGlass = m_glass->takes(onScreen);
    if (m_isOnGlass) return m_glass->page.window().touch(phase, onScreen);
    PageWindow* page = top();
    if (!page) return;
    const Point at = inPage(onScreen);
    if (phase == Touch::Begin) m_isBeside = at.y < 0;
    if (!m_isBeside) {
      page->touch(phase, at);
    } else if (phase == Touch::End && at.y < 0) {
      page->tappedBeside(at);
    }
  });
}

TextTarget* PhoneScreen::typing() const {
  const PageWindow* window = top();
  return window ? window->typing() : nullptr;
}

// The keyboard follows the focus a moment later, as on a phone: the page has just begun to deal with the touch.
void PhoneScreen::typingChanged() {
  m_clock.post(m_life, [this] {
    PageWindow* window = top();
    if (!window) return;
    for (const auto& page : m_host.navigator.pages()) {
      if (&page->window() == window) continue;
      page->window().dropFocus();
      page->window().keyboard({});  // a page below may still be in sight
    }
    const bool isUp = window->typing();
    if (m_hasKeyboard) m_glass->keyboard(isUp);
    window->keyboard({isUp, isUp && m_hasKeyboard ? m_host.system.keyboardHeight : 0});
  });
  if (onTyping) onTyping();
}

}  // namespace kx
