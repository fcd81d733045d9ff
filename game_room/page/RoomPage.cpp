/*
 * Opens the main room. The parameters of the page become a RoomEntrance, a mark for this visit is
 * made from user, room and second, and then the configuration is asked for, the room is started
 * and the bridge is called, in that order. The other members take m_room by reference while they
 * are built, so it has to stay declared before them.
 */
#include "game_room/page/RoomPage.h"

#include <string>

#include "foundation/events/EventBus.h"
#include "foundation/page/PageParams.h"
#include "game_room/core/KXWolfBridge.h"
#include "game_room/core/ReportLogger.h"
#include "game_room/core/events/PageEvents.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/state/OwnUser.h"
#include "platform/Host.h"

namespace kx::room {
namespace {

// Texts open no board.
int boardMark(const Value& given) { return given.isNumber() ? int(given.num()) : 0; }

RoomEntrance entranceOf(const PageParams& params) {
  RoomEntrance entrance;
  entrance.roomId = params.text("roomid");
  entrance.enterType = int(params.num("enter_type", 1));
  entrance.followKanuid = params.text("follow_kanuid");
  // A switch is on for exactly 1, so 2 leaves it off just as 0 does. A missing enter_type, in
  // contrast, counts as 1.
  entrance.showFollowTips = params.num("show_follow_tips") == 1;
  entrance.backGotoUrl = params.text("back_gotoUrl");
  entrance.miniProfile = params.num("miniprofile") == 1;
  entrance.muteAudio = params.num("mute_audio") == 1;
  entrance.openGiftPanel = params.num("open_gift_panel") == 1;
  entrance.autoOpenHoneyPage = boardMark(params.find("auto_open_honey_page"));
  entrance.autoOpenHunterPage = boardMark(params.find("auto_open_hunter_page"));
  return entrance;
}

std::string orUnknown(std::string text) { return text.empty() ? "unknow" : text; }

}  // namespace

RoomPage::RoomPage(PageHost& page, const RoomSettings& settings)
    : m_room(page, settings), m_main(m_room), m_giftPlayer(m_room), m_debug(m_room) {
  const RoomEntrance entrance = entranceOf(m_room.params());
  const auto second = std::int64_t(page.host().unixTime());
  // User 5 in room 1001 at second 1700000000 gives "5-1001-1700000000". An empty id becomes
  // "unknow", so the mark keeps its three parts.
  m_room.enterRoomSessionTime =
      orUnknown(m_room.store().self.getKanuId()) + "-" + orUnknown(entrance.roomId) + "-" + std::to_string(second);
  m_room.reports().loadRoomConfigInfo();
  m_main.init(entrance);
  m_room.bridge().enterWolfBusiness();
}

}  // namespace kx::room
