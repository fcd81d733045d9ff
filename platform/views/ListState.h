#pragma once
// Shared by the files of lists and grids.
#include <array>
#include <string>

#include "platform/time/Listeners.h"
#include "platform/views/CellPool.h"
#include "platform/views/HostCollectionView.h"
#include "platform/views/ListEnd.h"
#include "platform/views/ListSections.h"
#include "platform/views/MoreRows.h"
#include "platform/views/RowPlaces.h"

namespace kx {

// What an adapter says, and every change of the rows, takes effect here at once; `showRows` then changes the cells.
// Rows are counted through all sections.
struct ListCore::State {
  explicit State(ListCore& list) : list(list) {}
  ListCore& list;

  // ---- Its rows
  std::shared_ptr<HostListAdapter> adapter;
  std::optional<LifeSign> owner;
  Grid grid{.span = 1};
  Dim cellWidth = Dim::wrap(), cellHeight = Dim::wrap();  // of cells for which the adapter names none
  ListSections sections;
  std::unique_ptr<RowPlaces> places = std::make_unique<RowLengths>(0);
  std::shared_ptr<HostListAdapter> source() const { return !owner || owner->on() ? adapter : nullptr; }

  // ---- The cells on the screen, in the order of their rows
  struct Shown {
    int row;
    Ref<HostCell> cell;
    bool wraps = false;     // as long as its content
    bool appeared = false;  // the adapter was told
    bool stale = false;     // it must be filled anew, or its row is gone
  };
  std::vector<Shown> shown;
  CellPool pool;
  bool showing = false;     // inside `showRows`
  double madeFor = 0;       // the width of the screen when the cells were made
  bool isRefolded() const;  // since then
  void followScreen();

  // ---- Changes of the running turn
  bool reloads = true;
  bool edited = false;
  int changes = 0;  // counted, so that a caller of the adapter notices when the adapter has changed the rows
  int freshFirst = 0, freshCount = 0;  // rows that shall fade in
  int goal = 0;                        // the row it was sent to

  void countRows();
  void showRows();
  void forget(int row);  // its content and its size
  void setPlaces(std::unique_ptr<RowPlaces> places);
  // Rows have got other numbers; `now` gives the new number of each.
  template <class Now>
  void renumber(Now now) {
    goal = now(goal);
    asked.row = -1;
    for (Shown& each : shown) {
      if (each.stale) continue;
      each.row = now(each.row);
      CellPool::move(*each.cell, sections.at(each.row));
    }
  }
  const Shown* firstInView();
  // What the reader sees stays where it is while rows above it change.
  template <class Change>
  void keepPlace(Change change) {
    const Shown* const held = firstInView();
    const double before = held ? places->place(held->row).start : 0;
    change();
    if (held) list.shiftPlace(places->place(held->row).start - before);
  }

  // ---- Places
  double lead() const;  // before the first row
  double tail() const;  // behind the last one
  double breadth() const;
  double top() const { return list.offset() - lead(); }
  bool isAsLongAsRows() const;
  double window() const;  // the length that can be seen
  bool hasRoom() const { return breadth() > 0 && window() > 0; }
  double room = 0;   // the greatest length, while the list is as long as its rows
  double taken = 0;  // the length that it reported last
  double offsetFor(int row, Align where);
  GridPlaces::Cell gridCell(int row);

  // ---- Its ends
  std::array<Listeners<int>, 3> heard;
  std::array<bool, 3> enabled{};
  bool refreshing = false;
  Lifetime following;
  struct {
    MoreRows* rows = nullptr;
    std::optional<LifeSign> life;
  } more;
  MoreRows* next() const { return more.life && more.life->on() ? more.rows : nullptr; }
  bool saysEnd = false;
  bool keepsEnd = false;
  double lastLength = 0;  // of the list on the screen
  bool hidesEnd();
  double loadAhead = 0;
  Ref<ListEnd> refreshRow, footer;
  double footerLength() const {
    const bool isShown = sections.rows() > 0 && (saysEnd || (next() && next()->hasMore()));
    return isShown ? ListEnd::Length : 0;
  }
  void loadIfNear();

  // ---- A finger on a row
  Ref<HostCell> pressed;
  Point pressedAt;  // in the window
  Lifetime longPress;
  Ref<HostCell> cellUnder(Point inContent) const;
  void tap(HostCell& cell);
  void pressLong();
  void rowsHaveGone();
  bool isShorter = false;  // the content of a row became shorter
  double restsUntil = 0;   // until then taps on rows do nothing

 private:
  struct Asked {
    int row = -1;
    std::string reuseId;
    Dim width = Dim::wrap(), height = Dim::wrap();
  } asked;
  const Asked& ask(int row);
  bool isGone(RowAt at);
  template <class Work>
  void alone(Work work);
  bool fillWindow();
  void takeChanges();
  bool countsAreRight();
  void measureShown();
  void hideRows();
  void hide(std::size_t index);
  int missing();
  void show(int row);
  void measure(const Shown& shown, Dim length);
  void placeCells();
  void showEnds();
  void placeEnd(ListEnd& end, double start);
};

}  // namespace kx
