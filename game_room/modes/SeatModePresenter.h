#pragma once
#include <cstdint>
#include <span>
#include <string>
#include <string_view>

#include "game_room/modes/KXWolfRoomModeBasePresenter.h"
#include "platform/values/Ids.h"

namespace kx::room {

enum class menuItem : std::uint8_t;
enum class MenuPlace : std::uint8_t;

// Why a tap on an empty seat is refused. The first reason that holds speaks.
struct SeatRefusal {
  enum Reason : std::uint8_t { BesideHost, NoHost, Waits, Always } reason;
  std::string_view toApply, toChange = {};  // toasts for a user without a seat, and with one; empty: he may
  bool goesOn = false;                      // said, and the server is asked all the same
  double seconds = 1.5;
};
inline constexpr SeatRefusal UsualRefusals[] = {
    {SeatRefusal::BesideHost, "您当前正在嘉宾位，无法成为游戏嘉宾，请离座后尝试"},
    {SeatRefusal::NoHost, "没有主持人时无法申请成为游戏嘉宾", "没有主持人时无法换座"},
    {SeatRefusal::Waits, "你已经申请过了", {}, true},
};

// What sets the seats of one mode apart from those of another.
struct SeatRules {
  std::string_view guests = {};  // the list of those who sit, in the room's record
  int giftAppId = 0;             // where a seat's card offers other gifts than those of the game
  std::span<const SeatRefusal> refusals = UsualRefusals;
  std::string_view applied = {};                      // said when an application has arrived
  double appliedFor = 2;                              // seconds
  bool sitsDirectly = false;                          // a tap on a free seat takes it; neither host nor queue is asked
  std::string_view closed = {}, closedToSeated = {};  // said while seats are closed: to those without one, with one
  static constexpr int NoRest = -1;
  int changeRest = 3;  // whole seconds after a change of seat, while the next is refused
  // What ends, on all seats, an offer to keep somebody company: that anybody gets up, or also that anybody moves.
  enum EndsCompany : std::uint8_t { Nothing, GettingUp, Moving } endsCompany = Nothing;
  bool pinsByPlace = false;   // news of pinned gifts leaves alone the places that it doesn't name
  bool mayHideArrow = false;  // follow tips come without their arrow when their sender wants it so
  bool logsReturn = false;    // who comes back to his seat is told to the client log
  bool sparesGuest = true;    // nobody manages the room's guest of honour, on whatever seat he plays
  MenuPlace menu{};
};

// What empty seats offer the own user. Closed: nothing while a round runs.
enum class EmptySeat : std::uint8_t { Apply, Applied, Change, Invite, Closed };

// A mode whose players sit on numbered seats: all that changes who sits, speaks and is shown there, and what a tap on a
// seat does.
class SeatModePresenter : public KXWolfRoomModeBasePresenter {
 public:
  SeatModePresenter(const ModeServices& given, const SeatRules& rules);

  int getGameMediaType() const override { return 0; }  // voices alone
  bool checkSeatIsFull(int seatType) override;
  bool checkInGameGuest(const UserId& kanuid) override;
  SeatPoint getGameUserPosition(const UserId& kanuid, int flag) override;
  std::vector<GiftTarget> getAllPositionGiftInfo() override;

  void setupGameUserData(const RoomSync& sync) override;
  void refreshHostInfoData(const Value& record) override;
  void refreshGuestInfoData(const Value& record) override;
  void refreshUserSeatStatus(const UserId& kanuid, bool isOn, int flag, int seatId, const Value& record) override;
  void changeSeatInfo(const UserId& kanuid, int from, int to) override;
  void refreshUserMicStatus(const UserId& kanuid, int status, bool enteredAgain) override;
  void refreshUserVideoStatus(const UserId& kanuid, int status, bool byHost) override;
  void refreshUserMediaStatus(const UserId& self) override;
  void refreshSpecialSeatStatus(const Value& push) override;
  void refreshSeatStickGiftData(const Value& push) override;
  void refreshSeatApplyStatus(int status, int flagRole) override;
  void refreshManagerPermissionStatus(const UserId&, bool) override { redraw(); }
  void syncMaskedUserInfo(const UserId& kanuid, int maskState, const std::string& name,
                          const std::string& avatar) override;
  void syncUserHeadFrame(const UserId& kanuid, const Value& frame) override;
  void levelRoom(const UserId& kanuid) override;
  void playFollowRoomAlertTips(const UserId& kanuid, const std::string& tips, bool hideArrow) override;

  void displayVoiceEffect(const std::map<std::int64_t, double>& volumes) override;
  void audioDidMute(bool mute, std::int64_t uid) override;

  // ---- For its seats
  EmptySeat emptySeat() const;
  bool isSilent(const KXWolfRoomUserModel& user) const;           // his microphone is shown as closed
  virtual bool canManage(const KXWolfRoomUserModel& user) const;  // close his microphone, and take him off his seat
  void tapEmptySeat(int position);
  void openCard(const KXWolfRoomUserModel& user, bool giftsFirst = false) const;
  void openMenu(const KXWolfRoomUserModel& user, const HostView& arrow);

 protected:
  // While a round runs nobody new sits down, and whoever gets up keeps his seat.
  virtual bool roundRuns() const { return false; }
  virtual bool namesAllVoices() const { return true; }         // whom a report of voices leaves out is silent
  virtual bool areSeatsClosed() const { return roundRuns(); }  // to the own user's taps
  virtual void redraw();
  void endOldMenu();  // of somebody who has left his seat, or for what a round no longer allows
  const int m_flag;   // names the mode where seats are asked for
  UserId ownId() const;
  KXWolfRoomUserModel* userOf(const UserId& kanuid) const;
  virtual KXWolfRoomUserModel* ownSeat() const;                 // in the game
  virtual int seatFlag(const KXWolfRoomUserModel& user) const;  // names his seat in requests
  virtual std::vector<menuItem> menuItems(const KXWolfRoomUserModel& user) const;
  virtual void manage(menuItem chosen, const UserId& kanuid, int flag);
  bool isRefused(std::span<const SeatRefusal> refusals) const;  // and says why
  void setApplied(bool applied);                                // says the room, or its queue
  void leaveSeat(const UserId& kanuid);                         // with all that others have given him there
  void endCompanyGifts();
  // For games whose players move to free seats alone. False: the news is old, he sits elsewhere. Whoever this phone
  // still shows on the new seat has left it.
  bool clearSeatFor(const UserId& kanuid, int from, int to) const;
  void endRest() { m_lastChange.reset(); }  // the own user may change his seat at once

 private:
  bool holds(SeatRefusal::Reason reason) const;
  int ownPlace() const;  // 0: no seat
  // The news of a new place may come before the answer, and ends the asking as well.
  bool isAsking() const { return m_askedFrom == ownPlace(); }
  void endAsking(int from);
  void applyForSeat();
  void takeSeat(int position);
  void changeSeat(int to);
  void silence(std::int64_t uid) const;

  const SeatRules m_rules;
  Owned<HostView> m_menu;                    // of somebody's seat, while he sits
  UserId m_managed;                          // him
  bool m_managedInRound = false;             // when it was opened
  bool m_applied = false;                    // the own user waits for a seat
  std::optional<int> m_askedFrom;            // the own place, while a seat or another one is asked for
  std::optional<std::int64_t> m_lastChange;  // in seconds; the next one waits a little
  Lifetime m_applying;                       // until the room or its queue says what became of it
};

}  // namespace kx::room
