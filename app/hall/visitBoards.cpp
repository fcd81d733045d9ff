/*
 * Leads visits through the boards and the stars of the week, with a picture at each stop. Every
 * tour begins by waiting for a name from the loaded list, since taps before that would find no
 * rows.
 */
#include "app/hall/visitBoards.h"

#include "desktop/PhoneVisit.h"

namespace kx {

void visitBoards(PhoneVisit& visit) {
  visit.waitFor("老陈").wait(2).picture("wealth");
  visit.drag({187, 700}, {187, 420}).wait(1).picture("scrolled");
  visit.tap("魅力榜")
      .wait(2)
      .picture("charm")
      .tap("昨日榜单")
      .waitFor("所有用户")
      .wait(0.6)
      .picture("yesterday")
      .back();
  visit.wait(0.6).tap("房间榜").wait(2).picture("rooms").tap("上一小时榜单").wait(1).picture("last_hour").back();
  // The same spot is tapped before and after the confirmation, for one picture each: the hint,
  // then the refusal.
  visit.wait(0.6).tapPicture("set").wait(1).picture("settings").tap({340, 93}).wait(0.6).picture("hint");
  visit.tap("确定").wait(1).tap({340, 93}).wait(0.6).picture("refused").back().wait(0.6).tap("用户榜").wait(1);
  visit.tap("富豪榜").wait(2).picture("left");
}

void visitWeekStars(PhoneVisit& visit) {
  visit.waitFor("小满").wait(1).picture("received").tap("梦幻城堡").wait(1).drag({187, 700}, {187, 250}).wait(1);
  visit.picture("ranking").drag({187, 250}, {187, 700}).wait(1).tap("贡献榜").wait(1).picture("sent");
  visit.tap("规则").wait(0.6).picture("rules");
}

}  // namespace kx
