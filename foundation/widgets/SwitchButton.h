#pragma once
#include <functional>

#include "platform/views/HostView.h"

namespace kx {

class PageHost;

// On or off. `toggled` is called at a tap, not by `setOn`.
class SwitchButton : public Chained<SwitchButton, HostView> {
 public:
  SwitchButton(PageHost& page, std::function<void(bool isOn)> toggled);
  SwitchButton& setOn(bool isOn, bool animated = false);

 private:
  PageHost& m_page;
  Ref<HostView> m_knob;
  bool m_isOn = false;
};

}  // namespace kx
