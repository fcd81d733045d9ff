/*
 * Tests the hall's main page as its user meets it: by tapping texts and pictures on a simulated
 * phone and looking at what is shown, opened and sent. HallFixture brings a server with ready
 * replies, which a test overrides before it opens the hall. Many cases turn on timing: http.delay
 * makes replies late, http.hold keeps one back until the test gives it, and advance lets the
 * seconds pass between two taps.
 */
#include "game_hall/core/HallFixture.h"
#include "platform/views/HostEditText.h"

namespace kx::hall {
namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;

class HallHome : public HallFixture {
 protected:
  // Wraps the data as a message of the game, under the event name wolf_hall, and lets one turn
  // pass for it to be handled.
  void push(std::string_view data) {
    phone.host.events.post("kBusinessGameReceivedMessage",
                           eventMessage(Value::map({{"event", "wolf_hall"}, {"data", parseJson(data)}})));
    phone.turn();
  }
  // For somebody who has no room yet.
  void openNewRoomSheet() {
    // The list names a room but none of the user's own, so the button offers to make one. The
    // profile supplies the name and cover with which the sheet starts.
    answer("v2/wolf/center/hall", R"({"profile":{"name":"星星","avatar":"portrait_7"},"topArea":[{"keyName":"myRoom"}],
                                      "list":[{"theme":1,"roominfo":{"roomid":"1"}}]})");
    answer("v3/wolf/center/createBefore", "0");
    answer("v2/wolf/center/create", R"({"goto":"[a|b|new]"})");
    open();
    phone.tap("创建房间");
    phone.advance(0.5);
  }
};

TEST_F(HallHome, leadsIntoARoom) {
  open();
  phone.tap("星夜闲聊");
  ASSERT_EQ(phone.opened.size(), 1u);
  // What is opened is JSON whose prm is JSON again, written as text, hence the two parses.
  const Value prm = parseJson(parseJson(phone.opened[0])["m"]["prm"].text());
  EXPECT_EQ(prm["roomid"].text() + ' ' + prm["inner_source"].text(), "1001 datingtab1-1");
}

TEST_F(HallHome, showsItsTabsBeforeTheServerAnswers) {
  // While this reply is held, the hall has to do with the tabs it brings along; the reply then
  // replaces them.
  phone.http.hold("v3/wolf/center/tabConfig");
  open();
  EXPECT_TRUE(phone.shows("推荐"));
  EXPECT_FALSE(phone.shows("交友"));
  phone.http.answer("v3/wolf/center/tabConfig",
                    parseJson(R"({"ec":0,"data":{"config":[{"title":"新的","default":1}]}})"));
  phone.advance(0.1);
  EXPECT_TRUE(phone.shows("新的"));
  EXPECT_FALSE(phone.shows("推荐"));
}

// On a slow line people look around before the server has named the tabs.
TEST_F(HallHome, leavesThemOnTheTabThatTheyHaveChosen) {
  phone.http.hold("v3/wolf/center/tabConfig");
  open();
  phone.tap("游戏");
  phone.advance(1);
  // The reply renames the chosen tab and makes another one the default. The tab is known by its
  // tabkey, wolf, so the user stays there under its new title.
  phone.http.answer("v3/wolf/center/tabConfig", parseJson(R"({"ec":0,"data":{"config":[
      {"title":"好玩","tabkey":"wolf"},{"title":"新的","tabkey":"friend","default":1}]}})"));
  phone.advance(1);
  EXPECT_EQ(phone.lastCall("statistics.exposure")["args"]["first_tab"], "好玩");
  EXPECT_TRUE(phone.shows("玩游戏"));
}

TEST_F(HallHome, leavesItsMenuAboveTabsThatComeLater) {
  phone.http.hold("v3/wolf/center/tabConfig");
  open();
  // The menu is open before the tabs come; the new tabs must neither close nor cover it.
  phone.tapPicture("more_dark");
  phone.http.answer("v3/wolf/center/tabConfig",
                    parseJson(R"({"ec":0,"data":{"config":[{"title":"新的","default":1}]}})"));
  phone.advance(0.5);
  phone.tap("个人中心");
  phone.turn();
  EXPECT_THAT(phone.opened, ElementsAre(HasSubstr("person_center")));
}

