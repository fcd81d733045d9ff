#pragma once
#include <functional>
#include <memory>
#include <vector>

#include "platform/views/HostListAdapter.h"
#include "platform/views/HostScrollView.h"

namespace kx {

// What lists and grids are besides their setters. Rows, sections and positions count from 0.
//
// A list keeps its place by row: what the reader sees stays where it is while rows are added, removed or resized
// above. Rows off the screen cost nothing, and changes of one turn are worked out together at its end.
class ListCore : public HostScrollView {
 public:
  ListCore();
  ~ListCore() override;

  // ---- Changes. Data first, then the call.
  void reload();
  void reloadRow(RowAt at);
  void insertRows(RowAt first, int count = 1, bool animated = false);
  void deleteRows(RowAt first, int count = 1);

  // ---- Places. `where` is the edge at which the row comes to rest; by default it moves just far enough to be seen.
  void scrollToRow(RowAt at, bool animated = false, Align where = Align::Unset);
  void scrollToEnd(bool animated = false) override;  // the last row, its end in view
  void scrollToTop(bool animated = false) { scrollToStart(animated); }

  // Top to bottom. Includes what the running turn has changed.
  std::vector<HostCell*> visibleCells();
  HostCell* cellAt(RowAt at);  // nothing while it is off the screen
  int rowCount();              // of all sections

  // ---- Pull to refresh
  void startRefreshing();  // also calls onRefresh; nothing while it refreshes
  void stopRefreshing();
  bool isRefreshing() const;

  // ---- Load more. Three states besides idle and loading: switched off, no more, failed (a tap tries again).
  void stopLoading();    // ready for the next; nothing while idle
  void resetLoadMore();  // forgets "no more" and "failed"
  void noMoreData();
  void loadError();
  bool isLoading() const;

 protected:
  enum class Form : std::uint8_t { Rows, Grid, Waterfall };
  struct State;
  std::unique_ptr<State> m_list;
};

// The setters of lists and grids.
template <class Self, class Base>
class ChainedList : public ChainedScroll<Self, Base> {
 public:
  // An ordinary list:
  //   m_table->rows<UserRow>([this] { return int(m_users.size()); },
  //                          [this](UserRow& row, int at) { row.show(m_users[at]); });
  // UserRow is made from its cell (a HostView&) and copies of `extras`. The functions are dropped with the view or by
  // `silence`; give an owner when the view may stay behind.
  template <class Row, class Count, class Show, class... Extras>
    requires std::is_invocable_r_v<int, Count&>
  Self& rows(Count count, Show show, Extras... extras) {
    return adapter(rowsOf<Row>(std::move(count), std::move(show), std::move(extras)...));
  }
  template <class Row, class Count, class Show, class... Extras>
  Self& rows(const LifeSign& owner, Count count, Show show, Extras... extras) {
    return adapter(owner, rowsOf<Row>(std::move(count), std::move(show), std::move(extras)...));
  }
  Self& adapter(std::shared_ptr<HostListAdapter> adapter);
  Self& adapter(const LifeSign& owner, std::shared_ptr<HostListAdapter> adapter);
  Self& adapter(const LifeSign& owner, HostListAdapter& adapter);  // one that the owner holds itself

  // When nothing inside the row took the touch.
  Self& onRowTap(const LifeSign& owner, std::function<void(int row)> handler);
  Self& onRowLongPress(const LifeSign& owner, std::function<void(int row)> handler);

  // Setting the handler switches it on.
  Self& onRefresh(const LifeSign& owner, std::function<void()> handler);
  Self& refreshEnabled(bool enabled = true);
  // Called once when the end comes near; the next call waits for stopLoading or resetLoadMore.
  Self& onLoadMore(const LifeSign& owner, std::function<void()> handler);
  Self& loadMoreEnabled(bool enabled = true);
  Self& loadMoreAhead(double points);  // how near; 0: when the footer comes into view
};

// One row under another, or side by side with `across()`.
class HostTableView : public ChainedList<HostTableView, ListCore> {
 public:
  HostTableView& rowGap(double between);
};

}  // namespace kx
