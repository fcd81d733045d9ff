/*
 * Builds the sheet of ranked pairs, for hunters or for couples, with one tab for the record of all
 * time and one for today. PairBoards::show() opens a NormalRoomRankList, which sets up headers,
 * tab strip and pager; each page is a NormalRoomViewPagerCell that asks the server for its list,
 * fills its table and shows the own pair in a bar below. What differs between the kinds comes from
 * a PairBoard that list and pages hold by reference, so it has to outlive the sheet. Changing the
 * tab also changes the colours, through dress().
 */
#include "game_room/parts/ranks/PairBoards.h"

#include <array>
#include <vector>

#include "foundation/notices/linkedPicture.h"
#include "foundation/page/Gotos.h"
#include "foundation/page/PageParams.h"
#include "foundation/page/ScreenMetrics.h"
#include "game_room/core/KXWolfBridge.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/RoomSettings.h"
#include "game_room/core/api/KXWolfRoomApiManager.h"
#include "game_room/core/serviceAddress.h"
#include "game_room/parts/ranks/pairViews.h"
#include "platform/Host.h"
#include "platform/services/HostNavigator.h"
#include "platform/views/HostTabSegmentView.h"
#include "platform/views/HostTableView.h"
#include "platform/views/HostViewPager.h"

namespace kx::room {
namespace {

enum Tab : int { WorldRecord, TodaysPairs, TabCount };
constexpr double OwnHeight = 88, CardHeight = 145, LoveCardHeight = 155, HeaderHeight = 50, StripHeight = 50;

// A pair of a list, and under the first one what it earns.
class RankedPair {
 public:
  RankedPair(HostView& cell, RoomContext& room, const PairBoard& board)
      : m_page(room.page()),
        m_line(cell.add<HostView>().left(0).right(0).top(0).height(board.rowHeight)),
        m_place(*m_line),
        m_pair(*m_line, room, board) {
    // The strip is 8 less than rewardHeight and stands 8 above the bottom, so together with
    // rowHeight it makes up just the height that the adapter gives a row with a reward.
    m_reward = cell.add<HostView>().left(12).right(12).bottom(8).height(board.rewardHeight - 8);
    m_reward->corner(8).background({255, 240, 246});
  }
  void show(const Value& pair, const std::string& place, bool medals, const Value& reward) {
    m_place.show(place, medals);
    m_pair.show(pair);
    m_reward->gone(!reward).removeAll();
    if (!reward) return;
    m_reward->add<HostLabel>().text(reward["text"].text()).font(12).color(Rose).left(12).marginRight(70).centerY();
    HostView& picture = m_reward->add<HostView>().size(42, 42).right(10).centerY();
    addLinkedPicture(m_page, picture, reward["resourceSvga"].text()).fill();
  }

 private:
  PageHost& m_page;
  const Ref<HostView> m_line;
  PlaceMark m_place;
  PairRow m_pair;
  Ref<HostView> m_reward;
};

// The own pair, below its board: the best one, or as it was yesterday. Somebody who is there can be watched.
class OwnPair {
 public:
  OwnPair(HostView& page, RoomContext& room, const PairBoard& board)
      : m_room(room),
        m_bar(page.add<HostView>().left(0).right(0).bottom(0).height(OwnHeight + room.bridge().windowBottomMargin())),
        m_line(m_bar->add<HostView>().left(0).right(0).top(0).height(OwnHeight)),
        m_pair(*m_line, room, board) {
    const bool isCouple = board.kind == PairBoards::Couples;
    m_bar->background(white())
        .corner(isCouple ? 0 : 12, Corners::Top)
        .shadow({.color = black(0.12), .offset = {0, -2}, .blur = isCouple ? 4. : 8.})
        .gone();
    m_badge = m_line->add<HostLabel>()
                  .font(10, Weight::Medium)
                  .align(Align::Center)
                  .width(PlaceMark::Width)
                  .left(0)
                  .centerY();
    m_watch = m_line->add<HostLabel>().text("去围观").font(10, Weight::Medium).color(white()).align(Align::Center);
    m_watch->size(44, 16).corner(8).background({146, 84, 240}).left(PlaceMark::Width + 20).bottom(11);
    if (isCouple)
      m_goesOn = m_line->add<HostLabel>().text("进行中").font(10, Weight::Medium).color(Rose).right(12).top(32);
  }
  void show(const Value& pair) {
    const bool yesterday = pair["isYesterday"].num() == 1;
    const Value left = pair["left"];
    // The handler keeps its own Value of the left user for the time when the tap comes. It follows
    // only if the pair is not yesterday's and that user has online at 1.
    m_bar->gone(false).onTap([&room = m_room, yesterday, left] {
      if (!yesterday && left["online"].num() == 1) followInto(room, left["gotoStr"].text(), left["cid"].text());
    });
    // m_goesOn exists only for couples and so tells the kinds apart: yesterday's pair is marked as
    // such in both, a current pair of hunters gets "我的", and a current couple has no badge but the
    // label at the right.
    m_badge->text(yesterday ? "昨日" : m_goesOn ? "" : "我的").color(yesterday ? Muted : Rose);
    if (m_goesOn) m_goesOn->gone(yesterday);
    m_watch->gone(yesterday);
    m_pair.show(pair, yesterday);
  }

