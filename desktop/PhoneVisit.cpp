/*
 * Plays a user on a DesktopPhone in real time and saves what its screen shows as numbered PNG
 * files. To find something, the top page is painted into a recorder, whose texts and picture
 * addresses are searched. A finger then goes down at the place found, waits and lifts. Waiting
 * runs Qt's events and then the phone's clock, so that the phone goes on working between two
 * steps.
 */
#include "desktop/PhoneVisit.h"

#include <QEventLoop>
#include <QImage>
#include <QPainter>
#include <QTimer>
#include <cmath>
#include <stdexcept>
#include <utility>

#include "desktop/DesktopPhone.h"
#include "platform/services/HostSystem.h"
#include "platform/simulated/RecordedPainter.h"
#include "platform/views/HostImageView.h"
#include "platform/views/LastTap.h"
#include "platform/views/PageWindow.h"
#include "platform/views/TextTarget.h"
#include "platform/views/ViewBackend.h"

namespace kx {
namespace {

constexpr double Glance = 0.05;  // between two looks at something that is awaited
constexpr double LongestLoading = 10;
constexpr double PageChange = 0.35;
constexpr int MostLooks = 8;   // further down; then as many back, and as many above
constexpr double Rest = 0.15;  // of a finger that throws nothing: a tap would only stop what glides
constexpr Size UsualScreen{375, 812};

double distance(const Rect& place, Point from) {
  const Point way = place.center() - from;
  return std::hypot(way.x, way.y);
}

}  // namespace

PhoneVisit::PhoneVisit(DesktopPhone& phone, QString folder, std::string name)
    : m_phone(phone), m_folder(std::move(folder)), m_name(std::move(name)), m_beganDark(phone.host.system.dark) {}

PageWindow& PhoneVisit::page() const {
  if (PageWindow* top = m_phone.screen.top()) return *top;
  throw std::runtime_error("no page is open");
}

// ---- Time

PhoneVisit& PhoneVisit::wait(double seconds) {
  // What is left is measured again after each timer, in case the phone's clock has not reached the
  // end yet. The added millisecond makes up for int() rounding down. With 0 seconds no event loop
  // runs, but the clock still does.
  const double end = m_phone.clock.now() + seconds;
  for (double left = seconds; left > 0; left = end - m_phone.clock.now()) {
    QEventLoop events;
    QTimer::singleShot(int(left * 1000) + 1, Qt::PreciseTimer, &events, &QEventLoop::quit);
    events.exec();
  }
  m_phone.clock.run();
  return *this;
}

PhoneVisit& PhoneVisit::waitFor(std::string_view text, double most) {
  for (const double end = m_phone.clock.now() + most; !shows(text); wait(Glance)) {
    if (m_phone.clock.now() < end) continue;
    // Time is up, but on a screen of another size the text may only be out of sight. A last search
    // that scrolls decides.
    if (!lookFor(text).empty()) break;
    throw std::runtime_error("the page does not show \"" + std::string(text) + '"');
  }
  return *this;
}

// ---- Eyes

Rect PhoneVisit::find(std::string_view what, bool picture, std::optional<Point> near) const {
  PageWindow& window = page();
  const Rect all{{}, {}, window.sizeOnScreen().width, window.sizeOnScreen().height};
  RecordedPainter painter;
  painter.clip(all, {});
  window.paint(painter, all);
  // From the top down, a text of its own before a part of a longer one.
  Rect part, nearest;
  // What was painted last lies on top, hence the reverse order. Without `near` the topmost exact
  // match ends the search; with it the exact matches are compared by distance. A partial match
  // counts only when there is no exact one.
  for (auto seen = painter.seen().rbegin(); seen != painter.seen().rend(); ++seen) {
    if (seen->isPicture != picture) continue;
    const auto* image = dynamic_cast<const HostImageView*>(seen->view);
    const std::string_view text = image ? std::string_view(image->address()) : seen->what;
    if (text == what) {
      if (!near) return seen->place;
      if (nearest.empty() || distance(seen->place, *near) < distance(nearest, *near)) nearest = seen->place;
    }
    if (part.empty() && text.find(what) != text.npos) part = seen->place;
  }
  return nearest.empty() ? part : nearest;
}

// Another phone may show it further down, or above what was looked for last.
Rect PhoneVisit::lookFor(std::string_view what, bool picture) {
  constexpr Point Low{187, 650}, High{187, 250};
  Rect place = find(what, picture);
  if (m_phone.host.system.screen == UsualScreen) return place;
  // Looks 0 to 7 scroll down and 8 to 23 scroll up: eight to return to the start, eight to get
  // above it. On a screen 667 high, here() turns Low's 650 into 505 and leaves High's 250.
  for (int looks = 0; place.empty() && looks < 3 * MostLooks; ++looks) {
    const bool isDown = looks < MostLooks;
    drag(isDown ? Low : High, isDown ? High : Low, 0.3, Rest).wait(0.6);
    place = find(what, picture);
  }
  return place;
}

bool PhoneVisit::shows(std::string_view text) const { return !find(text).empty(); }

PhoneVisit& PhoneVisit::picture(std::string_view name) {
  const double end = m_phone.clock.now() + LongestLoading;
  wait(PageChange);
  while (m_phone.isLoading() && m_phone.clock.now() < end) wait(Glance);
  m_phone.screen.frame();
  const QRect all({}, m_phone.screen.pixels());
  QImage image(all.size(), QImage::Format_RGB32);
  QPainter painter(&image);
  m_phone.screen.draw(painter, all);
  painter.end();
  // For the second picture 101 + 1 gives "102", and without its first digit "02". The count rises
  // only after the file was saved.
  const std::string number = std::to_string(101 + m_pictures).substr(1);
  const std::string file = m_name + "-" + number + "-" + std::string(name) + ".png";
  if (!image.save(m_folder + '/' + QString::fromStdString(file))) throw std::runtime_error(file + " can't be written");
  ++m_pictures;
  return *this;
}

// ---- Hands

PhoneVisit& PhoneVisit::tapOn(const Rect& place, std::string_view what, double seconds) {
  if (place.empty()) throw std::runtime_error("the page shows no \"" + std::string(what) + '"');
  const Point inside = page().toOwn(place.center());
  const HostView* taker = ViewBackend::takerAt(page(), inside);
  if (taker && m_phone.host.lastTap.isTooEarly(*taker, inside))
    wait(LastTap::ReadingTime);  // who names what he taps has read it
  // `place` is counted on the page but a touch on the screen, so the page's offset is taken off.
  // press() would be wrong here: its here() would shift a place that already fits this screen.
  return pressAt(place.center() - m_phone.screen.inPage({}), seconds);
}

PhoneVisit& PhoneVisit::tap(std::string_view text) { return tapOn(lookFor(text), text); }
PhoneVisit& PhoneVisit::tapEnd(std::string_view text) {
  constexpr double LastWords = 20;
  const Rect line = lookFor(text);
  return tapOn({line.right() - LastWords, line.y, LastWords, line.height}, text);
}
PhoneVisit& PhoneVisit::tapPicture(std::string_view address, double seconds) {
  return tapOn(lookFor(address, true), address, seconds);
}
PhoneVisit& PhoneVisit::tapPictureBy(std::string_view text, std::string_view address) {
  // lookFor has to run first, since it may scroll; find then measures on the page as it stands.
  return tapOn(find(address, true, lookFor(text).center()), address);
}
PhoneVisit& PhoneVisit::tapBeside(std::string_view what, Point away) {
  const Rect text = find(what);
  return tapOn((text.empty() ? lookFor(what, true) : text).moved(away), what);
}
PhoneVisit& PhoneVisit::tap(Point onScreen) { return press(onScreen, 0); }
PhoneVisit& PhoneVisit::press(Point onScreen, double seconds) { return pressAt(here(onScreen), seconds); }

Point PhoneVisit::here(Point place) const {
  const Size screen = m_phone.host.system.screen;
  // On a screen of 800 by 1000 the point (300, 100) becomes (725, 100): 300 lies in the right half
  // and keeps its 75 points from the right edge, 100 lies in the upper half and stays.
  return {place.x < UsualScreen.width / 2 ? place.x : place.x + screen.width - UsualScreen.width,
          place.y < UsualScreen.height / 2 ? place.y : place.y + screen.height - UsualScreen.height};
}

PhoneVisit& PhoneVisit::pressAt(Point onScreen, double seconds) {
  m_phone.screen.touch(Touch::Begin, onScreen);
  wait(seconds);
  m_phone.screen.touch(Touch::End, onScreen);
  return *this;
}

PhoneVisit& PhoneVisit::drag(Point from, Point to, double seconds, double rest) {
  from = here(from), to = here(to);
  constexpr double Step = 1. / 60;
  const double begin = m_phone.clock.now();
  m_phone.screen.touch(Touch::Begin, from);
  for (double way = 0; way < 1;) {
    wait(Step);
    // Progress follows the clock and not the number of steps, so a late step jumps further instead
    // of making the drag longer. The cap at 1 puts the last move exactly on `to`.
    way = std::min(1., (m_phone.clock.now() - begin) / seconds);
    m_phone.screen.touch(Touch::Move, {from.x + (to.x - from.x) * way, from.y + (to.y - from.y) * way});
  }
  if (rest > 0) wait(rest);
  m_phone.screen.touch(Touch::End, to);
  return *this;
}

PhoneVisit& PhoneVisit::type(std::string_view text) {
  if (!m_phone.screen.typing()) throw std::runtime_error("no text field has the focus");
  m_phone.clock.act([&] { m_phone.screen.typing()->type(text); });
  return *this;
}

PhoneVisit& PhoneVisit::back() {
  PageWindow& window = page();
  m_phone.clock.act([&] { window.backKey(); });
  return *this;
}

}  // namespace kx
