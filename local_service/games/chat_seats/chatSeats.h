#pragma once
#include "local_service/room/Game.h"

namespace kx::service::chat_seats {

// Guests who only talk have hearts and a crown too.
std::shared_ptr<Game> begin(const GamePlace& place);

}  // namespace kx::service::chat_seats
