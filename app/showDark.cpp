#include "app/showDark.h"

#include "desktop/DesktopPhone.h"
#include "desktop/PhoneVisit.h"
#include "platform/PageHost.h"
#include "platform/services/HostNavigator.h"
#include "platform/services/HostSystem.h"
#include "platform/views/PageWindow.h"

namespace kx {

void showDark(PhoneVisit& visit, bool dark) {
  Host& host = visit.phone().host;
  visit.phone().clock.act([&host, dark] {
    host.system.dark = dark;
    host.navigator.top()->window().statusBarLight(dark);
    for (const auto& page : host.navigator.pages()) page->window().changeAppearance();  // some lie below a card
  });
}

void visitBothLooks(PhoneVisit& visit) {
  visit.wait(1.5).picture("light");
  showDark(visit, true);
  visit.wait(0.3).picture("dark");
}

}  // namespace kx
