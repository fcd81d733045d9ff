/*
 * Keeps one record per couple in the room's rules, raises its two best sums of hearts and hands it
 * to the room's onCouple, if that is set.
 */
#include "local_service/room/sweethearts.h"

#include <algorithm>
#include <string>
#include <utility>

#include "local_service/room/Room.h"

namespace kx::service {

void enrolCouple(Room& room, const Value& left, const Value& right) {
  if (left["maskState"].num() == 1 || right["maskState"].num() == 1) return;
  // Sorted, so that "7" with "3" and "3" with "7" share the record "3 7".
  const auto [first, second] = std::minmax({left["kanuid"].text(), right["kanuid"].text()});
  Record pair = room.rules().part("sweethearts", Value::map()).part(first + " " + second, Value::map());
  const std::int64_t hearts = left["like_value"].whole() + right["like_value"].whole();
  // A later 30 leaves a kept 50 alone.
  for (const char* const most : {"value", "today"}) pair.set(most, std::max(pair[most].whole(), hearts));
  pair.set("text", pair["text"].text("刚刚牵手"));
  for (const auto& [side, guest] : {std::pair{"left", left}, {"right", right}})
    pair.set(side, Value::map({{"kanuid", guest["kanuid"]}, {"name", guest["name"]}, {"avatar", guest["avatar"]}}));
  if (room.onCouple) room.onCouple(pair);
}

}  // namespace kx::service
