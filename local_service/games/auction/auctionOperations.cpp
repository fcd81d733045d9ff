#include <algorithm>

#include "local_service/Operation.h"
#include "local_service/games/auction/auction.h"
#include "local_service/room/Room.h"

namespace kx::service::auction {
namespace {

bool sells(const Request& request) { return sameId(request.room().info()["seller_info"]["kanuid"], request.me()); }

Answer choose(const Request& request) {
  if (!sells(request)) return refused(403, "您不是拍卖嘉宾");
  auction::setStatus(request.room(), request.me(), true);
  return {auction::offers()};
}

Answer closeSetting(const Request& request) {
  auction::setStatus(request.room(), request.me(), false);
  return {};
}

Answer start(const Request& request) {
  const bool done = auction::start(request.room(), request.me(), request.text("type"), request.text("time"),
                                   giftRecord(request.text("gift")));
  return done ? Answer{} : refused(409, "当前无法开始拍卖");
}

Answer next(const Request& request) {
  auction::next(request.room());
  return {};
}

Answer end(const Request& request) {
  auction::end(request.room());
  return {};
}

Answer rank(const Request& request) {
  const Value bidders = request.room().info()["bidder_info"];
  Value self = request.person.copy().set("rank", 0).set("like_value", 0);
  for (int i = 0; i < bidders.size(); ++i) {
    if (sameId(bidders[i]["kanuid"], request.me())) self = bidders[i].copy().set("rank", i + 1);
  }
  return {Value::map({{"list", bidders}, {"self", self}})};
}

// As many at once as a screen shows.
Answer history(const Request& request) {
  constexpr int Screen = 8;
  const Value deals = request.room().rules()["deals"];
  const int first = std::max(request.num("index"), 0), end = std::min(first + Screen, deals.size());
  Record list = Value::list();
  for (int i = first; i < end; ++i) list.add(deals[i]);
  return {Value::map({{"index", end}, {"remain", std::max(deals.size() - end, 0)}, {"list", list}})};
}

constexpr Operation Operations[] = {
    {"v2/wolf/auctions/closeSetting", closeSetting},
    {"v2/wolf/auctions/end", end, Operation::Managers},
    {"v2/wolf/auctions/history", history},
    {"v2/wolf/auctions/next", next, Operation::Managers},
    {"v2/wolf/auctions/rank", rank},
    {"v2/wolf/auctions/setting", choose},
    {"v2/wolf/auctions/start", start},
};

}  // namespace

std::span<const Operation> operations() { return Operations; }

}  // namespace kx::service::auction
