/*
 * Opens whole pages on a simulated phone, touches them as a reader would, and looks at the texts
 * in sight, the requests sent and the events posted. A test first sets what the service answers
 * for an address, then opens a page by its script; time passes only through advance and the
 * helpers that call it, so delays can be stopped halfway. Answers can be held, failed or replaced
 * between two steps, and that order is what many of the tests are about. LostWave adds a wave
 * whose sending got no answer, looked for from two tabs.
 */
#include "nimbus/pages/feed/FeedPage.h"

#include <algorithm>

#include "local_service/attach.h"
#include "nimbus/core/FeedConfig.h"
#include "nimbus/core/NimbusFixture.h"
#include "platform/services/HostConfig.h"
#include "platform/services/HostNavigator.h"
#include "platform/services/TextStore.h"

namespace kx::nimbus {
namespace {

using testing::Each;
using testing::ElementsAre;

// Keys for setting answers and counting requests: Hot and Newest are the two tabs of the feed,
// Trends and Categories belong to the page of topics.
constexpr std::string_view Hot = "v4/nimbus/feed/recommend", Newest = "v4/nimbus/feed/newest",
                           Join = "v4/nimbus/register/indexV2", Trends = "v4/nimbus/feed/trends",
                           Categories = "v4/nimbus/feed/trends/category";

// The helpers let time pass after what they do, so the result can be looked at right away.
class FeedPageTest : public NimbusFixture {
 protected:
  using NimbusFixture::NimbusFixture;

  // Half a second is enough for answers without delay. Tests that set a longer delay find the page
  // still loading when this returns.
  void open(std::string_view script = "NimbusFeedMsgPage.vela", Value params = {}) {
    phone.open(script, std::move(params));
    phone.advance(0.5);
  }
  // Each turn drags by 480 points and then waits a second for the list to rest.
  void scrollDown(int screens = 1) {
    for (int i = 0; i < screens; ++i) {
      phone.drag({187, 640}, {187, 160}, 0.4);
      phone.advance(1);
    }
  }
  // Sends the event as the scripts would. The 0.3 seconds are longer than the 0.2 after which
  // autoRefresh asks, so such a request has gone out on return.
  void news(std::string_view name, const Value& payload) {
    phone.host.events.post(name, eventMessage(payload, ScriptSide, NativeSide));
    phone.advance(0.3);
  }
  // Ids of the posts in sight, from top to bottom.
  std::vector<std::string> shown() const {
    // Relies on the fixture's texts beginning with "post ": the five letters are cut off, and
    // "post hot 1" gives "hot 1".
    std::vector<std::string> ids;
    for (const std::string& text : phone.texts()) {
      if (text.starts_with("post ")) ids.push_back(text.substr(5));
    }
    return ids;
  }
};

// Every theme that the small service sends, read to the end.
TEST_F(FeedPageTest, showsEveryKindOfPost) {
  // The local service must outlive the test's steps, so it is kept in a variable though it isn't
  // used again.
  const auto service = service::serve(phone);
  open();
  std::vector<std::string> seen;
  // Texts are gathered at every stop, because phone.texts() tells only what is in sight. The drags
  // of 200 points are shorter than the screen, so no card is skipped.
  for (int i = 0; i < 30; ++i) {
    for (const std::string& text : phone.texts()) seen.push_back(text);
    phone.drag({187, 600}, {187, 400}, 1);
    phone.advance(1);
  }
  for (const std::string text :
       {"小云穹公约更新：对每一颗星星温柔一点", "煮一碗面", "18\"", "云穹热议", "4人回复", "去看回复 3条",
        "好朋友借了钱一直没提，我该怎么开口？", "去听听", "它终于想明白了：这个两脚兽，是自己猫。", "去看看", "加入 ›",
        "25人", "到达了小云穹的尽头"}) {
    EXPECT_THAT(seen, testing::Contains(text));
  }
  // The latest request is the second page. Index, pageInfo and source are joined for one
  // comparison; the source is user because scrolling asked for it.
  const Value& second = phone.http.last(Hot).params;
  EXPECT_EQ(second["index"].text() + second["pageInfo"].text() + second["source"].text(), "12p1user");
  EXPECT_EQ(second["nimbusVersion"].text() + second["is_vela"].text() + second["vela_version"].text(), "31bundle");
}

// The window grows with the screen; the tab in sight stays where it is.
TEST_F(FeedPageTest, fillsAPhoneThatIsUnfolded) {
  phone.http.on(Hot, feed(posts({"1"})));
  // A card of theme 12 with two options that have pictures, so that the width of the options can
  // be measured too.
  const Value vote = post("3", 12, R"({"voteInfo": {"icon": "i", "type": 1, "options": [
      {"text": "a", "img": {"small": "a.png"}}, {"text": "b", "img": {"small": "b.png"}}]}})");
  phone.http.on(Newest, feed(Value::list({post("2"), vote})));
  open();
  phone.tap("最新");
  phone.advance(1);
  const Size unfolded{700, 812};
  // The host's screen size changes before the window does, so that whatever reads it during the
  // resize finds the new one.
  phone.host.system.screen = unfolded;
  phone.window().resize(unfolded);
  phone.advance(0.5);
  EXPECT_THAT(shown(), ElementsAre("2", "3"));
  const Rect text = phone.find("post 2")->frameInWindow();
  // The margins stay 15 points wide: 700 - 15 = 685 on the right.
  EXPECT_EQ(text.x, 15);
  EXPECT_EQ(text.right(), 685);
  const Size picture = phone.findPicture("a.png")->size();
  // A picture that kept the width of the narrow screen would fail here; the next line wants it
  // square still.
  EXPECT_GT(picture.width, 300);
  EXPECT_EQ(picture.height, picture.width) << "of an option";
}

TEST_F(FeedPageTest, asksForAPageOnceAndShowsAPostOnce) {
  // Post 1 comes twice in one page, and post 2 would come again with a second page. As remain is
  // 0, that page must not be asked for, which the count of 1 proves.
  phone.http.on(Hot, [](const auto& request) {
    return request.params["index"].text() == "0" ? feed(posts({"1", "1", "2"}), 0) : feed(posts({"2"}), 0);
  });
  open();
  EXPECT_THAT(shown(), ElementsAre("1", "2"));
  EXPECT_TRUE(phone.shows("到达了小云穹的尽头"));
  EXPECT_EQ(phone.http.count(Hot), 1);

  news("event_feed_delete_finish", Value::map({{"feedid", "1"}}));
  EXPECT_THAT(shown(), ElementsAre("2"));

  // The new post goes on top without a request, and bears the name of the current user, whom
  // published() puts in as its writer.
  news("event_publish_feed_finish", Value::map({{"feedid", "3"}, {"content", "post 3"}, {"theme", 0}}));
  EXPECT_THAT(shown(), ElementsAre("3", "2"));
  EXPECT_TRUE(phone.shows("Me"));
}

// The service sends them without their worry: whoever asked may hide or delete that.
TEST_F(FeedPageTest, keepsAnswersWhoseWorryHasGone) {
  // Post 2 answers post 1. Hiding 1 takes its own card away but must leave the answer.
  phone.http.on(Hot, feed(Value::list({post("1", 3), post("2", 4, R"({"refFeedId": "1"})"), post("3")})));
  open();
  news(Noti::FeedHidden, Value::map({{"feedid", "1"}}));
  EXPECT_THAT(shown(), ElementsAre("2", "3"));
}

