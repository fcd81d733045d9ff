/*
 * Declares the functions that fill an alert's cover, each adding one card to the view it is given.
 */
#pragma once
#include "game_room/modes/werewolf/KXWolfRoomModeKillAlertPresenter.h"
#include "game_room/modes/werewolf/KXWolfRoomModeKillDataPool.h"

namespace kx::room {

// What lies on the cover of an alert.
void addRoleCard(HostView& cover, RoleType role);
void addSituationCard(HostView& cover, Situation situation);
// A group that is neither camp makes this the card of the elected sheriff.
void addIdCard(HostView& cover, const RoomContext& room, const KXWolfRoomModeKillDataPool& game, const Value& identity);
// Only the first two seats are shown.
void addDestiny(HostView& cover, const RoomContext& room, const KXWolfRoomModeKillDataPool& game, const Value& fate);
void addResult(HostView& cover, const RoomContext& room, const KXWolfRoomModeKillDataPool& game, const Value& result);

}  // namespace kx::room
