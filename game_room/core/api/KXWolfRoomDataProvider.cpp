/*
 * Asks the server for room data and spreads the answers over the store, the event bus and the
 * running mode; it also sends the requests for leaving and for the dock's gift. A full sync notes
 * the push count when it asks, and each part of its answer that a push may overtake is checked
 * against that count before it is used. Both ways of leaving go through one change of state in the
 * store, so the first of them uses up the visit and the second finds nothing left to quit.
 */
#include "game_room/core/api/KXWolfRoomDataProvider.h"

#include <utility>

#include "foundation/events/EventBus.h"
#include "foundation/logs/TraceLogger.h"
#include "foundation/logs/reportCheckError.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/RunningMode.h"
#include "game_room/core/api/EntryRows.h"
#include "game_room/core/api/GiftRows.h"
#include "game_room/core/api/GiftSender.h"
#include "game_room/core/api/KXWolfRoomApiManager.h"
#include "game_room/core/api/PaidActions.h"
#include "game_room/core/api/RoomRows.h"
#include "game_room/core/defs/MessageID.h"
#include "game_room/core/events/ActivityEvents.h"
#include "game_room/core/events/GiftEvents.h"
#include "game_room/core/events/PageEvents.h"
#include "game_room/core/events/TopBarEvents.h"
#include "game_room/core/state/BottomDock.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/state/OwnUser.h"
#include "game_room/core/state/RoomGifts.h"
#include "game_room/core/state/RoomRoles.h"
#include "game_room/core/state/RoomSwitches.h"
#include "platform/Host.h"

