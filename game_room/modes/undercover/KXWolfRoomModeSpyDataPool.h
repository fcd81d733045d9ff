#pragma once
#include <string>
#include <utility>
#include <vector>

#include "game_room/modes/GamePlayer.h"
#include "game_room/modes/undercover/KXSpyDefine.h"

namespace kx::room {

struct KXSpyGamePlayer : GamePlayer {
  enum VoteStatus : int { Voted = 1, ToVote = 2 };
  // ---- As the stages tell it. A new player inherits nothing.
  struct InGame {
    int roleType = 0;
    bool isOut = false;    // voted out
    bool canVote = false;  // in this vote
    bool canBeChosen = false;
    int voteStatus = 0;
    int voteSeat = 0;        // whom he has chosen
    std::vector<int> votes;  // the seats of those who have chosen him
  } game;

  bool votesNow() const { return game.canVote && game.voteStatus == ToVote && !game.isOut; }
  void update(const Value& record) override;
  void updateSeatInfo(const Value& info);
};

// The six seats of the undercover game. Four players are enough, so that the table counts as full before its last seats
// are taken.
struct KXWolfRoomModeSpyDataPool : RoundTable<KXSpyGamePlayer> {
  static constexpr int Seats = 6, Enough = 4;
  explicit KXWolfRoomModeSpyDataPool(std::string self) : RoundTable(Seats, std::move(self)) {}

  bool checkSeatIsFull(int seatType) const override { return int(players().size()) >= Enough; }
  void updateSeatInfos(const Value& list);
  void cleanSeatInfos();  // the last game is over
};

}  // namespace kx::room