// By the names that they have now, also below what others wrote and above what is written next.
TEST_F(FeedPageTest, callsPeopleByTheirNewNames) {
  // The names are in two places: as writers of posts and above comments. Both must change,
  // whichever card they are on.
  const Value own = post("1", 0, R"({"userVo": {"userId": "7", "name": "Me"}, "commentList": [
      {"commentid": "a", "content": "first", "user": {"userId": "7", "name": "Me"}},
      {"commentid": "b", "content": "second", "user": {"userId": "9", "name": "Ada"}}]})");
  phone.http.on(Hot, feed(Value::list({own, post("2")})));
  open();
  const auto count = [this](std::string_view name) { return std::ranges::count(phone.texts(), name); };
  // Four names before the change, so the zeros below can't come from names that were never shown.
  ASSERT_EQ(count("Me") + count("Ada"), 4);
  news(Noti::RefreshProfileName, Value::map({{"name", "Moon"}}));
  news(Noti::RemarkName, Value::map({{"uid", "9"}, {"data", "Sis"}}));
  // The first round looks at what the events changed in sight. The resize at its end fills the
  // rows again, so the second round shows that the stored posts have changed as well.
  for (const std::string_view when : {"at once", "when the rows are filled again"}) {
    EXPECT_EQ(count("Me") + count("Ada"), 0) << when;
    EXPECT_EQ(count("Moon"), 2) << when;
    EXPECT_EQ(count("Sis"), 2) << when;
    phone.unfold({375, 700});
  }
  // The third Moon is the writer of the new post, so the user's own record has the new name too.
  news("event_publish_feed_finish", Value::map({{"feedid", "3"}, {"content", "post 3"}, {"theme", 0}}));
  EXPECT_EQ(count("Moon"), 3);
}

TEST_F(FeedPageTest, keepsAPostWhereItWasShownFirst) {
  const auto service = service::serve(phone);
  open();
  // The post is sent through the local service itself, so that a later refresh can bring the same
  // post that the event has shown.
  const Value sent = service->answer("v4/nimbus/feed/send", Value::map({{"content", "post mine"}}))["data"];
  news("event_publish_feed_finish", sent);
  const auto placeOf = [this](std::string_view text) { return phone.find(text)->frameInWindow().y; };
  // A larger y is further down: the new post lies below the card with 收听, not at the very top.
  EXPECT_GT(placeOf("post mine"), placeOf("收听"));
  // A pull by 300 points loads the list anew; the post must not jump to another place.
  phone.drag({187, 200}, {187, 500}, 1);
  phone.advance(2);
  EXPECT_GT(placeOf("post mine"), placeOf("收听")) << "loaded anew";
}

TEST_F(FeedPageTest, keepsItsTopicsWhenSomebodyPublishes) {
  // The topics are a card without a feedid, in the same list as the posts. A new post must be put
  // in without pushing that card out.
  const Value topics = parseJson(R"({"theme": 10, "title": "Talk", "lists": [{"text": "Tea or coffee?"}]})");
  phone.http.on(Hot, feed(Value::list({post("1"), topics})));
  open();
  news("event_publish_feed_finish", Value::map({{"feedid", "2"}, {"content", "post 2"}}));
  EXPECT_THAT(shown(), ElementsAre("2", "1"));
  EXPECT_TRUE(phone.shows("Tea or coffee?"));
}

TEST_F(FeedPageTest, takesItsKeyboardAway) {
  phone.http.on(Hot, feed(posts({"1"})));
  open();
  // The event opens the keyboard for the post it names; leaving the page must drop the focus.
  news("NIMBUS_VOTE_COMMEND_SHOW_KEYBOARD", Value::map({{"feedId", "1"}, {"commentNum", 2}}));
  EXPECT_TRUE(phone.window().typing());
  phone.window().disappear();
  EXPECT_FALSE(phone.window().typing());
}

// A list that moves by itself says nothing of its readers.
TEST_F(FeedPageTest, recordsThatAFingerHasMovedItOnce) {
  // Twelve posts, so that the list can move and the ninth starts out of sight.
  phone.http.on(Hot, feed(posts({"1", "2", "3", "4", "5", "6", "7", "8", "9", "10", "11", "12"})));
  open();
  const auto isRecorded = [this] { return phone.lastCall("statistics.task")["require_id"].text() == "16307"; };
  // 30 points are below the 45 from which a slide is recorded.
  phone.drag({187, 400}, {187, 370}, 1);
  phone.advance(1);
  // The keyboard for post 9 makes the list scroll there by itself. The check for 9 below proves
  // that it moved, and still nothing may be recorded.
  news(Noti::VoteKeyboard, Value::map({{"feedId", "9"}, {"commentNum", 1}}));
  phone.advance(1);
  phone.window().dropFocus();
  phone.advance(1);
  EXPECT_THAT(shown(), testing::Contains("9"));
  EXPECT_FALSE(isRecorded());
  // 100 points by a finger are recorded. The next slide is not, as no refresh has come between.
  phone.drag({187, 400}, {187, 300}, 1);
  phone.advance(1);
  EXPECT_TRUE(isRecorded());
  const int before = phone.count("statistics.task");
  scrollDown();
  EXPECT_EQ(phone.count("statistics.task"), before);
}

TEST_F(FeedPageTest, fillsAShortFirstPageUpBeforeItShowsIt) {
  // A first page of 2 with remain 1 is short. An empty pageInfo marks the first request; the
  // second page repeats post 2.
  phone.http.on(Hot, [](const auto& request) {
    return request.params["pageInfo"].text().empty() ? feed(posts({"1", "2"}), 1) : feed(posts({"2", "3"}), 0);
  });
  // With a second per answer the first page comes at 1 and the next at 2. The first look is at
  // 1.5, when two posts are there but held back; the second is at 2.5, when both pages are shown
  // as one.
  phone.http.delay = 1;
  open();
  phone.advance(1);
  EXPECT_THAT(shown(), ElementsAre());
  phone.advance(1);
  EXPECT_THAT(shown(), ElementsAre("1", "2", "3"));
}

TEST_F(FeedPageTest, showsAShortFirstPageAloneWhenTheNextIsLost) {
  phone.http.on(Hot, [this](const auto& request) {
    // The failure is set by a posted task, so it comes after this first answer and meets the
    // second request.
    if (request.params["pageInfo"].text().empty())
      phone.page().post(phone.page().life(), [this] { phone.http.fail(Hot); });
    return feed(posts({"1", "2"}), 1);
  });
  phone.http.delay = 0.1;
  open();
  phone.advance(5);
  EXPECT_THAT(shown(), ElementsAre("1", "2"));
  // The lost page may be asked for again, but not over and over during the five seconds.
  EXPECT_LE(phone.http.count(Hot), 3);
  // The line is back. Scrolling goes on from the page that was held, and the new post is added
  // below it.
  phone.http.on(Hot, feed(posts({"3"}), 0));
  phone.drag({187, 500}, {187, 300});
  phone.advance(1);
  EXPECT_THAT(shown(), ElementsAre("1", "2", "3"));
}

TEST_F(FeedPageTest, showsAShortFirstPageAloneWhenTheNextBringsNoData) {
  // The topics page needs its categories before it can ask for posts.
  phone.http.on(Categories, ok(parseJson(R"({"categories": [{"id": "a", "name": "Love"}]})")));
  const Value first = feed(posts({"1", "2"}), 1);
  for (const auto& [script, path] : {std::pair{"NimbusFeedMsgPage.vela", Hot}, {"NimbusHotListView.vela", Trends}}) {
    // Two ways of bringing nothing: no data at all, and a list where a map is expected. Either
    // must count as an empty second page.
    for (const char* const second : {R"({"ec": 0})", R"({"ec": 0, "data": []})"}) {
      phone.http.on(path, [&](const auto& request) {
        const bool isFirst = request.params["pageInfo"].text().empty();
        return isFirst ? ok(first["data"].copy().set("trendsId", "a")) : parseJson(second);
      });
      open(script);
      // Pulling makes a refresh, so the held page is tested for it too, not just for the first
      // opening.
      phone.drag({187, 250}, {187, 600}, 0.5);
      phone.advance(2);
      EXPECT_THAT(shown(), ElementsAre("1", "2")) << script << second;
      EXPECT_EQ(std::ranges::count(phone.texts(), "到达了小云穹的尽头"), 1) << script << second;
    }
  }
}

