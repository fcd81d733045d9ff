/*
 * Opens the host's gift panel on request from the room's events and keeps it supplied until it
 * closes. Requests pass through showForUser() or showForDefault(), which settle receiver and gift
 * list, or go straight to showGiftPanel(), which makes or reuses the panel, sets its callbacks and
 * shows it. The panel then asks back for parameters and receivers, and its own showing and hiding
 * lead to willShow() and dismiss(). m_opening, m_ext and m_receivers hold what those callbacks
 * answer from, so they are set before the panel is shown.
 */
#include "game_room/parts/gifts/KXWolfComponentGift.h"

#include <algorithm>
#include <utility>

#include "foundation/events/EventBus.h"
#include "foundation/page/PageParams.h"
#include "game_room/core/KXWolfBridge.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/api/PaidActions.h"
#include "game_room/core/api/giftParams.h"
#include "game_room/core/defs/GiftListAppID.h"
#include "game_room/core/events/CardEvents.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/state/OwnUser.h"
#include "game_room/core/state/RoomGifts.h"
#include "game_room/core/state/RoomRoles.h"
#include "game_room/core/state/RoomSwitches.h"
#include "game_room/core/state/SeatedUsers.h"
#include "game_room/core/state/seatList.h"
#include "game_room/core/state/smallRoom.h"
#include "game_room/parts/gifts/PrivilegeGifts.h"
#include "platform/Host.h"
#include "platform/services/HostGiftPanel.h"
#include "platform/services/HostSystem.h"
#include "platform/services/HostUserProfile.h"
#include "platform/values/Json.h"