TEST_F(HallHome, leavesItsMenuAboveNewsThatCrossThePage) {
  open();
  push(R"({"eventid":401,"texts":[{"text":"阿树送出了一座梦幻城堡"}],"gotoUrl":"[a|far|1]"})");
  // By now the news are on their way across the page.
  phone.advance(2.5);
  phone.tapPicture("more_dark");
  phone.turn();
  const Rect item = phone.find("个人中心")->frameInWindow();
  // Taps just 2 below the item's upper edge, where the news could take the touch and open their
  // own link.
  phone.tap({item.center().x, item.y + 2});
  phone.turn();
  EXPECT_THAT(phone.opened, ElementsAre(HasSubstr("person_center")));
}

TEST_F(HallHome, pointsAtItsMenuOnceSomebodyIsThere) {
  phone.http.delay = 1;
  open();
  // Another page covers the hall before the first reply, due after one second. The hint has to
  // wait, and not run out unseen in the 5 seconds that follow.
  phone.openEmpty();
  phone.advance(5);
  phone.page().close();
  phone.advance(0.5);
  EXPECT_TRUE(phone.shows("贵族特权"));
  phone.advance(3);
  EXPECT_FALSE(phone.shows("贵族特权"));
}

TEST_F(HallHome, keepsAPageForEachTab) {
  open();
  // The second round returns to tabs that were already visited and must find their own contents
  // again.
  for (int round = 0; round < 2; ++round) {
    for (const auto& [tab, seen] : {std::pair{"游戏", "狼人杀"}, {"推荐", "找人闲聊"}, {"交友", "看见心动"}}) {
      phone.tap(tab);
      phone.advance(0.5);
      EXPECT_TRUE(phone.shows(seen)) << tab << testing::PrintToString(phone.texts());
    }
  }
}

TEST_F(HallHome, recordsTheFirstTabAlsoWhenNoneWasChosen) {
  // No tab is the default and the first has no tabkey: it is recorded by its title and shows the
  // page for games.
  answer("v3/wolf/center/tabConfig", R"({"config":[{"title":"甲"},{"title":"乙","tabkey":"friend"}]})");
  open();
  phone.tap("甲");
  phone.turn();
  EXPECT_EQ(phone.lastCall("statistics.exposure")["args"]["first_tab"], "甲");
  EXPECT_TRUE(phone.shows("玩游戏"));
}

TEST_F(HallHome, closesWhenTheGameIsClosed) {
  // With this errcode the hall shows the server's message and then closes itself.
  phone.http.on("v3/wolf/center/tabConfig", parseJson(R"({"errcode":999,"errmsg":"维护中"})"));
  open();
  EXPECT_THAT(phone.toasts, Contains("维护中"));
  phone.advance(0.2);
  EXPECT_EQ(phone.host.navigator.top(), nullptr);
}

TEST_F(HallHome, sendsThoseOnTheirWayToARoomNoPopups) {
  // The login reply and the next page are what goes in; asked is how often the news are fetched,
  // and after the seconds until a page opens, 0 if none should.
  struct Case {
    std::string_view login, next;
    int asked;
    double after;
  };
  // A link from the login keeps the popups away even if it is a plain one. A next page does so
  // just when it leads into a room; with [a|b|c] the news are still fetched, and the page opens
  // all the same.
  for (const Case& c : {Case{"{}", "", 1, 0},
                        {R"({"goto_url":"[a|b|c]"})", "", 0, 0.3},
                        {"{}", "[a|url|x?_abid=1000538]", 0, 0.5},
                        {"{}", "[a|b|c]", 1, 0.5}}) {
    phone.http.requests.clear();
    phone.opened.clear();
    answer("v2/wolf/center/login", c.login);
    open("davo_rure_main", Value::map({{"nextpage", c.next}}));
    EXPECT_EQ(phone.http.count("v2/wolf/center/extraInfo"), c.asked) << c.login << c.next;
    phone.advance(c.after);
    EXPECT_EQ(phone.opened.size(), c.after > 0 ? 1u : 0u) << c.login << c.next;
  }
}

