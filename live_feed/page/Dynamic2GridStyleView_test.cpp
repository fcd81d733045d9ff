/*
 * Drives the feed on a simulated phone and checks the texts, requests, toasts, links and reports
 * that result. Answers are set up before the gesture or the step of the clock that makes the page
 * ask, and time passes only through the phone, so the seconds given decide which answers have
 * come. Tests that compare several systems or settings build a fresh LiveFixture for each case, so
 * that no rows or requests carry over.
 */
#include "live_feed/page/Dynamic2GridStyleView.h"

#include <gmock/gmock.h>

#include <algorithm>

#include "live_feed/core/LiveFixture.h"
#include "local_service/attach.h"
#include "platform/services/HostStatistics.h"
#include "platform/views/HostCollectionView.h"

namespace kx::live {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

// One streamer is live and one is not. Of the two rooms the second is followed already, so there
// is a single follow button, on the first. nextFlag promises a further page at index 5.
constexpr std::string_view TwoRooms = R"({
  "lists": [{"kanuid": "2", "src": "a", "type": 2, "first_title": "知夏"}, {"kanuid": "3", "src": "b", "type": 3, "first_title": "阿远", "living_text": "昨天"}],
  "interest": {"list_style": 17, "list": [
    {"kanuid": "7", "roomid": "70", "src": "r", "title": "点歌台"}, {"kanuid": "8", "roomid": "80", "src": "r", "title": "猫咪", "follow": true}]},
  "nextFlag": true, "nextIndex": 5})";

struct Feed : testing::Test, LiveFixture {};

TEST_F(Feed, showsFollowedStreamersThenRooms) {
  openFeed(TwoRooms, parseJson(R"({"preSrc": "home", "is_grid": 1})"));
  // The streamer who is live shows a badge, the other one the living_text. The words that close
  // the list are missing, as more is to come.
  EXPECT_THAT(phone.texts(),
              ElementsAre("直播动态", "知夏", "直播", "阿远", "昨天", "你可能感兴趣的主播", "点歌台", "猫咪", "关注"));
  // The view's recLimit goes out together with the page's own parameters, and the number in
  // is_grid has become text.
  EXPECT_EQ(toJson(phone.http.requests[0].params),
            R"({"recLimit":40,"index":0,"version":1,"is_grid":"1","preSrc":"home"})");
}

TEST_F(Feed, saysSoWhenNobodyIsFollowed) {
  openFeed("{}");
  // An empty object is a valid answer and no failure, so the page speaks of missing streamers and
  // closes the list.
  EXPECT_THAT(phone.texts(), ElementsAre("直播动态", "您还没有关注主播", HasSubstr("第一时间"), "已展示全部"));
}

TEST_F(Feed, waitsForAWindow) {
  // A window without height holds back the first question.
  phone.host.system.screen.height = 0;
  phone.open("dynamic.vela");
  phone.advance(1);
  EXPECT_EQ(phone.http.count(List), 0);
  phone.window().resize({375, 812});
  // The second size must not ask again, hence the count of 1 below.
  phone.window().resize({375, 700});
  phone.advance(1);
  EXPECT_EQ(phone.http.count(List), 1);
}

