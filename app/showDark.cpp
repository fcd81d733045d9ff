/*
 * Turns a visit's phone dark, or light unless it began dark, and pictures a page in both looks.
 */
#include "app/showDark.h"

#include "desktop/DesktopPhone.h"
#include "desktop/PhoneVisit.h"

namespace kx {

void showDark(PhoneVisit& visit, bool dark) { visit.phone().turnDark(dark || visit.beganDark()); }

void visitBothLooks(PhoneVisit& visit) {
  visit.wait(1.5).picture("light");
  showDark(visit, true);
  visit.wait(0.3).picture("dark");
}

}  // namespace kx
