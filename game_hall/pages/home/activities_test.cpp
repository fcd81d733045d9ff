/*
 * Tests the activities of the hall on a simulated phone. HallActivities hands JSON entries
 * straight to the presenter on an empty page, while HallHomeActivities opens the hall itself and
 * lets the server's list bring them. Replies are set with answer before the question goes out, and
 * the tests move the time on with advance, so the seconds in an entry and those in the test belong
 * together.
 */
#include <optional>

#include "game_hall/core/HallContext.h"
#include "game_hall/core/HallFixture.h"
#include "game_hall/pages/home/KXWolfRoomCpnActivityCommonsPresenter.h"

namespace kx::hall {
namespace {

using testing::Contains;
using testing::ElementsAre;

class HallActivities : public HallFixture {
 protected:
  HallActivities() {
    hall.emplace(phone.openEmpty(), settings);
    // One window serves as both layers. The callback with which the hall's own part asks the
    // server again is left out.
    all.emplace(*hall, KXWolfRoomCpnActivityCommonsPresenter::Place{phone.window(), phone.window()});
    phone.turn();
  }
  // Goes the way of the hall's own part: insert first, then updateUI to bring the entry onto the
  // page.
  void show(std::string_view entry) {
    all->insertActivity(parseJson(entry));
    all->updateUI();
    phone.advance(0.5);
  }
  void tapIt() {
    // A fixed point where the single entry lies; a change of layout has to move it too.
    phone.tap({320, 660});
    phone.advance(0.5);
  }

