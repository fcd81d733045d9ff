/*
 * Computes measures and texts shared by the room's components. Each function reads the page, the
 * host's system or the store afresh and keeps nothing, so a caller has to ask again after the
 * screen or the game mode has changed.
 */
#include "game_room/core/widgets/looks.h"

#include <chrono>
#include <cstdio>

#include "foundation/page/ScreenMetrics.h"
#include "game_room/core/KXWolfBridge.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/defs/GameMode.h"
#include "game_room/core/defs/ModeRank.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/state/RoomSwitches.h"
#include "platform/Host.h"
#include "platform/services/HostSystem.h"

namespace kx::room {

// Effects are drawn for screens of 375 by 667 points; what does not fit is cut off at both sides alike.
Rect initAnimationPlayerSize(const RoomContext& room) {
  constexpr double Drawn = 375. / 667;
  const double width = room.screen().width, height = room.screen().height;
  // A wider page is filled across and overflows above and below: 800 by 1000 gives a height of
  // 1422.9 and a y of -211.5. Otherwise the height is filled: 375 by 812 gives a width of 456.5
  // and an x of -40.8.
  if (width / height > Drawn) return {0, (height - width / Drawn) / 2, width, width / Drawn};
  const double odd =
      room.host().system.isAndroid() && room.host().system.device == "MI 8" ? 0.5 : 0;  // its screen is not centred
  return {(width - height * Drawn) / 2 - odd, 0, height * Drawn, height};
}

std::string convertSecondToDate(const RoomContext& room, std::int64_t unixSeconds) {
  const std::chrono::sys_seconds local{std::chrono::seconds(unixSeconds + room.host().system.secondsEastOfUtc)};
  // `floor` goes to the earlier day also before 1970, where a plain cast would round towards zero.
  const std::chrono::year_month_day day(std::chrono::floor<std::chrono::days>(local));
  char text[16];
  std::snprintf(text, sizeof text, "%04d-%02u-%02u", int(day.year()), unsigned(day.month()), unsigned(day.day()));
  return text;
}

std::string_view getModeRankEntranceInfo(const RoomContext& room) {
  const KXModeRankType rank = gameMode(room.store().getGameMode()).rank;
  // `None` is tested first, so neither the switches nor `modeRank` are asked about it.
  const bool isOpen = rank != KXModeRankType::None && room.store().switches.isRankTypeOpened(rank);
  return isOpen ? modeRank(rank).rankChangeAnimDes : "魅力之星";
}

double belowDock(const RoomContext& room) { return room.host().system.isIos() ? room.bridge().homeBarHeight() : 0; }

}  // namespace kx::room
