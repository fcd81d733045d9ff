/*
 * Opens two kinds of sheet with paged grids: the app's own emotes, and tabs of items described by
 * the caller's data. Both get their sheet from openPanel, fill it from top to bottom, and on a tap
 * dismiss it before handing over the choice. Sizes come from the available width, so the number of
 * columns stays fixed and the items grow or shrink.
 */
#include "game_room/parts/dock/EmojiPanel.h"

#include <cmath>
#include <memory>

#include "foundation/page/ScreenMetrics.h"
#include "foundation/sheet/PopoverContainerView.h"
#include "foundation/widgets/PagedGrid.h"
#include "game_room/core/KXWolfBridge.h"
#include "game_room/core/RoomContext.h"
#include "platform/Host.h"
#include "platform/services/HostEmotes.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLabel.h"
#include "platform/views/HostLinearLayout.h"
#include "platform/views/HostTabSegmentView.h"

namespace kx::room {
namespace {

// Rounds down to a thousandth. The small addition makes up for binary fractions: 1.005 * 1000
// comes out just below 1005 and would otherwise be cut to 1.004.
double cut(double points) { return std::floor(points * 1000 + 1e-6) / 1000; }

// Returns the panel to fill and sets `sheet` to its container, which callers need for dismissing.
// The padding below keeps the content clear of the window's bottom margin.
HostLinearLayout& openPanel(RoomContext& room, HostView& layer, PopoverContainerView*& sheet) {
  sheet = &openSheet(room.page(), &layer);
  HostLinearLayout& panel = sheet->panel();
  panel.background(white(0.99)).corner(10, Corners::Top).padding({0, 0, 0, room.bridge().windowBottomMargin()});
  return panel;
}

// The dice has a picture of its own; the host draws the others. Without a host function for icons
// the view stays blank, but the cell can still be tapped.
void showEmote(const Host& host, HostImageView& view, const std::string& emote) {
  if (emote == "dice") {
    view.image("dice_1");
  } else if (host.emotes.icon) {
    host.emotes.icon(view, emote);
  }
}

}  // namespace

void openEmojiPanel(RoomContext& room, HostView& layer, std::function<void(const std::string& emote)> chosen) {
  // A host without a list of emotes counts as an empty list: the user gets a toast and no sheet
  // opens.
  const Value emotes = room.host().emotes.chars ? room.host().emotes.chars() : Value();
  if (emotes.empty()) return room.toast("没有获取到表情", 2);
  constexpr double Gap = 15;
  // Seven faces share the row with eight gaps, six between them and one at each edge. A column of
  // 375 gives (375 - 120) / 7, about 36.4 points.
  const double side = (room.screen().column - Gap * 8) / 7;
  const PagedGrid::Look look{.rows = 3,
                             .columns = 7,
                             .item = {side, side},
                             .acrossGap = Gap,
                             .downGap = Gap,
                             .left = Gap,
                             .top = 20,
                             .dotsBottom = 0};

  // The cells copy this pointer, so openPanel has to set it before the grid is added.
  PopoverContainerView* sheet = nullptr;
  HostLinearLayout& panel = openPanel(room, layer, sheet);
  sheet->ground(black(0.51));
  panel
      .add<PagedGrid>(look, emotes.size(),
                      [&room, emotes, sheet, chosen = std::move(chosen)](HostView& cell, int item) {
                        const std::string emote = emotes[item].text();
                        HostImageView& face = cell.add<HostImageView>().fill().fit(PictureFit::Fit);
                        showEmote(room.host(), face, emote);
                        cell.onTap([sheet, chosen, emote] {
                          sheet->dismiss();
                          chosen(emote);
                        });
                      })
      .width(room.screen().column)
      .height(look.height() + Gap + 5)
      .centerX();
  panel.add<HostView>().height(Gap);
}

// ---- Interactions

Size EmojiPanelXLayoutConfig::item() const {
  // With the defaults: (375 - 2 * 15 - 6 * 8) / 6 = 49.5 wide and 49.5 / 0.5 = 99 high.
  const double width = cut((contentWidth - 2 * leftSpace - columnCount * itemSpace) / columnCount);
  return {width, cut(width / aspect)};
}

double EmojiPanelXLayoutConfig::emojiContentHeight() const {
  // With the defaults: 99 * 2 + 15 + 8 + 15 = 236; panelHeight adds 50 for the tabs.
  return item().height * rowCount + lineSpace * (rowCount - 1) + topSpace + bottomSpace;
}

namespace {

void showItem(HostView& cell, const Value& item, const EmojiPanelXLayoutConfig& look) {
  // The picture is a square as wide as the item less both side margins, 45.5 points by default.
  // The name then starts at 2 + 45.5 + 5 = 52.5.
  const double side = look.item().width - 2 * look.itemLeft;
  cell.add<HostImageView>()
      .image(item["icon_url"].text())
      .fit(PictureFit::Fit)
      .size(side, side)
      .centerX()
      .top(look.itemTop);
  cell.add<HostLabel>()
      .text(item["name"].text())
      .font(14 * look.contentWidth / 375)
      .align(Align::Center)
      .color(look.tintColor)
      .left(0)
      .right(0)
      .height(look.itemTitleHeight)
      .top(look.itemTop + side + 5);
}

struct TabPage {
  explicit TabPage(HostView& page) : view(page) {}
  HostView& view;
};

}  // namespace

bool openEmojiPanelX(RoomContext& room, HostView& layer, const Value& tabs,
                     std::function<void(const Value& item)> chosen, const EmojiPanelXLayoutConfig& look,
                     int selectedTab) {
  std::vector<std::string> titles;
  std::vector<Value> lists;
  for (const Value& tab : tabs.items()) {
    // Titles and lists grow together, so one index serves both. Skipped tabs do not count: if the
    // first of three is empty, selectedTab 1 means the third.
    if (tab[look.listKey].empty()) continue;
    titles.push_back(tab[look.titleKey].text());
    lists.push_back(tab[look.listKey]);
  }
  // Checked before openPanel, so that a caller told false has no empty sheet on the layer.
  if (lists.empty()) return false;

  PopoverContainerView* sheet = nullptr;
  HostLinearLayout& panel = openPanel(room, layer, sheet);
  HostTabSegmentView* strip = nullptr;
  if (look.hasTabView) {
    strip = &panel.add<HostTabSegmentView>()
                 .titles(titles)
                 .normalFontSize(look.tintSize)
                 .selectScale(1)
                 .normalColor(look.tintColor);
    strip->selectWeight(Weight::Bold).width(Dim::match()).height(look.tabViewHeight);
  }
  const PagedGrid::Look grid{.rows = look.rowCount,
                             .columns = look.columnCount,
                             .item = look.item(),
                             .acrossGap = look.itemSpace,
                             .downGap = look.lineSpace,
                             .left = look.leftSpace,
                             .top = look.topSpace,
                             .dotsBottom = look.bottomSpace};
  // The whole item is handed on, so callers can read fields that the panel itself does not show.
  const auto choose = [sheet, chosen = std::move(chosen)](const Value& item) {
    sheet->dismiss();
    chosen(item);
  };
  HostViewPager& pager = panel.add<HostViewPager>().width(Dim::match()).height(look.emojiContentHeight());
  // Pages may be filled after this function has returned, so the callbacks own copies of the
  // lists, the layout and `choose` and keep no reference to the parameters.
  pager.pages<TabPage>([count = int(lists.size())] { return count; },
                       [lists, grid, look, choose](TabPage& page, int tab) {
                         // A page can be filled more than once; without this a second grid would
                         // lie on top of the first.
                         page.view.removeAll();
                         const Value items = lists[std::size_t(tab)];
                         page.view
                             .add<PagedGrid>(grid, items.size(),
                                             [items, look, choose](HostView& cell, int item) {
                                               showItem(cell, items[item], look);
                                               cell.onTap([choose, item = items[item]] { choose(item); });
                                             })
                             .width(look.contentWidth)
                             .height(Dim::match())
                             .centerX();
                       });
  pager.scrollTo(selectedTab);
  // The strip is set to the same tab as the pager before the two are linked. Without a strip the
  // pager works alone.
  if (strip) strip->currentIndex(selectedTab).link(pager, true);
  return true;
}

}  // namespace kx::room