// A slash at the start makes no difference, nor does the app's version. Even a full address is
// appended as a path, so the host stays the same.
TEST_F(Feed, asksTheLiveServiceOnly) {
  const struct {
    Os os;
    int version;
    std::string_view api, url;
  } cases[] = {
      {Os::Android, 7345, "/rec/other", "https://live.starnight.example/rec/other"},
      {Os::Android, 7344, "/rec/other", "https://live.starnight.example/rec/other"},
      {Os::iOS, 100'000, "rec/other", "https://live.starnight.example/rec/other"},
      {Os::Android, 9000, "https://elsewhere.example/list",
       "https://live.starnight.example/https://elsewhere.example/list"},
  };
  for (const auto& each : cases) {
    LiveFixture other(each.os);
    other.phone.host.system.appVersion = each.version;
    other.phone.open("dynamic.vela", Value::map({{"api", each.api}}));
    other.phone.advance(0.5);
    ASSERT_FALSE(other.phone.http.requests.empty());
    EXPECT_EQ(other.phone.http.requests[0].url, each.url) << each.version;
  }
}

// ---- Further rooms

TEST_F(Feed, goesOnUntilAllIsShown) {
  Record rooms = Value::list();
  // Rooms 0 to 11 make the first page long enough to scroll. The next page brings room 3 again and
  // the new room 99.
  for (int i = 0; i < 12; ++i) rooms.add(Value::map({{"roomid", i}, {"title", "房间" + std::to_string(i)}}));
  Record first = parseJson(TwoRooms);
  first.part("interest").set("list", rooms);
  openFeed(toJson(first));
  answer(
      List,
      R"({"interest": {"list_style": 17, "list": [{"roomid": 3, "title": "又是它"}, {"roomid": 99, "title": "最后一间"}]}})");
  scrollDown(3);
  const Value params = phone.http.last(List).params;
  // The index is the nextIndex of the first page, and followStars names the kanuid of both
  // streamers there.
  EXPECT_EQ(params["index"].num(), 5);
  EXPECT_EQ(params["followStars"].text(), "2,3");
  EXPECT_TRUE(phone.shows("最后一间"));
  EXPECT_TRUE(phone.shows("已展示全部"));
  EXPECT_FALSE(phone.shows("又是它")) << "it was listed on the first page";
  // The second page had no nextFlag, so scrolling on must leave this count unchanged.
  const int asked = phone.http.count(List);
  scrollDown(2);
  EXPECT_EQ(phone.http.count(List), asked);
  // The room that was dropped is reported as well.
  EXPECT_EQ(phone.lastCall("statistics.trace")["subtype"].text(), "DataDuplicate");
}

// The same room comes twice in one answer. Without a setting it is filtered as with "1", while "0"
// lets both through.
TEST_F(Feed, hidesNoRoomTwiceUnlessTheServiceSaysSo) {
  const struct {
    Value setting;
    int shown;
  } cases[] = {{{}, 1}, {"1", 1}, {"0", 2}, {"", 2}};
  for (const auto& each : cases) {
    LiveFixture other;
    // The setting has to be in place before the feed opens, as the rows are filtered when they
    // arrive.
    other.phone.host.config.text = [&each](std::string_view, std::string_view key) {
      return key == "channelFilterNew" ? each.setting : Value();
    };
    other.openFeed(
        R"({"interest": {"list_style": 17, "list": [{"roomid": 1, "title": "甲"}, {"roomid": 1, "title": "甲"}]}})");
    EXPECT_EQ(std::ranges::count(other.phone.texts(), "甲"), each.shown) << toJson(each.setting);
  }
}

TEST_F(Feed, triesAgainAfterAFailure) {
  for (const Os os : {Os::Android, Os::iOS}) {
    LiveFixture other(os);
    other.openFeed(TwoRooms);
    EXPECT_TRUE(other.phone.shows("点歌台"));
    other.phone.http.fail(List);
    other.pullDown();
    EXPECT_THAT(other.phone.toasts, testing::Contains("网络好像有点问题"));
    EXPECT_TRUE(other.phone.shows("点歌台")) << "rows that were there stay";
    // Replaces the failure set above, so the next pull succeeds and its single room takes over the
    // list.
    other.answer(List, R"({"interest": {"list": [{"roomid": 1, "first_title": "新房间"}]}})");
    other.pullDown();
    EXPECT_TRUE(other.phone.shows("新房间"));
  }
}

TEST_F(Feed, fillsByItselfWhenTheLineIsBack) {
  phone.http.fail(List);
  phone.open("dynamic.vela");
  phone.advance(1);
  EXPECT_THAT(phone.toasts, ElementsAre("网络好像有点问题"));
  // The grey shapes go after a failure too, though no row has come.
  EXPECT_THAT(phone.painting(), testing::Not(HasSubstr("(245,245,245)")));
  answer(List, TwoRooms);
  // Nobody pulls here: the page has to ask again on its own within these five seconds.
  phone.advance(5);
  EXPECT_TRUE(phone.shows("点歌台"));
}

// No answer came when the end of the list was in sight, and then one comes by itself.
TEST_F(Feed, goesOnAfterAPageThatCameLate) {
  // The first question is held, so that its answer and the failure of the next page can be told
  // apart.
  phone.http.hold(List);
  phone.open("dynamic.vela");
  phone.advance(0.5);
  phone.http.answer(List, ok(TwoRooms));
  // Set after the first answer is given, so it meets only the further page, whose end row then
  // offers another try.
  phone.http.fail(List);
  phone.advance(1);
  EXPECT_TRUE(phone.shows("加载失败，点击重试"));
  // The repeated question has index 5 and leads on to index 6, which gets the last room. Both
  // rooms show only if the list goes on after the late page.
  phone.http.on(List, [](const SimulatedHttp::Request& request) {
    return ok(
        request.params["index"].num() == 5
            ? R"({"interest": {"list": [{"roomid": 98, "first_title": "下一间"}]}, "nextFlag": true, "nextIndex": 6})"
            : R"({"interest": {"list": [{"roomid": 99, "first_title": "最后一间"}]}})");
  });
  // Long enough for the new try and for the page after it.
  phone.advance(7);
  EXPECT_TRUE(phone.shows("下一间") && phone.shows("最后一间"));
  EXPECT_FALSE(phone.shows("加载失败，点击重试"));
}

// After a failed pull the page tries again by itself, and that late answer may replace the rows
// only while the reader is still at the start.
TEST_F(Feed, takesNobodysPlaceWithALateAnswer) {
  Record rooms = Value::list();
  for (int i = 0; i < 40; ++i) rooms.add(Value::map({{"roomid", i}, {"title", "房间" + std::to_string(i)}}));
  Record first = parseJson(TwoRooms);
  first.part("interest").set("list", rooms);
  const Value fresh = ok(R"({"interest": {"list": [{"roomid": 98, "first_title": "新房间"}]}})"),
              last = ok(R"({"interest": {"list": [{"roomid": 99, "first_title": "最后一间"}]}})");
  constexpr int ToTheEnd = 9;
  // With 0 screens the fresh first page comes in. With 1 it is dropped and the end isn't in sight
  // yet, so neither room shows. With 9 the end is reached and the further page comes instead.
  for (const int screens : {0, 1, ToTheEnd}) {
    SCOPED_TRACE(screens);
    openFeed(toJson(first));
    phone.http.fail(List);
    pullDown();
    // Index 0 marks the first page, any other number a further one.
    phone.http.on(
        List, [=](const SimulatedHttp::Request& request) { return request.params["index"].num() == 0 ? fresh : last; });
    scrollDown(screens);
    phone.advance(5);
    EXPECT_EQ(phone.shows("新房间"), screens == 0);
    EXPECT_EQ(phone.shows("最后一间"), screens == ToTheEnd);
  }

  // Now the question is still open instead of failed. Scrolling away must not drop it, since
  // nothing else would end the refreshing.
  openFeed(toJson(first));
  phone.http.hold(List);
  pullDown();
  scrollDown();
  phone.advance(2);  // until the list rests
  phone.http.answer(List, fresh);
  phone.advance(1);
  EXPECT_TRUE(phone.shows("新房间")) << "the first answer is awaited, or the ring would turn for ever";
}

TEST_F(Feed, showsGreyShapesUntilTheFirstAnswer) {
  phone.http.hold(List);
  phone.open("dynamic.vela");
  phone.advance(1);
  // The shapes have no text, so they are recognised by their colour in the painting.
  EXPECT_THAT(phone.painting(), HasSubstr("(245,245,245)"));
  // Even an answer without rows puts an end to them.
  phone.http.answer(List, ok("{}"));
  phone.advance(1);
  EXPECT_THAT(phone.painting(), testing::Not(HasSubstr("(245,245,245)")));
}

// ---- What has changed meanwhile

struct Polls : Feed {
  static constexpr std::string_view Streamers = "qp/home/living/getListReplace", Rooms = "rec/home/living/listReplace";
  Polls() {
    // Must be set before a page opens. The tests then step ten seconds on to bring a poll about.
    phone.host.config.livePollSeconds = [] { return 10.; };
  }
};

TEST_F(Polls, refreshStreamersWhoStillStandThere) {
  openFeed(TwoRooms);
  // Just the first change fits: index 1 holds kanuid 3. Index 0 holds 2 and not 9, the third
  // change has no index, and index 2 lies behind the two streamers.
  answer(
      Streamers,
      R"({"lists": [{"index": 1, "kanuid": "3", "type": 4, "action": "[|later|]"}, {"index": 0, "kanuid": "9", "type": 3},
                                  {"kanuid": "2", "type": 3}, {"index": 2, "kanuid": "7", "type": 3}]})");
  phone.advance(10);
  // The order of the entries matters, because the answer refers to them by index.
  EXPECT_EQ(phone.http.last(Streamers).params["data"].text(),
            R"({"data":[{"src":"a","type":2},{"src":"b","type":3}]})");
  EXPECT_TRUE(phone.shows("电台"));
  EXPECT_TRUE(phone.shows("直播")) << "the first row is somebody else's";
  // The action came with the change, so the tap shows that the row's data was updated and not just
  // its badge.
  phone.tap("阿远");
  EXPECT_EQ(phone.opened.back(), "[|later|]");
}

