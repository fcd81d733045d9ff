/*
 * Builds the sheet about a room's level: tier and score of the week, a bar with three marks for
 * the day, naming and rank, a linked group, the managers and a button to follow. The constructor
 * lays it all out, listens for score messages and asks the server once. fillData() takes the
 * answer and keeps its expConfig in m_config, on which showWeek() and showDay() rest; later
 * messages go through imUpdate() to the same two methods. Messages that come before the answer are
 * passed over.
 */
#include "game_room/parts/ranks/RoomLeavelPresenter.h"

#include <algorithm>
#include <array>
#include <vector>

#include "foundation/events/EventBus.h"
#include "foundation/page/ScreenMetrics.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/actions/roomGrades.h"
#include "game_room/core/actions/userCards.h"
#include "game_room/core/api/EntryRows.h"
#include "game_room/core/api/KXWolfRoomApiManager.h"
#include "game_room/core/events/CardEvents.h"
#include "game_room/core/messages/KXWolfIMManager.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/widgets/boardParts.h"
#include "game_room/core/widgets/shortNumbers.h"
#include "game_room/parts/ranks/roomCardParts.h"
#include "platform/views/HostScrollView.h"

namespace kx::room {
namespace {

struct Tier {
  std::string_view name;
  Color color;
};
// In order of the level, which counts from 1, so level n is found at n - 1. The two top levels
// share a name and a colour; the number written behind the name tells them apart.
constexpr Tier ICONS[] = {{"白银", {80, 119, 141}},
                          {"黄金", {189, 141, 46}},
                          {"钻石", {35, 93, 157}},
                          {"王牌", {134, 79, 189}},
                          {"王牌", {134, 79, 189}}};
constexpr int Highest = std::size(ICONS);
constexpr std::string_view ExpType[] = {"未保级", "已保级", "已晋级"};
enum Week : int { Unsafe = 1, Safe, Promoted };

// What the server says of the room's week, in its answer and in later messages.
struct RoomWeek {
  int level, state;
  std::int64_t missing;  // points
  std::string points, rank;
  bool isNews;

