#pragma once
#include <memory>
#include <vector>

#include "game_room/modes/GamePlayer.h"
#include "game_room/modes/SeatModePresenter.h"
#include "platform/values/Ids.h"

namespace kx::room {

class KXRoomSpyGamePresenter;
struct KXWolfRoomModeSpyDataPool;

// The undercover game: everybody describes the word that he was given, and the table looks for the one whose word is
// another. A player is heard while he holds a button down.
class KXWolfRoomModeSpyPresenter : public SeatModePresenter {
 public:
  explicit KXWolfRoomModeSpyPresenter(const ModeServices& given);
  ~KXWolfRoomModeSpyPresenter() override;

  void init() override;
  void destroy() override;
  int getHostViewType() const override { return 1; }
  double getHostHeight() const override { return 0; }
  bool getApplyQueueEnable() const override { return false; }
  bool defaultAutoMicStyle() const override { return false; }
  bool isTalking() const override;
  bool getIsKilling() const override;
  bool getShowGameIntroduce() const override { return true; }
  void gameIntroduceClick() override;
  bool checkSeatIsFull(int seatType) override { return KXWolfRoomModeBasePresenter::checkSeatIsFull(seatType); }

  void setupGameUserData(const RoomSync& sync) override;
  void receivePushEventIMData(int eventId, const Value& push) override;
  void refreshUserSeatStatus(const UserId& kanuid, bool isOn, int flag, int seatId, const Value& record) override;
  void changeSeatInfo(const UserId& kanuid, int from, int to) override;

  bool canManage(const KXWolfRoomUserModel& user) const override;

 protected:
  bool roundRuns() const override;
  std::vector<menuItem> menuItems(const KXWolfRoomUserModel& user) const override;
  void manage(menuItem chosen, const UserId& kanuid, int flag) override;

 private:
  void vote(int seat) const;

  KXWolfRoomModeSpyDataPool& m_seats;
  std::unique_ptr<KXRoomSpyGamePresenter> m_game;
  DoubtfulRecord m_record;
  Lifetime m_question;  // for the stage; asked again with each record of the room
};

}  // namespace kx::room
