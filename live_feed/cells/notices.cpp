/*
 * Builds the rows that tell the user something instead of showing rooms: empty lists, a heading,
 * the end of the list and a full page with a button. Most are finished by their constructor;
 * FullNoticeCell alone also takes a title and a target from its row.
 */
#include "live_feed/cells/notices.h"

#include <string_view>

#include "foundation/color/darkTwins.h"
#include "foundation/color/palette.h"
#include "foundation/widgets/NavigationBar.h"
#include "live_feed/cells/look.h"
#include "live_feed/core/LiveContext.h"
#include "platform/views/HostLinearLayout.h"
#include "platform/views/PageWindow.h"

namespace kx::live {
namespace {

constexpr std::string_view FollowsNobody = "您还没有关注主播",
                           FollowSomebody = "关注后可以在这里第一时间看到对方的开播信息哦~";

HostLabel& addText(HostView& parent, std::string_view text, double size, Color color) {
  return parent.add<HostLabel>().text(text).font(size).color(textPair(color));
}

}  // namespace

// What it says stands at a third of its height.
EmptyCell::EmptyCell(HostView& cell, LiveContext&) {
  auto& all = cell.add<HostLinearLayout>().width(Dim::match()).height(367).contentGravity({.x = Align::Center});
  // This and the view of weight 2 at the end split the height that the picture and the texts leave
  // over: one part above, two below.
  all.add<HostView>().weight(1);
  addPicture(all, "empty_list", 95);
  addText(all, FollowsNobody, 16, Ink).marginTop(10);
  addText(all, FollowSomebody, 14, Quiet).marginTop(5);
  all.add<HostView>().weight(2);
}

SmallEmptyCell::SmallEmptyCell(HostView& cell, LiveContext&) {
  auto& all = cell.add<HostLinearLayout>().across().gap(10).width(Dim::match()).height(100);
  addPicture(all, "empty_list", 70).centerY();
  auto& texts = all.add<HostLinearLayout>().gap(5).weight(1).centerY();
  addText(texts, FollowsNobody, 16, Ink);
  addText(texts, FollowSomebody, 14, Quiet).lines(2);
}

GridTitleCell::GridTitleCell(HostView& cell, LiveContext&) {
  auto& all = cell.add<HostView>().width(Dim::match()).height(30);
  // addText takes no weight, so the font is set once more to give one.
  addText(all, "你可能感兴趣的主播", 12, Ink).font(12, Weight::Medium).left(0).top(0).height(20);
}

// Below all followed streamers it stands a little higher.
DynamicFooterShowAllCell::DynamicFooterShowAllCell(HostView& cell, LiveContext& live) {
  // The sum stays 30: outside the feed the row is 20 high with a margin of 10 below.
  const double below = live.isFeed() ? 0 : 10;
  auto& all = cell.add<HostLinearLayout>().across().gap(4).width(Dim::match()).height(30 - below).marginBottom(below);
  const auto addRule = [&all] {
    // Without Ref the lambda's deduced return type would be the view by value; with it the callers
    // go on setting the view that was added.
    return Ref(all.add<HostView>().height(0.5).centerY().background(Color::pair({240, 240, 240}, white(0.1))));
  };
  // The outer rules stretch over the width left, the inner ones stay 4 wide beside the words.
  addRule()->weight(1);
  addRule()->width(4);
  addText(all, "已展示全部", 11, {209, 209, 209})
      .color(Color::pair({209, 209, 209}, white(0.4)))
      .align(Align::Center)
      .width(60)
      .margin({2, 0, 2, 0})
      .centerY();
  addRule()->width(4);
  addRule()->weight(1);
}

FullNoticeCell::FullNoticeCell(HostView& cell, LiveContext& live) {
  // The window less its navigation bar, measured when the cell is built, so the weights below
  // share out the whole visible page.
  const double height = live.page().window().size().height - NavigationBar::heightOn(live.page());
  auto& all = cell.add<HostLinearLayout>().width(Dim::match()).height(height).contentGravity({.x = Align::Center});
  all.add<HostView>().weight(1);
  addPicture(all, "empty_list", 95);
  m_title = addText(all, "", 16, Ink);
  addText(all, FollowSomebody, 14, Quiet).marginTop(5);
  auto& button = all.add<HostView>().size(155, 36).corner(18).marginTop(28).background(Magenta);
  // Reads m_row at the time of the tap, so it opens the row that was filled last.
  button.onTap([this, &live] { live.executeGoto(m_row); });
  auto& words = button.add<HostLinearLayout>().across().gap(2).center();
  words.add<HostLabel>().text("关注列表").font(14).color(white()).centerY();
  addPicture(words, "arrow_right", 16).centerY();
  all.add<HostView>().weight(2);
}

void FullNoticeCell::fillData(const Record& row) {
  m_row = row;
  // FollowsNobody is given as the words for a row without a title.
  m_title->text(row["title"].text(FollowsNobody));
}

}  // namespace kx::live
