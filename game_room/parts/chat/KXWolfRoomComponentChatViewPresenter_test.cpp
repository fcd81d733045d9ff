/*
 * Runs the chat on a simulated phone: lines go in as room events, as pushes through
 * KXWolfIMManager or by direct calls, time is moved on by hand, and then texts, pictures and
 * positions on the screen are checked. New lines need a tick of the chat's one-second timer, so
 * tests post first and advance afterwards. Sixty lines, a common filling, need three ticks of
 * twenty, and a fourth, empty one stops the timer. User 7 stands for the phone's own user, and
 * user 3 is the usual sender.
 */
#include "game_room/parts/chat/KXWolfRoomComponentChatViewPresenter.h"

#include <gmock/gmock.h>

#include "foundation/events/EventBus.h"
#include "game_room/core/defs/MessageID.h"
#include "game_room/core/messages/KXWolfIMManager.h"
#include "game_room/core/state/StoreFixture.h"
#include "game_room/parts/chat/ChatBox.h"
#include "platform/values/Json.h"
#include "platform/views/HostTableView.h"

namespace kx::room {
namespace {

using testing::AllOf;
using testing::ElementsAre;
using testing::EndsWith;
using testing::HasSubstr;
using testing::StartsWith;

// The order of the members matters: the chat's callback writes into taps, so taps is declared
// before the chat and outlives it.
class ChatTest : public StoreFixture {
 protected:
  ChatTest() {
    phone.window().insert(chat.getContentView());
    phone.turn();
  }
  // Each test also fails if the phone has gathered an error by its end. The check runs while the
  // chat still exists, since members are destroyed after this body.
  ~ChatTest() override { EXPECT_THAT(phone.errors, ElementsAre()); }

  // The id is "m" and the text, so "one" becomes "mone", which lets a test take a line back by its
  // id. A mark makes the line mention that user under the name "me".
  void say(const std::string& text, const std::string& mark = "") {
    ChatNormalMessage message{.id = "m" + text, .text = text, .markKanuid = mark, .markName = mark.empty() ? "" : "me"};
    message.from = {{.kanuid = "3", .name = "Milan", .avatar = "a"}};
    room.events().post(message);
  }
  void tip(const std::string& text) { room.events().post(ChatSystemMessage{.text = text}); }
  void push(MessageID id, std::string_view json) { im.dealPushEvent(int(idOf(id)), parseJson(json)); }

