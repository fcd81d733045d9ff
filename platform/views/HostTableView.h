#pragma once
#include <functional>
#include <memory>
#include <optional>
#include <utility>
#include <vector>

#include "platform/views/HostListAdapter.h"
#include "platform/views/HostScrollView.h"

namespace kx {

class MoreRows;

// The part of lists and grids without their setters. Rows, sections and positions count from 0.
//
// A list keeps its place by row: what the reader sees stays where it is while rows are added, removed or resized above.
// Rows off the screen cost nothing, and changes of one turn are worked out together at its end. When rows were removed,
// others lie under the finger: for a moment no row can be tapped, so that the user doesn't hit a wrong one.
class ListCore : public HostScrollView {
 public:
  ListCore();
  ~ListCore() override;

  // ---- Changes. Change the data first, then call.
  void reload();
  void reloadShorter();  // for a row whose content became shorter: as after a removed row, taps wait for a moment
  void reloadRow(RowAt at);
  void insertRows(RowAt first, int count = 1, bool animated = false);
  void deleteRows(RowAt first, int count = 1);

  // ---- Places. Until the turn ends they are estimates. `where` is the edge at which the row comes to rest; by default
  // it moves just far enough to be seen.
  void scrollToRow(RowAt at, bool animated = false, Align where = Align::Unset);
  void scrollToTop(bool animated = false) { scrollToStart(animated); }

  // Top to bottom. Includes what the running turn has changed.
  std::vector<HostCell*> visibleCells();
  HostCell* cellAt(RowAt at);  // nothing while it is off the screen
  int rowCount();              // of all sections

  // ---- Pull to refresh
  void startRefreshing();  // also calls onRefresh; nothing while it refreshes
  void stopRefreshing();
  bool isRefreshing() const;

  // ---- The rows that follow. The list shows the end of the rows that it followed last, and asks for more of them.
  void follow(MoreRows& more);
  bool follows(const MoreRows& more) const;
  void sayEnd(
      bool says = true);  // "没有更多了" below the last row; not by itself, as some have a last row of their own

  double firstOffset() const override;

 protected:
  struct State;
  enum Event : std::uint8_t { RowTapped, RowLongPressed, Refreshes };
  void setAdapter(std::optional<LifeSign> owner, std::shared_ptr<HostListAdapter> adapter);
  void hearRows(Event event, const LifeSign& owner, std::function<void(int row)> handler);
  void enable(Event event, bool enabled);
  void setLoadAhead(double points);

  double contentLength() const override;
  bool canGo(double way) const override;
  void grabbed() override;
  void released() override;
  Size measureContent(Size most) override;
  void placeChildren(Rect box) override;
  void arrange() override;
  void silenced() override;
  void pageEnded() override;
  bool pressed() override;
  bool catchesTouches() const override { return true; }  // rows can be tapped, also while nothing scrolls
  bool hearsTaps() const override { return true; }
  void touched(const Touch& touch) override;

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
  requires std::is_invocable_r_v<int, Count&> Self& rows(Count count, Show show, Extras... extras) {
    return adapter(rowsOf<Row>(std::move(count), std::move(show), std::move(extras)...));
  }
  template <class Row, class Count, class Show, class... Extras>
  Self& rows(const LifeSign& owner, Count count, Show show, Extras... extras) {
    return adapter(owner, rowsOf<Row>(std::move(count), std::move(show), std::move(extras)...));
  }
  Self& adapter(std::shared_ptr<HostListAdapter> adapter) {
    this->setAdapter(std::nullopt, std::move(adapter));
    return self();
  }
  Self& adapter(const LifeSign& owner, std::shared_ptr<HostListAdapter> adapter) {
    this->setAdapter(owner, std::move(adapter));
    return self();
  }
  // For an adapter that the owner holds itself.
  Self& adapter(const LifeSign& owner, HostListAdapter& adapter) {
    return this->adapter(owner, std::shared_ptr<HostListAdapter>(std::shared_ptr<void>(), &adapter));
  }

  // Called when no view inside the row took the touch. Any number may listen, to this event and all below.
  Self& onRowTap(const LifeSign& owner, std::function<void(int row)> handler) {
    return hear(ListCore::RowTapped, owner, std::move(handler));
  }
  Self& onRowLongPress(const LifeSign& owner, std::function<void(int row)> handler) {
    return hear(ListCore::RowLongPressed, owner, std::move(handler));
  }

  // `onRefresh` also switches pulling on.
  Self& onRefresh(const LifeSign& owner, std::function<void()> handler) {
    return hear(ListCore::Refreshes, owner, [handler = std::move(handler)](int) { handler(); });
  }
  Self& refreshEnabled(bool enabled = true) {
    this->enable(ListCore::Refreshes, enabled);
    return self();
  }
  // How near its end the list asks for more rows; 0: when the footer comes into view.
  Self& loadMoreAhead(double points) {
    this->setLoadAhead(points);
    return self();
  }

 private:
  Self& self() { return static_cast<Self&>(*this); }
  Self& hear(ListCore::Event event, const LifeSign& owner, std::function<void(int)> handler) {
    this->hearRows(event, owner, std::move(handler));
    return self();
  }
};

// One row under another, or side by side with `across()`.
class HostTableView : public ChainedList<HostTableView, ListCore> {
 public:
  HostTableView& rowGap(double between);
  // For chats: a user who reads the last rows still sees them when the list becomes shorter or longer.
  HostTableView& keepsEnd();
};

}  // namespace kx
