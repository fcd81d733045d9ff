#pragma once

namespace kx {
class HostView;
}

namespace kx::nimbus {

class NimbusContext;

// Once in a phone's life: a bubble over that button says that worries can be told.
void showHelpTip(NimbusContext& nimbus, HostView& button);

}  // namespace kx::nimbus
