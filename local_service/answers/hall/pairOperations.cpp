/*
 * Finds the leading pairs among the deals and couples that the rooms' bonds keep, for today,
 * yesterday and all time. Auctions are ranked by the price of a deal, the other boards by the
 * hearts of a couple, and both are brought to the same fields, left, right and value, so that the
 * answers can treat them alike. An empty pair stands for a board that nobody leads.
 */
#include <string>

#include "local_service/answers/operations.h"
#include "local_service/feed/Waves.h"
#include "local_service/games/auction/auction.h"
#include "local_service/room/Bonds.h"
#include "local_service/room/presents.h"
#include "local_service/town/RoomGuide.h"
#include "local_service/town/Rooms.h"
#include "local_service/town/best.h"

// The best pairs of each kind of show, as its rooms tell of them: the dearest deal, and the warmest couple.
namespace kx::service {
namespace {

// With the hearts that they had then: "today", "yesterday" or ever, the "value". The most first.
Value couplesOf(const Request& request, Best board, std::string_view when) {
  // Couples without hearts in that time are left out, so the list may be empty. The value is set
  // on a copy, as the couple itself belongs to the bonds.
  Record list = Value::list();
  for (const Value& couple : request.rooms.bonds().couples().items()) {
    if (bestIn(couple["show"]) == board && couple[when].whole() > 0) list.add(couple.copy().set("value", couple[when]));
  }
  rank(list, "value");
  return list;
}

Value dealsOf(const Request& request) {
  Record list = Value::list();
  for (const Value& deal : request.rooms.bonds().deals().items())
    list.add(auction::pairOf(deal, {}).set("value", deal["price"]).set("room", deal["room"]));
  rank(list, "value");
  return list;
}

// Couples have their hearts of yesterday ready, while deals are looked up by local date: 86,400
// seconds back for yesterday, then cut to the day.
Value best(const Request& request, Best board, bool isToday) {
  constexpr double Day = 86'400;
  if (board != Best::Hunter) return couplesOf(request, board, isToday ? "today" : "yesterday")[0];
  const Value when = request.rooms.unixTime() - (isToday ? 0 : Day);
  const Value deal = bestDeal(request.rooms, request.rooms.waves().localDate(when, "%Y-%m-%d"));
  return deal ? auction::pairOf(deal, {}).set("value", deal["price"]).set("room", deal["room"]).set("deal", deal)
              : Value();
}

// What there is none of stays out.
Answer showBest(const Request& request) {
  const Best board = bestIn(request.fields["mode"]);
  const Value today = best(request, board, true), before = best(request, board, false);
  Record shown = Value::map();
  if (today) {
    const Value room = request.rooms.guide().rooms()[today["room"].text()];
    shown.set("left", today["left"])
        .set("right", today["right"])
        .set("value", auction::shortPrice(today["value"].whole()));
    // Only a pair from an auction carries its deal, so couples show no auction_info.
    if (const Value deal = today["deal"])
      shown.set("auction_info", Value::map({{"time", deal["duration"]}, {"type", deal["relation"]}}));
    // The room may be gone from the guide by now; the pair is shown without it then.
    if (room) shown.set("room_info", room.copy().set("gotoUrl", room["goto"]));
  }
  if (before) {
    shown.set("prev", Value::map({{"value", auction::shortPrice(before["value"].whole())},
                                  {"yesterday_left", before["left"]},
                                  {"yesterday_right", before["right"]}}));
  }
  return {shown};
}

Answer showBestOfAll(const Request& request) {
  // Unlike showBest, this keeps a place for each board, with empty people where there is no pair.
  Record list = Value::list();
  for (const Best board : {Best::Hunter, Best::Lovers, Best::Partners}) {
    const Value pair = best(request, board, true);
    list.add(Value::map({{"type", int(board)},
                         {"value", auction::shortPrice(pair["value"].whole())},
                         {"left", pair ? pair["left"] : Value::map()},
                         {"right", pair ? pair["right"] : Value::map()}}));
  }
  return {list};
}

// The best of all times. These lists count the boards from 2 on.
Answer listBest(const Request& request) {
  // A type of 2 becomes board 1.
  const Best board{request.num("type") - 1};
  // Passing "value" as the time takes a couple's hearts of all time. The phone sends the length of
  // the part it wants as "offset" here.
  const Value all = board == Best::Hunter ? dealsOf(request) : couplesOf(request, board, "value");
  return {askedOf(request, all, "offset")};
}

constexpr Operation PairOperations[] = {
    {"v2/wolf/rank/modelRank", listBest, Operation::Anywhere},
    {"v2/wolf/rank/topRankAll", showBestOfAll, Operation::Anywhere},
    {"v2/wolf/rank/topRankByModel", showBest, Operation::Anywhere},
};

}  // namespace

std::span<const Operation> pairOperations() { return PairOperations; }

}  // namespace kx::service
