/*
 * Walks through receiving a wave, answering it and writing one, then opens the feed and waits for
 * the pair and its introduction. Steps wait for a text or a moment before the picture is taken, so
 * that it shows a settled page.
 */
#include "app/nimbus/visitAttraction.h"

#include "app/nimbus/openPage.h"
#include "app/showDark.h"
#include "desktop/PhoneVisit.h"

namespace kx {

void visitAttraction(PhoneVisit& visit) {
  visit.waitFor("接收到电波后消耗").wait(1).picture("attraction");
  visit.tap("点击接收电波").wait(1).picture("receiving");
  visit.waitFor("扔回").wait(1).type("糖留到明天早上吃吧。").wait(0.4).picture("wave");
  visit.tap("发送").wait(1.5);
  visit.tap("发布电波").wait(1.2).type("月亮很圆").wait(0.4).picture("publisher");
  visit.tap("发送").wait(3);
  // Dark holds for one picture; the feed below is shown light again.
  showDark(visit, true);
  visit.picture("dark");
  showDark(visit, false);

  openPage(visit, "NimbusFeedPage.vela");
  visit.waitFor("去聊会儿", 60).wait(1.5).picture("pair").wait(3).picture("introduced");
}

}  // namespace kx
