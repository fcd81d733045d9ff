/*
 * Puts three kinds of effects into queues of their own: claws, changes of rank, and people with a
 * relation who take a seat. Each entry brings the function that shows it, and that function is
 * handed a finish callback which tells the queue that the entry is over. So every way through a
 * show function must lead to finish(), also when there is nothing to show.
 */
#include "game_room/parts/gifts/KXWolfRoomCommonQueuePresenter.h"

#include <utility>

#include "foundation/events/EventBus.h"
#include "game_room/core/LayerManager.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/RunningMode.h"
#include "game_room/core/defs/GameMode.h"
#include "game_room/core/events/GiftEvents.h"
#include "game_room/core/events/SeatEvents.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"

namespace kx::room {
namespace {

constexpr std::string_view Claws = "HostClawEffect", RankChange = "ModelRankChangeEffect",
                           UpSeat = "SpecialRelationUpSeat";

bool isRankTypeContainTheMode(const Value& type, GameType game) {
  // A type of zero fits no mode, not even one whose rank is zero.
  return type.whole(1) > 0 && std::int64_t(gameMode(game).rank) == type.whole(1);
}

}  // namespace

KXWolfRoomCommonQueuePresenter::KXWolfRoomCommonQueuePresenter(RoomContext& room, PlayUpSeat playUpSeat)
    : m_room(room), m_playUpSeat(std::move(playUpSeat)), m_rankChange(room) {
  EventBus& events = room.events();
  events.on<AddHostClawEffect>(m_life, [this](const AddHostClawEffect&) {
    m_queues.addToQueue(Claws, {}, [this](const Value&, const Finish& finish) { showClaw(finish); });
  });
  events.on<ClearHostClawEffectQueue>(m_life, [this](const auto&) { m_queues.clearQueue(Claws); });
  events.on<ModelRankChanged>(m_life, [this](const ModelRankChanged& rank) { bestChanged(rank.best); });
  events.on<SpecialRelationUpSeat>(m_life, [this](const SpecialRelationUpSeat& sits) {
    // A pair needs two people, so somebody paired with themselves is passed over.
    if (sits.pair["kanuid"].text() == sits.pair["relationKanuid"].text()) return;
    m_queues.addToQueue(UpSeat, sits.pair,
                        [this](const Value& pair, const Finish& finish) { showUpSeat(pair, finish); });
  });
}

void KXWolfRoomCommonQueuePresenter::bestChanged(const Value& best) {
  // The mode is compared when the news arrives, so a record for another game never enters the
  // queue.
  if (!isRankTypeContainTheMode(best["type"], m_room.store().getGameMode())) return;
  m_queues.addToQueue(RankChange, best, [this](const Value& record, const Finish& finish) {
    m_rankChange.showWithAnimation(m_room.layers().getLayerView(LAYER::HIGH_LEVEL), record, finish);
  });
}

void KXWolfRoomCommonQueuePresenter::showClaw(const Finish& finish) const {
  bool played = false;
  // Whoever shows the claw must set played before post() returns, and then calls back when it is
  // over. If it is still false afterwards, nobody has taken it and the entry ends at once.
  m_room.events().post(ShowHostClawEffect{std::string(Claws), [finish](const std::string&) { finish(); }, played});
  if (!played) finish();
}

// Host and guest are found beside the game, unless it seats them itself as it does all others.
std::optional<SeatPlace> KXWolfRoomCommonQueuePresenter::startOf(const Value& pair) const {
  const UserId kanuid = pair["kanuid"].text();
  const int flag = asInt(pair["flag"]);
  if (flag == HostSeat || flag == GuestSeat) {
    const auto beside = m_room.events().ask(GetHostOrGuestPosition{kanuid});
    // Without a usable place beside the game, the search goes on with the running mode below.
    if (beside && beside->level) return SeatPlace{beside->center, beside->width};
  }
  // While no mode is running, an empty SeatPoint stands in for its answer.
  const SeatPoint seat = m_room.running.mode ? m_room.running.mode->getGameUserPosition(kanuid, flag) : SeatPoint{};
  return seat.level ? std::optional(SeatPlace{seat.point, seat.width}) : std::nullopt;
}

void KXWolfRoomCommonQueuePresenter::showUpSeat(const Value& pair, const Finish& finish) const {
  // Places and mode are looked up when the entry's turn comes, not when it was queued, because
  // people may have moved or the game may have changed while it waited.
  const auto from = startOf(pair), to = getGameUserPosition(m_room, pair["relationKanuid"].text());
  const bool isHere = gameType(pair["mode"]) == m_room.store().getGameMode();
  // A seat with a width of zero counts as not found, the same as a missing one.
  if (!isHere || !m_playUpSeat || !from || !to || from->width == 0 || to->width == 0) return finish();
  m_playUpSeat(*from, *to, finish);
}

}  // namespace kx::room
