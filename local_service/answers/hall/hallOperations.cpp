#include <string>

#include "local_service/answers/hall/boards.h"
#include "local_service/answers/operations.h"
#include "local_service/core/wayTo.h"
#include "local_service/room/Room.h"
#include "local_service/town/Friends.h"
#include "local_service/town/RoomGuide.h"
#include "local_service/town/Rooms.h"

// Ways from the hall into a room, and onto its boards.
namespace kx::service {
namespace {

Answer findRoom(const Request& request) {
  constexpr int Unknown = 201;
  if (!request.named) return refused(Unknown, "房间不存在");
  return {Value::map({{"goto", wayTo(request.room().id())}})};
}

// The first room of a newcomer: nobody has been there yet, and he has made nobody a manager.
void clearOut(Room& room) {
  while (!room.people().empty()) room.leave(room.people()[0]["kanuid"].text());
  room.info().set("hot_num", 0).set("fans", 0).set("manager_lists", Value::list());
  room.rules().set("first_heat", 0).remove("settings");
}

// For each game there is a room that waits for its owner.
Answer createRoom(const Request& request) {
  const int mode = request.num("mode");
  Room& room = request.rooms.prepare(*request.rooms.homeFor(mode), mode, request.num("subMode"));
  Record info = room.info(), rules = room.rules(), kept = request.kept;
  if (isNewcomer(request)) clearOut(room);
  rules.remove("unmade");
  info.set("room_name", request.text("name")).set("room_cover", request.text("cover"));
  request.rooms.review(room, [](Room&) {});
  kept.part("newcomer").set("room", 1);
  return {Value::map({{"goto", wayTo(room.id())}})};
}

// In a room of one's own: one that there is, or the answer names none. A newcomer has no room at all.
Answer play(const Request& request) {
  const int mode = request.num("mode");
  const auto leadTo = [](const std::string& way) { return Answer{Value::map({{"gotoUrl", way}})}; };
  Room& home = *request.rooms.homeFor(mode);
  if (home.asksWho("creation")) {
    home.rules().remove("unmade");
    return leadTo(wayToPage("WolfCreateRoomBeforePage"));
  }
  if (isNewcomer(request) || home.rules().has("unmade")) return leadTo("");
  return leadTo(wayTo(request.rooms.prepare(home, mode, request.num("subMode")).id()));
}

Value followsOf(const Request& request) {
  return request.rooms.guide().follows(request.rooms.friends(), isNewcomer(request));
}
Answer listFollows(const Request& request) { return {Value::map({{"list", followsOf(request)}})}; }

// The tab with red dots shows friends and followed rooms, too.
Answer showHall(const Request& request) {
  Record data = request.data();
  if (data.has("red_dot")) data.set("focus", followsOf(request)).part("red_dot").merge(request.rooms.friends().news());
  return {data};
}

// The hall shows one invitation: the first that leads to another room than the last visit.
Answer showNews(const Request& request) {
  Record data = request.data();
  const Value invitations = data["invitations"], left = request.rooms.guide().left();
  for (const Value& each : invitations.items()) {
    if (!data.has("recommend") && !left.has(each["room"].text())) data.set("recommend", each);
  }
  return {data.remove("invitations")};
}

// The people who call for guests. Those that are marked as late have joined them by the second request.
Answer listCallers(const Request& request) {
  Record kept = request.kept, callers = kept.part("callers"), data = request.data(), messages = Value::list();
  const bool isFirst = !callers.has("first");
  const std::string_view look = isFirst ? "first" : "second";
  if (!callers.has(look)) callers.set(look, std::int64_t(request.rooms.unixTime()));
  for (Record& message : data.part("messages").parts()) {
    const Value since = callers[message["isLate"].flag() ? "second" : "first"];
    if (since) messages.add(message.set("timestamp", (since.whole() - message["ago"].whole()) * 1000));
  }
  return {data.set("messages", messages).set("currentTimestamp", int(!isFirst))};
}

// ---- Boards

// The board of rooms for the period that the page asks for.
Answer rankRooms(const Request& request) {
  constexpr int Over = 2;
  const RoomGuide& guide = request.rooms.guide();
  const RoomGuide::Period period = {.type = request.num("type"), .isOver = request.num("flag") == Over};
  Record self = Value::map({{"status", 1}});
  if (request.named) {
    const Value info = request.room().info(), standing = guide.standing(request.room().id(), period);
    self.set("name", info["room_name"]).set("cover", info["room_cover"]).set("value", standing["value"]);
    self.set("rank", standing["rankNum"]).set("distance", standing["diff"]);
  }
  return {Value::map({{"index", 20}, {"remain", 0}, {"lists", guide.board(period)}, {"self", self}})};
}

// Who takes part in a board, or does no longer, has decided for a day.
Answer joinBoard(const Request& request) {
  constexpr int TooEarly = 5000;
  constexpr double Day = 86400;
  const std::string board = request.text("key");
  Record kept = request.kept, chosen = kept.part("privacy"), times = kept.part("privacy_times");
  const double now = request.rooms.unixTime();
  if (times.has(board) && now - times[board].num() < Day) return refused(TooEarly, "24小时内只能切换一次，请明天再来");
  times.set(board, now);
  chosen.set(board, request.num("value"));
  return {Value::map({{"key", board}, {"value", chosen[board]}})};
}

constexpr Operation HallOperations[] = {
    {"v2/wolf/center/create", createRoom, Operation::Anywhere},
    {"v2/wolf/center/doSearch", findRoom, Operation::Anywhere},
    {"v2/wolf/center/extraInfo", showNews, Operation::Anywhere},
    {"v2/wolf/center/hall", showHall, Operation::Anywhere},
    {"v2/wolf/game/play", play, Operation::Anywhere},
    {"v2/wolf/rank/modifyPrivacy", joinBoard, Operation::Anywhere},
    {"v2/wolf/rank/personV2", rankPeople, Operation::Anywhere},
    {"v2/wolf/rank/roomV2", rankRooms, Operation::Anywhere},
    {"v2/wolf/rank/weekStars", weekStars, Operation::Anywhere},
    {"v3/wolf/broadcast/getBroadcastMessageList", listCallers, Operation::Anywhere},
    {"v3/wolf/center/myFocus", listFollows, Operation::Anywhere},
};

}  // namespace

bool isNewcomer(const Request& request) {
  return request.text("source") == "newplayer" && request.kept["newcomer"]["room"].num() != 1;
}

Value peopleFrom(const Request& request) {
  const bool isInside = request.named && request.room().find(request.me());
  return request.rooms.guide().people(isInside ? request.room().id() : "");
}

std::span<const Operation> hallOperations() { return HallOperations; }

}  // namespace kx::service