TEST_F(FeedPageTest, turnsBetweenWhatIsLikedAndWhatIsNew) {
  phone.http.on(Hot, feed(posts({"1"})));
  phone.http.on(Newest, feed(posts({"2"})));
  open();
  phone.tap("最新");
  phone.advance(1);
  EXPECT_THAT(shown(), ElementsAre("2"));
  // A swipe to the right turns back to the first tab.
  phone.drag({80, 400}, {330, 400});
  phone.advance(1);
  EXPECT_THAT(shown(), ElementsAre("1"));
  phone.tap("最新");
  phone.advance(1);
  EXPECT_EQ(phone.http.count(Newest), 1) << "a list that has posts is not loaded again";
  // A tenth of a second lies between the taps, so the second comes while the pages may still be
  // turning.
  phone.tap("热门");
  phone.advance(0.1);
  phone.tap("最新");
  phone.advance(1);
  EXPECT_THAT(shown(), ElementsAre("2")) << "the last of two quick taps counts";

  // An answer for a list that has been left meanwhile is nobody's.
  phone.http.hold(Newest);
  // The event refreshes the tab in sight, and its id must go out with that request.
  news("NIMBUS_BUSINESS_INSERT_TOPFEEDID", Value::map({{"topFeedId", "123"}}));
  EXPECT_EQ(phone.http.last(Newest).params["topFeedId"].text(), "123");
  // He leaves before the answer. It then belongs to a list that is no longer current, isWanted
  // refuses it, and post 9 is never shown.
  phone.tap("热门");
  phone.advance(1);
  phone.http.answer(Newest, feed(posts({"9"})));
  phone.tap("最新");
  phone.advance(1);
  EXPECT_THAT(shown(), ElementsAre("2"));
}

TEST_F(FeedPageTest, givesWhoTurnsToAndFroTheFirstAnswer) {
  phone.http.on(Hot, feed(posts({"1"})));
  phone.http.hold(Newest);
  open();
  // Five taps end on the new posts. Each turn to them finds the first question still on its way,
  // so no other is sent, and its answer is accepted because its list is in sight again.
  for (const char* tab : {"最新", "热门", "最新", "热门", "最新"}) phone.tap(tab), phone.advance(1);
  EXPECT_EQ(phone.http.count(Newest), 1);
  phone.http.answer(Newest, feed(posts({"2"})));
  phone.advance(1);
  EXPECT_THAT(shown(), ElementsAre("2"));
}

TEST_F(FeedPageTest, hasOneListWhenTheServiceWantsItSo) {
  // The preference holds for this opening. The page sets it anew afterwards, as the last line
  // checks.
  phone.host.preferences.set("home_main_nimbus_hide_new_feed", "1");
  phone.http.on(Hot, feed(posts({"1"})));
  open();
  EXPECT_FALSE(phone.shows("最新"));
  EXPECT_THAT(shown(), ElementsAre("1"));
  EXPECT_EQ(phone.host.preferences.get("home_main_nimbus_hide_new_feed", ""), "0") << "from the next time on";
}

TEST_F(FeedPageTest, isFreshAgainAfterAQuarterOfAnHour) {
  phone.http.on(Hot, feed(posts({"1"})));
  open();
  // The second number is the total of requests: 14 minutes away add none, 16 minutes add one.
  for (const auto& [minutes, requests] : {std::pair{14, 1}, {16, 2}}) {
    phone.window().disappear();
    phone.advance(minutes * 60);
    phone.window().appear();
    phone.advance(1);
    EXPECT_EQ(phone.http.count(Hot), requests) << minutes;
  }
}

TEST_F(FeedPageTest, goesOnWithTheVoiceOfTheLastHour) {
  // Minutes since the voice was heard, whether the user is in a room, and how often it plays. 59
  // minutes are recent enough unless he is in a room; 61 are too many.
  for (const auto& [minutes, isInRoom, plays] : {std::tuple{59, true, 0}, {59, false, 1}, {61, false, 0}}) {
    phone.host.nimbus.businessConflict = [isInRoom] { return isInRoom; };
    const std::string then = std::to_string(std::int64_t(phone.host.unixTime()) - minutes * 60);
    phone.host.sharedState.set("Nimbus_Audio_Playing", toJson(Value::map({{"audioUrl", "a"}, {"time", then}})));
    phone.calls.clear();
    open();
    // With the half second of open() this is 3.5, just past the 3 after which the page resumes a
    // voice.
    phone.advance(3);
    EXPECT_EQ(phone.count("nimbus.playAudio"), plays) << minutes;
  }
}

TEST_F(FeedPageTest, interruptsNoVoiceThatIsHeard) {
  const std::string then = std::to_string(std::int64_t(phone.host.unixTime()) - 60);
  phone.host.sharedState.set("Nimbus_Audio_Playing", toJson(Value::map({{"audioUrl", "old"}, {"time", then}})));
  phone.http.on(Hot, feed(Value::list({post("1", 1, R"({"audioFeedVo": {"guid": "new", "duration": 8}})")})));
  open();
  // The tap starts another voice before the three seconds are over. When they are, the old one
  // must not take its place.
  phone.tap("8\"");
  phone.advance(4);
  EXPECT_EQ(phone.lastCall("nimbus.playAudio")["audioUrl"].text(), "new");
}

// Whoever has silenced the voice of the last visit hears it no more on the next page.
TEST_F(FeedPageTest, goesOnWithTheVoiceOfTheLastVisitOnce) {
  const std::string then = std::to_string(std::int64_t(phone.host.unixTime()) - 60);
  phone.host.sharedState.set("Nimbus_Audio_Playing", toJson(Value::map({{"audioUrl", "old"}, {"time", then}})));
  open();
  phone.advance(4);
  ASSERT_EQ(phone.count("nimbus.playAudio"), 1);
  // The user silences the voice. The count must stay at 1 on the pages opened after that.
  phone.host.nimbus.setPlaying(false);
  for (int i = 0; i < 2; ++i) {
    open("NimbusHotListView.vela");
    phone.advance(4);
    EXPECT_EQ(phone.count("nimbus.playAudio"), 1);
    phone.page().close();  // with the last feed the player forgets its voice
    // Lets the closing take effect before the next page opens.
    phone.turn();
  }
}

TEST_F(FeedPageTest, saysOnceThatThereAreNoMeteorsLeft) {
  phone.http.on("v4/nimbus/star/reward", refusal(406, "流星不足"));
  phone.http.on(Hot, feed(Value::list({post("1", 0, R"({"lightNum": 5})"), post("2", 0, R"({"lightNum": 6})")})));
  open();
  // Set after opening, so the page itself loads at once. The taps come at 0 and 1 and the refusals
  // at 2 and 3, so both requests are out before the first refusal is known.
  phone.http.delay = 2;
  phone.tap("5");
  phone.advance(1);
  phone.tap("6");
  phone.advance(4);
  EXPECT_EQ(phone.http.count("v4/nimbus/star/reward"), 2);
  EXPECT_EQ(std::ranges::count(phone.texts(), "你的流星不足"), 1);
}

// Not all meteors were sent, and the giver has left the page.
TEST_F(FeedPageTest, saysLateHowManyMeteorsArrived) {
  constexpr std::string_view Reward = "v4/nimbus/star/reward";
  phone.http.on(Hot, feed(Value::list({post("1", 0, R"({"lightNum": 5})")})));
  // Accepted but with no meteor arrived is told as a failure; one arrived is told by silence. Code
  // 406 has a text of its own, any other refusal shown here uses the service's.
  const struct {
    Value reply;
    std::vector<std::string> told;
  } cases[] = {{ok(Value::map({{"status", 1}, {"starCount", 0}})), {"打赏失败"}},
               {ok(Value::map({{"status", 1}, {"starCount", 1}})), {}},
               {refusal(406), {"你的流星不足"}},
               {refusal(500, "稍后再试"), {"稍后再试"}}};
  for (const auto& each : cases) {
    phone.toasts.clear();
    // Held, so that the answer comes after the page has been closed. The message must appear all
    // the same.
    phone.http.hold(Reward);
    open();
    phone.tap("5");
    phone.page().close();
    phone.advance(1);
    phone.http.answer(Reward, each.reply);
    phone.advance(1);
    EXPECT_EQ(phone.toasts, each.told);
  }
}

