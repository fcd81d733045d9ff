#pragma once
#include <array>

#include "game_hall/core/widgets/DropMenu.h"
#include "platform/values/Value.h"

namespace kx {
class NavigationBar;
}

namespace kx::hall {

// The menu of the close-friends page. Red dots tell of applications and records that are newer than the last ones that
// the user has read.
class KXWolfFriendShipMenuView {
 public:
  KXWolfFriendShipMenuView(HallContext& hall, NavigationBar& bar);

  void enable() { m_isEnabled = true; }  // the button rests until a list has been asked for
  void listCame(const Value& data);

 private:
  enum Kind : std::uint8_t { Applications, Records, KindCount };
  struct News {
    double time = 0;  // of the latest
    double told = 0;  // of those that the dot tells of; 0: there is none
    DropMenu::Row row;
  };
  void addButton();
  void addNews(Kind kind, std::string_view icon, std::string_view title, std::string_view button,
               std::string_view page);
  void pushed(const Value& message);
  void lookFor(Kind kind);
  void showDots() const;

  HallContext& m_hall;
  NavigationBar& m_bar;
  DropMenu m_menu;
  bool m_isEnabled = false;
  std::array<News, KindCount> m_news;
  Lifetime m_life;
};

}  // namespace kx::hall
