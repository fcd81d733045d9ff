#pragma once
#include <string>

#include "game_room/modes/KXWolfRoomModeBasePresenter.h"

namespace kx::room {

// What sets the seats of one mode apart from those of another.
struct SeatRules {
  int seatFlag = 0;   // in requests about its seats
  int giftAppId = 0;  // the gifts that a seat's card offers
  // While the own phone's microphone is closed, the own seat stays closed by its user, whatever the server opens.
  bool deviceMic = false;
};

// What empty seats offer the own user.
enum class EmptySeat : std::uint8_t { Apply, Applied, Change, Invite };

// A mode whose players sit on numbered seats: all that changes who sits, speaks and is shown there, and what a tap on a
// seat does. The mode makes the pool in `init` and the stage when its first data comes.
class SeatModePresenter : public KXWolfRoomModeBasePresenter {
 public:
  SeatModePresenter(const ModeServices& given, SeatRules rules) : KXWolfRoomModeBasePresenter(given), m_rules(rules) {}

  bool checkSeatIsFull(int seatType) override;
  bool checkInGameGuest(const std::string& kanuid) override;
  SeatPoint getGameUserPosition(const std::string& kanuid, int flag) override;
  std::vector<GiftTarget> getAllPositionGiftInfo() override;

  void refreshHostInfoData(const Value& record) override;
  void refreshUserSeatStatus(const std::string& kanuid, bool isOn, int flag, int seatId, const Value& record) override;
  void changeSeatInfo(const std::string& kanuid, int from, int to) override;
  void refreshUserMicStatus(const std::string& kanuid, int status, bool enteredAgain) override;
  void refreshUserVideoStatus(const std::string& kanuid, int status, bool byHost) override;
  void refreshSpecialSeatStatus(const Value& push) override;
  void refreshSeatStickGiftData(const Value& push) override;
  void refreshSeatApplyStatus(int status, int flagRole) override;
  void refreshManagerPermissionStatus(const std::string&, bool) override { redraw(); }
  void syncMaskedUserInfo(const std::string& kanuid, int maskState, const std::string& name, const std::string& avatar) override;
  void syncUserHeadFrame(const std::string& kanuid, const Value& frame) override;
  void levelRoom(const std::string& kanuid) override;

  void displayVoiceEffect(const std::map<std::int64_t, double>& volumes) override;
  void audioDidMute(bool mute, std::int64_t uid) override;

  // ---- For its seats
  EmptySeat emptySeat() const;
  bool isSilent(const KXWolfRoomUserModel& user) const;   // his microphone is shown as closed
  bool canManage(const KXWolfRoomUserModel& user) const;  // the own user may close it, and take him off the seat
  void tapEmptySeat(int position);
  void openCard(const KXWolfRoomUserModel& user) const;
  void openMenu(const KXWolfRoomUserModel& user, const HostView& arrow);

 protected:
  void redraw();
  KXWolfRoomUserModel* userOf(const std::string& kanuid) const;
  KXWolfRoomUserModel* ownSeat() const;
  void setApplied(bool applied) { m_applied = applied; }

 private:
  void applyForSeat();
  void changeSeat(int to);
  void leaveSeat(const std::string& kanuid);
  void endCompanyGifts();
  void followDevice(KXWolfRoomUserModel& user) const;

  const SeatRules m_rules;
  bool m_applied = false;  // the own user waits for a seat
};

}  // namespace kx::room
