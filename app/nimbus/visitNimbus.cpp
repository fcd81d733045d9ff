/*
 * Walks through the feeds: the tabbed one, the feed of its own, the one a visitor sees, and the
 * hot topics. The visits expect their page to be open already and begin by waiting for a text on
 * it. Scrolling is done in drags with a pause after each, so that pictures and taps meet a list at
 * rest.
 */
#include "app/nimbus/visitNimbus.h"

#include <string>

#include "app/showDark.h"
#include "desktop/DesktopPhone.h"
#include "desktop/PhoneVisit.h"
#include "platform/PageHost.h"
#include "platform/services/HostEventChannel.h"
#include "platform/services/HostNavigator.h"

namespace kx {
namespace {

// A drag from Low to High pushes the content up by 440 and so shows what lies further down.
constexpr Point Low{187, 640}, High{187, 200};

// A screen at a time.
void scroll(PhoneVisit& visit, std::string_view name, int screens, bool down = true) {
  // Numbers start at 1: "hot" with 8 screens gives "hot1" to "hot8", beside the plain "hot" taken
  // before.
  for (int i = 1; i <= screens; ++i)
    visit.drag(down ? Low : High, down ? High : Low, 0.5).wait(0.8).picture(std::string(name) + std::to_string(i));
}

}  // namespace

void visitNimbus(PhoneVisit& visit) {
  visit.waitFor("晚风里的橘子").wait(4).picture("hot");
  visit.tapPicture("nimbus_like").wait(0.6).picture("liked");
  visit.tapPicture("nimbus_meteor").wait(0.3).picture("rewarded").wait(2);
  visit.tapPicture("nimbus_meteor", 2.4).picture("many").wait(2);
  visit.waitFor("收到1条专属电波", 15).wait(1).picture("drifted").tap("扔回").wait(1);
  scroll(visit, "hot", 8);
  visit.tap("最新").wait(1).picture("newest");
  // The invitation to join is called up by its event, as nothing in this visit would bring it by
  // itself.
  visit.phone().host.events.post("NIMBUS_BUSINESS_REGISTER_SHOW");
  visit.wait(1).picture("join").tap("立即加入").wait(1).picture("joined").tap("继续浏览").wait(1);
  showDark(visit, true);
  visit.tap("热门").wait(1).picture("dark");
  scroll(visit, "dark", 4, false);
}

void visitNimbusFeed(PhoneVisit& visit) {
  visit.waitFor("晚风里的橘子").wait(4).picture("feed");
  scroll(visit, "feed", 2);
  // Goes back up until the voice of 18 seconds is in sight, 8 drags at most. The tap follows in
  // either case.
  for (int i = 0; i < 8 && !visit.shows("18\""); ++i) visit.drag({187, 300}, {187, 560}, 0.5).wait(0.8);
  visit.tap("18\"").wait(1).picture("voice").wait(4).tap("18\"");
  for (int i = 0; i < 12 && !visit.shows("煮一碗面"); ++i) visit.drag({187, 300}, {187, 560}, 0.5).wait(0.8);
  visit.wait(2).tap("煮一碗面").wait(1).picture("voted");  // a tap would only stop what glides
  showDark(visit, true);
  visit.picture("dark");
}

void visitAsVisitor(PhoneVisit& visit) {
  // For a visitor the like leads to the invitation, which the next line accepts.
  visit.waitFor("晚风里的橘子").wait(4).tapPicture("nimbus_like").wait(0.6).picture("visitor");
  visit.tap("立即加入").wait(1).picture("joined").tap("继续浏览").wait(1).picture("member");
}

void visitNimbusHot(PhoneVisit& visit) {
  visit.waitFor("一句温柔的话").wait(1).picture("hot").tap("独居的日子").wait(1).picture("life");
}

}  // namespace kx
