/*
 * Plays whole visits to the radio on a simulated phone with a local service, and checks what its
 * user sees. Each test starts on the page of feeds, where depth() is 1; a room above it makes 2.
 * phone.advance lets time pass, and with it come the room's questions, new messages, votes and
 * answers that were delayed. Where a test needs a certain answer or none, it sets one for the path
 * with phone.http, while service->answer speaks to the service directly, past the phone's pages.
 */
#include "app/nimbus/RadioRoomPage.h"

#include <gmock/gmock.h>

#include <algorithm>

#include "local_service/attach.h"
#include "nimbus/pages.h"
#include "platform/services/HostNavigator.h"
#include "platform/services/HostNimbusBridge.h"
#include "platform/services/HostSystem.h"
#include "platform/services/HostUserProfile.h"
#include "platform/services/HostWolfBridge.h"
#include "platform/services/HttpForm.h"
#include "platform/simulated/TestHost.h"
#include "platform/values/Json.h"
#include "platform/views/HostEditText.h"
#include "platform/views/HostTableView.h"
#include "platform/views/TextTarget.h"

namespace kx {
namespace {

// Whole visits to the radio, in the world of the small service.
class RadioRoomTest : public testing::Test {
 protected:
  RadioRoomTest() {
    nimbus::addNimbusPages(phone.host);
    addRadioRoom(phone.host);
    phone.open("NimbusFeedMsgPage.vela");
    phone.advance(1);
  }
  void tap(std::string_view text, double wait = 1) {
    phone.tap(text);
    phone.advance(wait);
  }
  void turnTo(int station) {
    // Counted from the station in view: on a fresh page turnTo(3) swipes twice and turnTo(1) not
    // at all.
    for (int i = 1; i < station; ++i) phone.drag({340, 280}, {20, 280}, 2);
    phone.advance(1);
  }
  // The wait is what passes after the last tap. With 0 or 0.5 a test can step in while the new
  // show is still on its way.
  void host(double wait = 2, std::string_view about = "songs") {
    turnTo(3);
    tap("开始主持");
    phone.type("Late");
    phone.tap("让更多人了解");
    phone.type(about);
    tap("补充描述");
    tap("创建", wait);
  }
  std::size_t depth() const { return phone.host.navigator.pages().size(); }

