#include "game_room/page/KXWolfRoomMain.h"

#include <string>

#include "game_room/core/RoomContext.h"
#include "game_room/core/actions/userCards.h"
#include "game_room/core/api/KXWolfRoomApiManager.h"
#include "game_room/core/api/RoomRows.h"
#include "game_room/core/media/KXWolfRoomSoundManager.h"
#include "game_room/core/media/RoomMedia.h"
#include "game_room/core/messages/KXWolfIMManager.h"
#include "game_room/page/ChatActions.h"
#include "game_room/page/ExtraInfo.h"
#include "game_room/page/GameExpandController.h"
#include "game_room/page/KXWolfRoomFollowManager.h"
#include "game_room/page/ModeHost.h"
#include "game_room/page/RoomBubbles.h"
#include "game_room/page/RoomEntrances.h"
#include "game_room/page/RoomEntry.h"
#include "game_room/page/RoomFeatures.h"
#include "game_room/page/leaving/RoomExit.h"
#include "game_room/page/leaving/RoomHostEvents.h"

namespace kx::room {

KXWolfRoomMain::KXWolfRoomMain(RoomContext& given)
    : room(given),
      frame(*this),
      sound(std::make_unique<KXWolfRoomSoundManager>(room)),
      im(std::make_unique<KXWolfIMManager>(room)),
      follow(std::make_unique<KXWolfRoomFollowManager>(room)),
      media(std::make_unique<RoomMedia>(
          room, *sound, state,
          [this](const RoomMedia::Volumes& heard) { components.hostAndGuestPresenter->displayVoiceEffect(heard); })),
      wideChat(std::make_unique<GameExpandController>(*this)),
      modes(std::make_unique<ModeHost>(*this)),
      chatActions(std::make_unique<ChatActions>(*this)),
      entrances(std::make_unique<RoomEntrances>(*this)),
      bubbles(std::make_unique<RoomBubbles>(*this)),
      features(std::make_unique<RoomFeatures>(*this)),
      extraInfo(std::make_unique<ExtraInfo>(*this)),
      entry(std::make_unique<RoomEntry>(*this)),
      hostEvents(std::make_unique<RoomHostEvents>(*this)),
      exit(std::make_unique<RoomExit>(*this)) {
  room.running.page = this;
}

KXWolfRoomMain::~KXWolfRoomMain() { room.running.page = nullptr; }

void KXWolfRoomMain::init(const RoomEntrance& entrance) { entry->init(entrance); }

void KXWolfRoomMain::closeRoom(const Closing& closing) { exit->closeRoom(closing); }
bool KXWolfRoomMain::switchGameMode(GameType type, ModeSwitch how) { return modes->switchGameMode(type, how); }
void KXWolfRoomMain::syncGameData(const RoomSync& sync) { modes->syncGameData(sync); }
void KXWolfRoomMain::setupRtcData(const Value& roomInfo) { media->setupRtcData(roomInfo); }
void KXWolfRoomMain::refreshMicStatusUI(const MicRefresh& what) { media->refreshMicStatusUI(what); }
void KXWolfRoomMain::refreshRankBubble() { bubbles->refreshRankBubble(); }
void KXWolfRoomMain::familyBattleBeginBubble(std::string_view text) {
  bubbles->familyBattleBeginBubble(std::string(text));
}
void KXWolfRoomMain::updateShowRoomInfo() { features->updateShowRoomInfo(); }
void KXWolfRoomMain::showRoomInfo(const Value& showId, const Value& isGood) { extraInfo->showRoomInfo(showId, isGood); }
std::string KXWolfRoomMain::willChangeGameAlertData() { return modes->willChangeGameAlertData(); }
Value KXWolfRoomMain::setClientRoleInExtraData(const Value& kanuid, const Value& extra) {
  return withClientRole(room, kanuid, extra);
}

// Not for somebody who has just been sent out of a room.
void KXWolfRoomMain::showShareManager(std::string_view scene, std::string_view activityType,
                                      std::string_view activityId) {
  room.api().call(op::queryUserKickStatus, {}, life,
                  [this, scene = std::string(scene), type = std::string(activityType),
                   id = std::string(activityId)](const ApiReply& reply) {
                    if (reply.ok) components.shareManager->showBuninessShareView(state.roomId, scene, type, id);
                  });
}

}  // namespace kx::room
