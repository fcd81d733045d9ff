#include "app/nimbus/addFeedHome.h"

#include <algorithm>
#include <memory>
#include <string_view>

#include "app/knownPages.h"
#include "platform/Host.h"
#include "platform/PageHost.h"
#include "platform/services/HostEventChannel.h"
#include "platform/services/HostNavigator.h"
#include "platform/services/HostNimbusBridge.h"
#include "platform/services/HostWolfBridge.h"
#include "platform/views/PageWindow.h"

namespace kx {
namespace {

constexpr std::string_view Feeds[] = {"NimbusFeedPage", "NimbusFeedMsgPage"};

void goHome(Host& host) {
  for (const std::string_view feed : Feeds) {
    if (isPageOpen(host, feed)) return host.navigator.popTo(feed);
  }
  openKnownPage(host, "nimbus");
}

// A feed leaves the back key to the app, which usually shows it in a tab of its own. Here it lies on other pages.
void letGoBack(PageHost& page) {
  PageWindow& window = page.window();
  const auto isThis = [&window](std::string_view feed) { return window.scriptUrl().find(feed) != std::string::npos; };
  if (std::ranges::any_of(Feeds, isThis)) window.onBackKey(page.life(), [&page] { page.close(); });
}

// Whoever enters a room listens to those who speak there, and no longer to a post. None begins by itself there, over
// the room in the small window, or during a call.
void silencePostsInRooms(Host& host) {
  const auto isInRoom = std::make_shared<bool>();
  host.wolf.setMediaBusy = [&host, isInRoom, tell = host.wolf.setMediaBusy](bool busy, bool isFloating) {
    *isInRoom = busy;
    if (busy && host.nimbus.quitPlay) host.nimbus.quitPlay();
    if (busy) host.events.post("NIMBUS_BUSINESS_FEED_NEARBY_CLOSE_NOTI", eventMessage());
    if (tell) tell(busy, isFloating);
  };
  host.nimbus.businessConflict = [&wolf = host.wolf, isInRoom] {
    return *isInRoom || (wolf.hasFloat && wolf.hasFloat()) || (wolf.mediaBusy && wolf.mediaBusy(false));
  };
}

}  // namespace

void addFeedHome(Host& host) {
  silencePostsInRooms(host);
  constexpr auto Anybody = EventSide(NativeSide | ScriptSide);  // some phones don't say who shall hear it
  host.events.on(
      "NIMBUS_OPEN_HOME_NOTI", host.life(),
      [&host](const Value&) {
        host.loop.post(host.life(), [&host] { goHome(host); });  // a feed that was told to close has gone by then
      },
      Anybody);
  host.nimbus.feedCreated = [&host, told = host.nimbus.feedCreated] {
    if (told) told();
    letGoBack(*host.navigator.top());
  };
}

}  // namespace kx
