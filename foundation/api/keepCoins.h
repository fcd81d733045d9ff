#pragma once

namespace kx {

class Host;
struct ApiReply;

// The coins that are left, as the answer to a purchase says.
void keepCoins(Host& host, const ApiReply& reply);

}  // namespace kx
