#pragma once
#include "game_room/modes/SeatModePresenter.h"

namespace kx::room {

// Eight guests around the host, who talk. Each has a heart value that presents raise, and one of them the crown.
class KXWolfRoomModeChatPresenter : public SeatModePresenter {
 public:
  explicit KXWolfRoomModeChatPresenter(const ModeServices& given);

  void init() override;
  void destroy() override;
  HostView& getContentView() override { return *m_area; }
  int getGameMediaType() const override { return 0; }
  bool getShowGameIntroduce() const override { return true; }
  void gameIntroduceClick() override;

  void setupGameUserData(const RoomSync& sync) override;
  void receivePushEventIMData(int eventId, const Value& push) override;

  void openSupportList(const KXWolfRoomUserModel& guest) const;

 private:
  class Seats;
  Owned<HostView> m_area;
  Ref<HostView> m_board;  // in points of the design
  Ref<HostView> m_rules;  // stays when the mode ends
};

}  // namespace kx::room
