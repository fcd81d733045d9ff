#pragma once
#include "foundation/api/Operation.h"

// The games of an outside maker in a room. "cid" is the room as the game knows it. For rows without a toast the caller
// shows the failure.
namespace kx::room::op {

// Which game: with a login for it, or for the games' centre.
constexpr Operation sudRoomInfo{"/v3/wolf/miniGame/sudRoomInfo", "cid", Toast::None, Needed};
constexpr Operation sudRoomInfoV2{"/v3/wolf/miniGame/sudRoomInfoV2", "cid", Toast::None, Needed};
constexpr Operation getCode{"/v3/wolf/miniGame/getCode", ""};
constexpr Operation getGameList{"/v3/wolf/miniGame/gameList", "cid", Toast::Standard, Needed};
constexpr Operation getKanuidByUid{"/v3/wolf/miniGame/getKanuidByUid", "uid", Toast::Standard, Once};

// ---- The own player
constexpr Operation joinGameCheck{"/v3/wolf/miniGame/joinGameCheck", "cid", Toast::None, Once};
constexpr Operation joinGameSuccess{"/v3/wolf/miniGame/joinGameSuccess", "cid"};
constexpr Operation leaveGame = undoing(joinGameCheck, {"/v3/wolf/miniGame/leaveGame", "cid", Toast::Standard, Once});
constexpr Operation setReadyStatus{"/v3/wolf/miniGame/setReadyStatus", "cid readyStatus", Toast::Standard, Once};

// ---- The room's game
constexpr Operation startGameCheck{"/v3/wolf/miniGame/startGameCheck", "cid", Toast::Standard, Once};
constexpr Operation startGame{"/v3/wolf/miniGame/startGame", "cid gameId", Toast::Standard, Once};
constexpr Operation endGame = undoing(startGame, {"/v3/wolf/miniGame/endGame", "cid gameId", Toast::Standard, Once});

}  // namespace kx::room::op
