/*
 * Walks through the questions of a newcomer: three answers, a departure that is taken back, the
 * finished pass and the feed. The dark look is switched off before the last tap, so the feed is
 * pictured light.
 */
#include "app/nimbus/visitRegister.h"

#include "app/showDark.h"
#include "desktop/PhoneVisit.h"

namespace kx {

void visitRegister(PhoneVisit& visit) {
  visit.wait(0.6).picture("writes").waitFor("先介绍一下").wait(0.5).picture("greets");
  visit.waitFor("选好了").wait(1).picture("asks").tap("海边").wait(0.2).tap("安静听着").wait(0.2).tap("黄昏").wait(0.7);
  visit.picture("chosen").tapPicture("close").wait(0.5).picture("leaves").tap("取消").wait(0.5);
  visit.tap("选好了").wait(0.5).picture("makes").waitFor("进入小云穹").wait(1.5).picture("pass");
  showDark(visit, true);
  visit.picture("dark");
  showDark(visit, false);
  visit.tap("进入小云穹").wait(3).picture("feed");
}

}  // namespace kx
