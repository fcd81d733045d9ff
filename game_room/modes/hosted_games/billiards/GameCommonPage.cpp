/*
 * Builds the frame that the menu's pages share: a sheet with rounded top corners, a title bar with
 * a hairline below it, and a body for the caller to fill.
 */
#include "game_room/modes/hosted_games/billiards/GameCommonPage.h"

#include "foundation/color/palette.h"
#include "foundation/page/ScreenMetrics.h"
#include "game_room/core/RoomContext.h"
#include "platform/views/HostLabel.h"
#include "platform/views/HostLinearLayout.h"

namespace kx::room {
namespace {

const Gradient Sky{{{222, 233, 255}, {255, 255, 255}}, Gradient::TopToBottom};
constexpr double SkyHeight = 275;  // behind the title and the upper half of a whole page; lower sheets are plain

HostView& addGround(HostView& panel, double height, double scale) {
  // Height and sky grow with the screen, the title bar doesn't: at a scale of 1.2 a whole page is
  // 600 high with 330 of sky, and its title still takes 50.
  HostView& ground = panel.add<HostView>().size(Dim::match(), height * scale);
  if (height == GameCommonPage::Height)
    ground.add<HostView>().size(Dim::match(), SkyHeight * scale).top(0).background(Sky);
  return ground;
}

}  // namespace

// The order of the members in the struct matters: `titleBar` needs the sheet's panel, and `body`
// finds the ground through `titleBar`.
GameCommonPage::GameCommonPage(RoomContext& room, HostView& layer, std::string_view title, double height)
    : sheet(openSheet(room.page(), &layer)),
      titleBar(addGround(sheet.panel(), height, room.screen().scale).add<HostView>()),
      body(titleBar.parent()->add<HostCell>("")) {
  sheet.panel().corner(10, Corners::Top).clip();
  titleBar.size(Dim::match(), TitleHeight).top(0);
  body.width(Dim::match()).top(TitleHeight).bottom(0);
  titleBar.add<HostLabel>().text(title).font(17, Weight::Bold).color(Ink).center();
  titleBar.add<HostView>().height(0.5).left(15).right(15).bottom(0).background(black(0.1));
}

}  // namespace kx::room
