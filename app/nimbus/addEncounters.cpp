#include "app/nimbus/addEncounters.h"

#include <memory>
#include <string>
#include <string_view>

#include "platform/Host.h"
#include "platform/PageHost.h"
#include "platform/services/HostEventChannel.h"
#include "platform/services/HostNavigator.h"
#include "platform/services/HostNimbusBridge.h"
#include "platform/views/PageWindow.h"

namespace kx {
namespace {

constexpr double WaveAfter = 12, PersonAfter = 40;

struct Watch {
  bool isMember = false;  // the feed says whom the app may disturb
  Lifetime stay;          // on the feed that was seen last
};

}  // namespace

void addEncounters(Host& host) {
  const auto watch = std::make_shared<Watch>();
  host.events.on(
      "NIMBUS_IS_SHOW_GRAVITY_NOTI", host.life(), [watch](const Value&) { watch->isMember = true; }, NativeSide);
  host.nimbus.feedAppeared = [&host, watch, told = host.nimbus.feedAppeared] {
    if (told) told();
    watch->stay.restart();
    const PageHost* const feed = host.navigator.top();
    // The list of hot topics is a feed too, but what comes would show itself on the one below, out of sight.
    if (feed && feed->window().scriptUrl().find("NimbusHotListView") != std::string::npos) return;
    const auto tellLater = [&](double seconds, std::string_view news) {
      host.loop.after(seconds, watch->stay, [&host, feed, news, &watch = *watch] {
        if (watch.isMember && host.navigator.top() == feed) host.events.post(news);
      });
    };
    tellLater(WaveAfter, "NIMBUS_SHOW_GRAVITY_NOTI");
    tellLater(PersonAfter, "event_pair_notice");
  };
}

}  // namespace kx