  // Declared in the order of need. Destruction runs backwards, so the presenter goes before the
  // context that it was given.
  const HallSettings settings;
  std::optional<HallContext> hall;
  std::optional<KXWolfRoomCpnActivityCommonsPresenter> all;
};

TEST_F(HallActivities, countDownAndLeadOn) {
  // 61 seconds must read 01:01, a minute and a second.
  show(
      R"({"activity_id":5,"icon":"rose","remain_icon":"gift","remain_text":"还有","remain_time":61,"goto_url":"[a|b|c]"})");
  EXPECT_TRUE(phone.shows("还有") && phone.shows("01:01") && phone.findPicture("gift"));
  tapIt();
  EXPECT_THAT(phone.opened, ElementsAre("[a|b|c]"));
  // With the two half seconds before, 63 seconds have passed, more than the 61 given.
  phone.advance(62);
  EXPECT_TRUE(phone.findPicture("rose")) << "it stays when its time is up";
  EXPECT_FALSE(phone.shows("还有"));
}

TEST_F(HallActivities, keepTheirPictureWhereTheServerHasNoOther) {
  show(R"({"activity_id":5,"icon":"rose","remain_icon":"","remain_time":61})");
  EXPECT_TRUE(phone.findPicture("rose"));
}

TEST_F(HallActivities, oneOfThemOpensByItself) {
  // Both entries ask to be opened, yet just the first may be: two pages at once would cover each
  // other. Inserting is enough here, without updateUI.
  all->insertActivity(parseJson(R"({"activity_id":5,"is_goto":1,"goto_url":"[a|b|1]"})"));
  all->insertActivity(parseJson(R"({"activity_id":6,"is_goto":1,"goto_url":"[a|b|2]"})"));
  phone.advance(0.3);
  EXPECT_THAT(phone.opened, ElementsAre("[a|b|1]"));
}

TEST_F(HallActivities, aBagGoesWithItsTimeAndRests) {
  constexpr std::string_view Bag = R"({"activity_id":900,"icon":"bag","remain_time":3})";
  phone.host.setUnixTime(1000);
  show(Bag);
  EXPECT_TRUE(phone.findPicture("bag"));
  // More than the 3 seconds of the bag, so it has gone by itself.
  phone.advance(6);
  EXPECT_FALSE(phone.findPicture("bag"));
  // The same entry is turned down 5 seconds after the first showing and taken again after 20, so
  // the rest ends somewhere between.
  phone.host.setUnixTime(1005);
  show(Bag);
  EXPECT_FALSE(phone.findPicture("bag"));
  phone.host.setUnixTime(1020);
  show(Bag);
  EXPECT_TRUE(phone.findPicture("bag"));
}

TEST_F(HallActivities, welcomeNewPlayersOnce) {
  constexpr std::string_view Task =
      R"({"activity_id":1001,"icon":"gift","task_id":1,"info":{"gift":[{"name":"玫瑰","num":2}],"remain_time":0}})";
  // The reply to the draw carries task_id 0, for no further task, and the link that is then
  // opened; the entry itself has none.
  answer("v2/wolf/mall/draw", R"({"activity_id":1001,"icon":"gift","task_id":0,"goto_url":"[a|b|c]"})");
  show(Task);
  EXPECT_TRUE(phone.shows("恭喜获得【玫瑰】x2"));
  phone.tap("领取");
  phone.advance(0.5);
  EXPECT_EQ(phone.http.last("v2/wolf/mall/draw").params["site"], "hall");
  EXPECT_THAT(phone.opened, Contains("[a|b|c]"));
  EXPECT_FALSE(phone.shows("恭喜获得"));
  phone.advance(2);
  EXPECT_FALSE(phone.findPicture("gift")) << "no task is left";
  // The second time the card stays closed until the picture is tapped.
  show(Task);
  EXPECT_FALSE(phone.shows("恭喜获得"));
  tapIt();
  EXPECT_TRUE(phone.shows("恭喜获得"));
}

TEST_F(HallActivities, countOnWhileACardIsClosed) {
  show(R"({"activity_id":1001,"icon":"gift","task_id":2,"info":{"gift":[{"name":"玫瑰","num":2}],"remain_time":70}})");
  // About 31 of the 70 seconds are gone when the card opens, so it must not start again at 01:10.
  phone.advance(30);
  tapIt();
  EXPECT_TRUE(phone.shows("恭喜获得【玫瑰】x2"));
  EXPECT_FALSE(phone.shows("01:10"));
  // Together 73 seconds, past the 70, so the reward can be drawn.
  phone.advance(42);
  answer("v2/wolf/mall/draw", R"({"activity_id":1001,"task_id":0})");
  phone.tap("领取");
  phone.advance(0.5);
  EXPECT_EQ(phone.http.count("v2/wolf/mall/draw"), 1);
}

TEST_F(HallActivities, sellABag) {
  // Three roses at 4 each cost 12, which leaves 38 of the 50.
  answer("v2/wolf/novice/home", R"({"balance":50,"gift":[{"type":0,"name":"玫瑰","num":3,"price":4}]})");
  answer("v2/wolf/novice/buy", R"({"balance":38})");
  show(R"({"activity_id":900,"icon":"bag","remain_time":600})");
  tapIt();
  EXPECT_TRUE(phone.shows("(12缇币)"));
  phone.tap("立即购买");
  phone.advance(0.5);
  phone.tap("确定");
  phone.advance(1.5);
  EXPECT_TRUE(phone.shows("玫瑰*3已放入您的背包"));
  EXPECT_EQ(phone.host.user.balance, 38);
  phone.tap("立即收下");
  phone.advance(0.5);
  EXPECT_FALSE(phone.findPicture("bag")) << "it is bought";
}

using HallHomeActivities = HallFixture;

TEST_F(HallHomeActivities, waitForThoseWhoStay) {
  constexpr std::string_view Asked = "v2/wolf/mall/newUsersActivityInfo";
  answer(Asked, R"({"list":[{"activity_id":5,"icon":"rose","goto_url":"[a|b|c]"}]})");
  // This link counts as a way into a room, so the list is not asked for.
  open("davo_rure_main", Value::map({{"nextpage", "[a|url|x?_abid=1000538]"}}));
  EXPECT_EQ(phone.http.count(Asked), 0) << "he is on his way into a room";
  open();
  phone.tapPicture("rose");
  EXPECT_THAT(phone.opened, Contains("[a|b|c]"));
}

// The user comes back and buys at once: the answer to his coming still names the bag.
TEST_F(HallHomeActivities, dontBringBackWhatWasBought) {
  constexpr std::string_view Asked = "v2/wolf/mall/newUsersActivityInfo",
                             Bag = R"({"list":[{"activity_id":900,"icon":"bag","remain_time":600}]})";
  answer(Asked, Bag);
  answer("v2/wolf/novice/home", R"({"balance":50,"gift":[{"type":0,"name":"玫瑰","num":3,"price":4}]})");
  answer("v2/wolf/novice/buy", R"({"balance":38})");
  open();
  phone.advance(1);
  // Keeps back the answer to the question that the next appear sends, so it is still out while the
  // bag is bought.
  phone.http.hold(Asked);
  phone.window().disappear();
  phone.window().appear();
  phone.tapPicture("bag");
  phone.advance(0.5);
  answer(Asked, R"({"list":[]})");
  for (const char* const step : {"立即购买", "确定", "立即收下"}) {
    phone.tap(step);
    phone.advance(1.5);
  }
  // Now the old answer arrives, still naming the bag. It is a whole reply with its ec, where the
  // fixture's answer takes the data alone.
  phone.http.answer(Asked, Value::map({{"ec", 0}, {"data", parseJson(Bag)}}));
  phone.advance(1);
  EXPECT_FALSE(phone.findPicture("bag"));
}

TEST_F(HallHomeActivities, goWithWhatIsHadElsewhere) {
  constexpr std::string_view Asked = "v2/wolf/mall/newUsersActivityInfo";
  answer(Asked, R"({"list":[{"activity_id":5,"icon":"rose"},{"activity_id":6,"icon":"lantern"}]})");
  open();
  EXPECT_TRUE(phone.findPicture("rose"));
  answer(Asked, R"({"list":[{"activity_id":6,"icon":"lantern"}]})");
  // Leaving and coming back makes the hall ask again; the rose is no longer named and has to go.
  phone.window().disappear();
  phone.window().appear();
  phone.advance(1);
  EXPECT_FALSE(phone.findPicture("rose"));
  EXPECT_TRUE(phone.findPicture("lantern"));
}

}  // namespace
}  // namespace kx::hall
