#pragma once
#include <string>

#include "game_room/modes/matchmaking/KXRoomSSXLBaseStep.h"
#include "platform/values/Ids.h"
#include "platform/views/HostLabel.h"

namespace kx::room {

class KXRoomSSXLVideoStepOneItem;
class KXWolfRoomModeSSXLVideoPresenter;

// The guests before their cameras while they get to know each other.
class KXRoomSSXLVideoStepOnePresenter : public KXRoomSSXLBaseStep {
 public:
  KXRoomSSXLVideoStepOnePresenter(RoomContext& room, KXWolfRoomModeSSXLVideoPresenter& mode, HostView& area);

  void refreshSeatAndScoreUI();  // as the pool says now
  void teamScoreChangedRefresh();
  KXRoomSSXLVideoStepOneItem* seatOf(const UserId& kanuid) const;  // nothing: he has none
  void playGameStartTips();

 private:
  void addScoreBar(HostView& area);
  KXRoomSSXLVideoStepOneItem& item(std::size_t index) const;

  KXWolfRoomModeSSXLVideoPresenter& m_mode;
  Ref<HostView> m_seats, m_bar, m_red, m_blue;
  Ref<HostLabel> m_redScore, m_blueScore;
};

}  // namespace kx::room
