/*
 * Turns what people do in a room into lines and pushes for everybody there: dice, expressions,
 * flying words, sounds, gestures and claws. The claws keep state with the person: giveClaws lowers
 * the count and notes the host, and endClaws uses that note for one closing line and removes it.
 */
#include "local_service/answers/operations.h"
#include "local_service/room/Room.h"
#include "local_service/town/Rooms.h"
#include "platform/values/Json.h"

// What people say with more than words, and what they give their host.
namespace kx::service {
namespace {

enum LineType : int { Flies = 1, Dice = 4, Expression = 7 };

Answer throwDice(const Request& request) {
  // The face comes from the clock and changes seven times a second: at 100.5 the product is cut to
  // 703, which leaves 1, so the face is 2.
  const int face = 1 + int(std::int64_t(request.rooms.unixTime() * 7) % 6);
  request.room().say(
      request.person,
      Value::map({{"text", ""}, {"type", Dice}, {"extra", Value::map({{"tool_type", 1}, {"dice_num", face}})}}));
  return {};
}

// The panel's own entry comes back with its pictures; a dice has fallen.
Answer sendExpression(const Request& request) {
  constexpr int DiceTool = 1;
  if (request.num("toolType") == DiceTool) return throwDice(request);
  // An ext that holds no map counts as an empty one. The tool_type is set last, so the request's
  // own field wins over one inside ext.
  const Value tool = parseJson(request.text("ext"));
  request.room().say(
      request.person,
      Value::map({{"text", ""},
                  {"type", Expression},
                  {"extra", (tool.isMap() ? tool.copy() : Value::map()).set("tool_type", request.num("toolType"))}}));
  return {};
}

// The audience of a werewolf game writes so.
Answer sendBarrage(const Request& request) {
  if (request.text("text").empty()) return refused(400, "说点什么吧");
  letFly(request, request.fields["text"]);
  return {};
}

// Everybody in the room hears the sound.
Answer playSound(const Request& request) {
  constexpr int Sound = 515;
  request.room().push(Value::map({{"eventid", Sound}, {"soundid", request.fields["soundid"]}}));
  return {};
}

// A guest of honour at an auction does something on his seat.
Answer gesture(const Request& request) {
  constexpr int Gesture = 523;
  request.room().push(
      Value::map({{"eventid", Gesture}, {"seatid", request.num("seatid")}, {"actionid", request.num("id")}}));
  return {};
}

// ---- Claws

constexpr int FirstClaws = 66;

// Whoever has no count yet starts with 66. The time is in milliseconds.
Record clawsOf(const Request& request) {
  return Value::map({{"claw_num", request.person["claws"].whole(FirstClaws)},
                     {"time_stamp", std::int64_t(request.rooms.unixTime() * 1000)}});
}

Answer showClaws(const Request& request) {
  return {clawsOf(request)
              .set("host", request.room().info()["host_info"])
              .set("level_show", 1)
              .set("host_goto", "[主持等级|url|https://pages.starnight.example/host_level]")};
}

Answer giveClaws(const Request& request) {
  constexpr int ClawFlies = 597;
  // All checks come before the first change. A num of 0 or less is refused too, since a negative
  // one would raise the count: 66 less -3 is 69.
  const std::int64_t left = request.person["claws"].whole(FirstClaws) - request.num("num");
  if (sameId(request.fields["host_id"], request.me())) return refused(409, "不能送给自己哦");
  if (left < 0 || request.num("num") <= 0) return refused(409, "小爪子不够了");
  if (!request.room().find(request.text("host_id"))) return refused(404, "对方已离开房间");
  Record person = request.person;
  person.set("claws", left).set("claws_for", request.text("host_id"));
  request.room().push(Value::map({{"eventid", ClawFlies}, {"kanuid", request.text("host_id")}}));
  // Read after the change, so the answer has the new count.
  return {clawsOf(request)};
}

// A run has ended, and the room reads of it if any claw has come.
Answer endClaws(const Request& request) {
  constexpr int SystemLine = 503;
  const Value giver = request.room().find(request.me()), host = request.room().find(request.text("host_id"));
  Record person = request.person;
  // Read before the note is removed. The note goes even if the host has left or is another one, so
  // a repeated request writes no second line.
  const bool hasGiven = sameId(person["claws_for"], request.fields["host_id"]);
  person.remove("claws_for");
  if (!host || !hasGiven) return {};
  request.room().push(Value::map(
      {{"eventid", SystemLine}, {"text", giver["name"].text() + " 送给 " + host["name"].text() + " 一串小爪子"}}));
  return {};
}

// None of these is marked Anywhere, as each handler works on request.room().
constexpr Operation ChatOperations[] = {
    {"union/tool/sendInteractiveTool", sendExpression},
    {"v2/wolf/game/sendBarrage", sendBarrage},
    {"v2/wolf/host/getClawInfo", showClaws},
    {"v2/wolf/host/giveClawV2", giveClaws},
    {"v2/wolf/host/sendClawRepeatMsg", endClaws},
    {"v2/wolf/room/sendDice", throwDice},
    {"v2/wolf/room/setSound", playSound},
    {"v2/wolf/user/vipAction", gesture},
};

}  // namespace

std::span<const Operation> chatOperations() { return ChatOperations; }

// The line is said in the room and then also handed to the rooms as heard there. It stands outside
// the unnamed namespace because other sources call it too.
void letFly(const Request& request, const Value& words) {
  const Value line = Value::map({{"text", words}, {"type", Flies}});
  request.room().say(request.person, line);
  request.rooms.heard(request.room(), line);
}

}  // namespace kx::service
