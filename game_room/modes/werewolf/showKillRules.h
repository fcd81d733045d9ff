#pragma once

namespace kx::room {

class RoomContext;
struct KXWolfRoomModeKillDataPool;

// The roles of this game and how it goes, in a sheet from below.
void showKillRules(RoomContext& room, const KXWolfRoomModeKillDataPool& game);

}  // namespace kx::room
