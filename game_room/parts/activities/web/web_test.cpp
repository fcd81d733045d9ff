/*
 * Tests the list of web activities, the box that shows them and the gift of the day. The fixture
 * puts the presenter on the room's layer, gives it whole lists as JSON and single changes as
 * events, and reads the result from the pager. The callbacks of both boards write into one list,
 * so a test sees which was opened and with which tab. The gift's tests depend on virtual time: 120
 * seconds until the offer, five seconds on the screen and a change of date before the next one.
 */
#include "foundation/api/ServiceClient.h"
#include "game_room/parts/activities/ActivityFixture.h"
#include "game_room/parts/activities/web/KXWolfActivityPresenter.h"
#include "game_room/parts/activities/web/todayWelfare.h"
#include "platform/services/HostNavigator.h"
#include "platform/services/HostWebView.h"
#include "platform/views/HostViewPager.h"

namespace kx::room {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

constexpr const char* Send = "v1/vgift/service/sendGift";
// The id makes the presenter treat this entry as the gift of the day, and `giftInfo` fills the
// card.
constexpr std::string_view Offer =
    R"({"activity_id": 20011, "goto_url": "w", "giftInfo": {"icon": "cake", "activityName": "今日特惠",
    "title": "蛋糕", "note": "便宜", "price": 9, "beforePrice": 52, "id": 304}})";

class WebActivities : public ActivityFixture {
 protected:
  void open(std::string_view list) {
    box.showActivityEntrance(parseJson(list), false);
    phone.advance(0.1);
  }
  void change(std::string_view item) {
    room.events().post(RefreshRoomWebViewEntrance{parseJson(item)});
    phone.advance(0.1);
  }
  // The addresses of all pages, in their order.
  std::string pages() {
    // What is gathered are the cells' reuse ids, which are the activities' keys, with a space
    // after each. Every page is scrolled to before its cell is read, so the pager is left at the
    // last one.
    std::string all;
    HostViewPager* pager = phone.find<HostViewPager>();
    for (int i = 0; i < pager->pageCount(); ++i) {
      pager->scrollTo(i);
      phone.advance(0.1);
      all += pager->pageAt(i)->reuseId() + " ";
    }
    return all;
  }
  // The cross hides the box around the pager and not the pager itself, so the parent is asked.
  bool isShown() { return !phone.find<HostViewPager>()->parent()->isGone(); }
  void tapBox() {
    const Point at = phone.find<HostViewPager>()->frameInWindow().center();
    // A tapped cell is held for a second, so a tap soon after another could be lost without this
    // wait.
    phone.advance(1);
    phone.tap(at);
    phone.advance(0.6);
  }

  std::vector<std::string> boards;
  KXWolfActivityPresenter box{room, room.layers().getLayerView(),
                              [this](int tab) { boards.push_back("couples " + std::to_string(tab)); },
                              [this](int tab) { boards.push_back("hunters " + std::to_string(tab)); }};
};

TEST_F(WebActivities, comeAndGoOneByOne) {
  open(R"([{"activity_id": "a"}, {"activity_id": "cp_webview"}, {"qp_id": 3}])");
  change(R"({"activity_id": "c", "type": 1, "toast": "news"})");
  EXPECT_TRUE(phone.shows("news"));
  // The new entry stands behind the couples, and the last one is known by its `qp_id`.
  EXPECT_EQ(pages(), "a cp_webview c 3 ");
  // Type 2 neither opens nor closes, so "a" stays.
  change(R"({"activity_id": "a", "type": 2})");
  phone.host.events.post("wolf_million_couples_close", eventMessage());
  phone.advance(0.1);
  EXPECT_EQ(pages(), "a c 3 ");
  change(R"({"activity_id": "d", "type": "1"})");
  // With the couples gone, a new entry goes to the front.
  EXPECT_EQ(pages(), "d a c 3 ");
  phone.tapPicture("close");
  EXPECT_FALSE(isShown());
  change(R"({"activity_id": "d", "type": "1"})");
  EXPECT_FALSE(isShown()) << "nothing is new";
  // A removal is a change too, so the box that was closed comes back with the one entry left.
  for (const char* gone : {"d", "a", "c"}) change(R"({"type": 0, "activity_id": ")" + std::string(gone) + "\"}");
  EXPECT_TRUE(isShown());
  change(R"({"type": 0, "activity_id": 3})");
  EXPECT_FALSE(isShown());
}

