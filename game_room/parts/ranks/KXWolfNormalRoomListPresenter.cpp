/*
 * Shows a sheet of rooms ranked over several periods, one page for each, with the place of this
 * room fixed below them. Each page loads its rooms step by step through a PagedList and reports
 * this room's own entry to the sheet from its first load. The sheet keeps one report for each tab
 * and draws the lower row when a tab is chosen or when the report of the chosen tab comes in. One
 * tab index runs through the titles, the pages and the reports, so all three follow the order of
 * periods.
 */
#include "game_room/parts/ranks/KXWolfNormalRoomListPresenter.h"

#include <array>
#include <optional>

#include "foundation/lists/PagedList.h"
#include "foundation/page/ScreenMetrics.h"
#include "foundation/ranks/RankedRoomRow.h"
#include "foundation/widgets/KXWolfNoDataView.h"
#include "game_room/core/KXWolfBridge.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/actions/RoomJumps.h"
#include "game_room/core/api/GiftRows.h"
#include "game_room/core/api/KXWolfRoomApiManager.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/widgets/boardParts.h"
#include "platform/Host.h"
#include "platform/views/HostTabSegmentView.h"
#include "platform/views/HostTableView.h"
#include "platform/views/HostViewPager.h"
#include "platform/views/LastTap.h"

namespace kx::room {
namespace {

constexpr double RoomRowHeight = 75, TitleHeight = 48;

struct Period {
  std::string_view title;
  int type;  // as the server counts them
};
// The position here is the tab index, while type is what the request carries: tab 0 asks with type
// 2. An entry added here gets its title, page and report slot without further changes.
constexpr std::array periods{Period{"小时榜", 2}, Period{"日榜", 1}, Period{"周榜", 5}};

// How far this room is from the next one, or ahead of it.
std::string gapOf(const Value& own) {
  // Rank 0 means that the room is not in the list, so there is no distance to tell. Rank 1 tells
  // the lead over the second, any other rank what is missing to the one before.
  const std::int64_t rank = own["rank"].whole();
  if (rank == 0) return "";
  return (rank == 1 ? "领先第2名" : "离上一名还差") + RankedRoomRow::popularity(own["distance"]);
}

void showOwn(RankedRoomRow& row, const Value& own) {
  // A missing rank is read as "0", so both cases show the words for an unranked room instead of a
  // number.
  const std::string rank = own["rank"].text("0");
  row.showOwn(own, rank == "0" ? "未上榜" : rank, gapOf(own));
}

// The rooms of one period.
class KXWolfRoomNormalRoomViewPagerCell : private HostListAdapter {
 public:
  using Report = std::function<void(const Value& own, bool empty)>;
  KXWolfRoomNormalRoomViewPagerCell(HostView& page, RoomContext& room, int type, Report report)
      : m_room(room),
        m_type(type),
        m_report(std::move(report)),
        m_list(
            "roomid", [this](std::int64_t index, auto done) { ask(index, done); }, [] {}) {
    m_table = page.add<HostTableView>().fill().indicator(false).adapter(m_life, *this);
    m_table->onRefresh(m_life, [this] { m_list.reload(); });
    m_list.showIn(*m_table);
  }
  void load() {
    m_list.loadFirst();
    m_table->scrollToTop();
  }

 private:
  void ask(std::int64_t index, const PagedList::Done& done) {
    // Taken before the request, because done hands rows to the list and can change what isLoaded
    // says by the time the answer is looked at.
    const bool first = !m_list.isLoaded();
    const Value fields = Value::map(
        {{"type", m_type}, {"flag", 1}, {"roomid", m_room.store().getRoomId()}, {"start", index}, {"limit", 20}});
    m_room.api().call(op::getRoomRankData, fields, m_life, [=, this](const ApiReply& reply) {
      const Value& data = reply.data;
      // An answer without an index gives -1, and the index that was asked for is kept as the next
      // one.
      const std::int64_t next = data["index"].whole(-1);
      // Success also needs data in the reply, so a reply that is ok but carries none counts as
      // failed.
      done({.ok = reply.ok && reply.reply["data"],
            .rows = distinctRows(data["lists"], "roomid"),
            .next = next < 0 ? index : next,
            .more = data["remain"].num() > 0});
      // Only the first load reports; later steps of the list leave the lower row as it is.
      if (!first || !reply.ok || !data["self"]) return;
      // Read after done, since it is done that brings the rows into the list.
      const bool empty = m_list.rows().empty();
      if (empty) m_table->refreshEnabled(false);
      m_report(data["self"], empty);
    });
  }

  // Everybody after the first three stands under a title.
  bool hasTitle() const { return m_list.rows().size() > 3; }
  bool isTitle(int row) const { return hasTitle() && row == 3; }
  // Turns a table row into a place in the list by leaving out the title. With 5 rooms, rows 0 to 2
  // are places 0 to 2, row 3 is the title, and rows 4 and 5 are places 3 and 4, shown as 4 and 5.
  // With 3 rooms or fewer there is no title and both numbers agree.
  int placeOf(int row) const { return row - (hasTitle() && row > 3); }  // from 0
  const Value& roomAt(int row) const { return m_list.rows()[std::size_t(placeOf(row))]; }

