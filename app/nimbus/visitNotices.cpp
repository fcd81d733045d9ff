/*
 * Walks through the notices, where one is thanked for and one answered, and through the messages
 * before and after one of them is read.
 */
#include "app/nimbus/visitNotices.h"

#include "app/showDark.h"
#include "desktop/PhoneVisit.h"

namespace kx {

void visitNotices(PhoneVisit& visit) {
  visit.waitFor("以上为新通知").wait(1).picture("notices").wait(3);
  visit.tap("感谢").wait(0.6).picture("thanked").wait(2);
  visit.tap("回复").wait(1).type("谢谢你陪我。").wait(0.4).picture("reply").tap("发送").wait(1);
  showDark(visit, true);
  visit.picture("dark");
}

void visitMessages(PhoneVisit& visit) {
  // Opening the row reads it; the next line pictures the list after that.
  visit.waitFor("投票互动").wait(0.5).picture("new").tap("流光").waitFor("送给你的电波").wait(0.5).picture("meteors");
  visit.back().wait(1).picture("read");
}

}  // namespace kx
