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

class Encounters {
 public:
  explicit Encounters(Host& host) : m_host(host) {}
  bool isMember = false;  // the feed says whom the app may disturb

  void appeared() {
    m_stay.restart();
    const PageHost* const feed = m_host.navigator.top();
    // The list of hot topics is a feed too, but what comes would show itself on the one below, out of sight.
    if (feed && feed->window().scriptUrl().find("NimbusHotListView") != std::string::npos) return;
    tellLater(WaveAfter, "NIMBUS_SHOW_GRAVITY_NOTI", feed);
    tellLater(PersonAfter, "event_pair_notice", feed);
  }

 private:
  // The feed waits until its reader rests.
  void tellLater(double seconds, std::string_view news, const PageHost* feed) {
    m_host.loop.after(seconds, m_stay, [this, news, feed] {
      if (isMember && m_host.navigator.top() == feed) m_host.events.post(news);
    });
  }

  Host& m_host;
  Lifetime m_stay;  // on the feed that was seen last
};

}  // namespace

void addEncounters(Host& host) {
  const auto encounters = std::make_shared<Encounters>(host);
  host.events.on(
      "NIMBUS_IS_SHOW_GRAVITY_NOTI", host.life(), [encounters](const Value&) { encounters->isMember = true; },
      NativeSide);
  host.nimbus.feedAppeared = [encounters, told = host.nimbus.feedAppeared] {
    if (told) told();
    encounters->appeared();
  };
}

}  // namespace kx