namespace kx::room {
namespace {

constexpr double BetweenOpenings = 1, ClosingTime = 0.3;
constexpr std::string_view RefusesOwnGifts = "2";

// Lists for one scene, whose gifts are for one person.
bool isForOneReceiver(int listId) {
  switch (listId) {
    case GiftListAppID::GiftAppID_FLWR_Deciding:
    case GiftListAppID::GiftAppID_SSXL_Dating:
    case GiftListAppID::GiftAppID_SSXL_Marring:
    case GiftListAppID::GiftAppID_SSXL_Video_Dating:
    case GiftListAppID::GiftAppID_SSXL_Video_Marring:
    case GiftListAppID::GiftAppID_Kill10:
    case GiftListAppID::GiftAppID_Kill12: return true;
    default: return false;
  }
}

enum RoleTag : int { Others = -1, Owner = 1, Leader = 3, Self = 4 };

RoleTag roleTag(const RoomContext& room, const UserId& kanuid) {
  // The order matters for people with several roles: the own user is Self even as host or owner,
  // and a host who also owns the room is Leader.
  const RoomRoles& roles = room.store().roles;
  if (kanuid.empty()) return Others;
  if (kanuid == room.store().self.getKanuId()) return Self;
  return roles.checkIsHostByKanuId(kanuid) ? Leader : roles.checkIsRoomOwnerById(kanuid) ? Owner : Others;
}

}  // namespace

KXWolfComponentGift::KXWolfComponentGift(RoomContext& room, HostView& layer) : m_room(room), m_layer(layer) {
  EventBus& events = room.events();
  events.on<ShowGiftAndProfilePanel>(m_life, [this](const auto& tapped) { showForUser(tapped); });
  events.on<ShowGiftPanel2Default>(m_life, [this](const auto& opening) { showForDefault(opening); });
  events.on<ShowGiftPanel>(m_life, [this](const auto& opening) { showGiftPanel(opening); });
  events.on<DismissGiftPanel>(m_life, [this](const auto&) { dismissGiftPanel(); });
  events.answer<IsGiftPanelShown>(m_life, [this](const auto&) { return isShown(); });
  events.on<UpdateCurrentOnMicUsers>(m_life, [this](const auto&) { updateCurrentOnMicUsers(); });
  events.on<CoinsChanged>(m_life, [this](const auto&) { showBalance(); });
}

// A panel still on the screen is hidden before the members that its callbacks use are gone.
KXWolfComponentGift::~KXWolfComponentGift() { dismissGiftPanel(); }

// ---- Whom it opens for

void KXWolfComponentGift::showForUser(const ShowGiftAndProfilePanel& tapped) {
  const KXWolfRoomMsgDataPool& store = m_room.store();
  const bool isSmall = isSmallRoom(m_room);
  m_ext = isSmall ? coupleParams(m_room) : Value::map({{"roomTraceId", store.getRoomTraceId()}});
  // A tap on oneself leads to the profile card, if one is wanted, unless the event says to ignore
  // this rule.
  const bool toSelf = tapped.user.kanuid == store.self.getKanuId() && !tapped.ignoresOwnGifts;
  if (!tapped.showsGifts || toSelf) {
    if (tapped.showsCard) {
      m_room.events().post(ShowProfilePanel{
          .kanuid = tapped.user.kanuid, .source = tapped.source, .leaveSeatFlag = tapped.leaveSeatFlag});
    }
    return;
  }
  // Set before showGiftPanel(), which reads it to show or hide the dimmed ground.
  m_isMasked = tapped.onDimGround;
  showGiftPanel({.receiver = tapped.user,
                 .roomId = isSmall ? store.getParentId() : store.getRoomId(),
                 .whiteBackground = true,
                 .giftListId = tapped.giftListId > 0 ? tapped.giftListId
                               : isSmall             ? sweetGiftList(m_room)
                                                     : store.switches.getCurrentGameGiftAppid()});
}

void KXWolfComponentGift::showForDefault(ShowGiftPanel opening) {
  const KXWolfRoomMsgDataPool& store = m_room.store();
  // A reference into the copy of the event, so that a receiver chosen below is the one
  // showGiftPanel() gets.
  Person& receiver = opening.receiver;
  if (opening.giftListId <= 0) opening.giftListId = store.switches.getCurrentGameGiftAppid();
  if (receiver.kanuid.empty())
    receiver = Person::from(store.roles.isHasHost() ? store.roles.getHostInfo() : store.roles.getRoomOwnerInfo());
  if (receiver.kanuid.empty()) return m_room.toast("操作异常", 2);
  const bool toSelf = receiver.kanuid == store.self.getKanuId();
  // If the host app answers "2", the own user can't be the receiver and the first of the others in
  // the game takes the place; with nobody else there, a toast is all that comes. Other answers
  // leave the own user as receiver.
  if (toSelf && m_room.bridge().getBusinessDataFromNative("kxwolf_can_send_self") == RefusesOwnGifts) {
    const auto others = store.seated.getGameInMicUserData({.hostAndGuest = true, .ignoreSelf = true});
    if (others.empty()) return m_room.toast(NoGiftsToSelf, 2);
    receiver = others.front();
  }
  showGiftPanel(opening);
}

// ---- Opening

// Two taps open one panel.
bool KXWolfComponentGift::isOpening() const {
  // After an opening at 10.0 a tap at 10.9 is dropped. From 11.0 on it depends on whether the
  // panel is shown or still loading. The time covers the moment in which the panel reports
  // neither.
  if (m_openedAt && m_room.page().now() - *m_openedAt < BetweenOpenings) return true;
  return isShown() || (m_panel && m_panel->loading && m_panel->loading());
}

bool KXWolfComponentGift::isShown() const { return m_panel && m_panel->shown && m_panel->shown(); }

void KXWolfComponentGift::showGiftPanel(const ShowGiftPanel& opening) {
  const bool isAndroid = m_room.host().system.isAndroid();
  if (isAndroid && isOpening()) return;
  m_openedAt = m_room.page().now();
  // Calls off the removal that dismiss() may have scheduled; without this, a panel reopened within
  // 0.3 s would be destroyed while in use.
  m_closing.restart();
  // Android gets a new panel for each opening. Elsewhere a panel that still exists is used again
  // if it was made for the same gift list.
  if (isAndroid || m_listId != opening.giftListId) m_panel.reset();
  m_opening = opening;
  // Forgets whom the last opening listed, or updateCurrentOnMicUsers() would measure the new panel
  // against old receivers.
  m_receivers = {};
  if (!m_mask) m_mask = m_layer->add<HostView>().fill().background(black(0.3));
  m_mask->hidden(!m_isMasked).sendToBack();
  if (!m_panel) makePanel(opening);
  if (!m_panel) return;

  answerPanel();
  showBalance();
  // makePanel() sets seats only on the newer panel, so its absence marks the older one. That one
  // can't ask for the seats and is handed them here, on Android and if the opening wants more
  // shown.
  const bool isOlder = !m_panel->seats;
  m_panel->show(
      {.id = opening.receiver.kanuid,
       .room = opening.roomId,
       .avatar = m_room.bridge().pictureUrl(opening.receiver.avatar),
       .name = opening.receiver.name,
       .mic = !opening.auctionGifts && !isForOneReceiver(opening.giftListId),
       .seats = isAndroid && isOlder && opening.showsMore ? getInSeatList(m_room) : Value::list(),
       .extra = Value::map({{"showMoreFlag", 1}, {"targetRole", int(roleTag(m_room, opening.receiver.kanuid))}})});
}

void KXWolfComponentGift::makePanel(const ShowGiftPanel& opening) {
  const Host& host = m_room.host();
  const bool isNewer = host.makeWolfGiftPanel && !m_room.bridge().usesOlderGiftPanel();
  const auto& make = isNewer ? host.makeWolfGiftPanel : host.makeGiftPanel;
  // A host may offer no panel at all; m_panel then stays empty and showGiftPanel() stops.
  if (!make) return;
  m_panel = make(*m_layer, opening.giftListId, opening.whiteBackground);
  m_listId = opening.giftListId;
  if (isNewer) m_panel->seats = [this] { return getInSeatList(m_room); };
}

void KXWolfComponentGift::answerPanel() {
  m_roomParams = Value::map(
      {{"roomId", m_opening.roomId}, {"source", m_room.params().text("source")}, {"biz_params", toJson(m_ext)}});
  // sendParams() renews "biz_params" in m_roomParams for the current receiver at each request, so
  // comboParams, which only copies, repeats what the last request left there.
  m_panel->sendParams = [this] { return sendParams(); };
  m_panel->comboParams = [this] { return m_roomParams.copy(); };
  m_panel->listParams = [this] { return listParams(); };
  // What the panel is given is also kept in m_receivers, as the list from which leavers are later
  // taken out.
  m_panel->receivers = [this] { return m_receivers = m_room.store().seated.getGameInMicUsersWithGift(true); };
  m_panel->onWillShow(m_life, [this] { willShow(); });
  m_panel->onWillHide(m_life, [this] {
    if (!isShown()) dismiss();  // else it has been opened again meanwhile
  });
}

Value KXWolfComponentGift::sendParams() {
  m_roomParams.set("biz_params", toJson(giftParams(m_room, m_opening.receiver.kanuid).merge(m_ext)));
  return m_roomParams.copy();
}

Value KXWolfComponentGift::listParams() const {
  const PageParams& page = m_room.params();
  return Value::map({{"source", page.text("source")}, {"ext", page.text("ext")}, {"biz_params", toJson(m_ext)}});
}

// ---- While it is open

void KXWolfComponentGift::willShow() {
  if (m_opening.auctionGifts) showAuctionBar();
  // Made anew at each showing for the current receiver and list, and released by dismiss().
  m_privileges = std::make_unique<PrivilegeGifts>(m_room, *m_layer, m_opening.receiver.kanuid, m_listId);
}

// Coins are spent beside the panel too.
void KXWolfComponentGift::showBalance() const {
  // A panel need not offer setBalance, and this also runs when coins change with no panel there.
  if (m_panel && m_panel->setBalance) m_panel->setBalance(m_room.host().user.balance);
}

void KXWolfComponentGift::showAuctionBar() {
  // The bar is fetched once per opening; dismiss() clears it so that the next one can ask again.
  if (!m_panel || m_auctionBar) return;
  const auto bar = m_room.events().ask(GetAuctionBar{});
  if (!bar || !*bar) return;
  const double board = m_panel->boardHeight ? m_panel->boardHeight() : 0;
  m_layer->insert(*bar);
  m_auctionBar = *bar;
  m_auctionBar->bottom(board);
  // The bar rests on top of the board and starts lower by board and own height: with a board of
  // 300 and a bar of 60 it slides up by 360, from just below the layer's edge.
  const double way = board + m_auctionBar->naturalSize(m_layer->size().width).height;
  m_room.page().animate(*m_auctionBar).y(way, 0).seconds(0.25).curve(Curve::Decel).start();
}

// Who has left goes from the panel's list; who has come since it opened does not join it.
void KXWolfComponentGift::updateCurrentOnMicUsers() {
  if (!m_panel) return;
  const Value now = m_room.store().seated.getGameInMicUsersWithGift(true);
  if (m_receivers) {
    // With 3 and 4 known and 4 and 5 seated now, only 4 stays. If 3 comes back later, the kept
    // list no longer has 3, so it isn't added again. Order and data are those of the known
    // entries.
    Record still = Value::list();
    for (const Value& known : m_receivers.items()) {
      const auto seated = now.items();
      if (std::ranges::any_of(seated, [&](const Value& user) { return sameId(user["kanuid"], known["kanuid"]); }))
        still.add(known);
    }
    m_receivers = still;
  } else {
    // The panel has not asked for its receivers yet, so those seated now become the list to start
    // from.
    m_receivers = now;
  }
  if (m_panel->updateSeats) m_panel->updateSeats(m_receivers);
}

// ---- Closing

void KXWolfComponentGift::dismissGiftPanel() {
  // dismiss() follows in any case, as a panel that is loading or already hidden may still have a
  // mask or bar beside it.
  if (isShown()) m_panel->hide();
  dismiss();
}

void KXWolfComponentGift::dismiss() {
  m_privileges.reset();
  m_mask.reset();
  m_auctionBar.reset();
  // The panel outlives its closing by 0.3 s: dismiss() can be called from the panel's own
  // onWillHide, where destroying it at once would pull it away from under its running callback.
  m_room.page().after(ClosingTime, m_closing, [this] { m_panel.reset(); });
}

}  // namespace kx::room
