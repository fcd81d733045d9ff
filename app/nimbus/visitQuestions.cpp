/*
 * Scripts that lead a phone through worries, waves, votes and answers and take named pictures on
 * the way. Each script is a chain on one PhoneVisit, so a tap relies on what the step before has
 * left on the screen, and the waits give it time to settle. visitWorry and visitWave open their
 * page themselves, while visitVote and visitListeners begin on whatever is open already.
 */
#include "app/nimbus/visitQuestions.h"

#include "app/nimbus/openPage.h"
#include "app/showDark.h"
#include "desktop/PhoneVisit.h"

namespace kx {

void visitWorry(PhoneVisit& visit) {
  constexpr std::string_view Worry = "要不要为了他留在这座城市？";
  openPage(visit, "NimbusFeedMsgPage.vela");
  visit.waitFor("晚风里的橘子").wait(4).drag({187, 640}, {187, 200}, 0.5).wait(1);
  visit.drag({187, 600}, {187, 440}, 1).wait(1);
  // One drag of 160 has been made above; up to four more follow, 800 in all, and they stop as soon
  // as the question shows.
  for (int more = 4; more > 0 && !visit.shows(Worry); --more) visit.drag({187, 600}, {187, 440}, 1).wait(1);
  visit.tap("回复").wait(1.2).picture("from_feed").tap("取消").wait(0.5);
  visit.tap(Worry).waitFor("全部回复").wait(1).picture("worry").wait(3);
  visit.drag({187, 640}, {187, 200}, 0.5).wait(0.8).picture("answers");
  visit.drag({187, 200}, {187, 700}, 0.5).wait(0.8);
  visit.tap("默认").wait(0.6).picture("sort").tap("最新").wait(1);
  visit.tap("摸头").wait(1.2).picture("composer");
  visit.tap("取消").wait(0.5).picture("question").tap("继续编辑").wait(0.5);
  visit.tap("发布").wait(1).picture("answered");
  visit.tapPicture("more_gray").wait(0.5).picture("more").tap({187, 100}).wait(0.5);
  showDark(visit, true);
  visit.picture("dark").tap("回复").wait(1.2).picture("dark_composer");
  visit.tap("气愤").type("这也太突然了！").tap("发布").wait(1).picture("activity");
  visit.tap("去看看").waitFor("对方烦恼").wait(1).picture("next_worry");
}

void visitWave(PhoneVisit& visit) {
  openPage(visit, "NimbusProfilePage.vela", Value::map({{"userId", "10001"}}));
  visit.waitFor("有什么想对云穹说").tap("有什么想对云穹说").wait(1.5).picture("wave");
  visit.type("今天的云像一封没写完的信。").tapPicture("nimbus_voice").wait(1).picture("voice");
  visit.tapPicture("close").wait(0.3);
  showDark(visit, true);
  visit.picture("dark");
  visit.tap("取消").wait(0.5).picture("question").tap("继续编辑").wait(0.5);
  visit.tap("发送").wait(1).picture("sent");
}

void visitVote(PhoneVisit& visit) {
  visit.waitFor("创建投票").wait(1.2).type("周末去哪儿？").picture("editor");
  visit.tap("选项1，限5字").wait(0.3).type("看海").tap("选项2，限5字").wait(0.3).type("睡觉");
  visit.tap("投票选项").wait(0.5).tap("添加选项").wait(0.3);
  // This field is looked for only after 添加选项 has been tapped, since the editor is asked for a
  // third option there.
  visit.tap("选项3，限5字").wait(0.5).type("爬山").picture("options");
  visit.tap("投票选项").wait(0.5).tap({187, 757}).wait(1).picture("vote");
  showDark(visit, true);
  visit.picture("dark").tap("周末去哪儿？").wait(1.2).picture("dark_editor");
}

void visitListeners(PhoneVisit& visit) {
  visit.waitFor("小云").wait(1).picture("companions");
  openPage(visit, "NimbusAnswerHelpPage.vela");
  visit.waitFor("你好，陌生人").wait(1).type("先找一个你们都不困的时候。").picture("answer");
  visit.tap({187, 200}).wait(0.5).picture("worry");
  showDark(visit, true);
  visit.picture("dark").tap("扔回").wait(0.5).picture("question").tap("放弃").wait(1);
  // Asked for again now that the answer page has been given up, so that the page below is dark in
  // its picture too.
  showDark(visit, true);
  visit.picture("dark_companions");
}

}  // namespace kx