  // Answer and message name the level differently, hence the key. Level and state are clamped
  // because they serve as indexes: a level of 0 becomes 1 and one of 9 becomes 5, so tier() and
  // ExpType[state - 1] stay within their arrays.
  RoomWeek(const Value& from, std::string_view levelKey, bool news)
      : level(std::clamp(int(from[levelKey].num()), 1, Highest)),
        state(std::clamp(int(from["expType"].num()), int(Unsafe), int(Promoted))),
        missing(from["expNext"].whole()),
        points(from["currentExp"].text("0")),
        rank(from["rankNum"].text()),
        isNews(news) {}
  const Tier& tier() const { return ICONS[level - 1]; }
};

std::string scoreText(const RoomWeek& week) {
  const std::string score = "当前积分：" + week.points + "分";
  if (week.missing <= 0) return score;
  // The level counts from 1, so ICONS[week.level] is already the next tier: level 2 is "黄金" and
  // gives "钻石". The highest level has none after it and goes on to the missing points.
  if (week.state == Promoted && week.level < Highest) {
    return score + (week.isNews ? ", 下周进入" : ", 下周将进入") + std::string(ICONS[week.level].name) + "赛道";
  }
  return score + ",还差" + std::to_string(week.missing) + (week.state == Unsafe ? "分保级" : "分晋级");
}

// The bar of the day: three marks, and as much of it full as the value has reached.
constexpr double BarWidth = 318, MarkWidth = 32, BetweenMarks = 104.5, BeforeMarks = 11;
struct Reached {
  double width = BarWidth;
  int next = 2;  // the mark that is to be reached, or the last
};
// Fills the bar in three stretches that leave out the marks themselves. With marks 10, 20, 30 and
// 11 before them, 5 gives 5.5; 10 gives 11, the left edge of the first mark; 15 gives 11 + 32 +
// 52.25 = 95.25; 21 gives 179.5, the right edge of the second; 31 gives the full 318. No divisor
// is zero: the first is tested, and the other two lines are reached only when their upper mark is
// above the lower.
Reached reached(double value, const std::array<double, 3>& marks, double before) {
  if (value <= marks[0]) return {marks[0] > 0 ? before * std::max(value, 0.) / marks[0] : 0, 0};
  if (value <= marks[1]) return {before + MarkWidth + BetweenMarks * (value - marks[0]) / (marks[1] - marks[0]), 1};
  if (value > marks[2]) return {};
  return {before + BetweenMarks + 2 * MarkWidth + BetweenMarks * (value - marks[1] - 1) / (marks[2] - marks[1]), 2};
}

class RoomLevelPage {
 public:
  RoomLevelPage(HostView& body, PopoverContainerView&, RoomContext& room) : m_room(room), m_scale(room.screen().scale) {
    HostLinearLayout& column = body.add<HostScrollView>().fill().indicator(false).add<HostLinearLayout>();
    column.width(Dim::match());
    addHeader(column);
    HostLinearLayout& rest =
        column.add<HostLinearLayout>().width(Dim::match()).padding({15 * m_scale, 12, 15 * m_scale, 90});
    addProgress(rest);
    addBoxes(rest);
    m_group = std::make_unique<LinkedGroup>(rest, room);
    m_count = rest.add<HostLabel>().text("入住成员").font(15, Weight::Semibold).color(Ink).marginBottom(6);
    m_managers = std::make_unique<ManagerStrip>(rest, room, [&room](const UserId& kanuid) {
      room.events().post(ShowProfilePanel{.kanuid = kanuid, .onWindow = true});
    });
    // Put on the body, not in the scrolling column, so that it keeps its place when the column
    // moves.
    m_follow = std::make_unique<RoomFollowButton>(body, room);

    // The room may have no message manager; then the sheet shows only what the answer says.
    if (auto* im = room.running.im)
      im->named.on("room_hierarchy_score", m_life, [this](const Value& news) { imUpdate(news); });
    room.api().call(op::roomLeavelInfo, {}, m_life, [this](const ApiReply& reply) {
      if (reply.ok) fillData(reply.data);
    });
  }

 private:
  // ---- Building
  void addHeader(HostView& column) {
    m_header = column.add<HostView>().width(Dim::match()).height(132 * m_scale);
    HostLinearLayout& texts = m_header->add<HostLinearLayout>().gap(7).left(20).centerY();
    m_tier = texts.add<HostLabel>()
                 .font(13, Weight::Semibold)
                 .color(white())
                 .padding({10, 3, 10, 3})
                 .corner(11)
                 .background(white(0.22));
    m_name = texts.add<HostLabel>().font(20, Weight::Bold).color(white()).maxWidth(220 * m_scale).lines(2);
    HostLinearLayout& line = texts.add<HostLinearLayout>().across().gap(4);
    m_good = line.add<HostImageView>().image("nobility").size(14, 14).centerY().gone();
    m_id = line.add<HostLabel>().font(12).color(white(0.85)).centerY();

    const double medal = 80 * m_scale, crown = 52 * m_scale, sparkles = 26 * m_scale;
    m_medal = m_header->add<HostView>().size(medal, medal).right(22).centerY().corner(medal / 2).gone();
    m_medal->background(white(0.2))
        .border(2, white(0.8))
        .add<HostImageView>()
        .image("crown")
        .size(crown, crown)
        .center();
    m_medal->add<HostImageView>().image("sparkles").size(sparkles, sparkles).right(-6).top(-4);
  }

