#include "game_hall/core/widgets/SwitchRow.h"

#include <utility>

#include "foundation/color/palette.h"
#include "foundation/widgets/safeClick.h"
#include "platform/PageHost.h"
#include "platform/views/HostLabel.h"
#include "platform/views/PageWindow.h"

namespace kx::hall {

SwitchRow::SwitchRow(PageHost& page, std::string_view name, std::function<void(bool isOn)> tapped, const Look& look)
    : m_button(look.button) {
  const double high = m_button.height, knob = high - 4;
  width(Dim::match()).height(50);
  add<HostLabel>().text(name).font(16).color(Ink).left(look.nameLeft).centerY();
  m_switch = add<HostView>().size(m_button.width, high).corner(high / 2).right(15).centerY().hidden();
  m_knob = m_switch->add<HostView>().size(knob, knob).corner(knob / 2).background(white()).top(2);
  m_switch->onTap([this, &page, tapped = std::move(tapped)] {
    safeClick(page, page.window());
    tapped(m_isOn);
  });
}

void SwitchRow::show(bool isOn) {
  draw(isOn);
  m_switch->touchable(true);
}

SwitchRow& SwitchRow::standOff() {
  draw(false);
  m_switch->touchable(false);
  return *this;
}

void SwitchRow::draw(bool isOn) {
  m_isOn = isOn;
  m_switch->hidden(false).background(isOn ? Blue : Color{220, 222, 228});
  m_knob->left(isOn ? m_button.width - m_button.height + 2 : 2);
}

}  // namespace kx::hall