// A script page that began anew each time it was seen would never come to its end.
// The room's own list comes late.
TEST_F(WebActivities, changeAlsoBeforeTheirList) {
  // There is nothing to close yet, but the change is kept and takes "a" out of the list that
  // follows.
  change(R"({"activity_id": "a", "type": 0})");
  change(R"({"activity_id": "new", "type": 1, "toast": "news"})");
  EXPECT_EQ(pages(), "new ");
  open(R"([{"activity_id": "a"}, {"activity_id": "b"}])");
  EXPECT_EQ(pages(), "new b ");
  open(R"([{"activity_id": "a"}])");
  EXPECT_EQ(pages(), "a ") << "a later list knows them";
}

TEST_F(WebActivities, goOnWhileAnotherOneIsSeen) {
  int begun = 0;
  phone.host.navigator.add("fair.vela", [&begun](PageHost&) {
    ++begun;
    return std::make_unique<Page>();
  });
  open(R"([{"activity_id": "a", "show_type": 2, "goto_url": "fair.vela"},
           {"activity_id": "b", "show_type": "2", "goto_url": "fair.vela"}])");
  // In 41 seconds the pager turns eight times, so both pages are seen repeatedly, and still each
  // is built once.
  phone.advance(41);
  EXPECT_EQ(begun, 2);
}

TEST_F(WebActivities, standAboveTheCarouselWhileThereIsOne) {
  open(R"([{"activity_id": "a"}])");
  const auto bottom = [this] {
    phone.turn();
    return phone.find<HostViewPager>()->frameInWindow().bottom();
  };
  const double alone = bottom();
  for (const bool isShown : {true, false}) {
    room.events().post(ActivityCarouselChanged{isShown});
    // The vertical axis points down, so a box that stands 50 higher has a smaller bottom.
    EXPECT_EQ(alone - bottom(), isShown ? 50 : 0);
  }
}

TEST_F(WebActivities, openWhatTheyName) {
  open(R"([{"activity_id": 20013, "web_goto": "[x|url|contest]", "goto_url": "u?a=1"}])");
  EXPECT_EQ(phone.lastCall("web.load")["url"], "u?a=1&room_id=100&kanu_id=7&roomid=100&kanuid=7");
  tapBox();
  EXPECT_THAT(phone.opened, ElementsAre("[x|url|contest]"));
  open(R"([{"activity_id": "cp_webview"}])");
  // Empties what was recorded so far, so that the tap's event stands alone below.
  take();
  tapBox();
  EXPECT_THAT(take(), ElementsAre(R"(web WOLF_QP_ACTION {"activity_id":"cp_webview"})"));

  // Both wishes come within the 0.3 seconds of waiting, so "love" replaces "auction".
  for (const char* type : {"auction", "love"})
    phone.host.events.post("WOLF_QP_GOTO", eventMessage(Value::map({{"type", type}})));
  phone.advance(0.5);
  EXPECT_THAT(boards, ElementsAre("couples 2")) << "the last wish counts";
}

TEST_F(WebActivities, leaveOutWhatThePhoneCantShow) {
  // Having no maker of script pages is what `canShow` takes as the sign of such a phone.
  phone.host.makeScriptPageView = nullptr;
  open(R"([{"activity_id": "a", "show_type": 2}, {"activity_id": "b", "show_type": 1}])");
  EXPECT_EQ(pages(), "b ");
  change(R"({"activity_id": "c", "show_type": 2, "type": 1})");
  EXPECT_EQ(pages(), "c b ") << "what comes later has its place, though it stays empty";
  open(R"([{"activity_id": 20011, "show_type": 2, "goto_url": "w"}])");
  EXPECT_EQ(pages(), "20011 ") << "its gift can be had without its page";
}

