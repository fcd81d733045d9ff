/*
 * Runs a Host on simulated services and plays its user. listen() hooks the host's callbacks, so
 * that calls, toasts, gotos and errors are kept for the test, and wraps its factories to remember
 * what pages make. advance() moves the clock, running events that fall due and, while something is
 * animated, frames. Touches, typing and the back key are posted to the page on top, and a turn of
 * the loop follows. To look at a page means to paint it into a RecordedPainter and search what
 * that has seen.
 */
#include "platform/simulated/TestHost.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <optional>
#include <sstream>
#include <stdexcept>
#include <utility>

#include "platform/services/Goto.h"
#include "platform/services/HostNavigator.h"
#include "platform/simulated/FixedFontMetrics.h"
#include "platform/simulated/RecordedPainter.h"
#include "platform/simulated/RecordedPictures.h"
#include "platform/views/Animator.h"
#include "platform/views/LastTap.h"
#include "platform/views/SvgaMovies.h"
#include "platform/views/TextTarget.h"
#include "platform/views/ViewBackend.h"

namespace kx {
namespace {

using Seen = RecordedPainter::Seen;

constexpr double FrameTime = 1. / 60;
constexpr double Noon = 1'717'214'400;  // Saturday, 1 June 2024, 12:00 in the phone's time zone

// An up-to-date phone: builds below these get older roads from the pages.
void beIphone(HostSystem& system) {
  system.os = Os::iOS;
  system.osVersion = "17.4";
  system.appVersion = 7000;
  system.statusBarHeight = 44;
  system.homeBarHeight = 34;
}

void paint(PageWindow& window, RecordedPainter& painter) {
  // Layout comes first, so that the recorded places fit the page as it is now.
  window.layout();
  const Rect all{0, 0, window.sizeOnScreen().width, window.sizeOnScreen().height};
  painter.save();
  painter.clip(all, {});
  window.paint(painter, all);
  painter.restore();
}

// With what the phone says above it. Places are those in the page.
RecordedPainter paint(PageWindow& window) {
  RecordedPainter painter;
  paint(window, painter);
  // The glass is laid out on the screen, the page in its own window. For a window that begins at
  // (0, 44) the shift is (0, -44), which brings both into the page's places.
  painter.shift(Point{} - window.onScreen()({}));
  paint(window.page().host().navigator.glass().window(), painter);
  return painter;
}

std::optional<Seen> uppermost(PageWindow& window, auto matches) {
  const RecordedPainter painter = paint(window);
  // What is painted last lies on top, so the search goes backwards. The result is a copy, since
  // the painter ends with this function.
  const auto found = std::find_if(painter.seen().rbegin(), painter.seen().rend(), matches);
  return found == painter.seen().rend() ? std::nullopt : std::optional(*found);
}

std::optional<Seen> lookForText(PageWindow& window, std::string_view text) {
  // An exact match wins even when a longer text lies above it: "OK" finds the button "OK" and not
  // a later "OK, thanks".
  const auto whole = uppermost(window, [&](const Seen& each) { return !each.isPicture && each.what == text; });
  return whole ? whole : uppermost(window, [&](const Seen& each) {
    return !each.isPicture && each.what.find(text) != each.what.npos;
  });
}

std::optional<Seen> lookForPicture(PageWindow& window, std::string_view part) {
  return uppermost(window, [&](const Seen& each) { return each.isPicture && each.what.find(part) != each.what.npos; });
}

HostView* viewOf(const std::optional<Seen>& seen) {
  return seen ? const_cast<HostView*>(static_cast<const HostView*>(seen->view)) : nullptr;
}

std::string joined(const std::vector<std::string>& texts) {
  std::string all;
  for (const std::string& text : texts) all += "\n  " + text;
  return all;
}

}  // namespace

// ---- Its beginning and its end

struct TestHost::Parts {
  std::unique_ptr<SimulatedHttp> http = std::make_unique<SimulatedHttp>();
  std::unique_ptr<RecordedPictures> pictures = std::make_unique<RecordedPictures>();
  std::shared_ptr<SimulatedSockets> sockets = std::make_shared<SimulatedSockets>();

