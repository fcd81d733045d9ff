/*
 * Answers the requests of the couple show and the ranking of sweethearts. Moving on, choosing and
 * listing supporters concern the caller's room, while the ranking is built from the bonds of all
 * couples and may be asked for anywhere.
 */
#include <string>

#include "local_service/games/couple_show/coupleShow.h"
#include "local_service/room/Bonds.h"
#include "local_service/room/Room.h"
#include "local_service/room/presents.h"
#include "local_service/town/Operation.h"
#include "local_service/town/RoomGuide.h"
#include "local_service/town/Rooms.h"

namespace kx::service::couple_show {
namespace {

// The caller names the stage he wants, which must be the next one. At stage 1 only 2 is accepted,
// so a second tap with 2 is refused once stage 2 has begun.
Answer nextStage(const Request& request) {
  const int stage = int(request.room().info()["stage"].whole());
  if (request.num("noticeid") != stage + 1) return refused(409, "当前阶段已变更");
  couple_show::goOn(request.room());
  return {};
}

Answer chooseGuest(const Request& request) {
  if (!request.room().seats().find(request.me())) return refused(403, "您不是游戏嘉宾");
  couple_show::choose(request.room(), request.me(), request.text("like_kanuid"));
  return {};
}

Answer likes(const Request& request) {
  return {Value::map({{"user", request.room().seats().find(request.whom())},
                      {"lists", supportersOf(request.room(), request.whom(), "like_value")},
                      {"remain", 0},
                      {"index", 0}})};
}

// The person's best pair, which leads to the other one; absent while he is nowhere.
Value ownPair(const Request& request, const Value& pairs) {
  // Compares only the right side, because best has already put the person there.
  for (const Value& each : pairs.items()) {
    if (!sameId(each["right"]["kanuid"], request.me())) continue;
    Record pair = each.clone();
    request.rooms.guide().lead(pair.part("left"), true);
    return pair["left"].has("online") ? Value(pair) : Value();
  }
  return {};
}

// The warmest couples of today, or of all times, and the person's own.
Answer best(const Request& request) {
  // Without a rankType the ranking is that of today.
  const bool isOfToday = request.text("rankType") != "global";
  Record list = Value::list();
  for (const Value& pair : request.rooms.bonds().couples().items()) {
    const Value hearts = pair[isOfToday ? "today" : "value"];
    if (hearts.num() <= 0) continue;
    // Changes go into a clone, so swapping the sides leaves the pair in the bonds as it was.
    Record row = pair.clone().set("value", hearts);
    if (sameId(pair["left"]["kanuid"], request.me()))  // he reads of the other one first
      row.set("left", pair["right"].clone()).set("right", pair["left"].clone());
    list.add(row);
  }
  rank(list, "value");
  for (Record& pair : list.parts()) {
    for (const char* side : {"left", "right"}) request.rooms.guide().lead(pair.part(side));
  }
  // After ranking, the first row is the warmest pair, and only today's list rewards it.
  if (isOfToday && !list.empty())
    list.part(0).set("reward", Value::map({{"text", "今天最甜蜜的一对"}, {"resourceSvga", "love_heart"}}));
  return {Value::map({{"list", list}, {"bottom", ownPair(request, list)}})};
}

constexpr Operation Operations[] = {
    {"v2/wolf/couple/likeList", likes},
    {"v2/wolf/couple/notice", nextStage, Operation::Managers},
    {"v2/wolf/couple/select", chooseGuest},
    {"v3/wolf/room/sweetHeartRank", best, Operation::Anywhere},
};

}  // namespace

std::span<const Operation> operations() { return Operations; }

}  // namespace kx::service::couple_show
