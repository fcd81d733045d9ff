#pragma once
#include <cstdint>

#include "foundation/api/ServiceClient.h"

namespace kx {

class Host;

// Keeps the user's new balance from the answer to a purchase. Call it when the request is sent, since answers may
// overtake each other. A known `price` is subtracted at once.
ServiceClient::Done keepCoins(Host& host, std::int64_t price = 0);

}  // namespace kx