  Host::Outside outside() {
    Host::Outside outside;
    outside.fonts = std::make_unique<FixedFontMetrics>();
    outside.pictures = std::move(pictures);
    outside.http = std::move(http);
    // The lambda shares ownership, because Parts ends with the constructor and TestHost::sockets
    // is only a reference.
    outside.makeStream = [sockets = sockets] { return sockets->make(); };
    return outside;
  }
};

// Weak, so that remembering an object doesn't keep it alive after its pages have let it go.
struct TestHost::Made {
  std::weak_ptr<HostMediaEngine> engine;
  std::weak_ptr<HostGiftPanel> giftPanel;
  std::weak_ptr<HostGiftPlayer> giftPlayer;
  std::weak_ptr<HostGameCenter> gameCenter;
  std::weak_ptr<HostMiniGameBridge> miniGame;
};

TestHost::TestHost(Os os) : TestHost(Parts()) {
  if (os == Os::iOS) beIphone(host.system);
}

// The references are bound before `host`, in the order of the members, because outside() moves
// `http` and `pictures` out of the parts. The objects themselves stay where they are, so the
// references still hold afterwards.
TestHost::TestHost(Parts parts)
    : http(*parts.http),
      sockets(*parts.sockets),
      pictures(*parts.pictures),
      host(parts.outside()),
      m_made(std::make_unique<Made>()) {
  host.setUnixTime(Noon);
  http.answerOn(host.loop);
  sockets.answerOn(host.loop);
  pictures.answerOn(host.loop);
  listen();
}

void TestHost::listen() {
  host.loop.onError = [this](std::string_view what) { errors.emplace_back(what); };
  host.onCall = [this](std::string_view name, const Value& arguments) {
    if (name == "toast") toasts.push_back(arguments["text"].text());
    // A clone, as the page may change the arguments after the call.
    calls.push_back({std::string(name), arguments.clone()});
  };
  host.navigator.onOpen = [this](std::string_view text, PageAnimation, bool) { opened.emplace_back(text); };
  host.navigator.onTopChanged = [this](PageHost* top, PageAnimation) {
    if (top) driveKeyboard(*top);
  };
  // Puts a wrapper in place of a factory: the old one moves into it and still makes the object, of
  // which `last` then keeps a weak pointer. `last` is captured by reference and so has to be a
  // member of *m_made, not a local.
  const auto keep = [](auto& make, auto& last) {
    make = [make = std::move(make), &last](auto&&... arguments) {
      auto made = make(std::forward<decltype(arguments)>(arguments)...);
      last = made;
      return made;
    };
  };
  keep(host.makeMediaEngine, m_made->engine);
  // Both kinds of engine share one slot, so engine() gives whichever was made last. The two gift
  // panels do the same.
  keep(host.makeLiveEngine, m_made->engine);
  keep(host.makeGiftPanel, m_made->giftPanel);
  keep(host.makeWolfGiftPanel, m_made->giftPanel);
  keep(host.makeGiftPlayer, m_made->giftPlayer);
  keep(host.makeGameCenter, m_made->gameCenter);
  keep(host.makeMiniGame, m_made->miniGame);
}

// The pages end while there is somebody to hear what they say.
TestHost::~TestHost() {
  host.navigator.end();
  // Asked only after the pages have ended, so that exceptions from their ending count too.
  if (!errors.empty()) ADD_FAILURE() << "exceptions left the phone's events:" << joined(errors);
  // Members end in reverse order: `calls`, `toasts` and `errors` go before `host`, and a handler
  // that was still set would write into them.
  host.loop.onError = nullptr;
  host.onCall = nullptr;
}

void TestHost::driveKeyboard(PageHost& page) {
  page.window().onTyping = [this, &page](TextTarget*) {
    page.post(page.life(), [this, &page] {
      // Asked when the event runs, not when the focus changed. If the focus passes from one field
      // to another in between, the keyboard stays up.
      const bool isUp = page.window().typing();
      page.window().keyboard({isUp, isUp ? host.system.keyboardHeight : 0});
    });
  };
}

// ---- Time

void TestHost::advance(double seconds) {
  constexpr double Least = 1e-6;  // the loop's own step: what is left of less is none
  const double end = host.now() + seconds;
  // Runs what is due even when `seconds` is 0. turn() relies on this, as the loop below is then
  // skipped.
  host.loop.runUntil(host.now());
  while (end - host.now() > Least) {
    const bool moves = host.animator.busy();
    // While something moves, time goes in frames, so a second takes about 60 steps. Otherwise it
    // jumps to the next event, but by at least `Least`, so that an event due now can't hold the
    // clock still.
    const double next = moves ? host.now() + FrameTime : std::max(host.loop.nextDue(), host.now() + Least);
    host.loop.runUntil(std::min(next, end));
    // An animation that begins within this step gets its first frame in the next one.
    if (!moves) continue;
    host.loop.run([this] { host.animator.frame(host.now()); });
    host.loop.endTurn();
  }
}

// ---- Pages

PageHost& TestHost::open(std::string_view script, Value params) {
  if (!host.navigator.knows(script)) throw std::runtime_error("no package knows the page " + std::string(script));
  // Goes by way of a Goto, so that the page gets its parameters as pageParams() makes them.
  // Anything but a map counts as an empty one.
  const Goto to{"goto_vela_page", std::string(script), params.isMap() ? params : Value::map(), ""};
  return host.openPage({std::string(script), to.pageParams(), ""});
}

PageHost& TestHost::openEmpty(Size size) {
  PageHost& page = host.openPage({});
  page.window().resize(size);
  return page;
}

PageHost& TestHost::page() const {
  if (PageHost* top = host.navigator.top()) return *top;
  throw std::runtime_error("no page is open");
}

// ---- Eyes

bool TestHost::shows(std::string_view text) const { return find(text); }
HostView* TestHost::find(std::string_view text) const { return viewOf(lookForText(window(), text)); }
HostView* TestHost::findPicture(std::string_view part) const { return viewOf(lookForPicture(window(), part)); }
std::string TestHost::painting() const { return paint(window()).all(); }

std::string TestHost::painting(const std::function<std::string(const std::string& line)>& read) const {
  std::istringstream all(painting());
  std::vector<std::string> lines;
  for (std::string line; std::getline(all, line);) lines.push_back(read(line));
  std::ranges::sort(lines);
  std::string seen;
  for (const std::string& line : lines) {
    if (!line.empty()) seen += line + '\n';
  }
  return seen;
}

std::vector<std::string> TestHost::texts() const {
  std::vector<Seen> seen = paint(window()).seen();
  std::erase_if(seen, [](const Seen& each) { return each.isPicture; });
  // By y, then x: a text at (200, 10) comes before one at (20, 30). Texts at the same place keep
  // the order of painting.
  std::ranges::stable_sort(seen, {}, [](const Seen& each) { return std::pair(each.place.y, each.place.x); });
  std::vector<std::string> texts;
  for (const Seen& each : seen) texts.push_back(each.what);
  return texts;
}

// ---- A finger

// A finger that closed the last page still leaves the screen.
void TestHost::touch(Touch::Phase phase, Point at) {
  // A Begin without a page goes on to page(), which throws.
  if (phase != Touch::Begin && !host.navigator.top()) return;
  PageHost& touched = page();
  touched.post(touched.life(), [&touched, phase, at] { touched.window().touch(phase, at); });
  turn();
}

// Who names what he taps has read it. That takes him a moment where another thing lay under his finger just now.
bool TestHost::tapOn(const std::function<std::optional<Point>()>& look) {
  // What is due happens first, so that `look` sees its outcome.
  turn();
  const std::optional<Point> at = look();
  if (!at) return false;
  const Point inside = window().toOwn(*at);
  const HostView* taker = ViewBackend::takerAt(window(), inside);
  // Only an enabled view that would take the tap, and that lastTap finds too early, costs the
  // reading time.
  const bool isNew = taker && taker->isEnabled() && host.lastTap.isTooEarly(*taker, inside);
  if (isNew) advance(LastTap::ReadingTime);
  if (!host.navigator.top()) return true;               // the last page may have closed meanwhile
  // After the wait the thing may have moved, so its place is looked up again. If it has gone,
  // nothing is tapped.
  if (const auto now = isNew ? look() : at) tap(*now);  // or what was to be tapped has gone
  // True also when no tap was made in the end: false says only that the first look found nothing,
  // which the callers by text and by picture turn into an exception.
  return true;
}

void TestHost::tap(std::string_view text) {
  const auto look = [this, text] {
    const auto seen = lookForText(window(), text);
    return seen ? std::optional(seen->place.center()) : std::nullopt;
  };
  if (tapOn(look)) return;
  throw std::runtime_error("the page does not show \"" + std::string(text) + "\" but" + joined(texts()));
}

void TestHost::tapPicture(std::string_view part) {
  const auto look = [this, part] {
    const auto seen = lookForPicture(window(), part);
    return seen ? std::optional(seen->place.center()) : std::nullopt;
  };
  if (tapOn(look)) return;
  throw std::runtime_error("the page does not show the picture " + std::string(part) + " but\n" + painting());
}

void TestHost::tap(const HostView& view) {
  // The turn in tapOn may end the view before `look` runs, so its life sign is asked before the
  // reference is used. A view that has gone is passed over without an exception.
  tapOn([this, &view, isThere = LifeSign(view)] {
    if (!isThere.on()) return std::optional<Point>();
    const Point at = view.frameInWindow().center();
    // From the window's own units to those of a touch: with a zoom of 2, a centre at (50, 20) is
    // tapped at (100, 40).
    return std::optional(Point{at.x * window().zoom(), at.y * window().zoom()});
  });
}

void TestHost::tap(Point at) { press(at, 0); }

void TestHost::press(Point at, double seconds) {
  touch(Touch::Begin, at);
  advance(seconds);
  touch(Touch::End, at);
}

void TestHost::drag(Point from, Point to, double seconds) {
  touch(Touch::Begin, from);
  // One move for each frame: 0.2 seconds make 12. At least one, so that a drag in no time still
  // moves and nothing is divided by zero.
  const int steps = std::max(1, int(std::lround(seconds / FrameTime)));
  for (int i = 1; i <= steps; ++i) {
    advance(seconds / steps);
    touch(Touch::Move, {from.x + (to.x - from.x) * i / steps, from.y + (to.y - from.y) * i / steps});
  }
  touch(Touch::End, to);
}

void TestHost::type(std::string_view text) {
  turn();
  PageHost& typed = page();
  if (!typed.window().typing()) throw std::runtime_error("no text field has the focus");
  typed.post(typed.life(), [&typed, text] {
    // Asked again, because the focus may have gone before this event runs.
    if (TextTarget* field = typed.window().typing()) field->type(text);
  });
  turn();
}

void TestHost::back() {
  PageHost& left = page();
  left.post(left.life(), [&left] { left.window().backKey(); });
  turn();
}

void TestHost::unfold(Size screen) {
  // Not posted to a page, since the new size goes to the navigator and not to one window.
  host.loop.run([this, screen] { host.navigator.resize(screen); });
  turn();
}

// ---- Ears

int TestHost::count(std::string_view name) const {
  return int(std::ranges::count_if(calls, [&](const Call& call) { return call.name == name; }));
}

Value TestHost::lastCall(std::string_view name) const {
  const auto found = std::find_if(calls.rbegin(), calls.rend(), [&](const Call& call) { return call.name == name; });
  return found == calls.rend() ? Value() : found->arguments;
}

namespace {

// The reference holds only as long as the pages keep the object: the pointer locked here is
// released on return. Once the latest object has ended this throws, even if an earlier one of its
// kind still lives.
template <class T>
T& alive(const std::weak_ptr<T>& made, const char* name) {
  if (const auto object = made.lock()) return *object;
  throw std::runtime_error(std::string("no page has made a ") + name);
}

}  // namespace

HostMediaEngine& TestHost::engine() const { return alive(m_made->engine, "media engine"); }
HostGiftPanel& TestHost::giftPanel() const { return alive(m_made->giftPanel, "gift panel"); }
HostGiftPlayer& TestHost::giftPlayer() const { return alive(m_made->giftPlayer, "gift player"); }
HostGameCenter& TestHost::gameCenter() const { return alive(m_made->gameCenter, "game centre"); }
HostMiniGameBridge& TestHost::miniGame() const { return alive(m_made->miniGame, "mini-game"); }

}  // namespace kx
