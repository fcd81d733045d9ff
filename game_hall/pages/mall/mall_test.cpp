/*
 * Plays the points mall on a simulated phone: a test sets the server's replies, opens the page,
 * taps what is written there, moves the clock on and then looks at texts, toasts, opened addresses
 * and sent requests. A reply given through answer is the data alone, one given through
 * phone.http.on is the whole reply with its code. Goods of type 13 go through Check before a card
 * opens, goods of type 1 get their card at once. Replies can be delayed or held back, so the order
 * of delay, tap and advance is part of what a test says.
 */
#include <vector>

#include "game_hall/core/HallFixture.h"
#include "game_hall/pages/mall/Goods.h"
#include "platform/services/HostVideoEffectPlayer.h"
#include "platform/services/HostWolfBridge.h"
#include "platform/views/HostSvgaPlayer.h"
#include "platform/views/SvgaMovies.h"

namespace kx::hall {
namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::IsSupersetOf;

constexpr std::string_view Index = "v2/wolf/mall/indexV3", Check = "v2/wolf/mall/giftExchange",
                           Exchange = "v2/wolf/mall/doExchangeV2", TaskList = "v2/wolf/mall/taskListV2";

TEST(Goods, areDescribed) {
  // 604800 seconds are 7 × 86400, so seven days; 90000 are a day and an hour and count as one,
  // since days are rounded down. Without an expiry a named kind keeps its dot, and type 13 gives
  // an empty text.
  for (const auto& [goods, text] : {std::pair{R"({"type":4,"expire":604800})", "座驾·7天"},
                                    {R"({"type":1})", "气泡·"},
                                    {R"({"type":9,"expire":90000})", "1天"},
                                    {R"({"type":260,"expire":90000})", "1天"},
                                    {R"({"type":13})", ""}}) {
    EXPECT_EQ(kindAndDays(parseJson(goods)), text) << goods;
  }
  // 3725 is 3600 + 2 × 60 + 5. The hours are written from 3600 on and left out at 3599, while the
  // minutes stay even when they are zero.
  for (const auto& [seconds, text] : {std::pair{3725, "距离补货:01时02分05秒"},
                                      {3600, "距离补货:01时00分00秒"},
                                      {3599, "距离补货:59分59秒"},
                                      {59, "距离补货:00分59秒"}}) {
    EXPECT_EQ(refillText(seconds), text);
  }
}

class MallTest : public HallFixture {
 protected:
  // Gives each test an empty task list to start from; a test about tasks sets its own answer
  // afterwards, which replaces this one.
  MallTest() { answer(TaskList, "{}"); }
  void openMall() {
    open("scoreMallPage");
    phone.advance(0.5);  // the goods have taken the place of the grey cells
  }
  // Each tap costs half a second of simulated time, which has to be counted in wherever a test
  // sets a delay.
  void tap(std::string_view text) {
    phone.tap(text);
    phone.advance(0.5);
  }
};

TEST_F(MallTest, showsGoodsAndCountsDown) {
  answer(Index, R"({"points":100,"goods":[{"id":"1","type":13,"name":"灯","price":500,"num":0,"count_down":2},
      {"id":"2","type":4,"name":"车","price":120,"expire":604800},{"id":"3","type":1,"status":1,"goto_url":"[u|s|e]"}]})");
  // Opened without openMall, whose half second would already eat into the countdown of two
  // seconds.
  open("scoreMallPage");
  EXPECT_THAT(phone.texts(), IsSupersetOf({"100 积分", "礼物", "售罄", "距离补货:00分02秒", "500", "座驾·7天", "120"}));
  EXPECT_EQ(phone.http.last("v2/wolf/data/appLog").params["buttonid"], "PointsMall_shop");
  phone.advance(1);
  EXPECT_TRUE(phone.shows("距离补货:00分01秒"));
  phone.advance(1);
  EXPECT_FALSE(phone.shows("距离补货"));
  EXPECT_TRUE(phone.shows("售罄"));
  // The pushed id is the number 1 while the list had the text "1", and both must mean the same
  // goods. The push also ends the sold-out state without another request for the index.
  phone.host.events.post("UPDATE_SCORE_DATA",
                         eventMessage(parseJson(R"({"goods_info":[{"id":1,"num":3,"count_down":60}]})")));
  phone.advance(1);
  EXPECT_THAT(phone.texts(), IsSupersetOf({"仅剩3个", "距离补货:00分59秒"})) << "a pushed countdown runs too";
  EXPECT_EQ(phone.http.count(Index), 1);
  tap("去使用");
  EXPECT_THAT(phone.opened, ElementsAre("[u|s|e]"));
}

