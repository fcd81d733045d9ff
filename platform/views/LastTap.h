#pragma once
#include <string>
#include <vector>

#include "platform/time/Lifetime.h"
#include "platform/views/Geometry.h"
#include "platform/views/HostView.h"
#include "platform/views/Ref.h"

namespace kx {

class Host;
class PageWindow;

// The last tap on a phone, and since when another view has been visible at its place. There is one for all pages, since
// pages and cards come and go under the same finger.
//
// A user can't mean a view that he had not seen when he decided to tap. If nothing seems to happen and he taps the same
// place again, he means the view that took his first tap, however fast he is. What comes there after it takes his taps
// only when it has been visible for a moment.
//
// A card, a sheet or a page that comes by itself takes no tap either until he could see it. Nobody needs to say so:
// whatever covers the page's width and half of its height, and takes touches or the back key, is the ground of one.
class LastTap {
 public:
  static constexpr double ReadingTime = 0.8;
  static constexpr double OnItsWay = 0.4;  // how long a finger comes down on what its user saw before

  explicit LastTap(Host& host) : m_host(host) {}

  // `area` is the place of `taker`. Places are those on the screen.
  void hit(const HostView& taker, Rect area, Point at);
  bool isTooEarly(const HostView& taker, Point at);  // true: the user can't mean this view yet
  // It has changed under the finger that came down then: it publishes, joins or pays now, or something else than
  // before.
  bool hasChangedSince(double began, const HostView& taker);
  void insisted(Point at);  // a tap came too early: the user has read nothing yet, and the wait begins again
  void acted();             // by a tap, a long press or a key: what comes at once is what he wanted
  void look();              // at the end of each turn
  void renewed(const HostView& place);  // its views show other content now, such as the next row

  // For a view that publishes, joins, enters, asks or pays, and that may come, move or change by itself: it takes taps
  // only when the same wish has stood at its place for a moment. `wish` names what a tap does and to what, such as
  // "like 17": whatever may take its place needs another name. Call it again for a reused view; without a wish it is
  // free again. A row may leave its taps to its list. What the user himself has scrolled there counts at once.
  void guard(HostView& view, std::string wish);
  void scrolled() { m_scrolled = true; }  // by a finger or a wheel

  void left(HostView& view);  // the view has left its window
  void closed(const PageWindow& window);

  // The upper left corner of a page: a lower one stands at the lower edge of the screen.
  static Point cornerOf(const PageWindow& window);

 private:
  struct Ground {
    const HostView* view;
    double came, since;
    Rect card;  // its place when it was last seen
  };
  const HostView* whatLiesThere() const;
  bool isOn(const HostView& view, const HostView& taker, Point at) const;
  bool isWaitingAt(Point at) const;
  bool isSamePlace(Point at) const;
  void lookAtGrounds();
  void lookAtGround(const HostView& view, const std::vector<Ground>& before);
  void lookAtGuarded();

  static constexpr double LongAgo = -1e9;

  Host& m_host;
  const HostView* m_taker = nullptr;  // it and `m_there` lie in a window, which reports when they leave
  Ref<HostView> m_leaving;            // the taker, until the end of the turn: a list may put its cells back at once
  Rect m_area;
  Point m_at;
  double m_time = LongAgo;
  const HostView* m_there = nullptr;
  double m_since = LongAgo;

  double m_acted = LongAgo;
  std::vector<Ground> m_grounds;  // in sight, and in a window which reports when they leave

  struct Guarded {
    HostView* view;
    LifeSign life;
    std::string wish;
  };
  struct Seen {
    const HostView* view;
    const PageWindow* window;
    std::string wish;
    Point at;
    double since;
  };
  std::vector<Guarded> m_guarded;
  std::vector<Seen> m_seen;  // those in sight, and those that were when another page covered theirs
  bool m_scrolled = false;   // since the last look
};

}  // namespace kx