TEST_F(FeedPageTest, countsAMeteorOnceForWhoPullsBeforeTheAnswer) {
  constexpr std::string_view Reward = "v4/nimbus/star/reward";
  const auto withMeteors = [](int count) {
    return feed(Value::list({post("1", 0, toJson(Value::map({{"lightNum", count}})))}));
  };
  // Without a pull the count stays 5 until the answer and then becomes 6. With one, the refreshed
  // post already says 6, and the answer must not make it 7.
  for (const bool pulls : {false, true}) {
    phone.http.on(Hot, withMeteors(5));
    open();
    phone.http.hold(Reward);
    phone.tap("5");
    phone.advance(0.5);
    phone.http.on(Hot, withMeteors(6));
    if (pulls) phone.drag({187, 200}, {187, 500});
    phone.advance(1);
    EXPECT_TRUE(phone.shows(pulls ? "6" : "5"));
    phone.http.answer(Reward, ok(Value::map({{"status", 1}, {"starCount", 1}})));
    phone.advance(1);
    EXPECT_TRUE(phone.shows("6")) << (pulls ? "after a pull" : "");
  }
}

TEST_F(FeedPageTest, showsWhatWasDoneThoughNoAnswerCame) {
  constexpr std::string_view Like = "v4/nimbus/feed/like", Post = "v4/nimbus/feed/profile",
                             Send = "v4/nimbus/feed/send", Profile = "v4/nimbus/user/profile";
  phone.http.on(Hot, feed(Value::list({post("1", 0, R"({"likeNum": 3})")})));
  open();
  // Both the like and the look at the post fail, so nothing is known: the user is told, and the
  // heart stays empty.
  phone.http.fail(Like);
  phone.http.fail(Post);
  phone.tap("3");
  phone.advance(1);
  EXPECT_THAT(phone.toasts, ElementsAre("网络请求失败，请稍后重试"));
  EXPECT_FALSE(phone.findPicture("nimbus_liked"));
  // Now the post can be read, and it says that the like arrived. The card follows it, and the
  // count of 1 shows that the like was not sent twice.
  phone.http.on(Post, ok(parseJson(R"({"feedid": "1", "likeNum": 4, "isLike": 1})")));
  phone.advance(5);
  EXPECT_TRUE(phone.findPicture("nimbus_liked"));
  EXPECT_TRUE(phone.shows("4"));
  EXPECT_EQ(phone.http.count(Like), 1);

  phone.open("NimbusPublishWave.vela");
  phone.advance(1);
  phone.type("hi");
  phone.http.fail(Send);
  phone.http.fail(Profile);
  phone.tap("发送");
  phone.advance(2);
  EXPECT_THAT(shown(), ElementsAre("1"));
  // The wave is out although its sending failed. As soon as the profile can be read again, the
  // feed looks and finds it, without a second sending.
  phone.http.on(Hot, feed(posts({"2", "1"})));
  phone.http.on(Profile, ok(Value::map()));
  phone.advance(5);
  EXPECT_THAT(shown(), ElementsAre("2", "1"));
  EXPECT_EQ(phone.http.count(Send), 1);
}

// When the line is back, the feed looks whether his wave is out.
TEST_F(FeedPageTest, leavesWhoReadsOnHisPlaceAfterALostWave) {
  constexpr std::string_view Send = "v4/nimbus/feed/send", Profile = "v4/nimbus/user/profile";
  // Twenty posts, so that scrolling leaves the top and no short page is filled up.
  Record rows = Value::list();
  for (int i = 0; i < 20; ++i) rows.add(post(std::to_string(i)));
  phone.http.on(Hot, feed(rows));
  phone.http.fail(Send);
  phone.http.fail(Profile);
  open();
  open("NimbusPublishWave.vela");
  phone.type("hi");
  phone.tap("发送");
  phone.advance(2);
  scrollDown();
  phone.advance(1);  // until the list rests
  const std::vector<std::string> read = shown();
  phone.http.on(Profile, ok(Value::map()));
  phone.advance(20);
  // The event proves that the wave was looked for. The list must not have moved for it, as
  // lookAgain wants the list at its top.
  EXPECT_EQ(countPosted(Noti::FeedPublished), 1);
  EXPECT_EQ(shown(), read);
}

// He writes it while he reads on. Told to look at his waves before he sends it again, he goes back up.
TEST_F(FeedPageTest, showsALostWaveToWhoeverGoesBackUp) {
  constexpr std::string_view Send = "v4/nimbus/feed/send", Profile = "v4/nimbus/user/profile";
  // The feed that contains his wave is prepared here, but given to the service only after the
  // sending has failed.
  Record rows = Value::list(), withHis = Value::list();
  withHis.add(post("his"));
  for (int i = 0; i < 20; ++i) rows.add(post(std::to_string(i))), withHis.add(rows[i]);
  const struct {
    const char* script;
    bool isBroken;  // else that answer alone is lost
  } cases[] = {{"NimbusFeedMsgPage.vela", false}, {"NimbusFeedMsgPage.vela", true}, {"NimbusFeedPage.vela", false}};
  for (const auto& [script, isBroken] : cases) {
    SCOPED_TRACE(testing::Message() << script << isBroken);
    phone.toasts.clear();
    phone.http.on(Hot, feed(rows));
    open(script);
    scrollDown();
    open("NimbusPublishWave.vela");
    phone.type("hi");
    phone.http.fail(Send);
    // With the profile failing as well the whole line is down; otherwise just the answer to the
    // sending is lost.
    if (isBroken) phone.http.fail(Profile);
    phone.tap("发送");
    phone.advance(2);
    EXPECT_THAT(phone.toasts, ElementsAre("网络异常，重新发送前请先查看电波"));
    phone.http.on(Hot, feed(withHis));
    phone.http.on(Profile, ok(Value::map()));
    phone.advance(10);
    // One drag of 450 points is less than the 480 that scrollDown dragged, so a second is needed
    // to be sure of the top.
    for (int i = 0; i < 2; ++i) {
      phone.drag({187, 200}, {187, 650}, 1);
      phone.advance(2);
    }
    EXPECT_EQ(shown().front(), "his");
  }
}

// He has looked at both tabs, and reads on in the first one.
class LostWave : public FeedPageTest {
 protected:
  static constexpr std::string_view Send = "v4/nimbus/feed/send", Profile = "v4/nimbus/user/profile";

  // Leaves the second tab loaded and at its top, the first one scrolled down. What it shows is
  // kept in read, for checks that the reader's place is untouched.
  void begin() {
    answer({"first"});
    open();
    turnTo("最新");
    turnTo("热门");
    scrollDown();
    phone.advance(1);  // until the list rests
    read = shown();
  }
  // Gives both tabs the named posts first and then twenty of their own, called hot or new, so a
  // test can tell which tab it sees.
  void answer(std::initializer_list<std::string_view> first) {
    for (const std::string_view path : {Hot, Newest}) {
      Record rows = posts(first).copy();
      for (int i = 0; i < 20; ++i) rows.add(post((path == Hot ? "hot " : "new ") + std::to_string(i)));
      phone.http.on(path, feed(rows));
    }
  }
  void turnTo(std::string_view tab) {
    phone.tap(tab);
    phone.advance(1);
  }
  // Sending and profile fail, so nobody knows whether the wave is out. The answers with his wave
  // are set last, after the sending has failed.
  void loseWave() {
    phone.http.fail(Send);
    phone.http.fail(Profile);
    open("NimbusPublishWave.vela");
    phone.type("hi");
    phone.tap("发送");
    phone.advance(2);
    answer({"his", "another"});
  }
  void waitForLine() {
    phone.http.on(Profile, ok(Value::map()));
    // Steps of 0.05 seconds, for at most 400 × 0.05 = 20, end right after the event. That lets a
    // test act before the answers that the event leads to.
    for (int i = 0; i < 400 && countPosted(Noti::FeedPublished) == 0; ++i) phone.advance(0.05);
  }
  void goUp() {
    for (int i = 0; i < 2; ++i) phone.drag({187, 200}, {187, 650}, 1), phone.advance(2);
  }
  std::vector<std::string> read;
};

