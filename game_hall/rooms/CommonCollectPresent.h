#pragma once
#include <functional>
#include <set>
#include <string>
#include <vector>

#include "game_hall/rooms/RowCell.h"
#include "platform/time/Lifetime.h"
#include "platform/views/HostCollectionView.h"

namespace kx::hall {

// The list of one tab: rooms in two columns, and whatever is wider between them. A tap on a room enters it.
class CommonCollectPresent : private HostListAdapter {
 public:
  struct Actions {
    std::function<void()> refresh, loadMore;
  };
  CommonCollectPresent(HostView& parent, const ListPlace& place, Actions actions);

  // The rows as they are now. After a refresh everything may have changed; otherwise rows have come at the end.
  void refreshData(std::vector<Value> rows, bool hasMore, bool isRefresh, int countType);
  void stopRefreshingAndLoading();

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
  void placeRooms();
  Value roomArguments(const Value& room, int row) const;

  const ListPlace& m_place;
  Ref<HostCollectionView> m_view;
  std::vector<Value> m_rows;
  bool m_isLoaded = false;
  std::set<std::string> m_seenRooms;  // in the game zone
  Lifetime m_life;
};

}  // namespace kx::hall
