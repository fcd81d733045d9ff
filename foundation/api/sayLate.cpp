/*
 * Builds a handler that stays silent while the view lives.
 */
#include "foundation/api/sayLate.h"

#include <string>

#include "platform/Host.h"
#include "platform/services/HostNavigator.h"

namespace kx {

ServiceClient::Done sayLate(const Host& host, const LifeSign& view, std::string_view granted, std::string_view failed) {
  // The texts are copied because the handler runs later; `host` is a reference and must outlive
  // it.
  return [&host, view, granted = std::string(granted), failed = std::string(failed)](const ApiReply& reply) {
    if (view.on()) return;
    const bool isSilent = reply.isLost() || reply.message.empty();
    host.navigator.toast(reply.ok ? granted : isSilent ? failed : reply.message);
  };
}

}  // namespace kx
