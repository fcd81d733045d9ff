#pragma once
#include <functional>
#include <memory>

#include "game_hall/rooms/RoomGrid.h"
#include "game_hall/rooms/TabRows.h"
#include "platform/time/Lifetime.h"

namespace kx {
struct ApiReply;
}

namespace kx::hall {

// One tab with its list: asks for pages, puts their rows together and shows them.
class WolfCommonPresent {
 public:
  using OnReply = std::function<void(const ApiReply& reply)>;  // of each first page
  WolfCommonPresent(HostView& parent, ListPlace place, const Value& tab, bool isGame = false, OnReply onReply = {});

  void refreshData();

 private:
  void loadMoreData();
  void requestNewBroadcastList();
  void firstPageCame(const ApiReply& reply);
  void begin(bool more);
  void nextPageCame(const ApiReply& reply);
  bool add(const Value& data, bool isRefresh);
  void trace(const Value& data, bool isRefresh) const;
  void keepOwnRoom(const Value& data);
  void show(bool isRefresh);

  const ListPlace m_place;
  const TabConfig m_tab;
  const OnReply m_onReply;
  TabRows m_rows;
  MoreRows m_more;
  std::int64_t m_asked = 0;  // where the page begins that is on its way
  std::unique_ptr<RoomGrid> m_list;
  Lifetime m_question, m_broadcasts;  // each as long as the latest question counts
  Lifetime m_life;
};

}  // namespace kx::hall
