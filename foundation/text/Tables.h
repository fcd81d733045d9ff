#pragma once
#include <string>

#include "platform/values/Value.h"

namespace kx {

// A reply as pages keep it: a deep copy in which the key "goto" is "gotoStr" at every depth. Anything but a map or a
// list gives an empty map.
Record toTable(const Value& reply);

// A record as it leaves a page: a deep copy in which lists are maps keyed "1", "2"...
Record toMap(const Value& table);

// A record as people read it in logs: an entry a line, positions counted from 1.
std::string tableText(const Value& table);

}  // namespace kx
