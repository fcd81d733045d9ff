#pragma once
#include <functional>
#include <string_view>

#include "platform/views/HostView.h"

namespace kx {
class PageHost;
}

namespace kx::hall {

// A setting that is on or off. It is empty and takes no taps until its state is known, and turns only when the server
// has agreed.
class SwitchRow : public Chained<SwitchRow, HostView> {
 public:
  struct Look {
    Size button;
    double nameLeft;
  };
  static constexpr Look Usual{{42, 24}, 15}, Large{{55, 30.5}, 20};
  // `tapped` gets the state before the tap.
  SwitchRow(PageHost& page, std::string_view name, std::function<void(bool isOn)> tapped, const Look& look = Usual);
  void show(bool isOn);
  SwitchRow& standOff();  // drawn as off, though it isn't known yet

 private:
  void draw(bool isOn);
  const Size m_button;
  bool m_isOn = false;
  Ref<HostView> m_switch, m_knob;
};

}  // namespace kx::hall
