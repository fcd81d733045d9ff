/*
 * Builds a strip of icons over the page for a button's choices. The strip lies on a ground that
 * takes taps beside it, and a choice first silences that ground and then runs, provided its owner
 * is still alive.
 */
#include "game_room/modes/four_guests/menusAbove.h"

#include "foundation/page/ScreenMetrics.h"
#include "foundation/widgets/menuGround.h"
#include "game_room/core/RoomContext.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLabel.h"
#include "platform/views/HostLinearLayout.h"

namespace kx::room {
namespace {

constexpr double CellSide = 72, ScreenEdge = 10, Above = 15;
constexpr Color MenuColor = black(0.6);

HostLinearLayout& openMenu(HostView& layer, Point at) {
  HostView& ground = addMenuGround(layer);
  return ground.add<HostLinearLayout>().left(at.x).top(at.y).corner(15).background(MenuColor).swallow();
}

void closeOnTap(HostView& cell, HostView& menu, const MenuChoice& choice, const LifeSign& owner) {
  cell.onTap([ground = menu.parent(), choose = choice.choose, owner] {
    silence(*ground);
    if (owner.on()) choose();
  });
}

}  // namespace

void showStripAbove(RoomContext& room, HostView& layer, const HostView& button, const std::vector<MenuChoice>& choices,
                    const LifeSign& owner) {
  constexpr double Left = 19, Ends = 7;
  const double screen = room.screen().width, width = CellSide * double(choices.size()) + 2 * Ends;
  const Point at = button.frameInWindow().origin() - Point{Left, Above};
  // A strip that would cross the right edge is moved back to end 10 before it. With three choices
  // it is 3 * 72 + 14 = 230 wide: on a screen of 375, a button at x = 300 gives 281 + 230 = 511,
  // so it starts at 135.
  const double x = at.x + width > screen ? screen - width - ScreenEdge : at.x;
  HostLinearLayout& strip = openMenu(layer, {x, at.y < CellSide ? 0 : at.y - CellSide - Above});
  strip.across().padding({Ends, 0, Ends, 0});
  for (const MenuChoice& choice : choices) {
    HostView& cell = strip.add<HostView>().size(CellSide, CellSide);
    cell.add<HostImageView>().image(choice.icon).size(36, 36).centerX().top(10);
    cell.add<HostLabel>().text(choice.title).font(12, Weight::Bold).color(white()).centerX().top(46);
    closeOnTap(cell, strip, choice, owner);
  }
}

}  // namespace kx::room
