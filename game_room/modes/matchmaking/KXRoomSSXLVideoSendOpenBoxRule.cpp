/*
 * Opens a sheet at once and fills it with rules when the server's reply comes. The reply carries
 * JSON as text: sections with an optional title and a list of items, each a paragraph or a table.
 * Widths are worked out from the column's measured size, so the filling waits for that size as
 * well as for the reply.
 */
#include "game_room/modes/matchmaking/KXRoomSSXLVideoSendOpenBoxRule.h"

#include <algorithm>
#include <cmath>

#include "foundation/color/palette.h"
#include "foundation/page/ScreenMetrics.h"
#include "foundation/sheet/PopoverContainerView.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/api/KXWolfRoomApiManager.h"
#include "game_room/core/api/ShowRows.h"
#include "platform/values/Json.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLabel.h"
#include "platform/views/HostLinearLayout.h"
#include "platform/views/HostScrollView.h"
#include "platform/views/PageWindow.h"

namespace kx::room {
namespace {

constexpr Color TableLine{225, 225, 225};
constexpr double RowHeight = 50;

void addTitle(HostView& column, const std::string& title, double scale) {
  HostLinearLayout& row = column.add<HostLinearLayout>().across().gap(4 * scale).marginTop(15).marginBottom(10);
  row.add<HostView>().size(8 * scale, 8 * scale).corner(4 * scale).background(Magenta).centerY();
  row.add<HostLabel>().text(title).font(15, Weight::Bold).color(Ink.withAlpha(0.8)).centerY();
}

// Its columns are those of the first row.
void addTable(HostView& column, const Value& rows, double indent, double width) {
  // Cells and lines are placed by their own frames, so the table's size must be set beforehand: 4
  // rows make it 200 high.
  HostView& table = column.add<HostView>()
                        .size(width, rows.size() * RowHeight)
                        .marginLeft(indent)
                        .marginTop(5)
                        .marginBottom(5)
                        .border(1, TableLine);
  for (int r = 0; r < rows.size(); ++r) {
    const int cells = rows[r].size();
    for (int c = 0; c < cells; ++c) {
      HostLabel& cell = table.add<HostLabel>()
                            .text(rows[r][c].text())
                            .font(14)
                            .color(Ink.withAlpha(0.7))
                            .align(Align::Center)
                            .lines(2);
      // Each row shares out the width among its own cells: of three cells in a width of 300, the
      // second stands at 100 and is 100 wide.
      cell.placeAt({c * width / cells, r * RowHeight, width / cells, RowHeight});
    }
    // The first row needs no line above it, as the border is there.
    if (r) table.add<HostView>().placeAt({0, r * RowHeight, width, 1}).background(TableLine);
  }
  // Reads the first row, so there must be one; fillRules() passes only forms that are not empty.
  for (int c = 1; c < rows[0].size(); ++c) {
    table.add<HostView>().placeAt({c * width / rows[0].size(), 0, 1, rows.size() * RowHeight}).background(TableLine);
  }
}

void fillRules(HostView& column, const Value& sections, double whole, double scale) {
  // The 30 is the column's padding, 15 on either side. A column 375 wide at scale 1 leaves 375 -
  // 30 - 12 = 333 for words and tables.
  const double indent = 12 * scale, width = whole - 30 - indent;
  // Starts from an empty column, so that filling it again does not double the rules.
  column.removeAll();
  for (const Value& section : sections.items()) {
    if (const Value title = section["title"]) addTitle(column, title.text(), scale);
    for (const Value& item : section["content"].items()) {
      if (item.isText()) {
        HostLabel& words =
            column.add<HostLabel>().text(item.text()).font(14).color(Ink.withAlpha(0.7)).lines(0).lineSpacing(2);
        words.width(width).marginLeft(indent).marginBottom(5);
      } else if (!item["form"].empty()) {
        // An item that is neither text nor a form with rows is passed over.
        addTable(column, item["form"], indent, width);
      }
    }
  }
}

}  // namespace

void showRuleSheet(RoomContext& room, HostView& parent, std::string_view title, std::string_view ruleKey) {
  const ScreenMetrics& screen = room.screen();
  PopoverContainerView& sheet = openSheet(room.page(), &parent);
  HostLinearLayout& panel = sheet.ground(clear()).panel();
  // The lower of the two heights wins: on a screen 800 high at scale 1 that is 640, not 650.
  panel.corner(10, Corners::Top).clip().height(std::min(0.8 * screen.height, std::floor(650 * screen.scale)));

  // Without a title the whole bar is hidden, and the back button with it.
  HostView& bar = panel.add<HostView>().size(Dim::match(), 50).hidden(title.empty());
  bar.add<HostLabel>().text(title).font(16, Weight::Medium).color(Ink).center();
  HostView& back = bar.add<HostView>().size(36, 36).left(15).centerY();
  back.add<HostImageView>().image("back_dark").size(24, 24).left(0).centerY();
  back.onTap([&sheet] { sheet.dismiss(); });
  bar.add<HostView>().height(0.5).left(15).right(15).bottom(0).background(TableLine);

  HostScrollView& scroll = panel.add<HostScrollView>().width(Dim::match()).weight(1).indicator(false);
  // Keeps the end of the rules clear of the home bar.
  scroll.marginBottom(room.page().window().homeBarHeight() + 60);
  HostLinearLayout& column = scroll.add<HostLinearLayout>().width(Dim::match()).padding({15, 0, 15, 0});
  // Both the call and the size watch are given the column, because their callbacks hold it by
  // reference.
  room.api().call(op::getOpenBoxPageRule, {{"pageId", ruleKey}}, column, [&room, &column](const ApiReply& reply) {
    // The content is a string inside the reply, so it has to be parsed once more.
    const Value sections = parseJson(reply.data["content"].text());
    room.page().window().onSize(column, [&column, sections, scale = room.screen().scale](Size page) {
      fillRules(column, sections, page.width, scale);
    });
  });
}

}  // namespace kx::room
