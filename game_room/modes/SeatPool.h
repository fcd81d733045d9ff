/*
 * Holds one guest object for each seat and finds it by position or by id. Lookup and exchange go
 * through the virtual `indexOf`, so a derived pool can number its seats differently. The pool owns
 * the guests; the pointers it hands out last until `resize` drops their seat.
 */
#pragma once
#include <algorithm>
#include <memory>
#include <utility>
#include <vector>

#include "game_room/modes/KXWolfRoomModeBaseDataPool.h"

namespace kx::room {

// The seats of a mode, by their positions from 1 on, and what the mode knows of each guest.
template <class Guest = KXWolfRoomUserModel>
struct SeatPool : KXWolfRoomModeBaseDataPool {
  std::vector<std::unique_ptr<Guest>> seats;

  explicit SeatPool(int count) { resize(count); }

  std::vector<KXWolfRoomUserModel*> users() const final {
    std::vector<KXWolfRoomUserModel*> all;
    for (const auto& guest : seats) all.push_back(guest.get());
    return all;
  }
  Guest* seat(int position) const final {
    const int index = indexOf(position);
    return index >= 0 && index < int(seats.size()) ? seats[std::size_t(index)].get() : nullptr;
  }
  Guest* getItemByKanuId(const UserId& kanuid) const final {
    const auto found = std::ranges::find(seats, kanuid, [](const auto& guest) { return guest->kanuid; });
    // An empty id finds nobody, even if a seat's guest has an empty id too.
    return kanuid.empty() || found == seats.end() ? nullptr : found->get();
  }
  void exchangeGameGuestData(int from, int to) override {
    if (from == to || !seat(from) || !seat(to)) return;
    // The owning pointers change places, not the guests, so a pointer to a guest stays good and
    // follows him. After an exchange of 1 and 3, the guest from index 0 lies at index 2, and the
    // loop below gives him position 3.
    std::swap(seats[std::size_t(indexOf(from))], seats[std::size_t(indexOf(to))]);
    for (const int place : {from, to}) seat(place)->seatIndex = seat(place)->position = place;
  }
  virtual int indexOf(int position) const { return position - 1; }  // in `seats`

 protected:
  void resize(int count) {
    while (int(seats.size()) > count) seats.pop_back();
    while (int(seats.size()) < count) {
      // The number is the vector's size after the push, so the first seat gets 1; `indexOf` has no
      // part in it.
      seats.push_back(std::make_unique<Guest>());
      seats.back()->seatIndex = seats.back()->position = int(seats.size());
    }
  }
};

}  // namespace kx::room