TEST_F(Polls, leaveWhatTheyDontName) {
  openFeed(R"({"list_style": 11, "lists": [
    {"kanuid": "2", "type": 2, "first_title": "知夏", "second_title": "2 位好友在看", "friendImgs": ["a", "b"]}]})");
  ASSERT_TRUE(phone.shows("2 位好友在看"));
  // A streamer's row is merged with the change: the friends' line and pictures aren't named in it
  // and must survive. A room that has ended is replaced whole instead.
  answer(Streamers, R"({"lists": [{"index": 0, "kanuid": "2", "type": 3, "living_text": "刚刚下播"}]})");
  phone.advance(10);
  EXPECT_TRUE(phone.shows("刚刚下播"));
  EXPECT_TRUE(phone.shows("2 位好友在看") && phone.findPicture("a"));
}

TEST_F(Polls, replaceRoomsThatHaveEnded) {
  openFeed(TwoRooms);
  // The first change swaps room 80 for 81. The second has no index and so means position 0, where
  // the room stays and only "follow" changes. The third expects room 89 at position 0, finds 70
  // and is ignored.
  answer(
      Rooms,
      R"({"replaceList": [{"index": 1, "roomid": "81", "oldRoomid": "80", "title": "新的猫咪"}, {"roomid": "70", "oldRoomid": "70", "follow": true},
                                    {"index": 0, "roomid": "90", "oldRoomid": "89", "title": "陌生人"}]})");
  phone.advance(10);
  EXPECT_EQ(phone.http.last(Rooms).params["data"].text(),
            R"({"replaceList":[{"kanuid":"7","roomid":"70","src":"r"},{"kanuid":"8","roomid":"80","src":"r"}]})");
  EXPECT_TRUE(phone.shows("新的猫咪"));
  EXPECT_FALSE(phone.shows("陌生人"));
  const std::vector<std::string> texts = phone.texts();
  EXPECT_EQ(std::ranges::count(texts, "关注"), 1) << "the first room is followed now, the new one is not";

  // Room 81 came through the poll and not through a page, yet it has to count as listed when a
  // page brings it again.
  answer(List, R"({"interest": {"list_style": 17, "list": [{"roomid": "81", "title": "新的猫咪"},
                                                           {"roomid": "82", "title": "下一间"}]}})");
  scrollDown();
  EXPECT_TRUE(phone.shows("下一间"));
  EXPECT_EQ(std::ranges::count(phone.texts(), "新的猫咪"), 1) << "the service sends it once more";
}

