#pragma once
#include "platform/values/Value.h"

namespace kx {
class HostView;
}

namespace kx::room {

struct AuctionData;
struct KXRoomLRMMV2PlayerInfo;
class RoomContext;

// Short news for everybody, which goes by itself after three seconds.
void showAuctionBegin(RoomContext& room, const AuctionData& auction, const KXRoomLRMMV2PlayerInfo& seller);
// Who has got whom, as the end of the auction tells it. An end that names nobody shows nothing.
void showAuctionDeal(RoomContext& room, HostView& layer, const Value& push);

}  // namespace kx::room
