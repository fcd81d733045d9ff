#pragma once
#include <optional>
#include <string_view>

#include "local_service/room/Game.h"
#include "local_service/room/Seats.h"
#include "platform/values/Value.h"

namespace kx::service {

// The blind-date show: guests light their lamps for the target on seat 1, who chooses one of them; the host pairs the
// two, and they leave the stage. All of it stands in the seats' records, and each change is told to everybody.
namespace blind_date {

std::shared_ptr<Game> begin(const GamePlace& place);
std::span<const Operation> operations();

enum Lamp : int { Off, On, Burst, PutOut };

void light(Room& room, std::string_view guest, int lamp);
void love(Room& room, std::string_view guest, bool loved);
void court(Room& room, std::string_view guest, bool confesses);
void choose(Room& room, std::string_view guest);  // the target does; only the host sees it yet
void announce(Room& room);
void match(Room& room, std::string_view guest);
void support(Room& room, std::string_view guest, int hearts);
void switchLights(Room& room, int status);
void clearSupport(Room& room);

}  // namespace blind_date
}  // namespace kx::service
