/*
 * Answers the requests under v2/wolf/dating by handing them to the blind_date functions. The table
 * ties each path to a handler and marks those of the host's side with Managers. Handlers take
 * room, caller and arguments from the Request, refuse what doesn't fit the state and otherwise
 * leave the change to the game.
 */
#include "local_service/games/blind_date/blindDate.h"
#include "local_service/room/Room.h"
#include "local_service/room/presents.h"
#include "local_service/town/Huts.h"
#include "local_service/town/Operation.h"
#include "local_service/town/Rooms.h"

namespace kx::service::blind_date {
namespace {

// A missing all_light_status counts as 1, so only an explicit 0 refuses.
Answer toggleLight(const Request& request) {
  if (request.room().info()["all_light_status"].whole(1) == 0) return refused(409, "灯已暂停");
  blind_date::light(request.room(), request.me(), request.num("action") ? blind_date::On : blind_date::Off);
  return {};
}

// Somebody without a seat has no position 1 and is refused too.
Answer confirm(const Request& request) {
  const Value seat = request.room().seats().find(request.me());
  if (seat["position"].whole() != 1) return refused(403, "您不是游戏对象");
  blind_date::choose(request.room(), request.text("kanuid"));
  return {};
}

Answer supporters(const Request& request) {
  return {Value::map({{"user", request.room().seats().find(request.whom())},
                      {"lists", supportersOf(request.room(), request.whom(), "support")}})};
}

// The whole list goes out at once, hence remain is 0.
Answer huts(const Request& request) {
  return {Value::map(
      {{"lists", request.rooms.huts().listed(request.room())}, {"index", request.num("index")}, {"remain", 0}})};
}

// The void functions are joined to an empty Answer by the comma operator. Selecting is accepted
// without changing anything.
constexpr Operation Operations[] = {
    {"v2/wolf/dating/announce",
     [](const Request& request) -> Answer { return blind_date::announce(request.room()), Answer{}; },
     Operation::Managers},
    {"v2/wolf/dating/closeList", huts},
    {"v2/wolf/dating/confirm", confirm},
    {"v2/wolf/dating/court",
     [](const Request& request) -> Answer {
       // Status 1 confesses, and other values take it back.
       return blind_date::court(request.room(), request.text("guestid"), request.num("status") == 1), Answer{};
     },
     Operation::Managers},
    {"v2/wolf/dating/lightControl",
     [](const Request& request) -> Answer {
       return blind_date::switchLights(request.room(), request.num("status")), Answer{};
     },
     Operation::Managers},
    {"v2/wolf/dating/lightToggle", toggleLight},
    {"v2/wolf/dating/match",
     [](const Request& request) -> Answer {
       return blind_date::match(request.room(), request.text("guestid")), Answer{};
     },
     Operation::Managers},
    {"v2/wolf/dating/select", [](const Request&) -> Answer { return {}; }},
    {"v2/wolf/dating/supportClear",
     [](const Request& request) -> Answer { return blind_date::clearSupport(request.room()), Answer{}; },
     Operation::Managers},
    {"v2/wolf/dating/supporter", supporters},
};

}  // namespace

std::span<const Operation> operations() { return Operations; }

}  // namespace kx::service::blind_date
