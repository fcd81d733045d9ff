#include "local_service/town/best.h"

#include <algorithm>

#include "local_service/feed/Waves.h"
#include "local_service/room/Bonds.h"
#include "local_service/town/Rooms.h"

namespace kx::service {

Best bestIn(const Value& game) {
  constexpr int CoupleShow = 14, Auctions[] = {2, 17};
  if (std::ranges::count(Auctions, game.whole())) return Best::Hunter;
  return game.whole() == CoupleShow ? Best::Partners : Best::Lovers;
}

Value bestDeal(Rooms& rooms, const std::string& day) {
  Value best;
  for (const Value& deal : rooms.bonds().deals().items()) {
    if (rooms.waves().localDate(deal["time"], "%Y-%m-%d") != day) continue;
    if (deal["price"].whole() > best["price"].whole()) best = deal;
  }
  return best;
}

Value bestCouple(const Rooms& rooms) {
  Value best;
  for (const Value& pair : rooms.bonds().couples().items()) {
    if (pair["today"].whole() > best["today"].whole()) best = pair;
  }
  return best;
}

}  // namespace kx::service
