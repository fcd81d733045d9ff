#include "app/room/visitRoom.h"

#include "desktop/PhoneVisit.h"

namespace kx {
namespace {

void visitDemo(PhoneVisit& visit) {
  visit.picture("demo").tap("点击").picture("demo_changed");
  visit.tap("询问").wait(0.3).picture("question").tap("确认").wait(0.3).picture("toast").wait(2);
  visit.tap("气泡").wait(0.3).picture("bubble").tap("从这里离开").wait(0.3);
  visit.tap("面板").wait(0.5).picture("panel").tap({187, 200}).wait(0.5);
  if (!visit.shows("version: ")) return;
  visit.tap("version: ").wait(0.5).picture("debug");
  visit.tap("查看网络请求缓存表").wait(0.5).picture("requests").tap("code: 0").wait(0.3).picture("request");
}

}  // namespace

room::RoomSettings roomSettings(const std::string& address) {
  room::RoomSettings settings;
  for (const auto service : {&settings.game, &settings.gift, &settings.unions, &settings.monitor, &settings.app}) {
    *service = {address, address};
  }
  return settings;
}

void visitRoom(PhoneVisit& visit) {
  if (visit.shows("点击")) return visitDemo(visit);
  visit.picture("entering").waitFor("欢迎来到").wait(0.5).picture("speaking");
  visit.tapPicture("seat_apply").wait(0.3).picture("applied").waitFor("换座").wait(1).picture("seated");
  visit.tap("说点什么").wait(0.5).type("大家晚上好，今晚聊什么？").picture("keyboard").tap("发送").wait(1).picture("chat");
  visit.tap("关注").wait(0.4).picture("followed").wait(2);
  visit.tapPicture("portrait_2").wait(1).picture("card").tap({187, 300}).wait(0.6);
  visit.tapPicture("gift").wait(1).picture("gifts").tap({187, 300}).wait(0.6);
  visit.tapPicture("set").wait(1).picture("more").tap({187, 300}).wait(0.6);
  visit.back().wait(0.5).picture("leaving").tap("取消");
}

}  // namespace kx