// Whoever opens another page before the way leads on comes back to the hall.
TEST_F(HallHome, knowsItsNewsWhenTheWayToARoomLedNowhere) {
  constexpr const char* Way = "[a|url|x?_abid=1000538]";
  // The way into the room comes once from the login and once as the next page.
  for (const bool isLogin : {true, false}) {
    phone.http.requests.clear();
    answer("v2/wolf/center/login", isLogin ? toJson(Value::map({{"goto_url", Way}})) : "{}");
    open("davo_rure_main", Value::map({{"nextpage", isLogin ? "" : Way}}));
    EXPECT_EQ(phone.http.count("v2/wolf/center/extraInfo"), 0);
    // Covers the hall before the way has led on. That calls it off: nothing is opened, and the
    // news are fetched after all.
    phone.openEmpty();
    phone.advance(1);
    EXPECT_EQ(phone.http.count("v2/wolf/center/extraInfo"), 1) << isLogin;
    EXPECT_TRUE(phone.opened.empty());
  }
}

TEST_F(HallHome, tellsTheServerThatSomebodyLeavesByTheBar) {
  open("davo_rure_main", Value::map({{"source", "friends"}}));
  phone.tapPicture("back_dark");
  phone.advance(0.1);
  // The source given at the opening goes along, so the server learns how the user had come.
  EXPECT_EQ(phone.http.last("v2/wolf/center/quit").params["source"], "friends");
  open();
  phone.back();
  phone.advance(0.1);
  EXPECT_EQ(phone.http.count("v2/wolf/center/quit"), 1) << "the back key says nothing";
}

TEST_F(HallHome, findsTheWayToARoomOfOnesOwn) {
  open();
  phone.tap("我的房间");
  EXPECT_THAT(phone.opened.back(), HasSubstr("1002"));
  phone.tap("游戏");
  phone.advance(1);
  phone.tap("玩游戏");
  phone.advance(0.5);
  phone.tap("创建房间");  // the sheet's button
  phone.advance(0.1);
  // The sheet was left as it opened, so this is the mode chosen at the start.
  EXPECT_EQ(phone.http.last("v2/wolf/game/play").params["mode"], "107");
  EXPECT_EQ(phone.host.preferences.get("SudGameSubMode1", "1"), "0") << "played once, the game is not new any more";
}

// Another list may know of no room.
TEST_F(HallHome, leadsToTheRoomThatItsShortcutNames) {
  phone.http.on("v2/wolf/center/hall", [](const SimulatedHttp::Request& request) {
    Record data = parseJson(R"({"topArea":[{"keyName":"myRoom"}],"list":[{"theme":1,"roominfo":{"roomid":"1"}}]})");
    // Just the friend list names a room of one's own. Loading the list of the games afterwards
    // must not make the shortcut forget it.
    if (request.params["tabkey"].text() == "friend") data.set("own", Value::map({{"goto", "[a|b|own]"}}));
    return Value::map({{"ec", 0}, {"data", data}});
  });
  open();
  phone.tap("游戏");
  phone.advance(1);
  phone.tap("推荐");
  phone.advance(1);
  phone.tap("我的房间");
  EXPECT_THAT(phone.opened, ElementsAre("[a|b|own]"));
}

TEST_F(HallHome, leadsIntoAGameWhoseSheetHasGone) {
  open();
  // First the user moves on to another page, then he stays in the hall with the sheet closed.
  for (const bool hasLeft : {true, false}) {
    phone.tap("游戏");
    phone.advance(1);
    phone.tap("玩游戏");
    phone.advance(0.5);
    phone.opened.clear();
    // The reply is due 2 seconds after the tap: the sheet closes at 0.5, and the other page opens
    // at 1, so both come before it.
    phone.http.delay = 2;
    phone.tap("创建房间");
    phone.advance(0.5);
    phone.back();
    phone.advance(0.5);
    if (hasLeft) phone.openEmpty();
    phone.advance(3);
    EXPECT_EQ(phone.opened.empty(), hasLeft) << "nobody is taken out of another room";
    phone.http.delay = 0;
    // Takes the covering page away, so that the second round starts in the hall.
    if (hasLeft) phone.page().close();
    phone.advance(0.5);
  }
}

