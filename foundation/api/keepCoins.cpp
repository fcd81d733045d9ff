/*
 * Spends the price when called and settles it when the answer comes.
 */
#include "foundation/api/keepCoins.h"

#include "platform/Host.h"
#include "platform/services/HostUserProfile.h"

namespace kx {

ServiceClient::Done keepCoins(Host& host, std::int64_t price) {
  return [answered = host.user.balance.spend(price)](const ApiReply& reply) {
    // True for a refusal, not for a lost answer.
    answered(reply.ok ? reply.data["balance"] : Value(), !reply.ok && !reply.isLost());
  };
}

}  // namespace kx
