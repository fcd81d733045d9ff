/*
 * Walks through a private chat and its settings: messages, a new remark, the cleared history, then
 * the same pages in the dark.
 */
#include "app/nimbus/visitChat.h"

#include "app/showDark.h"
#include "desktop/DesktopPhone.h"
#include "desktop/PhoneVisit.h"
#include "platform/views/TextTarget.h"

namespace kx {
namespace {

// Types and sends with the Return key, then returns the visit, so calls can be nested: the inner
// message goes out first.
PhoneVisit& say(PhoneVisit& visit, std::string_view text) {
  visit.type(text).wait(0.3);
  visit.phone().clock.act([&visit] { visit.phone().screen.typing()->press(EditKey::Return); });
  return visit.wait(2);
}

}  // namespace

void visitChat(PhoneVisit& visit) {
  visit.waitFor("程小舟").wait(0.5).tap("说点什么…").wait(0.6);
  say(say(visit, "还没睡？"), "今天有点累，想找个人说说话。").picture("talk");
  // The switch beside the label is hit by place.
  visit.tapPicture("more_gray").waitFor("置顶聊天").wait(0.5).tap({338, 245}).wait(0.5).picture("settings");
  visit.tap("备注").wait(1).picture("remark").tapPicture("close_gray").wait(0.3).type("小舟").wait(0.3);
  visit.tap("保存").wait(1.5).picture("renamed").tap("清空聊天记录").wait(0.5).picture("clear");
  showDark(visit, true);
  visit.picture("dark_clear").tap("删除").wait(0.5).picture("dark_settings").back().wait(1);
  showDark(visit, true);
  visit.picture("cleared");
  // The history was cleared above, so this message stands in an empty chat.
  say(visit.tap("说点什么…").wait(0.6), "晚安").picture("dark_talk");
}

}  // namespace kx
