/*
 * Leads a visit through the hall: the recommended card, followed people, games, a room and the way
 * back, the long list, and at last a room of its own. A page opened with the parameter "source"
 * gets a short tour of its greeting cards instead.
 */
#include "app/hall/visitHall.h"

#include "desktop/DesktopPhone.h"
#include "desktop/PhoneVisit.h"
#include "platform/PageHost.h"
#include "platform/services/HostNavigator.h"
#include "platform/views/PageWindow.h"

namespace kx {

void visitHall(PhoneVisit& visit) {
  // Whoever comes as somebody in particular is greeted by other cards, one behind another.
  if (visit.phone().host.navigator.top()->window().params().has("source")) {
    visit.wait(3).picture("greeting").back().wait(1).picture("behind_it");
    return;
  }
  visit.waitFor("进房看看").wait(1).picture("recommended").tapPicture("close_gray");
  visit.waitFor("关注的人和房间").wait(1).picture("home");
  visit.tap("关注的人和房间").tapPicture("arrow_right_gray").wait(1).picture("followed").back().wait(0.6);
  visit.tap("一起玩").waitFor("狼人游戏").wait(1).picture("game_zone").back().wait(0.6);
  // Leaving a room takes a step back and then the confirmation, so the picture of the hall comes
  // after both.
  visit.tap("星夜闲聊")
      .waitFor("欢迎来到")
      .wait(1)
      .picture("room")
      .back()
      .wait(0.5)
      .tap("确定")
      .wait(1.5)
      .picture("home_again");
  // The list is dragged in stages with pauses between them, which leaves time for more rooms to
  // load before the end is pictured.
  visit.drag({187, 700}, {187, 200})
      .wait(1)
      .picture("rooms")
      .drag({187, 700}, {187, 200})
      .wait(1.5)
      .drag({187, 700}, {187, 100})
      .wait(1.5);
  visit.drag({187, 700}, {187, 100}).wait(1.5).picture("end");
  visit.tap("游戏")
      .wait(1)
      .picture("games")
      .tapPicture("game_gomoku")
      .wait(1)
      .picture("no_room")
      .tap("稍后再试")
      .wait(0.3);
  // The tour ends inside the room made here, so nothing that needs the hall can follow.
  visit.tap("玩游戏")
      .wait(0.6)
      .picture("create")
      .drag({187, 650}, {187, 450}, 1)
      .wait(0.8)
      .tap("你来落槌，一段关系成交")
      .tap("创建房间")
      .wait(1)
      .picture("new_room");
  visit.tap({187, 100}).wait(0.6);
  visit.tapPicture("more_dark").wait(0.4).picture("menu").tap({60, 400}).wait(0.3);
}

}  // namespace kx
