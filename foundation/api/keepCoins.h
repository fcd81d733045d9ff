#pragma once
#include <cstdint>

#include "foundation/api/ServiceClient.h"

namespace kx {

class Host;

// Keeps the coins that are left, as the answer to a purchase says. Call it when the request goes out, since answers may
// overtake each other; a known price is gone at once.
ServiceClient::Done keepCoins(Host& host, std::int64_t price = 0);

}  // namespace kx
