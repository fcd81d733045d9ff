/*
 * Greets the user on entering and points out people they know. The tip for a followed user waits
 * until the room is uncovered; relation tips come once the relation table has loaded, or when
 * somebody takes a seat. Both kinds are remembered for a short while, because a seat sync redraws
 * the seats and the tips must then be played again. The welcome line is spoken in the name of the
 * host, or of the owner if there is no host, and can lead to the gift panel.
 */
#include "game_room/page/KXWolfRoomFollowManager.h"

#include <string_view>
#include <utility>

#include "foundation/events/EventBus.h"
#include "foundation/page/leadOn.h"
#include "game_room/core/KXWolfBridge.h"
#include "game_room/core/PageState.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/RunningMode.h"
#include "game_room/core/actions/addLocalLine.h"
#include "game_room/core/api/KXWolfRoomApiManager.h"
#include "game_room/core/api/KXWolfRoomDataProvider.h"
#include "game_room/core/api/roomCalls.h"
#include "game_room/core/defs/GameMode.h"
#include "game_room/core/events/CardEvents.h"
#include "game_room/core/events/ChatEvents.h"
#include "game_room/core/events/GiftEvents.h"
#include "game_room/core/events/SeatEvents.h"
#include "game_room/core/events/TopBarEvents.h"
#include "game_room/core/messages/senderOf.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/state/OwnUser.h"
#include "game_room/core/state/Relations.h"
#include "game_room/core/state/RoomRoles.h"
#include "game_room/core/state/RoomSwitches.h"
#include "game_room/core/state/SeatedUsers.h"

