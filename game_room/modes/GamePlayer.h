#pragma once
#include <algorithm>
#include <functional>
#include <string>
#include <utility>
#include <vector>

#include "game_room/modes/SeatPool.h"

namespace kx::room {

// Somebody at the table of a game whose rounds begin when all are ready.
struct GamePlayer : KXWolfRoomUserModel {
  int readyStatus = 0;  // 1: ready; 2, in hosted games: plays
  bool leads = false;   // begins the game where the room has no host

  void update(const Value& record) override;
};

// The room's record. In a round those whom it leaves out keep their seats all the same.
void takeRecord(KXWolfRoomModeBaseDataPool& table, const Value& players, bool keepsSeats);

// After a break the record may come before this phone knows whether a round runs. Until the server has said so, it
// believes what it did before, and remembers who has sat down or got up meanwhile.
class DoubtfulRecord {
 public:
  void take(KXWolfRoomModeBaseDataPool& table, const Value& players, bool roundRuns);
  void changed(std::function<void()> again);  // who sits
  // If the phone was wrong, the seats are put right, and all changes happen once more. True: they were.
  bool settle(KXWolfRoomModeBaseDataPool& table, bool roundRuns);

 private:
  Value m_players;  // absent: there is no doubt
  bool m_believesInRound = false;
  std::vector<std::function<void()>> m_changes;
};

Value withPosition(const Value& record);  // of a seat that is named by "seatId", by "position" or by both

// His table.
template <class Player = GamePlayer>
struct GameTable : SeatPool<Player> {
  using SeatPool<Player>::SeatPool;
  Player* player(int seat) const {  // nothing: the seat is free, or there is none
    Player* player = this->seat(seat);
    return player && player->isHaveSeatUser() ? player : nullptr;
  }
  std::vector<Player*> players() const {  // in the order of their seats
    std::vector<Player*> all;
    for (const auto& seat : this->seats) {
      if (seat->isHaveSeatUser()) all.push_back(seat.get());
    }
    return all;
  }
  void updateTempHost(int seat) {  // 0: nobody leads
    for (const auto& player : this->seats) player->leads = player->isHaveSeatUser() && player->position == seat;
  }
};

// One at which the room itself leads the rounds.
template <class Player>
struct RoundTable : GameTable<Player> {
  RoundTable(int seats, std::string ownId) : GameTable<Player>(seats), self(std::move(ownId)) {}

  const std::string self;  // the own user
  Player* own() const { return this->getItemByKanuId(self); }
  bool canStart() const {  // enough have sat down, and every player is ready
    return this->checkSeatIsFull(0) &&
           std::ranges::all_of(this->players(), [](const Player* player) { return player->readyStatus != 0; });
  }
  void upSeatUpdate(const Value& record) override { GameTable<Player>::upSeatUpdate(withPosition(record)); }
};

}  // namespace kx::room
