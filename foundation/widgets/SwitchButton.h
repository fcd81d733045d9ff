#pragma once
#include <functional>

#include "platform/views/HostView.h"

namespace kx {

class PageHost;

// On or off. `toggled` is called at a tap, not by `setOn`. A switch that turns with the server's answer has an `onTap`
// in its place.
class SwitchButton : public Chained<SwitchButton, HostView> {
 public:
  SwitchButton(PageHost& page, std::function<void(bool isOn)> toggled);
  SwitchButton& look(Size whole, Color on, Color off);
  SwitchButton& setOn(bool isOn, bool animated = false);

 private:
  PageHost& m_page;
  Ref<HostView> m_knob;
  double m_way = 0;  // of the knob
  Color m_on, m_off;
  bool m_isOn = false;
};

}  // namespace kx
