#pragma once
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "foundation/question/QuestionCard.h"
#include "game_room/modes/SeatModePresenter.h"
#include "game_room/modes/StageEffect.h"
#include "game_room/modes/couple_show/KXWolfRoomModeLCNMDataPool.h"
#include "platform/values/Ids.h"

namespace kx::room {

class KXRoomLCNMCouplePresenter;
class KXRoomLCNMSendGiftEffecView;
class KXRoomLCNMmvpSeat;
class StepButton;

// Six guests meet, choose each other and become couples, as the host leads them from stage to stage.
class KXWolfRoomModeLCNMPresenter : public SeatModePresenter {
 public:
  explicit KXWolfRoomModeLCNMPresenter(const ModeServices& given);
  ~KXWolfRoomModeLCNMPresenter() override;

  void init() override;
  void destroy() override;
  std::vector<std::string> getGameStepList() const override;
  bool getShowGameIntroduce() const override { return true; }
  void gameIntroduceClick() override;
  void setChatViewMarginTop(double top) override;
  std::vector<GiftTarget> getAllPositionGiftInfo() override;

  void setupGameUserData(const RoomSync& sync) override;
  void receivePushEventIMData(int eventId, const Value& push) override;
  void refreshExtraInfo(const Value& info) override;
  void refreshUserSeatStatus(const UserId& kanuid, bool isOn, int flag, int seatId, const Value& record) override;
  void changeSeatInfo(const UserId& kanuid, int from, int to) override;
  void syncMaskedUserInfo(const UserId& kanuid, int maskState, const std::string& name,
                          const std::string& avatar) override;
  void showSeatAllMicGiftView(const UserId& kanuid, const MicGift& gift) override;
  void dealGiftEffectMessage(const UserId& sender, const UserId& receiver) override;

  // ---- For its seats
  KXWolfRoomModeLCNMDataPool& pool() const { return m_seats; }
  int stage() const { return pool().currentGameStep; }
  bool isHost() const;
  const KXWolfRoomUserModel* ownGuest() const { return ownSeat(); }
  int numberOf(const UserId& kanuid) const;  // of his seat; 0: he has none
  void choose(const KXWolfRoomUserModel& guest);
  void openSupportList(const KXWolfRoomUserModel& guest) const;

 private:
  bool roundRuns() const override { return stage() > Gathering; }
  void redraw() override;

  // ---- Stages
  void enter(const StageChange& change);
  void buildStage();
  void announce(int stage);
  void followChannel();
  double step();
  std::string question() const;  // before the next stage; empty: nothing is asked
  void sendStep(int from);

  // ---- Effects
  void playFailure();
  void playFinishes();
  void playCouplesFound();
  void endStageEffect();
  void showLoveTip();
  void openMvpCard(const Value& mvp) const;

  KXWolfRoomModeLCNMDataPool& m_seats;
  Owned<QuestionCard> m_question;  // whether to go on: it is about this stage
  Ref<HostView> m_surface;
  KXRoomLCNMCouplePresenter* m_couples = nullptr;  // the present stage, if it is the last
  std::unique_ptr<KXRoomLCNMmvpSeat> m_mvpSeat;
  std::unique_ptr<StepButton> m_stepButton;
  std::unique_ptr<KXRoomLCNMSendGiftEffecView> m_gifts;
  std::unique_ptr<StageEffect> m_stageEffect, m_finish;
  std::function<void()> m_finished;  // lets the room's next effect begin
  Record m_mvp;
  UserId m_wish;  // whom the own user has chosen last
  bool m_isChoosing = false;
};

}  // namespace kx::room
