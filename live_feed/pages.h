#pragma once
#include "live_feed/core/LiveSettings.h"

namespace kx {
class Host;
}

namespace kx::live {

// Makes the feed of live streams, in each of its looks, and the list of all followed streamers known to a phone.
void addLiveFeedPages(Host& host, const LiveSettings& settings = {});

}  // namespace kx::live