  TestHost phone;
  // Declared after the phone that it serves, and ready before the constructor's body opens the
  // first page.
  std::shared_ptr<service::GameService> service = service::serve(phone);
};

TEST_F(RadioRoomTest, aListenerWritesVotesAndMentions) {
  tap("收听");
  EXPECT_TRUE(phone.shows("给远方的人"));
  phone.find<HostEditText>()->showKeyboard();
  phone.advance(0.5);
  phone.type("hello");
  phone.window().typing()->press(EditKey::Return);
  phone.advance(0.5);
  EXPECT_EQ(phone.find<HostEditText>()->text(), "");
  EXPECT_TRUE(phone.shows("hello"));

  // Left unsent, so that the writer is busy when the vote begins.
  phone.type("one more");
  phone.advance(10);
  EXPECT_TRUE(phone.shows("去投票")) << "a vote has begun";
  EXPECT_FALSE(phone.shows("电台投票")) << "it waits for whoever writes";
  EXPECT_EQ(phone.find<HostEditText>()->text(), "one more");
  // This only ends the writing. The room is then free, and one of the next answers, 1.5 s apart,
  // opens the card.
  phone.back();
  phone.advance(3);
  ASSERT_TRUE(phone.shows("电台投票"));
  tap("归途有风", 4);
  EXPECT_TRUE(phone.shows("我投给了「归途有风」"));
  EXPECT_FALSE(phone.shows("去投票"));

  tap("二十二点的晚安");
  tap("@TA");
  // The name goes before what was already written, and replaces none of it.
  EXPECT_EQ(phone.find<HostEditText>()->text(), "@二十二点的晚安 one more");

  tap("看结果");
  EXPECT_TRUE(phone.shows("已选择\"归途有风\""));
  phone.tapPicture("close_gray");
  phone.advance(1);
  // The mention has brought the keyboard up, so the first press ends the writing and the second
  // leaves.
  phone.back(), phone.back();
  phone.advance(1);
  EXPECT_EQ(depth(), 1u);
}

TEST_F(RadioRoomTest, aNameForWhichThereIsNoRoomCutsNothingOff) {
  constexpr std::string_view Host = "二十二点的晚安";
  // Of the 60 characters, "@ " takes 2 and the name 7, which leaves 51. The 7 is written out
  // because size() would count the name's bytes.
  const std::string fits(60 - std::string("@ ").size() - 7, 'x'), isLonger = fits + 'y';
  tap("收听");
  for (const std::string& line : {fits, isLonger}) {
    phone.find<HostEditText>()->text("").showKeyboard();
    phone.advance(0.5);
    phone.type(line);
    phone.back();  // the keyboard
    phone.advance(0.5);
    phone.toasts.clear();
    tap(Host);
    tap("@TA");
    const std::string named = "@" + std::string(Host) + " " + line;
    EXPECT_EQ(phone.find<HostEditText>()->text(), line == fits ? named : line);
    // Exactly one warning in both cases: a line that just reaches the limit is warned of once, and
    // so is one that would pass it.
    EXPECT_THAT(phone.toasts, testing::ElementsAre("已达到最大字数限制"));
    EXPECT_TRUE(phone.window().typing()) << "he goes on writing";
  }
}

TEST_F(RadioRoomTest, aTapBesideTheFieldEndsTheWriting) {
  constexpr std::string_view HostsWords = "把没说出口的惦记，写成一句话，我念给你听。", Title = "给远方的人留一碗汤圆";
  tap("收听", 2);
  for (const std::string_view place : {"messages", "title"}) {
    phone.find<HostEditText>()->showKeyboard();
    phone.advance(1);
    EXPECT_FALSE(phone.shows(HostsWords)) << "the messages need the room";
    const Rect messages = phone.find<HostTableView>()->frameInWindow();
    // Near the right edge, where the rows leave 60 free: a tap on a face or a name would open a
    // card instead.
    phone.tap(place == "title" ? phone.find(Title)->frameInWindow().center()
                               : Point{messages.right() - 20, messages.y + 40});
    phone.advance(1);
    EXPECT_FALSE(phone.window().typing()) << place;
    EXPECT_TRUE(phone.shows(HostsWords));
  }
  phone.unfold({800, 1000});
  phone.find<HostEditText>()->showKeyboard();
  phone.advance(1);
  EXPECT_TRUE(phone.shows(HostsWords)) << "there is room for all";
  // The window shrinks while the keyboard stays up, so the speakers have to make way for the new
  // size alone.
  phone.unfold({375, 667});
  phone.advance(1);
  EXPECT_FALSE(phone.shows(HostsWords));
}

TEST_F(RadioRoomTest, whoeverReadsTheLatestWordsGoesOnReadingThem) {
  tap("收听", 20);
  auto& messages = *phone.find<HostTableView>();
  ASSERT_TRUE(messages.isAtEnd(40));
  phone.unfold({375, 667});
  // Some twenty answers, during which the table has to keep to the end by itself.
  phone.advance(30);
  EXPECT_TRUE(messages.isAtEnd(40)) << "on a phone that was folded";
  messages.scrollTo(0, false);
  phone.advance(30);
  EXPECT_FALSE(messages.isAtEnd(40)) << "whoever reads older ones is left alone";

  const auto write = [&] {
    phone.find<HostEditText>()->showKeyboard();
    phone.advance(1);
    EXPECT_TRUE(messages.isAtEnd(40)) << "whoever writes sees the latest";
    // Pulls older lines into view while the keyboard stays.
    phone.drag({187, 200}, {187, 340});
    phone.advance(1);
    ASSERT_FALSE(messages.isAtEnd(40));
  };
  write();
  phone.back();  // the keyboard
  phone.advance(1);
  EXPECT_FALSE(messages.isAtEnd(40)) << "nor does the keyboard take him away when it goes";
  // Once more from further up: sending a line brings the writer to the end, wherever he was
  // reading.
  write();
  phone.type("hello");
  phone.window().typing()->press(EditKey::Return);
  phone.advance(1);
  EXPECT_TRUE(phone.shows("hello"));
}

TEST_F(RadioRoomTest, whoeverComesBackFindsTheShowFurtherOn) {
  tap("收听", 12);
  ASSERT_TRUE(phone.shows("电台投票"));
  tap("归途有风", 4);
  phone.back();
  phone.advance(1);
  // The messages on the card of the first show in the feed, as one text to compare; empty when the
  // feed has no such row.
  const auto written = [this] {
    const Value feed = service->answer("v4/nimbus/feed/recommend", Value::map({{"supportRadio", 1}, {"count", 5}}));
    for (const Value& row : feed["data"]["lists"].items()) {
      if (row["theme"].num() == 11) return toJson(row["source"]["list"][0]["messages"]);
    }
    return std::string();
  };
  const std::string before = written();
  // Nobody is in the room meanwhile, so the show has to go on without a listener's questions.
  phone.advance(170);
  EXPECT_NE(written(), before) << "also on its card";
  tap("收听", 2);
  EXPECT_FALSE(phone.shows("下一首歌，听哪一首？")) << "that was a while ago";
  const std::string talk = toJson(service->answer("v4/nimbus/radio/room/live", {})["data"]["messages"]);
  EXPECT_THAT(talk, testing::HasSubstr("投票结束，选得最多的是「"));
}

TEST_F(RadioRoomTest, theCardOfTheLastQuestionGoesWhenTheHostAsksTheNext) {
  constexpr std::string_view Live = "v4/nimbus/radio/room/live";
  tap("收听", 12);
  ASSERT_TRUE(phone.shows("电台投票"));
  // A true answer with only the vote changed. Its higher id makes it a new one to showVote.
  Record next = service->answer(Live, {}).clone();
  next.part("data").part("vote").set("id", 99).set("title", "再听一遍？");
  phone.http.on(Live, next);
  // Time for several answers, as the one that closes the old card may still find the room busy and
  // leave the opening to the next.
  phone.advance(5);
  EXPECT_TRUE(phone.shows("电台投票") && phone.shows("再听一遍？"));
  EXPECT_FALSE(phone.shows("下一首歌"));
}

TEST_F(RadioRoomTest, anAnswerThatSaysNothingChangesNothing) {
  constexpr std::string_view Live = "v4/nimbus/radio/room/live", Say = "v4/nimbus/radio/room/say";
  tap("收听", 5);
  const std::vector<std::string> before = phone.texts();
  for (const std::string_view answer : {R"({"ec": 0})", R"({"ec": 0, "data": {}})", R"({"ec": 0, "data": []})"}) {
    phone.http.on(Live, parseJson(answer));
    // Longer than the 1.5 s between questions, so each of these answers is heard at least once.
    phone.advance(2);
    EXPECT_EQ(phone.texts(), before) << answer;
  }
  // Answers with parts missing: first neither people nor messages, then a list of messages that is
  // empty after there were some.
  phone.http.on(Say, parseJson(R"({"ec": 0, "data": {"title": "给远方的人", "role": 2}})"));
  phone.find<HostEditText>()->showKeyboard();
  phone.advance(0.5);
  phone.type("hello");
  phone.window().typing()->press(EditKey::Return);
  phone.advance(2);
  phone.drag({187, 500}, {187, 300});
  phone.http.on(Live, parseJson(R"({"ec": 0, "data": {"title": "给远方的人", "role": 2, "messages": []}})"));
  phone.advance(3);
  EXPECT_TRUE(phone.shows("给远方的人"));
  EXPECT_TRUE(phone.errors.empty());
}

TEST_F(RadioRoomTest, aLostAnswerEndsNoShow) {
  constexpr std::string_view Live = "v4/nimbus/radio/room/live", Enter = "v4/nimbus/radio/room/enter";
  phone.http.fail(Enter);
  tap("收听");
  // The page has already missed its first answer; it gets this one only if it asks again by
  // itself.
  phone.http.on(Enter, service->answer(Enter, Value::map({{"roomId", "fm1001"}})));
  EXPECT_FALSE(phone.shows("给远方的人"));
  EXPECT_THAT(phone.toasts, testing::ElementsAre(testing::HasSubstr("网络")));
  phone.advance(6);
  EXPECT_TRUE(phone.shows("给远方的人")) << "it is asked for again";
  const int asked = phone.http.count(Live);
  phone.advance(15);
  // At most 10 questions fit into 15 s. More would mean that entering again had started a second
  // chain beside the first.
  EXPECT_LE(phone.http.count(Live), asked + 10) << "once each 1.5 s";
  phone.http.fail(Live);
  phone.toasts.clear();
  phone.advance(20);
  EXPECT_TRUE(phone.shows("给远方的人"));
  EXPECT_THAT(phone.toasts, testing::IsEmpty()) << "he needn't do anything";
}

// Also where nobody sees a keyboard.
TEST_F(RadioRoomTest, theBackKeyEndsTheWritingFirst) {
  // The key has to go by the focus of the field, as there is no height here by which to know a
  // keyboard.
  phone.host.system.keyboardHeight = 0;
  tap("收听");
  phone.find<HostEditText>()->showKeyboard();
  phone.advance(0.5);
  // The first press leaves the room open, the second leaves only the feed.
  for (const std::size_t pages : {2, 1}) {
    phone.back();
    phone.advance(0.5);
    EXPECT_EQ(depth(), pages);
    EXPECT_FALSE(phone.window().typing());
  }
}

// A farewell takes 5 s on a slow line, and 15 s when nothing comes.
TEST_F(RadioRoomTest, nobodyWaitsForTheFarewell) {
  constexpr std::string_view Leave = "v4/nimbus/radio/room/leave";
  tap("收听");
  phone.http.delay = 5;
  phone.back();
  phone.advance(0.5);
  EXPECT_EQ(depth(), 1u);
  phone.advance(5);
  // The farewell was sent once, though its page closed long before the answer.
  EXPECT_EQ(phone.http.count(Leave), 1);

  phone.http.delay = 0;
  host();
  ASSERT_TRUE(phone.shows("songs"));
  phone.http.delay = 5;
  phone.back();
  phone.advance(0.5);
  tap("结束", 2);
  EXPECT_EQ(depth(), 2u) << "the host waits for what became of his show";
  // The answer is still under way, so this press closes the room instead of asking again.
  phone.back();
  phone.advance(0.5);
  EXPECT_EQ(depth(), 1u) << "unless he has no time";
}

TEST_F(RadioRoomTest, aHostMaySayAllThatItIsAbout) {
  std::string about = "完";
  // Puts 49 characters before the one that ends the text, which makes 50 with a last one that can
  // be told from the rest.
  for (int characters = 1; characters < 50; ++characters) about.insert(0, "歌");
  host(2, about);
  // What is painted counts here, since the description has only three lines and its end could be
  // cut off.
  EXPECT_THAT(phone.painting(), testing::HasSubstr("歌完"));
}

TEST_F(RadioRoomTest, aHostLetsPeopleOnAndSeesTheEnd) {
  host();
  ASSERT_TRUE(phone.shows("Late"));
  EXPECT_TRUE(phone.host.wolf.mediaBusy(true)) << "no game room opens meanwhile";
  EXPECT_THAT(phone.toasts, testing::Contains(testing::HasSubstr("正在主持")));

  phone.advance(5);
  phone.tapPicture("mic_on");
  phone.advance(1);
  tap("同意上麦");
  EXPECT_TRUE(phone.shows("处理完成"));
  phone.back();
  phone.advance(2);
  phone.tapPicture("more");
  phone.advance(1);
  tap("编辑");
  // Goes on behind the old title: "Late" becomes "Later".
  phone.type("r");
  tap("补充描述");
  tap("保存", 3);
  EXPECT_TRUE(phone.shows("Later"));

  phone.back();
  phone.advance(0.5);
  tap("结束", 2);
  EXPECT_TRUE(phone.shows("本次主持已结束"));
  EXPECT_TRUE(phone.shows("Later"));
  EXPECT_FALSE(phone.host.wolf.mediaBusy(true));
  // The feed and the page that sums up the show; the room between them has closed.
  EXPECT_EQ(depth(), 2u);
}

// Nobody else could end it. The service may have done so, though its answer was lost.
TEST_F(RadioRoomTest, aShowGoesOnWithItsHostUntilTheServiceHasEndedIt) {
  constexpr std::string_view Leave = "v4/nimbus/radio/room/leave";
  const auto answer = [this](const SimulatedHttp::Request& request) {
    return service->answer(request.path, HttpForm::read(request.body));
  };
  const auto end = [this](double wait) {
    phone.back();
    phone.advance(0.5);
    tap("结束", wait);
  };
  for (const bool isLost : {false, true}) {
    phone.open("NimbusFeedMsgPage.vela");
    phone.advance(1);
    // Each round opens another feed above what the last one left, so depths are compared with this
    // one.
    const auto before = depth();
    host();
    phone.http.fail(Leave);
    end(2);
    EXPECT_TRUE(phone.shows("songs") && phone.host.wolf.mediaBusy(false));
    // Both times the service really ends the show. With isLost its summary is replaced by an empty
    // answer, and the room has to learn of the end from a later question.
    phone.http.on(Leave, SimulatedHttp::Rule([&](const auto& request) {
                    const Value summary = answer(request);
                    return isLost ? Value() : summary;
                  }));
    end(20);
    EXPECT_EQ(phone.shows("本次主持已结束"), !isLost);
    // The toasts of both rounds are counted together: none after the first, where the summary
    // tells it, and one after the second.
    EXPECT_EQ(std::ranges::count(phone.toasts, "电台节目已结束"), isLost);
    // Only the summary adds a page; the room itself is gone in both rounds.
    EXPECT_EQ(depth(), before + !isLost);
  }
}

TEST_F(RadioRoomTest, whoeverDoesNotWaitForTheEndHearsThatHisShowMayGoOn) {
  host();
  phone.http.fail("v4/nimbus/radio/room/leave");
  phone.http.delay = 3;
  phone.back();
  phone.advance(0.5);
  tap("结束");
  // The request fails about two seconds after this, when the page's own callback has ended with
  // it. The warning has to come from the operation.
  phone.back();
  phone.advance(5);
  EXPECT_EQ(depth(), 1u);
  EXPECT_EQ(phone.toasts.back(), "网络异常，节目可能还未结束");
}

TEST_F(RadioRoomTest, theMenuWaitsForASlowShow) {
  host(0);
  // The room opens within the next second, but what it is about takes longer, and the menu is
  // tapped in between.
  phone.http.delay = 2;
  phone.advance(1);
  phone.tapPicture("more");
  phone.advance(3);
  EXPECT_TRUE(phone.shows("编辑"));
}

TEST_F(RadioRoomTest, theMenuComesAlsoToWhoeverWasWriting) {
  // The menu is tapped 1.3 s after entering: with 0.1 the show is known by then, with 3 it isn't
  // yet.
  for (const double delay : {0.1, 3.0}) {
    turnTo(1);
    phone.http.delay = delay;
    phone.tap("收听");
    phone.advance(0.8);
    phone.find<HostEditText>()->showKeyboard();
    phone.advance(0.5);
    phone.tapPicture("more");
    phone.advance(5);
    EXPECT_THAT(phone.window().scriptUrl(), testing::HasSubstr("NimbusFMMoreDialog")) << delay;
    phone.http.delay = 0.1;
    while (depth() > 1) phone.back(), phone.advance(1);
  }
}

TEST_F(RadioRoomTest, whoeverLeavesHisNewShowAtOnceIsAskedAllTheSame) {
  host(0);
  phone.http.delay = 2;
  phone.advance(1);
  // Pressed before the first answer, when only the page's parameters can tell that the show is his
  // own.
  phone.back();
  phone.advance(0.5);
  tap("结束", 5);
  EXPECT_TRUE(phone.shows("本次主持已结束"));
}

TEST_F(RadioRoomTest, allWhoSpeakAreInSight) {
  host();
  phone.advance(60);
  phone.tapPicture("mic_on");
  phone.advance(1);
  while (phone.shows("同意上麦")) tap("同意上麦", 0.1);
  phone.back();
  phone.advance(2);
  // From the label with his name to his column, and from there to the row of all speakers. The row
  // stays while its columns are replaced, so the reference holds through the changes of size.
  const HostView& speakers = *phone.find(phone.host.user.nickname)->parent()->parent();
  // Four at their widest take 368 and would still fit a width of 375; only from five on do they
  // have to shrink.
  ASSERT_GT(speakers.children().size(), 4u);
  for (const Size screen : {Size{375, 812}, Size{800, 1000}, Size{320, 568}}) {
    phone.unfold(screen);
    phone.advance(1);
    const Rect first = speakers.children().front()->frameInWindow(), last = speakers.children().back()->frameInWindow();
    EXPECT_TRUE(first.x >= 0 && last.right() <= screen.width) << screen.width;
  }
}

TEST_F(RadioRoomTest, nobodyIsInTwoShows) {
  const auto openFeed = [this] {
    phone.open("NimbusFeedMsgPage.vela");
    phone.advance(1);
  };
  tap("收听");
  openFeed();
  turnTo(2);
  tap("慢信邮局");
  EXPECT_EQ(depth(), 3u) << "he has left the first one";
  phone.back();
  phone.advance(1);
  phone.page().close();
  phone.turn();
  ASSERT_EQ(depth(), 1u);

  tap("收听");
  openFeed();
  phone.http.delay = 2;
  host();
  phone.advance(10);
  ASSERT_TRUE(phone.shows("songs"));
  // The two feeds and his own show: the room in which he was listening has given way.
  ASSERT_EQ(depth(), 3u);
  // Two ways into a second show: the room's constructor stops the first, and mayStartRadio the
  // second.
  for (const std::string_view wish : {"收听", "开始主持"}) {
    openFeed();
    phone.advance(5);
    // His own show now takes the third place in the feed, so the page that starts one has moved on
    // by one.
    if (wish == "开始主持") turnTo(4);
    tap(wish);
    EXPECT_TRUE(phone.shows("你正在主持")) << wish;
    EXPECT_TRUE(phone.shows("songs")) << wish;
    phone.advance(10);
    EXPECT_EQ(depth(), 3u) << wish;
    EXPECT_TRUE(phone.shows("songs")) << wish;
  }
}

// The page that a link opens bears the same name as that of his own show.
TEST_F(RadioRoomTest, whoeverIsCalledBackToHisShowFindsHisWordsBelowIt) {
  const Value show = service->answer("v4/nimbus/radio/room/create", Value::map({{"title", "Late"}, {"desc", "songs"}}));
  phone.open("goto_nimbus_radio_room", Value::map({{"roomId", show["data"]["roomId"]}}));
  // Opened by its id alone, the room knows him as the host only after its first answer.
  phone.advance(3);
  phone.open("FeedDetailView.vela", Value::map({{"feedid", "1001"}}));
  phone.advance(1);
  phone.find<HostEditText>()->showKeyboard();
  phone.advance(0.5);
  phone.type("half a comment");
  phone.open("goto_nimbus_radio_room", Value::map({{"roomId", "fm1001"}}));
  phone.advance(1);
  EXPECT_TRUE(phone.shows("你正在主持"));
  phone.advance(3);
  EXPECT_TRUE(phone.shows("songs"));
  phone.page().close();
  phone.turn();
  EXPECT_TRUE(phone.shows("half a comment"));
}

TEST_F(RadioRoomTest, aNewShowOpensAlsoWhenItsEditorHasGone) {
  tap("收听");
  phone.open("NimbusFeedMsgPage.vela");
  phone.advance(1);
  phone.http.delay = 2;
  // The answer to the creation is still on its way when the editor closes, and must open the room
  // all the same.
  host(0.5);
  phone.back();
  phone.advance(1);
  phone.page().close();
  phone.advance(6);
  EXPECT_TRUE(phone.shows("songs"));
  EXPECT_EQ(depth(), 2u) << "he has left the other show";
}

TEST_F(RadioRoomTest, whoeverHasGoneElsewhereFindsHisNewShowInTheFeed) {
  phone.http.delay = 2;
  host(0.5);
  phone.back();
  phone.advance(0.5);
  // A page that has nothing to do with the radio, which the new show mustn't cover.
  const PageHost& his = phone.openEmpty();
  phone.advance(6);
  ASSERT_EQ(phone.host.navigator.top(), &his);
  phone.page().close();
  phone.turn();
  phone.open("NimbusFeedMsgPage.vela");
  phone.advance(5);
  turnTo(3);
  ASSERT_TRUE(phone.shows("Late"));
  tap("Late", 5);
  phone.back();
  phone.advance(1);
  ASSERT_TRUE(phone.shows("结束本次主持？"));
  tap("结束", 0.5);
  // Leaves before the answer has come. The feed below still has to drop the show, which works
  // because the news of its end doesn't hang on the room's page.
  phone.back();
  phone.advance(4);
  EXPECT_EQ(depth(), 2u);
  EXPECT_FALSE(phone.shows("Late")) << "he doesn't wait until it has ended";
}

TEST_F(RadioRoomTest, whoeverHostsOnAnotherPhoneHasLeft) {
  tap("收听");
  // Created past this phone, so the room's questions are answered with the other show from now on.
  // After four such answers, about 6 s, it gives way without a new page having asked it to.
  service->answer("v4/nimbus/radio/room/create", Value::map({{"title", "Late"}, {"desc", "songs"}}));
  phone.advance(10);
  EXPECT_EQ(depth(), 1u);
}

TEST_F(RadioRoomTest, aShowThatWasClosedIsGone) {
  turnTo(2);
  tap("慢信邮局");
  ASSERT_TRUE(phone.shows("慢信邮局"));
  phone.tapPicture("more");
  phone.advance(1);
  tap("强制关闭");
  phone.tap("强制关闭");
  phone.advance(4);
  EXPECT_EQ(depth(), 1u) << "the room has closed";
  EXPECT_FALSE(phone.shows("慢信邮局")) << "in the feed below it";
  phone.page().close();
  phone.turn();
  // The feed below was told by the phone's own event; a fresh one shows that the service has
  // dropped the show, too.
  phone.open("NimbusFeedMsgPage.vela");
  phone.advance(1);
  turnTo(2);
  EXPECT_FALSE(phone.shows("慢信邮局"));
}

TEST_F(RadioRoomTest, whoeverMayCloseAShowIsToldSo) {
  turnTo(2);
  for (const std::string_view visit : {"first", "second"}) {
    tap("慢信邮局", 0.5);
    const std::string talk = toJson(service->answer("v4/nimbus/radio/room/live", {})["data"]["messages"]);
    const std::string_view asks = "就替我把节目关了";
    // First and last place are the same, so he is told exactly once on each visit.
    EXPECT_EQ(talk.find(asks) != talk.npos && talk.find(asks) == talk.rfind(asks), true) << visit;
    phone.back();
    phone.advance(1);
  }
}

TEST_F(RadioRoomTest, nobodyTalksOverTheHost) {
  const auto play = [this] { phone.host.nimbus.playAudio(Value::map({{"audioUrl", "voice.mp3"}, {"feedId", "1"}})); };
  const auto isSilent = [this] { return !phone.host.nimbus.currentAudio()["isPlaying"].flag(); };
  play();
  ASSERT_FALSE(isSilent());
  tap("收听");
  EXPECT_TRUE(isSilent());
  tap("二十二点的晚安");
  tap("查看主页");
  // Played from a page above the room, after its first appearance; the room has to silence it
  // again when it comes back into view.
  play();
  phone.back();
  phone.advance(1);
  EXPECT_TRUE(isSilent()) << "back from his page";
}

}  // namespace
}  // namespace kx
