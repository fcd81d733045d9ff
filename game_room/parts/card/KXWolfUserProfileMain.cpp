/*
 * Shows the card of one user on a page that has no room of its own. The constructor takes the user
 * from the page's parameters and hands the presenter a NoRoom, which answers the card from those
 * parameters, the bridge and the settings. The page lives as long as its card: a dismissal closes
 * it, and without a user it closes by itself.
 */
#include "game_room/parts/card/KXWolfUserProfileMain.h"

#include "foundation/page/PageParams.h"
#include "game_room/core/KXWolfBridge.h"
#include "game_room/core/KXWolfBuild.h"
#include "game_room/core/ReportLogger.h"
#include "game_room/core/RoomSettings.h"
#include "game_room/core/api/KXWolfRoomApiManager.h"
#include "platform/Host.h"
#include "platform/PageHost.h"
#include "platform/services/HostEventChannel.h"
#include "platform/services/HostHttpClient.h"
#include "platform/values/Json.h"
#include "platform/views/PageWindow.h"

namespace kx::room {
namespace {

// A card of another package's page tells the servers that package's numbers.
KXWolfMiniCardDataProvider::Build buildOf(const PageParams& page) {
  // A number that the page was not given falls back to this package's own.
  return {page.find("bv").whole(KXWolfInnerVersion), int(page.find("bm").whole(KXWolfInnerModel))};
}

// The room under the page that opened the card.
bool liesAboveRoom(const PageParams& page) {
  // "m_ext" may come as JSON text or as a ready value. A "roomid" with text or a "type" of "room"
  // is enough.
  const Value given = page.find("m_ext"), ext = given.isText() ? parseJson(given.text()) : given;
  return !ext["roomid"].text().empty() || ext["type"].text() == "room";
}

}  // namespace

// What is not overridden keeps the defaults of MiniCardPage: no mention, gift panel or seat to
// leave, so those answer false and the card stays.
struct KXWolfUserProfileMain::NoRoom : MiniCardPage {
  explicit NoRoom(const RoomContext& context)
      : MiniCardPage(context.page(), context.files(), context.bridge().kxVelaHttp(context.settings().game),
                     buildOf(context.params()), context.settings().app.address),
        room(context) {}
  std::string pictureUrl(const std::string& id) const override { return room.bridge().pictureUrl(id); }
  bool isHall() const override {
    constexpr int Hall = 1;
    return buildOf(room.params()).model == Hall;
  }
  // As the page that opened the card counts its own.
  void clickLog(std::string_view button) const override { provider.call(cardClickAPI, {{"buttonid", button}}); }
  // Who goes on from there leaves that room for it.
  void open(const std::string& gotoText) const override {
    if (!liesAboveRoom(room.params())) return MiniCardPage::open(gotoText);
    // The target is not opened here but travels as "msg" in the event.
    room.host().events.post("close_wolfgame_room", eventMessage(Value::map({{"roomId", ""}, {"msg", gotoText}})));
  }
  // Stays valid because the page declares m_room before m_in, so the context is built first and
  // destroyed last.
  const RoomContext& room;
};

KXWolfUserProfileMain::KXWolfUserProfileMain(PageHost& page, const RoomSettings& settings)
    : m_room(page, settings), m_in(std::make_unique<NoRoom>(m_room)), m_cards(*m_in) {
  m_room.reports().loadRoomConfigInfo();
  const UserId kanuid = m_room.params().text("kanuid");
  // Without a user no card opens, so no dismissal could ever close the page.
  if (kanuid.empty()) {
    page.after(0.1, page.life(), [&page] { page.close(); });
    return;
  }
  m_cards.setOnDismissCallback([&page] { page.close(); });
  // A missing or other "type" counts as TYPE_HALL. For neither type does readMiniCard look at
  // roles, so the subtype is NobodyOnSelf or NobodyOnUser and manageItems offers nothing.
  m_cards.initUI(page.window(),
                 {.kanuid = kanuid,
                  .type = m_room.params().find("type").whole() == TYPE_ROOM_RANK ? TYPE_ROOM_RANK : TYPE_HALL,
                  .roomtype = MiniCardRequest::HallScene,
                  .roomid = std::string(MiniCardRequest::HallRoom)});
}

}  // namespace kx::room
