#pragma once
#include <functional>
#include <string>
#include <string_view>

#include "foundation/lists/PagedList.h"
#include "foundation/widgets/KXWolfNoDataView.h"
#include "game_room/core/widgets/UserRow.h"
#include "platform/time/Lifetime.h"
#include "platform/views/HostTableView.h"

namespace kx {
struct Operation;
}

namespace kx::room {

struct PeopleLook : UserRowLook {
  double rowHeight = 73;
  bool byAvatar = false;  // only the picture can be tapped
  bool saysEnd = true;    // below the last row
  std::string_view emptyPicture = "empty_list", emptyTitle = "暂无排行", emptyLine = "在等你做第一位";
  double emptyAt = 0;                      // so much of the height lies above them; 0: they stand in the middle
  std::string_view pairPicture, pairUnit;  // rows are pairs, who have earned so many of these
};

// One list of people in a sheet, with what stands there when nobody is in it.
class PeopleList : private HostListAdapter {
 public:
  using Ask = std::function<void(std::int64_t index, PagedList::Done done)>;
  using Chosen = std::function<void(const Value& user)>;
  PeopleList(HostView& parent, RoomContext& room, PeopleLook look, Ask ask, Chosen chosen, Chosen pressed = {});

  // Comes into sight: asks for its first page, or for the next one. Pairs are asked for anew each time.
  void open();
  HostView& view() const { return *m_view; }

 private:
  void showEmpty(bool empty);
  int rows(int) override { return int(m_list.rows().size()) + hasDivider(); }
  std::string reuseId(RowAt at) override;
  Dim height(RowAt at) override { return isDivider(at.row) ? 34 : m_look.rowHeight; }
  void create(HostCell& cell) override;
  void fill(HostCell& cell, RowAt at) override;
  void willAppear(HostCell& cell, RowAt at) override;
  void selected(HostCell& cell, RowAt at) override;

  // Ranked lists set the first three apart from everybody else.
  bool hasDivider() const { return m_look.ranked && m_list.rows().size() > 3; }
  bool isDivider(int row) const { return hasDivider() && row == 3; }
  int placeOf(int row) const { return row - (hasDivider() && row > 3); }  // from 0
  const Value& userAt(int row) const { return m_list.rows()[std::size_t(placeOf(row))]; }

  RoomContext& m_room;
  const PeopleLook m_look;
  const Chosen m_chosen, m_pressed;
  PagedList m_list;
  Ref<HostView> m_view;
  Ref<HostTableView> m_table;
  Ref<KXWolfNoDataView> m_empty;
  Lifetime m_life;
};

// Asks with "index" and "count" and reads "index", "remain" and "lists"; a refusal shows its message.
PeopleList::Ask askPages(RoomContext& room, const Operation& operation, Value fields, const LifeSign& owner);

}  // namespace kx::room
