/*
 * Holds together what the home page is made of. The order of the members matters: m_hall and
 * m_layers come early because the menu, the news and the parts are built from them, and m_life
 * comes last so that it is destroyed first, before the members which the callbacks bound to it
 * use.
 */
#pragma once
#include <memory>
#include <string_view>
#include <vector>

#include "game_hall/core/HallContext.h"
#include "game_hall/pages/home/HallMoreMenu.h"
#include "game_hall/pages/home/HomeLayers.h"
#include "game_hall/pages/home/HomeNews.h"
#include "game_hall/pages/home/HomeTabs.h"
#include "platform/services/HostNavigator.h"
#include "platform/time/Lifetime.h"

namespace kx {
struct ApiReply;
}

namespace kx::hall {

// Only declared here, so the page's destructor has to be defined where both types are complete, as
// unique_ptr needs that to delete them.
class DavoRureMainPresent;
struct HomePart;

// Where everybody arrives: tabs full of rooms.
class DavoRureHomePage final : public Page {
 public:
  DavoRureHomePage(PageHost& page, const HallSettings& settings);
  ~DavoRureHomePage() override;

 private:
  void openNextPage();
  void preCheckUpdateRoomVela() const;
  void listenToWindow();

  void createContentPresent();
  void tabChanged(int tab);
  void tabsCame(const ApiReply& reply);

  void login();
  void loggedIn(const Value& data, bool isLate);
  void stay();
  void askForNews();

  void askMessageSwitch();
  void switchMessages();
  void openHonour();
  void post(std::string_view event, const Value& payload = {}) const;

  HallContext m_hall;
  const HomeLayers m_layers;
  HomeTabs m_tabs;
  bool m_leadsToRoom = false;  // somebody who is on the way there sees no popups
  bool m_isLedOn = false;      // by the login
  bool m_isLoggedIn = false;
  HallMoreMenu m_menu;
  HomeNews m_news;
  std::vector<std::unique_ptr<HomePart>> m_parts;
  // Null until the constructor's body runs, and again while one frame replaces another.
  std::unique_ptr<DavoRureMainPresent> m_present;
  Lifetime m_life;
};

}  // namespace kx::hall
