/*
 * Works out which special gifts the person may give now, from today's boards and the rules of the
 * room being visited. Both public functions go by the same tests, so the privileges a room tells
 * of and the gifts a list shows agree.
 */
#include "local_service/answers/hall/privileges.h"

#include <algorithm>
#include <utility>

#include "local_service/room/Room.h"
#include "local_service/room/gifts.h"
#include "local_service/town/Operation.h"
#include "local_service/town/Rooms.h"

namespace kx::service {
namespace {

// The board is looked up under "today" and the privacy under "privacy" in what is kept; the name
// is what the phone is told.
constexpr struct {
  std::string_view board, name, privacy, gift;
} Boards[] = {{"given", "rich", "wealth", "316"}, {"got", "charm", "charm", "317"}};

// Whoever hides what he gives stands on no board.
bool leads(const Request& request, std::string_view board, std::string_view privacy) {
  if (request.kept["privacy"][privacy].num() == 1) return false;
  // A tie has no leader: with 50 coins each, neither person leads.
  const Value coins = request.kept["today"][board], own = coins[request.me()];
  const auto all = coins.entries();
  return std::ranges::none_of(
      all, [&](const auto& each) { return each.first != request.me() && each.second.whole() >= own.whole(); });
}

// The gift panel asks without a room.
Value roomGift(const Request& request) {
  const Room* const room = request.rooms.visitedBy(request.me());
  return room ? room->rules()["own_gift"] : Value();
}

}  // namespace

Value privilegesOf(const Request& request) {
  Record privileges = Value::map();
  for (const auto& [board, name, privacy, gift] : Boards) {
    if (leads(request, board, privacy)) privileges.set(name, giftRecord(gift).copy().set("base_id", gift));
  }
  // Without a visited room roomGift is empty, so the pointer is not null here.
  if (roomGift(request)) privileges.set("room", Value::list({request.rooms.visitedBy(request.me())->id()}));
  return privileges;
}

Value privilegedGifts(const Request& request) {
  Record gifts = Value::list();
  for (const auto& [board, name, privacy, gift] : Boards) {
    if (leads(request, board, privacy)) gifts.add(giftRecord(gift));
  }
  if (const Value own = roomGift(request)) gifts.add(giftRecord(own.text()));
  return gifts;
}

}  // namespace kx::service
