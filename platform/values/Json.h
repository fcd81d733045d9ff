#pragma once
#include <string>
#include <string_view>

#include "platform/values/Value.h"

namespace kx {

// null is absent (in a list it keeps its place), of a repeated key the last counts, whole numbers stay exact. Anything
// but one whole JSON text, and anything nested deeper than 200, gives an absent value.
Record parseJson(std::string_view json);

// Compact, keys in their order, UTF-8 as it is; only quotation mark, backslash and control characters are
// escaped. Absent entries and objects are left out of maps and are null in lists; not-a-number becomes null.
std::string toJson(const Value& value);

}  // namespace kx
