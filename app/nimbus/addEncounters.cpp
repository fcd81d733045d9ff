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

constexpr double WaveAfter = 12, PersonAfter = 40, TryAgainAfter = 3;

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

  void shaken() { m_shaken = m_host.loop.now(); }

 private:
  // Whoever writes would lose his keyboard to what comes, and an open sheet would be covered. Whoever holds the star
  // for meteors feels each of them.
  bool isBusy(PageWindow& feed) const {
    constexpr double BetweenMeteors = 1;
    return feed.typing() || !feed.above(PageWindow::Above::Dialog).children().empty() ||
           m_host.loop.now() - m_shaken < BetweenMeteors;
  }
  void tellLater(double seconds, std::string_view news, const PageHost* feed) {
    m_host.loop.after(seconds, m_stay, [this, news, feed] {
      if (!isMember || m_host.navigator.top() != feed) return;
      isBusy(feed->window()) ? tellLater(TryAgainAfter, news, feed) : m_host.events.post(news);
    });
  }

  Host& m_host;
  double m_shaken = -1;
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
  host.nimbus.vibrate = [encounters, told = host.nimbus.vibrate](int level) {
    if (told) told(level);
    encounters->shaken();
  };
}

}  // namespace kx
