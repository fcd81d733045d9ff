/*
 * Answers what phones ask about auctions. The handlers that steer one pass the request's room and
 * user on to the functions of auction.h, which decide whether the stage allows it. rank() reads
 * the bidders of the running auction, while history() and best() read past deals from the bonds.
 * The table at the end ties each path to its handler and to who may call it.
 */
#include <algorithm>

#include "local_service/feed/Waves.h"
#include "local_service/games/auction/auction.h"
#include "local_service/room/Bonds.h"
#include "local_service/room/Room.h"
#include "local_service/room/gifts.h"
#include "local_service/room/presents.h"
#include "local_service/town/Operation.h"
#include "local_service/town/RoomGuide.h"
#include "local_service/town/Rooms.h"

namespace kx::service::auction {
namespace {

bool sells(const Request& request) { return sameId(request.room().info()["seller_info"]["kanuid"], request.me()); }

Answer choose(const Request& request) {
  if (!sells(request)) return refused(403, "您不是拍卖嘉宾");
  // Everybody hears that the seller is choosing, and the seller alone gets the list to choose
  // from.
  auction::setStatus(request.room(), request.me(), true);
  return {auction::offers()};
}

Answer closeSetting(const Request& request) {
  auction::setStatus(request.room(), request.me(), false);
  return {};
}

Answer start(const Request& request) {
  // Needs the auction:: in front: a bare start would name this handler, which hides the function
  // of the same name. One answer covers each reason for which that function says no.
  const bool done = auction::start(request.room(), request.me(), request.text("type"), request.text("time"),
                                   giftRecord(request.text("gift")));
  return done ? Answer{} : refused(409, "当前无法开始拍卖");
}

Answer next(const Request& request) {
  // The answer is the same when too little heat keeps the auction where it is.
  auction::next(request.room());
  return {};
}

Answer end(const Request& request) {
  auction::end(request.room());
  return {};
}

Answer rank(const Request& request) {
  const Value bidders = request.room().info()["bidder_info"];
  // Whoever has not bid is shown with rank 0 and no heat. A bidder's rank is his place in the
  // list, which bid() keeps sorted.
  Value self = request.person.copy().set("rank", 0).set("like_value", 0);
  for (int i = 0; i < bidders.size(); ++i) {
    if (sameId(bidders[i]["kanuid"], request.me())) self = bidders[i].copy().set("rank", i + 1);
  }
  return {Value::map({{"list", bidders}, {"self", self}})};
}

// As many at once as a screen shows.
Answer history(const Request& request) {
  constexpr int Screen = 8;
  const Value deals = request.rooms.bonds().dealsIn(request.room().id());
  // With 20 deals, index 8 gives entries 8 to 15, then "index" 16 and "remain" 4. An index past
  // the end gives an empty list, and a negative one counts as 0.
  const int first = std::max(request.num("index"), 0), end = std::min(first + Screen, deals.size());
  Record list = Value::list();
  for (int i = first; i < end; ++i) list.add(rowOf(deals[i]));
  return {Value::map({{"index", end}, {"remain", std::max(deals.size() - end, 0)}, {"list", list}})};
}

// One's own deal leads to the other one, where he is in another room by now.
Value ownPair(const Request& request, Record pair) {
  // Puts the other one on the left, whichever side the user was on, since it is the left that gets
  // led to a room.
  if (sameId(pair["left"]["kanuid"], request.me())) {
    const Value me = pair["left"];
    pair.set("left", pair["right"]).set("right", me);
  }
  request.rooms.guide().lead(pair.part("left"), true);
  return pair;
}

// The best hunters of today, or of all times.
Answer best(const Request& request) {
  constexpr int Places = 20, Day = 86'400;
  // Anything but "global", a missing value too, asks for today.
  const bool isOfToday = request.text("rankType") != "global";
  // With 21'600 seconds left today, midnight was 86'400 - 21'600 = 64'800 seconds ago.
  const double midnight = request.rooms.unixTime() + double(request.rooms.waves().leftToday()) - Day;
  Record deals = Value::list(), list = Value::list(), board = Value::map();
  for (const Value& deal : request.rooms.bonds().deals().items()) {
    if (!isOfToday || deal["time"].num() >= midnight) deals.add(deal);
  }
  // service:: is needed, as the handler above hides the sorting function.
  service::rank(deals, "price");
  const Value rooms = request.rooms.guide().rooms();
  // Goes on after the list is full, because the user's own deal may stand far below the best 20.
  for (const Value& deal : deals.items()) {
    const bool isOwn = sameId(deal["kanuid_from"], request.me()) || sameId(deal["kanuid_to"], request.me());
    const Record found = pairOf(deal, rooms[deal["room"].text()]["name"]);
    const Value pair = isOwn ? ownPair(request, found) : Value(found);
    // Deals come by falling price, so this keeps the dearest of one's own whose other side has
    // "online".
    if (isOwn && !board.has("bottom") && pair["left"].has("online")) board.set("bottom", pair);
    // The rank goes into a copy, so that the pair under "bottom" does not get it.
    if (list.size() < Places) list.add(pair.copy().set("rank", list.size() + 1));
  }
  if (isOfToday && !list.empty())
    list.part(0).set("reward", Value::map({{"text", "今天出价最高的猎人"}, {"resourceSvga", "trophy"}}));
  return {board.set("list", list)};
}

// best() may be called from anywhere because it asks for all rooms and for none in particular.
// next() and end() are kept for managers.
constexpr Operation Operations[] = {
    {"v2/wolf/auctions/closeSetting", closeSetting},
    {"v2/wolf/auctions/end", end, Operation::Managers},
    {"v2/wolf/auctions/history", history},
    {"v2/wolf/auctions/next", next, Operation::Managers},
    {"v2/wolf/auctions/rank", rank},
    {"v2/wolf/auctions/setting", choose},
    {"v2/wolf/auctions/start", start},
    {"v3/wolf/room/auctionRank", best, Operation::Anywhere},
};

}  // namespace

std::span<const Operation> operations() { return Operations; }

}  // namespace kx::service::auction
