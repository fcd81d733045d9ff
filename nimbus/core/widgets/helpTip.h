#pragma once
#include <string_view>

namespace kx {
class HostView;
}

namespace kx::nimbus {

class NimbusContext;

// Once in a phone's life: a bubble over a button says what it is for. The phone remembers it under `key`.
struct ButtonTip {
  std::string_view key, text;
  double width = 194;
};
void showTipOnce(NimbusContext& nimbus, HostView& button, const ButtonTip& tip);

// Worries can be told here.
void showHelpTip(NimbusContext& nimbus, HostView& button);

}  // namespace kx::nimbus
