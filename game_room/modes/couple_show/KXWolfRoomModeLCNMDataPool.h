#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "game_room/modes/SeatPool.h"
#include "platform/values/Ids.h"

namespace kx::room {

enum CoupleStage : int { Gathering, Meeting, Choosing, Couples };

// Two who have found each other, as they were at that moment.
struct Couple {
  struct Partner {
    std::string name, avatar;
    std::int64_t hearts = 0;
  };
  Partner first, second;
  std::int64_t hearts() const { return first.hearts + second.hearts; }
};

// Six guests. In the last stage they sit as couples: a seat is then a place in the server's list, and `position` still
// the number of the seat that its guest has held.
struct KXWolfRoomModeLCNMDataPool : SeatPool<> {
  static constexpr int SeatCount = 6;
  KXWolfRoomModeLCNMDataPool() : SeatPool(SeatCount) {}

  void updateEterGame(const Value& list) override;
  void upSeatUpdate(const Value& record) override;
  void wearCrown(const UserId& kanuid);  // and nobody else; an unknown user takes it from all

  int getGameGuestCount() const;
  int getMacthCount() const;  // pairs who have chosen each other
  // Seats 1 and 2, 3 and 4, 5 and 6, where both are taken.
  std::vector<Couple> couples() const;
  std::vector<Couple> couplesFromFirst() const;  // up to the first place that is free
};

}  // namespace kx::room
