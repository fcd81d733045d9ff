/*
 * Runs the app's pages on a simulated phone against the local service, and checks how one gets
 * from page to page. The tests tap, type and go back as a user would, let the phone's time pass so
 * that pages can load, and then look at the script on top, the painted page or the notes. The
 * notes come from tellOfElsewhere and take the place of pages that the app does not have here.
 */
#include <gmock/gmock.h>

#include "app/home/HomePage.h"
#include "app/knownPages.h"
#include "app/openings.h"
#include "app/tellOfElsewhere.h"
#include "foundation/page/Gotos.h"
#include "local_service/attach.h"
#include "platform/services/HostEventChannel.h"
#include "platform/services/HostNavigator.h"
#include "platform/services/HostShare.h"
#include "platform/simulated/TestHost.h"

namespace kx {
namespace {

class Home : public testing::Test {
 protected:
  // The members are made before this body runs, so the service is already there when the pages are
  // added.
  Home() { addAllPages(phone); }
  std::string top() const { return phone.window().scriptUrl(); }

  TestHost phone;
  // Declared after the phone because it is made from it.
  std::shared_ptr<service::GameService> service = service::serve(phone);
};

TEST_F(Home, liesBelowAllPages) {
  // This opens home, hall and room one above another, so leaving the room must uncover the hall.
  beginWith(phone.host, "room", {});
  phone.advance(3);
  EXPECT_EQ(top(), "KXWolfMain.vela");
  phone.back();
  phone.advance(0.5);
  phone.tap("确定");
  phone.advance(2);
  EXPECT_EQ(top(), "DavoRureHall.vela");
  // More steps back than there are pages left, to show that the first screen stays.
  for (int i = 0; i < 5; ++i) {
    phone.back();
    phone.advance(1);
  }
  EXPECT_EQ(top(), "home");
  EXPECT_TRUE(phone.shows("6月1日 星期六"));
}

TEST_F(Home, theBackKeyLeavesWhateverAnIconOpens) {
  phone.open("home");
  for (const HomeIcon& icon : homeIcons()) {
    phone.tap(icon.title);
    phone.advance(2);
    EXPECT_EQ(top(), findPage(icon.page)->script);
    // The room needs two rounds, one to the hall and one to home; the limit of three ends the loop
    // if a page does not close.
    for (int steps = 0; steps < 3 && top() != "home"; ++steps) {
      phone.back();
      phone.advance(1);
      if (phone.shows("确定")) phone.tap("确定");  // a room asks first, and leads to the hall
      phone.advance(1);
    }
    ASSERT_EQ(top(), "home") << icon.title;
  }
}

TEST_F(Home, aTaskLeadsToNineWorriesOfStrangers) {
  phone.open("ProfileMeteorTaskPage.vela");
  phone.advance(2);
  // Taps a point 40 from the window's right edge, level with the lower edge of this label, so the
  // tap follows the label when the layout moves.
  phone.tap({phone.window().size().width - 40, phone.find("回应一个烦恼")->frameInWindow().bottom()});
  phone.advance(1);
  for (int answers = 0; answers < 9; ++answers) {
    // Checked before each answer: after sending one, the next worry must already be open. Only the
    // ninth leads back to the tasks.
    ASSERT_EQ(top(), "NimbusAnswerHelpPage.vela") << answers;
    phone.type("慢慢来，会好起来的。");
    phone.tap("发送");
    phone.advance(2);
  }
  EXPECT_EQ(top(), "ProfileMeteorTaskPage.vela");
}

// Another package calls its first page as the room does.
TEST_F(Home, theRoomSaysWhereItsWishesAndRulesLead) {
  std::vector<std::string> notes;
  tellOfElsewhere(phone.host, [&](const std::string& note) { notes.push_back(note); });
  openKnownPage(phone.host, "room");
  phone.advance(3);
  // Forgets what was noted while the room opened, so that only the tap below counts.
  notes.clear();
  phone.tapPicture("set");
  phone.advance(1);
  phone.tap("礼物心愿");
  phone.advance(1);
  EXPECT_THAT(notes, testing::ElementsAre("这里会打开 App 的页面：礼物心愿设置页"));
  notes.clear();
  // The link names the same script as the room, so the script's name alone cannot decide where it
  // leads. The note about the rules must come, not another room.
  phone.host.navigator.open(gotos::entry("https://a.example/KXWolfMain.vela?_bid=1001852", "layerSettingPage",
                                         Value::map({{"rule_page_id", "wolf_rule_page_room_rank"}})));
  phone.advance(1);
  EXPECT_THAT(notes, testing::ElementsAre("这里会打开 App 的页面：规则说明"));
}

// In the personal centre and the room.
TEST_F(Home, redDotsGoWhenOneHasLookedThere) {
  tellOfElsewhere(phone.host, [](const std::string&) {});
  phone.host.setUnixTime(1'800'000'000);  // the news is older
  // Counts the dots by how often their colour occurs in the painted page. Other things in that red
  // are counted too, so the tests compare two counts and do not expect a fixed number.
  const auto dots = [this](std::string_view red = "(255,59,48)") {
    const std::string page = phone.painting();
    int shown = 0;
    for (std::size_t at = 0; (at = page.find(red, at)) != page.npos; ++at) ++shown;
    return shown;
  };
  const auto look = [this](const char* place) {
    phone.tap(place);
    phone.advance(1);
  };
  openKnownPage(phone.host, "person");
  phone.advance(3);
  int before = dots();
  for (const char* place : {"座驾", "狼族"}) look(place);
  // Two places were looked at, so two dots must be gone.
  EXPECT_EQ(dots(), before - 2);

  openKnownPage(phone.host, "room", Value::map({{"roomid", "1021"}}));
  phone.advance(3);
  const auto openPanel = [this] {
    phone.tapPicture("set");
    phone.advance(1);
  };
  constexpr std::string_view Red = "(255,70,70)";
  openPanel();
  // Counted anew, as the room paints its dots in another red. The panel must be open for both
  // counts, hence the second openPanel. 座驾 still has a dot here although it was visited in the
  // personal centre.
  before = dots(Red);
  look("座驾");
  openPanel();
  EXPECT_EQ(dots(Red), before - 1);
}

TEST_F(Home, linksToPartsOfTheAppSayWhereTheyLead) {
  std::vector<std::string> notes;
  tellOfElsewhere(phone.host, [&](const std::string& note) { notes.push_back(note); });
  // Ten links, one share and one event are twelve steps for eleven notes, since not every link
  // leads out of the app. The link titled 查看详情 must be told as 举报: the address inside its
  // redirect_uri counts, not its title.
  for (const char* link :
       {"[福利中心|url|https://a.example/welfare]", "[|url|https://a.example/report.html?x=1]",
        "[查看详情|url|https://a.example/"
        "authorize?redirect_uri=https%3A%2F%2Fa.example%2Finc%2Freport%2Fcenter%2Findex]",
        "[|url|https://a.example/]", "[显示文本|goto_profile|7]",
        R"({"m":{"a":"goto_nimbus_profilePhoto","prm":"{}"}})", R"({"m":{"a":"goto_nimbus_help_publish","prm":"{}"}})",
        "[|goto_universal_velapage|https://a.example/live_settings/LiveSettings.vela|]", "no link",
        "[|goto_vela_page|NimbusHotListView.vela]"}) {
    phone.host.navigator.open(link);
    phone.turn();
  }
  phone.host.share.open({}, phone.host.life(), {});
  phone.host.events.post("wolf_cube_click", eventMessage(Value::map(), WebSide));
  phone.turn();
  const std::string lead = "这里会打开 App 的页面";
  EXPECT_THAT(notes, testing::UnorderedElementsAre(lead + "：福利中心", lead + "：举报", lead + "：举报", lead,
                                                   lead + "：个人主页", lead + "：更换头像", lead + "：写烦恼",
                                                   lead + "：直播设置", lead, lead + "：分享", lead + "：幸运魔方"));
}

}  // namespace
}  // namespace kx
