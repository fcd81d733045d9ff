#include "local_service/Operation.h"
#include "local_service/hall/RoomGuide.h"
#include "local_service/hall/boards.h"
#include "local_service/hall/wayTo.h"
#include "local_service/room/Room.h"
#include "local_service/room/Rooms.h"

// Ways from the hall into a room, and onto its boards.
namespace kx::service {
namespace {

Answer findRoom(const Request& request) {
  constexpr int Unknown = 201;
  if (!request.named) return refused(Unknown, "房间不存在");
  return {Value::map({{"goto", wayTo(request.room().id())}})};
}

// For each game there is a room that waits for its owner.
Answer createRoom(const Request& request) {
  const int mode = request.num("mode");
  Room& room = request.rooms.prepare(*request.rooms.homeFor(mode), mode, request.num("subMode"));
  Record info = room.info(), rules = room.rules(), kept = request.kept;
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

constexpr Operation HallOperations[] = {{"v2/wolf/rank/modifyPrivacy", joinBoard, Operation::Anywhere},
                                        {"v2/wolf/rank/weekStars", weekStars, Operation::Anywhere},
                                        {"v2/wolf/center/create", createRoom, Operation::Anywhere},
                                        {"v2/wolf/game/play", play, Operation::Anywhere},
                                        {"v2/wolf/center/doSearch", findRoom, Operation::Anywhere}};

}  // namespace

bool isNewcomer(const Request& request) {
  return request.text("source") == "newplayer" && request.kept["newcomer"]["room"].num() != 1;
}

std::span<const Operation> hallOperations() { return HallOperations; }

}  // namespace kx::service
