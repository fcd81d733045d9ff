#include "game_room/modes/hosted_games/billiards/GameCommonPage.h"

#include "foundation/color/ink.h"
#include "foundation/page/ScreenMetrics.h"
#include "game_room/core/RoomContext.h"
#include "platform/views/HostLabel.h"
#include "platform/views/HostLinearLayout.h"

namespace kx::room {
namespace {

const Gradient Sky{{{222, 233, 255}, {255, 255, 255}}, Gradient::TopToBottom};

}  // namespace

GameCommonPage::GameCommonPage(RoomContext& room, HostView& layer, std::string_view title, double height)
    : sheet(openSheet(room.page(), &layer)),
      titleBar(sheet.panel().add<HostView>().size(Dim::match(), TitleHeight)),
      body(sheet.panel().add<HostCell>("").size(Dim::match(), height * room.screen().scale - TitleHeight)) {
  sheet.panel().corner(10, Corners::Top).clip();
  titleBar.background(Sky).add<HostLabel>().text(title).font(17, Weight::Bold).color(Ink).center();
  titleBar.add<HostView>().height(0.5).left(15).right(15).bottom(0).background(black(0.1));
}

}  // namespace kx::room
