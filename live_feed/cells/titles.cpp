/*
 * Builds the strips that head or separate the parts of a page. Each constructor lays out its views
 * once and keeps references to those that vary; fillData then writes a row into them. It sets
 * every property that depends on the row, also to blank or hidden, so that nothing of an earlier
 * row stays. Taps go out through the LiveContext, which the handlers hold by reference and which
 * must therefore outlive the cells.
 */
#include "live_feed/cells/titles.h"

#include "foundation/color/darkTwins.h"
#include "foundation/color/palette.h"
#include "foundation/events/EventBus.h"
#include "live_feed/cells/look.h"
#include "live_feed/core/ListRows.h"
#include "live_feed/core/LiveContext.h"
#include "platform/views/HostLinearLayout.h"

namespace kx::live {

SubTitleCell::SubTitleCell(HostView& cell, LiveContext& live) : m_isFeed(live.isFeed()) {
  auto& all = cell.add<HostView>().width(Dim::match()).height(50);
  auto& left = all.add<HostLinearLayout>().across().gap(3).left(0).centerY();
  addPicture(left, m_isFeed ? "hot" : "live_now", 24).centerY();
  m_title = left.add<HostLabel>().font(15, Weight::Medium).color(textPair(Ink)).centerY();
  // Only the feed gets the button on the right; m_title has to be set before this exit because
  // fillData writes to it in both cases.
  if (!m_isFeed) return;
  auto& right = all.add<HostLinearLayout>().across().gap(2).right(0).centerY().padding({10, 10, 0, 10});
  right.onTap([&live] { live.events().post(PreviewReload()); });
  right.add<HostLabel>().text("换一批").font(12).color(textPair(Quiet)).centerY();
  addPicture(right, "refresh_gray", 16).centerY();
}

void SubTitleCell::fillData(const Record& row) {
  m_title->text(m_isFeed ? "为你推荐" : "正在直播 (" + row["count"].text("0") + ")");
}

GroupTitleCell::GroupTitleCell(HostView& cell, LiveContext&) {
  auto& all = cell.add<HostView>().width(Dim::match()).height(34).margin({0, 10, 0, 5});
  auto& left = all.add<HostLinearLayout>().across().gap(3).left(0).centerY();
  m_icon = addPicture(left, "", 18).centerY();
  m_title = left.add<HostLabel>().font(13, Weight::Medium).color(textPair(Ink)).centerY();
  m_empty = all.add<HostLabel>().font(12, Weight::Medium).right(0).centerY();
  m_empty->color(Color::pair({50, 51, 51, 0.4}, white(0.4)));
}

void GroupTitleCell::fillData(const Record& row) {
  // A group without an icon hides the view instead of keeping a blank square.
  m_icon->image(row["icon"].text()).gone(row["icon"].text().empty());
  m_title->text(row["title"].text());
  // parseGridListData sets "empty" only for groups without rooms; for the others this clears the
  // label.
  m_empty->text(row["empty"].text());
}

ColumnTitleCell::ColumnTitleCell(HostView& cell, LiveContext& live) {
  m_all = cell.add<HostView>().width(Dim::match());
  auto& content = m_all->add<HostLinearLayout>().width(Dim::match()).centerY();
  m_content = content;
  auto& line = content.add<HostLinearLayout>().across().width(Dim::match());
  m_title = line.add<HostLabel>().font(12, Weight::Bold).color(textPair(Ink)).weight(1).marginRight(10).centerY();
  auto& link = line.add<HostLinearLayout>().across().gap(2).centerY();
  // The handler reads m_row at the time of the tap, so it follows the row that was filled in last.
  m_link = link.onTap([this, &live] { live.executeGoto(m_row); });
  link.add<HostLabel>().text("关注列表").font(12).color(textPair(Quiet)).centerY();
  addPicture(link, "arrow_right_pink", 12).centerY();
  m_subTitle = content.add<HostLabel>().text("我关注的主播暂无开播").font(12, Weight::Medium).color(textPair(Quiet));
}

void ColumnTitleCell::fillData(const Record& row) {
  constexpr double OneLine = 20, TwoLines = 39;
  m_row = row;
  const auto live = row["livingCount"].whole();
  // isAlone: the title of the recommended rooms when no followed streamer is live. It then also
  // says so in a second line, hence the 39 instead of 20.
  const bool isFollow = row["titleType"].whole() == TitleStyle::follow, isAlone = !isFollow && live == 0;
  m_all->height(isAlone ? TwoLines : OneLine);
  // With nobody live the follow title hides its content but keeps its height of 20.
  m_content->gone(isFollow && live == 0);
  m_title->text(isFollow ? "我的关注（" + std::to_string(live) + "人正在直播）" : "精选推荐");
  // The link belongs to the follow title. When that one is blank, the title of the recommended
  // rooms carries it.
  m_link->gone(!isFollow && !isAlone);
  m_subTitle->gone(!isAlone);
}

StationCell::StationCell(HostView& cell, LiveContext&) { cell.add<HostView>().width(Dim::match()).height(20); }

}  // namespace kx::live
