/*
 * Fills the wolf slots of a host: a text store in memory, a small window that holds a room's
 * engine and socket, and many slots with only a label. The entry function at the end makes one
 * Offer and lends it to the four helpers. Store and window sit in shared pointers that the lambdas
 * copy, so they outlive the setup. Lambdas that read the host hold a reference, so the host must
 * outlive them.
 */
#include <map>
#include <memory>
#include <string>

#include "platform/services/HostImChannel.h"
#include "platform/services/HostMediaEngine.h"
#include "platform/services/HostNavigator.h"
#include "platform/services/HostSystem.h"
#include "platform/services/HostWolfBridge.h"
#include "platform/simulated/Offer.h"
#include "platform/simulated/simulateServices.h"
#include "platform/values/Text.h"

namespace kx {
namespace {

using Text = HostWolfBridge::Text;

void simulateTexts(Host& host, const Offer& offer) {
  // Shared by get and set. `std::less<>` lets `find` compare the key as it comes, without building
  // a string for it.
  const auto texts = std::make_shared<std::map<std::string, std::string, std::less<>>>();
  // A key that was never set gives nullopt, which differs from a key set to an empty text.
  offer(host.wolf.get, "wolf.get key", [texts](Text key) {
    const auto found = texts->find(key);
    return found == texts->end() ? std::nullopt : std::optional(found->second);
  });
  offer(host.wolf.set, "wolf.set key text",
        [texts](Text key, Text text) { texts->insert_or_assign(std::string(key), text); });

  offer(host.wolf.cutText, "wolf.cutText text characters",
        [](Text text, int characters) { return firstCharacters(text, characters); });
  // The counter keeps ids apart while the clock stands still: two calls at one time hash that time
  // followed by 1, then by 2.
  offer(host.wolf.uniqueId, "wolf.uniqueId",
        [&host, made = 0]() mutable { return md5Hex(std::to_string(host.unixTime()) + ' ' + std::to_string(++made)); });
}

void simulatePages(Host& host, const Offer& offer) {
  offer(host.wolf.enterBusiness, "wolf.enterBusiness page");
  offer(host.wolf.exitBusiness, "wolf.exitBusiness page");
}

// What the small window holds on to while its room has no page.
struct FloatWindow {
  HostWolfBridge::Engine engine;
  HostWolfBridge::Socket socket;

  void close() {
    // Empties the window before anything is ended, so that a `close` called from `leave` or
    // `disconnect` finds nothing and ends nothing twice.
    const FloatWindow last = std::exchange(*this, {});
    if (last.engine && last.engine->leave) last.engine->leave();
    if (last.socket) last.socket->disconnect();
  }
};

void simulateFloatWindow(Host& host, const Offer& offer) {
  using Engine = HostWolfBridge::Engine;
  using Socket = HostWolfBridge::Socket;
  const auto window = std::make_shared<FloatWindow>();
  const auto show = [window](Engine engine, Socket socket) {
    // Another engine must leave before its place is taken. The same engine shown again keeps
    // running, so its room is not left.
    if (window->engine != engine) window->close();
    *window = {std::move(engine), std::move(socket)};
  };
  offer(host.wolf.showFloat, "wolf.showFloat",
        [show](Engine engine, const Value&) { show(std::move(engine), nullptr); });
  offer(host.wolf.showFloatV2, "wolf.showFloatV2",
        [show](Engine engine, Socket socket, const Value&) { show(std::move(engine), std::move(socket)); });
  offer(host.wolf.hideFloat, "wolf.hideFloat", [window] { window->close(); });
  // The engine alone decides; a socket without one does not count as a window.
  offer(host.wolf.hasFloat, "wolf.hasFloat", [window] { return window->engine != nullptr; });
  offer(host.wolf.floatPermission, "wolf.floatPermission", [] { return true; });
  offer(host.wolf.showExitFloat, "wolf.showExitFloat");
  offer(host.wolf.hideExitFloat, "wolf.hideExitFloat");
}

void simulateClan(HostWolfBridge::ClanChat& clan, const Offer& offer) {
  offer(clan.send, "wolf.clan.send");
  offer(clan.onMessage, "wolf.clan.onMessage key");
  offer(clan.offMessage, "wolf.clan.offMessage key");
  offer(clan.setShown, "wolf.clan.setShown status");
  offer(clan.onUnread, "wolf.clan.onUnread");
  offer(clan.sources, "wolf.clan.sources", [] { return Value::list(); });
  offer(clan.unread, "wolf.clan.unread");
}

}  // namespace

void simulateWolf(Host& host) {
  const Offer offer(host);
  simulateTexts(host, offer);
  simulatePages(host, offer);
  simulateFloatWindow(host, offer);
  simulateClan(host.wolf.clan, offer);

  HostWolfBridge& wolf = host.wolf;
  offer(wolf.mediaBusy, "wolf.mediaBusy ask");
  offer(wolf.setMediaBusy, "wolf.setMediaBusy busy floating");
  offer(wolf.setInSeat, "wolf.setInSeat seated");
  offer(wolf.keepScreenOn, "wolf.keepScreenOn on");
  offer(wolf.vibrate, "wolf.vibrate kind");
  // Read at each call, so a height changed after the setup is the one returned.
  offer(wolf.homeBarHeight, "wolf.homeBarHeight", [&host] { return host.system.homeBarHeight; });
  offer(wolf.watchApp, "wolf.watchApp on");
  offer(wolf.mediaLog, "wolf.mediaLog");
}

}  // namespace kx
