#pragma once
#include <string_view>

#include "platform/values/Value.h"

namespace kx {

class TextStore;

// Small values that the room and the hall keep together, in one map on the phone.
Value getLocalSaveValue(const TextStore& preferences, std::string_view key, Value otherwise = {});
void setLocalSaveValue(TextStore& preferences, std::string_view key, Value value);

}  // namespace kx
