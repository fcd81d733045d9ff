#pragma once
#include <string>

#include "game_hall/rooms/RowCell.h"

// Leads the user into a room of some kind, which the server finds.
namespace kx::hall {

// A game, by its entrance: "mode", "subMode", "name".
void findGameRoom(const ListPlace& place, const Value& entrance);
// An entrance with a "keyName" of its own.
void findRoomByKey(const ListPlace& place, const Value& entrance);

}  // namespace kx::hall
