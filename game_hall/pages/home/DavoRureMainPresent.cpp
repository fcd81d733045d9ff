/*
 * Builds the frame of the home page from a list of tabs and keeps its pieces in step. Tabs are
 * counted from 1 here, with 0 for none, while the strip, the pager and the list count from 0, so
 * each crossing adds or takes away 1. A change of tab comes from the strip to selected(), which
 * brings the button, the owner, the red dot and the exposure log up to date.
 */
#include "game_hall/pages/home/DavoRureMainPresent.h"

#include <utility>

#include "foundation/events/EventBus.h"
#include "foundation/logs/RecordUtils.h"
#include "foundation/widgets/NavigationBar.h"
#include "foundation/widgets/safeClick.h"
#include "game_hall/core/HallEvents.h"
#include "game_hall/core/widgets/tabStrips.h"
#include "game_hall/rooms/GameZone.h"
#include "game_hall/rooms/WolfCommonPresent.h"
#include "game_hall/rooms/create/openCreateRoom.h"
#include "platform/Host.h"
#include "platform/services/TextStore.h"

namespace kx::hall {
namespace {

constexpr std::string_view FirstDotKey = "KXDavoRureMainTabSegmentAllPlay";

// A missing entry counts as 1, so the dot shows until clearFirstDot() has stored 0.
bool showsFirstDot(const HallContext& hall) { return Value(hall.host().preferences.get(FirstDotKey, "1")).num(1) == 1; }

}  // namespace

// firstTab() reads m_tabs while the members are being initialised, so m_tabs must stay declared
// before m_tab. addPager() has to precede addStrip(), which links the strip to the pager. The
// closing call of tabChanged reaches the owner before it holds this object.
DavoRureMainPresent::DavoRureMainPresent(HallContext& hall, HostView& layer, Value tabs, Actions actions,
                                         std::string_view chosen)
    : m_hall(hall),
      m_tabs(std::move(tabs)),
      m_actions(std::move(actions)),
      m_tab(firstTab(chosen)),
      m_view(layer.add<HostView>().fill()) {
  addBar();
  const double top = NavigationBar::heightOn(hall.page());
  // The 50 is the height of the strip in addStrip(); the two must change together.
  HostView& area = m_view->add<HostView>().width(Dim::match()).top(top + 50).bottom(0);
  addPager(area);
  addStrip();
  // Stays hidden at first, as its label depends on whether the user has a room: a list's reply, a
  // selected tab or a newly made room brings it out.
  m_button = area.add<CreateButton>().gone().onTap([this] { buttonTapped(); });
  hall.events().on<OwnRoomMade>(m_life, [this](const OwnRoomMade&) { refreshCreateRoomBtn(); });
  if (!chosen.empty()) refreshCreateRoomBtn();  // it was there before these tabs came
  recordTab();
  m_actions.tabChanged(m_tab);
}

DavoRureMainPresent::~DavoRureMainPresent() = default;

// Looks for the reader's former tab, then for the default. With keys a, b and c, of which c is the
// default, `chosen` b gives 2 and an unknown x gives 3; if no tab is the default either, the
// result is 0.
int DavoRureMainPresent::firstTab(std::string_view chosen) const {
  const auto find = [this](const auto& isMeant) {
    for (int tab = 1; tab <= m_tabs.size(); ++tab) {
      if (isMeant(m_tabs[tab - 1])) return tab;
    }
    return 0;
  };
  const int before = chosen.empty() ? 0 : find([chosen](const Value& tab) { return tab["tabkey"].text() == chosen; });
  return before > 0 ? before : find([](const Value& tab) { return tab["default"].num() == 1; });
}

// Without the test a frame on which no tab is chosen, with m_tab at 0, would read index -1.
std::string DavoRureMainPresent::chosenTab() const { return m_hasChosen ? m_tabs[m_tab - 1]["tabkey"].text() : ""; }

void DavoRureMainPresent::addBar() {
  NavigationBar& bar = m_view->add<NavigationBar>(m_hall.page(), "星沙夜局").onBack(m_actions.quit);
  bar.right().add<HostImageView>().image("search_dark").size(36, 36).padding(Insets::all(6)).onTap(m_actions.search);
  HostView& more = bar.right().add<HostView>().size(36, 36);
  more.add<HostImageView>().image("more_dark").fill().padding(Insets::all(6));
  m_moreDot = more.add<HostView>().size(7, 7).corner(3.5).background(Color{255, 59, 48}).right(2).top(4).gone();
  more.onTap([this, &more] {
    safeClick(m_hall.page(), more);
    m_actions.more();
  });
}

void DavoRureMainPresent::addStrip() {
  std::vector<std::string> titles;
  for (const Value& tab : m_tabs.items()) titles.push_back(tab["title"].text());
  HostView& box = m_view->add<HostView>().width(Dim::match()).height(50).top(NavigationBar::heightOn(m_hall.page()));
  m_strip = addLinedTabs(box, titles);
  m_strip->currentIndex(m_tab - 1).link(*m_pager).redPoint(0, showsFirstDot(m_hall));
  m_strip->onSelected(m_life, [this](int tab, int) { selected(tab + 1); });
  // A tap counts even where it changes no tab, so whoever already stands on the first one can
  // clear its dot too.
  m_strip->onTap(m_life, [this](int tab) {
    if (tab == 0) clearFirstDot();
  });
}

// ---- Pages

void DavoRureMainPresent::addPager(HostView& area) {
  m_pager = area.add<HostViewPager>().fill();
  m_pager->tabs(m_life, m_tabs.size(), [this](HostCell& page, int tab) { fillPage(page, tab + 1); });
  if (m_tab > 0) m_pager->scrollTo(m_tab - 1);
}

void DavoRureMainPresent::fillPage(HostCell& page, int tab) {
  if (tab == 1) {
    page.make<GameZone>(m_hall,
                        GameZone::Options{.homeTab = titleOf(1), .tabChanged = [this](const std::string& zoneTab) {
                                            // The zone's choice is kept even while another tab is
                                            // in view; it is logged when the reader comes back to
                                            // the first tab.
                                            m_zoneTab = zoneTab;
                                            if (m_tab == 1) recordTab();
                                          }});
  } else {
    const Value config = m_tabs[tab - 1];
    page.make<WolfCommonPresent>(ListPlace{m_hall, config["tabkey"].text(), titleOf(tab), ""}, config, false,
                                 m_actions.listCame);
  }
}

void DavoRureMainPresent::selected(int tab) {
  // Set before the calls below, because the button and recordTab() read it.
  m_tab = tab;
  m_hasChosen = true;
  refreshCreateRoomBtn();
  m_actions.tabChanged(tab);
  if (tab == 1) clearFirstDot();
  recordTab();
}

// It tells of the game zone until somebody has been there.
void DavoRureMainPresent::clearFirstDot() {
  if (!m_strip->isRedPointShown(0)) return;
  m_strip->redPoint(0, false);
  m_hall.host().preferences.set(FirstDotKey, "0");
}

void DavoRureMainPresent::recordTab() {
  const std::string first = m_tab > 0 ? titleOf(m_tab) : "", second = m_tab == 1 ? m_zoneTab : "";
  // insert() tells whether the key is new, so each pair is logged once in the life of this frame.
  // Titles Games and Chess make Games_Chess; outside the game zone the second half is empty, as in
  // Rooms_.
  if (!m_recorded.insert(first + '_' + second).second) return;
  recordExposure(m_hall.host(),
                 {"18659", "wolf.hall", "wolf.hall", "", Value::map({{"first_tab", first}, {"second_tab", second}})});
}

void DavoRureMainPresent::setRetDot(bool gone) { m_moreDot->gone(gone); }

// ---- The way to a room of one's own

void DavoRureMainPresent::refreshCreateRoomBtn() {
  // Path and label are taken together, so a tap opens what the button has promised even if
  // known.own has changed since.
  m_ownRoom = m_hall.known.own["gotoStr"].text();
  const bool ownsRoom = m_tab != 1 && !m_ownRoom.empty();
  m_button->show(m_tab == 1 ? "玩游戏" : ownsRoom ? "我的房间" : "创建房间", ownsRoom ? "hall_home" : "hall_create");
}

void DavoRureMainPresent::buttonTapped() {
  safeClick(m_hall.page(), *m_button);
  recordClick(m_hall.host(), {"13242", "wolf.home", "my_room"});
  // Asked first, as m_ownRoom may be filled on the first tab too, where the button offers a game.
  if (m_tab == 1) return openCreateGame(m_hall);
  if (m_ownRoom.empty()) return openCreateRoom(m_hall);
  m_hall.open(m_ownRoom);
}

}  // namespace kx::hall
