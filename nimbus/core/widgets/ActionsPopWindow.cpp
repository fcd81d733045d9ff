/*
 * Opens a sheet from below with a grid of actions and reports the one chosen. ActionsGrid works
 * out columns and spacing from the width of the screen, and the loop fills rows by them. A tap
 * only notes the action and dismisses the sheet; `chosen` is called after the sheet has
 * disappeared.
 */
#include "nimbus/core/widgets/ActionsPopWindow.h"

#include <memory>
#include <optional>

#include "foundation/sheet/PopoverContainerView.h"
#include "nimbus/core/look.h"
#include "platform/PageHost.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLinearLayout.h"
#include "platform/views/PageWindow.h"

namespace kx::nimbus {
namespace {

constexpr Size Item{58, 59.5};
constexpr Color ItemTitle = Color::pair({87, 87, 87}, white(0.6));
constexpr double Margin = 20, WideSpacing = 15, NarrowSpacing = 10, LineSpacing = 15, AboveItems = 25, BelowItems = 60;

// Indexed by the number of a MoreAction, so the entries must keep the order of that enum.
constexpr struct {
  std::string_view icon, title;
} Looks[] = {{"nimbus_del", "删除"}, {"nimbus_open", "设为公开"},  {"nimbus_private", "仅自己可见"},
             {"nimbus_pin", "置顶"}, {"nimbus_unpin", "取消置顶"}, {"nimbus_report", "举报"}};

}  // namespace

ActionsGrid ActionsGrid::of(double screenWidth, int items) {
  // On a width of 375, six items get 335 / 6, about 56 each, less than 73, so the spacing is 10.
  // Then 277 / 68 gives 4, plus 1 makes five columns, and rounding up makes two rows. Four items
  // get about 84 each, so spacing 15 and four columns in one row.
  const double spacing = (screenWidth - 2 * Margin) / items < Item.width + WideSpacing ? NarrowSpacing : WideSpacing;
  const int columns = int((screenWidth - 2 * Margin - Item.width) / (Item.width + spacing)) + 1;
  return {columns, (items + columns - 1) / columns, spacing};
}

void openActionsPopWindow(PageHost& page, const std::vector<MoreAction>& actions, const LifeSign& owner,
                          std::function<void(MoreAction)> chosen) {
  PopoverContainerView& sheet = openSheet(page).ground(black(0.4)).slideTime(0.15);
  HostLinearLayout& panel = sheet.panel();
  panel.background(Box).corner(10, Corners::Top).padding({0, 20, 0, BelowItems});
  addText(panel, "更多", 12, Ink, Weight::Bold).centerX().marginBottom(AboveItems);

  // Shared, because the taps and the handler below use it after this function has returned.
  const auto choice = std::make_shared<std::optional<MoreAction>>();
  sheet.didDisappear(owner, [choice, chosen = std::move(chosen)] {
    // A sheet closed without a choice calls nothing.
    if (*choice) chosen(**choice);
  });
  const ActionsGrid grid = ActionsGrid::of(page.window().size().width, int(actions.size()));
  HostLinearLayout* row = nullptr;
  for (int i = 0; i < int(actions.size()); ++i) {
    // Index 0 also passes this test, so `row` is set before its first use.
    if (i % grid.columns == 0)
      row = &panel.add<HostLinearLayout>().across().gap(grid.spacing).marginLeft(Margin).marginTop(i ? LineSpacing : 0);
    const MoreAction action = actions[std::size_t(i)];
    HostView& item = row->add<HostView>().size(Item.width, Item.height).onTap([&sheet, choice, action] {
      // The first tap wins; others while the sheet slides away don't change the choice.
      if (!*choice) *choice = action;
      sheet.dismiss();
    });
    item.add<HostImageView>().image(Looks[int(action)].icon).size(24, 24).centerX().top(0);
    addText(item, Looks[int(action)].title, 11, ItemTitle).centerX().bottom(0);
  }
}

}  // namespace kx::nimbus
