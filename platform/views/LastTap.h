#pragma once
#include <optional>
#include <string>
#include <vector>

#include "platform/time/Lifetime.h"
#include "platform/views/Geometry.h"
#include "platform/views/HostView.h"

namespace kx {

class Host;
class PageWindow;

// Since when the user can have seen what lies under his finger: he can't mean a view that he had not seen when he
// decided to tap. There is one for all pages, since pages and cards come and go under the same finger. It knows three
// places:
//
// 1. Where he has just tapped. If nothing seems to happen and he taps there again, he means the view that took his
//    first tap, however fast he is. What comes there after it takes his taps only when it has been visible for a
//    moment.
// 2. A card, a sheet or a page. If it comes by itself, it takes no tap until he could see it. If it goes by itself, the
//    tap on its way was for it, and what lay below takes none. Nobody needs to say so: whatever covers the page's width
//    and half of its height, and takes touches or the back key, is the ground of one.
// 3. A smaller thing that publishes, joins, enters, asks or pays, and that may come, move or change by itself. Its page
//    says so with `guard`.
class LastTap {
 public:
  static constexpr double ReadingTime = 0.8;
  static constexpr double OnItsWay = 0.4;  // how long a finger comes down on what its user saw before

  explicit LastTap(Host& host) : m_host(host) {}

  // ---- For pages
  void renewed(const HostView& place);  // its views show other content now, such as the next row
  // For a back key that would answer a card: the key was meant for what lay there before, maybe the card of another.
  bool hasJustCome(const HostView& card);
  // It takes taps only when the same wish has stood at its place for a moment. `wish` names what a tap does and to
  // what, such as "like 17": whatever may take its place needs another name. Call it again for a reused view; without a
  // wish it is free again. A row may leave its taps to its list. What the user himself has scrolled there counts at
  // once.
  void guard(HostView& view, std::string wish);

  // ---- For the code that drives the page on top. Places are in that page's own points.
  bool isTooEarly(const HostView& taker, Point at);  // true: the user can't mean this view yet
  // For a finger that comes down: if it is too early, the user has read nothing yet, and the wait begins again.
  bool isMeant(const HostView& taker, Point at);
  // What lies there has changed under the finger that came down then: it publishes, joins or pays now, or something
  // else than before.
  bool hasChangedSince(double began, const HostView& taker, Point at);
  void hit(const HostView& taker, Rect area, Point at);  // `area` is where `taker` lies
  void acted();                         // by a tap, a long press or a key: what comes at once is what he wanted
  void newsCame();                      // that nobody has asked for: what they bring is no effect of a tap
  void scrolled(const HostView& view);  // by a finger or a wheel
  void look();                          // at the end of each turn

 private:
  static constexpr double LongAgo = -1e9;

  // A view that may end at any time, without a word to us.
  class Known {
   public:
    Known() = default;
    Known(const HostView& view) : m_view(&view), m_life(view) {}
    const HostView* get() const { return m_life && m_life->on() ? m_view : nullptr; }
    bool isInside(const HostView& place) const { return get() && get()->isInside(place); }
    friend bool operator==(const Known&, const Known&) = default;

   private:
    const HostView* m_view = nullptr;
    std::optional<LifeSign> m_life;
  };

  Host& m_host;

  // ---- Where he has just tapped. Places are those on the screen, as another page may lie there now.
  void lookAtTaps();
  Known whatLiesThere() const;
  bool isWaitingAt(Point at) const;
  Known m_taker;
  Rect m_area;
  Point m_at;
  double m_time = LongAgo;
  Known m_there;
  double m_since = LongAgo;
  double m_needs = ReadingTime;  // from then on
  std::size_t m_pages = 0;       // open when he tapped

  // ---- Cards, sheets and pages
  struct Ground {
    Known view;
    double came;
    double since;  // for taps: what the user himself has just opened takes them at once
    double slidesUntil;
    Rect card;   // its place when it was last seen
    bool hears;  // or has heard taps: what only keeps them off, such as a film, is no card when it goes
  };
  void lookAtGrounds();
  void lookAtGround(const HostView& view, const std::vector<Ground>& before);
  bool hasGoneByItself(const Ground& ground) const;
  bool isOnNewGround(const HostView& taker) const;
  bool isForCard(const HostView& taker) const;
  double m_acted = LongAgo;
  double m_lastAct = LongAgo;     // whatever news came since
  double m_cardWent = LongAgo;    // the uppermost one, by itself
  std::vector<Ground> m_grounds;  // cards that he had read when another page covered theirs, then those in sight
  std::size_t m_depth = 0;        // of pages
  bool m_isUncovered = false;     // a page above has gone since the last look

  // ---- What says so
  struct Guarded {
    Known view;
    std::string wish;
  };
  struct Seen {
    Known view;
    const PageWindow* window;
    std::string wish;
    Point at;
    double since;
  };
  void lookAtGuarded();
  bool isOnNewWish(const HostView& taker, Point at, double sinceThen) const;
  std::vector<Guarded> m_guarded;
  std::vector<Seen> m_seen;  // those in sight, and those that were when another page covered theirs

  // ---- What the user himself has scrolled since the last look
  bool isScrolled(const Known& view) const;
  std::vector<Known> m_scrolled;
};

}  // namespace kx