TEST_F(HallHome, leadsIntoTheGameThatWasChosenLast) {
  phone.http.on("v2/wolf/game/play", [](const SimulatedHttp::Request& request) {
    // The link repeats the mode asked for, which shows whose reply was followed.
    const std::string room = "[a|b|" + request.params["mode"].text() + ']';
    return Value::map({{"ec", 0}, {"data", Value::map({{"gotoUrl", room}})}});
  });
  open();
  phone.tap("游戏");
  phone.advance(1);
  phone.tap("玩游戏");
  phone.advance(0.5);
  phone.http.delay = 2;
  phone.tap("创建房间");
  // The second choice falls a second after the first, whose reply is still due in another second.
  // Both replies arrive before the check, but the earlier one must open nothing.
  phone.advance(1);
  phone.tap("六人快节奏，边玩边学");
  phone.tap("创建房间");
  phone.advance(3);
  EXPECT_THAT(phone.opened, ElementsAre("[a|b|101]"));
}

TEST_F(HallHome, asksHostsWhoTheyAreBeforeTheirFirstShow) {
  open();
  phone.tap("游戏");
  // The same choice is made twice: the first leads to the page that comes before a show, the
  // second to the game.
  for (const std::string_view leads : {"WolfCreateRoomBeforePage", "1112"}) {
    phone.advance(1);
    phone.tap("玩游戏");
    phone.advance(0.5);
    // Scrolls the sheet by 170 to bring the last kinds of game within reach.
    phone.drag({187, 650}, {187, 480}, 1);
    phone.advance(1);
    phone.tap("做一晚红娘，需要实名认证");
    phone.tap("创建房间");
    phone.advance(1);
    EXPECT_THAT(phone.opened.back(), HasSubstr(leads));
    if (phone.shows("实名认证")) phone.back();
  }
}

TEST_F(HallHome, offersANewRoomToWhoHasNone) {
  answer("v2/wolf/center/hall", R"({"profile":{"name":"星星","avatar":"portrait_7"},"list":[]})");
  open();
  EXPECT_TRUE(phone.shows("暂无符合要求的房间"));
  phone.tap({300, 755});
  phone.advance(0.5);
  // A refusal must leave the sheet open, as the same sheet is used again further down.
  phone.http.on("v2/wolf/center/create", parseJson(R"({"errcode":1,"errmsg":"名字太短"})"));
  // With replies a second late, the tap at 0.5 overtakes the first one. A single request goes out,
  // with 月月: neither the name before it nor the one half typed after it.
  phone.http.delay = 1;
  phone.tap("创建");
  phone.find<HostEditText>()->text("月月");
  phone.advance(0.5);
  phone.tap("创建");
  phone.find<HostEditText>()->text("half a na");
  phone.advance(3);
  phone.http.delay = 0;
  const Value sent = phone.http.last("v2/wolf/center/create").params;
  EXPECT_EQ(sent["name"].text() + sent["cover"].text() + sent["roomkey"].text(), "月月portrait_7friend")
      << "the name of the latest tap";
  EXPECT_EQ(phone.http.count("v2/wolf/center/create"), 1);
  EXPECT_THAT(phone.toasts, Contains("名字太短"));
  answer("v2/wolf/center/create", R"({"goto":"[a|b|new]"})");
  phone.tap("创建");
  phone.advance(0.5);
  EXPECT_EQ(phone.opened.back(), "[a|b|new]");
  EXPECT_FALSE(phone.shows("房间封面"));
}

