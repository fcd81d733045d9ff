#pragma once
#include <functional>
#include <optional>

#include "game_room/core/defs/KXWolfRoomDefine.h"
#include "game_room/parts/slots.h"
#include "platform/time/Lifetime.h"

namespace kx::room {

class RoomContext;

// Decides which news of the "more" panel the user has not seen: those with a time after the one that the page of such
// news has kept on the phone. Times come with the room's record and by push, in one unit.
class KXWolfRoomCpnRedPointPresenter final : public RedPoints {
 public:
  explicit KXWolfRoomCpnRedPointPresenter(RoomContext& room);

  void updateSkinSetRedDot(bool shown) override;
  void dealCarRedHot() override;
  void updateFriendRedPonit() override;
  void updateFriendRedPonit(const FriendTimes& times) override;
  void friendShipRedDot() override;
  void showRoomSkinAndCarPoint(const Value& extraReply) override;

 private:
  void processRedDotEvent(const Value& message);
  void friendNews(const Value& message);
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
