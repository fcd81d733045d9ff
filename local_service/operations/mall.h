#pragma once
#include <span>

#include "platform/values/Value.h"

namespace kx::service {

struct Operation;

std::span<const Operation> mallOperations();
// The mall gets new stock, as the phone is told in a push.
void restock(Record mall, const Value& news);

}  // namespace kx::service