// The row that closes the list carries no data. Were it counted as a room, or room 99 left out,
// the question would not match the list.
TEST_F(Polls, nameEachRoomOfTheLastPage) {
  Record rooms = Value::list();
  for (int i = 0; i < 12; ++i) rooms.add(Value::map({{"roomid", i}, {"kanuid", i}}));
  Record first = parseJson(TwoRooms);
  first.part("interest").set("list", rooms);
  openFeed(toJson(first));
  answer(List, R"({"interest": {"list_style": 17, "list": [{"roomid": 99, "kanuid": 99}]}})");
  scrollDown(3);
  ASSERT_TRUE(phone.shows("已展示全部"));
  phone.advance(10);
  const Value asked = parseJson(phone.http.last(Rooms).params["data"].text())["replaceList"];
  // Twelve rooms of the first page and one of the second, which is therefore at index 12.
  EXPECT_EQ(asked.size(), 13);
  EXPECT_EQ(asked[12]["roomid"].num(), 99);
}

// Whoever was followed since the service was asked stays followed.
TEST_F(Polls, takeNoFollowingBack) {
  openFeed(TwoRooms);
  answer(Rooms, R"({"replaceList": [{"index": 0, "roomid": "70", "oldRoomid": "70", "follow": false}]})");
  answer(Follow, R"({"status": true})");
  // The poll goes out with a delay of 2 seconds, so its answer is still on the way when the button
  // is tapped.
  phone.http.delay = 2;
  phone.advance(9.7);
  // Makes sure that the poll was asked before the tap, or the test would prove nothing.
  ASSERT_EQ(phone.http.count(Rooms), 1);
  // The answer to the tap needs 0.3 seconds and overtakes the one to the poll.
  phone.http.delay = 0.3;
  phone.tap("关注");
  const auto buttons = [this] { return std::ranges::count(phone.texts(), "关注"); };
  // After 1 second the following has been confirmed. After 3 in all the poll's older "follow":
  // false has come too and must not bring the button back.
  for (const double seconds : {1, 2}) {
    phone.advance(seconds);
    EXPECT_EQ(buttons(), 0) << seconds;
  }
}

