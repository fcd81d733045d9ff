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
  if (!system.isAndroid() || height <= Believable * screen) return height;
  if (const auto& log = nimbus.host().logger.realtime) {
    log("kanu-basic", "Nimbus.KeyboardHeight",
        toJson(Value::map({{"height", height}, {"screenHeight", screen}, {"userid", nimbus.user().id()}})));
  }
  return Instead * screen;
}

double hiddenBelow(const NimbusContext& nimbus, double tabs) {
  return std::clamp(nimbus.host().system.screen.height - nimbus.page().window().size().height, 0., tabs);
}

void rideKeyboard(NimbusContext& nimbus, HostView& view, const LifeSign& owner, KeyboardRide ride) {
  view.bottom(ride.resting);
  const auto move = [&nimbus, &view, at = std::make_shared<double>(ride.resting)](double to, double seconds) {
    if (to == *at) return;
    view.bottom(to);
    nimbus.page().animate(view).y(to - *at, 0).seconds(seconds).start();
    *at = to;
  };
  HostView& around = ride.around ? *ride.around : view;
  nimbus.page().window().onKeyboard(owner, around,
                                    [&nimbus, ride, move, wasUp = false](PageWindow::Keyboard now) mutable {
                                      if (std::exchange(wasUp, now.isUp) != now.isUp && ride.turned)
                                        ride.turned(now.isUp);
                                      if (!now.isUp) return move(ride.resting, ride.fall);
                                      if (now.height > 0)
                                        move(believedHeight(nimbus, now.height) - ride.lowered, ride.rise);
                                    });
}

}  // namespace kx::nimbus
