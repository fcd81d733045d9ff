#pragma once
#include <vector>

#include "platform/values/Value.h"

namespace kx::hall {

// People and rooms that one follows, or that are recommended, each once. Entries: "type" 1 with "kanuid" or 2 with
// "roomid", "icon", "name", "gameinfo", "gotoStr".
std::vector<Value> withoutRepeats(const Value& entries);

constexpr int VideoMode = 11;  // its rooms carry a badge

}  // namespace kx::hall
