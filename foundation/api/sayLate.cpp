#include "foundation/api/sayLate.h"

#include <utility>

#include "foundation/page/leadOn.h"
#include "platform/Host.h"
#include "platform/services/HostNavigator.h"

namespace kx {

ServiceClient::Done sayLate(const Host& host, const LifeSign& page, std::string granted, std::string failed) {
  return [&host, page, hasGoneOn = watchForPages(host.navigator), granted = std::move(granted),
          failed = std::move(failed)](const ApiReply& reply) {
    if (page.on() && !hasGoneOn()) return;
    const bool isSilent = reply.isLost() || reply.message.empty();
    if (const std::string& words = reply.ok ? granted : isSilent ? failed : reply.message; !words.empty())
      host.navigator.toast(words);
  };
}

}  // namespace kx
