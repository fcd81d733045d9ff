#include "game_room/modes/four_guests/menusAbove.h"

#include "foundation/page/ScreenMetrics.h"
#include "game_room/core/RoomContext.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLabel.h"
#include "platform/views/HostLinearLayout.h"
#include "platform/views/PageWindow.h"

namespace kx::room {
namespace {

constexpr double CellSide = 72, ScreenEdge = 10, Above = 15;
constexpr Color MenuGround = black(0.6);

HostLinearLayout& openMenu(const RoomContext& room, HostView& layer, Point at) {
  HostView& catcher = layer.add<HostView>().fill();
  catcher.onLeave([&catcher] { silence(catcher); });
  room.page().window().onSizeChanged(catcher, [&catcher](Size) { silence(catcher); });  // its button has moved
  return catcher.add<HostLinearLayout>().left(at.x).top(at.y).corner(15).background(MenuGround).swallow();
}

void closeOnTap(HostView& cell, HostView& menu, const MenuChoice& choice, const LifeSign& owner) {
  cell.onTap([catcher = menu.parent(), choose = choice.choose, owner] {
    const auto chosen = choose;  // its cell goes with the menu
    const LifeSign alive = owner;
    silence(*catcher);
    if (alive.on()) chosen();
  });
}

}  // namespace

void showStripAbove(RoomContext& room, HostView& layer, const HostView& button, const std::vector<MenuChoice>& choices,
                    const LifeSign& owner) {
  constexpr double Left = 19, Ends = 7;
  const double screen = room.screen().column, width = CellSide * double(choices.size()) + 2 * Ends;
  const Point at = button.frameInWindow().origin() - Point{Left, Above};
  const double x = at.x + width > screen ? screen - width - ScreenEdge : at.x;
  HostLinearLayout& strip = openMenu(room, layer, {x, at.y < CellSide ? 0 : at.y - CellSide - Above});
  strip.across().padding({Ends, 0, Ends, 0});
  for (const MenuChoice& choice : choices) {
    HostView& cell = strip.add<HostView>().size(CellSide, CellSide);
    cell.add<HostImageView>().image(choice.icon).size(36, 36).centerX().top(10);
    cell.add<HostLabel>().text(choice.title).font(12, Weight::Bold).color(white()).centerX().top(48);
    closeOnTap(cell, strip, choice, owner);
  }
}

}  // namespace kx::room
