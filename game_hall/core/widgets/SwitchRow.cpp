/*
 * Draws a named row with a switch that reports taps but doesn't turn by itself. The owner calls
 * show() with the known state, and m_isOn keeps what was drawn last.
 */
#include "game_hall/core/widgets/SwitchRow.h"

#include <utility>

#include "foundation/color/palette.h"
#include "foundation/widgets/safeClick.h"
#include "platform/PageHost.h"
#include "platform/views/HostLabel.h"
#include "platform/views/PageWindow.h"

namespace kx::hall {

SwitchRow::SwitchRow(PageHost& page, std::string_view name, std::function<void(bool isOn)> tapped, const Look& look) {
  width(Dim::match()).height(50);
  add<HostLabel>().text(name).font(16).color(Ink).left(look.nameLeft).centerY();
  m_switch = add<SwitchButton>(page, nullptr).look(look.button, Blue, {220, 222, 228}).right(15).centerY().hidden();
  // Passes on the state at the time of the tap: a row that is on gives true, and the owner has to
  // ask for the opposite.
  m_switch->onTap([this, &page, tapped = std::move(tapped)] {
    safeClick(page, page.window());
    tapped(m_isOn);
  });
}

void SwitchRow::show(bool isOn) {
  draw(isOn);
  // Needed after standOff(), which blocks taps.
  m_switch->touchable(true);
}

SwitchRow& SwitchRow::standOff() {
  draw(false);
  m_switch->touchable(false);
  return *this;
}

void SwitchRow::draw(bool isOn) {
  m_isOn = isOn;
  m_switch->setOn(isOn).hidden(false);
}

}  // namespace kx::hall
