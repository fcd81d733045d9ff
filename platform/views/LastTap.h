#pragma once
#include "platform/views/Geometry.h"
#include "platform/views/HostView.h"
#include "platform/views/Ref.h"

namespace kx {

class Host;
class PageWindow;

// The last tap on a phone, and since when people have seen what lies at its place. There is one for all pages, since
// pages and cards come and go under the same finger.
//
// Nobody means what was not there when he decided. Who taps a place again, because nothing seems to happen, means what
// took his first tap, however quickly he taps; anything else there must first have stood for a moment.
class LastTap {
 public:
  static constexpr double ReadingTime = 0.8;

  explicit LastTap(Host& host) : m_host(host) {}

  // `area` is where the taker lies. Places are those on the screen.
  void hit(const HostView& taker, Rect area, Point at);
  bool isTooEarly(const HostView& taker, Point at);  // for this view to be meant
  void insisted();                                   // somebody taps on though it is: he has read nothing yet
  void look();                                       // at the end of each turn
  void renewed(const HostView& place);               // its views show something else now, such as the next row
  void left(HostView& view);                         // its window
  void closed(const PageWindow& window);

  // Where a page begins: a lower one stands at the lower edge.
  static Point cornerOf(const PageWindow& window);

 private:
  const HostView* whatLiesThere() const;
  bool isSamePlace(Point at) const;

  Host& m_host;
  const HostView* m_taker = nullptr;  // it and `m_there` lie in a window, which tells when they leave
  Ref<HostView> m_leaving;  // the taker, until the end of the turn: a list puts its cells back at once
  Rect m_area;
  Point m_at;
  double m_time = -1e9;
  const HostView* m_there = nullptr;
  double m_since = -1e9;
};

}  // namespace kx
