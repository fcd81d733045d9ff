#include "app/nimbus/openPage.h"

#include <utility>

#include "desktop/DesktopPhone.h"
#include "desktop/PhoneVisit.h"
#include "platform/views/PageWindow.h"

namespace kx {

void openPage(PhoneVisit& visit, std::string script, Value params) {
  visit.phone().clock.act([&] { visit.phone().host.openPage({std::move(script), std::move(params), ""}); });
}

}  // namespace kx
