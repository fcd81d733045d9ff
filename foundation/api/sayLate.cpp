#include "foundation/api/sayLate.h"

#include <utility>

#include "platform/Host.h"
#include "platform/services/HostNavigator.h"

namespace kx {

ServiceClient::Done sayLate(const Host& host, const LifeSign& page, std::string granted) {
  return [&host, page, granted = std::move(granted)](const ApiReply& reply) {
    if (page.on() || reply.isLost()) return;  // that no answer came is said for all
    if (const std::string& words = reply.ok ? granted : reply.message; !words.empty()) host.navigator.toast(words);
  };
}

}  // namespace kx
