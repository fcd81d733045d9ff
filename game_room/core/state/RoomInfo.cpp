#include "game_room/core/state/RoomInfo.h"

#include <string>
#include <utility>

#include "platform/values/Numbers.h"

namespace kx::room {

Value asNumber(const Value& value) {
  if (!value.isText()) return value.isNumber() ? value : Value();
  const std::string text = value.text();
  if (const auto whole = readWhole(text)) return *whole;
  if (const auto real = readReal(text)) return *real;
  return {};
}

int asInt(const Value& value, int otherwise) {
  const std::int64_t number = value.whole(otherwise);
  return std::in_range<int>(number) ? static_cast<int>(number) : otherwise;
}

}  // namespace kx::room
