#pragma once
#include <string_view>

namespace kx::service {

class Room;
struct Act;

// What somebody does in a step of a script there. Guests of a game can do more than others.
const Act& actOf(const Room& room, std::string_view does);

}  // namespace kx::service
