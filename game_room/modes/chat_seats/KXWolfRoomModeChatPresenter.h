#pragma once
#include "game_room/modes/SeatBoard.h"
#include "game_room/modes/SeatModePresenter.h"
#include "game_room/modes/chat_seats/KXRoomChatSeatItem.h"

namespace kx::room {

// Eight guests around the host, who talk. Each has a heart value that presents raise, and one of them the crown.
class KXWolfRoomModeChatPresenter : public SeatModePresenter {
 public:
  explicit KXWolfRoomModeChatPresenter(const ModeServices& given);

  bool getShowGameIntroduce() const override { return true; }
  void gameIntroduceClick() override;
  void receivePushEventIMData(int eventId, const Value& push) override;

  void openSupportList(const KXWolfRoomUserModel& guest) const;

 private:
  SeatPool<>& m_seats;
  SeatBoard<KXRoomChatSeatItem>& m_stage;
  Ref<HostView> m_rules;  // stays when the mode ends
};

}  // namespace kx::room
