/*
 * Takes the gifts for new players through their three offers: the timed reward, the gift bag and
 * the machine that is twisted. The tests set the server's answers and their delay, tap as a user
 * would and check texts, requests and the callback's record in taken. Much of it turns on order:
 * cards closed before their answer, offers that run out and windows that change size. The kept
 * mark of the guide decides whether it may show.
 */
#include "foundation/page/LocalSave.h"
#include "game_room/parts/activities/ActivityFixture.h"
#include "game_room/parts/activities/new_player/KXWolfRoomNewPlayerRewardPresenter.h"
#include "platform/services/HostUserProfile.h"
#include "platform/services/HostVideoEffectPlayer.h"
#include "platform/views/HostEditText.h"
#include "platform/views/HostSvgaPlayer.h"
#include "platform/views/PageWindow.h"

namespace kx::room {
namespace {

using testing::Contains;
using testing::ElementsAre;

constexpr const char *Home = "v2/wolf/novice/home", *Buy = "v2/wolf/novice/buy", *Twist = "v2/wolf/novice/twist",
                     *Pack = "v2/wolf/novice/packingBuy", *Draw = "v2/wolf/mall/draw";

class NewPlayer : public ActivityFixture {
 protected:
  KXWolfRoomNewPlayerRewardPresenter gifts{room};
  std::vector<std::string> taken;
  // Records what each claim or purchase reports, so the tests can check that it came exactly once.
  KXWolfRoomNewPlayerRewardPresenter::Taken take_ = [this](const Value& what) { taken.push_back(toJson(what)); };
};

TEST_F(NewPlayer, rewardsWaitForTheServer) {
  const Value task = parseJson(
      R"({"task_id": 1, "info": {"gift": [{"name": "star", "num": 2, "type": "points"}, {"name": "car", "num": 1}]}})");
  gifts.openRewardUI(task, 2, take_);
  phone.advance(0.5);
  EXPECT_TRUE(phone.shows("恭喜获得【star】x2【car】x1") && phone.shows("倒计时结束后可领取") && phone.shows("00:02"));
  EXPECT_EQ(getLocalSaveValue(phone.host.preferences, "WolfGameNewPlayerPopup").num(), 1);
  refuse(Draw, 9, "还没到时间");
  // The countdown is the button's text. A tap before its end still asks the server, whose refusal
  // is shown.
  tap("00:02");
  EXPECT_TRUE(phone.shows("还没到时间"));
  phone.advance(3);
  EXPECT_TRUE(phone.shows("欢迎来到星沙夜局"));
  answer(Draw, R"({"task_id": 2})");
  // Empties the record, so the check below sees only the events of the claim itself.
  take();
  tap("领取");
  EXPECT_EQ(sent(Draw, "site"), "room");
  EXPECT_THAT(taken, ElementsAre(R"({"task_id":2})"));
  // The star has the type points and the car has not.
  EXPECT_THAT(take(), Contains(testing::HasSubstr("IntegralMall_show_bubbles"))) << "for the points alone";
  EXPECT_FALSE(phone.shows("恭喜获得"));
}

TEST_F(NewPlayer, cardsGoWithTheRoomThatOpenedThem) {
  auto leaving = std::make_unique<KXWolfRoomNewPlayerRewardPresenter>(room);
  answer(Home, R"({"balance": 11, "price": 99, "gift": [{"type": 0, "name": "rose", "num": 3}]})");
  leaving->showPopupGiftBag(65, take_);
  phone.advance(0.5);
  leaving->openRewardUI(parseJson(R"({"task_id": 1})"), 2, take_);
  phone.advance(0.5);
  EXPECT_TRUE(phone.shows("立即购买") && phone.shows("00:02"));
  leaving.reset();
  // Longer than both countdowns, 65 and 2 seconds, so neither timer may bring a card back after
  // the presenter is gone.
  phone.advance(70);
  EXPECT_FALSE(phone.shows("立即购买") || phone.shows("领取"));
}

TEST_F(NewPlayer, buysTheBagOnceAndIsShownWhereItLies) {
  // A refused offer opens nothing and doesn't stand in the way of the next try.
  refuse(Home, 9, "活动已结束");
  gifts.showPopupGiftBag(65, take_);
  phone.advance(0.5);
  EXPECT_TRUE(phone.shows("活动已结束"));
  answer(
      Home,
      R"({"balance": 11, "price": 99, "gift": [{"type": 0, "name": "rose", "num": 3, "price": 4, "image": "rose"}, {"type": 1, "name": "hat", "day": 5}]})");
  gifts.showPopupGiftBag(65, take_);
  gifts.showPopupGiftBag(65, take_);
  phone.advance(0.5);
  // One request was refused, and the two calls in a row share the second.
  EXPECT_EQ(phone.http.count(Home), 2);
  // 65 seconds are 00:01:05, and 3 roses at 4 each match the 12缇币 shown. The balance of 11 is one
  // short, hence the question about topping up.
  EXPECT_TRUE(phone.shows("00:01:05") && phone.shows("(12缇币)") && phone.shows("rose*3") && phone.shows("送"));
  tap("立即购买");
  EXPECT_TRUE(phone.shows("缇缇币不足，是否充值？"));
  tap("取消");
  phone.host.user.balance = 12;
  // The new balance of 12 is just enough, and it counts once the window appears again.
  phone.window().appear();
  tap("立即购买");
  EXPECT_TRUE(phone.shows("本次消费你需要支付12缇币，确认支付吗？"));
  tap("确定");
  EXPECT_EQ(phone.http.last(Buy).params["room_id"], "");
  EXPECT_TRUE(phone.shows("rose*3已放入您的背包") && phone.shows("5天"));
  EXPECT_EQ(taken.size(), 1u);
  tap("立即收下");
  EXPECT_TRUE(phone.shows("亲,你购买的新手礼包在这里哦～"));
  // A new window size moves the button, so the guide closes instead of pointing beside it.
  phone.unfold({800, 1000});
  phone.advance(0.5);
  EXPECT_FALSE(phone.shows("在这里哦～")) << "the gift has moved";
  gifts.showPopupGiftGuide(Value::map({{"name", "again"}}));
  phone.advance(0.5);
  EXPECT_FALSE(phone.shows("again")) << "once on each phone";
  EXPECT_THAT(buttons(), ElementsAre("xinshou5", "xinshou5", "xinshou6", "xinshou1", "xinshou1", "xinshou2"));
}

// The answer comes to the bag that was opened again.
TEST_F(NewPlayer, aBagThatIsPaidForIsNotOfferedOnceMore) {
  answer(Home, R"({"balance": 99, "gift": [{"type": 0, "name": "rose", "num": 3, "price": 4, "image": "rose"}]})");
  // The purchase is answered after 3 seconds and the bag opens again after 0.5. A delay of 0
  // brings the new offer before that answer, one of 4 brings it at 4.5 seconds, after it.
  for (const double home : {0., 4.}) {  // before the answer, or after it
    SCOPED_TRACE(home);
    // Forgets that the guide was seen, so that it shows in both rounds.
    phone.host.preferences.set("WolfGameNewPlayerGuidePopup", "");
    phone.http.delay = 0;
    gifts.showPopupGiftBag(65, take_);
    phone.advance(0.5);
    tap("立即购买");
    phone.http.delay = 3;
    tap("确定");
    // Closes the bag beside its card while the purchase is still on its way.
    phone.tap(Point{187, 5});
    phone.advance(0.5);
    EXPECT_FALSE(phone.shows("立即购买"));
    phone.http.delay = home;
    gifts.showPopupGiftBag(65, take_);
    phone.advance(0.5);
    if (home == 0) tap("立即购买");
    phone.advance(5);
    EXPECT_FALSE(phone.shows("确认支付吗")) << "it is paid";
    EXPECT_TRUE(phone.shows("rose*3已放入您的背包"));
    // The guide waits until the card with the bought gifts is closed.
    EXPECT_FALSE(phone.shows("立即购买") || phone.shows("亲,你购买的新手礼包"));
    tap("立即收下");
    EXPECT_TRUE(phone.shows("亲,你购买的新手礼包"));
    tap("知道了");
  }
  // One purchase for each round: the tap on the bag that was opened again sends no second one.
  EXPECT_EQ(phone.http.count(Buy), 2);
  EXPECT_EQ(taken.size(), 2u);
}

TEST_F(NewPlayer, anOfferEndsWithItsTime) {
  answer(Home, R"({"gift": []})");
  gifts.showPopupGiftBag(3, take_);
  phone.advance(0.5);
  EXPECT_TRUE(phone.shows("(10缇币)"));
  phone.advance(3);
  EXPECT_FALSE(phone.shows("立即购买"));
  // An offer that ran out unsold must not use up the guide.
  EXPECT_EQ(kept("WolfGameNewPlayerGuidePopup"), "");
}

TEST_F(NewPlayer, anOfferRunsOnWhileItsUserWrites) {
  answer(Home, R"({"gift": []})");
  HostEditText& field = phone.window().add<HostEditText>();
  // The open keyboard holds the bag back while its time runs on. After 70 seconds the 65 are over
  // and nothing opens; after 10 + 2 seconds 53 are left, which shows as 00:00:5 and a last digit.
  for (const double seconds : {70, 10}) {
    field.showKeyboard();
    gifts.showPopupGiftBag(65, take_);
    phone.advance(seconds);
    field.hideKeyboard();
    phone.advance(2);
    EXPECT_EQ(phone.shows("00:00:5"), seconds == 10);
    EXPECT_EQ(phone.shows("立即购买"), seconds == 10);
  }
}

TEST_F(NewPlayer, theMachineIsTurnedAgainAndAgain) {
  answer(
      Twist,
      R"({"package_type": 2, "balance": 50, "gift": [{"type": 0, "name": "cake", "num": 1, "id": 5}, {"type": 1, "name": "car", "day": 3}]})");
  gifts.showPopupGiftBagV2(take_);
  phone.advance(0.5);
  tap("免费扭一扭");
  // Follows the first tap at once and is turned down as too quick.
  phone.tap("免费扭一扭");
  phone.advance(0.05);
  EXPECT_TRUE(phone.shows("操作频繁"));
  // Waits in steps of half a second until the result shows, for 50 seconds at most, so the test
  // needn't know how long the film runs.
  for (int i = 0; i < 100 && !phone.shows("收入囊中"); ++i) phone.advance(0.5);
  EXPECT_TRUE(phone.shows("cake*1") && phone.shows("car*3天") && phone.shows("3缇币"));
  tap("再扭一次");
  EXPECT_EQ(phone.http.count(Twist), 2);
  for (int i = 0; i < 100 && !phone.shows("收入囊中"); ++i) phone.advance(0.5);
  tap("收入囊中");
  tap("确定");
  // The package type comes from the answer to the twist and goes back with the purchase.
  EXPECT_EQ(sent(Pack, "package_type"), "2");
  EXPECT_EQ(taken.size(), 1u);
  EXPECT_TRUE(phone.shows("礼包已收入囊中") && phone.shows("亲,你购买的新手礼包cake在这里哦～"));
  tap("知道了");
  EXPECT_FALSE(phone.shows("在这里哦～"));
  EXPECT_THAT(buttons(), ElementsAre("niudan_show", "niudan_twist", "niudan_refresh", "niudan_show", "niudan_buy"));
}

// Each card was closed before the answer, and another one stands there.
TEST_F(NewPlayer, whatIsTakenIsNotOfferedOnceMore) {
  const Value task = parseJson(R"({"task_id": 3, "info": {"gift": [{"name": "car", "num": 1}]}})");
  answer(Draw, R"({"task_id": 4})");
  for (int card = 0; card < 2; ++card) {
    gifts.openRewardUI(task, 0, take_);
    phone.advance(0.5);
    // The second card stays open, while the answer to the first one's tap is still on its way.
    if (card == 1) break;
    phone.http.delay = 2;
    tap("领取");
    phone.back();
    phone.advance(0.5);
  }
  EXPECT_TRUE(phone.shows("领取"));
  phone.advance(2);
  // The late answer belongs to the first card, but it closes the second too, since both offer the
  // same task. It is reported once.
  EXPECT_FALSE(phone.shows("领取"));
  EXPECT_THAT(taken, ElementsAre(R"({"task_id":4})"));

  phone.http.delay = 0;
  answer(Twist, R"({"package_type": 1, "balance": 50, "gift": [{"type": 0, "name": "cake", "num": 1}]})");
  const auto draw = [this] {
    gifts.showPopupGiftBagV2(take_);
    phone.advance(0.5);
    tap("免费扭一扭");
    for (int i = 0; i < 100 && !phone.shows("收入囊中"); ++i) phone.advance(0.5);
  };
  draw();
  // The answer is held back until the machine has been closed and a second result stands there.
  phone.http.hold(Pack);
  tap("收入囊中");
  tap("确定");
  phone.back();
  draw();
  EXPECT_TRUE(phone.shows("收入囊中"));
  phone.http.answer(Pack, parseJson(R"({"ec": 0})"));
  phone.advance(0.5);
  EXPECT_TRUE(phone.shows("礼包已收入囊中"));
  // The second result goes away after the purchase of the first one has been answered.
  phone.advance(3);
  EXPECT_FALSE(phone.shows("收入囊中"));
}

TEST_F(NewPlayer, theMachineFillsAPhoneThatIsFoldedMeanwhile) {
  answer(Twist, R"({"package_type": 1, "gift": []})");
  phone.unfold({800, 1000});
  gifts.showPopupGiftBagV2(take_);
  phone.advance(0.5);
  // Folded while the machine is open, so its picture has to take the new size and not keep 800 by
  // 1000.
  phone.unfold({375, 812});
  phone.advance(0.5);
  EXPECT_EQ(phone.find<HostSvgaPlayer>()->frameInWindow(), (Rect{0, 0, 375, 812}));
  tap("免费扭一扭");
  const Rect film = phone.find<HostVideoEffectPlayer>()->frameInWindow();
  // 406 is half of the height of 812, so the film is centred on the folded phone.
  EXPECT_NEAR(film.center().y, 406, 0.1);
  EXPECT_EQ(film.width, 375);
}

TEST_F(NewPlayer, aClosedMachineSellsNothing) {
  answer(Twist, R"({"package_type": 1, "gift": []})");
  gifts.showPopupGiftBagV2(take_);
  phone.advance(0.5);
  tap("免费扭一扭");
  // Closes the machine while the twist is still playing, and no result may turn up afterwards.
  phone.tap(Point{10, 100});
  phone.advance(30);
  EXPECT_FALSE(phone.shows("收入囊中"));
  EXPECT_EQ(buttons().back(), "niudan_close");
}

}  // namespace
}  // namespace kx::room
