#pragma once
#include <functional>
#include <string_view>

#include "platform/values/Value.h"

namespace kx::service {

// Answers and pushes are written down with gaps for what only a request knows: the text "$me.name" becomes that value,
// and the entry "...": "$me" puts the whole record into the map around it. {"$text": ["恭喜", "$who.name"]} puts words
// together, {"$sum": ["$now", -60]} adds numbers, {"$until": 1750000000} is how many seconds are left until then, and
// {"$json": ...} is the JSON text of what it holds, as gotos have it. A map with "$if": "$kept.newcomer.bag" is there
// only while that is 1, one with "$unless" only while it isn't, and in a list of several one is enough; {"$first":
// [...]} takes the first that is there. Filled-in values are not looked at again.
Value fill(const Value& pattern, const Value& known);

// What "me" stands for, asked when somebody names it.
using Known = std::function<Value(std::string_view name)>;
Value fill(const Value& pattern, const Known& known);

}  // namespace kx::service
