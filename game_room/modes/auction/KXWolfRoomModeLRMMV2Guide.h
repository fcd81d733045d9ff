#pragma once
#include "platform/views/HostView.h"

namespace kx::room {

class RoomContext;

// Five pictures that explain the auction, the first time that this phone sees one; else nothing. They go with it.
Owned<HostView> showAuctionGuide(RoomContext& room);
bool isAuctionGuideOpen(const RoomContext& room);

}  // namespace kx::room
