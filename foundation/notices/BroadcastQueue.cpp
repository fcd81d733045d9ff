#include "foundation/notices/BroadcastQueue.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <utility>

#include "foundation/notices/BroadcastItem.h"
#include "foundation/page/AppBridge.h"
#include "platform/Host.h"
#include "platform/PageHost.h"
#include "platform/services/HostSystem.h"

namespace kx {
namespace {

constexpr double Tick = 10;
constexpr double ShownFor = 12;  // a banner's own time, added to the pause before it comes again
constexpr int Promotion = 3;
constexpr std::size_t MostWaiting = 10;

}  // namespace

BroadcastQueue::BroadcastQueue(PageHost& page, const Place& place, Tapped tapped)
    : m_page(page),
      m_layer(place.layer),
      m_top(place.top),
      m_tapped(std::move(tapped)),
      m_playing(m_queue.end()),
      m_timer(page.loop(), Tick) {}

// Some banners are meant for some versions of the app.
bool BroadcastQueue::suits(const Value& extra) const {
  const std::string system = m_page.host().system.isIos() ? "ios_version" : "android_version";
  if (extra[system].text() != "part") return true;
  const double version = AppBridge(m_page).getAppVersion();
  return version >= extra[system + "_conf_lo"].num() &&
         version <= extra[system + "_conf_hi"].num(std::numeric_limits<double>::infinity());
}

BroadcastQueue::Repeat* BroadcastQueue::findRepeat(const Value& banner) {
  const auto idOf = [](const Value& each) { return each["extra"]["pmd_id"].num(); };
  const auto found =
      std::ranges::find(m_repeats, idOf(banner), [&](const Repeat& repeat) { return idOf(repeat.banner); });
  return found == m_repeats.end() ? nullptr : &*found;
}

void BroadcastQueue::addBroadcast(const Value& banner) {
  if (const Value extra = banner["extra"]) {
    Repeat* earlier = banner["type"].num() == Promotion ? findRepeat(banner) : nullptr;
    if (earlier) return void(earlier->banner = banner);  // its new words come with the next repeat
    if (!suits(extra)) return;
    repeatLater(banner);
  }
  addToQueue(banner);
}

void BroadcastQueue::repeatLater(const Value& banner) {
  const Value extra = banner["extra"];
  const bool isTimed = !extra["start_time"].text().empty() && !extra["end_time"].text().empty();
  if (!isTimed || m_page.host().unixTime() >= extra["end_time"].num() || findRepeat(banner)) return;
  m_repeats.push_back({extra["interval"].num() + ShownFor, 0, banner});
  if (!m_timer.running()) m_timer.start([this] { tick(); });
}

// One that is over goes, and the others wait a tick longer.
void BroadcastQueue::tick() {
  for (auto repeat = m_repeats.begin(); repeat != m_repeats.end(); ++repeat) {
    repeat->elapsed += Tick;
    if (repeat->elapsed < repeat->period) continue;
    repeat->elapsed = 0;
    if (repeat->banner["extra"]["end_time"].num() < m_page.host().unixTime()) return void(m_repeats.erase(repeat));
    addToQueue(repeat->banner);
  }
}

// Before the first that is less urgent. Those that say nothing of it keep their order.
void BroadcastQueue::addToQueue(const Value& banner) {
  const auto waits = [urgency = banner["prior"].num(NAN)](const Value& other) {
    return other["prior"].num(NAN) > urgency;
  };
  m_queue.insert(std::ranges::find_if(m_queue, waits), banner);
  if (!m_banner) return playNext();
  if (m_queue.size() > MostWaiting + 1) dropOne();
}

// The oldest of the least urgent. Words that somebody has paid for stay, however many wait.
void BroadcastQueue::dropOne() {
  const auto rank = [](const Value& banner) { return banner["prior"].num(std::numeric_limits<double>::infinity()); };
  auto dropped = m_queue.end();
  for (auto each = m_queue.begin(); each != m_queue.end(); ++each) {
    const bool isPaid = !(*each)["texts"];
    if (each == m_playing || isPaid) continue;
    if (dropped == m_queue.end() || rank(*each) > rank(*dropped)) dropped = each;
  }
  if (dropped != m_queue.end()) m_queue.erase(dropped);
}

void BroadcastQueue::playNext() {
  if (m_queue.empty()) return;
  m_playing = m_queue.begin();
  m_banner = playBroadcast(m_page, *m_layer, {*m_playing, m_top, m_tapped}, m_life, [this] {
    m_banner.reset();
    m_queue.erase(m_playing);
    playNext();
  });
}

}  // namespace kx
