#pragma once
#include <compare>
#include <functional>
#include <memory>
#include <string>
#include <tuple>
#include <utility>

#include "platform/views/HostView.h"

namespace kx {

// A place in a list. Both count from 0; a list without sections has one, so that `reloadRow(3)` is enough.
struct RowAt {
  constexpr RowAt() = default;
  constexpr RowAt(int row) : row(row) {}
  constexpr RowAt(int section, int row) : section(section), row(row) {}
  friend constexpr auto operator<=>(const RowAt&, const RowAt&) = default;
  int section = 0, row = 0;
};

// The view of one row. It is made once and then serves one row after another.
class HostCell : public Chained<HostCell, HostView> {
 public:
  explicit HostCell(std::string reuseId) : m_reuseId(std::move(reuseId)) {}

  // An object that the adapter makes in `create` and finds again in `fill`:
  //   cell.make<UserRow>(m_page);   ...   cell.as<UserRow>().show(user);
  // T is made from the cell, which is its view, and the arguments; it lives as long as the cell.
  template <class T, class... Args>
  T& make(Args&&... args) {
    auto content = std::make_shared<T>(static_cast<HostView&>(*this), std::forward<Args>(args)...);
    m_type = typeOf<T>();
    m_content = content;
    return *content;
  }
  // Nothing when the cell holds another type.
  template <class T>
  T* find() const {
    return m_type == typeOf<T>() ? static_cast<T*>(m_content.get()) : nullptr;
  }
  template <class T>
  T& as() const {
    return *find<T>();
  }

  RowAt at() const { return m_at; }  // the row that it shows; follows insertions and deletions
  const std::string& reuseId() const { return m_reuseId; }

 protected:
  void pageEnded() override { m_content = nullptr; }

 private:
  friend class CellPool;
  friend class HostListAdapter;
  template <class T>
  static const void* typeOf() {
    static const char mark = 0;
    return &mark;
  }
  std::string m_reuseId;
  RowAt m_at;
  const void* m_type = nullptr;
  std::shared_ptr<void> m_content;
  bool m_pressIsTap = false;  // the adapter has no handler for a long press
};

// Gives a list, a grid or a pager its rows. For an ordinary list, `rows<UserRow>(...)` of the list is shorter.
//
// When rows come on the screen, each is asked in this order: reuseId, width and height, create (only without a free
// cell of that id), fill, willAppear. All of it happens in events, never while views are measured or painted, and
// may do anything: reload the list, change its rows, close the page.
class HostListAdapter {
 public:
  virtual ~HostListAdapter() = default;

  virtual int sections() { return 1; }
  virtual int rows(int section) = 0;
  // Rows of one id share their cells.
  virtual std::string reuseId(RowAt at) { return "cell"; }

  // As the content by default. Across its axis a row always takes the whole list. In a grid a cell that is sized by its
  // content is as wide as a column, and a wider one takes the columns that it needs.
  virtual Dim width(RowAt at) { return Dim::wrap(); }
  virtual Dim height(RowAt at) { return Dim::wrap(); }

  virtual void create(HostCell& cell) = 0;
  // Sets everything: the cell may have shown any other row with the same id before.
  virtual void fill(HostCell& cell, RowAt at) = 0;

  virtual void willAppear(HostCell& cell, RowAt at) {}
  // The row's data may have gone; the cell still holds what it showed.
  virtual void didDisappear(HostCell& cell, RowAt at) {}
  // Called only when no view inside the cell took the touch.
  virtual void selected(HostCell& cell, RowAt at) {}
  // After half a second. No tap follows, unless the adapter leaves this function as it is.
  virtual void longPressed(HostCell& cell, RowAt at) { cell.m_pressIsTap = true; }
};

// One section of rows of one class.
template <class Row, class Count, class Show, class... Extras>
class RowsOf : public HostListAdapter {
 public:
  RowsOf(Count count, Show show, Extras... extras)
      : m_count(std::move(count)), m_show(std::move(show)), m_extras(std::move(extras)...) {}

  int rows(int) override { return m_count(); }
  void create(HostCell& cell) override {
    std::apply([&](auto&... extras) { cell.make<Row>(extras...); }, m_extras);
  }
  void fill(HostCell& cell, RowAt at) override { m_show(cell.as<Row>(), at.row); }

 private:
  Count m_count;
  Show m_show;
  std::tuple<Extras...> m_extras;
};

template <class Row, class Count, class Show, class... Extras>
std::shared_ptr<HostListAdapter> rowsOf(Count count, Show show, Extras... extras) {
  return std::make_shared<RowsOf<Row, Count, Show, Extras...>>(std::move(count), std::move(show), std::move(extras)...);
}

}  // namespace kx
