#pragma once
#include <string_view>

#include "platform/views/Geometry.h"

namespace kx {
class HostView;
}

namespace kx::nimbus {

class NimbusContext;

// Once in a phone's life: a bubble over a button says what it is for. The phone remembers it under `key`.
struct ButtonTip {
  std::string_view key, text;
  double width = 194;
  Color ground = {78, 127, 255};
};
void showTipOnce(NimbusContext& nimbus, HostView& button, const ButtonTip& tip);

// Worries can be told here. Each feed has a colour of its own for it.
void showHelpTip(NimbusContext& nimbus, HostView& button, Color ground);

}  // namespace kx::nimbus
