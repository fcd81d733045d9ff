#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "game_room/modes/GamePlayer.h"
#include "game_room/modes/SeatModePresenter.h"
#include "game_room/parts/seats/FollowTips.h"
#include "platform/values/Ids.h"

namespace kx::room {

// A game that others host: its picture lies behind the whole room, and above it a row of eight seats. This is what all
// such modes share: what they are, who sits, and what a tap on a seat does. The game itself, its pushes and its pages
// are for the mode to add; "GamePage.h" shows games that are web pages, "centre/GameCenterWrapper.h" runs either kind.
class HostedGamePresenter : public SeatModePresenter {
 public:
  static constexpr int SeatCount = 8;
  static constexpr double SeatsHeight = 46;  // of the row; this and the area are drawn 375 points wide
  struct Kind {
    int giftAppId;
    double areaHeight;
  };
  HostedGamePresenter(const ModeServices& given, const Kind& kind);
  ~HostedGamePresenter() override;

  void init() override;
  void destroy() override;

  int getHostViewType() const override { return 1; }
  double getHostHeight() const override { return 0; }
  bool getApplyQueueEnable() const override { return false; }
  bool hideSendBarrageButton() const override { return true; }
  bool getIsKilling() const override;  // the own user plays

  void setupGameUserData(const RoomSync& sync) override;
  void receivePushEventIMData(int eventId, const Value& push) override;
  void refreshUserSeatStatus(const UserId& kanuid, bool isOn, int flag, int seatId, const Value& record) override;
  void changeSeatInfo(const UserId& kanuid, int from, int to) override;
  void refreshUserMicStatus(const UserId& kanuid, int status, bool enteredAgain) override;
  // The next report of voices tells it.
  void audioDidMute(bool mute, std::int64_t uid) override { KXWolfRoomModeBasePresenter::audioDidMute(mute, uid); }
  void playFollowRoomAlertTips(const UserId& kanuid, const std::string& tips, bool hideArrow) override;

  // Of somebody whom the game names. He may have no seat.
  void openUserProfile(const UserId& kanuid) const;

  // ---- For its seats
  void openSeated(GamePlayer player) const;                           // the card of whoever sits there
  virtual std::string_view statusOf(const GamePlayer& player) const;  // below his head; empty: nothing

 protected:
  enum Ready : int { NotReady, IsReady, Plays };
  enum Push : int { ReadyChanged = 11000, LeaderChanged = 11001 };

  bool areSeatsClosed() const override { return getIsKilling(); }
  // Whether the card that the game opens says that a seat can be left. Absent: he has none.
  virtual bool mayLeaveSeat(const GamePlayer* player) const { return player; }
  std::vector<menuItem> menuItems(const KXWolfRoomUserModel& user) const override;
  // Of an area that is drawn so high. On a short phone it leaves the chat room for the newest line.
  double heightOnScreen(double drawn) const;
  virtual double areaHeight() const { return heightOnScreen(m_kind.areaHeight); }
  void resizeArea();  // what its height hangs on has changed

  GameTable<>& m_seats;

 private:
  const Kind m_kind;
  FollowTips m_followTips;
  bool m_hasFollowed = false;  // one tip is enough
};

}  // namespace kx::room