TEST_F(MallTest, hasAClockThatCanBeRead) {
  answer(Index, "{}");
  open("scoreMallPage");
  EXPECT_FALSE(phone.host.system.lightStatusBar) << "on the light ground where the banners will be";
  answer(Index, R"({"banners":["a"]})");
  open("scoreMallPage");
  EXPECT_TRUE(phone.host.system.lightStatusBar);
}

// The server may send an absurd number of stars; at most ten are drawn, so the page neither
// overflows nor stalls.
TEST_F(MallTest, hasRoomForSoManyStars) {
  answer(Index, R"({"goods":[{"id":"1","name":"车","price":1,"star":2000000000}]})");
  openMall();
  const std::string page = phone.painting();
  std::size_t stars = 0;
  // Stepping one on from each match keeps find from returning the same one for ever.
  for (std::size_t at = 0; (at = page.find("star", at)) != page.npos; ++at) ++stars;
  EXPECT_EQ(stars, 10u);
}

TEST_F(MallTest, sellsForPoints) {
  answer(Index, R"({"points":100,"goods":[{"id":"2","type":1,"name":"晴空","price":120}]})");
  // The price of 120 is above the 100 points, yet the request goes out: the server decides, and
  // its refusal is shown as a toast.
  phone.http.on(Exchange, parseJson(R"({"errcode":1,"errmsg":"积分不足"})"));
  openMall();
  tap("120");
  tap("兑换");
  EXPECT_THAT(phone.toasts, Contains("积分不足"));
  EXPECT_TRUE(phone.shows("取消")) << "the card stays";
  answer(Exchange, R"({"msg":"兑换好了"})");
  tap("兑换");
  const Value sent = phone.http.last(Exchange).params;
  // The three texts are joined: goods 2 and type 1 make "21", which leaves num empty, as goods of
  // this type are sold without a count.
  EXPECT_EQ(sent["goods_id"].text() + sent["type"].text() + sent["num"].text(), "21");
  EXPECT_TRUE(phone.shows("兑换好了"));
  EXPECT_FALSE(phone.shows("取消"));
  // One request for the opening and one after the sale; the refusal before it caused none.
  EXPECT_EQ(phone.http.count(Index), 2);
  tap("120");
  phone.back();
  phone.advance(0.5);
  EXPECT_FALSE(phone.shows("取消")) << "the back key closes the card alone";
  EXPECT_TRUE(phone.shows("晴空"));
}

// Who pulls the list down and buys before it has come.
TEST_F(MallTest, believesNoOlderAnswer) {
  double points = 1280;
  // Reads points by reference, so an index asked for after the sale says 1280 − 200 = 1080.
  const auto mall = [&points](const auto&) {
    return Value::map(
        {{"ec", 0},
         {"data",
          Value::map(
              {{"points", points},
               {"goods", Value::list({Value::map({{"id", "2"}, {"type", 1}, {"name", "晴空"}, {"price", 200}})})}})}});
  };
  phone.http.on(Index, mall);
  phone.http.on(Exchange, [&points](const auto&) {
    points -= 200;
    return parseJson(R"({"ec":0,"data":{"msg":"兑换好了"}})");
  });
  openMall();
  // Only the request of the pull is to be slow. The delay is back at 0 before the purchase, so the
  // index asked for after the sale overtakes the older one, which must then change nothing.
  phone.http.delay = 4;
  phone.drag({187, 300}, {187, 600}, 0.3);
  phone.advance(0.5);
  EXPECT_EQ(phone.http.count(Index), 2);
  phone.http.delay = 0;
  tap("200");
  tap("兑换");
  EXPECT_TRUE(phone.shows("1080 积分"));
  phone.advance(5);
  EXPECT_TRUE(phone.shows("1080 积分"));
}

