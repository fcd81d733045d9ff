#pragma once
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "game_room/parts/activities/web/KXWolfActivityViewPager.h"
#include "platform/time/Lifetime.h"
#include "platform/values/Value.h"
#include "platform/views/HostView.h"

namespace kx::room {

class RoomContext;

// The activities that have web pages of their own. Pushes add and remove them one by one. One of them sells a gift a
// day, and is offered after a while.
class KXWolfActivityPresenter {
 public:
  using OpenBoard = std::function<void(int tab)>;
  KXWolfActivityPresenter(RoomContext& room, HostView& layer, OpenBoard couples, OpenBoard hunters);

  void showActivityEntrance(const Value& webActivities, bool opensDragon);
  void changeBottom();

 private:
  bool canShow(const Value& item) const;
  void refreshWebViewEntrance(const Value& item);
  void change(const Value& item);
  void open(const Value& item);
  void close(const std::string& key);
  void startTodayWelfareTimer(const Value& item);
  std::function<void()> webViewRoomToClickGoto(const Value& item);

  RoomContext& m_room;
  std::vector<Value> m_list;
  std::vector<Value> m_early;  // changes that overtook the room's own list
  KXWolfActivityViewPager m_pager;
  bool m_hasList = false, m_isAboveCarousel = false;
  Lifetime m_welfare;  // the offer that is still to come
  Lifetime m_goto;     // the last wish of a web page
  Lifetime m_life;
};

}  // namespace kx::room
