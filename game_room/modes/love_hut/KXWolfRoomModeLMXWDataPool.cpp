/*
 * Turns the server's records into the state of two seats, a shared heart and an opening time, and
 * works out the heart's level and the clock's text.
 */
#include "game_room/modes/love_hut/KXWolfRoomModeLMXWDataPool.h"

#include <algorithm>

#include "game_room/core/state/RoomInfo.h"

namespace kx::room {

void HutGuest::update(const Value& record) {
  KXWolfRoomUserModel::update(record);
  mic_status = asInt(record["voice_state"], OpenSound);
  video_status = asInt(record["video_state"], CloseVideo);
}

void KXWolfRoomModeLMXWDataPool::setupGameData(const Value& players, const Value& seconds) {
  // Set before the list is checked, so a message without players still renews the time, or clears
  // it if it brings none.
  stay = seconds ? std::optional(seconds.whole()) : std::nullopt;
  if (!players.isList()) return;
  for (int i = 0; i < Seats; ++i) seats[std::size_t(i)]->update(players[i]);
  value = players[0]["intimate_value"].whole();
  threshold = players[0]["intimate_threshold"].whole();
}

bool KXWolfRoomModeLMXWDataPool::setPresence(const UserId& kanuid, HutPresence presence) {
  HutGuest* guest = getItemByKanuId(kanuid);
  if (guest) guest->user_status = presence;
  return guest;
}

// 50 of 100 gives 4 + 1 = 5, and 99 of 100 gives 7 + 1 = 8. The two early returns leave only
// thresholds above 0 for the division; 0 of 0 is empty, not full.
int heartLevel(std::int64_t value, std::int64_t threshold) {
  constexpr int Levels = 8, Full = Levels + 1;
  if (value <= 0) return 0;
  if (threshold <= value) return Full;
  return int(double(value) / double(threshold) * Levels) + 1;
}

std::string stayText(std::optional<std::int64_t> seconds) {
  const auto part = [](std::int64_t number) { return (number < 10 ? "0" : "") + std::to_string(number); };
  const std::int64_t all = std::max<std::int64_t>(seconds.value_or(0), 0);
  return part(all / 60) + ":" + part(all % 60);
}

}  // namespace kx::room