namespace kx::room {
namespace {

// How long a tip that was shown can still be replayed after a seat sync.
constexpr double KeptForSync = 3;

// Which lists of the room's record hold those who sit in a mode.
struct SeatLists {
  GameType type;
  std::string_view lists[3];
};
// Modes that aren't listed here get no relation tips from the search through the room's record.
constexpr SeatLists seatLists[] = {
    {GameType::FLWR, {"friend_info"}},
    {GameType::LRMM, {"seller_info", "vip_info", "bidder_info"}},
    {GameType::SSXL, {"marry_infos"}},
    {GameType::SSXL_Video, {"marry_infos"}},
};

std::string relationTip(const KXWolfRoomMsgDataPool& store, const UserId& kanuid) {
  const Relations::Relation relation = store.relations.getRelationTip(kanuid);
  const Value texts = store.relations.getRelationTips()[relation.name];
  // Types count from 1 but a list counts from 0, so type 2 reads index 1; a map is read with the
  // type itself. A missing text falls back to the relation's name.
  return texts[relation.type - (texts.isList() ? 1 : 0)].text(relation.name);
}

struct Welcome {
  std::string_view before, after, color;
};
Welcome welcomeFor(const Value& joinReply) {
  // The order matters: a new user who also has the room as a favorite gets the new user's line.
  if (joinReply["new_user"].num() == 1) return {"欢迎", "大驾光临!", "#ffc64b"};
  if (joinReply["favorite"].num() == 1) return {"欢迎", "回家!", "#b1f5db"};
  return {"欢迎", "大驾光临!", "#9bc8ff"};
}

}  // namespace

KXWolfRoomFollowManager::KXWolfRoomFollowManager(RoomContext& room, const RoomEntrance& entrance)
    : m_room(room), m_entrance(entrance) {
  // A seat taken during the stay counts as new, which selects a different event than the search
  // through the record does.
  room.events().on<UserTookSeat>(m_life,
                                 [this](const UserTookSeat& user) { playSeatRelationshipTips(user.kanuid, true); });
  room.events().on<SeatsSynced>(m_life, [this](const SeatsSynced&) { dealEnterRoomTipCache(); });
}

bool KXWolfRoomFollowManager::chatIsShielded() const {
  // Without a running mode nothing is shielded.
  return m_room.running.mode && m_room.running.mode->shieldGamingChatMsg();
}

// ---- The followed user

void KXWolfRoomFollowManager::setupFollowInfo() {
  enum EnterType : int { ByFollowing = 2, ToHisRoom = 3 };
  if (m_entrance.followKanuid.empty()) return;
  // The profile panel depends on its own switch and opens even if the follow tips are off.
  if (m_entrance.miniProfile)
    m_room.events().post(ShowProfilePanel{.kanuid = m_entrance.followKanuid, .showsRole = false});
  if (!m_entrance.showFollowTips) return;
  if (m_entrance.enterType == ByFollowing) dealFollowInfoMessage();
  if (m_entrance.enterType != ToHisRoom) return;
  // The followed user may have moved on, so the tip needs a fresh answer that names this very
  // room. An empty answer equals no room id and brings no tip.
  m_room.provider().getFollowRoomInfo(m_entrance.followKanuid, m_life, [this](const std::optional<RoomId>& roomId) {
    if (roomId == m_room.store().getRoomId()) dealFollowInfoMessage();
  });
}

void KXWolfRoomFollowManager::dealFollowInfoMessage() {
  m_room.provider().networkUserProfile(m_entrance.followKanuid, m_life, [this](const Value& profile) {
    const KXWolfRoomMsgDataPool& store = m_room.store();
    const std::string& id = m_entrance.followKanuid;
    const bool isSeated =
        store.roles.checkIsHostByKanuId(id) || store.roles.checkIsGuestByKanuId(id) || store.seated.sitsInGame(id);
    ChatSender followed = senderOf(profile, followedUserKeys);
    followed.medal = {};
    // A masked user gets the default pronoun, so the tip doesn't give away that a woman is behind
    // the mask.
    const bool isWoman = followed.isWoman() && !followed.isMasked();
    // The line speaks for a user in the audience. It is left out for seated users, for the own
    // user and while the mode shields chat.
    if (!isSeated && id != store.self.getKanuId() && !chatIsShielded()) {
      const std::string text = "@" + store.self.getUserName() + " 我在观众席,点击消息@我吧！";
      addLocalLine(m_room, {.from = followed, .text = text, .color = "#ffd437", .asksForAnswer = true});
    }
    // The tip is parked first, so one path serves both cases: it shows at once, or when
    // roomAppeared lifts the cover.
    m_waiting = FollowTip{isSeated, isWoman ? "她" : "他"};
    showFollowTip();
  });
}

void KXWolfRoomFollowManager::roomAppeared() {
  m_covered = false;
  showFollowTip();
}

void KXWolfRoomFollowManager::showFollowTip() {
  if (m_covered || !m_waiting) return;
  // Taking the tip out of m_waiting ensures that a later roomAppeared doesn't show it again.
  const FollowTip tip = *std::exchange(m_waiting, std::nullopt);
  // Someone without a seat can't be pointed at, so the top bar shows an arrow instead and nothing
  // is kept for replay.
  if (!tip.isSeated) return m_room.events().post(TopInfoShowFollowArrow{});
  const ShownTip shown{m_entrance.followKanuid, tip.pronoun + "在这里，点击头像打个招呼吧"};
  m_room.events().post(HostPlayFollowAlertTips{shown.kanuid, shown.text});
  if (m_room.running.mode) m_room.running.mode->playFollowRoomAlertTips(shown.kanuid, shown.text, false);
  m_followTip = shown;
  // The restart drops the timer of an earlier tip, which would otherwise clear this one too soon.
  m_followTime.restart();
  m_room.page().after(KeptForSync, m_followTime, [this] { m_followTip.reset(); });
}

// ---- What others are to the own user

void KXWolfRoomFollowManager::networkRelation() {
  requestRelation(m_room, m_life, [this](const ApiReply& reply) {
    if (!reply.ok) return;
    // The table and the texts must be stored before the search, as relationTip reads both from the
    // store.
    m_room.store().relations.setRelationTable(reply.data);
    m_room.store().relations.setRelationTips(orMap(reply.data["relation_tip"]));
    findGameRelationshipTips();
  });
}

void KXWolfRoomFollowManager::findGameRelationshipTips() {
  const Value record = m_room.store().getRoomInfo();
  for (const SeatLists& mode : seatLists) {
    if (mode.type != m_room.store().getGameMode()) continue;
    for (const std::string_view key : mode.lists) {
      const Value seats = record[key];
      // The same key may hold a single seat instead of a list, so that form is tried on its own.
      if (seats.isMap()) playSeatRelationshipTips(seats["kanuid"].text(), false);  // a seat of its own kind
      for (const Value& user : seats.items()) playSeatRelationshipTips(user["kanuid"].text(), false);
    }
  }
}

void KXWolfRoomFollowManager::playSeatRelationshipTips(const UserId& kanuid, bool isNew) {
  // The text is fixed before the delay. An unknown relation yields an empty text and ends the call
  // below.
  const ShownTip shown{kanuid, relationTip(m_room.store(), kanuid)};
  if (kanuid.empty() || shown.text.empty()) return;
  m_room.page().after(0.1, m_life, [this, shown, isNew] {
    if (m_room.running.mode) m_room.running.mode->playSeatRelationshipTips(shown.kanuid, shown.text);
    // Only the latest tip is kept: if three seats are announced in a row, a sync replays the
    // third.
    m_relationTip = shown;
    m_relationTime.restart();
    m_room.page().after(KeptForSync, m_relationTime, [this] { m_relationTip.reset(); });
    if (isNew) return m_room.events().post(PlaySeatRelationshipTips{shown.kanuid, shown.text});
    m_room.events().post(HostPlaySeatRelationshipTips{shown.kanuid, shown.text});
  });
}

// ---- Seats that are drawn anew have lost their tips

void KXWolfRoomFollowManager::dealEnterRoomTipCache() {
  if (m_relationTip && m_room.running.mode) {
    // This tip stays stored, so each sync within its time replays it, whereas the follow tip below
    // is replayed once.
    m_room.running.mode->playSeatRelationshipTips(m_relationTip->kanuid, m_relationTip->text);
  }
  if (!m_followTip) return;
  // The exchange happens now and not after the delay, so a second sync during the 0.4 finds no
  // follow tip and can't double it. The final true tells the mode that this is a replay.
  m_room.page().after(0.4, m_life, [this, shown = *std::exchange(m_followTip, std::nullopt)] {
    m_room.events().post(HostPlayFollowAlertTips{shown.kanuid, shown.text});
    if (m_room.running.mode) m_room.running.mode->playFollowRoomAlertTips(shown.kanuid, shown.text, true);
  });
}

// ---- A word of welcome

void KXWolfRoomFollowManager::setupRoomInfoWelcomeData(const Value& joinReply) {
  const std::string host = joinReply["host_info"]["kanuid"].text(),
                    id = host.empty() ? joinReply["owner_info"]["kanuid"].text() : host;
  // With neither host nor owner, or if it is the user themself, there is no welcome and no gift
  // panel either.
  if (id.empty() || id == m_room.store().self.getKanuId()) return;
  const Welcome words = welcomeFor(joinReply);
  const std::string name = m_room.bridge().substringToIndex(10, m_room.store().self.getUserName());
  const std::string text = std::string(words.before) + name + std::string(words.after);
  m_room.provider().networkUserProfile(
      id, m_life, [this, id, text, color = std::string(words.color)](const Value& profile) {
        ChatSender from = senderOf(profile, hostKeys);
        // Set from the id that was asked for, so the sender is right even if the profile lacks it.
        from.kanuid = id;
        if (!chatIsShielded()) addLocalLine(m_room, {.from = from, .text = text, .color = color});
        // Shielded chat suppresses the line above but not the panel. If nobody answers the
        // question, the panel counts as closed.
        if (!m_entrance.openGiftPanel || m_room.events().ask(IsGiftPanelShown{}).value_or(false)) return;
        openGiftPanel(from);
      });
}

// Whoever has been doing something else for a while no longer waits for it.
void KXWolfRoomFollowManager::openGiftPanel(const ChatSender& host) {
  constexpr double Patience = 10;
  // Ends an earlier wish, so two calls can't open the panel twice.
  m_giftWish.restart();
  // After the Patience of 10 this restart drops the wait below, and the panel no longer opens by
  // itself.
  m_room.page().after(Patience, m_giftWish, [this] { m_giftWish.restart(); });
  whenUndisturbed(m_room.page(), m_giftWish, [this, host] {
    // The switches are read when the panel opens, so a change during the wait is taken into
    // account.
    const RoomSwitches& switches = m_room.store().switches;
    m_room.events().post(ShowGiftAndProfilePanel{.user = host,
                                                 .giftListId = switches.getCurrentGameGiftAppid(),
                                                 .ignoresOwnGifts = switches.getGameIgnoreSelfGiftState()});
  });
}

}  // namespace kx::room
