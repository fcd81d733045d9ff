/*
 * Turns a list of menu items into a column of tappable rows laid over a layer of the room. Both
 * public functions end in openMenu: one hands its corner on as it is, the other first works it out
 * from the control's frame in the window. openMenu then keeps the column from passing the right
 * and lower edges of the screen. A tap on a row silences the ground and reports the item, provided
 * the owner is still on.
 */
#include "game_room/parts/seats/KXWolfComponenFunctionMenuView.h"

#include <algorithm>
#include <string_view>

#include "foundation/color/palette.h"
#include "foundation/page/ScreenMetrics.h"
#include "foundation/widgets/menuGround.h"
#include "game_room/core/RoomContext.h"
#include "platform/views/HostLabel.h"
#include "platform/views/HostLinearLayout.h"

namespace kx::room {
namespace {

constexpr double RowHeight = 50, BelowControl = 5, TitleLeft = 15;
constexpr double ArrowEdge = 5;  // of an arrow as it is drawn, within what a finger hits

struct Look {
  Color ground, title, line;
  double corner;
  bool isCentered;
};
constexpr Look OfSeats{Ink, white(0.8), white(0.15), 12, true},
    OfButtons{black(0.6), white(), {25, 255, 255, 0.1}, 15, false};

// Indexed by the value of menuItem, which starts at 1, hence the empty text in front. The order
// must follow the enum: Item_SitOff is 10 and finds the entry after nine others and the empty one.
constexpr std::string_view titles[] = {
    "",     "灯开启", "灯暂停", "开麦",     "关麦",     "音效",     "全开麦",   "全关麦",   "全开摄像头", "全关摄像头",
    "离座", "动作",   "顶替",   "上麦提醒", "开摄像头", "关摄像头", "清支持度", "放大麦位", "恢复麦位"};

// The upper left corner, from where the control stands in the window.
Point cornerAt(const Rect& control, MenuPlace place, double height) {
  const double left = control.center().x - KXWolfMenuViewWidth / 2, below = control.bottom() + BelowControl;
  switch (place) {
    case MenuPlace::BelowArrow: return {left, below};
    // ArrowEdge takes off the margin around the drawn arrow: a control that ends at x 300 and y
    // 100 gives the corner 195, 100.
    case MenuPlace::EndsWithArrow: return {control.right() - ArrowEdge - KXWolfMenuViewWidth, below - ArrowEdge};
    case MenuPlace::FromArrow: return {control.center().x, control.bottom()};
    // The height counts here because the menu stands on the control. With the control at y 200,
    // three rows ask for 170 and start at 25; four ask for 220 and would start at -25, so they
    // start at 0.
    case MenuPlace::AboveButton: return {left, std::max(control.y - BelowControl - height, 0.)};
  }
  return {};
}

Ref<HostView> openMenu(const RoomContext& room, HostView& layer, Point corner, const std::vector<menuItem>& items,
                       const LifeSign& owner, const std::function<void(menuItem)>& choose, const Look& look) {
  if (items.empty()) return {};
  const ScreenMetrics& screen = room.screen();
  const double height = RowHeight * double(items.size());
  // On a screen 375 wide, x is at most 275, however far right the corner lies.
  const double x = std::min(corner.x, screen.width - KXWolfMenuViewWidth), y = corner.y;

  HostView& ground = addMenuGround(layer);
  HostLinearLayout& menu = ground.add<HostLinearLayout>()
                               .left(x)
                               .width(KXWolfMenuViewWidth)
                               .corner(look.corner)
                               .background(look.ground)
                               .swallow();
  menu.top(y + height > screen.height ? screen.height - height - 5 : y);
  if (items.size() > 1) menu.padding({0, 10, 0, 10});
  for (const menuItem item : items) {
    HostView& row = menu.add<HostView>().size(KXWolfMenuViewWidth, RowHeight);
    HostLabel& title = row.add<HostLabel>().text(titles[std::size_t(item)]).font(13, Weight::Bold).color(look.title);
    if (look.isCentered) {
      title.center();
    } else {
      title.left(TitleLeft).centerY();
    }
    if (&row != menu.children().front().get())
      row.add<HostView>().size(KXWolfMenuViewWidth - 20, 0.5).top(0).centerX().background(look.line);
    // The tap comes after openMenu has returned, so item, owner and choose are copied; references
    // to the parameters would dangle by then.
    row.onTap([&ground, item, owner, choose] {
      silence(ground);
      if (owner.on()) choose(item);
    });
  }
  return ground;
}

}  // namespace

Ref<HostView> showFunctionMenu(RoomContext& room, HostView& layer, Point corner, const std::vector<menuItem>& items,
                               const LifeSign& owner, std::function<void(menuItem)> choose) {
  return openMenu(room, layer, corner, items, owner, choose, OfSeats);
}

Ref<HostView> showFunctionMenu(RoomContext& room, HostView& layer, const HostView& control,
                               const std::vector<menuItem>& items, const LifeSign& owner,
                               std::function<void(menuItem)> choose, MenuPlace place) {
  const Point corner = cornerAt(control.frameInWindow(), place, RowHeight * double(items.size()) + 20);
  return openMenu(room, layer, corner, items, owner, choose, place == MenuPlace::AboveButton ? OfButtons : OfSeats);
}

}  // namespace kx::room
