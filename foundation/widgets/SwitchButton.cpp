/*
 * Draws a switch as a knob sliding inside a rounded track. A tap flips the state first and then
 * reports the new one, so `toggled` must not be empty.
 */
#include "foundation/widgets/SwitchButton.h"

#include <utility>

#include "foundation/color/palette.h"
#include "platform/PageHost.h"

namespace kx {
namespace {

constexpr double Rim = 2;

}  // namespace

SwitchButton::SwitchButton(PageHost& page, std::function<void(bool isOn)> toggled) : m_page(page) {
  m_knob = add<HostView>().background(white()).left(Rim).centerY();
  look({42, 24}, Blue, Color::pair({228, 229, 233}, white(0.1)));
  onTap([this, toggled = std::move(toggled)] {
    setOn(!m_isOn, true);
    toggled(m_isOn);
  });
}

SwitchButton& SwitchButton::look(Size whole, Color on, Color off) {
  const double knob = whole.height - 2 * Rim;
  // At 42 by 24 the knob is 20 wide and travels 18, from 2 to 22, which leaves the same rim of 2
  // at the right.
  m_way = whole.width - whole.height;
  m_on = on;
  m_off = off;
  size(whole.width, whole.height).corner(whole.height / 2);
  m_knob->size(knob, knob).corner(knob / 2);
  // Applies the new colours and travel to the current state.
  return setOn(m_isOn);
}

SwitchButton& SwitchButton::setOn(bool isOn, bool animated) {
  m_isOn = isOn;
  background(isOn ? m_on : m_off);
  if (animated) {
    m_page.animate(*m_knob).x({}, isOn ? m_way : 0).seconds(0.2).start();
  } else {
    m_knob->shift({isOn ? m_way : 0, 0});
  }
  return *this;
}

}  // namespace kx
