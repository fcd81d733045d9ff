/*
 * Helpers for visits: one opens a page by script, the other adds an experiment to those of the
 * phone.
 */
#include "app/nimbus/openPage.h"

#include <utility>

#include "desktop/DesktopPhone.h"
#include "desktop/PhoneVisit.h"
#include "platform/services/HostNimbusBridge.h"
#include "platform/views/PageWindow.h"

namespace kx {

void openPage(PhoneVisit& visit, std::string script, Value params) {
  visit.phone().clock.act([&] { visit.phone().host.openPage({std::move(script), std::move(params), ""}); });
}

// Wraps the check that was there before, so joining "a" and then "b" answers yes to both.
void joinExperiment(Host& host, std::string name) {
  host.nimbus.inExperiment = [others = host.nimbus.inExperiment, name = std::move(name)](std::string_view asked) {
    return asked == name || (others && others(asked));
  };
}

}  // namespace kx
