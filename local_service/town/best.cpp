/*
 * Finds a day's dearest deal and the couple with the most hearts in Bonds, and pushes a winner to
 * a room as one kind of event, whose type tells phones which board it belongs to. Choosing and
 * celebrating are separate calls, so the caller decides when and in which room a winner is shown.
 */
#include "local_service/town/best.h"

#include <algorithm>

#include "local_service/feed/Waves.h"
#include "local_service/room/Bonds.h"
#include "local_service/room/Room.h"
#include "local_service/town/Rooms.h"

namespace kx::service {
namespace {

constexpr int TakesTheLead = 598;

}  // namespace

Best bestIn(const Value& game) {
  constexpr int CoupleShow = 14, Auctions[] = {2, 17};
  if (std::ranges::count(Auctions, game.whole())) return Best::Hunter;
  return game.whole() == CoupleShow ? Best::Partners : Best::Lovers;
}

Value bestDeal(Rooms& rooms, const std::string& day) {
  Value best;
  for (const Value& deal : rooms.bonds().deals().items()) {
    if (rooms.waves().localDate(deal["time"], "%Y-%m-%d") != day) continue;
    // Strictly greater, so the first of equal deals stays: prices of 50, 80 and 80 give the
    // second.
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

void celebrateCouple(Room& room, const Value& pair) {
  // The type follows the room's game, not the couple: game 14 gives Partners.
  const Best board = bestIn(room.info()["model_type"]);
  room.push(Value::map(
      {{"eventid", TakesTheLead}, {"type", int(board)}, {"leftInfo", pair["left"]}, {"rightInfo", pair["right"]}}));
}

void celebrateHunter(Room& room, const Value& deal) {
  const Value buyer = Value::map({{"name", deal["name_from"]}, {"avatar", deal["avatar_from"]}});
  room.push(Value::map({{"eventid", TakesTheLead}, {"type", int(Best::Hunter)}, {"leftInfo", buyer}}));
}

}  // namespace kx::service
