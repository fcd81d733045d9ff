/*
 * Answers what a phone asks when its owner enters, looks at or leaves a room, and hands out the
 * presents that hang on a visit. Each function takes the Request and gives back a value or a
 * refusal, and the table at the end ties paths to functions. askPassword and join share
 * needsPassword, so that what the phone is told and what is checked agree. What lasts lies in two
 * places: the person's own record, request.kept, and the room's info() and rules(). Several
 * functions work by changing these and answer little or nothing.
 */
#include "local_service/answers/hall/bag.h"
#include "local_service/answers/hall/checkIn.h"
#include "local_service/answers/hall/mall.h"
#include "local_service/answers/hall/privileges.h"
#include "local_service/answers/operations.h"
#include "local_service/core/lists.h"
#include "local_service/room/Room.h"
#include "local_service/room/gifts.h"
#include "local_service/room/heat.h"
#include "local_service/town/RoomGuide.h"
#include "local_service/town/Rooms.h"

// The way in and out.
namespace kx::service {
namespace {

// These numbers are part of the answers: join sends WrongPassword itself, while offerOtherMode
// compares ModeUnavailable with the code stored under "refuses".
enum Refusal : int { Full = 403, WrongPassword = 436, ModeUnavailable = 475 };

// Whoever manages a room needs no number, and so comes in also when she has forgotten it. Nor does who is inside, and
// only comes back from the small window.
bool needsPassword(const Request& request) {
  const Room& room = request.room();
  return room.rules().has("password") && !room.managedBy(request.me()) && !room.find(request.me());
}

Answer askPassword(const Request& request) {
  Room& room = request.room();
  const bool asks = room.asksWho("entry");
  // The last two fields are opposites made from one question. If the room asks who enters, they
  // are 1 and 0, otherwise 0 and 1.
  return {Value::map({{"has_password", needsPassword(request) ? 1 : 0},
                      {"mode", room.info()["model_type"]},
                      {"verifySwitch", asks ? 1 : 0},
                      {"hasBindIdCard", asks ? 0 : 1}})};
}

Answer askIdentity(const Request& request) {
  Room* room = request.rooms.visitedBy(request.me());
  // The flag is 0 only for a visitor of a room that asks at the camera. Somebody who is in no room
  // gets 1.
  return {Value::map({{"flag", room && room->asksWho("camera") ? 0 : 1}})};
}

bool isMasked(const Request& request) { return request.kept["status"]["isMask"].num() == 1; }

// Others see it at once.
Answer changeLook(const Request& request) {
  Record kept = request.kept, status = kept.part("status");
  // Only keys that the status already has are taken over, each as a number. Other fields of the
  // request are ignored, so a new setting must first have its key in the status.
  for (const std::string& key : status.keys()) {
    if (request.fields.has(key)) status.set(key, request.num(key));
  }
  // This must follow the loop, because isMasked reads the status that the loop has just written.
  if (Room* room = request.rooms.visitedBy(request.me())) room->wearMask(request.me(), isMasked(request));
  return {status.clone()};
}

Answer join(const Request& request) {
  if (request.room().isHut()) return refused(404, "请从相亲房间进入小屋");
  const Value& rules = request.room().rules();
  // A stored refusal stands before the password and holds for managers too. Its code and text go
  // to the phone as they are, until takeOtherMode removes it.
  if (const Value refusal = rules["refuses"]) {
    return refused(static_cast<int>(refusal["code"].whole()), refusal["text"].text());
  }
  if (needsPassword(request) && request.text("password") != rules["password"].text()) {
    return refused(WrongPassword, "密码错误");
  }
  // The person's own choices, which showEffects keeps under "in_rooms", are laid over the room's
  // info before enter() runs.
  request.room().info().merge(request.kept["in_rooms"]);
  return {request.rooms.enter(request.room(), request.person, isMasked(request))};
}

Answer joinHut(const Request& request) {
  // The counterpart of join: each turns away the rooms that belong to the other. Neither "refuses"
  // nor the password is looked at here.
  if (!request.room().isHut()) return refused(404, "小屋已解散");
  request.room().info().merge(request.kept["in_rooms"]);
  return {request.rooms.enter(request.room(), request.person, isMasked(request))};
}

// ---- What else there is in a room

// The first visit to the room that has the cakes brings one. The newcomers' room promises one, too, which the person
// fetches at his next visit there; the hall reminds him of it while "cake" is 1.
void giveCake(const Request& request) {
  // The numbers are stored with the person, so their values must stay. Somebody who starts in the
  // room with the cakes goes from 0 to 2 with one cake, from 2 to 1 when another is promised, and
  // from 1 to 3 with the second.
  enum Cake : int { NotYet, Promised, HadFirst, HadBoth };
  Record kept = request.kept, newcomer = kept.part("newcomer");
  const Value& rules = request.room().rules();
  const int cake = int(newcomer["cake"].whole());
  if (rules.has("promises_cake") && cake != HadBoth) newcomer.set("cake", int(Promised));
  // The state tested here is the one from before the line above. A promise made in this call to
  // somebody at HadFirst is therefore not redeemed until a later one.
  if (!rules.has("has_cake") || cake == HadFirst || cake == HadBoth) return;
  newcomer.set("cake", int(cake == Promised ? HadBoth : HadFirst));
  putIntoBag(kept, Value::map({{"304", 1}}));
}

// The hall promises a bear for a visit to one of the rooms nearby.
Value giveBear(const Request& request) {
  constexpr int Done = 2;
  Record kept = request.kept, nearby = kept.part("nearby");
  // The mark is read before it is set, so one bear goes into the bag however often the person
  // comes. The answer says Done each time.
  if (nearby["bear"].num() != 1) putIntoBag(kept, Value::map({{"303", 1}}));
  nearby.set("bear", 1);
  return giftRecord("303").copy().set("type", Done).set("clockInEntranceTaskItems", kept["check_in"]["days"].clone());
}

// Besides filling the answer this changes what the person owns, since giveBear and giveCake put
// things into the bag.
Answer showExtras(const Request& request) {
  Record data = request.data(), kept = request.kept;
  Room& room = request.room();
  data.set("rank_data", room.standing()).set("rank_list", topGivers(room)).set("rank_gift", privilegesOf(request));
  data.part("mall").set("red_dot", int(hasReward(kept.part("mall"), request.rooms)));
  if (request.text("source") == "nearby") data.set("entrance_task", giveBear(request));
  giveCake(request);
  return {data};
}

Answer takePresentOfTheDay(const Request& request) {
  checkIn(request);
  return {Value::map({{"result", 1}})};
}

Answer showCard(const Request& request) {
  return {request.data().set("favorite_num", request.room().fans()).set("manager", managersOf(request))};
}

// The most generous people, after whom the room is named for a week.
Value patrons(const Room& room) {
  constexpr int Most = 3;
  Record faces = Value::list();
  for (const Value& giver : partOf(topGivers(room), 0, Most).items()) faces.add(giver["avatar"]);
  return faces;
}

Answer showGrade(const Request& request) {
  Room& room = request.room();
  // The week's figures are merged first, so a field set after them wins where both have the same
  // key.
  return {request.data()
              .merge(room.week())
              .set("favoriteNum", room.fans())
              .set("rankNum", room.standing()["rankNum"])
              .set("dayHot", request.rooms.guide().heat(room.id(), {.type = RoomGuide::Day}))
              .set("lastWeekAvatar", patrons(room))
              .set("manager", managersOf(request))};
}

void keepFollowed(const Request& request, bool followed) {
  Record info = request.room().info();
  info.set("favorite", followed ? 1 : 0);
}

Answer follow(const Request& request) {
  enum Wish : int { Follow = 1, Unfollow = 2 };
  // Whatever is not 1 counts as Unfollow: a status of 0 or 7 is answered with the text "2".
  const int wish = request.num("status") == Follow ? Follow : Unfollow;
  keepFollowed(request, wish == Follow);
  return {Value::map({{"status", std::to_string(wish)}})};
}

// Who leaves may be asked whether he wants to follow the room.
Answer quit(const Request& request) {
  // Only a 1 changes anything. With another value the room stays followed or not, as it was.
  if (request.num("is_favorite") == 1) keepFollowed(request, true);
  request.rooms.leave(request.room(), request.me());
  return {};
}

Answer findFollowed(const Request& request) {
  const std::string room = request.rooms.guide().placeOf(request.text("remoteid"));
  // Somebody who is in no room is no error: the answer is just empty.
  return room.empty() ? Answer{} : Answer{Value::map({{"roomid", room}})};
}

// A mode that is out of order can be changed for another, once.
Answer offerOtherMode(const Request& request) {
  const Value refusal = request.room().rules()["refuses"];
  if (refusal["code"].whole() != ModeUnavailable) return refused(404, "当前模式可用");
  return {Value::map({{"mode", refusal["mode"]}})};
}

Answer takeOtherMode(const Request& request) {
  Record rules = request.room().rules();
  // With the refusal gone, join gets past its second check, and offerOtherMode has nothing more to
  // offer.
  rules.remove("refuses");
  return {};
}

Answer renewKey(const Request& request) {
  Record server = request.room().info().part("server");
  // The new key is stored in the room and the next call starts from it: "k" becomes "k+", then
  // "k++". The signature stays the same.
  server.set("channelkey", server["channelkey"].text() + "+");
  return {Value::map({{"channelkey", server["channelkey"]}, {"user_sign", server["user_sign"]}})};
}

// Functions marked Anywhere do not call request.room() in their own bodies. They use visitedBy(),
// which may give null, or need no room at all.
constexpr Operation RoomOperations[] = {
    {"v2/wolf/cabin/channelkey", renewKey},
    {"v2/wolf/cabin/join", joinHut, Operation::Outside},
    {"v2/wolf/cabin/quit", quit},
    {"v2/wolf/game/retry", takeOtherMode, Operation::Outside},
    {"v2/wolf/game/retryWindow", offerOtherMode, Operation::Outside},
    {"v2/wolf/room/currentInfo", findFollowed, Operation::Anywhere},
    {"v2/wolf/room/clockIn", takePresentOfTheDay, Operation::Anywhere},
    {"v2/wolf/room/extraInfo", showExtras, Operation::Outside},
    {"v2/wolf/room/hasPwd", askPassword, Operation::Outside},
    {"v2/wolf/room/join", join, Operation::Outside},
    {"v2/wolf/room/noticeRoom", follow},
    {"v2/wolf/room/profile", showCard, Operation::Outside},
    {"v2/wolf/room/quit", quit},
    {"v2/wolf/user/channelkey", renewKey},
    {"v2/wolf/user/update", changeLook, Operation::Anywhere},
    {"v2/wolf/vmarry/isIdentify", askIdentity, Operation::Anywhere},
    {"v3/wolf/hierarchy/index", showGrade, Operation::Outside},
};

}  // namespace

std::span<const Operation> roomOperations() { return RoomOperations; }

}  // namespace kx::service
