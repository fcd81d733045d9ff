#include "game_room/parts/card/KXWolfUserProfileMain.h"

#include "foundation/page/PageParams.h"
#include "game_room/core/KXWolfBridge.h"
#include "game_room/core/KXWolfBuild.h"
#include "game_room/core/api/KXWolfRoomApiManager.h"
#include "platform/PageHost.h"
#include "platform/services/HostHttpClient.h"
#include "platform/views/PageWindow.h"

namespace kx::room {

struct KXWolfUserProfileMain::NoRoom : MiniCardPage {
  explicit NoRoom(const RoomContext& context)
      : MiniCardPage(context.page(), context.files(), context.bridge().kxVelaHttp(context.settings().game.address),
                     {KXWolfInnerVersion, KXWolfInnerModel}, context.settings().app.address),
        room(context) {}
  std::string pictureUrl(const std::string& id) const override { return room.bridge().pictureUrl(id); }
  void clickLog(std::string_view button) const override { room.api().DDStatistic(button); }
  const RoomContext& room;
};

KXWolfUserProfileMain::KXWolfUserProfileMain(PageHost& page, const RoomSettings& settings)
    : m_room(page, settings), m_in(std::make_unique<NoRoom>(m_room)), m_cards(*m_in) {
  const std::string kanuid = m_room.params().text("kanuid");
  if (kanuid.empty()) {
    page.after(0.1, page.life(), [&page] { page.close(); });
    return;
  }
  m_cards.setOnDismissCallback([&page] { page.close(); });
  m_cards.initUI(page.window(),
                 {.kanuid = kanuid, .type = TYPE_HALL, .roomtype = MiniCardRequest::HallScene, .roomid = "1"});
}

}  // namespace kx::room