 private:
  RoomContext& m_room;
  const Ref<HostView> m_bar, m_line;
  PairRow m_pair;
  Ref<HostLabel> m_badge, m_watch;
  Ref<HostLabel> m_goesOn;  // beside a couple that still counts
};

// One tab: its pairs come in one answer, and once for each opening of the board.
class NormalRoomViewPagerCell : private HostListAdapter {
 public:
  NormalRoomViewPagerCell(HostView& page, RoomContext& room, const PairBoard& board, Tab tab)
      : m_room(room), m_board(board), m_tab(tab) {
    // Only the record of hunters has a card above the table, which then starts at 145 + 15 = 160.
    // Otherwise m_first stays null, and take() goes by that.
    const bool hasCard = board.kind == PairBoards::Hunters && tab == WorldRecord;
    m_table = page.add<HostTableView>().left(0).right(0).top(hasCard ? CardHeight + 15 : 0).bottom(0).indicator(false);
    m_table->adapter(m_life, *this);
    if (hasCard)
      m_first =
          std::make_unique<PairCard>(page.add<HostView>().left(0).right(0).top(0).height(CardHeight), room, board);

    const bool onColor = isCouples() && tab == WorldRecord;
    m_empty = page.add<HostLinearLayout>().gap(8).center().contentGravity({Align::Center, Align::Start}).gone();
    m_empty->add<HostImageView>().image(onColor ? "empty_list_white" : "empty_list").size(95, 95);
    m_empty->add<HostLabel>().text("暂时无人上榜").font(14).color(onColor ? white() : Muted);
    m_own = std::make_unique<OwnPair>(page, room, board);
  }

  // Each call goes back to the top, but the server is asked only until an answer has been taken:
  // m_loaded is set in take(), so after a failed request the next call tries again.
  void load() {
    m_table->scrollToTop();
    if (m_loaded) return;
    const Value type = m_tab == WorldRecord ? "global" : "today";
    m_room.api().call(m_board.request, {{"rankType", type}}, m_life, [this](const ApiReply& reply) {
      if (reply.ok && reply.reply["data"]) take(reply.data);
    });
  }

 private:
  // The best pair of hunters has a card of its own.
  void take(const Value& data) {
    m_loaded = true;
    const Value list = data["list"].copy(), own = data["bottom"];
    // Decided by the whole list, before the card takes its first pair: a single pair of hunters
    // leaves the table without rows, yet the notice must stay away.
    m_empty->gone(!list.empty());
    m_rows.assign(list.items().begin(), list.items().end());
    if (m_first && !m_rows.empty()) {
      m_first->show(m_rows.front(), 1);
      m_rows.erase(m_rows.begin());
    }
    if (own) {
      m_own->show(own);
      // The inset is as high as the own bar, so that the last rows can be scrolled clear of it.
      m_table->contentInset({0, 0, 0, OwnHeight + m_room.bridge().windowBottomMargin()});
    }
    m_table->reload();
  }

  bool isCouples() const { return m_board.kind == PairBoards::Couples; }
  bool showsCards() const { return isCouples() && m_tab == WorldRecord; }
  // Used by both height() and fill(), so that the space kept for a reward and the strip shown in
  // it agree. A reward without a text counts as none. Only row 0 of the table can have one, which
  // in the record of hunters is the pair after the card.
  Value rewardAt(int row) const {
    const Value reward = row == 0 ? m_rows.front()["reward"] : Value();
    return reward["text"].text().empty() ? Value() : reward;
  }

  int rows(int) override { return int(m_rows.size()); }
  Dim height(RowAt at) override {
    if (showsCards()) return LoveCardHeight;
    return m_board.rowHeight + (rewardAt(at.row) ? m_board.rewardHeight : 0);
  }
  // Has to choose as fill() does, because as() must name the type that make() built. Both go by
  // showsCards(), which rests on the kind and the tab and gives one answer for the life of the
  // page.
  void create(HostCell& cell) override {
    if (showsCards()) {
      cell.make<PairCard>(m_room, m_board);
    } else {
      cell.make<RankedPair>(m_room, m_board);
    }
  }
  // Hunters come with their rank; in the best of all time their numbers go on after the card.
  void fill(HostCell& cell, RowAt at) override {
    const Value& pair = m_rows[std::size_t(at.row)];
    if (showsCards()) return cell.as<PairCard>().show(pair, at.row + 1);
    const std::string place = isCouples() ? std::to_string(at.row + 1) : pair["rank"].text();
    cell.as<RankedPair>().show(pair, place, isCouples() || m_tab == TodaysPairs, rewardAt(at.row));
  }

