/*
 * Simulates the gift panel and the gift player of a Host. The panel keeps only whether it is open
 * and tells when that changes; the player takes gifts one after another from a queue of JSON texts
 * and fires their starts and ends. Both use the host's loop, bound to the life of the object that
 * fires. makeGiftPanel and makeWolfGiftPanel share one builder and differ only in the newer mark
 * that is reported.
 */
#include <deque>
#include <memory>
#include <string>
#include <utility>

#include "platform/services/HostGiftPanel.h"
#include "platform/services/HostGiftPlayer.h"
#include "platform/simulated/Offer.h"
#include "platform/simulated/SimulatedPlayer.h"
#include "platform/simulated/simulateServices.h"
#include "platform/values/Json.h"

namespace kx {
namespace {

// ---- The shelf. It shows and sends nothing; tests ask for what the page would give it.

constexpr double BoardHeight = 320;

struct SimulatedPanel : HostGiftPanel {
  bool open = false;
  Lifetime life;
};

Value toValue(const HostGiftPanel::Target& target) {
  return Value::map({{"id", target.id},
                     {"room", target.room},
                     {"avatar", target.avatar},
                     {"name", target.name},
                     {"mic", target.mic},
                     {"seats", target.seats},
                     {"extra", target.extra}});
}

std::shared_ptr<HostGiftPanel> makePanel(Host& host, std::int64_t listId, bool white, bool newer) {
  const auto made = std::make_shared<SimulatedPanel>();
  SimulatedPanel& panel = *made;
  const Offer offer(host);
  Offer::report(host, "gifts.make", {Value::map({{"listId", listId}, {"white", white}, {"newer", newer}})});
  // Reports by itself, since the target has to be turned into a Value first.
  panel.show = [&host, &panel](const HostGiftPanel::Target& target) {
    Offer::report(host, "gifts.show", {toValue(target)});
    // Each call is reported, but only a closed panel that opens fires the event: show, show, hide
    // gives one onWillShow and one onWillHide. shown answers true even before the event is heard.
    if (!std::exchange(panel.open, true)) host.loop.post(panel.life, [&panel] { panel.onWillShow.fire(); });
  };
  offer(panel.hide, "gifts.hide", [&host, &panel] {
    if (std::exchange(panel.open, false)) host.loop.post(panel.life, [&panel] { panel.onWillHide.fire(); });
  });
  offer(panel.shown, "gifts.shown", [&panel] { return panel.open; });
  offer(panel.loading, "gifts.loading");
  offer(panel.boardHeight, "gifts.boardHeight", [] { return BoardHeight; });
  offer(panel.setBalance, "gifts.setBalance coins");
  offer(panel.updateSeats, "gifts.updateSeats");
  return made;
}

// ---- The player

class SimulatedGiftPlayer : public HostGiftPlayer {
 public:
  explicit SimulatedGiftPlayer(Host& host) : m_loop(host.loop) {
    const Offer offer(host);
    // The message that a gift belongs to comes back with its start and end.
    offer(play, "gifts.play", [this](const Value& gift) { add(gift.has("extraInfo") ? gift["extraInfo"] : gift); });
    offer(playMulti, "gifts.playMulti", [this](const Value& message) { add(message); });
    offer(clear, "gifts.clear", [this] { skipWaiting(); });
    // Unlike clear, this drops the waiting gifts without telling their start or end. With
    // m_playing false again, a gift added later begins at once.
    offer(destroy, "gifts.destroy", [this] {
      m_waiting.clear();
      m_playing = false;
      m_life.restart();
    });
  }

 private:
  void add(const Value& message) {
    m_waiting.push_back(toJson(message));
    if (!m_playing) next();
  }

  // Takes one gift off the queue and sets a timer for its end; an empty queue only marks the
  // player as idle. With A and B added together, A starts, after one SimulatedPlayer::Length A
  // ends and B starts, and B ends one Length later.
  void next() {
    m_playing = !m_waiting.empty();
    if (!m_playing) return;
    const std::string json = std::move(m_waiting.front());
    m_waiting.pop_front();
    m_loop.post(m_life, [this, json] { onStart.fire(json); });
    m_loop.after(SimulatedPlayer::Length, m_life, [this, json] {
      // Comes before onEnd so that listeners find the state settled: a gift added while the last
      // one ends begins right away. The start of the next gift is only posted, so it is still
      // heard after this end.
      next();
      onEnd.fire(json);
    });
  }

  // Those whose turn has not come are over before anybody sees them.
  void skipWaiting() {
    // The queue is emptied before anything is told. The gift that is playing is not touched and
    // ends by its own timer.
    for (const std::string& json : std::exchange(m_waiting, {})) {
      m_loop.post(m_life, [this, json] { onStart.fire(json); });
      m_loop.post(m_life, [this, json] { onEnd.fire(json); });
    }
  }

  Loop& m_loop;
  std::deque<std::string> m_waiting;
  bool m_playing = false;
  Lifetime m_life;
};

}  // namespace

void simulateGifts(Host& host) {
  host.makeGiftPanel = [&host](HostView&, std::int64_t listId, bool white) {
    return makePanel(host, listId, white, false);
  };
  host.makeWolfGiftPanel = [&host](HostView&, std::int64_t listId, bool white) {
    return makePanel(host, listId, white, true);
  };
  host.makeGiftPlayer = [&host](HostView&, int, double) { return std::make_shared<SimulatedGiftPlayer>(host); };
}

}  // namespace kx