  void addProgress(HostView& column) {
    m_panel = column.add<HostView>().width(Dim::match()).height(152).corner(12);
    HostLinearLayout& score =
        m_panel->add<HostLinearLayout>().across().gap(2).left(12).top(14).onTap([this] { jumpRoomGradeRule(m_room); });
    m_score = score.add<HostLabel>().font(13, Weight::Medium).color(Ink).centerY();
    score.add<HostImageView>().image("arrow_right_gray").size(13, 13).centerY();
    m_state = m_panel->add<HostLabel>()
                  .font(11, Weight::Medium)
                  .padding({8, 3, 8, 3})
                  .corner(9)
                  .background(white())
                  .right(10)
                  .top(12)
                  .gone();
    m_panel->add<HostView>().left(12).right(12).top(44).height(0.5).background(black(0.08));
    m_panel->add<HostLabel>().text("每日火爆值").font(14, Weight::Semibold).color(Ink).left(12).top(58);
    m_hint = m_panel->add<HostLabel>()
                 .text("· 超过200W后每多10W加1分")
                 .font(11)
                 .color(Muted)
                 .left(90)
                 .marginRight(10)
                 .top(61);

    HostView& bar = m_panel->add<HostView>().size(BarWidth * m_scale, 60).centerX().top(96);
    bar.add<HostView>().height(6).left(0).right(0).top(8).corner(3).background(black(0.08));
    m_fill = bar.add<HostView>().height(6).width(0).left(0).top(8).corner(3);
    for (std::size_t i = 0; i < m_marks.size(); ++i) {
      const double left = BeforeMarks + double(i) * (MarkWidth + BetweenMarks);
      Mark& mark = m_marks[i];
      mark.pill = bar.add<HostLabel>()
                      .text("3分")
                      .font(11, Weight::Medium)
                      .color(white())
                      .align(Align::Center)
                      .background(Muted);
      mark.pill->size(MarkWidth * m_scale, 22).corner(11).left(left * m_scale).top(0);
      mark.caption = bar.add<HostLabel>().text("3分").font(11).color(Muted).align(Align::Center);
      // With 80 of width from 24 before its mark, the caption has the same centre as the pill of
      // 32: -24 + 40 = 16.
      mark.caption->width(80 * m_scale).left((left - 24) * m_scale).top(30);
    }
  }

  void addBoxes(HostView& column) {
    HostLinearLayout& row =
        column.add<HostLinearLayout>().across().gap(10).width(Dim::match()).height(58).margin({0, 12, 0, 18});
    const auto addBox = [&row](std::string_view title) -> HostView& {
      HostView& box = row.add<HostView>().weight(1).height(Dim::match()).corner(12).background({247, 247, 250});
      box.add<HostLabel>().text(title).font(13, Weight::Medium).color(Ink).left(12).centerY();
      return box;
    };
    HostView& naming = addBox("房间冠名");
    m_nobody = naming.add<HostLabel>().text("无").font(13).color(Muted).right(14).centerY();
    m_named = naming.add<HostLinearLayout>().across().right(12).centerY();
    HostView& rank = addBox("房间排名").onTap([this] { jumpRoomGradeRank(m_room); });
    rank.add<HostImageView>().image("arrow_right_gray").size(13, 13).right(10).centerY();
    m_rank = rank.add<HostLabel>().font(16, Weight::Semibold).color(Rose).right(26).centerY();
  }

  // ---- What it shows
  void fillData(const Value& room) {
    KXWolfRoomMsgDataPool& store = m_room.store();
    // The store belongs to the room and not to this sheet, so it is written only for fields that
    // the answer has.
    if (room["showCid"]) store.setRoomShowRoomId(room["showCid"].text());
    if (room["good"]) store.setIsGoodNum(room["good"].num());
    // Has to come before showWeek() and showDay(), which read the marks from it.
    m_config = room["expConfig"];
    m_name->text(room["roomName"].text());
    m_id->text("ID " + room["showCid"].text() + " ｜ " + HBZShortNum(room["favoriteNum"]) + "人关注");
    m_good->gone(room["good"].num() != 1);
    showWeek(RoomWeek(room, "level", false));
    showDay(room["dayHot"].num(), "hotNum", BeforeMarks);
    showNamed(room["lastWeekAvatar"]);
    const Value people = room["manager"];
    m_managers->show({people.items().begin(), people.items().end()});
    m_count->text("管理员(" + m_managers->count() + "/12)");
    m_follow->show(people[0]["kanuid"].text(), room["isNotice"]);
    if (room["unionGroup"]) m_group->show(room["unionGroup"]);
    m_medal->gone(false);
    m_room.page().animate(*m_medal).y(-3, 3).seconds(1.2).times(HostAnimation::Forever).andBack().start();
  }