TEST_F(LostWave, showsItselfInWhicheverTabItsWriterLooks) {
  begin();
  loseWave();
  waitForLine();
  // This tab is at its top, so turning to it is enough to look. The first tab is scrolled down and
  // has to wait until he goes up.
  turnTo("最新");
  EXPECT_EQ(shown().front(), "his");
  turnTo("热门");
  EXPECT_EQ(shown(), read) << "he keeps his place";
  goUp();
  EXPECT_EQ(shown().front(), "his");
  // Both lists have looked for the one lost wave by now, so turning between them must cost no
  // request.
  const int asked = phone.http.count(Hot) + phone.http.count(Newest);
  turnTo("最新");
  turnTo("热门");
  EXPECT_EQ(phone.http.count(Hot) + phone.http.count(Newest), asked) << "each list has looked";
}

TEST_F(LostWave, takesNobodysPlace) {
  begin();
  turnTo("最新");
  loseWave();
  // The tab in sight is at its top and asks as soon as the line is back, but its answer is kept
  // waiting.
  phone.http.hold(Newest);
  waitForLine();
  turnTo("热门");
  EXPECT_EQ(shown(), read) << "he turns as soon as the line is back";
  turnTo("最新");
  // He scrolls while that question is pending. Its answer must then be dropped, even though the
  // tab is the current one.
  scrollDown();
  phone.advance(1);
  read = shown();
  while (phone.http.answer(Newest, feed(posts({"his"})))) phone.advance(0.5);
  EXPECT_EQ(shown(), read) << "he reads on before the answer comes";
  // The dropped answer doesn't count as having looked, so going up asks again.
  answer({"his", "another"});
  goUp();
  EXPECT_EQ(shown().front(), "his");
}

TEST_F(LostWave, waitsForNoAnswerThatIsOlder) {
  begin();
  phone.http.hold(Newest);
  turnTo("最新");
  // A pull sends a refresh that stays unanswered. It was asked before the wave was lost, so its
  // answer couldn't be relied on to contain it.
  phone.drag({187, 200}, {187, 500});
  phone.advance(1);
  turnTo("热门");
  const int asked = phone.http.count(Newest);
  loseWave();
  waitForLine();
  turnTo("最新");
  // Exactly one more: the pending question covers 0 lost waves and there is 1, so it is not waited
  // for. loseWave has replaced the hold, and the new one is answered.
  EXPECT_EQ(phone.http.count(Newest), asked + 1);
  EXPECT_EQ(shown().front(), "his");
}

// The line breaks once more. Whoever waits at the top is told, and finds the wave when he looks again.
TEST_F(LostWave, isLookedForUntilAnAnswerComes) {
  begin();
  goUp();
  loseWave();
  // Set after loseWave, which had given this address a good answer.
  phone.http.fail(Hot);
  // The failed sending has left its own message, which must not be counted below.
  phone.toasts.clear();
  waitForLine();
  phone.advance(1);
  EXPECT_THAT(phone.toasts, ElementsAre("网络请求失败，请稍后重试"));
  answer({"his", "another"});
  // Turning away and back is an occasion to look again, because the failed answer has not raised
  // what the list has looked for.
  turnTo("最新");
  turnTo("热门");
  EXPECT_EQ(shown().front(), "his");
}

// The line comes back and breaks again while he reads a post.
TEST_F(LostWave, isLookedForWhenItsWriterComesBack) {
  begin();
  goUp();
  loseWave();
  phone.http.fail(Hot);
  // The feed is covered by the post's page, yet hears the event and asks, and that request fails.
  // Coming back makes the window appear, which looks once more.
  phone.tap("post hot 1");
  phone.advance(1);
  waitForLine();
  phone.advance(1);
  answer({"his", "another"});
  phone.back();
  phone.advance(1);
  EXPECT_EQ(shown().front(), "his");
}

TEST_F(LostWave, isAskedForOnceByEachPull) {
  begin();
  goUp();
  loseWave();
  // Here an answer comes, but it is a refusal. The first look shows its message, which is cleared
  // before the pull.
  phone.http.on(Hot, refusal(5, "busy"));
  waitForLine();
  phone.advance(5);
  phone.toasts.clear();
  // A pull refreshes the list and also moves it back to its top, and both could ask for the lost
  // wave. One message proves that one request was made.
  phone.drag({187, 200}, {187, 500});
  phone.advance(5);
  EXPECT_THAT(phone.toasts, ElementsAre("busy"));
}

TEST_F(LostWave, looksOnceWhereThereIsNothing) {
  begin();
  loseWave();
  // An empty feed is an answer as well. Having looked once and found nothing, the tab must not ask
  // again at each of the four turns.
  phone.http.on(Newest, feed(posts({})));
  waitForLine();
  turnTo("最新");
  const int asked = phone.http.count(Newest);
  for (const char* tab : {"热门", "最新", "热门", "最新"}) turnTo(tab);
  EXPECT_EQ(phone.http.count(Newest), asked);
}

// ---- Visitors

TEST_F(FeedPageTest, asksVisitorsToJoin) {
  // user(0) is a visitor. More posts remain, but his list ends after one page with the invitation
  // to join.
  phone.http.on(Hot, feed(posts({"1"}), 1, user(0)));
  phone.http.on(Join, ok(user().set("starName", "晚风星")));
  open();
  EXPECT_TRUE(phone.shows("点击注册小云穹"));
  // A like by a visitor opens the question and is not sent.
  phone.tap("点赞");
  phone.advance(0.5);
  EXPECT_TRUE(phone.shows("获取小云穹身份"));
  EXPECT_EQ(phone.http.count("v4/nimbus/feed/like"), 0);

  // Two quick taps must register him once. The source names the interaction that led here, unlike
  // the feed's own registration, which sends feed.
  phone.tap("立即加入");
  phone.tap("立即加入");
  phone.advance(1);
  EXPECT_EQ(phone.http.count(Join), 1);
  EXPECT_EQ(phone.http.last(Join).params["source_type"].text(), "click_interac");
  EXPECT_TRUE(phone.shows("晚风星"));
  // The news waits until he leaves the greeting, so the feed isn't loaded anew behind it.
  EXPECT_EQ(countPosted("NIMBUS_BUSINESS_REGISTER_DONE_NOTI"), 0);

  phone.http.on(Hot, feed(posts({"1", "2"})));
  phone.tap("继续浏览");
  phone.advance(1);
  EXPECT_EQ(countPosted("NIMBUS_BUSINESS_REGISTER_DONE_NOTI"), 1);
  EXPECT_FALSE(phone.shows("恭喜你加入小云穹"));
  EXPECT_TRUE(phone.shows("到达了小云穹的尽头"));
}

TEST_F(FeedPageTest, asksAVisitorAtTheEndOnce) {
  // Eight posts put the end beyond LastUnasked, so coming there asks him.
  phone.http.on(Hot, feed(posts({"1", "2", "3", "4", "5", "6", "7", "8"}), 1, user(0)));
  open();
  // Fast drags bring the end into sight, and the slower ones after them come to it again. Resizing
  // fills its row anew twice. None of this may add a second question.
  phone.drag({187, 640}, {187, 60}, 0.1);
  phone.drag({187, 640}, {187, 60}, 0.1);
  scrollDown(4);
  phone.unfold({800, 1000});
  phone.advance(1);
  phone.unfold({375, 667});
  phone.advance(1);
  const auto questions = [this] { return std::ranges::count(phone.texts(), "获取小云穹身份"); };
  EXPECT_EQ(questions(), 1);
}

