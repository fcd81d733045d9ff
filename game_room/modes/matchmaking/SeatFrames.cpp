/*
 * Turns the pool's mode, teams and large seat into a rectangle for each seat. The large seat is
 * looked at first: it fills the left column while the others stack at the right, and without it
 * the seats fill a grid of two columns. Teams move seats only in that grid and only in Team2V2;
 * elsewhere the seat's number decides.
 */
#include "game_room/modes/matchmaking/SeatFrames.h"

#include <algorithm>

namespace kx::room {
namespace {

using Guest = KXWolfRoomModeSSXLGuestMode;
using Pool = KXWolfRoomModeSSXLDataPool;

// Three small seats are as high as the big one: 3 * 115 = 345.
constexpr double Column = SeatFrames::Width / 2, Normal = 150, Big = 345, SmallSeat = 115;
constexpr int SeatColumns = 2;

// Red sits at the left, blue at the right; whoever has no team, or no room left beside his own, takes what is free.
std::array<int, Pool::SeatCount> placesOfTeams(const Pool& pool) {
  std::array<int, Pool::SeatCount> places;
  places.fill(-1);
  const auto take = [&places](int seat, int place) {
    const bool isFree = places[std::size_t(seat)] < 0 && std::ranges::find(places, place) == places.end();
    if (isFree) places[std::size_t(seat)] = place;
  };
  // Wishes go before leftovers: with teams 1, 1, 1, 0 the first round seats two reds at 0 and 2,
  // the second gives the third red 1 and the last guest 3.
  for (const bool byTeam : {true, false}) {
    for (int seat = 0; seat < Pool::SeatCount; ++seat) {
      for (int place = 0; place < Pool::SeatCount; ++place) {
        const int team = place % SeatColumns ? Guest::Blue : Guest::Red;
        if (!byTeam || pool.seat(seat + 1)->team == team) take(seat, place);
      }
    }
  }
  return places;
}

}  // namespace

SeatFrames SeatFrames::of(const Pool& pool) {
  SeatFrames frames{.bar = pool.hasTeams() ? BarHeight : 0};
  const bool hasBig = pool.bigSeatId >= 1 && pool.bigSeatId <= Pool::SeatCount;
  frames.height = frames.bar + (hasBig ? Big : SeatColumns * Normal);
  const auto places = placesOfTeams(pool);
  double next = frames.bar;  // of the small ones, from above
  for (int seat = 0; seat < Pool::SeatCount; ++seat) {
    Rect& frame = frames.seats[std::size_t(seat)];
    if (!hasBig) {
      const int place = pool.subMode == Pool::Team2V2 ? places[std::size_t(seat)] : seat;
      frame = {place % SeatColumns * Column, frames.bar + place / SeatColumns * Normal, Column, Normal};
    } else if (seat + 1 == pool.bigSeatId) {
      frame = {0, frames.bar, Column, Big};
    } else {
      frame = {Column, next, Column, SmallSeat};
      next += SmallSeat;
    }
  }
  return frames;
}

}  // namespace kx::room
