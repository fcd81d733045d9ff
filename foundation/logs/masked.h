#pragma once
#include "platform/values/Value.h"

namespace kx {

// A copy for logs, in which passwords, session ids, signatures and channel keys are hidden at every depth.
Value masked(const Value& record);

}  // namespace kx
