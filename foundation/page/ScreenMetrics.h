#pragma once

namespace kx {

class PageHost;

// The sizes that a page lays itself out by. A view inside another takes its size from its parent, by `match` or by its
// edges; these are for what no parent knows.
struct ScreenMetrics {
  double width = 375, height = 812;  // the page, from edge to edge: what moves over all of it, or must not leave it
  // For views that were drawn for a phone: games, cards, effects. On a wide Android screen, such as an unfolded phone,
  // they take the middle three fifths.
  double column = 375;
  double scale = 1;  // of a drawing that is 375 points wide, in that column
  double statusBarHeight = 0;
  bool isWide = false;  // the column is narrower than the page

  double besideColumn() const { return (width - column) / 2; }  // from the page's edge to the column's

  static ScreenMetrics of(const PageHost& page);
};

// For a page that computes many places from these sizes once, as `drawn`. When the phone is folded or unfolded, the
// page keeps its layout and is scaled until its column fills the new one. On a shorter phone it loses some height,
// unless it needs all of it.
void keepLayout(const PageHost& page, const ScreenMetrics& drawn, bool needsAll = false);

}  // namespace kx
