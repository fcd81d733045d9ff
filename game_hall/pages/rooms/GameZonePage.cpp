/*
 * Puts the game zone below a navigation bar with a search button and lays a button for creating a
 * game over it. The zone reports its tabs through tabChanged(), which reveals the button and
 * records each tab's exposure, and a failure of the zone closes the page.
 */
#include "game_hall/pages/rooms/GameZonePage.h"

#include "foundation/logs/RecordUtils.h"
#include "foundation/widgets/NavigationBar.h"
#include "foundation/widgets/safeClick.h"
#include "game_hall/core/widgets/pagePictures.h"
#include "game_hall/rooms/create/openCreateRoom.h"
#include "platform/views/PageWindow.h"

namespace kx::hall {

GameZonePage::GameZonePage(PageHost& page, const HallSettings& settings) : m_hall(page, settings) {
  HostView& window = page.window();
  addHeadPicture(window);
  NavigationBar& bar = window.add<NavigationBar>(page, "狼人游戏");
  bar.right().add<HostImageView>().image("search_dark").size(36, 36).padding(Insets::all(6)).onTap([this] {
    m_hall.gotoPage("search_page");
  });
  HostView& area = window.add<HostView>().width(Dim::match()).top(NavigationBar::heightOn(page)).bottom(0);
  m_zone =
      std::make_unique<GameZone>(area, m_hall,
                                 GameZone::Options{.isPage = true,
                                                   .tabChanged = [this](const std::string& tab) { tabChanged(tab); },
                                                   .failed = [&page] { page.close(); }});
  // Hidden until the zone has reported a tab. It is added after the zone's area and so lies above
  // it.
  m_button = window.add<CreateButton>().gone().onTap([this] {
    safeClick(m_hall.page(), *m_button);
    recordClick(m_hall.host(), {"13242", "wolf.home", "my_room"});
    openCreateGame(m_hall);
  });
}

void GameZonePage::tabChanged(const std::string& tab) {
  // Before the first tabs nothing is known that it could open.
  m_hall.page().after(0.2, m_life, [this] { m_button->show("玩游戏", "hall_create"); });
  // insert() tells whether the tab is new, so going back to one records nothing.
  if (!m_recorded.insert(tab).second) return;
  recordExposure(m_hall.host(), {"18665", "wolf.game_zone", "wolf.game_zone", "", Value::map({{"tab_name", tab}})});
}

}  // namespace kx::hall