TEST_F(HallHome, knowsARoomThatWasJustMade) {
  openNewRoomSheet();
  phone.tap("创建");
  phone.advance(1);
  EXPECT_THAT(phone.texts(), Contains("我的房间").Times(2)) << "the shortcut and the button";
  phone.opened.clear();
  phone.tap("我的房间");
  EXPECT_THAT(phone.opened, ElementsAre("[a|b|new]"));

  // The pull that follows gets no fresh list, so the hall can rely on nothing but what it already
  // has.
  phone.http.hold("v2/wolf/center/hall");
  phone.drag({187, 300}, {187, 600});
  phone.advance(1);
  EXPECT_FALSE(phone.shows("创建房间")) << "what the phone has kept of the list is older than the room";
}

TEST_F(HallHome, knowsARoomThatWasMadeOnAnotherPage) {
  openNewRoomSheet();
  // A touch above the sheet closes it without making a room.
  phone.tap({187, 100});
  phone.advance(0.5);
  ASSERT_TRUE(phone.shows("创建房间"));
  answer("v2/wolf/user/centerV2", R"({"profile":{"name":"星星","avatar":"portrait_7"}})");
  open("person_center");
  phone.advance(2);
  phone.tap("创建房间");
  phone.advance(0.5);
  phone.tap("创建");
  phone.advance(0.5);
  // Half a second after the return no new list can have come. The hall must have learned of the
  // room from the other page, not from the server.
  phone.http.delay = 2;
  phone.back();
  phone.advance(0.5);
  EXPECT_FALSE(phone.shows("创建房间"));
  phone.tap("我的房间");
  EXPECT_EQ(phone.opened.back(), "[a|b|new]");
}

TEST_F(HallHome, makesNoRoomBeforeItsCoverHasArrived) {
  openNewRoomSheet();
  answer("v2/wolf/upload/cover", R"({"max_jpg":"chosen"})");
  // The delay holds for requests sent from now on: the upload takes 2 seconds, while those after
  // the reset are answered at once.
  phone.http.delay = 2;
  phone.tap("编辑");
  phone.http.delay = 0;
  phone.advance(0.5);
  phone.tap("创建");
  phone.advance(0.5);
  EXPECT_THAT(phone.toasts, Contains("上传封面中，请稍后再试"));
  EXPECT_EQ(phone.http.count("v2/wolf/center/create"), 0);
  // The upload is through, so the same button now sends the room with the chosen cover.
  phone.advance(2);
  phone.tap("创建");
  phone.advance(0.5);
  EXPECT_EQ(phone.http.last("v2/wolf/center/create").params["cover"].text(), "chosen");
}

TEST_F(HallHome, makesOneRoomForWhoeverTapsTwice) {
  openNewRoomSheet();
  // The second tap at 0.4 falls after the first reply at 0.3, while the room itself is being made.
  // Here it must be ignored, as starting over would make a second room.
  phone.http.delay = 0.3;
  phone.tap("创建");
  phone.advance(0.4);
  phone.tap("创建");
  phone.advance(2);
  EXPECT_EQ(phone.http.count("v2/wolf/center/create"), 1);
}

TEST_F(HallHome, keepsTheRoomThatIsOnesOwn) {
  phone.host.user.nickname = "星星";
  phone.host.user.avatar = "portrait_7";
  // A reply without a link leads to the sheet for a new room instead of into a game.
  answer("v2/wolf/game/play", "{}");
  answer("v3/wolf/center/createBefore", "0");
  answer("v2/wolf/center/create", R"({"goto":"[a|b|new]"})");
  open();
  phone.tap("游戏");
  phone.advance(1);
  phone.tap("玩游戏");
  phone.advance(0.5);
  phone.tap("创建房间");
  phone.advance(1);
  phone.tap("创建");
  phone.advance(1);
  EXPECT_THAT(phone.opened, ElementsAre("[a|b|new]"));
  phone.tap("推荐");
  phone.advance(1);
  // The shortcut still leads to the room named by the list, not to the one just made for a game.
  phone.tap("我的房间");
  EXPECT_THAT(phone.opened.back(), HasSubstr("1002"));
}

