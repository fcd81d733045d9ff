/*
 * Shows gifts to several seats run by run. The first gift of a run flies to its seats, and after a
 * wait a timer counts the gifts of that run one by one on the badges. Then comes a pause before
 * the next run begins. m_waits is true during the flight and the pause, and m_pause holds the one
 * call that ends either, so restarting it cancels that call. A run in m_runs has at least one item
 * between calls.
 */
#include "game_room/parts/gifts/KXWolfRoomAllMicGiftEffectPresenter.h"

#include <algorithm>
#include <optional>
#include <utility>

#include "foundation/events/EventBus.h"
#include "foundation/page/ScreenMetrics.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/events/GiftEvents.h"
#include "game_room/core/state/seatList.h"
#include "platform/views/HostImageView.h"

namespace kx::room {
namespace {

// Counting must start later than the flight ends, 1.5 against 1 second, so that the badge is there
// before its number changes.
constexpr double CountEvery = 0.3, FlightTime = 1, UntilCounting = 1.5, BetweenRuns = 3;
constexpr std::size_t MostRuns = 50, RunsKept = 35;
constexpr double Large = 114, Small = 38, AboveFoot = 187;

// How often one receiver has got the gift in this run; nothing for everybody else.
std::optional<int> sentTo(const AddMicGiftEffectQueue& item, const UserId& kanuid) {
  const auto sent = std::ranges::find(item.receivers, kanuid, &AddMicGiftEffectQueue::Receiver::kanuid);
  return sent == item.receivers.end() ? std::nullopt : std::optional(sent->count);
}

}  // namespace

KXWolfRoomAllMicGiftEffectPresenter::KXWolfRoomAllMicGiftEffectPresenter(RoomContext& room, HostView& layer,
                                                                         MicGiftSeats seats)
    : m_room(room),
      m_seats(std::move(seats)),
      m_sky(layer.add<HostView>().fill().touchable(false)),
      m_counter(room.page().loop(), CountEvery) {
  room.events().on<AddMicGiftEffectQueue>(m_life, [this](const AddMicGiftEffectQueue& gift) { addItem(gift); });
}

// ---- The queue

void KXWolfRoomAllMicGiftEffectPresenter::addItem(const AddMicGiftEffectQueue& item) {
  store(item);
  // During a flight, a count or a pause the item is only stored, since what is under way leads on
  // to the next run by itself.
  if (!m_waits && !m_counter.running()) beginRun();
}

// The run that is shown and the newest ones stay when there are too many. A run that goes on is counted at once.
void KXWolfRoomAllMicGiftEffectPresenter::store(const AddMicGiftEffectQueue& item) {
  const std::string& id = item.run;
  if (id.empty()) return;
  auto run = std::ranges::find(m_runs, id, &Run::id);
  if (run == m_runs.end()) run = m_runs.insert(run, Run{id});
  run->items.push_back(item);
  // The 51st run brings them down to 35: the 16 behind the front one go, and the front one and the
  // 34 newest stay.
  if (m_runs.size() > MostRuns) m_runs.erase(m_runs.begin() + 1, m_runs.end() - (RunsKept - 1));
  if (id != m_lastRun) return;
  // Inserting and erasing make the iterator invalid, so the run is looked up again. It is still
  // there, for a run that was just added is among the newest.
  run = std::ranges::find(m_runs, id, &Run::id);
  // The run moves to the front and the others keep their order.
  std::rotate(m_runs.begin(), run, run + 1);
  consume();
}

void KXWolfRoomAllMicGiftEffectPresenter::beginRun() {
  m_waits = !m_runs.empty();
  if (!m_waits) return;
  // The badges of the last run give way, and what it has left begins as a run of its own.
  m_counter.stop();
  if (m_runs.front().id == m_lastRun && m_runs.size() > 1) std::swap(m_runs[0], m_runs[1]);
  // While the new run flies no id matches, so further gifts of it wait for the count and do not
  // start the timer early.
  m_lastRun.clear();
  // The item flies but stays in its run, because release() counts it later as the first.
  fly(m_runs.front().items.front());
  m_pause.restart();
  m_room.page().after(UntilCounting, m_pause, [this] {
    m_waits = false;
    consume();
  });
}

void KXWolfRoomAllMicGiftEffectPresenter::consume() {
  if (!m_counter.running()) m_counter.start([this] { release(); });
}

void KXWolfRoomAllMicGiftEffectPresenter::release() {
  if (m_runs.empty()) return m_counter.stop();
  Run& run = m_runs.front();
  const AddMicGiftEffectQueue item = std::move(run.items.front());
  run.items.pop_front();
  // The id is taken before the run may be removed below, since the reference ends with it.
  m_lastRun = run.id;
  const bool isLast = run.items.empty();
  if (isLast) m_runs.pop_front();
  count(item);
  if (!isLast) return;
  m_counter.stop();
  m_waits = true;
  m_pause.restart();
  const double now = m_room.page().now();
  // The pause is set anew only if nobody waits or the old one is over. Say a run ends at 10 and
  // the next may begin at 13. Another run arrives at 11, and the old one gets one more gift at 12:
  // that is counted, but the waiting run still begins at 13.
  if (m_runs.empty() || m_nextRun <= now) m_nextRun = now + BetweenRuns;  // no run keeps others waiting by going on
  m_room.page().after(m_nextRun - now, m_pause, [this] { beginRun(); });
}

void KXWolfRoomAllMicGiftEffectPresenter::clear() {
  m_runs.clear();
  m_lastRun.clear();
  m_counter.stop();
  m_pause.restart();
  m_waits = false;
  m_nextRun = 0;
}

// ---- What is seen

void KXWolfRoomAllMicGiftEffectPresenter::fly(const AddMicGiftEffectQueue& item) {
  const ScreenMetrics& screen = m_room.screen();
  const Rect start{(screen.width - Large) / 2, screen.height - Large - AboveFoot, Large, Large};
  for (const GiftTarget& seat : getAllPositionGiftInfo(m_room)) {
    if (!sentTo(item, seat.kanuid)) continue;
    // The small picture is centred on the seat but kept off the negative side: a seat at x 10
    // gives 10 - 19 = -9, which becomes 0.
    const Point to{std::max(seat.point.x - Small / 2, 0.), std::max(seat.point.y - Small / 2, 0.)};
    HostImageView& picture = m_sky->add<HostImageView>().image(item.icon).placeAt(start);
    m_room.page()
        .animate(picture)
        .frame({.x = to.x, .y = to.y, .width = Small, .height = Small})
        .seconds(FlightTime)
        .curve(Curve::AccelDecel)
        .onEnd(m_life,
               [this, icon = item.icon, seat, flown = Ref<HostView>(picture)](bool) {
                 silence(*flown);
                 land(icon, seat);
               })
        .start();
  }
}

void KXWolfRoomAllMicGiftEffectPresenter::land(const std::string& icon, const GiftTarget& seat) const {
  m_seats.showSeatAllMicGiftView(seat.kanuid, {.giftNumType = seat.type, .num = 1, .gift_icon_url = icon});
}

void KXWolfRoomAllMicGiftEffectPresenter::count(const AddMicGiftEffectQueue& item) const {
  for (const GiftTarget& seat : getAllPositionGiftInfo(m_room)) {
    if (const auto count = sentTo(item, seat.kanuid))
      m_seats.updateMicGiftNumber(seat.kanuid,
                                  {.giftNumType = 1, .num = *count == 1 ? 0 : *count, .gift_icon_url = item.icon});
  }
}

}  // namespace kx::room
