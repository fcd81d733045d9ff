#pragma once
#include <string>

#include "platform/values/Value.h"

namespace kx::service {

// What a room's file needn't say, and how it reads for other people.

void addMissing(Record info, const Value& usual);
Value usualInfo(const Value& info);  // what all rooms say alike
// As if this was somebody else's room, by their ids.
Value handedOver(const Value& file, const std::string& from, const std::string& to);
Value without(const std::string& person, const Value& file);  // as if he wasn't there

}  // namespace kx::service
