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

}  // namespace kx
