/*
 * Builds and fills the rows of a diary. A row makes its views once; fillData() then compares the
 * post with the one above, shows or hides the marks at its side and calls show() of the kind of
 * row. The views are kept from one filling to the next, so whatever one post switches on, another
 * must switch off. A tap runs through open(), which lets opened() record it, tries the page that
 * the service names and falls back on openOtherwise(). Every kind of row must call addPrivacy() in
 * its constructor, because fillData() uses that label unasked.
 */
#include "nimbus/pages/profile/ProfileRows.h"

#include <chrono>
#include <cmath>

#include "foundation/logs/RecordUtils.h"
#include "nimbus/core/InPageViews.h"
#include "nimbus/core/NimbusCommonUtil.h"
#include "nimbus/core/NimbusContext.h"
#include "nimbus/core/Posts.h"
#include "nimbus/core/VelaWidgets.h"
#include "nimbus/core/look.h"
#include "platform/Host.h"
#include "platform/services/HostSystem.h"

namespace kx::nimbus {
namespace {

// Where texts begin. The column of words starts one Side earlier, since its views bring a margin
// of Side themselves: with a Side of 20 it starts at 43, and the text at 63.
constexpr double DayWidth = 63;

// Rounds down and not towards zero: -1 is the last second of 1969, and not a part of 1970.
std::chrono::year_month_day dayOf(double localSeconds) {
  return std::chrono::floor<std::chrono::days>(
      std::chrono::sys_seconds(std::chrono::seconds(std::int64_t(std::floor(localSeconds)))));
}

}  // namespace

void recordCard(const Host& host, const Value& item, bool isTap) {
  const std::string logId = item["logid"].text();
  const StatisticRecord record{.requireId = isTap ? "12167" : "12165",
                               .page = "orbelle.profile",
                               .action = "list.card",
                               .logId = logId,
                               .args = item["logmap"].isMap() ? item["logmap"] : Value::map()};
  if (isTap) return recordClick(host, record);
  recordExposure(host, record);
}

DiaryMarks DiaryMarks::of(const Value& post, const Value& above, double now, int secondsEast) {
  // The shift comes before the cut into days: 23:30 UTC is 07:30 of the next day at 28800 seconds
  // east. Without a post above, the date is today's, so the first row shows its year only if that
  // isn't the current one.
  const auto dateOf = [&](const Value& each) { return dayOf(each["createTime"].num(now) + secondsEast); };
  const auto date = dateOf(post), before = dateOf(above);
  // A post right below a top one isn't marked as top, even if it is one. It shows its year and day
  // whatever their values, for the date of a top post says nothing about the order below it.
  const bool followsTop = isOne(above["top"]), isTop = !followsTop && isOne(post["top"]);
  // Read without the default of `now`, so a missing post counts as 0. The first row thus shows its
  // day even when it was written today.
  const bool isFirst = above["createTime"].num() <= 0;
  const std::string day = std::to_string(unsigned(date.day()));
  return {.showsYear = followsTop || date.year() != before.year(),
          .showsDay = !isTop && (followsTop || isFirst || date != before),
          .isTop = isTop,
          .isPrivate = !isTop && isOne(post["privacy"]),
          .year = std::to_string(int(date.year())),
          .month = std::to_string(unsigned(date.month())),
          .day = day.size() < 2 ? '0' + day : day};
}

// ---- ProfileRow

ProfileRow::ProfileRow(HostView& cell, const CardOwner& owner, bool hidesYear)
    : m_owner(owner), m_hidesYear(hidesYear) {
  m_column = cell.add<HostLinearLayout>().width(Dim::match()).background(Paper).onTap([this] { open(m_item); });
  m_year = m_column->add<YearView>();
  m_year->yearLabel().color(Ink);
  HostView& body = m_column->add<HostView>().width(Dim::match());
  m_words = body.add<HostLinearLayout>().left(DayWidth - Side).right(0).top(10);
  // The date hands over the post and the rest of the row the whole item. Both open the same page;
  // they differ in what opened() gets to record.
  HostView& date = body.add<HostView>().width(DayWidth).left(0).top(18).onTap([this] { open(m_post); });
  m_day = date.add<TimeView>();
  m_top = date.add<StickTopView>();
}

ProfileRow::~ProfileRow() = default;

void ProfileRow::addPrivacy() {
  m_privacy = addText(*m_words, "仅自己可见", 9, Soft, Weight::Bold).height(16).padding({5, 0, 5, 0}).corner(8);
  m_privacy->background(Panel).marginLeft(Side).marginTop(8);
}

void ProfileRow::addLine(double marginTop, double height) {
  m_column->add<HostView>().height(height).left(DayWidth).right(Side).marginTop(marginTop).background(Line);
}

void ProfileRow::fillData(const Value& item, const Value& above) {
  const Host& host = m_owner.nimbus.host();
  m_item = item;
  m_post = postOf(item);
  // m_post is set by now, and has to be before show(), which reads it.
  const DiaryMarks marks = DiaryMarks::of(m_post, postOf(above), host.unixTime(), host.system.secondsEastOfUtc);
  m_year->gone(!marks.showsYear || m_hidesYear).fillData(marks.year);
  m_day->gone(!marks.showsDay).fillData(marks.month, marks.day);
  m_top->gone(!marks.isTop);
  m_privacy->gone(!marks.isPrivate);
  show();
}

// Recorded before it is known whether a page opens.
void ProfileRow::open(const Value& record) {
  opened(record);
  if (!m_owner.nimbus.app().openGoto(m_post["detailGoto"].text())) openOtherwise();
}

// ---- ProfileFeedCell

ProfileFeedCell::ProfileFeedCell(HostView& cell, const CardOwner& owner, Kind kind, bool hidesYear)
    : ProfileRow(cell, owner, hidesYear),
      m_content(*m_words, owner.nimbus,
                [this](std::string_view action, const Value& info) { m_owner.act(action, m_post, info); }) {
  // Views stand in the order in which they are added: the content came with m_content, then the
  // mark of privacy, then the worry.
  addPrivacy();
  if (kind == Answer) addWorry();
  // m_post is read at the time of the tap, so the action concerns the post that the row shows
  // then.
  m_bottom = std::make_unique<FeedCellBottomView>(
      *m_column, owner, [this](std::string_view action, const Value& info) { m_owner.act(action, m_post, info); });
  m_bottom->contentView().marginLeft(DayWidth - Side);
  m_room = m_column->add<HostView>().height(20);
  addLine(0, kind == Wave ? 0.6 : 0.5);
}

void ProfileFeedCell::addWorry() {
  m_content.messageLabel().lines(2);
  HostLinearLayout& box = m_words->add<HostLinearLayout>().across().left(Side).right(Side).marginTop(8);
  box.padding({8, 8, 8, 8}).corner(4).background(Panel).onTap([this] { openWorry(); });
  box.add<HostImageView>().image("nimbus_question").size(40, 40).marginRight(8).centerY();
  m_worry = addText(box, "", 14, Soft).lines(2).lineSpacing(3).weight(1).centerY();
}

void ProfileFeedCell::show() {
  m_content.updateDataAndView(m_post);
  if (m_worry) m_worry->text(m_post["title"].text());
  m_bottom->setInfo(m_post, {});
  // Either the bar or the empty room is shown, so that the line below keeps its distance.
  const bool isOthers = m_owner.from == SourceFrom::profile_other;
  m_bottom->contentView().gone(!isOthers);
  m_room->gone(isOthers);
}

void ProfileFeedCell::openOtherwise() const { m_owner.nimbus.open().gotoFeedDetailWithFeedid(m_post["feedid"]); }

void ProfileFeedCell::opened(const Value& record) { recordCard(m_owner.nimbus.host(), record, true); }

void ProfileFeedCell::openWorry() const {
  // Without a reference the worry can't be opened, and he is told why.
  if (m_post.has("refGoto")) {
    m_owner.nimbus.app().openGoto(m_post["refGoto"].text());
  } else {
    m_owner.nimbus.toast("内容已被设置为仅求助者可见", 1);
  }
}

// ---- ProfileHelpListCell

ProfileHelpListCell::ProfileHelpListCell(HostView& cell, const CardOwner& owner, const bool& isWriter)
    : ProfileRow(cell, owner, false), m_isWriter(isWriter) {
  m_title = addText(*m_words, "", 15).lines(3).lineSpacing(4).foldTail(foldingTail()).left(Side).right(Side);
  m_title->marginTop(8);
  addPrivacy();
  m_bottom = m_words->add<HostLinearLayout>().across().height(30).left(Side).right(Side).marginTop(9);
  m_info = addText(*m_bottom, "", 13, Quiet).weight(1).centerY();
  addText(*m_bottom, "回复", 13, white(), Weight::Medium)
      .align(Align::Center)
      .size(58, 30)
      .corner(15)
      .background(Brand)
      .onTap([this] {
        // The hook may be unset; then a tap does nothing.
        const auto& compose = m_owner.nimbus.views().answerComposer;
        if (compose) compose(m_owner.nimbus, {.feedId = m_post["feedid"].text()});
      });
  addLine(12);
}

void ProfileHelpListCell::show() {
  m_title->text(m_post["title"].text());
  std::string info;
  for (const auto& [key, unit] : {std::pair{"viewNum", "人浏览"}, {"answerNum", "人回复"}}) {
    const std::int64_t count = m_post[key].whole();
    // Counts of zero are left out together with their dot: 12 and 0 give "12人浏览", 12 and 3 give
    // "12人浏览 · 3人回复".
    if (count > 0) info += (info.empty() ? "" : " · ") + std::to_string(count) + unit;
  }
  m_info->text(info);
  // A reference to a flag kept elsewhere, which must outlive the row. A change of it shows at the
  // next filling.
  m_bottom->gone(m_isWriter);
}

}  // namespace kx::nimbus
