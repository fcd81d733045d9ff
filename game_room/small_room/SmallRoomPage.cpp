/*
 * Starts the small room: loads the report settings, hands the ids from the page's parameters to
 * m_main and then tells the bridge that the business has begun.
 */
#include "game_room/small_room/SmallRoomPage.h"

#include "foundation/page/PageParams.h"
#include "game_room/core/KXWolfBridge.h"
#include "game_room/core/ReportLogger.h"

namespace kx::room {

SmallRoomPage::SmallRoomPage(PageHost& page, const RoomSettings& settings)
    : m_room(page, settings), m_main(m_room), m_debug(m_room) {
  m_room.reports().loadRoomConfigInfo();
  const PageParams& params = m_room.params();
  m_main.init(params.text("roomid"), params.text("parentRoomId"), params.text("inner_source"));
  m_room.bridge().enterWolfBusiness();
}

}  // namespace kx::room
