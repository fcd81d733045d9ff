#pragma once
#include <vector>

#include "platform/values/Value.h"

namespace kx::service {

Record listOf(const std::vector<int>& numbers);
Record joined(const Value& first, const Value& second);  // both lists, one behind the other
Record partOf(const Value& list, int from, int count);   // so many from there on, as far as the list goes

}  // namespace kx::service