TEST_F(Polls, restWhileNobodyLooks) {
  openFeed(TwoRooms);
  // Another page on top covers the feed, which pauses both polls.
  phone.host.openPage({"other", {}, ""});
  phone.advance(30);
  EXPECT_EQ(phone.http.count(Streamers), 0);
  phone.host.navigator.close();
  // The overdue poll follows within a second of the return, the next one after the usual ten.
  for (const int times : {1, 2}) {  // at once, then as before
    phone.advance(times == 1 ? 1 : 10);
    EXPECT_EQ(phone.http.count(Streamers), times);
    EXPECT_EQ(phone.http.count(Rooms), times);
  }
}

TEST_F(Polls, areForNewerAppsAndOnlyIfTheyWant) {
  // 3984 is the lowest version that polls, and 0 seconds turns polling off even for a newer app.
  for (const auto& [version, seconds, asks] : {std::tuple{3983, 10., false}, {3984, 10., true}, {9000, 0., false}}) {
    LiveFixture other;
    other.phone.host.system.appVersion = version;
    other.phone.host.config.livePollSeconds = [seconds] { return seconds; };
    other.openFeed(TwoRooms);
    other.phone.advance(11);
    EXPECT_EQ(other.phone.http.count(Streamers) > 0, asks) << version << ' ' << seconds;
  }
}

// ---- Touches

