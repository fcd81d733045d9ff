#pragma once
#include <string>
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
struct KXWolfRoomModeSpyDataPool : NumberedTable {
  static constexpr int Seats = 6, Enough = 4;
  explicit KXWolfRoomModeSpyDataPool(std::string self);

  const std::string self;  // the own user

  std::vector<KXSpyGamePlayer*> players() const;  // in the order of their seats
  KXSpyGamePlayer* player(int seat) const;        // nothing: the seat is free, or there is none
  KXSpyGamePlayer* own() const { return static_cast<KXSpyGamePlayer*>(getItemByKanuId(self)); }
  bool checkSeatIsFull(int seatType) const override { return int(players().size()) >= Enough; }
  bool canStart() const;

  void updateSeatInfos(const Value& list);
  void cleanSeatInfos();  // the last game is over
};

}  // namespace kx::room
