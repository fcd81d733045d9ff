/*
 * Puts together the presenters that show gifts, notices, cards and barrage in a small room, and
 * gives them their layers. Those the page calls by name have a member of their own; the others sit
 * untyped in listeners and are simply kept alive. Where a presenter needs the hut or the media, it
 * gets a callback that goes through the page, so the page has to outlive this object. endStay lets
 * part of them go before the object itself ends.
 */
#include "game_room/small_room/SmallRoomComponents.h"

#include <utility>

#include "game_room/core/LayerManager.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/actions/RoomJumps.h"
#include "game_room/core/actions/entryMarks.h"
#include "game_room/core/media/RoomMedia.h"
#include "game_room/modes/love_hut/KXWolfRoomModeLMXWPresenter.h"
#include "game_room/parts/card/RoomMiniCards.h"
#include "game_room/parts/chat/KXWolfRoomComponentChatViewPresenter.h"
#include "game_room/parts/chat/KXWolfRoomCpnBarragePresenter.h"
#include "game_room/parts/dock/KXWolfRoomCpnVideoAudioMenuView.h"
#include "game_room/parts/dock/chatKeyboard.h"
#include "game_room/parts/gifts/KXWolfComponentGift.h"
#include "game_room/parts/gifts/KXWolfComponentGiftPlayer.h"
#include "game_room/parts/gifts/KXWolfFaceGiftViewV2Presenter.h"
#include "game_room/parts/gifts/KXWolfGiftPlayerEffectPresenter.h"
#include "game_room/parts/gifts/KXWolfRoomAllMicGiftEffectPresenter.h"
#include "game_room/parts/gifts/KXWolfRoomBackgroundPresenter.h"
#include "game_room/parts/gifts/KXWolfRoomEffectQueuePresenter.h"
#include "game_room/parts/notices/KXWolfComponentBroadcastPresenter.h"
#include "game_room/parts/notices/KXWolfRoomActivityPresenter.h"
#include "game_room/small_room/KXWolfSmallRoomMain.h"

namespace kx::room {
namespace {

// The hut is looked up at each gift and not once here, because the components are built before the
// join that creates it, and the page drops it before them. A gift that comes without a hut shows
// nothing on the seats.
MicGiftSeats seatsOf(const KXWolfSmallRoomMain& page) {
  return {.showSeatAllMicGiftView =
              [&page](const UserId& kanuid, const MicGift& gift) {
                if (page.hut) page.hut->showSeatAllMicGiftView(kanuid, gift);
              },
          .updateMicGiftNumber =
              [&page](const UserId& kanuid, const MicGift& gift) {
                if (page.hut) page.hut->updateMicGiftNumber(kanuid, gift);
              }};
}

template <class Part, class... Given>
std::shared_ptr<void> listener(RoomContext& room, Given&&... given) {
  // make_shared remembers how to destroy a Part, so the right destructor runs although the list
  // holds shared_ptr<void>.
  return std::make_shared<Part>(room, std::forward<Given>(given)...);
}

}  // namespace

SmallRoomComponents::SmallRoomComponents(KXWolfSmallRoomMain& page) {
  RoomContext& room = page.room;
  const LayerManager& layers = room.layers();
  HostView& seats = layers.getLayerView(LAYER::FACE_GIFT);
  HostView& effects = layers.getLayerView(LAYER::GIFT_EFFECT);
  roomBackgroundManager =
      std::make_unique<KXWolfRoomBackgroundPresenter>(room, layers.getLayerView(LAYER::ROOM_BACKGROUND));
  broadcastPresenter = std::make_unique<KXWolfComponentBroadcastPresenter>(
      room, layers.getLayerView(LAYER::WINDOW), [&room](const std::string& target, const RoomId& roomId) {
        jumptoOtherRoom(room, {.gotoText = withBannerMarks(room, target), .roomId = roomId});
      });
  // A braced list is evaluated from left to right, so the listeners are built in the order
  // written; of two that share a layer, such as the two on effects, the upper one gets it first.
  listeners = {
      listener<KXWolfComponentGift>(room, layers.getLayerView(LAYER::GIFT_KEYBOARD)),
      listener<KXWolfComponentGiftPlayer>(room, effects),
      listener<KXWolfFaceGiftViewV2Presenter>(room, seats),
      listener<KXWolfRoomAllMicGiftEffectPresenter>(room, seats, seatsOf(page)),
      listener<KXWolfGiftPlayerEffectPresenter>(room, effects),
      listener<KXWolfRoomActivityPresenter>(room, layers.getLayerView(LAYER::FRONT_LEVEL)),
      listener<KXWolfRoomEffectQueuePresenter>(room),
      listener<RoomMiniCards>(
          room, [&room](const UserId& kanuid, const std::string& name) { showKeyBoard(room, kanuid, name); }),
      listener<KXWolfRoomCpnBarragePresenter>(room, layers.getLayerView(LAYER::LOW_LEVEL)),
      listener<KXWolfRoomCpnVideoAudioMenuView>(room,
                                                [&page](const LifeSign& owner, auto preview) {
                                                  // media is reached when the preview is asked for,
                                                  // and the page's release ends this listener before
                                                  // media goes.
                                                  page.media->openVideoLivePreviewProcess(owner, std::move(preview));
                                                }),
  };
}
SmallRoomComponents::~SmallRoomComponents() = default;

// Afterwards chatPresenter is null, and the page's showNotices uses it without a check, so no
// notices may be shown after this call. The background and broadcast presenters stay.
void SmallRoomComponents::endStay() {
  listeners.clear();
  chatPresenter.reset();
}

}  // namespace kx::room