// Cells serve other rows while people scroll.
TEST_F(Feed, hidesTheButtonOfWhoWasFollowedWhereverItStandsThen) {
  Record rooms = Value::list();
  for (int at = 0; at < 30; ++at)
    rooms.add(Value::map({{"kanuid", at}, {"roomid", at}, {"title", "房间" + std::to_string(at)}}));
  const Value data = Value::map({{"interest", Value::map({{"list_style", 17}, {"list", rooms}})}});
  // Different distances bring the tapped cell to different rows, or out of use.
  for (const double way : {300, 700, 1100, 1500, 1900}) {
    LiveFixture other;
    other.openFeed(toJson(data));
    auto& list = *other.phone.find<HostCollectionView>();
    const auto buttons = [&other] { return std::ranges::count(other.phone.texts(), "关注"); };
    const auto before = buttons();
    other.answer(Follow, R"({"status": true})");
    // Longer than the two scrolls of half a second each, so the answer comes when the list has
    // been away and is back at the start.
    other.phone.http.delay = 2;
    other.phone.tap("关注");
    for (const double offset : {way, 0.}) {
      list.scrollTo(offset, false);
      other.phone.advance(0.5);
    }
    other.phone.advance(2);
    // The list is where it was when the buttons were first counted, so exactly one may be missing.
    EXPECT_EQ(buttons(), before - 1) << way;
  }
}

TEST_F(Feed, saysEachTimeThatNoAnswerCame) {
  openFeed(TwoRooms);
  phone.http.fail(Follow);
  for (const std::size_t times : {1, 2}) {
    phone.tap("关注");
    phone.advance(1.1);
    // The toasts add up over the test, so the second failure has to bring a second one.
    EXPECT_EQ(phone.toasts.size(), times) << "the first word has gone by then";
  }
}

TEST_F(Feed, followsAStreamer) {
  openFeed(TwoRooms);
  // A refusal leaves the button as it is, and its message isn't shown.
  answer(Follow, R"({"status": false, "msg": "已达上限"})");
  phone.tap("关注");
  phone.advance(0.5);
  EXPECT_TRUE(phone.shows("关注"));
  EXPECT_TRUE(phone.toasts.empty());

  answer(Follow, R"({"status": true})");
  phone.tap("关注");
  phone.advance(0.5);
  const Value params = phone.http.last(Follow).params;
  // The streamer is named by kanuid 7, not by roomid 70.
  EXPECT_EQ(params["remoteid"].text() + ' ' + params["src"].text() + ' ' + params["refer_src"].text(), "7 m26002 nil");
  EXPECT_THAT(phone.toasts, ElementsAre("关注成功"));
  // The toast is there at once, while the button is given two more seconds to go.
  phone.advance(2);
  EXPECT_FALSE(phone.shows("关注"));
}

TEST_F(Feed, opensWhatARowLeadsTo) {
  // A tap_goto in the form of a link wins over the action. A web address there isn't opened, and
  // the action serves instead.
  openFeed(
      R"({"lists": [{"first_title": "甲", "tap_goto": "[|a|]", "action": "[|b|]"}, {"first_title": "乙", "tap_goto": "", "action": "[|c|]"},
                    {"first_title": "丙", "tap_goto": "https://live.example/stream", "action": "[|d|]"}]})");
  phone.tap("甲");
  phone.tap("乙");
  phone.tap("丙");
  // The closing words lead nowhere, so four taps open three links.
  phone.tap("已展示全部");
  EXPECT_THAT(phone.opened, ElementsAre("[|a|]", "[|c|]", "[|d|]"));
}

TEST_F(Feed, showsRoomsInRowsOfTheirOwn) {
  // This style gives each room a row with a button to enter. The living_text is left out there,
  // even for type 3.
  openFeed(R"({"interest": {"list_style": 18, "list": [
    {"roomid": 1, "first_title": "甲", "type": 3, "living_text": "昨天", "relationTypeIcon": "friends"}]}})");
  EXPECT_THAT(phone.texts(), testing::IsSupersetOf({"甲", "关注", "进入"}));
  EXPECT_FALSE(phone.shows("昨天"));
  EXPECT_TRUE(phone.findPicture("friends"));
}

