/*
 * Two scripts for the radio, one for a listener and one for a host, which take named pictures as
 * they go. The listener writes, waits for a vote that he hasn't started and takes part in it; the
 * host finds the station, creates a show, lets a guest speak, runs a vote and ends the show. Texts
 * typed in one step are tapped in later ones, so they have to change together.
 */
#include "app/nimbus/visitRadio.h"

#include "app/showDark.h"
#include "desktop/DesktopPhone.h"
#include "desktop/PhoneVisit.h"
#include "platform/views/TextTarget.h"

namespace kx {
namespace {

// Presses Return in the field that is being written in, inside an act of the phone's clock, and
// waits until the page has followed. Call it only while a field has the input, as after type(). It
// returns the visit, so the chain goes on.
PhoneVisit& pressReturn(PhoneVisit& visit) {
  visit.phone().clock.act([&visit] { visit.phone().screen.typing()->press(EditKey::Return); });
  return visit.wait(0.6);
}

}  // namespace

void visitRadio(PhoneVisit& visit) {
  visit.waitFor("人正在听").wait(1).picture("room");
  visit.tap("说点什么…").wait(0.6).type("晚上好呀").wait(0.4).picture("writing");
  pressReturn(visit).picture("written").waitFor("去投票", 15).wait(2).picture("waiting").back();
  visit.waitFor("电台投票", 15).wait(0.6).picture("vote").tap("归途有风").wait(0.6).picture("voted").wait(3);
  visit.tap("二十二点的晚安").wait(1).picture("host").tap("@TA").wait(1).picture("mention");
  visit.tapPicture("more").wait(1).picture("menu");
}

void visitHosting(PhoneVisit& visit) {
  visit.waitFor("情感电台").wait(1).picture("stations");
  showDark(visit, true);
  visit.wait(0.3).picture("dark");
  showDark(visit, false);
  // Each drag goes 320 to the left, and none is made when the invitation shows already.
  for (int swipes = 0; swipes < 2 && !visit.shows("开始主持"); ++swipes)  // a wide phone shows more at once
    visit.drag({345, 280}, {25, 280}, 1).wait(0.8);
  visit.picture("invitation").tap("开始主持").wait(1).picture("editor");
  visit.type("冬夜漫谈")
      .wait(0.3)
      .tap("让更多人了解")
      .wait(0.5)
      .type("睡不着的人，来说说今天")
      .wait(0.5)
      .picture("written");
  pressReturn(visit).tap("创建").waitFor("人正在听").wait(5).picture("own");
  visit.tapPicture("mic_on").wait(1).picture("queue").tap("同意上麦").wait(0.5).picture("permitted").back().wait(1);
  visit.tapPicture("more").wait(1).picture("menu").tap("发起投票").wait(1).type("下一个话题？").wait(0.3);
  visit.tap("选项一").wait(0.4).type("童年").wait(0.3).tap("选项二").wait(0.4).type("远方").wait(0.4).picture("vote");
  pressReturn(visit).tap("创建").wait(3).picture("running");
  // The host chooses the first option that he has typed above.
  visit.tap("去投票").wait(1).picture("card").tap("童年").wait(4);
  visit.tapPicture("more").wait(1).tap("编辑").wait(1).picture("edit").tapPicture("close_gray").wait(1);
  visit.back().wait(0.5).tap("结束").wait(1.5).picture("end");
}

}  // namespace kx
