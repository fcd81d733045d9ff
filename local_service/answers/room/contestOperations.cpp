/*
 * Starts, cancels and shows contests. Starting and cancelling look up the room that the person is
 * visiting and then refuse or pass on to user_pk; showing reads the room of the request itself.
 */
#include "local_service/answers/operations.h"
#include "local_service/room/Room.h"
#include "local_service/room/userPk.h"
#include "local_service/town/Rooms.h"

// A person's contests with others. Two of the requests name no room.
namespace kx::service {
namespace {

Answer search(const Request& request) {
  Room* room = request.rooms.visitedBy(request.me());
  if (!room || room->people().size() < 2) return refused(404, "房间里没有对手");
  if (user_pk::plays(*room)) return refused(409, "您正在PK中");
  Record kept = request.kept;
  // The callback refers to this call's own variables, so it has to be used before search returns.
  // What it schedules is moved on to the rooms and may run later.
  user_pk::search(*room, request.person, kept.part("contests", Value::map()),
                  [&](double seconds, auto act) { request.rooms.later(*room, seconds, std::move(act)); });
  return {};
}

Answer cancelContest(const Request& request) {
  Room* room = request.rooms.visitedBy(request.me());
  // Without a room there is nothing to cancel, and that counts as success.
  return !room || user_pk::cancel(*room) ? Answer{} : refused(409, "PK已经开始");
}

Answer showContest(const Request& request) { return {user_pk::recordNow(request.room())}; }

constexpr Operation ContestOperations[] = {
    {"union/activity/userPk/cancle", cancelContest, Operation::Anywhere},
    {"union/activity/userPk/start", search, Operation::Anywhere},
    {"union/activity/userPk/webview", showContest},
};

}  // namespace

std::span<const Operation> contestOperations() { return ContestOperations; }

}  // namespace kx::service