TEST_F(Feed, hasAWayBackAndToTheSettings) {
  openFeed("{}");
  phone.tapPicture("set_dark");
  // Without a topButtonAction from the service the button leads to the settings page of
  // LiveSettings.
  EXPECT_THAT(phone.opened.back(), testing::StartsWith("[|goto_universal_velapage|https://"));
  answer(List, R"({"topButtonAction": "[|elsewhere|]"})");
  pullDown();
  phone.tapPicture("set_dark");
  EXPECT_EQ(phone.opened.back(), "[|elsewhere|]");
  phone.tapPicture("back_dark");
  // The feed was the only page, so going back leaves none.
  EXPECT_EQ(phone.host.navigator.top(), nullptr);
}

// ---- Covers that move

TEST_F(Feed, playsCoversWhileTheyAreInSight) {
  // The cover has both a still picture and a video, and the picture counts as found only while it
  // isn't faded out.
  openFeed(R"({"interest": {"list_style": 17, "list": [{"roomid": 1, "cover": "still", "cover_video": "moving"}]}})");
  phone.advance(1);
  EXPECT_FALSE(phone.findPicture("still")) << "the video has taken its place";
  leaveAndComeBack();
  // No time has passed since the return, so the picture is back before the video starts anew.
  EXPECT_TRUE(phone.findPicture("still"));
  phone.advance(1);
  EXPECT_FALSE(phone.findPicture("still"));
}

// ---- With the game's own service

TEST_F(Feed, livesOnByItself) {
  const auto service = service::serve(phone);
  phone.open("dynamic.vela");
  phone.advance(1);
  EXPECT_TRUE(phone.shows("2小时前直播过"));
  EXPECT_TRUE(phone.shows("弹一首给路过的你"));
  // Time for the polls to bring a streamer who has gone live and a room that takes the place of
  // another.
  phone.advance(30);
  EXPECT_FALSE(phone.shows("2小时前直播过")) << "she is live now";
  EXPECT_FALSE(phone.shows("弹一首给路过的你"));
  EXPECT_TRUE(phone.shows("即兴说唱，看见啥唱啥"));
  phone.tap("知夏");
  EXPECT_THAT(phone.opened.back(), HasSubstr("KXWolfMain.vela"));
}

TEST_F(Feed, staysAsPeopleHaveLeftIt) {
  const auto service = service::serve(phone);
  phone.open("dynamic.vela");
  phone.advance(1);
  // The heading between the two parts serves as a mark: each row added above moves it down.
  const auto others = [this] { return phone.find("你可能感兴趣的主播")->frameInWindow().y; };
  const double before = others();
  phone.tap("关注");
  phone.advance(2);
  // The new streamer joins the upper part only with a fresh first page.
  pullDown();
  EXPECT_GT(others(), before) << "one more is followed, and stands above them";
}

// ---- Reports

TEST_F(Feed, reportsWhatPeopleSee) {
  // The setting expects 5 recommended rooms, but the answer below holds one, which is reported as
  // count:1.
  phone.host.config.text = [](std::string_view, std::string_view key) {
    return key == "liveChannelApi" ? R"({"livingRecommend": {"index": 1, "count": 5}})" : "";
  };
  openFeed(
      R"({"lists": [{"type": 3, "action": "x"}, {"type": 2}], "interest": {"list_style": 17, "list": [{"roomid": 1, "action": "y"}]}})");
  const Value fault = phone.lastCall("statistics.trace");
  EXPECT_EQ(fault["subtype"].text(), "liveHomeDataError");
  EXPECT_EQ(fault["record"]["ext"].text(), "index:0 count:1 errorType:2 status:0");
  // One streamer and the room have an action, the other streamer has none.
  EXPECT_EQ(phone.count("statistics.log"), 2) << "rows without an action are not counted";
  // The room was logged last. Its "live" is the text "0", as rooms don't tell whether somebody is
  // live.
  EXPECT_EQ(toJson(phone.lastCall("statistics.log")),
            R"({"live":"0","log_type":"kz_live_home_index_show_pv","logInfo":"y"})");
  leaveAndComeBack();
  // The page has appeared twice by now but may be reported once.
  EXPECT_EQ(phone.count("statistics.pageAppear"), 1);
}

}  // namespace
}  // namespace kx::live
