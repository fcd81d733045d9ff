/*
 * Shows a page of rules in a sheet that slides over the hall. The sheet opens at once with its
 * title and an empty scrolling column; the rules are then asked for by their key and filled in
 * when they arrive. Their content is a list of sections, each with paragraphs, titled items and
 * tables, whose cells hold text or a picture.
 */
#include "game_hall/core/widgets/KXWolfRulePage.h"

#include <algorithm>

#include "foundation/color/palette.h"
#include "foundation/page/AppBridge.h"
#include "foundation/sheet/PopoverContainerView.h"
#include "game_hall/core/HallContext.h"
#include "game_hall/core/api/HomeRows.h"
#include "game_hall/core/api/HttpRequestManager.h"
#include "platform/PageHost.h"
#include "platform/values/Json.h"
#include "platform/values/Text.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLabel.h"
#include "platform/views/HostLinearLayout.h"
#include "platform/views/HostScrollView.h"
#include "platform/views/PageWindow.h"

namespace kx::hall {
namespace {

constexpr Color Line{187, 216, 175};
constexpr double HeightOfWidth = 1.6, Bar = 50;

// Returns the label so that callers can replace the font or colour set here, as the headings do.
HostLabel& addText(HostView& column, const Value& text, double above, double below) {
  return column.add<HostLabel>()
      .text(text.text())
      .font(14)
      .color(Ink.withAlpha(0.6))
      .lines(0)
      .marginTop(above)
      .marginBottom(below);
}

// "http://...png&w=80&g=1": the address, then how wide it is and whether it stands in the middle.
void addPicture(HostView& cell, const std::string& text) {
  // The first "&" ends the address, so an address can't have one of its own.
  const std::vector<std::string> parts = split(text, "&");
  Record look = Value::map({{"w", 60}});
  for (std::size_t i = 1; i < parts.size(); ++i) {
    // Also reads text escaped for HTML: "&amp;w=80" is split into "amp;w=80" and then becomes
    // "w=80". Parts without an equals sign are skipped, and a later value replaces the 60 set
    // above.
    const std::string part = replaced(parts[i], "amp;", "");
    const std::size_t equals = part.find('=');
    if (equals != part.npos) look.set(part.substr(0, equals), part.substr(equals + 1));
  }
  HostImageView& picture =
      cell.add<HostImageView>().image(parts[0]).width(look["w"].num(60)).fit(PictureFit::Fit).center();
  // "ml" counts only for a picture that isn't centred by "g=1"; without it the margin is 0.
  if (look["g"].text() != "1") picture.marginLeft(look["ml"].num());
}

void addTable(HostView& column, const Value& rows) {
  HostLinearLayout& table =
      column.add<HostLinearLayout>().width(Dim::match()).corner(10).border(0.5, Line).marginBottom(5);
  for (int row = 0; row < rows.size(); ++row) {
    // Lines stand only between rows, three rows having two, because the border already closes the
    // top and bottom.
    if (row > 0) table.add<HostView>().width(Dim::match()).height(0.5).background(Line);
    HostLinearLayout& line = table.add<HostLinearLayout>().across().width(Dim::match());
    for (int column_ = 0; column_ < rows[row].size(); ++column_) {
      const std::string text = rows[row][column_].text();
      // The third column is twice as wide as the others: three columns share 340 points as 85, 85
      // and 170.
      HostView& cell = line.add<HostView>().weight(column_ == 2 ? 2 : 1).minHeight(40).padding({0, 5, 0, 5}).centerY();
      // The start of the text alone decides whether a cell is a picture.
      if (text.starts_with("http")) {
        addPicture(cell, text);
      } else {
        cell.add<HostLabel>()
            .text(text)
            .font(row ? 14 : 15, row ? Weight::Regular : Weight::Bold)
            .color(Ink.withAlpha(0.6))
            .align(Align::Center)
            .lines(0)
            .center();
      }
    }
  }
}

}  // namespace

// Adds to the end of the column and clears nothing, so it expects an empty one. Sections without a
// title get no heading.
void fillRuleContent(HostView& column, const Value& sections) {
  for (const Value& section : sections.items()) {
    if (const Value title = section["title"]) addText(column, title, 15, 10).font(15, Weight::Bold).color(Ink);
    for (const Value& item : section["content"].items()) {
      if (item.isText()) addText(column, item, 0, 5);
      // Plain text is done by now, and anything else that isn't a map is passed over.
      if (!item.isMap()) continue;
      addText(column, item["title"], 10, 5).font(14, Weight::Bold);
      if (!item["form"].empty()) addTable(column, item["form"]);
    }
  }
}

void showRulePage(HallContext& hall, std::string_view ruleKey, std::string_view title) {
  PopoverContainerView& sheet = openSheet(hall.page());
  HostLinearLayout& panel = sheet.panel().height(Dim::match()).marginTop(hall.statusBar()).corner(15, Corners::Top);
  // Caps the height by the width and again whenever the window's size changes: 375 wide allows at
  // most 600.
  hall.page().window().onSize(panel, [&panel](Size screen) { panel.maxHeight(screen.width * HeightOfWidth); });
  HostView& page = panel.add<HostView>().width(Dim::match()).weight(1);
  page.add<HostLabel>().text(title).font(16, Weight::Medium).color(Color{70, 80, 65}).height(Bar).centerX().top(0);
  // 13 above, 24 for the picture and 13 below fill the bar's 50.
  page.add<HostImageView>().image("back_dark").size(24, 24).left(15).top(13).onTap([&sheet] { sheet.dismiss(); });
  page.add<HostView>().height(0.8).left(15).right(15).top(Bar - 0.8).background(Ink.withAlpha(0.06));
  HostScrollView& scroll = page.add<HostScrollView>().indicator(false).left(15).right(15).top(Bar).bottom(
      hall.app().windowBottomMargin() + 10);
  const Ref<HostLinearLayout> column = scroll.add<HostLinearLayout>().width(Dim::match());
  // The request hangs on the sheet, so a reply after closing doesn't reach the column.
  hall.api().call(op::babyRuleConfig, {{"subKey", ruleKey}}, sheet, [column](const ApiReply& reply) {
    // "config_info" is JSON held as text within the reply, so it needs parsing once more.
    fillRuleContent(*column, parseJson(reply.data["config_info"].text()));
  });
}

}  // namespace kx::hall
