/*
 * Answers requests about friends: lists of them, bonds asked for, changed, accepted or rejected,
 * and simple acts on one person. The handlers read their fields from the request and pass them to
 * the one Friends object that the rooms hold, which keeps the state. Long lists are cut by pageOf,
 * both replies run through reply, and acts that need just a "remoteid" share one template. The
 * table at the end binds the paths to the handlers.
 */
#include "local_service/Operation.h"
#include "local_service/hall/Friends.h"
#include "local_service/hall/looks.h"
#include "local_service/room/Rooms.h"

// What the person and his close friends are to each other.
namespace kx::service {
namespace {

// "index" is the place of the first entry, not the number of a page: index 20 with count 10 gives
// entries 20 to 29. Negative numbers count as 0, and a start beyond the end gives an empty list.
Value pageOf(const Request& request, const Value& all) {
  Record page = Value::list();
  const int from = std::max(request.num("index"), 0), count = std::max(request.num("count"), 0);
  for (int at = from; at < all.size() && at < from + count; ++at) page.add(all[at]);
  return page;
}

Answer listFriends(const Request& request) {
  Friends& friends = request.rooms.friends();
  Record page = Value::map({{"call", 1},
                            {"last_read_time", 1749000000},
                            {"red_dot", 1750000000},
                            {"avatar", request.person["avatar"]},
                            {"list", pageOf(request, friends.all())}});
  const bool knowsBonds = request.num("guide") == 1;
  // The guide goes only to a phone that has not sent "guide" as 1.
  if (!knowsBonds) page.set("guide", Value::map({{"guide_img", "friends_guide"}, {"value", 200000}}));
  return {page.merge(friends.news())};
}

Answer listAway(const Request& request) {
  return {Value::map({{"list", pageOf(request, request.rooms.friends().away())}})};
}

Answer listNews(const Request& request, const Value& all) {
  // The time goes along in whole seconds, by the clock of the rooms.
  return {Value::map({{"server_time", std::int64_t(request.rooms.unixTime())}, {"list", pageOf(request, all)}})};
}
Answer listApplications(const Request& request) { return listNews(request, request.rooms.friends().applications()); }
Answer listRecords(const Request& request) { return listNews(request, request.rooms.friends().records()); }

Answer listBonds(const Request& request) { return {Value::map({{"list", request.rooms.friends().bonds()}})}; }

Answer bind(const Request& request) {
  Friends& friends = request.rooms.friends();
  // Following is a separate wish: it is done first, and the bond is asked for with or without it.
  if (request.num("follow") == 1) friends.follow(request.text("remoteid"));
  friends.ask(request.text("remoteid"), Friends::Bind, request.num("relation"));
  return {};
}

Answer change(const Request& request) {
  // The wanted relation comes as "up_relation" here, while bind reads "relation".
  request.rooms.friends().ask(request.text("remoteid"), Friends::Change, request.num("up_relation"));
  return {};
}

Answer reply(const Request& request, bool agrees) {
  // Only a yes needs a free place, so a no gets through even when the relation is full. The check
  // stands before the answer: a yes that is refused here never reaches Friends::answer.
  if (agrees && !request.rooms.friends().hasRoomFor(request.num("relation"))) return refused(409, "该关系名额已经满啦");
  // Any type other than Change is taken as Bind.
  const auto kind = request.num("type") == Friends::Change ? Friends::Change : Friends::Bind;
  request.rooms.friends().answer(request.text("remoteid"), kind, agrees);
  return {};
}
Answer accept(const Request& request) { return reply(request, true); }
Answer reject(const Request& request) { return reply(request, false); }

// The method is a template argument, so that each use becomes a plain function with a handler's
// signature, which the constexpr table can hold. It fits methods that take one string_view and
// return nothing; what they find out cannot reach the phone.
template <void (Friends::*Act)(std::string_view)>
Answer act(const Request& request) {
  (request.rooms.friends().*Act)(request.text("remoteid"));
  return {};
}

Answer call(const Request& request) {
  request.rooms.friends().call(request.text("remoteid"));
  // The car goes to the person who calls, not to the friend who is called.
  lendCar(request, Friends::CarTime);
  return {};
}

Answer selectWing(const Request& request) {
  request.rooms.friends().wear(request.text("friendKanuid"), request.text("type"));
  return {Value::map(), 0, "翅膀已更换"};
}

constexpr Operation FriendOperations[] = {
    {"v2/wolf/friend/list", listFriends, Operation::Anywhere},
    {"v2/wolf/friend/callList", listAway, Operation::Anywhere},
    {"v2/wolf/friend/applyList", listApplications, Operation::Anywhere},
    {"v2/wolf/friend/recordList", listRecords, Operation::Anywhere},
    {"v2/wolf/friend/myRelation", listBonds, Operation::Anywhere},
    {"v2/wolf/friend/create", bind, Operation::Anywhere},
    {"v2/wolf/friend/update", change, Operation::Anywhere},
    {"v2/wolf/friend/accept", accept, Operation::Anywhere},
    {"v2/wolf/friend/reject", reject, Operation::Anywhere},
    {"v2/wolf/friend/remove", act<&Friends::part>, Operation::Anywhere},
    {"v2/wolf/friend/delete", act<&Friends::remove>, Operation::Anywhere},
    {"v2/wolf/friend/call", call, Operation::Anywhere},
    {"v2/wolf/user/follow", act<&Friends::follow>, Operation::Anywhere},
    {"v3/wolf/friend/selectWing", selectWing, Operation::Anywhere},
};

}  // namespace

// The table has static storage, so the span stays valid for as long as the program runs.
std::span<const Operation> friendOperations() { return FriendOperations; }

}  // namespace kx::service
