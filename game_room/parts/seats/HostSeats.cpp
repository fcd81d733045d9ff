/*
 * Keeps the seats beside the game in step with the room's roles and hands effects to the seat of
 * the person they concern. A change of host, guest or the own user's rights runs `refresh`, which
 * reads each seat's record anew and passes it to the seat's view. Effects for one person find
 * their seat by the id that the view shows, and are dropped if nobody here has it. The object also
 * answers where on the screen such a person sits.
 */
#include "game_room/parts/seats/HostSeats.h"

#include <utility>

#include "foundation/events/EventBus.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/actions/freeSeatBeside.h"
#include "game_room/core/defs/GameMode.h"
#include "game_room/core/events/PageEvents.h"
#include "game_room/core/events/SeatEvents.h"
#include "game_room/core/state/EnterRecords.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/state/RoomRoles.h"

namespace kx::room {
namespace {

// Anything quieter counts as silence.
constexpr double Heard = 0.001;

}  // namespace

HostSeats::HostSeats(RoomContext& room, const SeatBarActions& actions)
    : m_room(room), m_actions(actions), m_view(makeRef<HostView>()) {
  // Seats come only later, through `addSeat`. A change, effect or question that arrives before
  // that finds an empty list.
  listen();
  listenToEffects();
  answer();
}

KXWolfRoomCpnHostSeat& HostSeats::addSeat(HostView& place, HostSeatKind kind) {
  auto seat = std::make_unique<Seat>();
  seat->kind = kind;
  seat->view = std::make_unique<KXWolfRoomCpnHostSeat>(m_room, place, kind, m_actions);
  // The user is still empty, so the new seat is drawn as free until `refresh` runs next.
  seat->view->updateUI(seat->user);
  // The view lives on the heap, so the returned reference stays good when the vector grows.
  return *m_seats.emplace_back(std::move(seat))->view;
}

Value HostSeats::recordOf(const Seat& seat) const {
  const RoomRoles& roles = m_room.store().roles;
  // Whatever is not a guest's seat shows the host, so several seats may share one record.
  return seat.kind == HostSeatKind::Guest ? roles.getGuestInfo() : roles.getHostInfo();
}

void HostSeats::refresh() {
  for (const auto& seat : m_seats) {
    const Value record = recordOf(*seat);
    seat->user.update(record);
    seat->user.mic_status = asInt(record["mic_status"]);  // beside a game who says nothing of it has it closed
    seat->view->updateUI(seat->user);
  }
}

KXWolfRoomCpnHostSeat* HostSeats::find(const UserId& kanuid) const {
  // An empty id could otherwise match a seat on which nobody sits.
  if (kanuid.empty()) return nullptr;
  for (const auto& seat : m_seats) {
    if (seat->view->kanuid() == kanuid) return seat->view.get();
  }
  return nullptr;
}

// ---- What changes them

void HostSeats::listen() {
  const RoomRoles& roles = m_room.store().roles;
  m_binder.watch([&roles] { return roles.getHostInfo(); }, [this] { refresh(); });
  m_binder.watch([&roles] { return roles.getGuestInfo(); }, [this] { refresh(); });
  // The records do not change when the own user gains or loses rights, so this needs a watch of
  // its own to redraw the seats.
  m_binder.watch([&roles] { return std::pair(roles.checkIsRoomOwnerById(), roles.checkIsRoomManagerByKanuId()); },
                 [this] { refresh(); });
  EventBus& events = m_room.events();
  events.on<SyncMaskedUserInfo>(m_life, [&roles = m_room.store().roles](const SyncMaskedUserInfo& mask) {
    roles.companionChanged(mask.kanuid, &mask.smallAvatar);
  });
  events.on<UserLeftRoom>(m_life, [this](const UserLeftRoom& user) { userLeft(user.kanuid); });
}

void HostSeats::userLeft(const UserId& kanuid) {
  m_room.store().entered.removeOneEnterRecord(kanuid);
  freeSeatBeside(m_room, kanuid);
  // Null says that the person is gone, whereas masking, above, passes the new picture.
  m_room.store().roles.companionChanged(kanuid, nullptr);
  // Every seat is told and not just the one found by id, since the person may matter to a seat he
  // does not sit on, for example as a companion.
  for (const auto& seat : m_seats) seat->view->levelRoom(kanuid);
}

// ---- Effects

void HostSeats::listenToEffects() {
  EventBus& events = m_room.events();
  events.on<HostChatNormalMessage>(m_life, [this](const HostChatNormalMessage& line) {
    if (auto* seat = find(line.kanuid)) seat->showEmoji(line.content, line.textType);
  });
  events.on<HostPlayCoinEffect>(m_life, [this](const HostPlayCoinEffect& coin) {
    if (auto* seat = find(coin.kanuid)) seat->playItemGoldEffect(coin.effectType);
  });
  // Both events carry an id and a tip, so one generic handler serves the two types.
  const auto tellRelation = [this](const auto& relation) {
    if (auto* seat = find(relation.kanuid)) seat->playSeatRelationshipTips(relation.tip);
  };
  events.on<HostPlaySeatRelationshipTips>(m_life, tellRelation);
  events.on<PlaySeatRelationshipTips>(m_life, tellRelation);
  events.on<HostPlayFollowAlertTips>(m_life, [this](const HostPlayFollowAlertTips& tip) {
    const GameType game = m_room.store().getGameMode();
    const bool hidden = game == GameType::FourMediaAudio || game == GameType::FourMediaVideo;  // shows no host
    if (auto* seat = find(tip.kanuid); seat && !hidden) seat->playFollowRoomAlertTips(tip.tips, false);
  });
  events.on<ShowHostClawEffect>(m_life, [this](const ShowHostClawEffect& claw) {
    // The callback and its queue are copied, because the effect ends after the event has been
    // handled. An event without a callback is allowed.
    const auto done = [claw = claw.done, queue = claw.queue] {
      if (claw) claw(queue);
    };
    for (const auto& seat : m_seats) {
      // `played` is written on the event itself, so the sender can see that at least one seat took
      // the effect. Each seat gets its own copy of `done`.
      if (seat->kind != HostSeatKind::Guest && seat->view->showClawEffect(done)) claw.played = true;
    }
  });
}

void HostSeats::clearPopup() {
  for (const auto& seat : m_seats) seat->view->clearPopup();
}

void HostSeats::updateSeatEffectViewAppearStatus(bool visible) {
  for (const auto& seat : m_seats) seat->view->updateSeatEffectViewAppearStatus(visible);
}

void HostSeats::displayVoiceEffect(const std::map<std::int64_t, double>& volumes) {
  for (const auto& seat : m_seats) {
    // A free seat has no uid, so no voice can belong to it.
    if (!seat->user.uid) continue;
    const auto voice = volumes.find(seat->user.uid);
    // Somebody missing from the map counts as silent, so the effect stops as soon as he is left
    // out.
    seat->view->updateSeatVoiceEffect(voice != volumes.end() && voice->second >= Heard);
  }
}

void HostSeats::showFollowRoomCompanyGiftAnimation(const Value& gift) {
  if (auto* seat = find(gift["kanuid"].text())) seat->showFollowRoomCompanyGiftAnimation(gift);
}

void HostSeats::showSeatAllMicGiftView(const UserId& kanuid, const MicGift& gift) {
  if (auto* seat = find(kanuid)) seat->showSeatAllMicGiftView(gift, [] {});
}

void HostSeats::updateMicGiftNumber(const UserId& kanuid, const MicGift& gift) {
  if (auto* seat = find(kanuid)) seat->updateMicGiftNumber(gift.num, [] {});
}

// ---- Where they are

void HostSeats::answer() {
  m_room.events().answer<GetHostOrGuestPosition>(m_life, [this](const GetHostOrGuestPosition& who) {
    const auto* seat = find(who.kanuid);
    // Without a window there is no frame to report, so the asker gets the default answer instead
    // of a place.
    if (!seat || !m_view->window()) return GetHostOrGuestPosition::Answer{};  // some games show their host themselves
    const Rect place = seat->headView().frameInWindow();
    return GetHostOrGuestPosition::Answer{1, place.center(), place.width};
  });
  m_room.events().answer<GetHostOrGuestInfoWithPosition>(
      m_life, [this](const GetHostOrGuestInfoWithPosition& who) -> std::optional<Point> {
        const auto* seat = find(who.kanuid);
        // Measures the view in which effects play and not the head, and says with an empty
        // optional that there is no place.
        return seat && m_view->window() ? std::optional(seat->getEffectPlayView().frameInWindow().center())
                                        : std::nullopt;
      });
}

}  // namespace kx::room
