/*
 * Plays the attraction page, its publishing card and the wave and pair dialogs on a simulated
 * phone whose service answers as each test tells it to. Time passes only through phone.advance(),
 * so the waits in the tests have to fit the page's own: 0.2 s before a free wave, and a driftTime
 * of 3 s before a catch is shown. Most tests call open(), tap, advance, and then look at what is
 * on the screen, what was requested and which toasts came. The later ones open dialogs directly
 * through inPageViews(), without fishing for a wave first.
 */
#include "nimbus/core/InPageViews.h"
#include "nimbus/core/NimbusFixture.h"
#include "nimbus/pages.h"

namespace kx::nimbus {
namespace {

using testing::Contains;
using testing::HasSubstr;

// Receiving is the text on the screen while the light whirls; the tests use it to tell whether a
// receiving is still going on.
constexpr std::string_view Config = "v4/nimbus/drift/config", Salvage = "v4/nimbus/drift/salvage",
                           Reply = "v4/nimbus/drift/reply", Check = "v4/nimbus/feed/check",
                           Send = "v4/nimbus/feed/send", Receiving = "正在接收电波...";

class AttractionTest : public NimbusFixture {
 protected:
  // The 0.1 s are enough for the config to arrive but stay below the 0.2 s after which a free wave
  // is fetched, so no receiving has begun by itself when this returns.
  void open(std::string_view config = R"({"driftTime": 3, "publishDesc": "Say it", "publishDescId": 6})") {
    phone.http.on(Config, ok(parseJson(config)));
    phone.open("NimbusAttractionPage.vela");
    phone.advance(0.1);
  }
  // `more` is merged over the feed, so {"type": 1} turns the plain wave into a worry and leaves
  // the rest as it is.
  static Record wave(std::string_view more = "{}") {
    return Value::map({{"feed", parseJson(R"({"type": 0, "feedid": "f1", "userId": "9", "content": "a wave",
                                              "userVo": {"userId": "9", "name": "Ada"}})")
                                    .merge(parseJson(more))}});
  }
  // The 3.5 s go just past the driftTime of 3, so the page has looked for a catch once.
  void receive() {
    phone.tap("点击接收电波");
    phone.advance(3.5);
  }
  std::string lastClick() const { return phone.lastCall("statistics.click")["require_id"].text(); }
};

TEST_F(AttractionTest, asksUntilAWaveIsCaught) {
  open();
  // The first two answers bring no wave but the marks 1 and 2. As they name no requestSpaceTime,
  // the page asks again after 1 s each time, which makes requests at about 0, 1 and 2 s.
  int asked = 0;
  phone.http.on(Salvage, [&](const SimulatedHttp::Request&) {
    return ++asked < 3 ? ok(Value::map({{"requestTime", asked}})) : ok(wave());
  });
  phone.tap("点击接收电波");
  EXPECT_EQ(lastClick(), "13114");
  phone.advance(2.5);
  EXPECT_EQ(phone.http.count(Salvage), 3);
  EXPECT_EQ(phone.http.last(Salvage).params["pageNum"].num(), 3);
  // The third request carries the mark from the second answer.
  EXPECT_EQ(phone.http.last(Salvage).params["requestTime"].num(), 2);
  EXPECT_TRUE(phone.shows(Receiving));
  EXPECT_FALSE(phone.shows("a wave")) << "the light still whirls";
  // This makes 3.7 s since the tap, past the look at 3 s.
  phone.advance(1.2);
  for (const std::string_view text : {"a wave", "Ada", "收到电波"}) EXPECT_TRUE(phone.shows(text)) << text;
  EXPECT_FALSE(phone.shows(Receiving));
  phone.tap("扔回");
  phone.advance(0.5);
  EXPECT_FALSE(phone.shows("a wave"));
  EXPECT_EQ(phone.http.count(Reply), 0);
  phone.tap("点击接收电波");
  // A new receiving counts its pages from 1 again but still sends the last mark.
  EXPECT_EQ(phone.http.last(Salvage).params["pageNum"].num(), 1);
  EXPECT_EQ(phone.http.last(Salvage).params["requestTime"].num(), 2);
}

TEST_F(AttractionTest, fillsAnUnfoldedPhone) {
  open();
  phone.unfold({800, 1000});
  phone.turn();
  for (const std::string_view part : {"nimbus_attraction_top", "nimbus_attraction_bottom"})
    EXPECT_EQ(phone.findPicture(part)->size().width, 800) << part;
  EXPECT_EQ(phone.find("点击接收电波")->frameInWindow().y, 506) << "below the light";
}

TEST_F(AttractionTest, saysWhyNothingWasCaught) {
  open();
  // In turn: a wait of 0, data that is no map, the refusal that opens the alert about missing
  // meteors, and a refusal with words of its own.
  for (const auto& [answer, shown] : {std::pair{ok(Value::map({{"requestSpaceTime", 0}})), "未接收到电波"},
                                      {parseJson(R"({"ec": 0, "data": 1})"), "未接收到电波"},
                                      {refusal(702), "你的流星不足"},
                                      {refusal(5, "busy"), "busy"}}) {
    phone.http.on(Salvage, answer);
    phone.toasts.clear();
    receive();
    // The alert is a view and the other answers are toasts, so either place will do.
    EXPECT_TRUE(phone.shows(shown) || (!phone.toasts.empty() && phone.toasts.back() == shown)) << shown;
    EXPECT_FALSE(phone.shows(Receiving));
    // The alert would otherwise still cover the page in the next round.
    if (phone.shows("暂不")) phone.tap("暂不");
    phone.advance(0.5);
  }
  phone.http.fail(Salvage);
  phone.toasts.clear();
  receive();
  // ElementsAre also makes sure that a lost connection is told once and not twice.
  EXPECT_THAT(phone.toasts, testing::ElementsAre("网络异常，重新接收前请先查看流星"));
}

TEST_F(AttractionTest, opensWorriesElsewhereAndNothingElse) {
  open();
  // Type 2 is taken from the store though nothing opens. Otherwise the second receive() would find
  // it there and never ask for the worry.
  phone.http.on(Salvage, ok(wave(R"({"type": 2})")));
  receive();
  EXPECT_FALSE(phone.shows("a wave"));
  phone.http.on(Salvage, ok(wave(R"({"type": 1})")));
  receive();
  EXPECT_TRUE(phone.shows("收到烦恼电波"));
}

TEST_F(AttractionTest, tellsNewPrices) {
  // The price is 20 throughout; it is the starCost that decides. The first 10 is news, the second
  // is not, and 12 is news again.
  for (const auto& [cost, shown] : {std::pair{10, true}, {10, false}, {12, true}}) {
    open(R"({"driftPrice": 20, "starCost": )" + std::to_string(cost) + "}");
    EXPECT_EQ(phone.shows("接收到电波后消耗"), shown);
    EXPECT_EQ(phone.find("20") != nullptr, shown);
    phone.advance(5);
    EXPECT_FALSE(phone.shows("接收到电波后消耗"));
  }
}

TEST_F(AttractionTest, mayBeFreeOrOutOfOrder) {
  open(R"({"freeSalvage": 1})");
  // Together with the 0.1 s in open() this passes the 0.2 s before a free wave.
  phone.advance(0.2);
  EXPECT_TRUE(phone.shows("免费接收电波中..."));
  // A free wave starts without a tap, so no click may be recorded.
  EXPECT_EQ(phone.count("statistics.click"), 0);
  phone.http.fail(Config);
  phone.open("NimbusAttractionPage.vela");
  phone.advance(0.5);
  // The free wave above has already asked once, which would spoil the count of 0 below.
  phone.http.requests.clear();
  phone.tap("点击接收电波");
  // Without a config, receiving is not possible yet, whereas publishing works with the card's own
  // placeholder.
  EXPECT_EQ(phone.http.count(Salvage), 0);
  phone.tap("发布电波");
  phone.advance(0.5);
  EXPECT_TRUE(phone.shows("有什么想对云穹说..."));
}

TEST_F(AttractionTest, isReadyWhenTheLineIsBack) {
  phone.http.fail(Config);
  phone.open("NimbusAttractionPage.vela");
  phone.advance(0.5);
  phone.tap("发布电波");
  phone.http.on(Config, ok(parseJson(R"({"freeSalvage": 1, "publishDesc": "Say it"})")));
  // Long enough for the page to have asked for the config again after the first failure.
  phone.advance(6);
  EXPECT_TRUE(phone.shows("Say it"));
  EXPECT_EQ(phone.http.count(Salvage), 0) << "he is writing";
  phone.page().window().dropFocus();
  phone.back();
  phone.advance(1);
  phone.tap("点击接收电波");
  // The free wave did not start while the card was open; the tap now brings the one request.
  EXPECT_EQ(phone.http.count(Salvage), 1);
}

TEST_F(AttractionTest, aFreeWaveCoversNobodysOwn) {
  // Holding the answer lets the card open first, so the free wave comes due while the user is
  // writing.
  phone.http.hold(Config);
  phone.open("NimbusAttractionPage.vela");
  phone.advance(0.5);
  phone.tap("发布电波");
  phone.advance(1);
  phone.http.answer(Config, ok(parseJson(R"({"freeSalvage": 1})")));
  phone.advance(1);
  EXPECT_EQ(phone.http.count(Salvage), 0);
}

// A wave is paid for when it is caught.
TEST_F(AttractionTest, keepsItForWhoeverHasLeft) {
  // A page underneath, so that phone.back() has somewhere to go.
  phone.open("NimbusFeedMsgPage.vela");
  phone.http.on(Salvage, ok(wave()));
  // With 0 the answer is there before he leaves after 1 s; with 2 it comes 1 s after he has left,
  // when only the host is still waiting for it.
  for (const double delay : {0., 2.}) {  // he has gone before it came, or while the light still whirled
    SCOPED_TRACE(delay);
    phone.http.delay = 0;
    open();
    phone.http.requests.clear();
    phone.http.delay = delay;
    phone.tap("点击接收电波");
    phone.advance(1);
    phone.back();
    phone.advance(5);
    EXPECT_FALSE(phone.shows("a wave"));
    phone.http.delay = 0;
    open();
    // Nothing is tapped here: the kept wave starts the light after 0.2 s and is shown 3 s later.
    phone.advance(4);
    EXPECT_TRUE(phone.shows("a wave"));
    // The one request is that of the first visit; showing a kept wave asks for nothing.
    EXPECT_EQ(phone.http.count(Salvage), 1);
    phone.tap("扔回");
    phone.advance(0.5);
    phone.back();
    open();
    phone.advance(4);
    EXPECT_FALSE(phone.shows("a wave")) << "he has had it";
    phone.back();
  }
}

TEST_F(AttractionTest, paysOnceForAWaveThatIsUnderWay) {
  phone.open("NimbusFeedMsgPage.vela");
  phone.http.on(Salvage, ok(wave()));
  // The first visit ends 0.5 s after the tap, with the answer still 1.5 s away. The second finds
  // nothing kept and asks as well, yet only one request may go out.
  for (int visit = 0; visit < 2; ++visit) {
    phone.http.delay = 0;
    open();
    phone.http.delay = 2;
    phone.tap("点击接收电波");
    phone.advance(0.5);
    if (visit == 0) phone.back();
  }
  phone.advance(5);
  EXPECT_TRUE(phone.shows("a wave"));
  EXPECT_EQ(phone.http.count(Salvage), 1);
  phone.tap("扔回");
  phone.advance(0.5);
  phone.back();
  open();
  phone.advance(4);
  EXPECT_FALSE(phone.shows("a wave")) << "he has had it";
}

TEST_F(AttractionTest, answersInPrivate) {
  open();
  // With driftComment set, an answer goes out in two steps: the comment is added, then the reply
  // is sent.
  phone.http.on(Salvage, ok(wave().set("driftComment", true)));
  phone.http.on("v4/nimbus/comment/add", ok(Value::map()));
  receive();
  phone.advance(0.5);
  phone.type("hello");
  phone.advance(0.3);
  const double below = phone.find("a wave")->frameInWindow().bottom() + 30;
  ASSERT_TRUE(phone.window().typing());
  phone.tap(Point{180, below});
  phone.advance(0.5);
  EXPECT_FALSE(phone.window().typing()) << "a tap below a short text hides the keyboard";
  // The comment gets through and the reply does not, so the second tap on the button has to send
  // the reply alone.
  phone.http.on(Reply, refusal(3, "not now"));
  phone.tap("发送");
  phone.advance(0.5);
  EXPECT_THAT(phone.toasts, Contains("not now"));
  EXPECT_EQ(phone.http.last("v4/nimbus/comment/add").params["source"].text(), "drift");
  EXPECT_EQ(phone.http.last(Reply).params["source"].text(), "gravitation");
  EXPECT_TRUE(phone.shows("hello"));
  phone.http.on(Reply, ok(Value::map()));
  phone.tap("发送");
  phone.advance(0.5);
  EXPECT_FALSE(phone.shows("hello"));
  EXPECT_EQ(phone.http.count("v4/nimbus/comment/add"), 1) << "the first try has published it";
  // That notice belongs to the wave of the day, which showsTheWaveOfTheDay covers.
  EXPECT_EQ(countPosted("NIMBUS_REMOVE_GRAVITY_ALTERVIEW"), 0);
}

TEST_F(AttractionTest, showsTheWaveOfTheDay) {
  open();
  const NimbusSettings settings{.views = inPageViews()};
  NimbusContext nimbus(phone.page(), settings);
  phone.advance(1);
  nimbus.views().driftDialog(nimbus, wave(), PageFrom::FullFeedList);
  phone.advance(0.05);
  EXPECT_FALSE(phone.shows("扔回")) << "it comes up from below";
  phone.advance(0.25);
  EXPECT_TRUE(phone.shows("收到1条专属电波"));
  // These taps land about 0.3 and 0.5 s after the dialog was asked for, too early to close it. The
  // same tap closes it once it has been up for a second.
  for (const double wait : {0., 0.2}) {
    phone.advance(wait);
    phone.tap(Point{180, 60});
  }
  phone.advance(0.5);
  EXPECT_TRUE(phone.shows("a wave")) << "that was meant for the feed";
  phone.tap(Point{180, 60});
  phone.advance(0.5);
  EXPECT_EQ(lastClick(), "16068");
  EXPECT_EQ(countPosted("NIMBUS_REMOVE_GRAVITY_ALTERVIEW"), 1);
  EXPECT_FALSE(phone.shows("a wave"));
}

// The dialog is laid out for 800 by 1000 with the keyboard up and then has to fit 375 by 667. The
// button for throwing back must not slide under the status bar.
TEST_F(AttractionTest, keepsTheWayOutOfAWaveWhenThePhoneIsFolded) {
  phone.unfold({800, 1000});
  open();
  const NimbusSettings settings{.views = inPageViews()};
  NimbusContext nimbus(phone.page(), settings);
  nimbus.views().driftDialog(nimbus, wave(), PageFrom::Default);
  phone.advance(1);
  ASSERT_TRUE(phone.window().typing());
  phone.unfold({375, 667});
  phone.advance(0.5);
  EXPECT_GE(phone.find("扔回")->frameInWindow().y, phone.host.system.statusBarHeight);
}

// Its feed lies above the app's own tabs.
class SmallIphone : public NimbusFixture {
 protected:
  SmallIphone() : NimbusFixture(Os::iOS) {
    phone.host.system.screen = {375, 667};
    phone.host.system.statusBarHeight = 20;
  }
};

TEST_F(SmallIphone, canThrowAWaveBackWhileOneWrites) {
  const NimbusSettings settings{.views = inPageViews()};
  // The app's tabs take 58 of the 667, which leaves the page 609.
  NimbusContext nimbus(phone.openEmpty({375, 667 - 58}), settings);
  nimbus.views().driftDialog(nimbus, parseJson(R"({"feed": {"feedid": "f1"}})"), PageFrom::MainTabList);
  phone.advance(1);
  ASSERT_TRUE(phone.window().typing());
  EXPECT_GE(phone.find("扔回")->frameInWindow().y, 20);
}

TEST_F(AttractionTest, throwsWaves) {
  open();
  phone.http.on(Send, ok(Value::map()));
  phone.http.on(Check, refusal(1, "rude"));
  phone.tap("发布电波");
  phone.advance(1);
  EXPECT_GE(std::ranges::count(phone.texts(), "Say it"), 1);
  phone.type("   ");
  phone.tap("发送");
  // Blank text must not even reach the check.
  EXPECT_EQ(phone.http.count(Check), 0);
  phone.type("say \"hi\"  ");
  phone.tap("发送");
  phone.advance(0.5);
  EXPECT_THAT(phone.toasts, Contains("rude"));
  EXPECT_EQ(phone.http.count(Send), 0);
  phone.http.on(Check, ok(Value::map()));
  // The refusal has left the card open with its text, so a second tap is enough.
  phone.tap("发送");
  phone.advance(1);
  const Value sent = phone.http.last(Send).params;
  EXPECT_EQ(phone.http.last(Check).params["content"].text(), "say \"hi\"");
  // The quotes have to survive being packed into JSON and read back, and the trailing spaces are
  // gone.
  EXPECT_EQ(parseJson(sent["content"].text())[0]["text"].text(), "say \"hi\"");
  EXPECT_EQ(sent["driftDescId"].num(), 6);
  EXPECT_THAT(phone.toasts, Contains("发送成功"));
  // The card names the user, here with the word it uses when there is no nickname, so its absence
  // shows that the card has closed.
  EXPECT_FALSE(phone.shows("我"));
}

TEST_F(AttractionTest, sendsAWaveWhoseCardHasBeenClosed) {
  open();
  phone.http.on(Send, ok(Value::map()));
  // The check stays unanswered while the first card is closed and a second one sends the same
  // words.
  phone.http.hold(Check);
  phone.tap("发布电波");
  phone.advance(1);
  phone.type("hi");
  phone.tap("发送");
  phone.advance(0.5);
  // One tap is enough to close the card, as sending has already hidden the keyboard.
  phone.tap(Point{180, 60});
  phone.advance(0.5);
  EXPECT_FALSE(phone.shows("发送"));
  phone.tap("发布电波");
  phone.advance(1);
  phone.type("hi");
  phone.tap("发送");
  phone.advance(0.5);
  // Looked up beforehand, because the card is already closing when the tap comes.
  const Point button = phone.find("发送")->frameInWindow().center();  // without the keyboard
  phone.http.answer(Check, ok(Value::map()));
  phone.advance(0.03);
  // 0.03 s after the answer the card is still shrinking; it is disabled by then, so the tap must
  // not send a third time.
  phone.tap(button);
  phone.advance(0.5);
  // One check and one publishing call serve both cards.
  EXPECT_EQ(phone.http.count(Check) + phone.http.count(Send), 2) << "the same words";
  EXPECT_EQ(std::ranges::count(phone.toasts, "发送成功"), 1);
  EXPECT_FALSE(phone.shows("我")) << "the card that was opened again hears of it, too";
}

TEST_F(AttractionTest, introducesPairs) {
  open();
  const NimbusSettings settings{.views = inPageViews()};
  NimbusContext nimbus(phone.page(), settings);
  int closed = 0, accepted = 0;
  const auto show = [&](std::string_view data, bool small) {
    return nimbus.views().pairDialog(nimbus, {parseJson(data), small, [&] { ++closed; }, [&] { ++accepted; }});
  };
  const auto dismiss = show(R"({"remoteUsername": "Ada", "subTitle": "close", "tag": "both sing"})", false);
  // The card lands after 0.3 s and reveals name and tag 2 s later, so at 1 s the title and the
  // subtitle still stand.
  phone.advance(1);
  EXPECT_TRUE(phone.shows("漂浮中偶遇了另一颗星星"));
  EXPECT_FALSE(phone.shows("both sing"));
  phone.advance(3);
  EXPECT_TRUE(phone.shows("Ada"));
  EXPECT_TRUE(phone.shows("both sing"));
  phone.tap("去聊会儿");
  EXPECT_EQ(accepted, 1);
  EXPECT_TRUE(phone.shows("Ada")) << "until whoever asked dismisses it";
  dismiss();
  phone.advance(0.5);
  EXPECT_FALSE(phone.shows("Ada"));

  show(R"({"subTitle": "close", "tag": "both sing"})", true);
  phone.advance(1);
  EXPECT_TRUE(phone.shows("both sing"));
  // The banner lands at 0.3 s, stays for 7 s and fades for 0.3, so it is gone by 7.6 s; this makes
  // 8.
  phone.advance(7);
  EXPECT_FALSE(phone.shows("both sing"));
  // An empty map is still a map, so the banner opens with its default words.
  show("{}", true);
  phone.advance(1);
  // Neither the caller's dismissing nor the banner's running out counts as closing; only the tap
  // on the picture does.
  EXPECT_EQ(closed, 0);
  phone.tapPicture("close");
  EXPECT_EQ(closed, 1);
}

}  // namespace
}  // namespace kx::nimbus
