/*
 * Answers what the phone asks about friends by turning the fields of a request into calls on the
 * town's Friends, which holds the state. The table near the end ties each path to its function.
 * Asking for a bond and changing one share ask, which looks for the friend's consent after a
 * delay; accepting and rejecting share reply, which checks the limits before it changes anything.
 * Both tell the person through tellOfBond, and only if he is in a room. A call to a friend, and a
 * login that answers one, lend a car.
 */
#include <algorithm>

#include "local_service/answers/hall/looks.h"
#include "local_service/answers/operations.h"
#include "local_service/core/lists.h"
#include "local_service/room/Bonds.h"
#include "local_service/room/Room.h"
#include "local_service/town/Friends.h"
#include "local_service/town/Rooms.h"

// What the person and his close friends are to each other.
namespace kx::service {
namespace {

Answer listFriends(const Request& request) {
  Friends& friends = request.rooms.friends();
  // Entries in braces are evaluated from left to right, so look() runs before all() here and
  // before news() below. Moving it would change that order.
  Record page = Value::map({{"call", 1},
                            {"last_read_time", friends.look()},
                            {"red_dot", 1750000000},
                            {"avatar", request.person["avatar"]},
                            {"list", askedOf(request, friends.all())}});
  const bool knowsBonds = request.num("guide") == 1;
  if (!knowsBonds) page.set("guide", Value::map({{"guide_img", "friends_guide"}, {"value", 200000}}));
  return {page.merge(friends.news())};
}

Answer listAway(const Request& request) {
  return {Value::map({{"list", askedOf(request, request.rooms.friends().away())}})};
}

Answer listNews(const Request& request, const Value& all) {
  return {Value::map({{"server_time", std::int64_t(request.rooms.unixTime())}, {"list", askedOf(request, all)}})};
}
Answer listApplications(const Request& request) { return listNews(request, request.rooms.friends().applications()); }
Answer listRecords(const Request& request) { return listNews(request, request.rooms.friends().records()); }

Answer listBonds(const Request& request) { return {Value::map({{"list", request.rooms.friends().bonds()}})}; }

void tellOfBond(Room& room, const Value& name, Friends::Request kind) {
  enum : int { ActivityToast = 552, Line = 2, NewFriend = 6, ChangedFriend = 7 };
  const bool isNew = kind == Friends::Bind;
  room.push(Value::map({{"eventid", ActivityToast},
                        {"type", Line},
                        {"text", "你和" + name.text() + (isNew ? "成为亲密好友" : "的关系改好了")},
                        {"funcText", "去看看"},
                        {"funcType", isNew ? NewFriend : ChangedFriend}}));
}

// The friend answers after a while. Who is in a room hears there that he agrees.
Answer ask(const Request& request, Friends::Request kind, int relation) {
  // A little longer than the friend thinks, so that his answer is already there when the room
  // looks for it.
  constexpr double Soon = Friends::ThinksFor + 1;
  Friends& friends = request.rooms.friends();
  const Value whom = request.rooms.person(request.text("remoteid"));
  friends.ask(request.text("remoteid"), kind, relation);
  // Without a room the question is still asked; only the message about the outcome falls away.
  const Room* room = request.rooms.visitedBy(request.me());
  if (!room) return {};
  // This runs when the request is long answered, so it must not capture `request`. `friends` is
  // held by reference and has to outlive the delay.
  request.rooms.later(*room, Soon, [&friends, me = request.me(), whom, kind, relation](Room& there) {
    // Two things may have happened meanwhile: the person has left this room, or the friend has not
    // agreed. The relation tells of the latter, as it equals the one asked for only after consent.
    if (there.find(me) && friends.relationTo(whom["kanuid"].text()) == relation) tellOfBond(there, whom["name"], kind);
  });
  return {};
}

Answer bind(const Request& request) {
  // Following comes first and doesn't depend on how the friend answers.
  if (request.num("follow") == 1) request.rooms.friends().follow(request.text("remoteid"));
  return ask(request, Friends::Bind, request.num("relation"));
}
// The new relation stands in "up_relation" here, while bind reads "relation".
Answer change(const Request& request) { return ask(request, Friends::Change, request.num("up_relation")); }

Answer reply(const Request& request, bool agrees) {
  // Both limits matter only to someone who agrees; a rejection passes them even when no place is
  // left.
  if (agrees && !request.rooms.friends().hasRoomFor(request.num("relation"))) return refused(409, "该关系名额已经满啦");
  const bool asksForHeart = request.num("relation") == Bonds::Lover;
  if (agrees && asksForHeart && request.rooms.bonds().belongsToAnother(request.text("remoteid")))
    return refused(409, "TA已经有恋人啦");
  // Whatever isn't a Change is handled as a Bind, including a "type" with some other number.
  const auto kind = request.num("type") == Friends::Change ? Friends::Change : Friends::Bind;
  request.rooms.friends().answer(request.text("remoteid"), kind, agrees);
  // The pointer is null after a rejection as well as outside of rooms, so one test covers both.
  if (Room* room = agrees ? request.rooms.visitedBy(request.me()) : nullptr)
    tellOfBond(*room, request.rooms.person(request.text("remoteid"))["name"], kind);
  return {};
}
Answer accept(const Request& request) { return reply(request, true); }
Answer reject(const Request& request) { return reply(request, false); }

// Serves operations that need nothing but "remoteid". The method is a template argument, so each
// use is a plain function that fits into the table.
template <void (Friends::*Act)(std::string_view)>
Answer act(const Request& request) {
  (request.rooms.friends().*Act)(request.text("remoteid"));
  return {};
}

Answer call(const Request& request) {
  // The car depends on what call() returns, so a call that Friends turns down lends nothing,
  // though the answer looks the same.
  if (request.rooms.friends().call(request.text("remoteid"))) lendCar(request, Friends::CarTime);
  return {};
}

// A login that answers the call of a friend earns a car, too.
Answer login(const Request& request) {
  // Any other login gets an empty answer and no car.
  if (request.text("source") != "friendcall") return {};
  lendCar(request, Friends::CarTime);
  return {Value::map({{"call_reward", Value::map({{"carTime", Friends::CarTime},
                                                  {"goto_url", "[座驾|url|https://pages.starnight.example/cars]"}})}})};
}

Answer selectWing(const Request& request) {
  request.rooms.friends().wear(request.text("friendKanuid"), request.text("type"));
  return {Value::map(), 0, "翅膀已更换"};
}

// The span given out below points into this table, which therefore has to be static and not a
// local of a function.
constexpr Operation FriendOperations[] = {
    {"v2/wolf/center/login", login, Operation::Anywhere},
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

// `count` is the name of the field that holds the wanted number, not the number itself.
Value askedOf(const Request& request, const Value& all, std::string_view count) {
  return partOf(all, request.num("index"), request.num(count));
}

std::span<const Operation> friendOperations() { return FriendOperations; }

}  // namespace kx::service
