/*
 * Keeps a view above the keyboard and brings it back to its resting place afterwards. The handlers
 * for the keyboard and for the window's size share one `Place`, which remembers the current bottom
 * and whether the keyboard is up. Heights pass through believedHeight() before the view follows
 * them.
 */
#include "nimbus/core/widgets/rideKeyboard.h"

#include <algorithm>
#include <memory>
#include <utility>

#include "nimbus/core/FeatureUser.h"
#include "nimbus/core/NimbusContext.h"
#include "platform/Host.h"
#include "platform/services/HostLogger.h"
#include "platform/services/HostSystem.h"
#include "platform/values/Json.h"
#include "platform/views/PageWindow.h"

namespace kx::nimbus {
namespace {

constexpr double Believable = 0.6, Instead = 0.5;  // of the screen's height

}  // namespace

double believedHeight(const NimbusContext& nimbus, double height) {
  const HostSystem& system = nimbus.host().system;
  const double screen = system.screen.height;
  // On a screen of 800 the limit is 480: a reported 480 is taken as it is, while 500 is logged and
  // replaced by 400. Other platforms' heights pass unchanged.
  if (!system.isAndroid() || height <= Believable * screen) return height;
  if (const auto& log = nimbus.host().logger.realtime) {
    log("kanu-basic", "Nimbus.KeyboardHeight",
        toJson(Value::map({{"height", height}, {"screenHeight", screen}, {"userid", nimbus.user().id()}})));
  }
  return Instead * screen;
}

double hiddenBelow(const NimbusContext& nimbus, double tabs) {
  // With a screen of 800 and `tabs` of 50, a window of 760 gives 40 and one of 700 gives 50, not
  // 100. A window taller than the screen gives 0.
  return std::clamp(nimbus.host().system.screen.height - nimbus.page().window().size().height, 0., tabs);
}

void rideKeyboard(NimbusContext& nimbus, HostView& view, const LifeSign& owner, KeyboardRide ride) {
  PageWindow& window = nimbus.page().window();
  // Worked out anew at each use, as the window's size may have changed: 600 high with `centred`
  // 200 rests at 200.
  const auto resting = [&window, ride] {
    return ride.centred > 0 ? (window.size().height - ride.centred) / 2 : ride.resting;
  };
  struct Place {
    double bottom;
    bool isUp = false;
  };
  const auto place = std::make_shared<Place>(resting());
  view.bottom(place->bottom);
  // The view gets its new bottom at once, and the animation starts it shifted back to the old
  // place. From 0 to 300 it begins 300 lower and glides to 0.
  const auto move = [&nimbus, &view, place](double to, double seconds) {
    const double from = std::exchange(place->bottom, to);
    if (to == from) return;
    view.bottom(to);
    nimbus.page().animate(view).y(to - from, 0).seconds(seconds).start();
  };
  HostView& around = ride.around ? *ride.around : view;
  window.onKeyboard(owner, around, [&nimbus, ride, resting, move, place](PageWindow::Keyboard now) {
    // `turned` hears only of a change between up and down, before the view moves; a keyboard that
    // merely grows moves the view without it.
    if (std::exchange(place->isUp, now.isUp) != now.isUp && ride.turned) ride.turned(now.isUp);
    if (!now.isUp) return move(resting(), ride.fall);
    if (now.height > 0) move(believedHeight(nimbus, now.height) - ride.lowered, ride.rise);
  });
  window.onSizeChanged(owner, [&view, resting, place](Size) {
    // While the keyboard is up the place is left alone; its fall takes the new size into account.
    if (!place->isUp) view.bottom(place->bottom = resting());
  });
}

}  // namespace kx::nimbus
