#pragma once
#include <functional>

#include "game_hall/core/HallContext.h"
#include "game_hall/core/widgets/DropMenu.h"

namespace kx::hall {

// What the "more" button of the home page opens: the user's own centre, the message switch, the hall of honour.
class HallMoreMenu {
 public:
  struct Actions {
    std::function<void()> honour, switchMessages;
  };
  HallMoreMenu(HallContext& hall, HostView& layer, Actions actions);

  void show(bool hasNews);
  void updateMessageSwitchStatus(int status);  // 1: on

 private:
  void switchTapped();

  HallContext& m_hall;
  const Actions m_actions;
  DropMenu m_menu;
  const DropMenu::Row m_person, m_messages;
  int m_status = 0;
};

}  // namespace kx::hall
