#pragma once
#include <string>

#include "foundation/text/ShortNumber.h"
#include "platform/values/Value.h"

// Counts as single parts of the room print them. What is no number is empty; below 10,000 the number stands as it came.
// The form that most places use is `shortNumber`.
namespace kx::room {

std::string shortNum(const Value& count);          // 1.2万, 123万, 999+万
std::string HBZShortNum(const Value& count);       // 1.2万, 999.9万, 1000万, 9999万+
std::string HBZShortNumNoAdd(const Value& count);  // 1.2万, 999.9万, 1000万, 9999万
// Number and unit apart: 1.2 万, 1.0 亿. A text that is no number stays as it is.
ShortNumber ShortHotNum(const Value& count);

}  // namespace kx::room