  std::vector<std::string> taps;
  KXWolfIMManager im{room};
  KXWolfRoomComponentChatViewPresenter chat{room, {.width = 300}, [this](const ChatCell& cell) {
                                              // A tap is written as code, user id with name, then
                                              // action with link. "2 3user3 0" is code 2 for user
                                              // 3 called user3, with action 0 and no link; missing
                                              // parts leave their places empty, as in "7  2".
                                              taps.push_back(std::to_string(cell.code) + " " + cell.kanuid + cell.name +
                                                             " " + std::to_string(cell.action) + cell.gotoUrl);
                                            }};
};

// Twenty-five tips and five notices make thirty lines. The first tick takes the five notices and
// tips 0 to 14, the second the ten that remain.
TEST_F(ChatTest, showsLinesOnceASecond) {
  for (int i = 0; i < 25; ++i) tip("line" + std::to_string(i));
  // The reply has no room_notice, so the default greeting becomes the fourth notice. The
  // announcement without text is dropped, which leaves five in all.
  chat.setupRoomInfoNoticeData(
      parseJson(R"({"msg_notice": {"text": "first"}, "msg_risk": {"text": "third"}, "verify_text": "second",
                                             "announcement_list": [{"notice": ""}, {"notice": "fifth"}]})"));
  EXPECT_FALSE(phone.shows("first"));
  phone.advance(1);
  EXPECT_TRUE(phone.shows("line14"));
  EXPECT_FALSE(phone.shows("line15")) << "twenty at once, notices before all others";
  phone.advance(1.5);
  EXPECT_TRUE(phone.shows("line24")) << "the list follows the newest line";

  // Only the notices are handed over; the tips, though they are in the same list, aren't among
  // them.
  const ChatLines notices = chat.takeHeadRows();
  ASSERT_EQ(notices.size(), 5u);
  EXPECT_EQ(notices[3]->text, "房间公告：欢迎来到本房间!");
  EXPECT_EQ(notices[4]->text, "fifth");
}

TEST_F(ChatTest, keepsTheReadersPlace) {
  for (int i = 0; i < 60; ++i) say("line" + std::to_string(i));
  phone.advance(3);
  // Pulling the content down by 500 brings older lines into sight, so the list has to stop
  // following the newest one.
  phone.drag({100, 200}, {100, 700});
  phone.advance(4);
  EXPECT_FALSE(phone.shows("line59"));
  const auto seen = phone.texts();
  say("newest");
  phone.advance(2);
  EXPECT_FALSE(phone.shows("newest"));
  // The texts in sight must be the same as before, so a new line may not shift the reader at all.
  EXPECT_EQ(phone.texts(), seen);
  // The hint is also the way back: tapping it leads to the newest line and takes the hint away.
  phone.tap("下方有新消息，点击查看");
  phone.advance(1);
  EXPECT_TRUE(phone.shows("newest"));
  EXPECT_FALSE(phone.shows("下方有新消息"));
}

TEST_F(ChatTest, goesOnFollowingOnAPhoneThatFolds) {
  phone.host.system.os = Os::iOS;
  for (int i = 0; i < 60; ++i) say("line" + std::to_string(i));
  phone.advance(4);
  // The wait before the fold grows from 0 to 1.95 seconds, so the change of size falls before,
  // during and after the tick that brings the new line and the scrolling that follows.
  for (int i = 0; i < 40; ++i) {
    // A text this long wraps, so its height changes with the width of the phone and the end of the
    // list moves on each fold.
    say("newer" + std::string(200, 'w'));
    phone.advance(i * 0.05);
    phone.unfold(i % 2 ? Size{375, 667} : Size{800, 1000});
    phone.advance(1);
    say("newest");
    phone.advance(2);
    EXPECT_FALSE(phone.shows("下方有新消息")) << i;
  }
}

// A line may come while the last ones are still in sight.
TEST_F(ChatTest, takesNobodyBackWhoHasJustBegunToScroll) {
  phone.host.system.os = Os::iOS;  // where the way back would end his drag
  for (int i = 0; i < 60; ++i) say("line" + std::to_string(i));
  phone.advance(4);
  // A quick and a slow drag are both tried, each begun at various moments within the second after
  // a new line was posted.
  for (const double seconds : {0.3, 1.}) {
    for (double sooner = 0; sooner < 1; sooner += 0.1) {
      say("newer");
      phone.advance(sooner);
      phone.drag({100, 200}, {100, 400}, seconds);
      say("newest");
      phone.advance(2);
      EXPECT_TRUE(phone.shows("下方有新消息")) << seconds << " " << sooner;
      // Going back to the end makes the chat follow again, so that the next round starts from the
      // same state.
      phone.tap("下方有新消息，点击查看");
      phone.advance(1.3);
    }
  }
}

TEST_F(ChatTest, showsTheNewestLineWhenItGetsLower) {
  for (int i = 0; i < 60; ++i) say("line" + std::to_string(i));
  phone.advance(4);
  // A margin below makes the view shorter, as a keyboard would. One turn has to be enough to bring
  // the newest line above the new edge.
  chat.getContentView()->marginBottom(400);
  phone.turn();
  const HostView* const newest = phone.find("line59");
  ASSERT_TRUE(newest);
  EXPECT_LE(newest->frameInWindow().bottom(), chat.getContentView()->frameInWindow().bottom());
}

// The keyboard goes, and lines come into sight that nobody has seen yet.
TEST_F(ChatTest, showsTheNewestLineWhenItGetsHigherAgain) {
  // So large a margin leaves a low strip in which only the last lines fit.
  chat.getContentView()->marginBottom(600);
  // The lines get 0, 60 or 120 extra letters in turn, so their heights differ and can't be
  // foretold from one another.
  for (int i = 0; i < 12; ++i) say("line" + std::to_string(i) + std::string(i % 3 * 60, 'w'));
  say("newest");
  phone.advance(2);
  ASSERT_TRUE(phone.shows("newest"));
  chat.getContentView()->marginBottom(0);
  phone.turn();
  const HostView* const newest = phone.find("newest");
  ASSERT_TRUE(newest);
  EXPECT_LE(newest->frameInWindow().bottom(), chat.getContentView()->frameInWindow().bottom());
}

// The lines that came below him are longer than guessed.
TEST_F(ChatTest, leavesAReaderWhereHeIsWhenItGetsHigher) {
  const auto& table = *phone.find<HostTableView>();
  chat.getContentView()->marginBottom(400);
  for (int i = 0; i < 60; ++i) say("line" + std::to_string(i));
  phone.advance(4);
  // A slow drag, which leaves him a little above the newest line.
  phone.drag({100, 100}, {100, 200}, 1);
  phone.advance(2);
  for (int i = 0; i < 4; ++i) say("newer" + std::string(200, 'w'));
  phone.advance(2);
  const double read = table.offset();
  chat.getContentView()->marginBottom(0);
  phone.turn();
  // The offset itself is compared, since the view grows at its lower edge and what he reads must
  // not move by even a point.
  EXPECT_EQ(table.offset(), read);
}

// The mention and the nineteen lines after it fill exactly one batch, which pushes the mention out
// of sight at once. The hint shortens the sender's name from Milan to "Mil" and goes away once the
// line has been reached.
TEST_F(ChatTest, pointsAtLinesThatMentionTheOwnUser) {
  say("for you", "7");
  for (int i = 0; i < 19; ++i) say("after" + std::to_string(i));
  phone.advance(1);
  EXPECT_FALSE(phone.shows("for you"));
  phone.tap("Mil@了你，点击查看");
  phone.advance(1);
  EXPECT_TRUE(phone.shows("@me for you"));
  EXPECT_FALSE(phone.shows("@了你"));
}

TEST_F(ChatTest, reachesTheMentionWheneverANewLineComes) {
  // The tap comes between 0 and 1 second after a newer line was posted, so that line may arrive
  // before the tap or while the list is on its way to the mention.
  for (double later = 0; later < 1; later += 0.05) {
    say("for you", "7");
    for (int i = 0; i < 19; ++i) say("after" + std::to_string(i));
    phone.advance(1);
    say("newer");
    phone.advance(later);
    phone.tap("Mil@了你，点击查看");
    phone.advance(1.5);
    EXPECT_TRUE(phone.shows("@me for you")) << later;
    // Without this the next round would find the old mention in the list.
    chat.clearAndLoadTableViewData();
  }
}

// A tap on the words counts only where the message asked for it. The plain line is tapped first,
// so that a wrong report would show up as an extra entry.
TEST_F(ChatTest, answersALineThatAsksForATap) {
  ChatNormalMessage message{.id = "m", .text = "tap and answer", .asksForAnswer = true};
  message.from = {{.kanuid = "3", .name = "Milan"}};
  room.events().post(message);
  say("just words");
  phone.advance(1);
  phone.tap("just words");
  EXPECT_THAT(taps, ElementsAre());
  phone.tap("tap and answer");
  EXPECT_THAT(taps, ElementsAre(StartsWith("2 3Milan")));
}

TEST_F(ChatTest, drawsAnEdgeWhereAGameNamesAColour) {
  ChatNormalMessage message{.id = "m", .text = "wolf"};
  message.from = {{.kanuid = "3", .name = "Milan"}};
  message.from.nobleLevel = 103;
  // The border holds a colour here, and it must not be taken for the name of a picture.
  message.from.bubble.border = "#ff392c99";
  room.events().post(message);
  phone.advance(1);
  EXPECT_FALSE(phone.findPicture("#ff392c99"));
  phone.tap("wolf");
  EXPECT_THAT(taps, ElementsAre()) << "there is no bubble to buy";
  // Held for 0.8 seconds, which counts as a long press and not as a tap.
  phone.press(phone.findPicture("nobility_mini_103")->frameInWindow().center(), 0.8);
  EXPECT_THAT(taps, ElementsAre(HasSubstr("Milan"))) << "held, the badge mentions its owner";
}

TEST_F(ChatTest, takesBackLinesThatAreShownOrWait) {
  say("one"), say("two");
  phone.advance(1);
  // No time passes between this line and the push, so "three" is still in the queue while "one" is
  // on the screen. The removal has to reach both.
  say("three");
  push(MessageID::KX_WOLF_ROOM_MESSAGE_REMOVE_BY_ID, R"({"msgIds": ["mone", "mthree"]})");
  phone.advance(1);
  EXPECT_FALSE(phone.shows("one"));
  EXPECT_FALSE(phone.shows("three"));
  EXPECT_TRUE(phone.shows("two"));
  push(MessageID::KX_WOLF_ROOM_REMOVE_MSG, R"({"kanuid": "3"})");
  // A turn without a tick is enough, as removal works on the list directly.
  phone.turn();
  EXPECT_FALSE(phone.shows("two"));
}

// Sends one push of each sort, with some that must leave no line: a customized message of type 2,
// one for another room's cid and one about the own user. Ids come both as text and as numbers, and
// both have to be understood.
TEST_F(ChatTest, readsPushes) {
  push(MessageID::KX_WOLF_ROOM_CUSTOMIZE_SYSTEM_MESSAGE_EVENTID, R"({"type": 2, "texts": [{"text": "other kind"}]})");
  // The parts have colours of their own but form a single line, "redwhite".
  push(MessageID::KX_WOLF_ROOM_CUSTOMIZE_SYSTEM_MESSAGE_EVENTID,
       R"({"type": 1, "texts": [{"text": "red", "color": "#FF0000"}, {"text": "white", "color": "#FFF"}]})");
  push(MessageID::KX_WOLF_ROOM_SYSTEM_MESSAGE_EVENTID, R"({"cid": "5", "kanuid": "3", "text": "elsewhere"})");
  push(MessageID::KX_WOLF_ROOM_SYSTEM_MESSAGE_EVENTID, R"({"kanuid": "7", "text": "own"})");
  push(MessageID::KX_WOLF_ROOM_SYSTEM_MESSAGE_EVENTID,
       R"({"cid": 100, "kanuid": 3, "name": "Ada", "text": "hello", "type": 1})");
  push(MessageID::KX_WOLF_ROOM_SYSTEM_ICON_MESSAGE_EVENTID,
       R"({"text": "welfare", "imSource": "welfare", "icon": "i"})");
  push(
      MessageID::KX_WOLF_ROOM_GIFT_CONTENT_EVENTID,
      R"({"sender": {"kanuid": "3", "name": "Ada"}, "receiver": {"name": "Bo"}, "vgift_info": {"name": "rose", "gift_num": 9}})");
  phone.advance(1);
  EXPECT_TRUE(phone.shows("redwhite"));
  for (const auto absent : {"other kind", "elsewhere", "own"}) EXPECT_FALSE(phone.shows(absent)) << absent;
  EXPECT_TRUE(phone.shows("Ada 送了Bo9个rose"));

  EXPECT_TRUE(phone.shows("系统"));
  phone.tap("hello");
  phone.tap("welfare");
  phone.tap("送了");
  // Three taps have to be there before they are read by index, or the checks below would reach
  // past the end.
  ASSERT_EQ(taps.size(), 3u);
  EXPECT_THAT(taps[0], AllOf(StartsWith("6 3"), EndsWith(" 1")));
  // The link was put together by the presenter from the imSource field; the push itself contains
  // none.
  EXPECT_THAT(taps[1], HasSubstr("福利中心"));
  EXPECT_THAT(taps[2], StartsWith("1 3"));
}

// The whole line of the system is about its user; in a user's own line the icon explains itself.
TEST_F(ChatTest, leadsFromTheNobilityIconWhereItsLineLeads) {
  push(MessageID::KX_WOLF_ROOM_SYSTEM_MESSAGE_EVENTID,
       R"({"kanuid": "3", "name": "Ada", "text": "hello", "type": 1, "nobleLevelNew": 103})");
  phone.advance(1);
  phone.tapPicture("nobility_mini");
  ChatNormalMessage written{.id = "m", .text = "hi"};
  written.from = {{.kanuid = "4", .name = "Bo"}};
  written.from.nobleLevel = 103;
  chat.clearAndLoadTableViewData();
  room.events().post(written);
  phone.advance(1);
  phone.tapPicture("nobility_mini");
  // The same icon reports code 6 in the system's line and code 4 in a line the user wrote.
  EXPECT_THAT(taps, ElementsAre(StartsWith("6 "), StartsWith("4 ")));
}

TEST_F(ChatTest, endsTheSystemsRowWithTheFlushLevel) {
  push(MessageID::KX_WOLF_ROOM_SYSTEM_MESSAGE_EVENTID,
       R"({"kanuid": "3", "name": "Ada", "text": "hello", "charmLevel": 2, "flushLevel": 1, "flushIcon": "flush",
           "medal": {"lvl": 1, "medalPublicType": 1, "icon": "medal"}})");
  phone.advance(1);
  const auto place = [this](std::string_view picture) { return phone.findPicture(picture)->frameInWindow(); };
  // From left to right the row holds medal, charm level and flush level, with 3 between
  // neighbours.
  EXPECT_EQ(place("charm/2").x, place("medal").right() + 3);
  EXPECT_EQ(place("flush").x, place("charm/2").right() + 3);
}

TEST_F(ChatTest, keepsRoomBesideTheNobilityOfWhomTheSystemNames) {
  // Each call starts from an empty list and returns the width of the name, or 0 when there is
  // none, so that a missing name fails the comparison instead of crashing.
  const auto nameOf = [this](const char* more) {
    chat.clearAndLoadTableViewData();
    push(
        MessageID::KX_WOLF_ROOM_SYSTEM_MESSAGE_EVENTID,
        R"({"kanuid": "3", "name": "Adalbertine II", "text": "hello", "charmLevel": 2, "flushLevel": 1, "flushIcon": "flush",
             "medal": {"lvl": 1, "medalPublicType": 1, "icon": "medal"})" +
            std::string(more) + "}");
    phone.advance(1);
    const HostView* const name = phone.find("Adal");
    return name ? name->size().width : 0;
  };
  // The phone of the tests counts 6 for a letter. All 14 letters of the name fit here, while the
  // nobility icon below leaves room for only 4.
  EXPECT_EQ(nameOf(R"(, "fortuneLevel": 3, "fortuneIcon": "wealth")"), 14 * 6);
  EXPECT_EQ(nameOf(R"(, "fortuneLevel": 3, "fortuneIcon": "wealth", "nobleLevelNew": 103)"), 4 * 6);
}

TEST_F(ChatTest, laysTheRecordsOfAGameBelowTheirCardsEdge) {
  chat.insertOneMessage(logLine("log"));
  chat.insertOneMessage(voteLine(parseJson(R"([{"seatInfo": {"seatid": 3}, "record": [{"seatid": 5}]}])")));
  phone.advance(1);
  const auto below = [this](std::string_view text, std::string_view card) {
    return phone.find(text)->frameInWindow().y - phone.findPicture(card)->frameInWindow().y;
  };
  // Both cards start their content 28 below their upper edge; the seat number lies another 12
  // further down.
  EXPECT_EQ(below("log", "werewolf_log"), 28);
  EXPECT_EQ(below("3", "werewolf_vote"), 28 + 12) << "the number stands in the lower half of its head";
}

TEST_F(ChatTest, followsTheNewestLineAfterItWasEmptied) {
  const auto fill = [this](const std::string& name) {
    for (int i = 0; i < 60; ++i) tip(name + std::to_string(i));
    phone.advance(4);
  };
  fill("before");
  // The list is emptied once while it follows and once after the user has scrolled back. His place
  // must be forgotten with the lines, or the second filling would only raise the hint.
  for (const bool reads : {false, true}) {
    if (reads) phone.drag({100, 200}, {100, 700});
    chat.clearAndLoadTableViewData();
    phone.advance(1);
    fill("after");
    EXPECT_TRUE(phone.shows("after59")) << reads;
    EXPECT_FALSE(phone.shows("下方有新消息")) << reads;
  }
}

TEST_F(ChatTest, followsALinkOnlyFromItsWords) {
  room.events().post(ChatSystemActionMessage{
      .text = "You are friends now",
      .action = parseJson(R"({"msg_action_type": 2, "msg_action_text": "look", "msg_action_gotourl": "there"})")});
  phone.advance(1);
  const Rect line = phone.find("You are friends now")->frameInWindow();
  // A tap on the plain words and a drag that merely ends on the link must both do nothing.
  phone.tap({line.x + 10, line.center().y});
  phone.drag({line.x + 10, line.center().y}, {line.right() - 10, line.center().y});
  EXPECT_THAT(taps, ElementsAre());
  phone.advance(0.4);
  phone.tap({line.right() - 10, line.center().y});
  // The user's part is empty, as this line belongs to nobody; 2 is the action and "there" its
  // link.
  EXPECT_THAT(taps, ElementsAre("3  2there"));
}

TEST_F(ChatTest, mentionsWhoeverComesInButNotOneself) {
  for (const char* id : {"7", "3"}) {
    room.events().post(ChatEnterRoomMessage{.guest = {{.kanuid = id, .name = "user" + std::string(id)}}});
    phone.advance(2);
    const HostView* const line = phone.find("user" + std::string(id));
    ASSERT_TRUE(line) << id;
    phone.press(line->frameInWindow().center(), 0.8);
  }
  // Both lines are held equally long, but only the other user's entry leads to a mention.
  EXPECT_THAT(taps, ElementsAre("2 3user3 0"));
}

TEST_F(ChatTest, givesEachLineItsShape) {
  // The boxes are computed here without any view, for a chat 300 wide and with no callback.
  const ChatFacts facts{room, 300, {}};
  const auto shapeOf = [&](const ChatLinePtr& line) {
    const ChatBox box = chatBox(line, facts);
    return std::pair(box.corner, box.margins.top);
  };
  EXPECT_EQ(shapeOf(noticeLine("one")), std::pair(14., 2.));
  EXPECT_EQ(shapeOf(noticeLine("one\ntwo")), std::pair(10., 7.)) << "short lines, but two of them";

  EXPECT_EQ(chatBox(chatLine(ChatSystemMessage{.text = "tip"}), facts).back, black(0.29));

  // The button's width follows its words: two characters give 44, and four need more than their
  // bare 48.
  const auto buttonOf = [&](const char* words) {
    const Value action = Value::map({{"msg_action_text", words}});
    return chatBox(chatLine(room, ChatSystemCustomizeActionMessage{.action = action}), facts).button.width;
  };
  EXPECT_EQ(buttonOf("同意"), 44);
  EXPECT_GT(buttonOf("立即查看"), 4 * 12);
}

// An invitation to hold hands gets its look from the activity, and another one when it has been accepted.
TEST_F(ChatTest, redrawsALineThatHasChanged) {
  room.events().post(
      ChatSystemCustomizeActionMessage{.id = "inv",
                                       .text = "Ada invites",
                                       .type = 2,
                                       .action = parseJson(R"({"msg_action_type": 2, "msg_action_text": "yes"})")});
  phone.advance(1);
  phone.tap("yes");
  ASSERT_EQ(taps.size(), 1u);
  EXPECT_THAT(taps[0], "7  2");
  // The change finds its line by message_id, which equals the id it was posted with. It doesn't
  // pass through the queue, so a turn without a tick shows it.
  room.events().post(ChatSyncMessageDataMessage{
      parseJson(R"({"message_id": "inv", "text": "Ada invites", "msg_action_text": "done"})")});
  phone.turn();
  EXPECT_TRUE(phone.shows("done"));
  EXPECT_FALSE(phone.shows("yes"));
}

}  // namespace
}  // namespace kx::room