TEST_F(HallHome, hearsTheGame) {
  std::vector<std::string> heard;
  // The listener writes into a local vector, so it is taken off again at the end, before the
  // vector goes.
  phone.host.events.onPost = [&heard](std::string_view name, const Value&) { heard.emplace_back(name); };
  phone.host.preferences.set("KX_WOLF_SAVE_Time_FamilyFirst_KEY", "1");
  open();
  push(R"({"eventid":406,"score":5})");
  push(R"({"eventid":407,"info":{"kanuid":"7","gift_name":"rose"}})");
  EXPECT_THAT(heard, Contains("UPDATE_SCORE_DATA"));
  EXPECT_THAT(heard, testing::Not(Contains("bm:davo_rure_reward"))) << "meant for somebody else";
  phone.host.user.id = "7";
  // The id comes as a number here and as text before; it has to match the user's "7" either way.
  push(R"({"eventid":407,"info":{"kanuid":7,"gift_name":"rose"}})");
  EXPECT_THAT(heard, Contains("bm:davo_rure_reward"));
  phone.host.events.onPost = nullptr;
}

TEST_F(HallHome, tellsOfALowerHostLevelOnce) {
  // One reply gives cause for two popups, and the second waits until the first is closed. Opened
  // again with the same reply, the hall shows neither.
  answer(
      "v2/wolf/center/hall",
      R"({"host":{"level":3,"down_timestamp":1700000000},"nobility":{"nobility_level":103,"nobility_level_name":"侯爵"}})");
  open();
  EXPECT_TRUE(phone.shows("本月主持人等级下降为银牌主持"));
  phone.tap("确定");
  phone.turn();
  EXPECT_TRUE(phone.shows("您已升级为星沙夜局侯爵特权"));
  phone.back();
  phone.turn();
  open();
  EXPECT_FALSE(phone.shows("银牌主持"));
  EXPECT_FALSE(phone.shows("侯爵"));
}

TEST_F(HallHome, switchesTheMessageBoxFromItsMenu) {
  open();
  phone.tapPicture("more_dark");
  phone.tap("消息提醒");
  phone.advance(0.1);
  EXPECT_EQ(phone.lastCall("notify.close")["needAlert"], 1);
  EXPECT_TRUE(phone.shows("消息提醒已关闭"));
  EXPECT_EQ(phone.http.last("v2/wolf/data/appLog").params["buttonid"], "box002");
  EXPECT_FALSE(phone.shows("个人中心"));
  // Gives the menu time to go before it is opened anew; its picture must then show the new state.
  phone.advance(0.3);
  phone.tapPicture("more_dark");
  EXPECT_NE(phone.findPicture("bell_dark_off"), nullptr);
  phone.tap("个人中心");
  phone.turn();
  EXPECT_THAT(phone.opened.back(), HasSubstr("person_center"));
}

TEST_F(HallHome, closesItsMenuBeforeItself) {
  open();
  phone.tapPicture("more_dark");
  // The first back goes to the menu and leaves the hall standing; the second closes the hall.
  phone.back();
  phone.turn();
  EXPECT_FALSE(phone.shows("个人中心"));
  EXPECT_TRUE(phone.shows("星夜闲聊"));
  phone.back();
  phone.turn();
  EXPECT_TRUE(phone.host.navigator.pages().empty());
}

TEST(HallHomeOnIos, preparesTheRoomAndTakesItsTime) {
  TestHost phone(Os::iOS);
  const auto service = service::serve(phone);
  addGameHallPages(phone.host);
  phone.open("DavoRureHall.vela", Value::map({{"nextpage", "[a|b|c]"}}));
  phone.advance(0.9);
  EXPECT_THAT(phone.lastCall("packages.preload")["url"].text(), HasSubstr("_ibid=1000537"));
  EXPECT_TRUE(phone.opened.empty());
  phone.advance(0.2);
  EXPECT_EQ(phone.opened.size(), 1u);
  EXPECT_TRUE(phone.shows("星夜闲聊"));
}

}  // namespace
}  // namespace kx::hall
