#include "foundation/api/keepCoins.h"

#include "foundation/api/ServiceClient.h"
#include "platform/Host.h"
#include "platform/services/HostUserProfile.h"

namespace kx {

void keepCoins(Host& host, const ApiReply& reply) {
  if (reply.ok) host.user.balance = reply.data["balance"].whole(host.user.balance);
}

}  // namespace kx
