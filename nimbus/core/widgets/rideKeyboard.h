#pragma once
#include <functional>

#include "platform/time/Lifetime.h"

namespace kx {
class HostView;
}

namespace kx::nimbus {

class NimbusContext;

// Keeps a view in sight while the page's keyboard comes and goes.
struct KeyboardRide {
  double resting = 0;  // above the lower edge, without a keyboard
  double lowered = 0;  // so much of the keyboard lies below the page
  double rise = 0.2, fall = 0.2;
  std::function<void(bool isUp)> turned = {};
};
// Where the app shows the page above its own tabs, the keyboard covers these too: so much of it lies below the page.
double hiddenBelow(const NimbusContext& nimbus, double tabs);
// The page has one keyboard: the last view that asked rides on it.
void rideKeyboard(NimbusContext& nimbus, HostView& view, const LifeSign& owner, KeyboardRide ride);

}  // namespace kx::nimbus
