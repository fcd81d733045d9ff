/*
 * Shows a user's level of one of two kinds, with a progress bar, an explanation and a table of
 * levels. What differs between the kinds, from request and reply keys to texts and colours, lies
 * in the table Kinds, and the page's entry parameter picks the row. The constructor builds the
 * empty frame; on each appearance ask fetches the data and hands it to configViewWithData, which
 * fills the header and rebuilds the explanation.
 */
#include "game_hall/pages/person/KXWolfGamePersonLevelView.h"

#include <algorithm>
#include <iterator>

#include "foundation/color/palette.h"
#include "foundation/page/PageParams.h"
#include "foundation/widgets/NavigationBar.h"
#include "game_hall/core/api/HttpRequestManager.h"
#include "game_hall/core/api/PersonRows.h"
#include "game_hall/core/widgets/pagePictures.h"
#include "platform/values/Text.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostScrollView.h"
#include "platform/views/PageWindow.h"

namespace kx::hall {

// Describes one kind of level completely, so that the page's methods need few special cases. A
// further kind needs a row in Kinds with its own reply keys.
struct LevelKind {
  std::string_view entry, name, icon;
  const Operation& ask;
  std::string_view full;
  int more;          // that the way to the next level is said to need besides
  double titleSize;  // of the level
  Weight heading;    // of the explanation's title
  struct {
    std::string_view level, isFull, start, value, next, levels;
  } keys;  // of the reply
  struct {
    std::string_view icon, title, text;
  } tips[3];  // the last holds the table of levels
  struct {
    Color card, track, fill, title, text, tip;
  } colors;
};

namespace {

constexpr std::string_view Shown = "将会在用户列表，资料卡片以及个人中心等地方展示，等级越高越醒目";
constexpr LevelKind Kinds[] = {
    {.entry = "person_charm",
     .name = "魅力等级",
     .icon = "heart_white",
     .ask = op::requestUserCharm,
     .full = "恭喜你，已满级",
     .more = 10,
     .titleSize = 17,
     .heading = Weight::Bold,
     .keys = {"charm_level", "is_full", "charm_curr", "charm_value", "charm_next", "charm_level_config"},
     .tips = {{"gift", "人气魅力值", "您在星沙夜局收到的礼物，系统将按缇缇币1:10转化为人气魅力值"},
              {"user", "展示区域", Shown},
              {"heart_white", "魅力等级", ""}},
     .colors = {{255, 241, 251}, {255, 222, 246}, {255, 120, 200}, {108, 27, 82}, {240, 113, 191}, {205, 161, 190}}},
    {.entry = "person_flush",
     .name = "直刷等级",
     .icon = "star",
     .ask = op::requestUserFlush,
     .full = "恭喜你，已满级吧",
     .more = 0,
     .titleSize = 20,
     .heading = Weight::Regular,
     .keys = {"level", "isFull", "currExp", "exp", "nextExp", "levelExp"},
     .tips = {{"gift", "实力值", "您在狼人圈内送出的面板礼物，系统会将缇缇币按照1:1转化为实力值"},
              {"user", "展示区域", Shown},
              {"star", "直刷等级", ""}},
     .colors = {{224, 255, 243}, {199, 246, 228}, {3, 204, 166}, {32, 85, 70}, {103, 187, 165}, {142, 170, 163}}},
};
// Compared by address to tell the kinds apart, so the charm row must stay first in Kinds, and
// m_kind must refer to the row itself rather than to a copy.
constexpr const LevelKind& Charm = Kinds[0];

// All sizes follow from the height: 27 gives a pill about 68 wide, which fits the holder in the
// header, and 13.5 gives half of that for the table.
void addBadge(HostView& parent, const LevelKind& kind, std::int64_t level, double height) {
  HostView& pill = parent.add<HostView>().size(height * 2.52, height).corner(height / 2).center();
  pill.background(Gradient{{kind.colors.fill.withAlpha(0.65), kind.colors.fill}});
  pill.add<HostImageView>().image(kind.icon).size(height * 0.7, height * 0.7).left(height * 0.25).centerY();
  HostLabel& number = pill.add<HostLabel>().text(std::to_string(level)).font(height * 0.7, Weight::Bold).color(white());
  number.right(height * 0.4).centerY();
}

// Of the flush levels "flush.12" is one, too: the number is the second part.
std::int64_t levelOf(const LevelKind& kind, const Value& row) {
  if (&kind == &Charm || row["level"].isNumber()) return row["level"].whole();
  std::vector<std::string> parts = split(row["level"].text(), ".");
  // Empty parts are dropped before counting, so "flush..12" also gives 12. A text with a single
  // part, such as "flush", gives 0.
  std::erase(parts, "");
  return parts.size() > 1 ? Value(parts[1]).whole() : 0;
}

// A range that the server has written out goes first. Otherwise both bounds are multiplied by ten:
// min 5 and max 20 become "50-200".
std::string rangeOf(const Value& row) {
  const Value range = row["levelRange"];
  if (range) return range.text();
  return std::to_string(row["min"].whole() * 10) + "-" + std::to_string(row["max"].whole() * 10);
}

}  // namespace

double LevelProgress::share() const {
  if (isFull) return 1;
  // With start 100, next 300 and value 150 the share is 50 / 200 = 0.25. The tests before the
  // division keep out a zero or negative span, and a value beyond next counts as 1.
  return value <= start || next <= start ? 0 : std::min(1.0, (value - start) / (next - start));
}

KXWolfGamePersonLevelView::KXWolfGamePersonLevelView(PageHost& page, const HallSettings& settings)
    : m_hall(page, settings), m_kind(*std::ranges::find(Kinds, m_hall.params().text("entry"), &LevelKind::entry)) {
  PageWindow& window = page.window();
  addHeadPicture(window);
  addFootPicture(window);
  window.add<NavigationBar>(page, m_kind.name).titleSize(17);
  HostScrollView& scroll = window.add<HostScrollView>().indicator(false).left(0).right(0).bottom(0);
  scroll.top(NavigationBar::heightOn(page)).contentInset({0, 20, 0, 15});
  HostLinearLayout& column = scroll.add<HostLinearLayout>().width(Dim::match()).padding({15, 0, 15, 0});
  addHeader(column);
  HostLabel& heading = column.add<HostLabel>().text(std::string(m_kind.name) + "说明").color(Ink);
  heading.font(12, m_kind.heading).margin({0, 25, 0, 12});
  m_tips = column.add<HostLinearLayout>().width(Dim::match()).gap(20);
  // Asking on every appearance, not just once, brings the level up to date when the user returns
  // to the page.
  window.onAppear(m_life, [this] { ask(); });
}

void KXWolfGamePersonLevelView::addHeader(HostView& column) {
  const auto& colors = m_kind.colors;
  HostView& card = column.add<HostView>().width(Dim::match()).height(160).corner(15).background(colors.card);
  m_badge = card.add<HostView>().size(68, 27).top(20).centerX();
  m_title = card.add<HostLabel>().font(m_kind.titleSize, Weight::Bold).color(colors.title).top(58).centerX();
  HostLinearLayout& track = card.add<HostLinearLayout>().across().left(20).right(20).height(13).top(95);
  track.corner(6.5).padding({1.5, 0, 1.5, 0}).background(colors.track);
  // This part and the empty one after it divide the track by their weights, which
  // configViewWithData sets.
  m_fill = track.add<HostView>().height(10).corner(5).centerY().background(colors.fill);
  m_missing = track.add<HostView>();
  const Color quiet = colors.text.withAlpha(0.5);
  m_current = card.add<HostLabel>().font(12).color(quiet).left(20).top(118);
  m_next = card.add<HostLabel>().font(12).color(quiet).right(20).top(118);
}

void KXWolfGamePersonLevelView::ask() {
  // Starts the life of the question anew, so that a reply to an earlier appearance can no longer
  // fill the page.
  m_question.restart();
  m_hall.api().call(m_kind.ask, {}, m_question, [this](const ApiReply& reply) {
    if (!reply.ok) {
      showBadge(0);
      return m_hall.toast(reply.message, 2);
    }
    const auto& keys = m_kind.keys;
    const auto num = [&](std::string_view key) { return reply.data[key].num(); };
    // A copy, because a row may be taken out below.
    Record levels = reply.data[keys.levels].copy();
    // Nobody needs to be told of the level before the first.
    for (int at = 0; &m_kind == &Charm && at < levels.size(); ++at) {
      if (levels[at]["level"].num(-1) == 0) {
        levels.removeAt(at);
        break;
      }
    }
    configViewWithData(
        {reply.data[keys.level].whole(), num(keys.isFull) > 0, num(keys.start), num(keys.value), num(keys.next)},
        levels);
  });
}

void KXWolfGamePersonLevelView::configViewWithData(const LevelProgress& now, const Value& levels) {
  const std::string level = std::to_string(now.level);
  showBadge(now.level);
  m_title->text(std::string(m_kind.name) + "·" + level + "级");
  m_current->text("LV." + level);
  // With next 300 and value 150 the charm page says 160, because its kind adds 10, and the flush
  // page says 150.
  const std::string missing = Value(now.next - now.value + m_kind.more).text();
  m_next->text(now.isFull ? std::string(m_kind.full)
                          : "还需要" + missing + "升级到 LV" + std::to_string(now.level + 1));
  // The two weights add up to 1: a share of 0.25 leaves 0.75 empty, and a full level leaves
  // nothing.
  m_fill->weight(now.share());
  m_missing->weight(1 - now.share());
  updateBottomTipView(levels);
}

void KXWolfGamePersonLevelView::showBadge(std::int64_t level) {
  // The holder stays in the card and only its content changes, so repeated replies do not pile up
  // badges.
  m_badge->removeAll();
  addBadge(*m_badge, m_kind, level, 27);
}

// ---- The explanation

void KXWolfGamePersonLevelView::updateBottomTipView(const Value& levels) {
  // Everything is built again for each reply. The table is added after the entries because the
  // last of them is its heading.
  m_tips->removeAll();
  for (std::size_t at = 0; at < std::size(m_kind.tips); ++at) addEntry(at);
  HostLinearLayout& table = m_tips->add<HostLinearLayout>().width(Dim::match()).corner(10).clip();
  table.border(0.5, m_kind.colors.track);
  for (const Value& level : levels.items()) addLevelRow(table, level);
}

void KXWolfGamePersonLevelView::addEntry(std::size_t at) {
  const auto& tip = m_kind.tips[at];
  HostView& entry = m_tips->add<HostView>().width(Dim::match()).height(55);
  HostImageView& icon = entry.add<HostImageView>().image(tip.icon).size(55, 55).corner(27.5).padding(Insets::all(15));
  icon.background(m_kind.colors.fill.withAlpha(0.35));
  HostLabel& title = entry.add<HostLabel>().text(tip.title).font(16, Weight::Bold).color(Ink).left(67);
  // An entry without text, like the heading of the table, has its title in the middle beside the
  // icon; the others need the room below for two lines.
  if (tip.text.empty()) {
    title.centerY();
  } else {
    title.top(0);
  }
  entry.add<HostLabel>().text(tip.text).font(13).lines(2).color(m_kind.colors.tip).left(67).right(0).top(22);
}

void KXWolfGamePersonLevelView::addLevelRow(HostView& table, const Value& level) const {
  const Color line = m_kind.colors.track;
  HostLinearLayout& row = table.add<HostLinearLayout>().across().width(Dim::match()).height(50).background(white());
  // The weights 2 and 3 split the row between badge and range: a table 345 wide gives 138 and 207.
  HostView& badge = row.add<HostView>().weight(2).height(Dim::match()).border(0.5, line);
  addBadge(badge, m_kind, levelOf(m_kind, level), 13.5);
  HostView& range = row.add<HostView>().weight(3).height(Dim::match()).border(0.5, line);
  range.add<HostLabel>().text(rangeOf(level)).font(12).color(Ink).center();
}

}  // namespace kx::hall
