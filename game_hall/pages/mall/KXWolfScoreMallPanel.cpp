/*
 * Lays out the mall and keeps what it shows: the goods, the tasks, the banners and the points. The
 * presenter pushes new data in through the update methods, while pulls and taps go out through
 * m_actions. Goods cells are drawn from m_goods and m_points, so a change to either shows only
 * after the grid or the row is reloaded. Between loads, a clock and the host's pushes keep the
 * stock of gifts current in m_goods.
 */
#include "game_hall/pages/mall/KXWolfScoreMallPanel.h"

#include <algorithm>

#include "foundation/color/palette.h"
#include "foundation/page/AppBridge.h"
#include "foundation/text/Tables.h"
#include "foundation/widgets/PagedGrid.h"
#include "foundation/widgets/safeClick.h"
#include "game_hall/core/HallContext.h"
#include "game_hall/pages/mall/KXWolfScoreMallCell.h"
#include "game_hall/pages/mall/KXWolfScoreTaskListCell.h"
#include "game_hall/pages/mall/MallActions.h"
#include "platform/Host.h"
#include "platform/services/HostEventChannel.h"
#include "platform/views/PageWindow.h"

namespace kx::hall {
namespace {

constexpr double BannerHeight = 196, TabsHeight = 52, BottomHeight = 65;
// The grid counts this many blank cells while m_goods is unset.
constexpr int Placeholders = 100;  // until the goods are known

}  // namespace

KXWolfScoreMallPanel::KXWolfScoreMallPanel(HallContext& hall, const MallActions& actions)
    : m_hall(hall), m_actions(actions), m_clock(hall.page()) {
  PageHost& page = hall.page();
  m_banners = page.window().add<HostView>().left(0).right(0).top(0).height(BannerHeight).background({235, 238, 250});
  HostImageView& back = page.window().add<HostImageView>().image("back").size(36, 36).padding(Insets::all(6));
  back.corner(18).background(black(0.2)).left(9).top(hall.statusBar() + 4).onTap([&page, &back] {
    safeClick(page, back);
    page.close();
  });
  // The grid and the task list must exist before addTabs, whose pager inserts them into its pages.
  addGoods();
  addTasks();
  addTabs();
  addPoints();
  page.window().onSizeChanged(m_life, [this](Size) {
    fitGoods();
    // The banner pages are built with the window's width as a fixed number, so a new size means
    // building them again.
    showBanners(m_shownBanners);
  });
  hall.host().events.on("UPDATE_SCORE_DATA", m_life,
                        [this](const Value& message) { reloadPushInfo(toTable(payloadOf(message))); });
}

// ---- Parts

void KXWolfScoreMallPanel::addGoods() {
  m_goodsGrid = makeRef<HostCollectionView>();
  m_goodsGrid->fill().indicator(false).grid({.itemGap = 15, .lineGap = 10, .inset = {15, 8, 15, 8}});
  fitGoods();
  m_goodsGrid->rows<KXWolfScoreMallCell>(
      m_life, [this] { return m_goods ? m_goods.size() : Placeholders; },
      [this](KXWolfScoreMallCell& cell, int at) {
        // Without goods the cell stays as its constructor left it, an empty picture ground.
        if (m_goods) cell.updateInfo(m_goods[at], m_points);
      },
      std::ref(m_hall), std::cref(m_actions));
  m_goodsGrid->onRefresh(m_life, [this] { m_actions.loadGoods(); });
}

// Needed at the start and after each change of size, because the cell computes its measures from
// the window's width.
void KXWolfScoreMallPanel::fitGoods() {
  const double width = m_hall.width();
  m_goodsGrid->itemSize(KXWolfScoreMallCell::widthIn(width), KXWolfScoreMallCell::heightIn(width));
}

void KXWolfScoreMallPanel::addTasks() {
  m_taskList = makeRef<HostTableView>();
  m_taskList->fill().indicator(false).rows<KXWolfScoreTaskListCell>(
      m_life, [this] { return m_tasks.size(); },
      [this](KXWolfScoreTaskListCell& cell, int at) { cell.updateInfo(m_tasks[at]); }, std::ref(m_hall),
      std::cref(m_actions));
  m_taskList->onRefresh(m_life, [this] { m_actions.loadTasks(); });
}

// The tabs start 6 below the banner and are 6 shorter than TabsHeight, so they end at 196 + 52 =
// 248, where the pager begins.
void KXWolfScoreMallPanel::addTabs() {
  HostView& window = m_hall.page().window();
  m_tabs = window.add<HostTabSegmentView>().titles({"积分商城", "积分任务"}).normalFontSize(15).selectScale(1.6);
  m_tabs->left(0).right(0).top(BannerHeight + 6).height(TabsHeight - 6).leftSpacing(15).normalColor({120, 121, 125});
  m_tabs->selectColor(Ink).selectWeight(Weight::Bold);
  HostViewPager& pager = window.add<HostViewPager>().left(0).right(0).top(BannerHeight + TabsHeight);
  pager.bottom(BottomHeight + m_hall.app().homeBarHeight()).tabs(m_life, TabCount, [this](HostCell& cell, int tab) {
    cell.insert(tab == Shop ? Ref<HostView>(m_goodsGrid) : Ref<HostView>(m_taskList));
  });
  m_tabs->link(pager);
  const auto record = [this](int tab) { m_hall.appLogClick(tab == Shop ? "PointsMall_shop" : "PointsMall_mission"); };
  pager.onPageChanged(m_life, record);
  // The shop is open from the start, so its first view is recorded by hand.
  record(Shop);
}

void KXWolfScoreMallPanel::addPoints() {
  HostView& bar = m_hall.page().window().add<HostView>().left(0).right(0).bottom(0).background(white());
  // The same sum is the pager's bottom margin in addTabs; both must change together, or the bar
  // covers the end of the lists.
  bar.height(BottomHeight + m_hall.app().homeBarHeight()).shadow({.color = black(0.06), .offset = {0, -2}, .blur = 8});
  m_score = bar.add<AmountView>("points", 24, 16).left(20).top(20);
}

// ---- What the server says

void KXWolfScoreMallPanel::updateInfo(const Value& mall) {
  // The list is copied because ticks, pushes and exchanges change it in place. When the server
  // sends none, an empty list takes its place.
  m_goods = mall["goods"] ? mall["goods"].copy() : Value::list();
  if (!Value::sameContent(mall["banners"], m_shownBanners)) showBanners(mall["banners"]);  // he may have turned them
  // This has to come before the reload below, since the cells compare prices with m_points.
  updateScoreText(mall["points"].num());
  m_tabs->redPoint(Tasks, mall["red_dot"].num() == 1);
  m_goodsGrid->reload();
  m_clock.start([this](int passed) { tick(passed); });
}

void KXWolfScoreMallPanel::showBanners(const Value& banners) {
  // After a change of size the argument is m_shownBanners itself. The assignment must precede
  // chooseClock, which reads the member.
  m_shownBanners = banners;
  chooseClock();
  // The old pages go before the check for emptiness, so a mall that has lost its banners shows the
  // plain ground.
  m_banners->removeAll();
  if (banners.empty()) return;
  const PagedGrid::Look look{.rows = 1,
                             .columns = 1,
                             .item = {m_hall.width(), BannerHeight},
                             .left = 0,
                             .top = 0,
                             .dotsBottom = 10,
                             .dotsForOne = false};
  // The lambda holds its own copy of the list and doesn't depend on the argument's life.
  const auto show = [banners](HostView& page, int at) { page.add<HostImageView>().image(banners[at].text()).fill(); };
  m_banners->add<PagedGrid>(look, banners.size(), show).fill();
}

// Pictures are dark, and the ground without any is light.
void KXWolfScoreMallPanel::chooseClock() { m_hall.page().window().statusBarLight(!m_shownBanners.empty()); }

void KXWolfScoreMallPanel::updateTaskList(const Value& tasks) {
  m_tasks = tasks;
  m_taskList->reload();
}

// Changes only the number in the bar. The buttons in the grid keep their colours until the caller
// reloads it, as updateInfo does directly and giftTaken through uploadCellData.
void KXWolfScoreMallPanel::updateScoreText(double points) {
  m_points = points;
  m_score->show(Value(points).text() + " 积分", Ink);
}

// The new goods replace the whole entry, so they must carry all its fields, not just the changed
// ones. Even if no id matches, the grid is reloaded, which brings the colours in line with new
// points.
void KXWolfScoreMallPanel::uploadCellData(const Value& goods) {
  for (int at = 0; at < m_goods.size(); ++at) {
    if (sameId(m_goods[at]["id"], goods["id"])) m_goods.set(at, goods);
  }
  m_goodsGrid->reload();
}

// Stops both lists, because the caller doesn't know which one was pulled.
void KXWolfScoreMallPanel::stopRefreshing() {
  m_goodsGrid->stopRefreshing();
  m_taskList->stopRefreshing();
}

// ---- Gifts are few, and come again

void KXWolfScoreMallPanel::tick(int passed) {
  for (int at = 0; at < m_goods.size(); ++at) {
    Record goods = m_goods.part(at);
    const std::int64_t seconds = goods["count_down"].whole();
    if (seconds <= 0) continue;
    // With 1 second left and 2 passed the rest becomes 0, not -1. The cell then hides the refill
    // line, and later ticks skip the entry.
    goods.set("count_down", std::max<std::int64_t>(seconds - passed, 0));
    m_goodsGrid->reloadRow(at);
  }
}

// A push overwrites only the stock and the countdown of goods with a matching id; name, price and
// the rest stay. An id that isn't in the list changes nothing.
void KXWolfScoreMallPanel::reloadPushInfo(const Value& news) {
  for (const Value& stock : news["goods_info"].items()) {
    for (Record& goods : m_goods.parts()) {
      if (sameId(goods["id"], stock["id"])) goods.set("num", stock["num"]).set("count_down", stock["count_down"]);
    }
  }
  m_goodsGrid->reload();
}

}  // namespace kx::hall
