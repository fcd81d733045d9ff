#pragma once
#include <functional>
#include <memory>
#include <string>

#include "game_room/parts/top_bar/TopBar.h"
#include "game_room/parts/top_bar/TopBarLowerRow.h"
#include "platform/time/Lifetime.h"
#include "platform/values/Ids.h"
#include "platform/values/Value.h"
#include "platform/views/HostTableView.h"
#include "platform/views/HostView.h"

namespace kx::room {

class KXWolfFamilyOccupiedSeatView;
class KXWolfRoomCpnSVGAView;
class RoomContext;
class RoomInfoDock;

// The room's top bar: what the room is, the clan that holds it, who gives most, how many are here and the way out;
// below them its second row. Empty places let touches through to the room.
class KXWolfRoomCpnTopViewNew {
 public:
  struct Actions {
    TopBar::Clicked clicked;
    std::function<void()> follow, openRoomLevel;
    TopBarBoards boards;
    double closeSide;  // of the square that closes the room when it is tapped
  };
  KXWolfRoomCpnTopViewNew(RoomContext& room, double height, const Actions& actions);
  ~KXWolfRoomCpnTopViewNew();

  HostView& view() const { return *m_view; }
  RoomInfoDock& dock() const { return *m_dock; }
  TopBarLowerRow& lowerRow() const { return *m_lowerRow; }

  void refreshOnlineNum(int count) const;
  void refreshFamilySeat(const Value& family) const;
  void refreshTop20(const Value& list);
  void refreshMaskState(const UserId& kanuid, const std::string& avatar);
  void showFollowArrow();
  void showFlowCardAnim(bool shown) const;

 private:
  void addUpperRow(const Actions& actions);
  void addAudience(HostView& row, const TopBar::Clicked& clicked);
  void addOnlineNum(HostView& row, const TopBar::Clicked& clicked);
  void addClose(HostView& row, const Actions& actions) const;

  RoomContext& m_room;
  Owned<HostView> m_view;
  Ref<RoomInfoDock> m_dock;
  Ref<KXWolfFamilyOccupiedSeatView> m_familySeat;
  Ref<HostTableView> m_audience;
  Record m_people = Value::list();  // of the audience
  Ref<HostView> m_online;
  Ref<HostLabel> m_onlineNum;
  std::unique_ptr<KXWolfRoomCpnSVGAView> m_flowCard, m_arrow;
  std::unique_ptr<TopBarLowerRow> m_lowerRow;
  Lifetime m_life, m_arrowLife;
};

}  // namespace kx::room
