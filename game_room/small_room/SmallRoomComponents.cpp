#include "game_room/small_room/SmallRoomComponents.h"

#include "game_room/core/LayerManager.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/actions/RoomJumps.h"
#include "game_room/core/actions/entryMarks.h"
#include "game_room/core/media/RoomMedia.h"
#include "game_room/modes/love_hut/KXWolfRoomModeLMXWPresenter.h"
#include "game_room/parts/card/RoomMiniCards.h"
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

MicGiftSeats seatsOf(const KXWolfSmallRoomMain& page) {
  return {.showSeatAllMicGiftView =
              [&page](const Value& notice) {
                if (page.hut) page.hut->showSeatAllMicGiftView(notice["kanuid"].text(), MicGift::from(notice));
              },
          .updateMicGiftNumber =
              [&page](const Value& notice) {
                if (page.hut) page.hut->updateMicGiftNumber(notice["kanuid"].text(), MicGift::from(notice));
              }};
}

}  // namespace

void SmallRoomComponents::fill(KXWolfSmallRoomMain& page) {
  RoomContext& room = page.room;
  const LayerManager& layers = room.layers();
  HostView& seats = layers.getLayerView(LAYER::FACE_GIFT);
  HostView& effects = layers.getLayerView(LAYER::GIFT_EFFECT);
  giftManger = std::make_unique<KXWolfComponentGift>(room, layers.getLayerView(LAYER::GIFT_KEYBOARD));
  giftPlayer = std::make_unique<KXWolfComponentGiftPlayer>(room, effects);
  faceGiftViewV2Presenter = std::make_unique<KXWolfFaceGiftViewV2Presenter>(room, seats);
  allMicGiftPresenter = std::make_unique<KXWolfRoomAllMicGiftEffectPresenter>(room, seats, seatsOf(page));
  roomBackgroundManager =
      std::make_unique<KXWolfRoomBackgroundPresenter>(room, layers.getLayerView(LAYER::ROOM_BACKGROUND));
  broadcastPresenter = std::make_unique<KXWolfComponentBroadcastPresenter>(
      room, layers.getLayerView(LAYER::WINDOW), [&room](const std::string& target, const RoomId& roomId) {
        jumptoOtherRoom(room, {.gotoText = withBannerMarks(room, target), .roomId = roomId});
      });

  listeners.push_back(std::make_unique<KXWolfGiftPlayerEffectPresenter>(room, effects));
  listeners.push_back(std::make_unique<KXWolfRoomActivityPresenter>(room, layers.getLayerView(LAYER::FRONT_LEVEL)));
  listeners.push_back(std::make_unique<KXWolfRoomEffectQueuePresenter>(room));
  listeners.push_back(std::make_unique<RoomMiniCards>(
      room, [&room](const UserId& kanuid, const std::string& name) { showKeyBoard(room, kanuid, name); }));
  listeners.push_back(std::make_unique<KXWolfRoomCpnBarragePresenter>(room, layers.getLayerView(LAYER::LOW_LEVEL)));
  listeners.push_back(
      std::make_unique<KXWolfRoomCpnVideoAudioMenuView>(room, [&page](const LifeSign& owner, auto preview) {
        page.media->openVideoLivePreviewProcess(owner, std::move(preview));
      }));
}

void SmallRoomComponents::endStay() {
  giftManger.reset();
  giftPlayer.reset();
  faceGiftViewV2Presenter.reset();
  allMicGiftPresenter.reset();
  chatPresenter.reset();
  listeners.clear();
}

}  // namespace kx::room
