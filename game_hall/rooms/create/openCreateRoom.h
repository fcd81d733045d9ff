#pragma once
#include "foundation/new_room/KXWolfGameCreateRoomView.h"

// Ways to a room of one's own.
namespace kx::hall {

class HallContext;

// The sheet with the games that one may open a room for; nothing before a list has named them.
void openCreateGame(HallContext& hall);

// The sheet in which a new room gets its name and picture.
void openCreateRoom(HallContext& hall, const NewRoom& room);
// The same with what the lists know of the user; nothing before they do.
void openCreateRoom(HallContext& hall);
// For a room of that game, named after the user.
void openCreateRoomFor(HallContext& hall, const Value& mode, const Value& subMode);

}  // namespace kx::hall
