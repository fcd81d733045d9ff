#pragma once

namespace kx::room {

class RoomContext;

// Five pictures that explain the auction, the first time that this phone sees one.
void showAuctionGuide(RoomContext& room);
bool isAuctionGuideOpen(const RoomContext& room);

}  // namespace kx::room
