#pragma once
#include <functional>
#include <set>
#include <string>
#include <vector>

#include "game_hall/rooms/RowCell.h"
#include "platform/time/Lifetime.h"
#include "platform/views/HostCollectionView.h"
#include "platform/views/MoreRows.h"

namespace kx::hall {

// Rooms in two columns, and whatever is wider between them: the list of a tab. A tap on a room enters it. Under the
// last row it says itself that there are no more rooms.
class RoomGrid : private HostListAdapter {
 public:
  RoomGrid(HostView& parent, ListPlace place, std::function<void()> refresh, MoreRows& more);

  // The rows as they are now. After a refresh the list begins anew.
  void refreshData(std::vector<Value> rows, bool isRefresh, int countType);
  void stopRefreshing() { m_view->stopRefreshing(); }

 private:
  int rows(int) override;
  std::string reuseId(RowAt at) override;
  Dim width(RowAt at) override;
  Dim height(RowAt at) override;
  void create(HostCell& cell) override;
  void fill(HostCell& cell, RowAt at) override;
  void willAppear(HostCell& cell, RowAt at) override;
  void didDisappear(HostCell& cell, RowAt at) override;
  void selected(HostCell& cell, RowAt at) override;

  const Value& rowAt(RowAt at) const;
  void placeRooms(int countType);
  bool hasGrownFrom(const std::vector<Value>& before) const;
  Value roomArguments(const Value& room, int row) const;

  const ListPlace m_place;
  Ref<HostCollectionView> m_view;
  std::vector<Value> m_rows;
  MoreRows& m_more;
  bool m_isLoaded = false;
  std::set<std::string> m_seenRooms;  // in the game zone
  Lifetime m_life;
};

}  // namespace kx::hall