TEST_F(WebActivities, offerTheGiftOfTheDayOnce) {
  store.setRoomInfo(parseJson(R"({"host_info": {"kanuid": "2"}, "owner": "9"})"));
  open("[" + std::string(Offer) + "]");
  // Together with the 0.1 seconds in `open` this is 119.1, just short of the 120; the next step
  // passes them.
  phone.advance(119);
  EXPECT_FALSE(phone.shows("今日特惠"));
  phone.advance(1.5);
  EXPECT_TRUE(phone.shows("9缇缇币") && phone.shows("(52缇缇币)"));
  tap("9缇缇币");
  EXPECT_EQ(sent(Send, "remote_id") + " " + sent(Send, "gift_id"), "2 304");
  // The paid gift has closed its entry, and the empty list hides the box.
  EXPECT_FALSE(isShown());
  // The same list brings the entry back and starts a new timer, but the stored date keeps the card
  // away.
  open("[" + std::string(Offer) + "]");
  phone.advance(125);
  EXPECT_FALSE(phone.shows("今日特惠")) << "today it was offered already";
  tapBox();
  // Four times as long as an unasked card would stay.
  phone.advance(20);
  EXPECT_TRUE(phone.shows("今日特惠")) << "it stays for who has asked for it";
  tap("关闭");
  EXPECT_FALSE(phone.shows("今日特惠"));
}

// Nobody has asked for it, and it goes by itself.
TEST_F(WebActivities, offerTheGiftOfTheDayToWhoeverCanSeeIt) {
  open("[" + std::string(Offer) + "]");
  phone.advance(100);
  phone.host.openPage({"another", {}, ""});
  // The offer falls due at 120 seconds, while the other page still covers the room, and has to
  // wait for the return.
  phone.advance(60);
  phone.host.navigator.close();
  phone.advance(0.5);
  EXPECT_FALSE(phone.shows("今日特惠"));
  phone.advance(1.5);
  EXPECT_TRUE(phone.shows("今日特惠"));
  // Long enough for the card to close by itself before the next part.
  phone.advance(6);

  // On a new date the stored day no longer holds the offer back, so its absence below comes from
  // closing the activity.
  phone.advance(86'400);
  open("[" + std::string(Offer) + "]");
  phone.advance(100);
  change(R"({"activity_id": 20011, "type": 0})");
  phone.advance(21);
  EXPECT_FALSE(phone.shows("今日特惠")) << "it is over";
}

TEST_F(WebActivities, giftFindsSomebody) {
  struct Case {
    const char *name, *room, *receiver;
  };
  // The second and third case differ in the guest's sex alone, which decides between him and the
  // owner.
  for (const auto& [name, info, receiver] :
       {Case{"host", R"({"host_info": {"kanuid": "2"}, "owner": "9"})", "2"},
        {"guest of the other sex", R"({"host_info": {}, "guest_info": {"kanuid": "3", "sex": "M"}, "owner": "9"})",
         "3"},
        {"owner", R"({"host_info": {}, "guest_info": {"kanuid": "3", "sex": "F"}, "owner": "9"})", "9"}}) {
    store.setRoomInfo(parseJson(info));
    showTodayWelfareDialogWithoutAutoDismiss(room, parseJson(Offer), [] {});
    phone.advance(0.5);
    tap("9缇缇币");
    EXPECT_EQ(sent(Send, "remote_id"), receiver) << name;
  }
  for (const auto& [code, shown] : {std::pair{508, "缇缇币不足，是否充值？"}, {7, "不行"}}) {
    refuse(Send, code);
    // A refused gift must not count as paid, so the callback fails the test if it is called.
    showTodayWelfareDialogWithoutAutoDismiss(room, parseJson(Offer), [] { FAIL(); });
    phone.advance(0.5);
    tap("9缇缇币");
    EXPECT_TRUE(phone.shows(shown)) << code;
  }
}

}  // namespace
}  // namespace kx::room
