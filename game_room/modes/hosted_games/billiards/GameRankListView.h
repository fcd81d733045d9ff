#pragma once
#include <functional>

#include "foundation/lists/PagedList.h"
#include "platform/services/Slot.h"
#include "platform/views/HostTableView.h"

namespace kx::room {

class RoomContext;

// A list about billiards: games of the own user, or who has won the most. While it is empty it invites to play.
class GameRankListView {
 public:
  enum Type : unsigned char { Records, DayRank, WeekRank };  // as `op::getGameRankList` has them
  static constexpr double RowHeight = 73;

  GameRankListView(HostView& place, RoomContext& room, Type type, std::function<void()> play);

  // The first time it asks for its rows; later it only goes back to its top.
  void loadData();
  const Value& own() const { return m_own; }  // the own user's row; absent until it has come
  Slot<> changed;
  Slot<const Value&> followed;  // somebody whom the user has begun to follow in this list
  void follows(const Value& user) { m_list.set(user, "follow", 1); }

 protected:
  template <class Score, class Rank>
  void makeRows() {
    const auto count = [this] { return int(m_list.rows().size()); };
    const auto fill = [this](auto& row, int at) { row.fillData(m_list.rows()[std::size_t(at)]); };
    if (m_type == Records) return void(m_table->rows<Score>(m_life, count, fill, std::ref(m_room)));
    m_table->rows<Rank>(m_life, count, fill, std::ref(m_room), [this](const Value& entry) {
      follows(entry);
      followed.fire(entry);
    });
  }
  void offerRefresh();  // by pulling the list down

 private:
  void ask(std::int64_t index, const PagedList::Done& done);
  void show();

  RoomContext& m_room;
  const Type m_type;
  Value m_own;
  bool m_refreshes = false, m_wasShown = false;
  PagedList m_list;
  Ref<HostTableView> m_table;
  Ref<HostView> m_empty;
  Lifetime m_life;
};

}  // namespace kx::room
