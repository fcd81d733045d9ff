#pragma once

namespace kx::nimbus {

class NimbusContext;

// Too few meteors for what was asked: leads to the page where they can be earned.
void showNoStarAlert(NimbusContext& nimbus);

}  // namespace kx::nimbus
