#include "game_room/page/components.h"

#include "game_room/RoomContext.h"
#include "game_room/barrage/KXWolfRoomCpnBarragePresenter.h"
#include "game_room/chat/KXWolfRoomComponentChatViewPresenter.h"
#include "game_room/chat/KXWolfRoomCpnNobilityUpLevelDialog.h"
#include "game_room/chat/KXWolfRoomCpnWorldSendWordPresenter.h"
#include "game_room/dock/KXWolfRoomCpnBottomDockPresenter.h"
#include "game_room/dock/KXWolfRoomCpnBubbleTipPresenter.h"
#include "game_room/dock/KXWolfRoomCpnVideoAudioMenuView.h"
#include "game_room/layers/LayerManager.h"
#include "game_room/leaving/KXWolfRoomCpnFloatWindowPresenter.h"
#include "game_room/media/RoomMedia.h"
#include "game_room/page/KXWolfRoomMain.h"
#include "game_room/people/KXWolfRoomCpnInviteListPresenter.h"
#include "game_room/people/KXWolfRoomCpnOnlineListPresenter.h"
#include "game_room/people/inviteMic.h"
#include "game_room/queue/KXWolfRoomCpnApplyMicPresenter.h"
#include "game_room/seats/KXWolfRoomCpnHostAndGuestPresenterV2.h"
#include "game_room/seats/KXWolfRoomCpnHostPresenter.h"
#include "game_room/seats/hostLevels.h"
#include "game_room/share/KXWolfComponentShare.h"

namespace kx::room {

void fillComponents(KXWolfRoomMain& page) {
  RoomContext& room = page.room;
  RoomComponents& all = page.components;
  all.shareManager = std::make_unique<KXWolfComponentShare>(room);
  all.onlineListManager = std::make_unique<KXWolfRoomCpnOnlineListPresenter>(room);
  all.barrageManger = std::make_unique<KXWolfRoomCpnBarragePresenter>(room, room.layers().getLayerView(LAYER::LOW_LEVEL));
  all.wolfRoomCpnHostViewPresenter = std::make_unique<KXWolfRoomCpnHostViewPresenter>(room);
  all.micSwitchPresenter = std::make_unique<KXWolfRoomCpnVideoAudioMenuView>(room, [&page](const LifeSign& owner, auto preview) {
    page.media->openVideoLivePreviewProcess(owner, std::move(preview));
  });
  all.floatWindowPresenter = std::make_unique<KXWolfRoomCpnFloatWindowPresenter>(room);
  all.worldSendWordPresenter = std::make_unique<KXWolfRoomCpnWorldSendWordPresenter>(
      room, [&all](const Value& word) { all.broadcastPresenter->addBroadcast(word); });
  all.roomBottomPresenter = std::make_unique<KXWolfRoomCpnBottomDockPresenter>(room, std::make_unique<SetWindow>());

  all.gameGuestInviteList = std::make_unique<KXWolfRoomCpnInviteListPresenter>(room);
  all.upperSeatRemindDialog = std::make_unique<KXWolfRoomUpperSeatRemindDialog>(room);
  all.nobilityDialog = std::make_unique<KXWolfRoomCpnNobilityUpLevelDialog>(room);
  all.bubbleTipPresenter = std::make_unique<KXWolfRoomCpnBubbleTipPresenter>(room);
}

std::unique_ptr<SeatBar> makeSeatBar(RoomContext& room, bool single, const SeatBarActions& actions) {
  if (single) return std::make_unique<KXWolfRoomCpnHostPresenter>(room, actions);
  return std::make_unique<KXWolfRoomCpnHostAndGuestPresenterV2>(room, actions);
}

std::unique_ptr<ChatView> makeChatView(RoomContext& room, const ChatPlace& place, std::function<void(const ChatCell&)> tapped) {
  return std::make_unique<KXWolfRoomComponentChatViewPresenter>(room, place, std::move(tapped));
}

std::unique_ptr<ApplyQueue> makeApplyQueue(RoomContext& room, const MicQueueQuestions& questions) {
  return std::make_unique<KXWolfRoomCpnApplyMicPresenter>(room, questions);
}

}  // namespace kx::room
