#pragma once
#include <optional>
#include <string>

#include "platform/time/Lifetime.h"
#include "platform/values/Ids.h"
#include "platform/values/Value.h"

namespace kx::room {

class RoomContext;
struct ChatSender;
struct RoomEntrance;

// The first moments after joining: a word of welcome, the user who was followed into the room, and what those who sit
// are to the own user.
class KXWolfRoomFollowManager {
 public:
  KXWolfRoomFollowManager(RoomContext& room, const RoomEntrance& entrance);

  // ---- Called by the room page after the join
  void setupRoomInfoWelcomeData(const Value& joinReply);
  void setupFollowInfo();
  void networkRelation();

  // While another page covers the room, the tip about the followed user waits.
  void roomAppeared();
  void roomDisappeared() { m_covered = true; }

 private:
  struct FollowTip {
    bool isSeated = false;
    std::string pronoun;
  };
  struct ShownTip {
    UserId kanuid;
    std::string text;
  };

  bool chatIsShielded() const;
  void dealFollowInfoMessage();
  void showFollowTip();
  void findGameRelationshipTips();
  void playSeatRelationshipTips(const UserId& kanuid, bool isNew);
  void dealEnterRoomTipCache();
  void openGiftPanel(const ChatSender& host);

  RoomContext& m_room;
  const RoomEntrance& m_entrance;
  bool m_covered = false;
  std::optional<FollowTip> m_waiting;
  // Shown within the last three seconds: seats that are drawn anew meanwhile show them again.
  std::optional<ShownTip> m_followTip, m_relationTip;
  Lifetime m_followTime, m_relationTime, m_giftWish, m_life;
};

}  // namespace kx::room
