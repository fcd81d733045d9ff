#pragma once
#include <string_view>

#include "local_service/room/Game.h"
#include "platform/values/Value.h"

namespace kx::service {

// The relationship auction: whoever sits on its seat sells a relation for some days (stage 1), others bid with gifts,
// and the best bidder may earn one of their own with him (2). Stage 0 lies between two auctions. All of it stands in
// the room's info, and each change is told to everybody.
namespace auction {

std::shared_ptr<Game> begin(const GamePlace& place);
std::span<const Operation> operations();

// How a room's record shows a past deal, and how boards do: who has bought, and whom, in which room.
Record rowOf(const Value& deal);
Record pairOf(const Value& deal, const Value& room);
std::string shortPrice(std::int64_t price);  // 5.2万

// What can be sold: the relations ("content") and for how long ("time").
Value offers();

void setStatus(Room& room, std::string_view seller, bool isSetting);
bool start(Room& room, std::string_view seller, std::string_view relation, std::string_view time, const Value& gift);
// Any gift for the seller warms him; those that he has asked for count by themselves too. False: it is no bid.
bool bid(Room& room, const Value& bidder, std::string_view receiver, const Value& gift, int count);
// Whoever bids keeps his place when he leaves the room.
void follow(Room& room, std::string_view bidder, bool isHere);
void next(Room& room);
void end(Room& room);

}  // namespace auction
}  // namespace kx::service