  RoomContext& m_room;
  const PairBoard& m_board;
  const Tab m_tab;
  bool m_loaded = false;
  std::vector<Value> m_rows;
  Ref<HostTableView> m_table;
  std::unique_ptr<PairCard> m_first;
  Ref<HostLinearLayout> m_empty;
  std::unique_ptr<OwnPair> m_own;
  Lifetime m_life;
};

// The sheet. The best of all time stands on a ground of its own, under white titles.
class NormalRoomRankList {
 public:
  NormalRoomRankList(HostView& body, PopoverContainerView& sheet, RoomContext& room, const PairBoard& board, int tab,
                     double height)
      : m_room(room), m_board(board) {
    // A groundHeight of 0 makes the ground cover the whole sheet.
    m_ground = body.add<HostView>()
                   .left(0)
                   .right(0)
                   .top(0)
                   .height(board.groundHeight ? board.groundHeight : height)
                   .background(board.ground);
    const bool titled = !board.title.empty();
    m_divider = body.add<HostView>().left(0).right(0).top(board.listTop - 1).height(0.5);
    HostViewPager& pager = body.add<HostViewPager>().left(0).right(0).top(board.listTop).bottom(0);
    pager.tabs(
        m_life, TabCount,
        [this](HostCell& cell, int which) { cell.make<NormalRoomViewPagerCell>(m_room, m_board, Tab(which)); },
        [](HostCell& cell, int) { cell.as<NormalRoomViewPagerCell>().load(); });
    m_strip =
        body.add<HostTabSegmentView>().titles({"世界记录", "今日最佳"}).selectScale(1).selectWeight(Weight::Semibold);
    // With a title the tabs go below it, at 50 + 8 = 58, over the full width. Without one they
    // share the header's line, 50 in from each side to leave place for its two buttons.
    m_strip->height(StripHeight)
        .top(titled ? HeaderHeight + 8 : 0)
        .left(titled ? 0 : HeaderHeight)
        .right(titled ? 0 : HeaderHeight);
    m_strip->alignment(titled ? Align::Start : Align::Center);
    // Two headers lie in the same place, since the light and the dark one use different icons;
    // dress() lets one of them be seen.
    m_headers = {addHeader(body, sheet, true), addHeader(body, sheet, false)};

    // Linked only after ground, divider and headers exist, because dress() touches them all. It is
    // also called directly below, so the first colours do not hang on whether select() reports a
    // choice.
    m_strip->link(pager, true).onSelected(m_life, [this](int chosen, int) { dress(chosen == WorldRecord); });
    m_strip->select(tab, false);
    dress(tab == WorldRecord);
  }

 private:
  HostView& addHeader(HostView& body, PopoverContainerView& sheet, bool light) {
    HostView& header = body.add<HostView>().left(0).right(0).top(0).height(HeaderHeight);
    addIconButton(header, light ? "back" : "back_dark", [&sheet] { sheet.dismiss(); }).left(0).centerY();
    header.add<HostLabel>().text(m_board.title).font(17, Weight::Semibold).color(light ? white() : Ink).center();
    addIconButton(header, light ? "help" : "help_gray", [this] { openRules(); }).right(0).centerY();
    return header;
  }
  void openRules() const {
    const std::string& address = serviceAddress(m_room, m_room.settings().app);
    m_room.host().navigator.open(gotos::web(address + "hunterRule.html?_bid=1001792&_wk=1&_ui=256&pageId=" +
                                                std::string(m_board.rules) + "&_ui_aspect_ratio=0.5",
                                            false));
  }
  void dress(bool light) {
    m_ground->gone(!light);
    m_headers[0]->gone(!light);
    m_headers[1]->gone(light);
    m_strip->normalColor(light ? white(0.6) : Muted)
        .selectColor(light ? white() : Ink)
        .indicatorColor(light ? white() : Ink);
    // The line runs from edge to edge only on the ground of a board with a title; otherwise it
    // keeps 15 at each side.
    const double beside = light && !m_board.title.empty() ? 0 : 15;
    m_divider->background(light ? white(0.2) : black(0.08)).left(beside).right(beside);
  }

  RoomContext& m_room;
  const PairBoard& m_board;
  Ref<HostView> m_ground, m_divider;
  Ref<HostTabSegmentView> m_strip;
  std::array<Ref<HostView>, 2> m_headers;
  Lifetime m_life;
};

}  // namespace

void PairBoards::show(int tab) {
  // On a screen 800 high this is 640. It is needed twice: for the sheet, and for a ground without
  // a height of its own. Tab 1 of the caller becomes page 0, WorldRecord.
  const double height = 0.8 * m_room.screen().height;
  openBoard<NormalRoomRankList>(m_room, height, pairBoard(m_kind), tab - 1, height);
}

}  // namespace kx::room
