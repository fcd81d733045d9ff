/*
 * Reads each file of a folder as a room, sorted by file name, and gives the parameters that open a
 * room's page.
 */
#include "app/room/knownRooms.h"

#include <algorithm>
#include <filesystem>

#include "local_service/core/readData.h"

namespace kx {

// A love hut is entered from the room beside it.
Record KnownRoom::params() const {
  Record params = Value::map({{"roomid", id}});
  if (info.has("parent")) params.set("entry", "loveSmallRoom").set("parentRoomId", info["parent"]);
  return params;
}

std::vector<KnownRoom> knownRooms(const std::string& folder) {
  std::vector<KnownRoom> rooms;
  for (const auto& file : std::filesystem::directory_iterator(folder)) {
    const std::string name = file.path().stem().string();
    const Value room = service::readData(file.path().string());
    // The id ends at the first underscore: "1101_werewolf_6" gives "1101". Without one, find
    // returns npos and the whole name is the id.
    rooms.push_back({name.substr(0, name.find('_')), name, room["info"], !room["people"].empty()});
  }
  std::ranges::sort(rooms, {}, &KnownRoom::file);
  return rooms;
}

}  // namespace kx
