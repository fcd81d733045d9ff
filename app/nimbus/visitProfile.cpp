/*
 * Walks through profiles: somebody else's, one's own, a radio host's, the small card and the
 * meteor tasks. Some visits start on a page that is already open, others open theirs first; a text
 * of the page is awaited before the first picture. Joining an experiment changes which pages the
 * phone shows, and nothing here undoes it, so the usual look has to be pictured before.
 */
#include "app/nimbus/visitProfile.h"

#include "app/nimbus/openPage.h"
#include "app/showDark.h"
#include "desktop/DesktopPhone.h"
#include "desktop/PhoneVisit.h"

namespace kx {
void visitProfile(PhoneVisit& visit) {
  visit.waitFor("流光值1286").wait(1.5).picture("other");
  // The tap near the upper left corner goes by place and comes before the next text is sought.
  visit.tapPicture("portrait_115").wait(0.5).picture("token").tap({20, 100}).wait(0.5);
  visit.tap("流光值1286").wait(0.5).picture("glow").wait(3);
  visit.tap("温柔的人").wait(1).picture("tags").tapPicture("close_gray").wait(0.5);
  visit.tapPicture("nimbus_light").wait(0.5).picture("light").tap("暂不");
  visit.drag({187, 640}, {187, 200}, 0.5).wait(0.8).picture("waves");
  visit.drag({187, 640}, {187, 100}, 0.5).wait(2).picture("end");  // a tap would only stop what glides
  visit.tap("烦恼").wait(1).picture("worries").tap("回复").wait(1).picture("answers");
  showDark(visit, true);
  visit.picture("dark").drag({187, 300}, {187, 760}, 0.4).wait(1).picture("dark_head");
  showDark(visit, false);

  // Joined before the page opens, so that the profile is made in its simple form.
  joinExperiment(visit.phone().host, "whiteSimpleMode");
  openPage(visit, "NimbusProfilePage.vela", Value::map({{"userId", "20005"}}));
  visit.waitFor("北极星邮局").wait(1.5).picture("simple");
}

void visitOwnProfile(PhoneVisit& visit) {
  visit.waitFor("切换").wait(1.5).picture("own").tap("切换").wait(0.5).picture("roles").tap("抱抱团").wait(1);
  // The price is pictured before the new name. The two steps back then leave the editor and return
  // to the profile, which has to be on top for the drag below.
  visit.tapPicture("nimbus_edit")
      .wait(0.5)
      .picture("price")
      .tap("继续")
      .wait(1)
      .picture("rename")
      .back()
      .wait(0.6)
      .back()
      .wait(1);
  visit.drag({187, 640}, {187, 200}, 0.5).wait(2).picture("waves").tap("烦恼").wait(1).picture("worries");
  visit.tap("回复").wait(1).picture("answers");
}

// Opens the host's page three times, each above the last: as usual, then within the experiment and
// with autoPlay, and at last for a host without earlier shows.
void visitRadioHost(PhoneVisit& visit) {
  openPage(visit, "FMHostProfilePage.vela",
           Value::map({{"userId", "20008"}, {"sign", "每晚十点，陪你把今天轻轻放下。来信请写给还没睡的人。"}}));
  visit.waitFor("二十二点的晚安").wait(1).picture("host").drag({187, 640}, {187, 400}, 0.5).wait(0.8).picture("shows");
  // Comes after the first pictures, since both later pages open with the experiment on.
  joinExperiment(visit.phone().host, "whiteSimpleMode");
  openPage(visit, "FMHostProfilePage.vela", Value::map({{"userId", "20008"}, {"autoPlay", 1}}));
  visit.waitFor("往期节目精选").wait(1).picture("plays");
  openPage(visit, "FMHostProfilePage.vela", Value::map({{"userId", "20009"}}));
  visit.waitFor("暂无往期精选").wait(1).picture("no_shows");
}

void visitMiniCard(PhoneVisit& visit) {
  // The feed is opened first, so that the card has a page to lie on.
  openPage(visit, "NimbusFeedMsgPage.vela", {});
  visit.wait(2);
  openPage(visit, "NimbusPersonMiniCardView.vela", Value::map({{"userId", "20001"}}));
  visit.waitFor("聊一聊").wait(1).picture("card").tap("流光值1286").wait(0.4).picture("glow");
  showDark(visit, true);
  visit.picture("dark");
}

void visitMeteors(PhoneVisit& visit) {
  visit.waitFor("每日登录").wait(0.3).picture("star").wait(1.5).picture("tasks");
  visit.tap("查看明细").waitFor("点亮电波").wait(1).picture("records");
  showDark(visit, true);
  visit.picture("dark").back().wait(1);
  // Asked for again after the step back, before the tasks are pictured.
  showDark(visit, true);
  visit.picture("dark_tasks");
}

}  // namespace kx
