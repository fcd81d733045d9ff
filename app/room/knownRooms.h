#pragma once
#include <string>
#include <vector>

#include "platform/values/Value.h"

namespace kx {

// A room of the small game service. Its file's name says what it is for: "1101_werewolf_6".
struct KnownRoom {
  std::string id, file;
  Value info;
  bool hasPeople = false;  // without any it waits for a couple from the room beside it

  Record params() const;  // what its page is opened with
};
std::vector<KnownRoom> knownRooms(const std::string& folder);  // in the order of their ids

}  // namespace kx
