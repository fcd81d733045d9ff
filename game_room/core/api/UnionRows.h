#pragma once
#include "foundation/api/Operation.h"

// The union service: features that the game shares with the rest of the app.
namespace kx::room::op {

constexpr Operation chuoyichuo{
    "/union/poke/sendMsg", "targetKanuid source=WOLF roomId=$room", Toast::Message, Unmarked, "", Service::Union};
constexpr Operation dynamicConfig{
    "/union/dynamic/getConfig", "keys source=WOLF", Toast::None, Unmarked | Needed, "", Service::Union};
constexpr Operation sendInteractiveTool{"/union/tool/sendInteractiveTool",
                                        "roomId=$room toolType source=WOLF ext",
                                        Toast::EmFirst,
                                        Unmarked,
                                        "",
                                        Service::Union};

// ---- The contest of two users, which the game's own client asks for
constexpr Operation startUserPk{"/union/activity/userPk/start", "source=WOLF", Toast::None, Once, "", Service::Union};
constexpr Operation cancelUserPk =
    undoing(startUserPk, {"/union/activity/userPk/cancle", "source=WOLF", Toast::None, Once, "", Service::Union});
constexpr Operation userPkState{
    "/union/activity/userPk/webview", "roomId=$room source=WOLF pkId", Toast::None, Needed, "", Service::Union};

}  // namespace kx::room::op
