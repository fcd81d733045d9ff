#include "app/live/visitLive.h"

#include "desktop/DesktopPhone.h"
#include "desktop/PhoneVisit.h"
#include "platform/services/HostSystem.h"
#include "platform/views/PageWindow.h"

namespace kx {
namespace {

void darken(PhoneVisit& visit, bool dark) {
  visit.phone().host.system.dark = dark;
  visit.phone().screen.top()->statusBarLight(dark);
  visit.phone().screen.top()->changeAppearance();
}

}  // namespace

void visitLive(PhoneVisit& visit) {
  visit.waitFor("直播").picture("feed");
  if (visit.shows("为你推荐")) {  // for a user who follows nobody: preSrc=nobody
    visit.wait(5.8).picture("guide");
    return;
  }
  visit.tap("关注").wait(0.3).picture("followed").wait(1);
  visit.drag({187, 700}, {187, 200}).wait(1).picture("more");
  darken(visit, true);
  visit.picture("dark");
  darken(visit, false);
}

void visitFollowed(PhoneVisit& visit) {
  visit.waitFor("直播").picture("all");
  darken(visit, true);
  visit.picture("dark");
}

}  // namespace kx