TEST_F(MallTest, tellsThoseWhoHaveLeft) {
  answer(Index, R"({"points":900,"goods":[{"id":"2","type":1,"name":"晴空","price":120}]})");
  for (const auto& [reply, told] : {std::pair{R"({"ec":0,"data":{"msg":"兑换好了"}})", "兑换好了"},
                                    {R"({"errcode":1,"errmsg":"积分不足"})", "积分不足"}}) {
    // Puts an empty page beneath the mall, so that there is still one to see the toast once the
    // mall has closed.
    phone.openEmpty();
    phone.http.delay = 0;
    openMall();
    phone.http.on(Exchange, parseJson(reply));
    phone.http.delay = 2;
    tap("120");
    tap("兑换");
    // Cleared after the request has gone out, so that ElementsAre below sees just what the late
    // reply says, and that it says it once.
    phone.toasts.clear();
    phone.back();
    phone.advance(0.5);
    phone.page().close();
    phone.advance(3);
    EXPECT_FALSE(phone.shows("晴空"));
    EXPECT_THAT(phone.toasts, ElementsAre(told));
  }
}

TEST_F(MallTest, givesGiftsToThoseWhoGive) {
  answer(Index, R"({"points":100,"goods":[{"id":"1","type":13,"name":"灯","price":10,"num":9,"balance":3}]})");
  openMall();
  // Types 1 and 2 each open a card with a way to a room; 5 stands for an answer that opens none.
  for (const auto& [type, title] : {std::pair{1, "礼物告罄"}, {2, "领取"}, {5, ""}}) {
    answer(Check, R"({"type":)" + std::to_string(type) + R"(,"goto_url":"[r|o|om]"})");
    tap("10");
    EXPECT_EQ(phone.shows("去房间送礼"), type != 5);
    EXPECT_TRUE(phone.shows(title));
    if (type != 5) tap("去房间送礼");
    phone.advance(1);
  }
  // Two addresses for three rounds: the round with type 5 opened nothing.
  EXPECT_THAT(phone.opened, ElementsAre("[r|o|om]", "[r|o|om]"));
  EXPECT_EQ(phone.http.last("v2/wolf/data/appLog").params["buttonid"], "jifengift001");
}

TEST_F(MallTest, letsChooseHowManyGifts) {
  answer(Index, R"({"points":100,"goods":[{"id":"1","type":13,"name":"灯","price":10,"num":9,"balance":3}]})");
  answer(Check, R"({"type":3})");
  openMall();
  tap("10");
  // The count starts at 1, so the first step down is refused. Of the three steps up, two lead to 3
  // and the last meets the balance of 3.
  tap("−");
  EXPECT_EQ(phone.toasts.back(), "最少兑换1个");
  for (int time = 0; time < 3; ++time) tap("+");
  EXPECT_EQ(phone.toasts.back(), "今日还可兑换3个");
  const Rect minus = phone.find("−")->frameInWindow();
  // A tap at this point, measured from the corner of the minus sign, must not lower the count: 3
  // is still sent below.
  phone.tap({minus.x + 4, minus.y + 18});
  phone.advance(0.5);
  // For a gift a msg that is not empty means a refusal: it becomes a toast and the card with the
  // remaining points stays open. The empty msg further down means success.
  answer(Exchange, R"({"msg":"今天不行"})");
  tap("兑换");
  EXPECT_EQ(phone.http.last(Exchange).params["num"].text(), "3");
  EXPECT_EQ(phone.toasts.back(), "今天不行");
  EXPECT_TRUE(phone.shows("剩余积分"));

  // The mall lies above a room: that one is left for the other.
  phone.host.wolf.set("kxwolf_can_send_self", "2");
  // Declared before life and so destroyed after it, because the handler writes to this string by
  // reference.
  std::string left;
  const Lifetime life;
  phone.host.events.on("close_wolfgame_room", life,
                       [&left](const Value& message) { left = payloadOf(message)["msg"].text(); });
  // 3 gifts at 10 points leave 70 of 100, and 9 in stock become 6. Index still answers with the
  // old numbers, so the page can have the new ones only from this reply.
  answer(Exchange, R"({"msg":"","my_points":70,"balance":0,"num":6,"goto_url":"[r|o|om]"})");
  tap("兑换");
  EXPECT_THAT(phone.texts(), IsSupersetOf({"兑换成功", "70 积分", "仅剩6个"}));
  EXPECT_FALSE(phone.shows("剩余积分"));
  tap("去房间送礼");
  EXPECT_EQ(left, "[r|o|om]");
  EXPECT_THAT(phone.opened, IsEmpty());
}

