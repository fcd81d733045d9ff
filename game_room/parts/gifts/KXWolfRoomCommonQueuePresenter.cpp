#include "game_room/parts/gifts/KXWolfRoomCommonQueuePresenter.h"

#include <utility>

#include "foundation/events/EventBus.h"
#include "game_room/core/LayerManager.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/RunningMode.h"
#include "game_room/core/defs/GameMode.h"
#include "game_room/core/defs/MessageID.h"
#include "game_room/core/events/GiftEvents.h"
#include "game_room/core/events/PageEvents.h"
#include "game_room/core/events/SeatEvents.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"

namespace kx::room {
namespace {

constexpr std::string_view Claws = "HostClawEffect", RankChange = "ModelRankChangeEffect",
                           UpSeat = "SpecialRelationUpSeat";

bool isRankTypeContainTheMode(const Value& type, GameType game) {
  return type.whole(1) > 0 && std::int64_t(gameMode(game).rank) == type.whole(1);
}

}  // namespace

KXWolfRoomCommonQueuePresenter::KXWolfRoomCommonQueuePresenter(RoomContext& room, PlayUpSeat playUpSeat)
    : m_room(room), m_playUpSeat(std::move(playUpSeat)), m_rankChange(room) {
  room.events().on<IMPushMessage>(m_life,
                                  [this](const IMPushMessage& message) { heard(message.eventId, message.push); });
  room.events().on<ClearHostClawEffectQueue>(m_life, [this](const auto&) { m_queues.clearQueue(Claws); });
}

void KXWolfRoomCommonQueuePresenter::heard(int eventId, const Value& push) {
  switch (MessageID(eventId)) {
    case MessageID::KX_WOLF_ROOM_CLAW_EFFECT_EVENTID:
      return m_queues.addToQueue(Claws, push, [this](const Value&, const Finish& finish) { showClaw(finish); });
    case MessageID::KX_WOLF_ROOM_MODEL_RANK_CHANGE_EVENTID:
      if (!isRankTypeContainTheMode(push["type"], m_room.store().getGameMode())) return;
      return m_queues.addToQueue(RankChange, push, [this](const Value& record, const Finish& finish) {
        m_rankChange.showWithAnimation(m_room.layers().getLayerView(LAYER::HIGH_LEVEL), record, finish);
      });
    case MessageID::KX_WOLF_ROOM_RELATION_UPSEAT_EFFECT_EVENTID:
      if (push["kanuid"].text() == push["relationKanuid"].text()) return;
      return m_queues.addToQueue(UpSeat, push,
                                 [this](const Value& item, const Finish& finish) { showUpSeat(item, finish); });
    default: return;
  }
}

void KXWolfRoomCommonQueuePresenter::showClaw(const Finish& finish) const {
  bool played = false;
  m_room.events().post(ShowHostClawEffect{std::string(Claws), [finish](const std::string&) { finish(); }, played});
  if (!played) finish();
}

// Host and guest are found beside the game, unless it seats them itself as it does all others.
std::optional<SeatPlace> KXWolfRoomCommonQueuePresenter::startOf(const Value& push) const {
  const UserId kanuid = push["kanuid"].text();
  const int flag = asInt(push["flag"]);
  if (flag == HostSeat || flag == GuestSeat) {
    const auto beside = m_room.events().ask(GetHostOrGuestPosition{kanuid});
    if (beside && beside->level) return SeatPlace{beside->center, beside->width};
  }
  const SeatPoint seat = m_room.running.mode ? m_room.running.mode->getGameUserPosition(kanuid, flag) : SeatPoint{};
  return seat.level ? std::optional(SeatPlace{seat.point, seat.width}) : std::nullopt;
}

void KXWolfRoomCommonQueuePresenter::showUpSeat(const Value& push, const Finish& finish) const {
  const auto from = startOf(push), to = getGameUserPosition(m_room, push["relationKanuid"].text());
  const bool isHere = gameType(push["mode"]) == m_room.store().getGameMode();
  if (!isHere || !m_playUpSeat || !from || !to || from->width == 0 || to->width == 0) return finish();
  m_playUpSeat(*from, *to, finish);
}

}  // namespace kx::room
