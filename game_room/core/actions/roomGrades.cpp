/*
 * Looks up what belongs to a room's grade, limits how often its message shows, opens the grade
 * pages and follows or unfollows the room. The time of the last question is kept in the phone's
 * preferences under a key for each level. Following goes through the server, and the top bar is
 * told afterwards from the store.
 */
#include "game_room/core/actions/roomGrades.h"

#include <utility>

#include "foundation/events/EventBus.h"
#include "foundation/page/Gotos.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/RoomSettings.h"
#include "game_room/core/api/EntryRows.h"
#include "game_room/core/api/KXWolfRoomApiManager.h"
#include "game_room/core/api/roomCalls.h"
#include "game_room/core/events/TopBarEvents.h"
#include "game_room/core/serviceAddress.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/state/RoomRoles.h"
#include "platform/Host.h"
#include "platform/services/HostNavigator.h"
#include "platform/services/TextStore.h"

namespace kx::room {
namespace {

// Ordered by level, the lowest first, because the level is the index plus one.
constexpr KXRoomGradeConfig grades[] = {
    {"白银", "silverUp.svga"}, {"黄金", "goldUp.svga"}, {"钻石", "diamondUp.svga"}, {"王牌", "KingUp2.svga"}};

std::string gradePage(const RoomContext& room, std::string_view entry) {
  const std::string& address = serviceAddress(room, room.settings().scripts);
  return gotos::entry(address + "MainPage.vela?_bid=1002669&showLoading=0&gotoType=1", entry);
}

}  // namespace

const KXRoomGradeConfig* roomGradeConfig(int level) {
  // Level 1 gives the first entry and level 4 the last; 0 and 5 give nullptr.
  return level >= 1 && level <= int(std::size(grades)) ? &grades[level - 1] : nullptr;
}

std::string gradeFile(const RoomContext& room, std::string_view file) {
  return room.resource("s1/u/dghhcccbf/WolfRoom/" + std::string(file));
}

bool checkRoomGrade(RoomContext& room, int level) {
  constexpr std::int64_t Pause = 12 * 3600;
  TextStore& kept = room.host().preferences;
  const std::string key = "RoomGradeTime" + std::to_string(level);
  const auto now = std::int64_t(room.host().unixTime());
  // A level never asked about reads as 0, which lies far more than twelve hours back.
  const std::int64_t last = Value(kept.get(key, "0")).whole();
  // Written even when the answer is false, so each question starts the pause anew: asked at hours
  // 0, 11 and 22, only the first gets true.
  kept.set(key, std::to_string(now));
  return now - last > Pause;
}

void jumpRoomGradeRule(RoomContext& room) {
  room.host().navigator.open(gradePage(room, "roomGradeRule"), PageAnimation::BottomToTop);
}

void jumpRoomGradeRank(RoomContext& room) {
  room.host().navigator.open(gradePage(room, "roomGradeRank"), PageAnimation::None);
}

// What the server did not do leaves the room as it was.
void atteionAction(RoomContext& room, bool follow) {
  room.api().DDStatistic(follow ? "room001" : "room002");
  followRoom(room, follow, room.life(), [&room](const ApiReply& reply) {
    if (!reply.ok && !reply.error) return;
    KXWolfRoomMsgDataPool& store = room.store();
    // The store decides here, not the wish, so an unfollow gets neither the toast nor the owner's
    // follow.
    if (reply.ok && store.getRoomFavorite() == 1) {
      room.toast("关注成功", 0.5);
      const std::string roomOwner = store.roles.getRoomOwnerId();
      // An owner who follows his own room must not be made to follow himself.
      if (!roomOwner.empty() && !store.roles.checkIsRoomOwnerById()) {
        room.api().call(op::addFollow, {{"remoteid", roomOwner}});
      }
    }
    // Also posted after an error from the server, so that the button shows again what the store
    // holds.
    room.events().post(TopInfoShowFocus{store.getRoomFavorite() == 0});
  });
}
}  // namespace kx::room
