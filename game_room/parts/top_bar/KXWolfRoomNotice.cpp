/*
 * Opens a sheet with the room's notice, then asks the server whether the platform's rules should
 * stand there instead. The given text shows at once, so there is something to read before the
 * answer, and it stays if the call fails.
 */
#include "game_room/parts/top_bar/KXWolfRoomNotice.h"

#include "foundation/page/ScreenMetrics.h"
#include "foundation/sheet/PopoverContainerView.h"
#include "game_room/core/LayerManager.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/api/EntryRows.h"
#include "game_room/core/api/KXWolfRoomApiManager.h"
#include "game_room/core/defs/RoomColors.h"
#include "platform/views/HostLabel.h"
#include "platform/views/HostLinearLayout.h"
#include "platform/views/HostScrollView.h"

namespace kx::room {
namespace {

constexpr std::string_view defalutNotice =
    "游戏房间是缇缇用户公共空间，作为互联网游戏用户，您需遵守《缇缇平台行为规范》《互联网信息服务管理办法》等相关规定，"
    "游戏过程中不得发布或传播违法信息。";

}  // namespace

void KXWolfRoomNotice::show(const std::string& given) {
  const std::string notice = given.empty() ? "欢迎来到本房间!" : given;
  const double screen = m_room.screen().height;
  PopoverContainerView& sheet = openSheet(m_room.page(), &m_room.layers().getLayerView(LAYER::MIDDLE_LEVEL));
  HostLinearLayout& panel = sheet.ground(black(0.7)).panel();
  // On a screen 800 high the panel grows with its text from 272 to 680.
  panel.corner(10, Corners::Top).minHeight(0.34 * screen).maxHeight(0.85 * screen).padding({15, 14, 15, 0});
  panel.add<HostLabel>().text("房间公告").font(16, Weight::Medium).color(SETTING_ITEM_TITLE).centerX();
  panel.add<HostView>().width(Dim::match()).height(0.5).marginTop(14).background(black(0.1));

  HostScrollView& page = panel.add<HostScrollView>().width(Dim::match());
  HostLabel& text = page.add<HostLabel>().text(notice).font(14).color(SETTING_ITEM_TITLE).lines(0);
  text.width(Dim::match()).align(Align::Center).lineSpacing(4).padding({0, 15, 0, 40});
  // The label is handed over with the call because the callback holds it by reference and the
  // sheet may close before the reply. The notice is copied, since this method has ended by then.
  m_room.api().call(op::getNoticeSetting, {}, text, [notice, &text](const ApiReply& reply) {
    if (reply.ok) text.text(reply.data["noticeSwitch"].num() == 1 ? defalutNotice : notice);
  });
}

}  // namespace kx::room