TEST_F(FeedPageTest, asksNobodyWhoHasJoinedMeanwhile) {
  phone.http.on(Hot, feed(posts({"1"}), 0, user(0)));
  phone.http.on(Join, ok(user()));
  open();
  // The refusal is for a pull made while he was still a visitor, and takes two seconds. The delay
  // is reset at once, so that joining is quicker than that.
  phone.http.on(Hot, refusal(1011, "请先注册"));
  phone.http.delay = 2;
  phone.drag({187, 300}, {187, 600});
  phone.http.delay = 0;
  phone.tap("点赞");
  phone.advance(0.5);
  phone.tap("立即加入");
  // Long enough for the late refusal and for the second that the page waits before it asks. By
  // then he is a member and must not be asked.
  phone.advance(3);
  EXPECT_TRUE(phone.shows("恭喜你加入小云穹"));
  EXPECT_FALSE(phone.shows("立即加入"));
}

TEST_F(FeedPageTest, knowsANewMemberWhoDidNotWaitForTheAnswer) {
  phone.http.on(Hot, feed(posts({"1"}), 0, user(0)));
  // The reply doesn't say that he is registered; that he has joined must follow from its success.
  phone.http.on(Join, ok(parseJson(R"({"userId": "7", "name": "Me"})")));
  open();
  phone.tap("点赞");
  phone.advance(0.5);
  phone.http.delay = 1;
  phone.tap("立即加入");
  // A tap outside closes the dialog while the registration is on its way. Its answer still has to
  // count, and the news comes without the greeting's button.
  phone.tap({187, 40});
  phone.advance(0.5);
  EXPECT_FALSE(phone.shows("立即加入"));
  phone.advance(1);
  EXPECT_EQ(countPosted("NIMBUS_BUSINESS_REGISTER_DONE_NOTI"), 1);
  EXPECT_TRUE(phone.lastCall("nimbus.updateUser")["registered"].flag()) << "though the answer doesn't say so";
}

// The hot list lies above a feed, which greets the new member.
TEST_F(FeedPageTest, knowsANewMemberWhoHasLeftThePage) {
  phone.http.on(Hot, feed(posts({"1"}), 1, user(0)));
  phone.http.on(Categories, ok(parseJson(R"({"categories": [{"id": "a", "name": "Love"}]})")));
  phone.http.on(Trends, ok(Value::map({{"user", user(0)}, {"lists", posts({"a1"})}, {"trendsId", "a"}})));
  // The answer to joining is held until the topics page, where he joined, has been closed.
  phone.http.hold(Join);
  open();
  open("NimbusHotListView.vela");
  phone.tap("点赞");
  phone.advance(0.5);
  phone.tap("立即加入");
  phone.advance(0.5);
  phone.host.navigator.close();
  phone.advance(0.5);
  // The feed beneath gets its new posts before the answer, so the refresh that follows shows a
  // member's end of the list.
  phone.http.on(Hot, feed(posts({"1"})));
  phone.http.answer(Join, ok(parseJson(R"({"userId": "7", "name": "Me"})")));
  phone.advance(1);
  EXPECT_EQ(phone.count("nimbus.registered"), 1);
  EXPECT_TRUE(phone.lastCall("nimbus.updateUser")["registered"].flag());
  EXPECT_TRUE(phone.shows("到达了小云穹的尽头"));
}

TEST_F(FeedPageTest, fillsBothTabsForANewMember) {
  // Both tabs are loaded for a visitor first, so each ends with the invitation.
  for (const std::string_view path : {Hot, Newest}) phone.http.on(path, feed(posts({"1"}), 1, user(0)));
  phone.http.on(Join, ok(user()));
  open();
  for (const std::string_view tab : {"最新", "热门"}) {
    phone.tap(tab);
    phone.advance(1);
    EXPECT_TRUE(phone.shows("点击注册小云穹")) << tab;
  }
  phone.tap("点赞");
  phone.advance(0.5);
  phone.tap("立即加入");
  phone.advance(1);
  for (const std::string_view path : {Hot, Newest}) phone.http.on(path, feed(posts({"1", "2"})));
  phone.tap("继续浏览");
  phone.advance(1);
  // The tab in sight is refreshed on joining. The other must not take its visitor's page for a
  // valid answer, and loads when he turns to it.
  for (const std::string_view tab : {"最新", "热门"}) {
    phone.tap(tab);
    phone.advance(1);
    EXPECT_THAT(shown(), ElementsAre("1", "2")) << tab;
  }
}

// An iPhone keeps the list as it is.
TEST_F(FeedPageTest, asksNoMemberToJoin) {
  phone.host.system.os = Os::iOS;
  phone.http.on(Hot, feed(posts({"1"}), 1, user(0)));
  phone.http.on(Join, ok(user()));
  open();
  phone.tap("点赞");
  phone.advance(0.5);
  phone.tap("立即加入");
  phone.advance(1);
  phone.tap("继续浏览");
  phone.advance(1);
  // No refresh after joining here, so the rows are those that were loaded for a visitor.
  EXPECT_EQ(phone.http.count(Hot), 1);
  // The callback for the end was set while he was a visitor, and looks at his state again when it
  // is called. A tap must therefore not ask him.
  phone.tap("到达了小云穹的尽头");
  phone.advance(0.5);
  EXPECT_FALSE(phone.shows("获取小云穹身份"));
}

TEST_F(FeedPageTest, canBeVisitedWithoutJoiningOnAPhoneThatWasFolded) {
  phone.http.on(Hot, feed(posts({"1"}), 1, user(0)));
  // The dialog is laid out for 800 points and must follow when the window shrinks to 375, or its
  // button to close it couldn't be reached.
  phone.unfold({800, 1000});
  open();
  phone.tap("点赞");
  phone.advance(1);
  ASSERT_TRUE(phone.shows("获取小云穹身份"));
  phone.unfold({375, 812});
  phone.advance(1);
  phone.tapPicture("close_gray");
  phone.advance(1);
  EXPECT_FALSE(phone.shows("获取小云穹身份"));
}

// The page about the post has asked for the reason already.
TEST_F(FeedPageTest, knowsOfVotesGivenElsewhere) {
  const Value vote = post("1", 12, R"({"voteInfo": {"icon": "i", "options": [{"index": 1, "text": "Yes"}]}})");
  phone.http.on(Hot, feed(Value::list({vote})));
  for (const std::string_view script : {"NimbusFeedMsgPage.vela", "NimbusFeedPage.vela"}) {
    open(script);
    // The event brings the chosen option and its text. The card must show both the vote and the
    // count of one, but not ask for a reason.
    news("NIMBUS_VOTE_SUCCESS_EVENT", Value::map({{"feedId", "1"}, {"index", 1}, {"desc", "已选择「Yes」"}}));
    EXPECT_TRUE(phone.shows("1人参与") && phone.shows("已选择「Yes」")) << script;
    EXPECT_FALSE(phone.shows("说说你投票的理由")) << script;
  }
}

TEST_F(FeedPageTest, refusesVotesOfWhoIsBanned) {
  const Value vote = post("1", 12, R"({"voteInfo": {"icon": "i", "options": [{"index": 1, "text": "Yes"}]}})");
  for (const std::string_view script : {"NimbusFeedMsgPage.vela", "NimbusFeedPage.vela"}) {
    phone.toasts.clear();
    // The user is banned in the second round alone, so a message must appear there and not in the
    // first.
    phone.http.on(Hot, feed(Value::list({vote}), 0, user().set("ban", script == "NimbusFeedPage.vela")));
    // Each round starts without a noted ban for user 7, so that the reply decides.
    phone.host.config.setFlag("7_ban", false);
    open(script);
    phone.tap("Yes");
    EXPECT_EQ(phone.toasts.empty(), script == "NimbusFeedMsgPage.vela") << script;
  }
}

