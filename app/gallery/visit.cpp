/*
 * Leads a visit through the gallery page in one long chain of taps, drags and pauses, and takes a
 * named picture wherever a view has something to show. The steps share one screen, so each starts
 * from what the one before has left: a card that stayed open or a list that stopped elsewhere
 * would change what the next tap meets. Whatever is opened is therefore closed again before the
 * tour moves on to the next kind of view.
 */
#include "app/gallery/pages.h"
#include "desktop/PhoneVisit.h"

namespace kx {

void visitGallery(PhoneVisit& visit) {
  visit.picture("texts").tap("展开").tap("喜欢").picture("texts_unfolded");
  visit.tap("图画").picture("pictures");

  visit.tap("列表").wait(0.5).tap({326, 196}).picture("list");
  // The list gets 0.8 s here, since a jump to the 5,000th row has to come to rest before its
  // picture.
  visit.tap("到第 5,000 位").wait(0.8).picture("list_far");
  visit.tap("网格").picture("grid");
  visit.drag({187, 700}, {187, 200}).wait(0.8).picture("grid_scrolled");

  visit.tap("输入").wait(0.5).tap("说点什么");
  visit.type("你好，今晚的月亮真圆").picture("writing");
  visit.tap("发送").picture("written");

  // The pauses after these pictures, 2 s and 1 s, give the toast and the loading sign time to go,
  // so that neither lies over the next step.
  visit.tap("消息").wait(0.5).tap("提示").picture("toast").wait(2);
  visit.tap("等待").picture("loading").wait(1);
  visit.tap("询问").picture("alert").tap("再待一会儿");
  visit.tap("选择").wait(0.3).picture("sheet").tap("取消").wait(0.4);
  visit.tap("卡片").picture("dialog").tap("去看看").wait(0.4);
  visit.tap("半屏页面").picture("half_page").tap("关上").wait(0.5);
  visit.tap("新的一页").picture("new_page").back().wait(0.5);

  visit.tap("动画").wait(0.6).picture("motion");
  visit.tap("房间").wait(0.8).picture("room_widgets");
  visit.drag({187, 700}, {187, 100}).wait(1).tap("说一句").picture("room_tips");
  visit.tap("帮助").wait(0.3).picture("room_help").tap({20, 700}).wait(0.3);
  // Pulls the row at height 95 to the left by 200 points, which brings the entries further right
  // into reach before one of them is tapped. The chat is then dragged down by 400 to show earlier
  // lines.
  visit.drag({300, 95}, {100, 95})
      .wait(1)
      .tap("聊天")
      .wait(2.5)
      .picture("room_chat")
      .drag({100, 300}, {100, 700})
      .wait(2)
      .picture("room_chat_above");
  visit.tap("麦序").wait(1).tap("新人进入").wait(1.5).picture("queue_buttons").wait(2);
  visit.tap("管理").wait(0.6).tapPicture("more_gray").wait(0.7).picture("queue").tap({187, 100}).wait(0.5);
  visit.tap("两队").wait(0.6).picture("queue_teams").tap({187, 100}).wait(0.5);
  visit.tap("座位").wait(1).picture("seats").tap("申请者").tap("热闹").wait(0.8).picture("seats_applied").wait(3);
  visit.tap("主持").tap("关注").wait(0.8).picture("seats_host").tapPicture("arrow_down").wait(0.3).picture("seat_menu");
  visit.tap({187, 700}).wait(0.4).tap("三维").wait(2).picture("space");
  visit.tap({110, 250}).wait(1.1).picture("space_tapped");
  visit.tap("备用").wait(0.6).tap("自定义关系").wait(0.6).picture("ready_relation").tapPicture("close").wait(0.4);
  visit.tap("福利").wait(0.6).picture("ready_welfare").tap("关上").wait(0.6).picture("ready_seen");
  visit.tapPicture("check_empty").picture("ready");
  visit.tap("引导").wait(0.3).picture("ready_guide").tap({187, 700}).wait(0.3);
  visit.tap("深色提问").wait(0.3).picture("ready_question").tap("取消").wait(0.3);
  visit.tap("特效").wait(1).picture("ready_effect").wait(6);
  visit.tap("降级").wait(0.4).picture("ready_nobility").tap("确定").wait(0.4);

  // Three drags of 600 points each along the left edge. The picture is taken at the start of the
  // second round, so it shows the page after one drag.
  for (int screen = 0; screen < 3; ++screen) {
    if (screen == 1) visit.picture("ready_billiards");
    visit.drag({20, 700}, {20, 100}).wait(1);
  }
  // Goes back by 280 points, less than one of the drags above.
  visit.drag({20, 300}, {20, 580}, 0.3, 0.3).wait(0.5);
  visit.tap("鎏金圣翼").wait(0.3).tap("数到 0").picture("tools");
  visit.tap("分页卡片").wait(0.5).picture("tools_pages").tap({187, 150}).wait(0.5);
  visit.tap("旧版提醒").wait(0.3).picture("tools_old_app").wait(2).tap("日志").wait(0.5).picture("tools_log").wait(2);
  visit.tap("购买").wait(0.3).picture("tools_purchase").tap("确认，每次消费提醒").wait(2).picture("tools_bought");
  visit.wait(2).tap("分享").wait(0.5).picture("tools_share");
  visit.wait(2).drag({20, 700}, {20, 100}).wait(1).picture("ready_waiting");
  visit.tap("图文引导").wait(0.5).picture("ready_pictures").back().wait(0.4);
  visit.tap("结为CP").wait(1.5).picture("ready_couple").tap("确定并邀请").wait(0.5).picture("ready_couple_question");
  // Two steps back: one for the question just pictured, one for the page beneath it.
  visit.back().wait(0.5).back().wait(0.5);
  visit.tap("欢迎新人").wait(3).picture("ready_welcome").tap("继续浏览").wait(0.5);
  visit.tap("出一道题").wait(0.5).tapPicture("camera_off").picture("ready_answered");
}

}  // namespace kx
