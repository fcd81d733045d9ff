#pragma once
#include <cstdint>
#include <optional>
#include <string>

#include "game_room/modes/SeatPool.h"
#include "platform/values/Ids.h"

namespace kx::room {

// How the hut's guests stand in it; the server's own values.
enum HutPresence : int { Here = 1, Expected = 3, Gone = 4 };

// One of the couple. The hut's records name microphone and camera in their own way.
struct HutGuest : KXWolfRoomUserModel {
  void update(const Value& record) override;
};

// Two seats, in the order of the server's list. The heart belongs to the couple, not to one of them.
struct KXWolfRoomModeLMXWDataPool : SeatPool<HutGuest> {
  static constexpr int Seats = 2;

  std::int64_t value = 0, threshold = 0;
  std::optional<std::int64_t> stay;  // seconds since the hut has opened, as last told

  KXWolfRoomModeLMXWDataPool() : SeatPool(Seats) {}
  void setupGameData(const Value& players, const Value& seconds);  // without a list the same people go on sitting
  bool setPresence(const UserId& kanuid, HutPresence presence);    // false: he has no seat
};

int heartLevel(std::int64_t value, std::int64_t threshold);  // 0 empty, 1 to 8, 9 full
std::string stayText(std::optional<std::int64_t> seconds);   // 100 minutes are "100:00"

}  // namespace kx::room
