#pragma once

namespace kx {
class HostView;
}

namespace kx::nimbus {

class NimbusContext;

// Whoever gives a meteor for the first time learns how to give more: a hint beside the button, once in a phone's life.
void checkStarRewardTip(NimbusContext& nimbus, HostView& bar, int count);

}  // namespace kx::nimbus
