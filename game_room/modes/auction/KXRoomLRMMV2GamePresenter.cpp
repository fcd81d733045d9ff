/*
 * Taps in the auction become server calls, questions, menus or sheets here, after a look at the
 * data pool and at the own user's role. The host's button runs through decide(), which asks its
 * questions one after another and finishes in next() or end(). Bids and seat requests check the
 * present state first, because a push may have changed it since the view was drawn. Open cards,
 * menus and sheets sit in owned members, so a change of stage, host or seller can take them down.
 * Answers that need this object are bound to m_life.
 */
#include "game_room/modes/auction/KXRoomLRMMV2GamePresenter.h"

#include <string_view>
#include <utility>
#include <vector>

#include "foundation/color/palette.h"
#include "foundation/events/EventBus.h"
#include "foundation/question/QuestionCard.h"
#include "foundation/sheet/PopoverContainerView.h"
#include "foundation/widgets/coverPage.h"
#include "game_room/core/LayerManager.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/api/KXWolfRoomApiManager.h"
#include "game_room/core/api/ModeRows.h"
#include "game_room/core/api/PaidActions.h"
#include "game_room/core/api/SeatRows.h"
#include "game_room/core/api/roomCalls.h"
#include "game_room/core/defs/GiftListAppID.h"
#include "game_room/core/events/GiftEvents.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/state/OwnUser.h"
#include "game_room/core/state/RoomRoles.h"
#include "game_room/modes/KXRoomInstructionView.h"
#include "game_room/modes/ModeServices.h"
#include "game_room/modes/auction/KXWolfRoomModeLRMMV2AuctionList.h"
#include "game_room/modes/auction/KXWolfRoomModeLRMMV2AuctionRecord.h"
#include "game_room/modes/auction/KXWolfRoomModeLRMMV2AuctionSetView.h"
#include "game_room/parts/seats/KXWolfComponenFunctionMenuView.h"
#include "platform/views/HostLinearLayout.h"

