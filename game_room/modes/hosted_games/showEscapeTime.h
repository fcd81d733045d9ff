#pragma once
#include <string>

namespace kx::room {

class RoomContext;

// Why somebody may not join yet: he has left a running game. Counts down by the phone's date and closes at the end; a
// penalty of 0 or less stays until it is closed.
void showEscapeTime(RoomContext& room, int seconds);

// The fixed words with the time behind them, which only a negative time lacks.
std::string escapeText(int secondsLeft);

}  // namespace kx::room
