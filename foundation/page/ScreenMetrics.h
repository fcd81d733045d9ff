#pragma once

namespace kx {

class PageHost;

// The sizes that a page lays itself out by. A view that is placed in another asks that one, by `match` or by its edges;
// these are for the rest.
struct ScreenMetrics {
  double width = 375, height = 812;  // the page, from edge to edge: what moves over all of it, or must not leave it
  // What was drawn for a phone: games, cards, effects. On a wide Android screen, such as an unfolded phone, they take
  // the middle three fifths.
  double column = 375;
  double scale = 1;  // of a drawing that is 375 points wide, in that column
  double statusBarHeight = 0;
  bool isWide = false;  // the column is narrower than the page

  double besideColumn() const { return (width - column) / 2; }  // from the page's edge to the column's

  static ScreenMetrics of(const PageHost& page);
};

// For a page that places much by these sizes, once: `drawn`. It stays as it is when the phone is folded or unfolded,
// and is shown larger or smaller: its column fills the new one. A shorter phone takes some of its height away, unless
// it needs all of that.
void keepLayout(const PageHost& page, const ScreenMetrics& drawn, bool needsAll = false);

}  // namespace kx