namespace kx::room {

// Pushes of all kinds share one sequence that starts at 1. A question asked after 5 pushes carries
// 5, so a kind whose last push has number 6 or more has come since. A kind that was never pushed
// is not in the map and gives false.
bool KXWolfRoomDataProvider::hasComeSince(int count, MessageID push) const {
  const auto last = m_pushes.find(push);
  return last != m_pushes.end() && last->second > count;
}

void KXWolfRoomDataProvider::networkSyncRoomInfo() {
  // Must come before the call: the new request is bound to this same lifetime and would otherwise
  // end together with the old one.
  m_sync.restart();
  // The count is copied at the moment of asking. Read inside the callback it would already include
  // the pushes that came meanwhile, and none of them would look newer than the answer.
  m_room.api().call(op::syncRoomInfo, {}, m_sync, [this, asked = m_pushCount](const ApiReply& reply) {
    if (reply.ok) spread(reply.data, asked);
  });
}

// In this order. Several events go out without a value: their listeners then know that there is nothing.
void KXWolfRoomDataProvider::spread(const Value& data, int asked) {
  using enum MessageID;
  const auto isNews = [this, asked](MessageID push) { return !hasComeSince(asked, push); };
  checkColors(m_room.page(), m_room.trace(), data);
  KXWolfRoomMsgDataPool& store = m_room.store();
  EventBus& events = m_room.events();
  // A newer level push holds back the event and the store together, so that the two can't
  // disagree.
  if (isNews(KX_WOLF_GAME_ROOM_LEVEL_CHANGE)) {
    events.post(RoomGrade{int(data["roomLevel"].whole()), data["roomReward"].text()});
    store.setRoomGrades(data);
  }
  events.post(UserPkSwitch{data["userPkSwitch"]});
  events.post(LuckyGiftEntrance{data["luckyGiftEntrance"]});
  if (isNews(KX_WOLF_ROOM_HEADLINES_EVENTID)) {
    events.post(HeadlineEntrance{data["headlineEntrance"]});
    store.setHeadlineEntrance(data["headlineEntrance"]);
  }
  store.dock.setBottomInteractionEmojiEntrance(data["interactiveToolEntrance"]);
  if (isNews(KX_WOLF_ROOM_MESSAGE_TOP_VIEW)) events.post(RoomMessageTopViewMsg{data["middleview"]});
  // Without designEntryInfo both entrances stay as they were. With
  // {"bottomEntry":{"id":1},"rightEntry":{}} the dock gets the first, and the event still goes out
  // with the empty second.
  if (const Value entries = data["designEntryInfo"]; !entries.empty()) {
    store.dock.setBottomPermanentActivityEntrance(entries["bottomEntry"]);
    events.post(V2RoomExtraFloatActiveEntrance{entries["rightEntry"]});
  }
  store.dock.setHandleGameEntrance(data["handleGoto"].text(), data["handleDesc"].text());
  // Asks for presence and not for truth, because 0 is a real setting: "broadcast":0 is stored,
  // while a missing key keeps the old value.
  if (data.has("broadcast")) store.switches.setPromotionBroadcastSwitch(data["broadcast"]);
  if (const Value vote = data["voteInfo"]; !vote.empty() && isNews(KX_WOLF_ROOM_VOTE_INFO_BOX))
    events.post(V2RoomVoteInfoBoxActiveEntrance{vote});
  if (const Value family = data["family"]; !family.empty() && isNews(KX_WOLF_ROOM_FAMILY_SYNC_SEAT_INFO_EVENTID))
    spreadFamily(family);
  // Passed on even when flow_card is missing. FlowCardStatus comes out of this setter, so
  // listeners hear it last.
  if (isNews(KX_WOLF_ROOM_FLOW_CARD_STATUS_EVENTID)) store.switches.setRoomFlowCard(data["flow_card"]);
}

// The clan that occupies the room, as its push would say it.
void KXWolfRoomDataProvider::spreadFamily(const Value& family) {
  const Value badge = family["badge"];
  // Puts the answer under the keys of the push, so that readers of the store need to know one form
  // only. Id 9 becomes wolfFamilyId "9", time "12" becomes the number 12, and a missing badge
  // leaves empty texts.
  m_room.store().setWolfFamilyInfo(Value::map({{"wolfFamilyId", family["id"].text()},
                                               {"name", family["name"].text()},
                                               {"cover", family["cover"].text()},
                                               {"badge", badge["name"].text()},
                                               {"badgeIcon", badge["icon"].text()},
                                               {"badgeBackColor", badge["back_color"].text()},
                                               {"badgeFontColor", badge["font_color"].text()},
                                               {"wolfShowIcon", family["seat"].text()},
                                               {"wolfEffectInfo", family["effect"].text()},
                                               {"pushTime", family["time"].whole()}}));
}

// ---- Leaving

KXWolfRoomDataProvider::Visit KXWolfRoomDataProvider::leave() {
  auto& status = m_room.store().roomStatus;
  // Cleared before the early return, whatever the state is. A second call then finds neither this
  // mark nor Init, and gets None.
  const bool isJoining = std::exchange(m_room.store().isJoining, false);
  if (status != KX_WOLF_ROOM_STATUS::Init && !isJoining) return Visit::None;
  // The old state decides: Init means Joined, even if a join was marked as running too. Any other
  // state gets here only through that mark and means Begun. Both end in Destroy.
  return std::exchange(status, KX_WOLF_ROOM_STATUS::Destroy) == KX_WOLF_ROOM_STATUS::Init ? Visit::Joined
                                                                                          : Visit::Begun;
}

void KXWolfRoomDataProvider::networkQuitRoom(std::optional<int> favorite, std::optional<int> leaveReason,
                                             const LifeSign& owner, std::function<void()> done) {
  // The state changes before anything is sent, so a second quit during the request finds None and
  // only runs its own `done`.
  const Visit visit = leave();
  const ServiceClient::Fields fields = {{"is_favorite", favorite.value_or(0)},
                                        {"leave_reason", leaveReason ? Value(*leaveReason) : Value()}};
  if (visit == Visit::Joined) {
    return m_room.api().call(op::quitRoom, fields, owner, [done = std::move(done)](const ApiReply&) { done(); });
  }
  // The server may let the user in yet, but nobody waits for its answer.
  if (visit == Visit::Begun) m_room.api().call(op::quitRoom, fields);
  // Runs before this method returns, so callers must be ready for `done` inside their own call.
  done();
}

void KXWolfRoomDataProvider::networkQuitWin() {
  if (leave() != Visit::None) m_room.api().call(op::quitWin);
}

// ---- Users

void KXWolfRoomDataProvider::getFollowRoomInfo(const Value& kanuid, const LifeSign& owner,
                                               std::function<void(const std::optional<RoomId>&)> done) {
  m_room.api().call(op::getRoomInfoByKanuid, {{"remoteid", kanuid.text()}}, owner,
                    [done = std::move(done)](const ApiReply& reply) {
                      // Only a lost answer gives nullopt. An answer with an error code still
                      // counts as one, and its missing roomid reads as "".
                      done(reply.isLost() ? std::nullopt : std::optional<RoomId>(reply.data["roomid"].text()));
                    });
}

void KXWolfRoomDataProvider::networkUserProfile(const Value& kanuid, const LifeSign& owner,
                                                std::function<void(const Value&)> done) {
  m_room.api().call(op::joinUserProfile, {{"remoteid", kanuid}}, owner,
                    [this, done = std::move(done)](const ApiReply& reply) {
                      checkColors(m_room.page(), m_room.trace(), reply.data);
                      // `done` is left out on a failure or an answer without data, so a caller
                      // must not wait for it to finish something.
                      if (reply.ok && reply.reply["data"]) done(reply.data);
                    });
}

// ---- Gifts

bool KXWolfRoomDataProvider::sendBottomGift() {
  const Value gift = m_room.store().dock.getBottomGiftInfo();
  std::string receiver = m_room.store().roles.getHostInfoKanuId();
  if (receiver.empty()) receiver = m_room.store().roles.getRoomOwnerId();
  if (!gift["id"] || receiver.empty()) return false;
  // Without a running mode there is no rule about gifts to oneself, and the gift goes out.
  if (receiver == m_room.store().self.getKanuId() && m_room.running.mode && !m_room.running.mode->canGiftSelf())
    return m_room.toast(NoGiftsToSelf, 2), false;
  const std::string category = gift["category"].text();
  m_room.gifts().send(
      {.appId = category.empty() ? Value(m_room.store().switches.getCurrentGameGiftAppid()) : Value(category),
       .receiver = receiver,
       .giftId = gift["id"],
       .isPackage = gift["is_package"] ? std::optional(int(gift["is_package"].whole())) : std::nullopt},
      m_room.life(), [this](const ApiReply& reply) {
        if (!reply.ok) bottomGiftFailed(reply);
      });
  // True says only that the sending has begun. A failure arrives later through bottomGiftFailed.
  return true;
}

void KXWolfRoomDataProvider::bottomGiftFailed(const ApiReply& reply) {
  constexpr int NoCoins = 508, OtherGift = 15;
  if (reply.code == NoCoins) return offerRecharge(m_room);
  if (reply.code == OtherGift) {
    // Only replaces the gift in the dock and sends nothing again, so the user sees the new gift
    // before paying for it.
    return m_room.api().call(op::updateBottomGift, {}, m_room.life(), [this](const ApiReply& gift) {
      if (gift.ok) m_room.store().dock.setBottomGiftInfo(gift.data);
    });
  }
  if (reply.code > 0) m_room.api().handleServerError(reply);
}

void KXWolfRoomDataProvider::networkGiftInfo() {
  m_room.api().call(op::getGiftInfo, {}, m_room.life(), [this](const ApiReply& reply) {
    const Value gifts = reply.data["gift_config"];
    if (!reply.ok || !gifts) return;
    m_room.store().gifts.specailGiftData = gifts;
    // The mode is looked up when the answer comes, so it may be another one than at the question,
    // or none; the store has the gifts in either case.
    if (m_room.running.mode) m_room.running.mode->setupSpecailGiftData(gifts);
  });
}

void KXWolfRoomDataProvider::logReceiveLeaveSeat(const UserId& kanuid) {
  m_room.api().log2Kibana("ROOM_INFO", kanuid, "receive_leave_seat", false, std::int64_t(m_room.host().unixTime()));
}

}  // namespace kx::room
