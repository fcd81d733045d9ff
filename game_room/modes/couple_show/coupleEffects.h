#pragma once
#include <functional>
#include <memory>
#include <vector>

#include "game_room/modes/StageEffect.h"
#include "game_room/modes/couple_show/KXWolfRoomModeLCNMDataPool.h"

// The large moments of the show. `over` hears of the end, and may drop the effect.
namespace kx::room {

// Nobody was chosen back.
std::unique_ptr<StageEffect> showCoupleFailed(RoomContext& room, HostView& layer, std::function<void()> over);
// The couples are made known, up to three.
std::unique_ptr<StageEffect> showCouplesFound(RoomContext& room, HostView& layer, const std::vector<Couple>& couples,
                                              std::function<void()> over);
// A game has ended, and what one couple has reached in it.
std::unique_ptr<StageEffect> showCoupleFinish(RoomContext& room, HostView& layer, const Couple& couple,
                                              std::function<void()> over);

}  // namespace kx::room
