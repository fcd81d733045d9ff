/*
 * Drives the billiards mode from outside, by push events, messages from its web page, prepared
 * HTTP answers and taps, and checks what the phone shows, what it asked of the host and which
 * events were posted. Tests that need the game call play() first, which ends the running mode and
 * begins a new one. The helpers let the phone run on after each step, so results depend on the
 * order of steps and on the time that passes between them. The last test checks the menu's place
 * by itself, without a room.
 */
#include "game_room/core/defs/GameMode.h"
#include "game_room/core/media/KXWolfRoomSoundManager.h"
#include "game_room/modes/ModeFixture.h"
#include "game_room/modes/hosted_games/billiards/RankScoreListView.h"
#include "game_room/modes/hosted_games/billiards/menuPlace.h"
#include "platform/services/HostEventChannel.h"
#include "platform/services/HostFiles.h"
#include "platform/services/HostWebView.h"
#include "platform/services/TextStore.h"

namespace kx::room {
namespace {

using testing::AllOf;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

// The own user is "7".
class BilliardsMode : public ModeFixture {
 protected:
  BilliardsMode() : ModeFixture(GameType::Billiard) {
    // Keeps the content's height at each request to lay the game area out again, so a test can
    // check both how often that happened and with what result.
    services.refreshGameArea = [this] { heights.push_back(mode->getContentView().size().height); };
    phone.host.events.onPost = [this](std::string_view name, const Value&) { posted.emplace_back(name); };
  }
  // The hook writes to posted, which is destroyed before the base fixture. Left in place, it would
  // write to a dead vector if anything were posted while the base is torn down.
  ~BilliardsMode() override { phone.host.events.onPost = nullptr; }
  // Wraps data, which must be JSON text itself, in the answer of a service that succeeded. The
  // tests of refusals use an ec of 5 instead.
  static Value ok(std::string_view data) { return parseJson(R"({"ec": 0, "data": )" + std::string(data) + "}"); }
  // The room shows the page itself, or the centre does.
  void play(bool byCentre = false) {
    // The flag and the answer must both be there before the new mode begins, since it asks for
    // configInfo on its way in.
    merge(byCentre ? R"({"isSudLoadByGameCenter": 1})" : R"({"isSudLoadByGameCenter": 0})");
    phone.http.on("vas/game/common/configInfo", ok(R"({"url": "https://g/v-/1.x/i.html?_bid=9", "inGame": 1})"));
    // What the old mode asks and posts while it ends is thrown away, so that later counts hold
    // only what the new one does.
    end();
    phone.http.requests.clear();
    posted.clear();
    begin(GameType::Billiard, makerOf(GameType::Billiard));
    phone.turn();
  }
  // The half second gives a card that the event opens time to come up. Tests that need it half
  // open call receivePushEventIMData themselves.
  void push(int event, std::string_view fields) {
    mode->receivePushEventIMData(event, parseJson(fields));
    phone.advance(0.5);
  }
  // The text in more goes into the JSON as it stands, right after the position, so it must begin
  // with a comma. Sitting down again on the same seat is how tests change a user's fields.
  void sit(int id, int position, const std::string& more = "") {
    const std::string name = std::to_string(id);
    mode->refreshUserSeatStatus(name, true, 1001, position,
                                parseJson(R"({"kanuid": ")" + name + R"(", "avatar": "p", "position": )" +
                                          std::to_string(position) + more + "}"));
    phone.turn();
  }
  // Speaks as the web page, so there must be one: after play(true) the centre has the game, no web
  // view is found and this would follow a null pointer.
  void says(std::string_view method, std::string_view json) {
    phone.find<HostWebView>()->onBridge.fire(std::string(method), std::string(json));
    phone.advance(0.5);
  }
  void tapText(std::string_view text) {
    phone.tap(text);
    phone.advance(1);  // one card goes, the next pops up
  }

  // In the order in which they came. play() empties posted but leaves heights alone.
  std::vector<double> heights;
  std::vector<std::string> posted;
};

// ---- Seats

TEST_F(BilliardsMode, showsWhoMayBegin) {
  sit(3, 1);
  sit(4, 2, R"(, "isTempHost": 2)");
  EXPECT_EQ(count("seat_captain"), 1);
  EXPECT_EQ(count("已准备"), 1) << "he needn't say so";
  // The host is named by seat here, not by user: users 3 and 4 sit on seats 1 and 2. The captain's
  // sign moves from seat 2 to seat 1, and user 4 loses the 已准备 that he had only as captain.
  push(11001, R"({"tempHostId": "1"})");
  push(11000, R"({"seat": "1", "readyStatus": 2})");
  EXPECT_EQ(count("seat_captain"), 1);
  EXPECT_EQ(count("已准备"), 0);
  EXPECT_EQ(count("游戏中"), 1);
  // Nobody sits on seat 8, so the sign goes altogether. The id comes as a number this time and as
  // text above; both must be understood.
  push(11001, R"({"tempHostId": 8})");
  EXPECT_EQ(count("seat_captain"), 0);
}

TEST_F(BilliardsMode, offersToLeaveOnlyThoseWhoDontPlay) {
  sit(7, 1);
  play();
  // Each row names the user whose picture is tapped, the own ready status, and whether the card
  // offers to leave. One who is merely ready (1) may still go; one who plays (2) may not.
  for (const auto& [user, ready, mayLeave] : {std::tuple{"7", 1, true}, {"7", 2, false}, {"9", 0, true}}) {
    sit(7, 1, R"(, "readyStatus": )" + std::to_string(ready));
    says("clickPlayerIcon", R"({"kanuid": ")" + std::string(user) + "\"}");
    EXPECT_THAT(take(), ElementsAre(AllOf(HasSubstr(std::string("card ") + user), HasSubstr("2002"),
                                          HasSubstr(mayLeave ? "leaves" : "stays"))));
  }
  EXPECT_THAT(posted, testing::Contains("openWolfUserProfile"));
}

// ---- The game

TEST_F(BilliardsMode, showsThePageItself) {
  play();
  EXPECT_EQ(toJson(phone.http.last("vas/game/common/configInfo").params),
            R"({"bizType":"WOLF","cid":"31000000000100","gameId":1000001})");
  // The service's address already has a query, so the room's own parameters must follow with an
  // ampersand and not with a second question mark.
  EXPECT_THAT(phone.lastCall("web.load")["url"].text(),
              HasSubstr("&biz=WOLF&kanuid=7&cid=31000000000100&roomid=100&paddingTopRatio=0."));
  EXPECT_THAT(phone.lastCall("logger.info")["line"].text(), HasSubstr(R"("gameUrl":"https://g/v-/1.x/i.html?_bid=9&)"));
  EXPECT_THAT(heights, ElementsAre(555)) << "a game runs already";
  // Status 2 lays the area out again at the same 555, and status 0 makes it 45 lower, hence 510 at
  // the end.
  store.setTaiQiuStatus(2);
  store.setTaiQiuStatus(0);
  EXPECT_THAT(heights, ElementsAre(555, 555, 510));

  // The view is compared by its address: coming back to the page must reuse it and not build
  // another.
  const HostWebView* view = phone.find<HostWebView>();
  mode->chatCellClickJoinGame();
  says("reloadPage", "{}");
  EXPECT_EQ(phone.find<HostWebView>(), view);
  // One load is from play(), so joining from the chat and reloading have together caused just one
  // more.
  EXPECT_EQ(phone.count("web.load"), 2);
  EXPECT_EQ(phone.http.last("vas/game/common/configInfo").params["index"], "-1");
  says("showQPVersion", R"({"version": 4})");
  EXPECT_EQ(phone.host.preferences.get("wolf_room_game_qp_version", ""), "4");
  mode->gameToJoinChannelSuccess();
  end();
  EXPECT_THAT(posted, ElementsAre("wolf_room_join_channel", "wolf_room_game_destroy"));
  begin(GameType::Billiard, makerOf(GameType::Billiard));
}

// A round may end, or begin, while the room's first answer about the game is on its way.
TEST_F(BilliardsMode, knowsFromTheRoomWhetherAGameRuns) {
  for (const int told : {0, 1}) {
    play();
    end();
    // Holding the answer back leaves time for the room to speak first.
    phone.http.hold("vas/game/common/configInfo");
    begin(GameType::Billiard, makerOf(GameType::Billiard));
    store.setTaiQiuStatus(told);
    // The answer contradicts the room: told 0 meets inGame 1, and told 1 meets inGame 0. It was
    // asked for before the room's news came, so the news must stand.
    phone.http.answer("vas/game/common/configInfo",
                      ok(R"({"url": "https://g/i.html", "inGame": )" + std::to_string(1 - told) + "}"));
    phone.turn();
    EXPECT_EQ(store.getTaiQiuStatus(), told);
    // After a reload the answer counts again. The round with told 0 proves it, as the status must
    // go from 0 to 1; with told 1 it is 1 already.
    says("reloadPage", "{}");
    phone.http.answer("vas/game/common/configInfo", ok(R"({"url": "https://g/i.html", "inGame": 1})"));
    phone.turn();
    EXPECT_EQ(store.getTaiQiuStatus(), 1) << "the page that comes again says it anew";
  }
}

TEST_F(BilliardsMode, tellsThePageOnceThatPeopleLeave) {
  for (const Os os : {Os::Android, Os::iOS}) {
    // Set before play(), so that the mode begins on the system under test.
    phone.host.system.os = os;
    play();
    posted.clear();
    for (const bool back : {false, true}) {
      // Leaving and coming back are each reported twice, by the app and by the window. The page
      // must hear of each just once, on both systems.
      phone.find<HostWebView>()->onAppChange.fire(back);
      if (back) {
        phone.window().appear();
      } else {
        phone.window().disappear();
      }
    }
    EXPECT_THAT(posted, ElementsAre("wolf_game_disappear", "wolf_game_appear"));
  }
}

TEST_F(BilliardsMode, tellsOldPhonesWhenThereIsAPage) {
  phone.host.system.os = Os::iOS;
  phone.host.system.appVersion = 6721;
  // Takes the messages away as it reads them, so that each check sees only those that came since
  // the last one.
  const auto words = [this] { return std::exchange(phone.toasts, {}); };
  play();
  EXPECT_THAT(words(), ElementsAre(HasSubstr("当前版本过低")));
  // The hint has been given for this mode already; loading the page again must not repeat it.
  says("reloadPage", "{}");
  EXPECT_THAT(words(), IsEmpty());
  phone.http.on("vas/game/common/configInfo", parseJson(R"({"ec": 5, "em": "closed"})"));
  // A new mode might give the hint again, but the refusal leaves it without a page, and then there
  // is nothing to warn about.
  end();
  begin(GameType::Billiard, makerOf(GameType::Billiard));
  phone.advance(1);
  EXPECT_THAT(words(), testing::Not(testing::Contains(HasSubstr("当前版本过低"))));
}

TEST_F(BilliardsMode, renewsThePackageThatTheServiceNames) {
  const std::string folder = "file://qp/MultiOffline/9";
  phone.host.files.create(folder + "/page.html", phone.host.life());
  play();
  // The address carries _bid=9 in both rounds, yet the stored folder stays in the first. Only a
  // bid field in the answer itself makes the mode drop the package.
  for (const auto& [package, stays] : {std::pair{"", true}, {R"(, "bid": 9)", false}}) {
    phone.http.on("vas/game/common/configInfo",
                  ok(R"({"url": "https://g/i.html?_bid=9", "qpLowVersion": 3)" + std::string(package) + "}"));
    says("reloadPage", "{}");
    EXPECT_EQ(phone.host.files.exists(folder), stays) << package;
  }
}

TEST_F(BilliardsMode, letsTheCentreLoadIt) {
  play(true);
  EXPECT_EQ(phone.lastCall("gameCenter.loadGame")["id"], "1000001");
  // With the centre in charge the room makes no web view of its own, and joining from the chat
  // goes to the centre too.
  EXPECT_FALSE(phone.find<HostWebView>());
  mode->chatCellClickJoinGame();
  EXPECT_EQ(phone.count("gameCenter.joinGame"), 1);
  end();
  EXPECT_THAT(posted, ElementsAre("wolf_room_game_destroy"));
}

TEST_F(BilliardsMode, tellsWhenThePageCantBeHad) {
  play();
  phone.http.on("vas/game/common/configInfo", parseJson(R"({"ec": 5, "em": "closed"})"));
  says("reloadPage", "{}");
  EXPECT_TRUE(phone.shows("closed"));
  // Long enough for a repeated request to show. The two that are counted are from play() and from
  // the reload; a refusal by the service is final until somebody asks.
  phone.advance(20);
  EXPECT_EQ(phone.http.count("vas/game/common/configInfo"), 2) << "nobody asks again by himself";
  // Without em the service gives no reason, so a general text has to stand in for it, in the log
  // as well.
  phone.http.on("vas/game/common/configInfo", parseJson(R"({"ec": 5})"));
  says("reloadPage", "{}");
  EXPECT_THAT(phone.lastCall("logger.error")["line"].text(), HasSubstr("网络请求失败，请稍后重试"))
      << "the log holds what people read";

  // Lets the last message go, because the failure below shows the same words and could otherwise
  // not be told from it.
  phone.advance(3);
  // A line that fails is treated unlike a refusal: the mode asks again by itself, and once an
  // answer is to be had the page loads without anybody's doing.
  phone.http.fail("vas/game/common/configInfo");
  end();
  begin(GameType::Billiard, makerOf(GameType::Billiard));
  phone.advance(0.5);
  EXPECT_TRUE(phone.shows("网络请求失败，请稍后重试"));
  phone.calls.clear();
  phone.http.on("vas/game/common/configInfo", ok(R"({"url": "https://g/i.html"})"));
  phone.advance(5);
  EXPECT_EQ(phone.count("web.load"), 1) << "the line is back";
}

// ---- Results

constexpr std::string_view Won = R"({"data": {"status": 1,
    "leftUser": {"kanuId": "7", "name": "Me", "scoreTag": "+25", "winner": 1,
                 "rankChangeSvga": {"svga": "medal", "desc": "silver"}},
    "rightUser": {"kanuId": 3, "name": "Ann", "escape": 1, "scoreTag": "ran", "rankChangeSvga": {"desc": "bronze"}}}})";

TEST_F(BilliardsMode, showsTheOwnLevelBeforeTheResult) {
  // The own user's id comes as text here and as a number further down, and has to be recognised
  // both ways. Ann's bronze is not shown to him.
  push(4001, Won);
  EXPECT_TRUE(phone.shows("silver"));
  EXPECT_FALSE(phone.shows("再来一局"));
  tapText("点击任意位置关闭");
  EXPECT_TRUE(phone.shows("Ann"));
  EXPECT_TRUE(phone.shows("ran"));
  // The second tap lands while the card is still closing. Only the first may ask for another game,
  // so a single event is posted.
  phone.tap("再来一局");
  phone.advance(0.2);
  phone.tap("再来一局");
  phone.advance(1);
  EXPECT_FALSE(phone.shows("Ann"));
  EXPECT_THAT(posted, ElementsAre("again_start_game"));

  // Goes round push(), whose half second would let the card finish opening. After 0.3 seconds it
  // is on its way still, and the tap at the button's place must do nothing.
  mode->receivePushEventIMData(4001, parseJson(R"({"data": {"leftUser": {"kanuId": 7, "name": "Ann"}}})"));
  phone.advance(0.3);
  phone.tap(phone.find("再来一局")->frameInWindow().center());
  phone.advance(1);
  EXPECT_TRUE(phone.shows("Ann")) << "a card that still pops up hears nothing";
  EXPECT_EQ(posted.size(), 1U);
  phone.tap("再来一局");
  phone.advance(1);
  EXPECT_FALSE(phone.shows("Ann"));
  EXPECT_EQ(posted.size(), 2U);
}

TEST_F(BilliardsMode, showsOnlyTheLatestResult) {
  push(4001, Won);
  // Arrives while the first result still waits behind its level card. Both must give way, and user
  // 3's gold must not come up before the new result.
  push(4001,
       R"({"data": {"status": 2, "leftUser": {"kanuId": 3, "name": "Ann", "rankChangeSvga": {"desc": "gold"}}}})");
  EXPECT_FALSE(phone.shows("silver"));
  EXPECT_FALSE(phone.shows("gold")) << "others' levels are their own affair";
  EXPECT_TRUE(phone.shows("Ann"));
  EXPECT_FALSE(phone.shows("再来一局")) << "for those who have only watched";
  phone.back();
  phone.advance(0.5);
  EXPECT_FALSE(phone.shows("Ann")) << "and nothing of the first follows";
}

TEST_F(BilliardsMode, tellsWhatASeasonHasBrought) {
  push(4002, R"({"data": {"first": {"title": "old", "rewardIcon": ["rose"]},
                          "second": {"title": "new", "rewardIcon": ["rose", "medal"]}}})");
  EXPECT_TRUE(phone.shows("old"));
  // The first card has a rose among its rewards too, but rewards are shown on the second card
  // only.
  EXPECT_EQ(count("rose"), 0);
  tapText("点击任意位置关闭");
  EXPECT_TRUE(phone.shows("new"));
  EXPECT_EQ(count("rose"), 1);
  tapText("点击任意位置关闭");
  EXPECT_FALSE(phone.shows("new"));
}

// ---- Pages

TEST_F(BilliardsMode, ranksThoseWhoWin) {
  phone.http.on("v3/wolf/game/taiqiu/dayRank",
                ok(R"({"remain": 0, "botInfo": {"rank": "未上榜", "name": "Me", "kanuid": "7"},
      "list": [{"rank": "1", "name": "Ann", "kanuid": "3", "winNum": 9}, {"rank": "4", "name": "Ben", "kanuid": "4", "follow": 1}]})"));
  phone.http.on("v3/wolf/game/taiqiu/weekRank",
                ok(R"({"botInfo": {"rank": "5", "name": "Me", "kanuid": "7", "winNum": 3}})"));
  play();
  says("onClickListener", R"({"type": 1})");
  EXPECT_TRUE(phone.shows("胜场次数：9"));
  EXPECT_TRUE(phone.shows("未上榜"));
  // The other board is loaded when it is first opened, not together with the page.
  EXPECT_EQ(phone.http.count("v3/wolf/game/taiqiu/weekRank"), 0) << "before anybody sees it";
  tapText("关注");
  EXPECT_EQ(phone.http.last("v2/wolf/user/follow").params["remoteid"], "3");
  EXPECT_TRUE(phone.shows("关注成功"));
  // A search for 关注 may come upon the message 关注成功, which holds the same characters. Whatever else
  // it finds would be a button that should have gone; Ben is followed already and has none.
  EXPECT_FALSE(phone.find("关注") && phone.find("关注") != phone.find("关注成功"));
  tapText("胜场周榜");
  EXPECT_TRUE(phone.shows("快成为第一个上榜的人吧"));
  EXPECT_TRUE(phone.shows("胜场次数：3"));
  // The finger moves 100 to the right, too little to change the board, so the week's must slide
  // back into place.
  phone.drag({150, 400}, {250, 400}, 1);  // half a look at the other board
  phone.advance(1);
  EXPECT_TRUE(phone.shows("胜场次数：3"));
  tapText("去玩游戏");
  EXPECT_FALSE(phone.shows("台球榜"));
  // The day's answer still has the own place and the week's now has none. The week's board must
  // then leave it out and not keep what the day's showed.
  phone.http.on("v3/wolf/game/taiqiu/weekRank", ok("{}"));
  says("onClickListener", R"({"type": 1})");
  EXPECT_TRUE(phone.shows("未上榜"));
  tapText("胜场周榜");
  EXPECT_FALSE(phone.shows("未上榜")) << "a board that doesn't know him shows no other's place";
}

TEST_F(BilliardsMode, offersNobodyWhomOneFollowsOnTheOtherBoard) {
  for (const char* board : {"dayRank", "weekRank"}) {
    phone.http.on(std::string("v3/wolf/game/taiqiu/") + board,
                  ok(R"({"list": [{"rank": "1", "name": "Ann", "kanuid": "3"}, {"rank": "2", "kanuid": "4"}]})"));
  }
  play();
  says("onClickListener", R"({"type": 1})");
  tapText("胜场周榜");
  EXPECT_EQ(count("关注"), 2);
  // Ann is on both boards. Following her on the week's must take her button from the day's as
  // well, though that was loaded before.
  tapText("关注");
  // Waits until the message 关注成功 has gone, so that it can't be counted as a button.
  phone.advance(3);
  EXPECT_EQ(count("关注"), 1);
  tapText("胜场日榜");
  EXPECT_EQ(count("关注"), 1);
}

TEST_F(BilliardsMode, listsAllOwnGames) {
  phone.http.on("v3/wolf/game/taiqiu/user/record", [](const SimulatedHttp::Request& request) {
    // Serves pages of 20 from the index asked for. From 0 it answers with index 20 and remain 1,
    // from 20 with remain 0, so game 39 is the last and two requests fetch everything.
    const int from = int(request.params["index"].whole());
    Record rows = Value::list();
    // Each row has the same kanuid, so a list that took it for a row's identity would drop all but
    // one.
    for (int game = from; game < from + 20; ++game)
      rows.add(Value::map({{"text", "game " + std::to_string(game)}, {"kanuid", "7"}, {"status", 3}}));
    return Value::map(
        {{"ec", 0}, {"data", Value::map({{"list", rows}, {"index", from + 20}, {"remain", int(from < 20)}})}});
  });
  play();
  says("onClickListener", R"({"type": 2})");
  EXPECT_TRUE(phone.shows("game 0"));
  EXPECT_TRUE(phone.shows("逃跑"));
  for (int i = 0; i < 8; ++i) {
    phone.drag({187, 750}, {187, 350});
    phone.advance(1);
  }
  EXPECT_TRUE(phone.shows("game 39")) << "rows of one user are many";
  EXPECT_EQ(phone.http.count("v3/wolf/game/taiqiu/user/record"), 2);
}

TEST_F(BilliardsMode, listsAnewWhatIsPulledDown) {
  std::string rows = R"([{"rank": "1", "name": "Ann", "kanuid": "3", "winNum": 9, "desc": "on fire"}])";
  // Reads rows anew for each request, by reference, so a test changes the next answer by assigning
  // to rows.
  const auto answer = [&](const auto&) {
    return ok(R"({"remain": 0, "botInfo": {"rank": "5"}, "list": )" + rows + "}");
  };
  phone.http.on("v3/wolf/game/taiqiu/dayRank", answer);
  RankScoreListView list(room.layers().getLayerView(LAYER::BEFORE), room, GameRankListView::DayRank, [] {});
  const auto pull = [this] {
    phone.drag({187, 200}, {187, 600});
    phone.advance(1);
  };
  list.loadData();
  phone.advance(0.5);
  EXPECT_TRUE(phone.shows("Ann"));
  EXPECT_EQ(list.own()["rank"], "5");
  // Remembers where the row stands at rest. After a pull that fails it must be back there exactly.
  const Rect place = phone.find("Ann")->frameInWindow();
  phone.http.fail("v3/wolf/game/taiqiu/dayRank");
  pull();
  EXPECT_EQ(phone.find("Ann")->frameInWindow(), place) << "it doesn't hang low without a line";
  rows = R"([{"rank": "1", "name": "Ben", "kanuid": "4"}])";
  phone.http.on("v3/wolf/game/taiqiu/dayRank", answer);
  pull();
  EXPECT_TRUE(phone.shows("Ben"));
  EXPECT_FALSE(phone.shows("Ann"));
  // An emptied list must still let itself be pulled, or nobody could get Cat without leaving the
  // page.
  rows = "[]";
  pull();
  EXPECT_FALSE(phone.shows("Ben"));
  rows = R"([{"rank": "1", "name": "Cat", "kanuid": "6"}])";
  pull();
  EXPECT_TRUE(phone.shows("Cat")) << "nothing lies above a list that was emptied";

  rows = "[]";
  // This one never had a row, and lies on a layer of its own in front of the first list.
  RankScoreListView nobody(room.layers().getLayerView(LAYER::FRONT_LEVEL), room, GameRankListView::DayRank, [] {});
  nobody.loadData();
  phone.advance(0.5);
  EXPECT_TRUE(phone.shows("快成为第一个上榜的人吧"));
}

TEST_F(BilliardsMode, obeysTheSwitchesOfItsSounds) {
  KXWolfRoomSoundManager sound(room);
  // The manager has to be in place and in its channel before the mode begins to play anything.
  room.running.sound = &sound;
  sound.joinChannel({.channelId = "100", .uid = 7});
  phone.advance(1);
  play();
  says("playMusic", R"({"path": "song"})");
  says("playMusic", "{}");
  phone.tapPicture("more");
  phone.advance(0.5);
  tapText("设置");
  tapText("背景音乐");
  EXPECT_EQ(phone.host.preferences.get("wolf_room_game_music_switch", ""), "0");
  const int stopped = phone.count("media.stopMusic");
  EXPECT_GT(stopped, 0);
  tapText("游戏音效");
  says("playEffect", R"({"effectId": 1, "path": "knock", "gain": 1})");
  EXPECT_EQ(phone.count("media.playEffect"), 0);
  tapText("游戏音效");
  // Equal to the message that was silenced above, and so taken for a repeat and dropped, although
  // it was never heard. A different gain makes it a new one.
  says("playEffect", R"({"effectId": 1, "path": "knock", "gain": 1})");
  EXPECT_EQ(phone.count("media.playEffect"), 0) << "the latest one, once more";
  says("playEffect", R"({"effectId": 1, "path": "knock", "gain": 0.5})");
  EXPECT_EQ(phone.count("media.playEffect"), 1);
  // The mode must end while its sound manager still lives. The pointer is cleared next, before the
  // local manager goes out of scope.
  end();
  room.running.sound = nullptr;
  begin(GameType::Billiard, makerOf(GameType::Billiard));
}

TEST_F(BilliardsMode, explainsTheGame) {
  mode->gameIntroduceClick();
  phone.advance(0.5);
  EXPECT_TRUE(phone.shows("花色说明"));
  // The picture and the text of the rule must begin at the same left edge.
  EXPECT_EQ(phone.findPicture("billiards_rule_target")->frameInWindow().x,
            phone.find("1. 尚未确定目标花色时，第一个进袋的球决定目标花色。")->frameInWindow().x);
  tap({187, 100});
  EXPECT_FALSE(phone.shows("花色说明"));
}

TEST_F(BilliardsMode, hangsItsMenuFromTheButtonOnWhateverPhone) {
  for (const Size screen : {Size{800, 1000}, Size{375, 812}}) {
    phone.unfold(screen);
    phone.tapPicture("more");
    phone.advance(0.5);
    const HostView* menu = phone.find("排行榜")->parent()->parent();
    // The menu must line up with the button's right edge on the wide screen as on the narrow one.
    EXPECT_EQ(menu->frameInWindow().right(), phone.findPicture("more")->parent()->frameInWindow().right());
    tap({10, 600});
    EXPECT_FALSE(phone.shows("排行榜")) << "it closes by a tap anywhere beside it";
  }
  phone.tapPicture("more");
  phone.advance(0.5);
  // The screen changes while the menu is open; it must close rather than hang where the button
  // used to be.
  phone.unfold({800, 1000});
  phone.advance(0.5);
  EXPECT_FALSE(phone.shows("排行榜")) << "its button has moved";
}

TEST(BilliardsMenu, staysInsideTheWindow) {
  const Size menu{140, 220};
  const ScreenMetrics wide{.width = 1000, .column = 600, .isWide = true};
  // Below, the left edges meet and y is 100 + 30. At the right edge the right ones do: 335 + 30 -
  // 140 is 225. At the foot the menu would reach down to 950, so it goes above: 700 - 220 is 480.
  // On the wide screen 700 + 30 - 140 gives 590.
  const struct {
    const char* name;
    Rect button;
    ScreenMetrics screen;
    Point place;
  } cases[] = {
      {"below", {50, 100, 30, 30}, {}, {50, 130}},
      {"at the right edge", {335, 100, 30, 30}, {}, {225, 130}},
      {"at the foot", {50, 700, 30, 30}, {}, {50, 480}},
      {"on a wide screen", {700, 100, 30, 30}, wide, {590, 130}},
  };
  for (const auto& each : cases) {
    const Point place = menuPlace(each.button, menu, each.screen);
    EXPECT_EQ(place.x, each.place.x) << each.name;
    EXPECT_EQ(place.y, each.place.y) << each.name;
  }
}

}  // namespace
}  // namespace kx::room