  // The title adds one row. This count has to agree with isTitle and placeOf, or roomAt would
  // reach past the last room.
  int rows(int) override { return int(m_list.rows().size()) + hasTitle(); }
  std::string reuseId(RowAt at) override { return isTitle(at.row) ? "title" : "room"; }
  Dim height(RowAt at) override { return isTitle(at.row) ? 34 : RoomRowHeight; }
  void create(HostCell& cell) override {
    // Only cells with the id "room" hold a RankedRoomRow, which is why fill leaves title rows
    // before its cast.
    if (cell.reuseId() == "room") return void(cell.make<RankedRoomRow>(m_room.page(), onlineMovie(m_room)));
    cell.add<HostLabel>().text("所有用户").font(12, Weight::Medium).color(Muted).left(20).centerY();
  }
  void fill(HostCell& cell, RowAt at) override {
    if (isTitle(at.row)) return;
    cell.as<RankedRoomRow>().show(roomAt(at.row), std::to_string(placeOf(at.row) + 1));
    // The key names the room and not the cell, since a cell can be filled again for another room.
    m_room.host().lastTap.guard(cell, "enter " + roomAt(at.row)["roomid"].text());
  }
  void selected(HostCell&, RowAt at) override {
    if (isTitle(at.row)) return;
    const Value& room = roomAt(at.row);
    const std::string target = room["gotoStr"].text();
    // A room is entered only if it is playing and says where to go; otherwise a toast is shown and
    // the sheet stays.
    if (!RankedRoomRow::isPlaying(room) || target.empty()) return m_room.toast("该房间暂未激活", 1);
    jumptoOtherRoom(m_room, {.gotoText = target, .roomId = room["roomid"].text()});
  }

  RoomContext& m_room;
  const int m_type;
  const Report m_report;
  PagedList m_list;
  Ref<HostTableView> m_table;
  Lifetime m_life;
};

// The sheet: a page for each period, and the place of this room in the one that is seen.
class KXWolfRoomNormalRoomRankList {
 public:
  KXWolfRoomNormalRoomRankList(HostView& body, PopoverContainerView&, RoomContext& room, double height) : m_room(room) {
    // The bottom row grows by the window's margin, and its content stays in the upper 75. With a
    // height of 560 and a margin of 34, below is 109 and the pages get 560 - 48 - 109 = 403.
    const double margin = room.bridge().windowBottomMargin(), below = RoomRowHeight + margin;
    std::vector<std::string> titles;
    for (const Period& period : periods) titles.emplace_back(period.title);
    m_strip = body.add<HostTabSegmentView>().titles(std::move(titles)).selectScale(1).selectWeight(Weight::Semibold);
    m_strip->normalColor(Muted).selectColor(Ink).indicatorColor(Rose).left(0).right(50).top(0).height(TitleHeight);
    addIconButton(body, "help_gray", [&room, height] { gotoRulePage(room, "room_rank", height); }).right(0).top(0);
    body.add<HostView>().left(0).right(0).top(TitleHeight).height(0.5).background(black(0.08));

    const double pages = height - TitleHeight - below;
    HostView& area = body.add<HostView>().left(0).right(0).top(TitleHeight + 0.5).height(pages);
    HostViewPager& pager = area.add<HostViewPager>().fill().tabs(
        m_life, int(periods.size()), [this](HostCell& cell, int tab) { addPeriod(cell, tab); },
        [](HostCell& cell, int) { cell.as<KXWolfRoomNormalRoomViewPagerCell>().load(); });
    m_empty = area.add<KXWolfNoDataView>(0.23 * pages).gone();
    m_empty->setNoDataIconAndText("empty_list", "暂无排行", "在等你做第一位");

    HostView& own = body.add<HostView>().left(0).right(0).bottom(0).height(below).background(white()).swallow();
    own.shadow({.color = black(0.12), .offset = {0, -2}, .blur = 8});
    m_own.emplace(own.add<HostView>().left(0).right(0).top(0).height(RoomRowHeight), room.page());
    // Linked after the rest is built, because choose draws into m_own and m_empty.
    m_strip->link(pager, true).onSelected(m_life, [this](int tab, int) { choose(tab); });
  }

 private:
  struct Tab {
    Value own;
    bool empty = false;
  };
  void addPeriod(HostCell& page, int tab) {
    const int type = periods[std::size_t(tab)].type;
    page.make<KXWolfRoomNormalRoomViewPagerCell>(m_room, type, [this, tab](const Value& own, bool empty) {
      // A report is kept even if another tab is seen. When the week's answer comes while the hour
      // is open, the lower row does not change until the week is chosen.
      m_tabs[std::size_t(tab)] = Tab{own, empty};
      if (tab == m_tab) choose(m_tab);
    });
  }

  // Until a period has come, what was seen before stays.
  void choose(int tab) {
    // Set before the check, so that a report which comes later finds its tab chosen and is drawn.
    m_tab = tab;
    const std::optional<Tab>& known = m_tabs[std::size_t(tab)];
    if (!known) return;
    showOwn(*m_own, known->own);
    m_empty->gone(!known->empty);
  }

  RoomContext& m_room;
  int m_tab = 0;
  // A slot without a value means that no report has come yet, which differs from a report of an
  // empty list.
  std::array<std::optional<Tab>, periods.size()> m_tabs;
  Ref<HostTabSegmentView> m_strip;
  Ref<KXWolfNoDataView> m_empty;
  std::optional<RankedRoomRow> m_own;
  Lifetime m_life;
};

}  // namespace

void KXWolfNormalRoomListPresenter::show() {
  // The margin is added here and taken off again with the bottom row, so the pages have the same
  // height with or without it: on a screen of 800 they get 504 - 48 - 75 = 381.
  const double height = 0.63 * m_room.screen().height + m_room.bridge().windowBottomMargin();
  m_sheet = openBoard<KXWolfRoomNormalRoomRankList>(m_room, height, height);
}

}  // namespace kx::room
