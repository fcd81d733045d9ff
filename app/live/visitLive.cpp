#include "app/live/visitLive.h"

#include "app/showDark.h"
#include "desktop/PhoneVisit.h"

namespace kx {

void visitLive(PhoneVisit& visit) {
  visit.waitFor("直播").picture("feed");
  if (visit.shows("为你推荐")) {  // for a user who follows nobody: preSrc=nobody
    visit.wait(5.8).picture("guide");
    return;
  }
  visit.tap("关注").wait(0.3).picture("followed").wait(1);
  visit.drag({187, 700}, {187, 200}).wait(1).picture("more");
  showDark(visit, true);
  visit.picture("dark");
  showDark(visit, false);
}

void visitFollowed(PhoneVisit& visit) {
  visit.waitFor("直播").picture("all");
  showDark(visit, true);
  visit.picture("dark");
}

}  // namespace kx