TEST_F(MallTest, closesNoCardOfOtherGoods) {
  answer(Index, R"({"points":900,"goods":[{"id":"1","type":13,"name":"灯","price":10,"num":9,"balance":3},
                                          {"id":"2","type":1,"name":"晴空","price":120}]})");
  answer(Check, R"({"type":3})");
  openMall();
  tap("10");
  phone.advance(0.5);
  // Keeps the reply back until the test gives it by hand, which leaves time to close the gift's
  // card and open that of the other goods.
  phone.http.hold(Exchange);
  tap("兑换");
  phone.tapPicture("close_gray");
  phone.advance(0.5);
  tap("120");
  phone.http.answer(Exchange, parseJson(R"({"ec":0,"data":{"msg":"","my_points":890,"balance":2,"num":8}})"));
  phone.advance(0.5);
  EXPECT_TRUE(phone.shows("兑换成功"));
  // This is the button of the second card. The success of the first purchase is told, but it may
  // close only its own card.
  EXPECT_TRUE(phone.shows("取消"));
}

// The server says so late whether one may have the gift.
TEST_F(MallTest, coversNoCardWithAnOlderWish) {
  answer(Index, R"({"points":900,"goods":[{"id":"1","type":13,"name":"灯","price":10,"num":9,"balance":3},
                                          {"id":"2","type":1,"name":"晴空","price":120}]})");
  answer(Check, R"({"type":3})");
  answer(Exchange, R"({"msg":"兑换好了"})");
  openMall();
  // The check for the gift is answered two seconds after the tap, when the card of the other goods
  // has been open for a second and a half.
  phone.http.delay = 2;
  tap("10");
  tap("120");
  phone.advance(2);
  EXPECT_FALSE(phone.shows("剩余积分"));
  tap("兑换");
  phone.advance(2);
  EXPECT_TRUE(phone.shows("兑换好了"));
  EXPECT_FALSE(phone.shows("取消")) << "the card has sold";
}

TEST_F(MallTest, offersTheGiftThatWasTappedLast) {
  answer(Index, R"({"points":900,"goods":[{"id":"1","type":13,"name":"灯","price":10,"num":9,"balance":3},
                                          {"id":"2","type":13,"name":"花","price":20,"num":9,"balance":2}]})");
  answer(Check, R"({"type":3})");
  openMall();
  // Both checks get the same reply, so only the balance, 3 or 2, tells which gift the card is for.
  phone.http.delay = 2;
  tap("10");
  tap("20");
  phone.advance(3);
  EXPECT_TRUE(phone.shows("今日还可兑换2个"));
}

TEST_F(MallTest, paysForTasks) {
  answer(Index, "{}");
  // One task for each state: 7 is finished but not drawn and can be claimed, 8 leads to its
  // address, 9 has only a toast to show, and 10 is finished and drawn. As the new_reward of 8 is
  // an empty list, its older reward of 50 is shown.
  answer(TaskList, R"({"tasks":[
      {"id":7,"name":"登录","nums":1,"limit":1,"finish_status":1,"draw_status":0,"new_reward":[{"type":1,"amount":20},{"type":2,"amount":3}]},
      {"id":8,"name":"送礼","nums":1,"limit":3,"goto_url":"[g|i|ft]","new_reward":[],"reward":{"type":1,"amount":50}},
      {"id":9,"name":"停留","toast":"再坐一会儿"},{"id":10,"name":"关注","finish_status":1,"draw_status":1}]})");
  open("scoreMallPage");
  tap("积分任务");
  EXPECT_EQ(phone.http.last("v2/wolf/data/appLog").params["buttonid"], "PointsMall_mission");
  EXPECT_THAT(phone.texts(), IsSupersetOf({"登录", "1/1", "20", "3", "1/3", "50", "进行中", "明日再来"}));
  tap("去玩");
  EXPECT_THAT(phone.opened, ElementsAre("[g|i|ft]"));
  tap("进行中");
  EXPECT_TRUE(phone.shows("再坐一会儿"));
  tap("领取");
  EXPECT_EQ(phone.http.last("v2/wolf/mall/taskDraw").params["task_id"].text(), "7");
  EXPECT_THAT(phone.texts(), IsSupersetOf({"20积分", "3爪子"}));
  // Being paid changes both the points and the tasks, so each is asked for a second time.
  EXPECT_EQ(phone.http.count(Index), 2);
  EXPECT_EQ(phone.http.count(TaskList), 2);

  phone.window().disappear();
  // Set while the page is hidden, so 3/3 can come only from a request made on its return.
  answer(TaskList, R"({"tasks":[{"id":8,"name":"送礼","nums":3,"limit":3,"finish_status":1,"draw_status":0}]})");
  phone.window().appear();
  phone.advance(0.5);
  EXPECT_TRUE(phone.shows("3/3") && phone.shows("领取")) << "where the task is done is another page";
}

