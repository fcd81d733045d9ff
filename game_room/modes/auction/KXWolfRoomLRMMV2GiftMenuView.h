#pragma once
#include <functional>

#include "platform/views/HostView.h"

namespace kx::room {

class KXWolfRoomModeLRMMV2DataPool;
class RoomContext;

// The bar above the gift panel with which people bid in one tap; nothing while nobody is sold. It lives with the panel,
// also when the auction has gone. `answered`: the gift service has answered, and coins may have been spent.
Ref<HostView> makeAuctionBar(RoomContext& room, KXWolfRoomModeLRMMV2DataPool& pool, std::function<void()> answered);

}  // namespace kx::room
