#pragma once
#include <string>

#include "game_room/modes/matchmaking/KXRoomSSXLBaseStep.h"
#include "game_room/modes/matchmaking/KXRoomSSXLVideoStepOneItem.h"
#include "platform/values/Ids.h"
#include "platform/views/HostLabel.h"

namespace kx::room {

// The guests before their cameras while they get to know each other.
class KXRoomSSXLVideoStepOnePresenter : public KXRoomSSXLBaseStep<KXRoomSSXLVideoStepOneItem> {
 public:
  KXRoomSSXLVideoStepOnePresenter(KXWolfRoomModeSSXLVideoPresenter& mode, HostView& area);

  void refreshSeatAndScoreUI();  // as the pool says now
  void teamScoreChangedRefresh();
  KXRoomSSXLVideoStepOneItem* seatOf(const UserId& kanuid) const;  // nothing: he has none
  void playGameStartTips();

 private:
  void addScoreBar(HostView& area);

  KXWolfRoomModeSSXLVideoPresenter& m_mode;
  Ref<HostView> m_box, m_bar, m_red, m_blue;
  Ref<HostLabel> m_redScore, m_blueScore;
};

}  // namespace kx::room
