/*
 * Fills the drop menu of the home page and keeps its dot and bell up to date. Switching messages
 * and opening the hall of honour are left to the owner's callbacks.
 */
#include "game_hall/pages/home/HallMoreMenu.h"

#include <utility>

#include "foundation/page/messageBoxSwitch.h"

namespace kx::hall {

HallMoreMenu::HallMoreMenu(HallContext& hall, HostView& layer, Actions actions)
    : m_hall(hall),
      m_actions(std::move(actions)),
      m_menu(hall, layer, {}),
      m_person(m_menu.add("user_dark", "个人中心",
                          [this] {
                            m_hall.appLogClick("hall007");
                            m_hall.gotoPage("person_center");
                          })),
      m_messages(m_menu.add("bell_dark", "消息提醒", [this] { switchTapped(); })) {
  m_menu.add("nobility", "荣誉殿堂", m_actions.honour);
}

void HallMoreMenu::show(bool hasNews) {
  m_hall.appLogClick("dating-hall-gengduo");
  // Dot and bell are set before the menu opens, so it never shows what held at the last opening.
  m_person.dot->gone(!hasNews);
  updateMessageSwitchStatus(getMessageBoxStatus(m_hall.host()));
  m_menu.show();
}

void HallMoreMenu::updateMessageSwitchStatus(int status) {
  m_status = status;
  m_messages.icon->image(status == 1 ? "bell_dark" : "bell_dark_off");
}

void HallMoreMenu::switchTapped() {
  // Logs the state before the change. The bell is left alone here; the owner reports the outcome
  // through updateMessageSwitchStatus().
  m_hall.appLogClick(m_status == 1 ? "box004" : "box003");
  m_actions.switchMessages();
}

}  // namespace kx::hall
