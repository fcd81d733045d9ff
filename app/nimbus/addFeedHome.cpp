#include "app/nimbus/addFeedHome.h"

#include <string_view>

#include "app/knownPages.h"
#include "platform/Host.h"
#include "platform/services/HostEventChannel.h"
#include "platform/services/HostNavigator.h"

namespace kx {
namespace {

void goHome(Host& host) {
  for (const std::string_view feed : {"NimbusFeedPage", "NimbusFeedMsgPage"}) {
    if (isPageOpen(host, feed)) return host.navigator.popTo(feed);
  }
  openKnownPage(host, "nimbus");
}

}  // namespace

void addFeedHome(Host& host) {
  constexpr auto Anybody = EventSide(NativeSide | ScriptSide);  // some phones don't say who shall hear it
  host.events.on(
      "NIMBUS_OPEN_HOME_NOTI", host.life(),
      [&host](const Value&) {
        host.loop.post(host.life(), [&host] { goHome(host); });  // a feed that was told to close has gone by then
      },
      Anybody);
}

}  // namespace kx
