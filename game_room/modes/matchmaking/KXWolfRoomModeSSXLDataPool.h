#pragma once
#include <string>
#include <vector>

#include "game_room/modes/SeatPool.h"
#include "platform/values/Ids.h"

namespace kx::room {

namespace Game_Process_SSXL {
enum Stage : int { Ready, Engagement, Choose, Confession };
}

// A guest of a matchmaking show, and what a round has given him.
struct KXWolfRoomModeSSXLGuestMode : KXWolfRoomUserModel {
  struct Supporter {
    UserId kanuid;
    std::string avatar;
  };
  std::vector<Supporter> contribute_list;  // the warmest first
  bool isSettingTags = false;

  // ---- Before cameras
  enum Team : int { NoTeam, Red, Blue };
  int team = NoTeam;
  bool openBox = false;
  int addition = 0, countDown = 0;  // his hearts count so many percent more, for so many seconds

  void update(const Value& record) override;
  void setContributeList(const Value& list);
  // Who comes back to his seat brings a record that knows nothing of the round.
  void comeBack(const Value& record);
  std::vector<std::string> tagList() const;
  bool isChosen() const { return isHaveSeatUser() && choseKanuid == kanuid; }
};

// The seats of a matchmaking show. Four guests talk, on numbered seats. Then the server names who chooses, on the first
// seat, and those who court him; at last the two who have found each other.
struct KXWolfRoomModeSSXLDataPool : SeatPool<KXWolfRoomModeSSXLGuestMode> {
  using Guest = KXWolfRoomModeSSXLGuestMode;
  static constexpr int SeatCount = 4, PairCount = 2;
  explicit KXWolfRoomModeSSXLDataPool(int mostInChoice) : SeatPool(SeatCount), m_mostInChoice(mostInChoice) {}

  // A new round, and each way of sitting, begins with free seats.
  void setCurGameStep(int stage);
  void updateEterGame(const Value& list) override;  // whoever is not named stays: news name a few
  void upSeatUpdate(const Value& record) override;
  void exchangeGameGuestData(int from, int to) override;  // later stages know no numbered seats
  void wearCrown(const UserId& kanuid);

  const Guest* crowned() const;
  const Guest* chosen() const;         // by the first
  std::string getArrayKanuId() const;  // those who court him, joined by commas

  enum StartCheck : int { NobodySits = 1, LacksTags, MayStart };
  StartCheck getStartGame() const;

  // What has become of the choice, as the server numbers it.
  enum Choice : int { Open, Accepted, RefusedAll };
  int choice = Open;

  // ---- Before cameras
  enum SubMode : int { Normal, Single, Team2V2, Team1V3 };
  static constexpr int NoBigSeat = -10;
  int subMode = Normal, bigSeatId = NoBigSeat;
  std::int64_t redTeamScore = 0, blueTeamScore = 0;
  int boxSwitch = 0;  // 1: guests have treasures
  bool hasTeams() const { return subMode >= Team2V2; }

 private:
  bool sitsByNumber() const { return currentGameStep <= Game_Process_SSXL::Engagement; }
  const int m_mostInChoice;
};

}  // namespace kx::room