TEST_F(FeedPageTest, registersAtOnceWhomTheServiceDoesNotKnow) {
  // The reply names no user, which makes the page register him without a question.
  phone.http.on(Hot, feed(posts({"1"}), 0, {}));
  phone.http.on(Join, ok(user()));
  // The posts come at 0.4 and are seen at 0.5 with a visitor's end. The registration needs another
  // 0.4, and a second later the end is a member's.
  phone.http.delay = 0.4;
  open();
  EXPECT_TRUE(phone.shows("点击注册小云穹")) << "the posts don't wait for it";
  phone.advance(1);
  EXPECT_TRUE(phone.shows("到达了小云穹的尽头"));
  EXPECT_EQ(phone.http.last(Join).params["source_type"].text(), "feed");
}

// The new member may look at other posts by then: those that are in sight are left alone.
TEST_F(FeedPageTest, showsAShortPageToWhoJoinedBesideIt) {
  // A short page with more to come would be held for a member. He joins while he looks at the
  // other tab, though, and loading the next page would ask for that tab instead.
  phone.http.on(Hot, feed(posts({"1"}), 1, {}));
  phone.http.on(Newest, feed(posts({"2"}), 0, {}));
  phone.http.hold(Join);
  open();
  phone.tap("最新");
  phone.advance(1);
  phone.http.answer(Join, ok(user()));
  phone.advance(1);
  // The tab in sight was not asked again, and the short page is there when he turns back.
  EXPECT_EQ(phone.http.count(Newest), 1);
  phone.tap("热门");
  phone.advance(1);
  EXPECT_THAT(shown(), ElementsAre("1"));
}

TEST_F(FeedPageTest, saysWhatFailedToMembersAlone) {
  // The code is the one by which the service refuses whoever has not joined.
  phone.http.on(Hot, refusal(1011, "请先注册"));
  open();
  EXPECT_TRUE(phone.shows("网络开小差了"));
  EXPECT_THAT(phone.toasts, ElementsAre()) << "visitors are asked instead";
  // The second refusal comes while the question for the first is still pending, so one dialog has
  // to serve both.
  phone.tap("重新加载");
  phone.advance(2);
  EXPECT_EQ(phone.http.count(Hot), 2);
  EXPECT_TRUE(phone.shows("立即加入"));
  EXPECT_EQ(phone.count("statistics.exposure"), 1) << "one dialog for both";

  phone.tap({187, 40});
  phone.advance(0.5);
  phone.http.on(Hot, feed(posts({"1"})));
  phone.tap("重新加载");
  phone.advance(1);
  // He is known as a member since the last answer, so this failure is told, and the posts that
  // were loaded stay.
  phone.http.on(Hot, refusal(500, "服务器累了"));
  news("NIMBUS_BUSINESS_INSERT_TOPFEEDID", {});
  EXPECT_THAT(phone.toasts, ElementsAre("服务器累了"));
  EXPECT_THAT(shown(), ElementsAre("1")) << "what can be read stays";
}

// ---- The feed as a page of its own

TEST_F(FeedPageTest, hasBarsThatTakeTurns) {
  // Eight posts, so that one screen of scrolling changes the bars.
  Value rows = posts({"1", "2", "3", "4", "5", "6", "7", "8"});
  phone.http.on(Hot, feed(rows));
  open("NimbusFeedPage.vela", Value::map({{"source", "more"}}));
  EXPECT_TRUE(phone.shows("朋友圈给别人看，小云穹留给自己"));
  // Counts above 99 are cut to fit the badge.
  news("NIMBUS_UNREAD_COUNT_UPDATE", Value::map({{"count", 120}}));
  EXPECT_TRUE(phone.shows("99+"));
  scrollDown();
  EXPECT_FALSE(phone.shows("朋友圈给别人看，小云穹留给自己"));
  EXPECT_TRUE(phone.shows("小云穹"));

  const int asked = int(phone.http.count(Hot));
  // Tapping the title refreshes and also goes back to the start, where the first bar is seen
  // again.
  phone.tap("小云穹");
  phone.advance(1);
  EXPECT_EQ(phone.http.count(Hot), asked + 1);
  EXPECT_TRUE(phone.shows("朋友圈给别人看，小云穹留给自己")) << "at its start, where one sees that it refreshes";

  phone.tap("发电波");
  EXPECT_NE(phone.opened.back().find("goto_nimbus_publish"), std::string::npos);
  phone.tapPicture("close");
  phone.advance(1);
  EXPECT_EQ(countPosted("CLOSE_NIMBUS_BUSINESS_NOTI"), 1);
  EXPECT_TRUE(phone.host.navigator.pages().empty());
}

// The first touch ends it, and does what it was meant to do.
TEST_F(FeedPageTest, hasATipThatIsInNobodysWay) {
  constexpr std::string_view Text = "有烦恼就向陌生人求助吧", Key = "key_has_guide_help";
  phone.http.on(Hot, feed(posts({"1", "2", "3", "4", "5", "6", "7", "8"})));
  // The tip marks itself as seen when it ends, so the mark is taken back before each round.
  const auto begin = [&] {
    phone.host.preferences.set(Key, "0");
    open("NimbusFeedPage.vela");
    phone.advance(0.5);
    ASSERT_TRUE(phone.shows(Text));
  };
  begin();
  // The tap must reach the card beneath the tip: the like is sent and the tip ends at once.
  phone.tap("点赞");
  phone.advance(0.2);
  EXPECT_EQ(phone.http.count("v4/nimbus/feed/like"), 1);
  EXPECT_FALSE(phone.shows(Text));
  EXPECT_EQ(phone.host.preferences.get(Key), "1");
  begin();
  scrollDown();
  EXPECT_THAT(shown(), testing::Not(testing::Contains("1")));
  begin();
  phone.unfold({800, 1000});
  phone.advance(0.2);
  EXPECT_FALSE(phone.shows(Text)) << "its button has moved";

  phone.host.preferences.set(Key, "0");
  // In this feed the tip depends on the experiment: whoever has the simple form gets none.
  for (const bool isSimple : {true, false}) {
    phone.host.nimbus.inExperiment = [isSimple](std::string_view) { return isSimple; };
    open();
    phone.advance(0.5);
    EXPECT_EQ(phone.shows(Text), !isSimple) << "in the other feed";
  }
}

TEST_F(FeedPageTest, hasOneButtonInAppsWithoutVoiceChats) {
  phone.http.on(Hot, feed(posts({"1"})));
  open("NimbusFeedPage.vela");
  EXPECT_TRUE(phone.shows("写烦恼"));
  // Taps the button and tells whether the click recorded last has this id.
  const auto isCounted = [this](std::string_view button) {
    phone.tap(button);
    return phone.lastCall("statistics.click")["require_id"].text() == "13113";
  };
  EXPECT_FALSE(isCounted("发引力"));
  // An app of this version has the button with the older label, and that one is recorded.
  phone.host.system.appVersion = 9261;
  open("NimbusFeedPage.vela");
  EXPECT_TRUE(isCounted("引力")) << "the older button alone";
  // Without the voice service of the app there is one button, which leads to writing a wave.
  phone.host.nimbus.voiceHeartbeat = {};
  open("NimbusFeedPage.vela");
  EXPECT_FALSE(phone.shows("引力"));
  phone.tapPicture("nimbus_publish");
  EXPECT_NE(phone.opened.back().find("goto_nimbus_publish"), std::string::npos);
}

