/*
 * Keeps the seats of a mode in step with the room's news and turns the own user's taps into
 * requests. News changes the records in the shared pool, and redraw then has the board draw its
 * seats from them, so a record must be changed before the redraw. A running round alters most
 * paths: newcomers are ignored, leavers keep their records, and taps on empty seats are closed by
 * default. Two separate states follow the own user: m_applied says that he waits in the queue,
 * m_askedFrom that a request of his is under way.
 */
#include "game_room/modes/SeatModePresenter.h"

#include <utility>

#include "foundation/events/EventBus.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/api/KXWolfRoomApiManager.h"
#include "game_room/core/api/SeatRows.h"
#include "game_room/core/api/roomCalls.h"
#include "game_room/core/events/SeatEvents.h"
#include "game_room/core/media/OwnMedia.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/state/MediaSettings.h"
#include "game_room/core/state/OwnUser.h"
#include "game_room/core/state/RoomInfo.h"
#include "game_room/core/state/RoomRoles.h"
#include "game_room/core/state/RoomSwitches.h"
#include "game_room/parts/seats/KXModeCommonBaseHead.h"
#include "game_room/parts/seats/KXWolfComponenFunctionMenuView.h"
#include "platform/values/Json.h"

namespace kx::room {

// The flag is read once and stays the same for the presenter's life, even if the room's switches
// change later.
SeatModePresenter::SeatModePresenter(const ModeServices& given, const SeatRules& rules)
    : KXWolfRoomModeBasePresenter(given), m_flag(given.room.store().switches.getRoomFlag()), m_rules(rules) {}

void SeatModePresenter::redraw() {
  if (m_board) m_board->updateUI();
  endOldMenu();
}

void SeatModePresenter::endOldMenu() {
  // A menu opened before a round may still offer to take somebody off his seat, which menuItems
  // leaves out during one. So a change of round in either direction closes it, as does the loss of
  // the user's record.
  if (!userOf(m_managed) || m_managedInRound != roundRuns()) m_menu.reset();
}

KXWolfRoomUserModel* SeatModePresenter::userOf(const UserId& kanuid) const { return m_pool->getItemByKanuId(kanuid); }

UserId SeatModePresenter::ownId() const { return room().store().self.getKanuId(); }
KXWolfRoomUserModel* SeatModePresenter::ownSeat() const { return userOf(ownId()); }

// ---- Asked by the microphone queue

bool SeatModePresenter::checkSeatIsFull(int seatType) {
  // A running round counts as full without asking the base class, and the toast then names the
  // round as the reason.
  const bool full = roundRuns() || KXWolfRoomModeBasePresenter::checkSeatIsFull(seatType);
  if (full) room().toast(roundRuns() ? "游戏尚未结束，暂时无法入座" : "当前没有空闲的游戏嘉宾位啦", 2);
  return full;
}

bool SeatModePresenter::checkInGameGuest(const UserId& kanuid) {
  const bool seated = KXWolfRoomModeBasePresenter::checkInGameGuest(kanuid);
  if (seated) room().toast("已在游戏嘉宾位 无法申请排麦队列", 3);
  return seated;
}

SeatPoint SeatModePresenter::getGameUserPosition(const UserId& kanuid, int) {
  // The pool decides who sits, and the heads only where. Without a record or a matching head the
  // result is an empty SeatPoint, which getAllPositionGiftInfo recognises by its level and skips.
  if (!userOf(kanuid)) return {};
  for (const KXModeCommonBaseHead* head : heads()) {
    if (head->kanuid() != kanuid) continue;
    const Rect place = head->getEffectPlayView().frameInWindow();
    return {1, place.center(), place.width};
  }
  return {};
}

std::vector<GiftTarget> SeatModePresenter::getAllPositionGiftInfo() {
  std::vector<GiftTarget> targets;
  if (!m_board || !(m_board->effects & SeatStage::Badge)) return targets;  // nothing flies where no badge shows it
  for (KXWolfRoomUserModel* user : m_pool->users()) {
    const SeatPoint seat = getGameUserPosition(user->kanuid, 0);
    if (seat.level) targets.push_back({user->kanuid, seat.point});
  }
  return targets;
}

// ---- Who sits

void SeatModePresenter::setupGameUserData(const RoomSync& sync) {
  m_pool->updateEterGame(sync.roomInfo[m_rules.guests]);
  setApplied(false);  // the room says at once if the own user still waits
  redraw();
}

void SeatModePresenter::refreshHostInfoData(const Value&) { redraw(); }

// A guest of honour doesn't play: the news that he left the game was lost.
void SeatModePresenter::refreshGuestInfoData(const Value& record) {
  const UserId kanuid = asUser(record["kanuid"]);
  if (!roundRuns() && userOf(kanuid)) refreshUserSeatStatus(kanuid, false, m_flag, -1, {});
}

void SeatModePresenter::refreshUserSeatStatus(const UserId& kanuid, bool isOn, int, int, const Value& record) {
  // During a round only news of users already in the pool counts: a newcomer gets no seat, while a
  // player who left can still be updated.
  if (roundRuns() && !userOf(kanuid)) return;
  if (isOn) {
    m_pool->upSeatUpdate(record);
    // An answer to the application that is still on its way needs no cancelling here: it sets
    // m_applied from ownSeat and also arrives at false.
    if (KXWolfRoomUserModel* own = ownSeat(); own && own->kanuid == kanuid) m_applied = false;
  } else {
    leaveSeat(kanuid);
  }
  redraw();
  room().events().post(RefreshMicStatus{});
}

void SeatModePresenter::leaveSeat(const UserId& kanuid) {
  // This stands before the lookup, so the offers end even when the pool has no record of the
  // leaver.
  if (m_rules.endsCompany != SeatRules::Nothing) endCompanyGifts();
  KXWolfRoomUserModel* user = userOf(kanuid);
  if (!user) return;
  user->mic_gift_message = {};
  if (!roundRuns()) return m_pool->underSeatByKanuId(kanuid);
  // In a round the record stays in the pool as Away and only the head is cleared.
  // refreshSpecialSeatStatus can therefore find it and set it back to Online when he returns.
  user->user_status = Away;
  for (KXModeCommonBaseHead* head : heads()) {
    if (head->kanuid() == kanuid) head->clearup();
  }
}

void SeatModePresenter::changeSeatInfo(const UserId&, int from, int to) {
  if (m_rules.endsCompany == SeatRules::Moving) endCompanyGifts();
  // The records change places first, then the heads are redrawn, and only then are the badges
  // shown again for the users at their new seats. Both places are looked at because the exchange
  // may have moved two people.
  m_pool->exchangeGameGuestData(from, to);
  redraw();
  for (const int place : {from, to}) {  // badges move along
    const KXWolfRoomUserModel* user = m_pool->seat(place);
    if (user && user->mic_gift_message.giftNumType) showSeatAllMicGiftView(user->kanuid, user->mic_gift_message);
  }
}

// Moves nobody itself, but empties the target so that an exchange afterwards brings no stale guest
// back. If A goes from 2 to 5 while B is still shown on 5, B's record is recycled, and the
// exchange leaves 2 free. Equal places give false, otherwise the user would wipe his own record.
bool SeatModePresenter::clearSeatFor(const UserId& kanuid, int from, int to) const {
  const KXWolfRoomUserModel* user = m_pool->seat(from);
  KXWolfRoomUserModel* other = m_pool->seat(to);
  if (!user || !other || user == other || user->kanuid != kanuid) return false;
  other->recycleData();
  return true;
}

void SeatModePresenter::endCompanyGifts() {
  for (KXModeCommonBaseHead* head : heads()) head->endCompanyGift();
}

// ---- Who speaks

void SeatModePresenter::refreshUserMicStatus(const UserId& kanuid, int status, bool) {
  KXWolfRoomUserModel* user = userOf(kanuid);
  if (!user) return;
  user->mic_status = status;
  redraw();
  room().events().post(RefreshMicStatus{});
}

void SeatModePresenter::refreshUserVideoStatus(const UserId& kanuid, int status, bool) {
  KXWolfRoomUserModel* user = userOf(kanuid);
  if (!user) return;
  user->video_status = status;
  room().events().post(RefreshMicStatus{});
}

// This phone's microphone or camera is on or off now, whatever the server says of the seat.
void SeatModePresenter::refreshUserMediaStatus(const UserId&) {
  redraw();
  room().events().post(RefreshMicStatus{});
}

void SeatModePresenter::audioDidMute(bool mute, std::int64_t uid) {
  KXWolfRoomModeBasePresenter::audioDidMute(mute, uid);
  // Where namesAllVoices is false, a report that leaves out the muted user doesn't touch his head,
  // so the effect is ended here.
  if (mute) silence(uid);
  redraw();
}

void SeatModePresenter::silence(std::int64_t uid) const {
  for (KXModeCommonBaseHead* head : heads()) {
    const KXWolfRoomUserModel* user = userOf(head->kanuid());
    if (user && user->uid == uid) head->updateSeatVoiceEffect(false);
  }
}

void SeatModePresenter::displayVoiceEffect(const std::map<std::int64_t, double>& volumes) {
  for (KXModeCommonBaseHead* head : heads()) {
    const KXWolfRoomUserModel* user = userOf(head->kanuid());
    if (!user || !user->uid) continue;
    // With volumes {7: 0.4, 8: 0}, user 7 is shown speaking and 8 silent. User 9, who isn't in the
    // report, turns silent if namesAllVoices holds and otherwise keeps what his head shows. A uid
    // of 0 can't be matched and is passed over.
    const auto heard = volumes.find(user->uid);
    if (heard != volumes.end() || namesAllVoices()) {
      head->updateSeatVoiceEffect(heard != volumes.end() && heard->second > 0);
    }
  }
}

// What others hear of the own user, this phone knows best. For the others the server's word comes first, then what
// their phones do.
bool SeatModePresenter::isSilent(const KXWolfRoomUserModel& user) const {
  // For the own user an open seat isn't enough, this phone's microphone must be on too. For
  // others, a user without an entry in audioMute counts as not muted.
  if (user.kanuid == ownId()) return user.mic_status == MuteSound || !ownMedia(room()).microphone;
  if (user.mic_status != OpenSound) return true;
  const auto muted = media.audioMute.find(user.uid);
  return muted != media.audioMute.end() && muted->second;
}

// ---- How somebody looks

void SeatModePresenter::refreshSpecialSeatStatus(const Value& push) {
  KXWolfRoomUserModel* user = userOf(push["kanuid"].text());
  // The log is written before the checks, so it also records pushes for users without a record,
  // with an empty text, and those whose op isn't "reback".
  if (m_rules.logsReturn) {
    room().api().log2Kibana("SSXL_INFO", user ? toJson(recordOf(*user)) : "", "通知某人回座11");
  }
  if (!user || push["op"].text() != "reback") return;
  user->user_status = Online;
  redraw();
}

void SeatModePresenter::refreshSeatStickGiftData(const Value& push) {
  KXWolfRoomUserModel* user = userOf(push["kanuid"].text());
  if (!user) return;
  if (const Value gifts = push["stick_gift"]) m_rules.pinsByPlace ? user->pinGifts(gifts) : user->setStickGift(gifts);
  redraw();
}

void SeatModePresenter::syncMaskedUserInfo(const UserId& kanuid, int maskState, const std::string& name,
                                           const std::string& avatar) {
  if (kanuid.empty()) return;
  // All records get the news, not just the one of kanuid, because his picture may also be on gifts
  // pinned to other people's seats.
  for (KXWolfRoomUserModel* user : m_pool->users()) {
    user->updateMaskInfo(kanuid, maskState, name, avatar);
    for (StickGift& pinned : user->stick_gift) {
      if (sameId(pinned.companyInfo["kanuid"], kanuid)) pinned.companyInfo.set("avatar", avatar);
    }
  }
  redraw();
}

void SeatModePresenter::syncUserHeadFrame(const UserId& kanuid, const Value& frame) {
  KXWolfRoomUserModel* user = userOf(kanuid);
  if (!user) return;
  user->headFrame = frame;
  redraw();
}

void SeatModePresenter::levelRoom(const UserId& kanuid) {
  // The pinned gifts go from the records as well as from the heads. If only the heads were told,
  // the next redraw could bring them back from the records.
  for (KXWolfRoomUserModel* user : m_pool->users()) {
    std::erase_if(user->stick_gift,
                  [&](const StickGift& pinned) { return sameId(pinned.companyInfo["kanuid"], kanuid); });
  }
  for (KXModeCommonBaseHead* head : heads()) head->levelRoom(kanuid);
}

void SeatModePresenter::playFollowRoomAlertTips(const UserId& kanuid, const std::string& tips, bool hideArrow) {
  KXWolfRoomModeBasePresenter::playFollowRoomAlertTips(kanuid, tips, hideArrow && m_rules.mayHideArrow);
}

// ---- Taps on empty seats

void SeatModePresenter::refreshSeatApplyStatus(int status, int) {
  setApplied(status == 1);
  redraw();
}

void SeatModePresenter::setApplied(bool applied) {
  m_applying.restart();  // the answer to the application knows less
  m_applied = applied;
}

EmptySeat SeatModePresenter::emptySeat() const {
  // The order decides where several cases hold: a running round hides all offers, and a host who
  // also sits is offered Invite, not Change.
  if (roundRuns()) return EmptySeat::Closed;
  if (room().store().roles.checkSelfIsHost()) return EmptySeat::Invite;
  if (ownSeat()) return EmptySeat::Change;
  return m_applied ? EmptySeat::Applied : EmptySeat::Apply;
}

bool SeatModePresenter::holds(SeatRefusal::Reason reason) const {
  const RoomRoles& roles = room().store().roles;
  switch (reason) {
    case SeatRefusal::BesideHost: return roles.checkSelfIsGuest();
    case SeatRefusal::NoHost: return !roles.isHasHost();
    case SeatRefusal::Waits: return m_applied;
    case SeatRefusal::Always: return true;
  }
  return false;
}

// With UsualRefusals, a user who already waits gets the toast of Waits, but goesOn lets the loop
// finish with false, so the application is still sent. A seated user passes BesideHost and Waits
// without a toast, because their toChange is empty. A reason that goes on doesn't stop a later one
// from refusing.
bool SeatModePresenter::isRefused(std::span<const SeatRefusal> refusals) const {
  for (const SeatRefusal& refusal : refusals) {
    const std::string_view words = ownSeat() ? refusal.toChange : refusal.toApply;
    if (words.empty() || !holds(refusal.reason)) continue;
    room().toast(words, refusal.seconds);
    if (!refusal.goesOn) return true;
  }
  return false;
}

void SeatModePresenter::tapEmptySeat(int position) {
  if (areSeatsClosed()) {
    if (ownSeat()) return room().toast(m_rules.closedToSeated, 2);
    if (!m_rules.closed.empty()) room().page().toast(m_rules.closed);
    return;
  }
  // This comes before the host and the refusals, so in such a mode a host takes a seat like
  // everybody else and the refusals aren't consulted.
  if (m_rules.sitsDirectly) return ownSeat() ? changeSeat(position) : takeSeat(position);
  if (room().store().roles.checkSelfIsHost()) return services.openRoomFunction(KXRoomFunction::InviteList, 0);
  if (isRefused(m_rules.refusals)) return;
  if (ownSeat()) return changeSeat(position);
  applyForSeat();
}

int SeatModePresenter::ownPlace() const {
  const KXWolfRoomUserModel* own = ownSeat();
  return own ? own->position : 0;
}

void SeatModePresenter::endAsking(int from) {
  // Only the request that set the value may clear it. Say one was sent from place 0, the seat 3
  // came before its answer, and a change from 3 was asked for: the late answer carries 0 and
  // leaves the 3 alone.
  if (m_askedFrom == from) m_askedFrom.reset();
}

// A tap on another seat is another wish, and the latest counts.
void SeatModePresenter::takeSeat(int position) {
  room().api().call(op::micStart, {{"flag", m_flag}, {"seatid", position}}, life, [](const ApiReply&) {});
}

void SeatModePresenter::applyForSeat() {
  if (isAsking()) return;
  // Two handlers wait for one reply. This one lives as long as the presenter, so it always ends
  // the asking; the one tied to m_applying is dropped once setApplied has brought newer word from
  // the room.
  const auto told = [this, from = m_askedFrom.emplace(ownPlace())](const ApiReply& reply) {
    endAsking(from);
    if (reply.ok) sayApplied(room(), m_rules.applied, m_rules.appliedFor);
  };
  room().api().call(op::micApply, {{"flag", m_flag}}, life, told, m_applying, [this](const ApiReply& reply) {
    if (!reply.ok) return;
    m_applied = !ownSeat();  // unless the seat came before the answer
    redraw();
  });
  services.openRoomFunction(KXRoomFunction::UpperSeatRemind, 0);
}

void SeatModePresenter::changeSeat(int to) {
  const auto second = std::int64_t(room().page().now());
  // Times are cut to whole seconds. With a rest of 3, a change at 10.9 counts as 10, so a tap at
  // 13.9 is refused (13 - 10 = 3) and one at 14.0 passes. NoRest is -1, so even a second change
  // within the same second passes.
  if (m_lastChange && second - *m_lastChange <= m_rules.changeRest)
    return room().toast("您换座太频繁啦，休息一下再换吧", 2);
  if (!m_rules.sitsDirectly && isAsking()) return;
  // Set only once the tap has passed both checks, so refused taps don't prolong the rest. A
  // request that fails still starts it.
  m_lastChange = second;
  const int from = m_askedFrom.emplace(ownPlace());
  room().api().call(op::changeSeat, {{"flag", m_flag}, {"from", from}, {"to", to}}, life,
                    [this, from](const ApiReply&) { endAsking(from); });
}

// ---- Taps on somebody

void SeatModePresenter::openCard(const KXWolfRoomUserModel& user, bool giftsFirst) const {
  AvatarAction action{.user = user, .showGift = giftsFirst, .giftListId = m_rules.giftAppId};
  // During a round the card gets no flag for leaving the seat, just as the menu then has no
  // Item_SitOff.
  if (!roundRuns()) action.leaveSeatFlag = seatFlag(user);
  services.avatarViewAction(action);
}

int SeatModePresenter::seatFlag(const KXWolfRoomUserModel&) const { return m_flag; }

bool SeatModePresenter::canManage(const KXWolfRoomUserModel& user) const {
  const RoomRoles& roles = room().store().roles;
  const bool isOwner = roles.checkIsRoomOwnerById();
  if (user.kanuid == ownId()) return false;
  // This precedes the owner's right, so with sparesGuest even the owner can't manage the guest of
  // honour. Otherwise the owner manages everybody but himself, and others who run the room only
  // those who don't.
  if (m_rules.sparesGuest && roles.checkIsGuestByKanuId(user.kanuid)) return false;
  return isOwner || (roles.runsRoom() && !roles.runsRoom(user.kanuid));
}

std::vector<menuItem> SeatModePresenter::menuItems(const KXWolfRoomUserModel& user) const {
  std::vector items{user.mic_status == MuteSound ? menuItem::Item_MicOn : menuItem::Item_MicOff};
  if (!roundRuns()) items.push_back(menuItem::Item_SitOff);
  return items;
}

void SeatModePresenter::manage(menuItem chosen, const UserId& kanuid, int flag) {
  using enum menuItem;
  switch (chosen) {
    case Item_SitOff: return room().api().call(op::micDown, {{"remoteid", kanuid}, {"flag", flag}});
    case Item_VideoOn:
    case Item_VideoOff:
      return room().api().call(op::videoChangeStatus, {{"remoteid", kanuid}, {"status", int(chosen == Item_VideoOn)}});
    // Any item not named above ends here and, unless it is Item_MicOn, closes the microphone. A
    // mode whose menuItems adds others has to handle them in its own manage.
    default: return micChangeStatus(room(), kanuid, chosen == Item_MicOn, life, [](const ApiReply&) {});
  }
}

void SeatModePresenter::openMenu(const KXWolfRoomUserModel& user, const HostView& arrow) {
  m_managed = user.kanuid;
  m_managedInRound = roundRuns();
  m_menu = showFunctionMenu(
      room(), *services.menuContainerView, arrow, menuItems(user), life,
      [this, kanuid = user.kanuid, flag = seatFlag(user)](menuItem chosen) { manage(chosen, kanuid, flag); },
      m_rules.menu);
}

}  // namespace kx::room
