/*
 * Leads a visit through the page of close friends: its guide, the bound and the free ones, the
 * entries of its menu and the summons. The guide is closed first, as it lies over the page.
 */
#include "app/hall/visitFriends.h"

#include "desktop/PhoneVisit.h"

namespace kx {

void visitFriends(PhoneVisit& visit) {
  visit.waitFor("我知道了").wait(0.5).picture("guide").tap("我知道了").wait(0.5);
  visit.waitFor("恋人").wait(1).picture("bound").tapPictureBy("阿树", "set").wait(0.3).picture("menu");
  visit.tap("修改翅膀").wait(0.6).tap("蔷薇之恋").wait(0.3).picture("wings").tapPicture("close").wait(0.6);
  visit.tap("我的密友").wait(1).picture("free").tapPictureBy("桃子", "set").wait(0.3).tap("创建关系").wait(0.8);
  visit.tap("恋人").wait(0.4).picture("relation");
  // The menu is opened anew for each of its three entries, because choosing one leads to another
  // page.
  visit.tapPicture("close").wait(0.6).tapPicture("more_dark").wait(0.4).picture("more").tap("申请列表").wait(1);
  visit.picture("applications").back().wait(0.6).tapPicture("more_dark").wait(0.4).tap("消息记录").wait(1);
  visit.picture("records").back().wait(0.6).tapPicture("more_dark").wait(0.4).tap("密友说明").wait(1);
  visit.picture("rules").back().wait(0.6).tap("召唤奖励").wait(1).picture("summon");
  visit.back().wait(0.6).tapPicture("portrait_35").waitFor("在这里").wait(0.5).picture("followed");
}

}  // namespace kx