TEST_F(MallTest, tellsOfAPaidTaskAlsoElsewhere) {
  answer(Index, "{}");
  // The third reward amounts to 0 and must be missing from the toast; the other two are joined by
  // a space.
  answer(TaskList, R"({"tasks":[{"id":7,"name":"登录","finish_status":1,"draw_status":0,
      "new_reward":[{"type":1,"amount":20},{"type":2,"amount":3},{"type":2,"amount":0}]}]})");
  phone.openEmpty();
  openMall();
  tap("积分任务");
  phone.http.delay = 2;
  tap("领取");
  phone.page().close();
  phone.advance(3);
  EXPECT_THAT(phone.toasts, ElementsAre("恭喜获得20积分 3爪子"));
}

TEST_F(MallTest, fillsAfterALostAnswer) {
  phone.http.fail(Index);
  phone.http.fail(TaskList);
  openMall();
  tap("积分任务");
  EXPECT_EQ(phone.http.count(TaskList), 1) << "asked for all the same";
  answer(Index, R"({"points":100,"goods":[{"id":"2","type":1,"name":"晴空","price":120}]})");
  answer(TaskList, R"({"tasks":[{"id":7,"name":"登录","nums":1,"limit":1,"finish_status":1,"draw_status":0}]})");
  // Nothing is tapped in these eight seconds: the page has to ask again by itself for both answers
  // that were lost.
  phone.advance(8);
  EXPECT_TRUE(phone.shows("100 积分") && phone.shows("登录"));
  tap("积分商城");
  EXPECT_TRUE(phone.shows("晴空"));
}

TEST_F(MallTest, previewsVehicles) {
  // Each call opens the mall anew with a single vehicle whose preview lies at the given address.
  const auto preview = [this](std::string_view address) {
    answer(Index, R"({"goods":[{"id":"1","type":4,"name":"跑车","preview_type":2,"preview_svga":")" +
                      std::string(address) + R"("}]})");
    openMall();
    phone.tapPicture("play");
    phone.advance(0.5);
  };
  preview("car.png");
  EXPECT_TRUE(phone.findPicture("car.png"));
  // Together with the half second in preview this makes four, one more than a picture stays.
  phone.advance(3.5);
  EXPECT_FALSE(phone.findPicture("car.png"));

  preview("car.svga");
  EXPECT_TRUE(phone.find<HostSvgaPlayer>());
  phone.back();
  phone.advance(0.5);
  EXPECT_FALSE(phone.find<HostSvgaPlayer>());
  EXPECT_TRUE(phone.shows("跑车")) << "the page stays";

  // A movie with no length stands for one that cannot be shown; its stage must close by itself
  // instead of staying black.
  phone.host.movies.lengths["missing.svga"] = 0;
  preview("missing.svga");
  phone.advance(0.5);
  EXPECT_FALSE(phone.find<HostSvgaPlayer>()) << "nothing to see";

  preview("https://films.example/car.mp4");
  ASSERT_TRUE(phone.find<HostVideoEffectPlayer>());
  EXPECT_EQ(phone.http.count("car.mp4"), 1);
  phone.advance(60);
  EXPECT_FALSE(phone.find<HostVideoEffectPlayer>()) << "it goes at its end";

  // Stays unset for the rest of the test, so this case has to come last.
  phone.host.makeVideoEffect = nullptr;
  preview("car.mp4");
  EXPECT_TRUE(phone.shows("缇缇版本过低，升级版本即可预览座驾"));
}

}  // namespace
}  // namespace kx::hall
