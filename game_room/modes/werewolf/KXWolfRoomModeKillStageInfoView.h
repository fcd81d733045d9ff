#pragma once
#include <string>
#include <string_view>

#include "foundation/widgets/Countdown.h"
#include "game_room/modes/werewolf/KXWolfRoomModeKillDefine.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLabel.h"

namespace kx::room {

class RoomContext;

// The banner above the chat: what happens now, how long it still takes, and the roles of the game.
class KXWolfRoomModeKillStageInfoView {
 public:
  KXWolfRoomModeKillStageInfoView(RoomContext& room, HostView& area, const KillVariant& variant);

  void refreshStageInfo(std::string_view text, int seconds, GameStep step);
  void refreshStageTime(int seconds, GameStep step);
  void refreshRoleInfo(std::string_view roles, int count);
  void updateLook(KillLook look);

 private:
  void buildClock(HostView& banner);
  void tick(int left, bool isSpeech);

  RoomContext& m_room;
  Ref<HostImageView> m_ground, m_icon;
  Ref<HostLabel> m_stage, m_roles, m_seconds;
  Ref<HostView> m_clock;
  Countdown m_countdown;
  bool m_hasWarned = false;
};

}  // namespace kx::room
