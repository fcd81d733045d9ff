#include "foundation/widgets/SwitchButton.h"

#include <utility>

#include "foundation/color/palette.h"
#include "platform/PageHost.h"

namespace kx {
namespace {

constexpr Size Whole{42, 24};
constexpr double Knob = 20, Way = Whole.width - Whole.height;
constexpr Color Off = Color::pair({228, 229, 233}, white(0.1));

}  // namespace

SwitchButton::SwitchButton(PageHost& page, std::function<void(bool isOn)> toggled) : m_page(page) {
  size(Whole.width, Whole.height).corner(Whole.height / 2);
  m_knob = add<HostView>().size(Knob, Knob).corner(Knob / 2).background(white()).left(2).centerY();
  setOn(false);
  onTap([this, toggled = std::move(toggled)] {
    setOn(!m_isOn, true);
    toggled(m_isOn);
  });
}

SwitchButton& SwitchButton::setOn(bool isOn, bool animated) {
  m_isOn = isOn;
  background(isOn ? Blue : Off);
  if (animated) {
    m_page.animate(*m_knob).x({}, isOn ? Way : 0).seconds(0.2).start();
  } else {
    m_knob->shift({isOn ? Way : 0, 0});
  }
  return *this;
}

}  // namespace kx
