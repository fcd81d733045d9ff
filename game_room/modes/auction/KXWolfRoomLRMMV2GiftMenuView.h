#pragma once
#include "platform/views/HostView.h"

namespace kx::room {

class KXRoomLRMMV2GamePresenter;

// The bar above the gift panel with which people bid in one tap; nothing while nobody is sold. It goes with the panel,
// and that with the auction.
Ref<HostView> makeAuctionBar(KXRoomLRMMV2GamePresenter& game);

}  // namespace kx::room
