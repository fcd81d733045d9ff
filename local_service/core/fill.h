#pragma once
#include <functional>
#include <string_view>

#include "platform/values/Value.h"

namespace kx::service {

// Data of answers and scripts has gaps for what is known only when they are used:
//   "$me.name"                               the value of that name
//   {"...": "$me", "age": 20}                the whole record, and more
//   {"$text": ["恭喜", "$who.name"]}         one text
//   {"$json": {...}}                         the JSON text of it, as gotos have it
//   {"$until": 1750000000}                   how many seconds are left until then
//   {"$if": "$kept.newcomer.bag", ...}       a map that is there only while the value is 1, or one of a list of values
//   {"$unless": "$kept.newcomer.bag", ...}   a map that is there only while the value isn't 1
Value fill(const Value& pattern, const Value& known);

// Gives the value of a name such as "me". It is asked only for names that the pattern has.
using Known = std::function<Value(std::string_view name)>;
Value fill(const Value& pattern, const Known& known);

}  // namespace kx::service
