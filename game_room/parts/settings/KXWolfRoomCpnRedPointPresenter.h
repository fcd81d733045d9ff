#pragma once
#include <functional>
#include <optional>
#include <string_view>

#include "game_room/core/defs/KXWolfRoomDefine.h"
#include "platform/time/Lifetime.h"
#include "platform/values/Value.h"

namespace kx::room {

class RoomContext;
struct UpdateRedPointWhenMsgCome;

// Decides which news of the "more" panel the user has not seen: those with a time after the one that the page of such
// news has kept on the phone. Times come with the room's record and by push, in one unit.
class KXWolfRoomCpnRedPointPresenter {
 public:
  explicit KXWolfRoomCpnRedPointPresenter(RoomContext& room);

  struct FriendTimes {
    double newFriend = 0, apply = 0, record = 0;
  };
  void updateSkinSetRedDot(bool shown);
  void dealCarRedHot();
  void updateFriendRedPonit();
  void updateFriendRedPonit(const FriendTimes& times);
  void friendShipRedDot();
  void showRoomSkinAndCarPoint(const Value& extraReply);

 private:
  void processRedDotEvent(const UpdateRedPointWhenMsgCome& news);
  void friendNews(const UpdateRedPointWhenMsgCome& news);
  void bubble(BubbleShowTextType type);
  void bubbleOnceInAWhile(BubbleShowTextType type);
  void askFriendRedDot(int type, std::function<void(bool flag)> answered);
  void markFriends();
  double seen(std::string_view key) const;

  RoomContext& m_room;
  double m_carTime = 0;
  FriendTimes m_friends;
  std::optional<double> m_lastBubble;
  Lifetime m_life;
};

}  // namespace kx::room
