#pragma once
#include <functional>

#include "platform/views/HostView.h"

namespace kx::room {

class KXRoomLRMMV2GamePresenter;

// The bar above the gift panel with which people bid in one tap; nothing while nobody is sold. It goes with the panel,
// and that with the auction. `paid`: the balance has changed.
Ref<HostView> makeAuctionBar(KXRoomLRMMV2GamePresenter& game, std::function<void()> paid);

}  // namespace kx::room
