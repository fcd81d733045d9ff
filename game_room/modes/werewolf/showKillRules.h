#pragma once

namespace kx::room {

class RoomContext;
struct KillVariant;

// The roles of this game and how it goes, in a sheet from below.
void showKillRules(RoomContext& room, const KillVariant& variant);

}  // namespace kx::room
