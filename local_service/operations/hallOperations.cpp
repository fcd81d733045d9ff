#include "local_service/Room.h"
#include "local_service/Rooms.h"
#include "local_service/operations/Operation.h"
#include "local_service/wayTo.h"

// Ways from the hall into a room, and onto its boards.
namespace kx::service {
namespace {

Answer findRoom(const Request& request) {
  constexpr int Unknown = 201;
  if (!request.named) return refused(Unknown, "房间不存在");
  return {Value::map({{"goto", wayTo(request.room().id())}})};
}

// The person's rooms are there from the start: one for billiards, and one for all else. From now on the games lead
// there too.
Answer createRoom(const Request& request) {
  constexpr int Billiards = 106;
  Room& room = *request.rooms.find(request.num("mode") == Billiards ? "1116" : "1002");
  Record info = room.info(), kept = request.kept, ways = kept.part("new_rooms");
  info.set("room_name", request.text("name")).set("room_cover", request.text("cover"));
  request.rooms.review(room, [](Room&) {});
  kept.part("newcomer").set("room", 1);
  ways.set(room.id(), wayTo(room.id()));
  return {Value::map({{"goto", ways[room.id()]}})};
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

constexpr Operation Operations[] = {{"v2/wolf/rank/modifyPrivacy", joinBoard, Operation::Anywhere},
                                    {"v2/wolf/center/create", createRoom, Operation::Anywhere},
                                    {"v2/wolf/center/doSearch", findRoom, Operation::Anywhere}};

}  // namespace

std::span<const Operation> hallOperations() { return Operations; }

}  // namespace kx::service
