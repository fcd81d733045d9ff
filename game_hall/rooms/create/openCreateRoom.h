#pragma once
#include <string>

#include "platform/values/Value.h"

// Ways to a room of one's own.
namespace kx::hall {

class HallContext;

// The sheet with the games that one may open a room for; nothing before a list has named them.
void openCreateGame(HallContext& hall);

struct NewRoom {
  std::string title, head;  // as the user finds them filled in
  Value mode = "", subMode = "";
  std::string source = "click_room_build";
};
// The sheet in which a new room gets its name and picture.
void openCreateRoom(HallContext& hall, const NewRoom& room);
// The same with what the lists know of the user; nothing before they do.
void openCreateRoom(HallContext& hall);
// For a room of that game, named after the user.
void openCreateRoomFor(HallContext& hall, const Value& mode, const Value& subMode);

}  // namespace kx::hall
