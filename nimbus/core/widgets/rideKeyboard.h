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
  HostView* around = nullptr;  // holds the text fields; by default the view itself
  double resting = 0;          // the distance to the lower edge, without a keyboard
  double centred = 0;  // instead: without a keyboard the view stands in the middle of the page, as if it were so high
  double lowered = 0;  // so much of the keyboard lies below the page
  double rise = 0.2, fall = 0.2;
  std::function<void(bool isUp)> turned = {};
};
// How much of the keyboard lies below the page: where the app shows the page above its own tabs, the keyboard covers
// them.
double hiddenBelow(const NimbusContext& nimbus, double tabs);
// Some Android phones report keyboards that would push everything off the screen.
double believedHeight(const NimbusContext& nimbus, double keyboard);
void rideKeyboard(NimbusContext& nimbus, HostView& view, const LifeSign& owner, KeyboardRide ride);

}  // namespace kx::nimbus
