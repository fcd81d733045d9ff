/*
 * Shows pushed banners one after another and brings timed ones back. Each banner passes
 * addBroadcast(), which may remember it for repetition, and then waits in a list ordered by
 * urgency that also holds the one on screen. The end of a banner starts the next, and the timer
 * puts due repeats into the same list.
 */
#include "game_room/notices/KXWolfComponentBroadcastPresenter.h"

#include <algorithm>
#include <limits>
#include <utility>

#include "foundation/events/EventBus.h"
#include "game_room/RoomContext.h"
#include "game_room/bridge/KXWolfBridge.h"
#include "game_room/events/GiftEvents.h"
#include "game_room/notices/KXWolfComponentBroadcastItem.h"
#include "game_room/state/RoomInfo.h"
#include "platform/Host.h"
#include "platform/services/HostSystem.h"

namespace kx::room {
namespace {

constexpr double Tick = 10;
constexpr double ShownFor = 12;  // a banner's own time, added to the pause before it comes again
constexpr int Promotion = 3;

// Some banners are meant for some versions of the app.
bool suits(const RoomContext& room, const Value& extra) {
  const std::string system = room.host().system.isIos() ? "ios_version" : "android_version";
  if (extra[system].text() != "part") return true;
  const double version = room.bridge().getAppVersion();
  // Both bounds belong to the range, and a missing upper one sets no limit.
  return version >= extra[system + "_conf_lo"].num() &&
         version <= extra[system + "_conf_hi"].num(std::numeric_limits<double>::infinity());
}

}  // namespace

KXWolfComponentBroadcastPresenter::KXWolfComponentBroadcastPresenter(RoomContext& room, HostView& layer, Tapped tapped,
                                                                     double top)
    : m_room(room),
      m_layer(layer),
      m_tapped(std::move(tapped)),
      m_top(top),
      m_playing(m_queue.end()),
      m_timer(room.page().loop(), Tick),
      m_toasts(room, layer) {
  room.events().on<ShowBroadCast>(m_life, [this](const ShowBroadCast& push) { addBroadcast(push.broadcast); });
}

// The pointer leads into a vector, so it holds only until a repeat is added or erased.
KXWolfComponentBroadcastPresenter::Repeat* KXWolfComponentBroadcastPresenter::findRepeat(const Value& banner) {
  const auto idOf = [](const Value& each) { return each["extra"]["pmd_id"].num(); };
  const auto found =
      std::ranges::find(m_repeats, idOf(banner), [&](const Repeat& repeat) { return idOf(repeat.banner); });
  return found == m_repeats.end() ? nullptr : &*found;
}

void KXWolfComponentBroadcastPresenter::addBroadcast(const Value& banner) {
  if (const Value extra = banner["extra"]) {
    // A promotion that already repeats gets its new content but keeps its period and the time
    // elapsed, and isn't queued now. Another type with a known id is shown at once, without a
    // second repeat.
    Repeat* earlier = banner["type"].num() == Promotion ? findRepeat(banner) : nullptr;
    if (earlier) return void(earlier->banner = banner);  // its new words come with the next repeat
    if (!suits(m_room, extra)) return;
    repeatLater(banner);
  }
  addToQueue(banner);
}

void KXWolfComponentBroadcastPresenter::repeatLater(const Value& banner) {
  const Value extra = banner["extra"];
  const bool isTimed = !extra["start_time"].text().empty() && !extra["end_time"].text().empty();
  if (!isTimed || m_room.host().unixTime() >= extra["end_time"].num() || findRepeat(banner)) return;
  // Time is counted in whole ticks: an interval of 30 gives a period of 42, which is reached on
  // the fifth tick, at 50.
  m_repeats.push_back({extra["interval"].num() + ShownFor, 0, banner});
  if (!m_timer.running()) m_timer.start([this] { tick(); });
}

// One that is over goes, and the others wait a tick longer.
void KXWolfComponentBroadcastPresenter::tick() {
  for (auto repeat = m_repeats.begin(); repeat != m_repeats.end(); ++repeat) {
    repeat->elapsed += Tick;
    if (repeat->elapsed < repeat->period) continue;
    repeat->elapsed = 0;
    // The end is looked at when a repeat is due, not on each tick. Erasing invalidates the
    // iterator, so the loop can't go on from here.
    if (repeat->banner["extra"]["end_time"].num() < m_room.host().unixTime()) return void(m_repeats.erase(repeat));
    addToQueue(repeat->banner);
  }
}

// Before the first that is less urgent. Those that say nothing of it keep their order.
void KXWolfComponentBroadcastPresenter::addToQueue(const Value& banner) {
  // A smaller number is more urgent. With 1, 3, 3 waiting, a 2 goes before the first 3, and
  // another 3 goes to the end. A banner without a number goes to the end too.
  const auto waits = [urgency = asNumber(banner["prior"])](const Value& other) {
    const Value its = asNumber(other["prior"]);
    return urgency && its && its.num() > urgency.num();
  };
  // Inserting into a list leaves m_playing valid, even when the new banner lands before the one on
  // screen.
  m_queue.insert(std::ranges::find_if(m_queue, waits), banner);
  if (!m_banner) playNext();
}

void KXWolfComponentBroadcastPresenter::playNext() {
  if (m_queue.empty()) return;
  m_playing = m_queue.begin();
  // Erased through m_playing and not from the front, where a more urgent banner may stand by now.
  // m_banner is emptied before playNext() fills it again.
  m_banner = playBroadcast(m_room, *m_layer, {.banner = *m_playing, .top = m_top, .tapped = m_tapped}, m_life, [this] {
    m_banner.reset();
    m_queue.erase(m_playing);
    playNext();
  });
}

}  // namespace kx::room