// The second case is on one day after three, so not due. In the third, 26 hours fall on the next
// day at 2:00, still night; the fourth is an hour later and due. The last is at midnight, but
// three days on, so the hour doesn't count.
TEST(Gravity, comesOnceADayFromThreeInTheMorningOn) {
  constexpr double Hour = 3600, Day = 24 * Hour;
  const struct {
    const char* name;
    double last, now;
    bool due;
  } cases[] = {
      {"last night, now morning", 2.5 * Hour, 3.2 * Hour, true},
      {"this morning", 4 * Hour, 23 * Hour, false},
      {"yesterday, still night", 20 * Hour, Day + 2 * Hour, false},
      {"yesterday, now morning", 20 * Hour, Day + 3 * Hour, true},
      {"long ago, at any hour", 20 * Hour, 3 * Day, true},
  };
  // A hundred whole days added to both times change neither the hours nor the difference of days.
  for (const auto& each : cases)
    EXPECT_EQ(isGravityDue(100 * Day + each.last, 100 * Day + each.now), each.due) << each.name;
}

TEST_F(FeedPageTest, showsTheWaveOfTheDayAtOnceToWhoRests) {
  phone.http.on(Hot, feed(posts({"1"})));
  // The wave that the drift brings, made from an ordinary post.
  phone.http.on("v4/nimbus/drift/salvage", ok(Value::map({{"feed", post("2")["source"].copy().set("type", 0)}})));
  open();
  // No earlier prompt is stored, so it is due, and as nothing moves or plays, it needs no half
  // second of waiting.
  news("NIMBUS_SHOW_GRAVITY_NOTI", Value::map());
  EXPECT_TRUE(phone.shows("正在接收电波"));
}

// The app tells it again each time that the feed comes back.
TEST_F(FeedPageTest, looksForRestOnce) {
  phone.http.on(Hot, feed(posts({"1"})));
  open();
  // An empty page covers the feed, so rest never comes and the wait goes on for the whole test.
  phone.openEmpty();
  phone.advance(10);
  const Lifetime life;
  int turns = 0;
  // Each look at whether the reader rests takes a turn of the loop, so counting turns counts the
  // looks.
  phone.host.loop.afterTurn(life, [&turns] { ++turns; });
  const auto turnsAfter = [&](int times) {
    for (int i = 0; i < times; ++i) news("NIMBUS_SHOW_GRAVITY_NOTI", Value::map());
    turns = 0;
    phone.advance(10);
    return turns;
  };
  // One wait looks 10 / 0.5 = 20 times in ten seconds. Five waits side by side would add about 80
  // turns, far above the 10 allowed here.
  const int once = turnsAfter(1);
  EXPECT_LT(turnsAfter(5), once + 10) << "each look would take twenty";
}

// ---- What everybody talks about

TEST_F(FeedPageTest, saysNothingOfItsTopicsToWhoHasLeft) {
  // The page is gone before its categories are refused, so nobody is left to be told.
  phone.http.hold(Categories);
  open("NimbusHotListView.vela");
  phone.back();
  phone.advance(0.5);
  phone.toasts.clear();
  phone.http.answer(Categories, refusal(7, "tired"));
  phone.advance(0.5);
  EXPECT_THAT(phone.toasts, ElementsAre());
}

TEST_F(FeedPageTest, asksVisitorsOfItsTopicsToJoinWhenTheyTapForIt) {
  phone.http.on(Categories, ok(parseJson(R"({"categories": [{"id": "a", "name": "Love"}]})")));
  phone.http.on(Trends, ok(Value::map({{"user", user(0)},
                                       {"lists", posts({"1", "2", "3", "4", "5", "6", "7", "8", "9", "10"})},
                                       {"trendsId", "a"}})));
  open("NimbusHotListView.vela");
  // Far enough to reach the end of ten posts. Unlike the other feed this page doesn't ask there,
  // but waits for a tap on the invitation.
  for (int i = 0; i < 20; ++i) phone.drag({187, 700}, {187, 200}, 0.5);
  phone.advance(1);
  EXPECT_FALSE(phone.shows("获取小云穹身份")) << "whoever only looks around";
  phone.tap("点击注册小云穹");
  phone.advance(0.5);
  EXPECT_TRUE(phone.shows("获取小云穹身份"));
}

// Their posts have votes like all others.
TEST_F(FeedPageTest, asksForReasonsAmongItsTopicsToo) {
  // Both posts have the same question, so the texts can't tell them apart; the feedid of the
  // comment does.
  constexpr std::string_view Question =
      R"({"commentNum": 0, "voteInfo": {"icon": "i", "options": [{"index": 1, "text": "Yes"}]}})";
  phone.http.on(Categories, ok(parseJson(R"({"categories": [{"id": "a", "name": "Love"}]})")));
  phone.http.on(Trends, ok(Value::map({{"user", user()},
                                       {"lists", Value::list({post("1", 12, Question), post("2", 12, Question)})},
                                       {"trendsId", "a"}})));
  open("NimbusHotListView.vela", Value::map({{"trendsId", "a"}}));
  // After the vote the card offers a place for the reason. The comment has to go to the post that
  // was voted on, here number 2.
  phone.tap("Yes");
  phone.advance(1);
  phone.tap("说说你投票的理由");
  phone.advance(1);
  ASSERT_TRUE(phone.window().typing());
  phone.type("why not");
  phone.advance(0.3);
  phone.tap("发送");
  phone.advance(1);
  EXPECT_EQ(phone.http.last("v4/nimbus/comment/add").params["feedid"].text(), "2");

  // The vote on post 1 comes from another page. With the one given here, the text must be there
  // twice.
  news("NIMBUS_VOTE_SUCCESS_EVENT", Value::map({{"feedId", "1"}, {"index", 1}, {"desc", "已选择「Yes」"}}));
  EXPECT_EQ(std::ranges::count(phone.texts(), "已选择「Yes」"), 2) << "one was given on the page about the post";
}

TEST_F(FeedPageTest, keepsEachCategoryThatWasLoaded) {
  // The categories are refused at first, so the page offers to load again. The id from the
  // parameters is kept for when they come.
  phone.http.on(Categories, refusal(500));
  phone.http.on(Trends, [](const auto& request) {
    const std::string id = request.params["trendsId"].text();
    return ok(Value::map({{"user", user()}, {"lists", posts({id + "1", id + "2"})}, {"trendsId", id}}));
  });
  open("NimbusHotListView.vela", Value::map({{"trendsId", "b"}}));
  EXPECT_EQ(phone.http.last(Categories).params.size(), 0);
  phone.http.on(
      Categories,
      parseJson(R"({"ec": 0, "data": {"categories": [{"id": "a", "name": "Love"}, {"id": "b", "name": "Work"}]}})"));
  // The second tap comes 0.2 seconds after the first, while that answer needs 0.5. Two answers
  // must not build two rows of tabs.
  phone.http.delay = 0.5;
  phone.tap("刷新看看");
  phone.advance(0.2);
  phone.tap("刷新看看");
  phone.advance(1);
  phone.http.delay = 0;
  phone.advance(1);
  EXPECT_EQ(std::ranges::count(phone.texts(), "Love"), 1) << "one row of tabs";
  EXPECT_THAT(shown(), ElementsAre("b1", "b2"));
  phone.tap("Love");
  phone.advance(1);
  EXPECT_THAT(shown(), ElementsAre("a1", "a2"));
  phone.tap("Work");
  phone.advance(1);
  EXPECT_THAT(shown(), ElementsAre("b1", "b2"));
  // One request for each category: going back to Work has used the posts that were there.
  EXPECT_EQ(phone.http.count(Trends), 2);

  // The event refreshes Work, which is in sight, and makes the third request. Love is told as well
  // but may not ask; its pull must end, or the drag below couldn't make the fourth.
  news("Notification_nativeToVela_Nimbus_refreshTableViewToTop", {});
  phone.tap("Love");
  phone.advance(1);
  phone.drag({187, 250}, {187, 600}, 0.5);
  phone.advance(1);
  EXPECT_EQ(phone.http.count(Trends), 4) << "the other category can be pulled still";
}

}  // namespace
}  // namespace kx::nimbus
