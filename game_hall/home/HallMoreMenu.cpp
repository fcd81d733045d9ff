/*
 * Builds the drop-down menu of the hall once, hidden over a dimmed layer, and afterwards only
 * shows and hides it. Each opening refreshes the news dot and the bell before the overlay appears.
 * A tapped row runs its action and then closes the menu, and a tap on the dimmed ground closes it
 * too.
 */
#include "game_hall/home/HallMoreMenu.h"

#include <utility>

#include "foundation/page/messageBoxSwitch.h"
#include "foundation/widgets/safeClick.h"
#include "platform/views/HostLinearLayout.h"

namespace kx::hall {

HallMoreMenu::HallMoreMenu(HallContext& hall, HostView& layer, Actions actions)
    : m_hall(hall), m_actions(std::move(actions)) {
  m_overlay = layer.add<HostView>().fill().background(black(0.4)).gone().onTap([this] { m_overlay->gone(); });
  HostLinearLayout& panel =
      m_overlay->add<HostLinearLayout>().width(148).right(15).top(hall.statusBar() + HallContext::NavigationBar);
  panel.background(white()).corner(15).swallow();
  m_person = addRow(panel, "user_dark", "个人中心", [this] {
    m_hall.appLogClick("hall007");
    m_hall.gotoPage("person_center");
  });
  // The message action is looked up in m_actions at the tap, since it needs the status of that
  // moment; the honour action is handed over here once.
  m_messages = addRow(panel, "bell_dark", "消息提醒", [this] { switchTapped(); });
  addRow(panel, "nobility", "荣誉殿堂", m_actions.honour);
}

HallMoreMenu::Row HallMoreMenu::addRow(HostView& panel, std::string_view icon, std::string_view title,
                                       std::function<void()> action) {
  HostView& row = panel.add<HostView>().width(Dim::match()).height(50);
  HostImageView& picture = row.add<HostImageView>().image(icon).size(24, 24).fit(PictureFit::Fit).left(18).centerY();
  HostView& dot = row.add<HostView>().size(8, 8).corner(4).background(Color{255, 59, 48}).left(37).top(11).gone();
  row.add<HostLabel>().text(title).font(15).color(Color{50, 51, 51}).left(54).centerY();
  // The handler keeps `this` and the row by reference, so the menu must live as long as its rows.
  // The action runs while the overlay is still up.
  row.onTap([this, &row, action = std::move(action)] {
    safeClick(m_hall.page(), row);
    action();
    m_overlay->gone();
  });
  return {picture, dot};
}

void HallMoreMenu::show(bool hasNews) {
  m_hall.appLogClick("dating-hall-gengduo");
  m_person.dot->gone(!hasNews);
  updateMessageSwitchStatus(getMessageBoxStatus(m_hall.host()));
  m_overlay->gone(false).bringToFront();
}

// Only status 1 counts as on; any other number gives the crossed-out bell.
void HallMoreMenu::updateMessageSwitchStatus(int status) {
  m_status = status;
  m_messages.icon->image(status == 1 ? "bell_dark" : "bell_dark_off");
}

// Passes on the status as it is now, not the one wished for. The icon stays until
// updateMessageSwitchStatus() is called with the new one.
void HallMoreMenu::switchTapped() {
  m_hall.appLogClick(m_status == 1 ? "box004" : "box003");
  m_actions.switchMessages(m_status);
}

}  // namespace kx::hall
