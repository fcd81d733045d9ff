#pragma once
#include <functional>
#include <string_view>

#include "foundation/widgets/SwitchButton.h"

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
  bool m_isOn = false;
  Ref<SwitchButton> m_switch;
};

}  // namespace kx::hall
