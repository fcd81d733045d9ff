/*
 * Leads visits through the pages of one person: the centre of an old and of a new user,
 * certification, search and the mall. Each tour is called on its own page and first waits for a
 * text of it. Detours into rooms or subpages return to the starting page before the next step
 * there.
 */
#include "app/hall/visitPerson.h"

#include "desktop/PhoneVisit.h"

namespace kx {

void visitPerson(PhoneVisit& visit) {
  visit.waitFor("我的小屋").wait(2).picture("centre").tap("魅力等级").waitFor("魅力等级说明").wait(1).picture("charm");
  visit.back().wait(0.6).tap("直刷等级").waitFor("实力值").wait(1).picture("flush").back().wait(0.6);
  visit.tapPicture("more_dark").wait(0.5).picture("menu").tap("标签管理").wait(1).picture("labels").back().wait(0.6);
  visit.tapPicture("set_dark").waitFor("陪伴礼物设置").wait(0.6).picture("settings");
  visit.tap("陪伴礼物设置").waitFor("陪伴礼物选择").wait(0.6).picture("company").tap("取消").wait(0.5).back();
}

void visitNewPerson(PhoneVisit& visit) {
  visit.waitFor("暂无管理").wait(1).picture("centre").tap("创建房间").wait(1).picture("new_room").tap("创建").wait(3);
  visit.back().wait(0.6).tap("确定").wait(1.5).picture("review");
}

void visitCertification(PhoneVisit& visit) { visit.waitFor("实名认证").wait(0.6).picture("page"); }

void visitSearch(PhoneVisit& visit) {
  // Finding 1001 leads into that room. The way back and the confirmation then show the search page
  // again, now with a history.
  visit.waitFor("优质房间").wait(1).type("1001").picture("typed").tap("搜索").waitFor("欢迎来到").wait(1).back();
  visit.wait(0.5).tap("确定").waitFor("搜索历史").wait(1).picture("again");
}

void visitMall(PhoneVisit& visit) {
  visit.waitFor("星际跑车").wait(1).picture("goods").tap("300").waitFor("放弃礼物").wait(0.5).picture("give_first");
  // The first try at 300 asks for a gift to be sent, so the visit sends one in a room. Of the two
  // steps back, one closes the gifts and the other asks whether to leave.
  visit.tap("去房间送礼").waitFor("欢迎来到").wait(1).tapPicture("gift").wait(1).tap("赠送").wait(1).back().wait(0.6);
  visit.back().wait(0.6).tap("确定").wait(1);
  visit.tap("300").waitFor("剩余积分").wait(0.5).tap("+").picture("take");
  visit.wait(1).tap("兑换").waitFor("兑换成功").wait(0.5).picture("taken");
  visit.tap("去房间送礼").waitFor("星夜闲聊").wait(2).tapPicture("gift").wait(1).tap("背包").wait(0.5).picture("bag");
  visit.tap("赠送").wait(1).picture("given").back().wait(0.6).back().wait(0.6).tap("确定").wait(1);
  visit.tap("1200").waitFor("取消").wait(0.5).picture("exchange").tap("取消").wait(0.5);
  visit.drag({187, 680}, {187, 260}).wait(1).tap("600").waitFor("礼物皮肤").wait(0.8).picture("skin").tap("取消");
  // Drags back by 420 points, as far as the line above went down, so that the tasks are in reach
  // again.
  visit.wait(0.5).drag({187, 300}, {187, 720}).wait(1);
  visit.tap("积分任务").wait(0.8).picture("tasks").tap("领取").waitFor("确认").wait(0.5).picture("reward");
}

}  // namespace kx
