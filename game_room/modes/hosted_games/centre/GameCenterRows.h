#pragma once
#include "foundation/api/Operation.h"

// What the service of hosted games is asked. "cid" is the room's channel there.
namespace kx::room::op {

constexpr Operation gameConfigInfo{"vas/game/common/configInfo", "bizType cid gameId", Toast::Standard};
constexpr Operation gameCode{"vas/miniGame/getCode", "bizType cid", Toast::Standard};
constexpr Operation gameChange{"vas/game/common/change", "bizType cid gameId", Toast::Standard, Once};

// ---- The own player; whoever asks also tells of a failure
constexpr Operation gameJoin{"vas/game/common/join", "bizType cid gameId index", Toast::None, Once};
constexpr Operation gameExit = undoing(gameJoin, {"vas/game/common/exit", "bizType cid gameId", Toast::None, Once});
constexpr Operation gamePlayerReady{"vas/game/common/ready", "bizType cid gameId", Toast::None, Once};
constexpr Operation gamePlayerCancelReady =
    undoing(gamePlayerReady, {"vas/game/common/cancelReady", "bizType cid gameId", Toast::None, Once});
constexpr Operation gamePlayerStart{"vas/game/common/start", "bizType cid gameId", Toast::None, Once};

// ---- Of billiards where the room shows the page itself. Nothing but the given fields is sent.
constexpr Operation billiardsConfigInfo{"vas/game/common/configInfo", "", Toast::Standard,
                                        Bare | AsIs | Traced | Needed};
constexpr Operation billiardsJoin{"vas/game/common/join", "", Toast::Message, Bare | AsIs | Once};

}  // namespace kx::room::op
