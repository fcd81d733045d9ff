/*
 * Builds the leaderboard page: a coloured ground with a picture, a bar with buttons for rules and
 * settings, and two tabs over a pager. m_boards keeps the latest board of each tab and m_tab says
 * which tab counts; board() joins the two, and colour, picture, rules and click log follow it. A
 * change comes from the tabs through choose, or from the boards inside a tab through the callback
 * in addBoards.
 */
#include "game_hall/pages/boards/DavoRureRankPage.h"

#include <span>

#include "foundation/widgets/NavigationBar.h"
#include "foundation/widgets/safeClick.h"
#include "game_hall/pages/boards/BoardTabs.h"
#include "platform/views/HostTabSegmentView.h"
#include "platform/views/HostViewPager.h"
#include "platform/views/PageWindow.h"

namespace kx::hall {
namespace {

constexpr double TabsHeight = 50, Picture = 375;

}  // namespace

// Both entries are filled from the start, since showGround calls board() before any tab has
// reported a choice.
DavoRureRankPage::DavoRureRankPage(PageHost& page, const HallSettings& settings)
    : m_hall(page, settings), m_boards{&Boards[Board::Wealth], &Boards[Board::Hour]} {
  PageWindow& window = page.window();
  window.onAppear(m_life, [&window] { window.statusBarLight(true); });
  const double height = 418 + NavigationBar::heightOn(page);
  m_ground = window.add<HostView>().width(Dim::match()).height(height).top(0);
  m_picture = m_ground->add<HostImageView>().size(Picture, Picture).center();
  showGround();
  addBar();
  addTabs();
}

void DavoRureRankPage::addBar() {
  PageHost& page = m_hall.page();
  NavigationBar& bar = page.window().add<NavigationBar>(page, "排行榜").titleColor(white()).backPicture("back");
  const auto addButton = [&](std::string_view icon, std::function<void()> action) {
    HostImageView& button = bar.right().add<HostImageView>().image(icon).size(36, 36).padding(Insets::all(7));
    button.onTap([&page, &button, action = std::move(action)] {
      safeClick(page, button);
      action();
    });
  };
  addButton("help", [this] { m_hall.gotoRulePage(board().rules); });
  addButton("set", [this] { m_hall.gotoPage("rank_page_setting_page"); });
}

void DavoRureRankPage::addTabs() {
  HostView& window = m_hall.page().window();
  const double top = NavigationBar::heightOn(m_hall.page());
  HostTabSegmentView& tabs = window.add<HostTabSegmentView>().titles({"用户榜", "房间榜"}).selectScale(1.6);
  tabs.left(0).right(0).top(top).height(TabsHeight).leftSpacing(15);
  tabs.normalColor(white(0.62)).selectColor(white()).indicatorColor(white()).selectWeight(Weight::Semibold);
  window.add<HostView>().left(0).right(0).top(top + TabsHeight - 0.5).height(0.5).background(white(0.2));
  HostViewPager& pager = window.add<HostViewPager>().left(0).right(0).top(top + TabsHeight).bottom(0);
  pager.swipeEnabled(false).tabs(m_life, TabCount, [this](HostCell& cell, int tab) { addBoards(cell, tab == Rooms); });
  tabs.link(pager).onSelected(m_life, [this](int tab, int before) {
    // A negative before is passed over: the constructor has shown the ground already, and choose
    // would animate it again and log a click.
    if (before >= 0) choose(tab);
  });
}

void DavoRureRankPage::addBoards(HostCell& page, bool ofRooms) {
  const std::span<const Board> all = Boards;
  // Boards is cut at the index Hour, so the order of that table must agree with isOfRooms, by
  // which the callback files its board.
  page.make<BoardTabs>(m_hall, ofRooms ? all.subspan(Board::Hour) : all.first(Board::Hour), [this](const Board& board) {
    const Tab tab = board.isOfRooms() ? Rooms : Users;  // the reader may have gone on to the other one
    m_boards[std::size_t(tab)] = &board;
    if (tab == m_tab) showGround();
  });
}

// m_tab is set first, as showGround and the log both read board() through it.
void DavoRureRankPage::choose(int tab) {
  m_tab = tab;
  showGround();
  m_hall.appLogClick(board().button);
  if (tab == Rooms) m_hall.appLogClick("dthousebang");
}

// The picture comes in anew with each choice.
void DavoRureRankPage::showGround() const {
  m_ground->background(board().ground);
  m_picture->image(board().picture);
  PageHost& page = m_hall.page();
  // Both animations start together: the picture slides from 30 to 0 on each axis in two seconds
  // and is opaque after one, halfway through the time of the slide.
  page.animate(*m_picture).x(30, 0).y(30, 0).seconds(2).curve(Curve::AccelDecel).start();
  page.animate(*m_picture).alpha(0, 1).seconds(1).curve(Curve::AccelDecel).start();
}

}  // namespace kx::hall
