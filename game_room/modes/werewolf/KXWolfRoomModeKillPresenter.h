/*
 * Holds what the werewolf mode keeps beyond its base class: the parts it is built from, the talk
 * button and what is still open with the server. The room calls the overrides; init fills the
 * pointers they use, and destroy empties them again except m_stage. The private methods form a
 * loop: a stage sets the speakers and a timer, and a timer that runs out asks for the stage anew.
 */
#pragma once
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <utility>

#include "game_room/modes/GamePlayer.h"
#include "game_room/modes/SeatModePresenter.h"
#include "platform/values/Ids.h"

namespace kx::room {

class KXWolfRoomModeKillAlertPresenter;
class KXWolfRoomModeKillBaseMainUI;
class KXWolfRoomModeKillGameLogicPresenter;
class KXWolfRoomModeKillProcessController;
class ModelCommonBaseMediaTouchButton;
struct KXWolfRoomModeKillDataPool;
struct KXWolfRoomModeKillPlayer;

// The werewolf game, for 6, 10 or 12 players. The server leads it from stage to stage; a player talks while he holds a
// button down, when the stage lets him.
class KXWolfRoomModeKillPresenter : public SeatModePresenter {
 public:
  explicit KXWolfRoomModeKillPresenter(const ModeServices& given);
  // Defined in the .cpp, where the types behind the unique_ptr members are complete; here they are
  // only declared and could not be deleted.
  ~KXWolfRoomModeKillPresenter() override;

  void init() override;
  void destroy() override;
  HostView& getContentView() override;
  int getPositionType() const override { return 2; }
  int getHostViewType() const override { return 1; }
  int getChatViewType() const override { return 1; }
  bool getApplyQueueEnable() const override { return false; }
  bool defaultAutoMicStyle() const override { return false; }
  bool hideSendBarrageButton() const override { return true; }

  // Needs both a running round and an own role, so it stays false for a user without one.
  bool getIsKilling() const override;
  // True while the talk button is held and the right to speak lasts.
  bool isTalking() const override { return m_isTalking; }
  bool shieldGamingChatMsg() const override { return roundRuns(); }
  std::pair<int, int> getSendTextPermission() const override;
  std::pair<bool, std::string> getShowKeyBroadPermission() const override;
  Value dealChatSpecailConfig(const UserId& kanuid) const override;

  void setupHostView(HostView& view, KXWolfRoomCpnHostSeat* host) override;
  void setupChatView(HostView& view) override;
  void setupChatPresenter(KXWolfRoomComponentChatViewPresenter* chat) override;

  void setupGameUserData(const RoomSync& sync) override;
  void refreshHostInfoData(const Value& record) override;
  void receivePushEventIMData(int eventId, const Value& push) override;
  void refreshUserSeatStatus(const UserId& kanuid, bool isOn, int flag, int seatId, const Value& record) override;
  void changeSeatInfo(const UserId& kanuid, int from, int to) override;
  void refreshUserMicStatus(const UserId& kanuid, int status, bool enteredAgain) override;
  void refreshUserMediaStatus(const UserId&) override { refreshTalkButton(); }
  void syncUserHeadFrame(const UserId&, const Value&) override {}  // seats show none

  void displayVoiceEffect(const std::map<std::int64_t, double>& volumes) override;
  void audioDidMute(bool mute, std::int64_t uid) override;

 protected:
  bool roundRuns() const override;
  bool areSeatsClosed() const override { return false; }  // the server says whether a seat can be had
  std::vector<menuItem> menuItems(const KXWolfRoomUserModel& player) const override;
  void manage(menuItem chosen, const UserId& kanuid, int flag) override;

 private:
  void requestStage(bool isEntering);
  void refreshStageData(const Value& stage);
  void takeSpeakers(const Value& push);
  void keepInStep(int phaseType, int countDown);

  void headTapped(int seat);
  bool showsMenu(const KXWolfRoomModeKillPlayer& player) const;

  void addTalkButton();
  void refreshTalkButton();
  void talk(bool isPressed);

  KXWolfRoomModeKillDataPool& m_seats;
  // Null until init fills it.
  KXWolfRoomModeKillBaseMainUI* m_stage = nullptr;
  // Declared in the order they are built, so even without destroy they are released in reverse:
  // the controller before the logic it refers to, the logic before the alerts.
  std::unique_ptr<KXWolfRoomModeKillAlertPresenter> m_alerts;
  std::unique_ptr<KXWolfRoomModeKillGameLogicPresenter> m_logic;
  std::unique_ptr<KXWolfRoomModeKillProcessController> m_controller;
  Owned<ModelCommonBaseMediaTouchButton> m_talk;
  bool m_isTalking = false;
  // Holds the one timer that waits for the next stage; a new stage or a delay card restarts it.
  Lifetime m_stageTime;
  DoubtfulRecord m_record;
  // Empty while no request is open, which is not the same as false: with either value a newer push
  // makes the phone ask again.
  std::optional<bool> m_asking;  // which stage it is: whether on entering
  bool m_mayMissStage = false;   // none has told yet whether it is night
  Lifetime m_question;
};

}  // namespace kx::room
