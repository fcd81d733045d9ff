/*
 * Opens user cards inside a room and answers them from the room's state. A ShowProfilePanel event
 * reaches showMiniProfile, which turns it into a MiniCardRequest for the presenter; the presenter
 * was given this object as its page, so a card's questions and wishes come back to the overrides
 * below. Questions are answered from the store at the moment they are asked. Wishes go out as
 * events or server calls and return true at once, which tells the card that the page could take
 * them.
 */
#include "game_room/parts/card/RoomMiniCards.h"

#include "foundation/events/EventBus.h"
#include "foundation/logs/reportCheckError.h"
#include "game_room/core/KXWolfBridge.h"
#include "game_room/core/KXWolfBuild.h"
#include "game_room/core/LayerManager.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/RoomSettings.h"
#include "game_room/core/RunningMode.h"
#include "game_room/core/actions/userCards.h"
#include "game_room/core/api/KXWolfRoomApiManager.h"
#include "game_room/core/api/SeatRows.h"
#include "game_room/core/defs/GameMode.h"
#include "game_room/core/events/ActivityEvents.h"
#include "game_room/core/events/CardEvents.h"
#include "game_room/core/events/GiftEvents.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/state/RoomRoles.h"
#include "game_room/core/state/RoomSwitches.h"
#include "game_room/core/state/SeatedUsers.h"
#include "game_room/core/state/smallRoom.h"
#include "platform/Host.h"
#include "platform/PageHost.h"
#include "platform/services/HostEventChannel.h"
#include "platform/services/HostHttpClient.h"
#include "platform/views/PageWindow.h"

namespace kx::room {

RoomMiniCards::RoomMiniCards(RoomContext& room, Mention mention)
    : MiniCardPage(room.page(), room.files(), room.bridge().kxVelaHttp(room.settings().game),
                   {KXWolfInnerVersion, KXWolfInnerModel}, room.settings().app.address),
      m_room(room),
      m_mention(std::move(mention)),
      m_cards(*this) {
  // Bound to m_life, so that events stop coming here once this object has gone.
  room.events().on<ShowProfilePanel>(m_life, [this](const ShowProfilePanel& whose) { showMiniProfile(whose); });
}

void RoomMiniCards::showMiniProfile(const ShowProfilePanel& whose) {
  const bool isSmall = isSmallRoom(m_room);
  // The running mode may be missing; the room then counts as one without video.
  const bool hasVideo = m_room.running.mode && m_room.running.mode->getGameMediaType() == 1;
  // On the window the card lies above the whole page, otherwise in the room's middle layer.
  HostView& layer = whose.onWindow ? static_cast<HostView&>(m_room.page().window())
                                   : m_room.layers().getLayerView(LAYER::MIDDLE_LEVEL);
  // The scene is chosen in order: hall, small room, video, audio. The type looks only at the small
  // room, so a card from the hall opened there has TYPE_ROOM_LMXW, yet reports HallScene and room
  // "1". The role is 0 from the hall or when the event does not want it shown.
  m_cards.initUI(
      layer, {.kanuid = whose.kanuid,
              .type = isSmall ? int(TYPE_ROOM_LMXW) : whose.source,
              .roomtype = whose.isFromHall ? MiniCardRequest::HallScene
                          : isSmall        ? MiniCardRequest::SmallRoom
                          : hasVideo       ? MiniCardRequest::VideoRoom
                                           : MiniCardRequest::AudioRoom,
              .roomid = whose.isFromHall ? std::string(MiniCardRequest::HallRoom) : m_room.store().getRoomId(),
              .giftPanelMaskFlag = whose.giftPanelMaskFlag,
              .clientRole = whose.isFromHall || !whose.showsRole ? 0 : m_room.store().roles.getUserRole(whose.kanuid),
              .leaveSeatFlag = whose.leaveSeatFlag});
}

// ---- The room as cards see it

std::string RoomMiniCards::pictureUrl(const std::string& idOrAddress) const {
  return m_room.bridge().pictureUrl(idOrAddress);
}
// Makes manageItems drop the invitation while any game is played.
bool RoomMiniCards::playsGame() const { return gameMode(m_room.store().getGameMode()).is(GameMode::AnyGame); }
bool RoomMiniCards::sendsOwnGifts() const { return m_room.store().switches.getGameIgnoreSelfGiftState(); }
bool RoomMiniCards::isHost(const UserId& kanuid) const { return m_room.store().roles.checkIsHostByKanuId(kanuid); }
// An empty room id means that the viewer is in no room.
bool RoomMiniCards::isInRoom() const { return !m_room.store().getRoomId().empty(); }
// Without a guest the name is empty, and KXWolfMiniCardManageMenusView then invites without asking
// whom to replace.
std::string RoomMiniCards::guestName() const { return m_room.store().roles.getGuestInfo()["name"].text(); }

// Counted through the room's api, where NoRoom uses the card's own provider.
void RoomMiniCards::clickLog(std::string_view button) const { m_room.api().DDStatistic(button); }

void RoomMiniCards::opened(const MiniCardData& card) const {
  checkColors(m_room.page(), m_room.trace(), card.user());
  reportUserClick(m_room, "click_mini_card", card.person);
}

// ---- What can be done

bool RoomMiniCards::mention(const MiniCardData& card) const {
  // Called without a check, so the constructor needs a callable `mention`.
  m_mention(card.opened.kanuid, card.person.name);
  return true;
}

bool RoomMiniCards::openGifts(const MiniCardData& card) const {
  // The panel opens for the card's user and keeps the type with which the card was opened as its
  // source. Only a flag of exactly 1 dims the ground.
  m_room.events().post(ShowGiftAndProfilePanel{.user = card.person,
                                               .source = card.opened.type,
                                               .ignoresOwnGifts = true,
                                               .onDimGround = card.opened.giftPanelMaskFlag == 1});
  return true;
}

bool RoomMiniCards::leaveSeat(int flag) const {
  // True means that the request was sent; the server's answer is not awaited.
  m_room.api().call(op::micStop, {{"flag", flag}, {"reason", 1}});
  return true;
}

bool RoomMiniCards::showRelations(const UserId& kanuid) const {
  m_room.events().post(MyRelationEvent{kanuid});
  return true;
}

bool RoomMiniCards::openCard(const UserId& kanuid) const {
  // Comes back through the listener in the constructor and so opens by the same path as the first
  // card. With showsRole false its clientRole is 0, whatever the user is in this room.
  m_room.events().post(ShowProfilePanel{.kanuid = kanuid, .showsRole = false});
  return true;
}

bool RoomMiniCards::showWolfBaby() const {
  // Goes out on the host's channel, not on the room's own events as the wishes above do.
  m_room.host().events.post("Show_WolfBaby_Page", eventMessage());
  return true;
}

}  // namespace kx::room