namespace kx::room {

// Declared outside the unnamed namespace because the header names it for ask(). The cancel text
// isn't always the harmless answer: for EnterStageTwo it leads towards the deal.
struct AuctionQuestion {
  std::string_view message, cancel, confirm;
};

namespace {

constexpr int GiftList = int(GiftListAppID::GiftAppID_LRMMV2);
constexpr int CardFromRank = 3;
constexpr double RulesHeightByWidth = 2.64;

constexpr AuctionQuestion EnterStageTwo{
    "当前嘉宾已达到专属关系阶段条件，是否进入专属关系阶段，进入该阶段达到要求将获得独一无二的专属关系哦~",
    "不进入，现在成交", "下一阶段"};
// Asked after the host has refused the second stage. Here confirm goes on to that stage and cancel
// ends the auction, the other way round from DealTooEarly.
constexpr AuctionQuestion GiveUpRelation{
    "当前嘉宾已达到解锁专属关系的火爆值，现在成交，将结束此场拍卖，游戏嘉宾也将不会获得专属关系，是否现在成交？",
    "现在成交", "进入下一阶段"};
constexpr AuctionQuestion DealTooEarly{"当前嘉宾还未达到解锁专属关系阶段的条件，成交后，将结束这场拍卖，是否现在成交？",
                                       "再等等", "成交"};
constexpr AuctionQuestion NoDeal{"流拍后，嘉宾将下麦，确定流拍吗", "再等等", "流拍"};
constexpr AuctionQuestion LastDeal{"成交后，游戏结束，嘉宾将下麦，是否成交？", "再等等", "成交"};
constexpr AuctionQuestion LastDealTooEarly{"当前嘉宾还未达到专属关系火爆值，成交后，游戏结束，嘉宾将下麦，是否成交？",
                                           "再等等", "成交"};

}  // namespace

// Both arguments are kept as references, so the services and the pool must outlive the presenter.
KXRoomLRMMV2GamePresenter::KXRoomLRMMV2GamePresenter(const ModeServices& services, KXWolfRoomModeLRMMV2DataPool& pool)
    : m_services(services), m_pool(pool), m_bids(services.room.page().loop()) {}

RoomContext& KXRoomLRMMV2GamePresenter::room() const { return m_services.room; }

// ---- The own user

bool KXRoomLRMMV2GamePresenter::isSelf(const UserId& kanuid) const { return room().store().self.getKanuId() == kanuid; }

bool KXRoomLRMMV2GamePresenter::isHost() const { return room().store().roles.checkSelfIsHost(); }

// Without an argument it stands for the own user, as isAbove() and showMenu() use it. The owner is
// checked first, so he stays RoomOwner even if he counts as a manager too.
KXRoomLRMMV2GamePresenter::Identity KXRoomLRMMV2GamePresenter::identityOf(const Value& kanuid) const {
  const RoomRoles& roles = room().store().roles;
  if (roles.checkIsRoomOwnerById(kanuid)) return RoomOwner;
  return roles.checkIsRoomManagerByKanuId(kanuid) ? RoomManager : Audience;
}

// A smaller number is a higher rank. A manager (2) is above the audience (3), but not above
// another manager, since 2 < 2 is false.
bool KXRoomLRMMV2GamePresenter::isAbove(const KXRoomLRMMV2PlayerInfo& player) const {
  return !isSelf(player.kanuid) && identityOf() < identityOf(player.kanuid);
}

// ---- The seller's seat

void KXRoomLRMMV2GamePresenter::tapEmptySeat() {
  const RoomRoles& roles = room().store().roles;
  // The host doesn't apply for the seat; he gets the list to invite somebody. This has to come
  // before the checks below, which are for applicants.
  if (isHost()) return m_services.openRoomFunction(KXRoomFunction::InviteList, 0);
  // A tap while the request is under way gets a hint. Once the application is known to be waiting,
  // the next line ignores further taps silently.
  if (m_isApplying) return room().toast("请不要频繁申请", 2);
  if (m_isApplied) return;
  if (!roles.isHasHost()) return room().toast("没有主持人时无法申请成为游戏嘉宾", 2);
  if (roles.checkSelfIsGuest()) return room().toast("您当前正在嘉宾位，无法成为拍卖嘉宾，请离座后尝试", 3);
  applyForSeat();
}

// The flag goes up before the call, so that a second tap can't send another request. The answer
// lowers it whether it succeeded or not, and after a failure he can try again.
void KXRoomLRMMV2GamePresenter::applyForSeat() {
  using Define = KXRoomLRMMV2Define;
  m_isApplying = true;
  room().api().call(op::micApply, {{"flag", Define::SeatFlag}, {"flag_role", Define::SellerRole}}, m_life,
                    [this](const ApiReply& reply) {
                      m_isApplying = false;
                      if (reply.ok) sayApplied(room(), "申请成功，房主或管理员同意后即可入座", 3);
                    });
  // Opens at once, without waiting for the server's answer.
  m_services.openRoomFunction(KXRoomFunction::UpperSeatRemind, 0);
}

// The seller is tested before he is read, as the seat can be empty.
bool KXRoomLRMMV2GamePresenter::isSelling() const {
  const AuctionPlayer& seller = m_pool.sellerInfo;
  return m_pool.currentGameStep == AuctionSetting && seller && isSelf(seller->kanuid);
}

// ---- Bidding

void KXRoomLRMMV2GamePresenter::join() const {
  // Counted at the tap, even if the conditions below then keep the gift panel closed.
  room().api().DDStatistic("newpaimai003");
  showPopupSendGift();
}

void KXRoomLRMMV2GamePresenter::showPopupSendGift() const {
  const AuctionPlayer& seller = m_pool.sellerInfo;
  // Nothing opens in AuctionSetting or AuctionStepTwo, or without a seller to receive the gift.
  if (m_pool.currentGameStep != AuctionStarted || !seller || !m_pool.isSynced) return;
  room().events().post(ShowGiftPanel{.receiver = *seller,
                                     .roomId = room().store().getRoomId(),
                                     .whiteBackground = true,
                                     .giftListId = GiftList,
                                     .auctionGifts = true});
}

void KXRoomLRMMV2GamePresenter::bid(HostView& button, const AuctionData& auction, const std::string& seller,
                                    std::string refused) {
  // The seller and the offer come from the panel that was tapped. Both must still match the pool,
  // or the gift would go to somebody who has left or at terms that no longer hold.
  const bool isOnSale = m_pool.sellerInfo && m_pool.sellerInfo->kanuid == seller && m_pool.auctionData &&
                        m_pool.auctionData->offer() == auction.offer();
  if (!isOnSale) return;  // the panel may take a moment to go
  const PaidGift gift{.giftId = auction.giftId,
                      .appId = GiftList,
                      .receiver = seller,
                      .price = auction.giftPrice,
                      .refused = std::move(refused)};
  const auto count = [this, button = Ref<HostView>(button)] { m_bids.add(*button); };
  // Without a card in return m_question keeps what it held. With one, it is stored so that
  // stageChanged() can take the question away.
  QuestionCard* asked = sendGiftWithApi(room(), gift, "lrmmV2sendGiftAlertTime", m_life, {}, count);
  if (asked) m_question = *asked;
}

// ---- The host decides

void KXRoomLRMMV2GamePresenter::decide() {
  // In the second stage there is nothing further to go on to, so a confirmed answer ends the
  // auction. The pool picks the wording: LastDeal if hasUnLockRelation7() holds, otherwise
  // LastDealTooEarly.
  if (m_pool.currentGameStep != AuctionStepTwo) return decide(false, false);
  ask(m_pool.hasUnLockRelation7() ? LastDeal : LastDealTooEarly, [this] { end(); });
}

// Bids arrive while he thinks. So each answer looks at the auction again, and a question that has come up meanwhile is
// asked too.
void KXRoomLRMMV2GamePresenter::decide(bool endsWithoutGift, bool endsLocked) {
  // The two flags remember what the host has already confirmed. Say there is no gift: NoDeal is
  // asked. If a first gift arrives before he confirms, decide(true, false) passes this block and
  // asks DealTooEarly instead of ending. Confirming that calls decide(true, true), which ends
  // unless the second stage has been unlocked by then.
  if (!m_pool.hasGift()) {
    if (endsWithoutGift) return end();
    return ask(NoDeal, [this, endsLocked] { decide(true, endsLocked); });
  }
  if (!m_pool.hasUnLockStep2()) {
    if (endsLocked) return end();
    return ask(DealTooEarly, [this, endsWithoutGift] { decide(endsWithoutGift, true); });
  }
  const auto goOn = [this] { next(); };
  // The second action belongs to the cancel button, which means a deal now. The relation is looked
  // up when he answers, not when the card opens: still locked, the auction ends at once; unlocked,
  // GiveUpRelation is asked first.
  ask(EnterStageTwo, goOn, [this, goOn] {
    if (!m_pool.hasUnLockRelation7()) return end();
    ask(GiveUpRelation, goOn, [this] { end(); });
  });
}

void KXRoomLRMMV2GamePresenter::ask(const AuctionQuestion& question, std::function<void()> confirm,
                                    std::function<void()> cancel) {
  // Several questions give no cancel action. Calling an empty std::function would throw, so the
  // wrapper tests it first; the guard ties the action to m_life.
  const auto ours = [this](std::function<void()> action) {
    return m_life.guard([action = std::move(action)] {
      if (action) action();
    });
  };
  // The namespace is written out because the member ask() hides the free function. One member
  // holds the card, so a follow-up question takes the place of the one before.
  m_decision = kx::ask(room().page(),
                       {.title = "确认",
                        .message = StyledText().add(question.message, Quiet),
                        .answers = {{std::string(question.cancel), ours(std::move(cancel))},
                                    {std::string(question.confirm), ours(std::move(confirm)), QuestionCard::Confirm}}});
}

// Just the host's own question goes; a question about a bid belongs to the bidder and stays.
void KXRoomLRMMV2GamePresenter::hostChanged() {
  if (!isHost()) m_decision.reset();
}

void KXRoomLRMMV2GamePresenter::next() const { room().api().call(op::lrmmV2NextStep); }
void KXRoomLRMMV2GamePresenter::end() const { room().api().call(op::lrmmV2End); }

// ---- Somebody's card and menu

void KXRoomLRMMV2GamePresenter::onClickHeadIcon(const KXRoomLRMMV2PlayerInfo& player,
                                                std::optional<int> leaveSeatFlag) const {
  m_services.avatarViewAction({.user = player, .giftListId = GiftList, .leaveSeatFlag = leaveSeatFlag});
}

void KXRoomLRMMV2GamePresenter::showMenu(const KXRoomLRMMV2PlayerInfo& player, const HostView& arrow) {
  // Nobody gets a menu for himself. Others need to be the host, the owner or a manager.
  if (isSelf(player.kanuid) || (!isHost() && identityOf() == Audience)) return;
  // The item offers the opposite of the present state: a muted player gets Item_MicOn, any other
  // one Item_MicOff.
  std::vector items{player.mic_status == MuteSound ? menuItem::Item_MicOn : menuItem::Item_MicOff};
  const AuctionPlayer& seller = m_pool.sellerInfo;
  // The seller can be sent from his seat just while he is still setting up. Once the auction has
  // started, the menu holds the microphone item alone.
  if (m_pool.currentGameStep == AuctionSetting && seller && seller->kanuid == player.kanuid)
    items.push_back(menuItem::Item_SitOff);
  // The id is copied, since the choice comes later and the player reference may have ended by
  // then.
  const auto choose = [this, kanuid = player.kanuid](menuItem chosen) {
    if (chosen == menuItem::Item_SitOff) {
      room().api().call(op::micDown, {{"remoteid", kanuid}, {"flag", KXRoomLRMMV2Define::SeatFlag}});
    } else {
      micChangeStatus(room(), kanuid, chosen == menuItem::Item_MicOn, m_life, [](const ApiReply&) {});
    }
  };
  m_menu = showFunctionMenu(room(), *m_services.menuContainerView, arrow, items, m_life, choose);
}

// ---- Sheets and pages

void KXRoomLRMMV2GamePresenter::showV2AuctionRank() {
  // A sheet without a parent is no longer on screen, so a new one may open even though m_rank is
  // still set.
  if (m_rank && m_rank->parent()) return;
  PopoverContainerView& sheet = openSheet(room().page(), m_services.beforeGameContainerView.get());
  m_rank = sheet;
  // The gift panel waits until the ranking sheet has gone. The action is therefore registered
  // before dismiss() is called.
  const auto joinAfter = [this, &sheet] { sheet.didDisappear(m_life, [this] { showPopupSendGift(); }).dismiss(); };
  sheet.ground(black(0.4)).panel().corner(10, Corners::Top).clip();
  sheet.panel().add<KXWolfRoomModeLRMMV2AuctionList>(
      *this, [&sheet] { sheet.dismiss(false); }, joinAfter);
}

// The server tells the others while somebody chooses what to sell, and must hear of every end of it.
void KXRoomLRMMV2GamePresenter::showV2AuctionSet() {
  room().api().DDStatistic("newpaimai001");
  // The order matters: if a sheet is open, the exchange isn't reached and the flag stays down.
  // Otherwise it raises the flag and returns the old value, so a second tap during the call stops
  // here.
  if ((m_set && m_set->parent()) || std::exchange(m_isOpeningSet, true)) return;
  room().api().call(op::getAuctionRelationList, {}, m_life, [this](const ApiReply& reply) {
    m_isOpeningSet = false;
    // He may have left the seat, or the auction may have begun, while the list was loading. So
    // isSelling() is asked now, and if it fails the server is told that the setting is over.
    if (reply.ok && isSelling()) return openSet(reply.data);
    room().api().call(op::lrmmV2CloseSetting);
  });
}

void KXRoomLRMMV2GamePresenter::sellerLeft() {
  // This has to come before the reset, after which m_set can't tell whether a sheet was open.
  if (m_set && m_set->parent()) room().api().call(op::lrmmV2CloseSetting);
  m_set.reset();
  stageChanged();  // nothing that was asked about him holds
}

void KXRoomLRMMV2GamePresenter::openSet(const Value& offers) {
  PopoverContainerView& sheet = openSheet(room().page(), &room().layers().getLayerView(LAYER::MIDDLE_LEVEL));
  m_set = sheet;
  sheet.didDisappear(m_life, [this] { room().api().call(op::lrmmV2CloseSetting); });
  sheet.ground(black(0.4)).panel().corner(10, Corners::Top).clip();
  sheet.panel().add<KXWolfRoomModeLRMMV2AuctionSetView>(room(), offers, [&sheet] { sheet.dismiss(false); });
}

void KXRoomLRMMV2GamePresenter::showV2RecordView() {
  room().api().DDStatistic("newpaimai008");
  // The record page hands over an id alone, so the other fields of the user keep their defaults.
  const auto openCard = [this](const UserId& kanuid) {
    m_services.avatarViewAction({.user = {.kanuid = kanuid}, .source = CardFromRank});
  };
  m_records.reset();  // the last one gives the status bar back
  m_records = m_services.beforeGameContainerView->add<KXWolfRoomModeLRMMV2AuctionRecord>(room(), openCard);
  coverPage(*m_records);
}

void KXRoomLRMMV2GamePresenter::showInstruction() const {
  // The full name is needed: inside the class, showInstruction means this member.
  kx::room::showInstruction(room(), "auction_rules", RulesHeightByWidth);
}

}  // namespace kx::room
