#pragma once
#include <functional>
#include <string>
#include <string_view>

#include "game_room/parts/top_bar/KXWolfHotNumberVerticalScrollView.h"
#include "platform/time/Lifetime.h"
#include "platform/values/Value.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostSvgaPlayer.h"

namespace kx::room {

class RoomContext;
struct RoomGrades;

// What this room is: its grade, its name, how hot it is and its number, with the button that follows it. It is as wide
// as it needs.
class RoomInfoDock : public Chained<RoomInfoDock, HostView> {
 public:
  struct Actions {
    std::function<void()> follow;
    std::function<void()> openRoomCard;  // of a room without a grade
    std::function<void()> openRoomLevel;
  };
  RoomInfoDock(RoomContext& room, Actions actions);

  void updateName(std::string_view name);
  void updateHotNumber(std::int64_t hot);
  void updateRoomId(std::string_view showId, bool good);
  void needShowFocus(bool shown);

  void refreshGrades(const RoomGrades& grades);
  void refreshRoomLevelInfo(const Value& levelInfo, bool celebrates);

  Point belowFollowButton() const;  // in the window

 private:
  void tapped();
  void showBadge(std::string_view picture, std::string_view movie);
  void refreshInfoDockLayout();
  void layOut();

  RoomContext& m_room;
  const Actions m_actions;
  Ref<HostLabel> m_name, m_follow;
  Ref<KXWolfHotNumberVerticalScrollView> m_ticker;
  Ref<HostImageView> m_badge;
  Ref<HostSvgaPlayer> m_gradeSvga;
  int m_roomLevel = 0;
  bool m_layoutDue = false;
  std::string m_hierarchyUrl;
  Lifetime m_life;
};

}  // namespace kx::room
