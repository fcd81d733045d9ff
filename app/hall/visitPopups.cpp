/*
 * Leads visits through what comes up over the hall by itself: pushed news, the welcome for a
 * newcomer, questions to be answered and lists of callers and revenue. The news are made here, by
 * posting events to the phone's own channel, while the other tours wait for what their page shows.
 * Pauses are matched to how long a banner or a card stays.
 */
#include "app/hall/visitPopups.h"

#include "desktop/DesktopPhone.h"
#include "desktop/PhoneVisit.h"
#include "platform/services/HostEventChannel.h"
#include "platform/values/Json.h"

namespace kx {
namespace {

// Wraps `data`, the JSON text of one message, as the data of an event "wolf_hall" and posts it
// under the name the app listens to. The post runs inside the clock's act.
void push(PhoneVisit& visit, std::string_view data) {
  DesktopPhone& phone = visit.phone();
  phone.clock.act([&] {
    phone.host.events.post("kBusinessGameReceivedMessage",
                           eventMessage(Value::map({{"event", "wolf_hall"}, {"data", parseJson(data)}})));
  });
}

}  // namespace

// What the game pushes to the home page.
void visitNews(PhoneVisit& visit) {
  visit.waitFor("进房看看").wait(1).tapPicture("close_gray").wait(0.6);
  push(visit, R"({"eventid":401,"type":1,"gotoUrl":"[a|b|c]","texts":[{"text":"阿树","color":"#FFD66B"},
                  {"text":" 在月圆之夜送出了一座梦幻城堡"}]})");
  // Sent right behind the first message, before any time has passed, so the picture 2.5 s later is
  // taken with both under way.
  push(visit, R"({"eventid":557,"text":"积分任务完成了，去领取奖励吧"})");
  visit.wait(2.5).picture("banner");
  push(visit, R"({"eventid":1102,"cover":"family","name":"月下","senderName":"小满","gotoRoomName":"月圆之夜"})");
  visit.wait(0.8).picture("call").tap("拒绝").wait(3);  // the banner leaves over the tabs
  visit.tap("交友").wait(1);
  visit.drag({187, 400}, {187, 750}).waitFor("去看看").wait(0.5).picture("battle").tap("去看看").wait(0.5);
}

// The machine turns until a bag has come out.
void visitNewcomer(PhoneVisit& visit) {
  visit.waitFor("领取")
      .wait(1)
      .picture("welcome")
      .tap("领取")
      .wait(2.5)
      .tapPicture("hall_capsules")
      .waitFor("免费扭一扭")
      .wait(1)
      .picture("machine");
  visit.tap("免费扭一扭").wait(1.5).picture("turning").waitFor("恭喜扭到好礼", 20).wait(0.6).picture("packed");
  visit.tap("收入囊中").wait(0.5).tap("确定").waitFor("礼包已收入囊中").picture("taken");
}

void visitApprentice(PhoneVisit& visit) {
  visit.waitFor("收他徒弟").wait(0.6).picture("question").tap("收他徒弟").waitFor("收徒成功").picture("taken");
}

void visitInvited(PhoneVisit& visit) {
  visit.waitFor("接受邀请").wait(0.6).picture("question").tap("接受邀请").wait(0.5);
}

void visitCallers(PhoneVisit& visit) {
  // Stays for 20.5 s so that new calls can gather. The tap that follows needs the entry which
  // tells of them.
  visit.waitFor("寻人广播").wait(1).picture("list").wait(20.5).picture("new").tap("新增").wait(1.5).picture("read");
}

void visitRevenue(PhoneVisit& visit) {
  visit.waitFor("我的收益").wait(1).picture("numbers").tapPicture("help_gray").wait(0.5).picture("hint");
}

}  // namespace kx