  // The more there are, the more each covers of the one before.
  void showNamed(const Value& avatars) {
    constexpr double Side = 26, Overlap = 8, Room = 80;
    if (avatars.empty()) return;
    m_nobody->gone();
    // At least 1, since a single picture would otherwise divide by zero.
    const int following = std::max(avatars.size() - 1, 1);
    // A negative gap makes the pictures overlap, by at least 8. At scale 1 four of them come to 54
    // / 3 - 26 = -8; five get 54 / 4 - 26 = -12.5, so that 26 + 4 * 13.5 fills just the 80 there
    // are.
    m_named->gap(std::min(-Overlap, (Room * m_scale - Side) / following - Side));
    // Adds to the row without emptying it, which fits because fillData() runs for one answer only.
    for (const Value& avatar : avatars.items())
      m_named->add<HostImageView>().image(avatar.text()).size(Side, Side).corner(Side / 2).border(1.5, white());
  }

  void imUpdate(const Value& news) {
    if (!m_config) return;  // the marks come with the answer
    showWeek(RoomWeek(news, "roomLevel", true));
    // After a message the bar measures currentExp against the score of the marks, not dayHot
    // against their hotNum, and its stretch before the first mark is one unit shorter.
    showDay(news["currentExp"].num(), "score", BeforeMarks - 1);
  }

  void showWeek(const RoomWeek& week) {
    // Header, panel, bar, pills and captions take the colour of the tier, so a message with a new
    // level recolours them together. The darker end of the header keeps three fifths of each part:
    // a red of 80 becomes 48.
    const Color color = week.tier().color;
    const Color deep{color.red() * 3 / 5, color.green() * 3 / 5, color.blue() * 3 / 5};
    m_header->background(Gradient{{color, deep}, Gradient::TopLeftToBottomRight});
    m_panel->background(color.withAlpha(0.1));
    m_tier->text(std::string(week.tier().name) + " " + std::to_string(week.level));
    m_state->text(ExpType[week.state - 1]).color(color).gone(false);
    m_score->text(scoreText(week));
    m_rank->text(week.rank);
    m_fill->background(color);
    for (std::size_t i = 0; i < m_marks.size(); ++i) {
      m_marks[i].pill->text(m_config[i]["score"].text() + "分").background(color);
      m_marks[i].caption->text(m_config[i]["hotNum"].text() + "分").color(color);
    }
  }

  void showDay(double value, std::string_view key, double before) {
    const Reached now =
        reached(value, {m_config[0][key].num(), m_config[1][key].num(), m_config[2][key].num()}, before);
    m_fill->width(now.width * m_scale);
    // While the bar is not full, the hint is set to the message of the next mark. When it is full
    // and the last mark has no message, the hint keeps its text, which at first is the one from
    // addProgress().
    if (const Value message = m_config[now.next]["message"]; message || now.width < BarWidth)
      m_hint->text("· " + message.text());
  }

  struct Mark {
    Ref<HostLabel> pill, caption;
  };
  RoomContext& m_room;
  const double m_scale;
  Value m_config;
  Ref<HostView> m_header, m_medal, m_panel, m_fill;
  Ref<HostImageView> m_good;
  Ref<HostLabel> m_tier, m_name, m_id, m_score, m_state, m_hint, m_nobody, m_rank, m_count;
  Ref<HostLinearLayout> m_named;
  std::array<Mark, 3> m_marks;
  std::unique_ptr<LinkedGroup> m_group;
  std::unique_ptr<ManagerStrip> m_managers;
  std::unique_ptr<RoomFollowButton> m_follow;
  // As the last member it is destroyed first, ahead of the views that its callbacks write to.
  Lifetime m_life;
};

}  // namespace

void RoomLeavelPresenter::show() {
  // Grows with the screen: 566 for a height of 812.
  openBoard<RoomLevelPage>(m_room, m_room.screen().height * 566 / 812).ground(clear());
}

}  // namespace kx::room
