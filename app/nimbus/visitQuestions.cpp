#include "app/nimbus/visitQuestions.h"

#include <string>

#include "app/nimbus/showDark.h"
#include "desktop/DesktopPhone.h"
#include "desktop/PhoneVisit.h"
#include "platform/Host.h"
#include "platform/PageHost.h"
#include "platform/views/PageWindow.h"

namespace kx {
namespace {

void open(PhoneVisit& visit, std::string script, Value params = {}) {
  visit.phone().clock.act([&] { visit.phone().host.openPage({std::move(script), std::move(params), ""}); });
}

}  // namespace

void visitWorry(PhoneVisit& visit) {
  open(visit, "NimbusHelpDetailPage.vela", Value::map({{"feedId", "1004"}}));
  visit.waitFor("程小舟").wait(1).picture("worry").wait(3);
  visit.drag({187, 640}, {187, 200}, 0.5)
      .wait(0.8)
      .picture("answers")
      .drag({187, 200}, {187, 700}, 0.5)
      .wait(0.8)
      .tap("默认")
      .wait(0.6)
      .picture("sort")
      .tap("最新")
      .wait(1);
  visit.tap("摸头").wait(1.2).picture("composer").tap("取消").wait(0.5).picture("question").tap("继续编辑").wait(0.5);
  visit.tap("发布")
      .wait(1)
      .picture("answered")
      .tapPicture("more_gray")
      .wait(0.5)
      .picture("more")
      .tap({187, 100})
      .wait(0.5);
  showDark(visit, true);
  visit.picture("dark").tap("回复").wait(1.2).picture("dark_composer");
}

void visitWave(PhoneVisit& visit) {
  open(visit, "NimbusPublishWave.vela", Value::map({{"userAvatar", "portrait_7"}, {"userName", "星星"}}));
  visit.waitFor("发电波").wait(1).picture("wave").type("今天的云像一封没写完的信。").tapPicture("nimbus_voice").wait(1);
  visit.picture("voice").tapPicture("close").wait(0.3);
  open(visit, "NimbusVoteDialog.vela");
  visit.wait(1.2)
      .type("周末去哪儿？")
      .picture("editor")
      .tap("选项1，限5字")
      .wait(0.3)
      .type("看海")
      .tap("选项2，限5字")
      .wait(0.3);
  visit.type("睡觉").tap("创建投票").wait(0.5).tap("添加选项").wait(0.3).tap("选项3，限5字").wait(0.5).type("爬山");
  visit.picture("options").tap("创建投票").wait(0.5).tap({187, 757}).wait(1);
  visit.picture("vote");
  showDark(visit, true);
  visit.picture("dark").tap("周末去哪儿？").wait(1.2).picture("dark_editor").tap({187, 40}).wait(0.6);
  visit.tap("取消").wait(0.5).picture("question");
}

void visitListeners(PhoneVisit& visit) {
  open(visit, "NimbusFeedMsgPage.vela");
  visit.waitFor("晚风里的橘子").wait(4).drag({187, 640}, {187, 200}, 0.5).wait(0.8).picture("f1").drag({187, 640}, {187, 200}, 0.5).wait(0.8).picture("f2");
  visit.tap("要不要为了他留在这座城市？").wait(1.5).picture("worry").back().wait(1).picture("back");
  visit.tap("回复").wait(1.5).picture("answer").back().wait(1);
  open(visit, "NimbusProfilePage.vela", Value::map({{"userId", "10001"}}));
  visit.waitFor("有什么想对云穹说").tap("有什么想对云穹说").wait(1.5).picture("wave").type("晚安，今天的云。").tap("发送").wait(1).picture("sent");
}

}  // namespace kx
