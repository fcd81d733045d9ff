#pragma once
#include <vector>

#include "platform/values/Value.h"

namespace kx::service {

Record listOf(const std::vector<int>& numbers);
Record joined(const Value& first, const Value& second);  // the second list behind the first
Record partOf(const Value& list, int from, int count);   // at most `count` items, the first of them at `from`

}  // namespace kx::service
