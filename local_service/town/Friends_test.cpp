/*
 * Checks how friends are bound, asked, parted, called and missed, first on a small book with a
 * clock set by hand, then through a visitor who sends requests and reads the packets that come
 * back. Answers fall due by time, so most of these tests ask, move the clock and look at the lists
 * again. The last two follow the news of the hall, once through the whole service and once on a
 * loop of their own.
 */
#include "local_service/town/Friends.h"

#include <gtest/gtest.h>

#include "local_service/Visitor.h"
#include "local_service/answers/hall/HallNews.h"
#include "local_service/room/Bonds.h"
#include "local_service/room/Room.h"
#include "local_service/room/gifts.h"
#include "platform/time/Loop.h"
#include "platform/values/Json.h"

namespace kx::service {
namespace {

// A has no relation yet, but an application for relation 3 is waiting together with its record. B
// has relation 2 and was last seen 999999 seconds ago, which is more than the 604800 of a week.
class FriendsOfThePerson : public testing::Test {
 protected:
  // Gives name and relation of each friend in the order of the list, such as "A0 B2 ". Reading the
  // list also lets answers that are due take effect.
  std::string relations() {
    std::string all;
    for (const Value& each : friends.all().items()) all += each["name"].text() + each["relation"].text() + ' ';
    return all;
  }
  // Name, kind of event and status of the newest record: "B2/1" is a question to B for a change
  // that still waits. After the slash nothing follows when the event has no status.
  std::string lastRecord() {
    const Value last = friends.records()[0];
    return last["name"].text() + last["type"].text() + '/' + last["ext"]["status"].text();
  }

  // Stands before the two books, since the constructor of Friends already reads the clock through
  // its lambda.
  double now = 1000;
  Bonds bonds{Value(), Value(), "me", [this] { return now; }};
  Friends friends{parseJson(R"({"friends":[{"kanuid":"1","relation":0},{"kanuid":"2","relation":2,"last_time":999999}],
                                "applications":[{"kanuid":"1","type":1,"relation":3}],
                                "records":[{"kanuid":"1","type":1,"ext":{"status":1,"relation":3}}]})"),
                  parseJson(R"({"1":{"name":"A"},"2":{"name":"B"}})"), bonds, [this] { return now; }};
};

TEST_F(FriendsOfThePerson, stayAsHeLeavesThem) {
  friends.answer("1", Friends::Bind, true);
  EXPECT_EQ(relations(), "A3 B2 ");
  EXPECT_EQ(lastRecord(), "A1/2") << "the record of the application has its answer now";
  EXPECT_EQ(friends.applications().size(), 0);
  EXPECT_EQ(friends.bonds()[2]["number"].num(), 1);
  friends.part("1");
  EXPECT_EQ(relations(), "A0 B2 ");
  EXPECT_EQ(friends.away()[0]["car_time"].text(), "10分钟") << "what a call will earn";
  friends.call("2");
  EXPECT_EQ(friends.away()[0]["is_call"].num(), 1);
  friends.remove("2");
  EXPECT_EQ(relations(), "A0 ");
  EXPECT_EQ(lastRecord(), "B4/");
}

TEST_F(FriendsOfThePerson, areNewUntilTheNextVisit) {
  // The book starts as if he had looked a day earlier, so the first look at 1000 gives -85400.
  const std::int64_t first = friends.look();
  EXPECT_LT(first, 1000);
  now += 2;
  EXPECT_EQ(friends.look(), first) << "the page asks twice";
  now += 600;
  EXPECT_EQ(friends.look(), 1002);
}

TEST_F(FriendsOfThePerson, loseAFifthOfTheirHeatWhenTheyPart) {
  friends.warm("2", 1000);
  // B begins without heat, so the present makes 1000 and parting leaves four fifths of it.
  friends.part("2");
  EXPECT_EQ(friends.all()[1]["hot"].whole(), 800);
}

TEST_F(FriendsOfThePerson, thinkBeforeTheySayYes) {
  friends.ask("2", Friends::Change, 1);
  EXPECT_EQ(lastRecord(), "B2/1");
  // Just below the 20 seconds that a friend thinks, and the next step goes to 21, just above.
  now += 19;
  EXPECT_EQ(relations(), "A0 B2 ");
  now += 2;
  EXPECT_EQ(relations(), "A0 B1 ");
  EXPECT_EQ(lastRecord(), "B2/2");
}

TEST_F(FriendsOfThePerson, askNoMoreForWhatTheyAre) {
  // The person asks for the very relation that A has applied for, so the one answer settles both
  // the question and the application, and no record is left waiting.
  friends.ask("1", Friends::Bind, 3);
  now += 21;
  EXPECT_EQ(relations(), "A3 B2 ");
  EXPECT_EQ(friends.applications().size(), 0);
  for (const Value& record : friends.records().items()) EXPECT_EQ(record["ext"]["status"].num(), 2) << "agreed";
}

TEST_F(FriendsOfThePerson, sayYesAgainWhenTheyAreAskedTwice) {
  // Both questions fall due together. The second finds B bound as asked already and is agreed to,
  // though the only place for a lover is taken.
  for (int time = 0; time < 2; ++time) friends.ask("2", Friends::Change, 1);
  now += 21;
  EXPECT_EQ(relations(), "A0 B1 ");
  for (const int asked : {0, 1}) EXPECT_EQ(friends.records()[asked]["ext"]["status"].num(), 2) << "agreed";
}

TEST_F(FriendsOfThePerson, haveBeenThereWhenTheyWereSeen) {
  EXPECT_EQ(friends.away().size(), 1);
  // Being seen outweighs the 999999 in the row, and from then on the time is counted from this
  // moment.
  friends.seen("2");
  now += 60;
  EXPECT_EQ(friends.away().size(), 0);
  EXPECT_EQ(friends.all()[1]["last_time"].num(), 60);
}

TEST_F(FriendsOfThePerson, areLoversOnlyOnce) {
  friends.ask("2", Friends::Change, 1);
  friends.ask("1", Friends::Bind, 1);
  // Questions take no place while they wait. Only the answer to B fills the one there is, which is
  // why A, asked after him, refuses.
  EXPECT_TRUE(friends.hasRoomFor(1));
  now += 21;
  EXPECT_EQ(relations(), "A0 B1 ") << "who was asked first";
  EXPECT_EQ(lastRecord(), "A1/3");
  EXPECT_FALSE(friends.hasRoomFor(1));
  EXPECT_TRUE(friends.hasRoomFor(2));
}

TEST_F(FriendsOfThePerson, areNobodysLoversOnceTheyHaveFoundSomebody) {
  // B is united with somebody else, so he refuses although the person still has room for a lover.
  bonds.unite("2", "3", 520);
  friends.ask("2", Friends::Change, 1);
  now += 21;
  EXPECT_EQ(relations(), "A0 B2 ");
  EXPECT_EQ(lastRecord(), "B2/3");
}

TEST(FriendsAndRooms, comeCloserByPresents) {
  Visitor visitor;
  // Gives level and heat as "2/52000", or an empty text when friend 6 is not in the list.
  const auto heat = [&visitor] {
    for (const Value& each :
         visitor.ask("v2/wolf/friend/list", Value::map({{"index", 0}, {"count", 50}}))["data"]["list"].items())
      if (sameId(each["kanuid"], "6")) return each["hot_level"].text() + "/" + each["hot"].text();
    return std::string();
  };
  Room& room = visitor.visit("1001");
  room.enter(Value::map({{"kanuid", "6"}}));
  EXPECT_EQ(heat(), "2/52000");
  visitor.ask("v1/vgift/service/sendGift", Value::map({{"gift_id", "308"}, {"num", 1}, {"remote_id", "6"}}));
  // The one present has added 1314, too little for the next threshold at 200000.
  EXPECT_EQ(heat(), "2/53314");
  give(room, "6", {"10001"}, "303", "run", 10'000);
  // Ten thousand presents have added 200000, or 20 for each. That passes the thresholds at 200000
  // and 250000 at once, so the level rises by two.
  EXPECT_EQ(heat(), "4/253314");
}

// So that there is somebody to call.
TEST(FriendsAndRooms, stayAwayUntilTheyAreCalled) {
  Visitor visitor(true);
  const auto away = [&visitor] {
    return visitor.ask("v2/wolf/friend/callList", Value::map({{"index", 0}, {"count", 50}}))["data"]["list"];
  };
  for (const char* room : {"1009", "1012"}) {
    visitor.visit(room);
    // Time goes by in both rooms, so that friends met there could drop out of the list. More than
    // one must still be left to call.
    visitor.wait(500);
  }
  int waiting = 0;
  for (const Value& each : away().items()) waiting += int(each["is_call"].num() != 1);
  EXPECT_GT(waiting, 1);
}

TEST(FriendsAndRooms, tellWhereThePersonIsThatTheyAgree) {
  constexpr int ActivityToast = 552;
  Visitor visitor;
  visitor.visit("1001");
  // Empties the received packets after reading, so each call gives only what was told since the
  // one before.
  const auto told = [&visitor](double seconds) {
    visitor.wait(seconds);
    std::string lines;
    for (const Value& packet : visitor.received) {
      if (packet["eventid"].whole() == ActivityToast) lines += packet["text"].text() + packet["funcType"].text() + " ";
    }
    visitor.received.clear();
    return lines;
  };
  visitor.ask("v2/wolf/friend/create", Value::map({{"remoteid", "6"}, {"relation", 3}}));
  EXPECT_EQ(told(15), "") << "he thinks about it";
  // Now 25 seconds have gone by in all, more than the 20 that he thinks.
  EXPECT_EQ(told(10), "你和老陈成为亲密好友6 ");
  visitor.ask("v2/wolf/friend/update", Value::map({{"remoteid", "6"}, {"up_relation", 1}}));
  EXPECT_EQ(told(25), "") << "there is a lover already";
  visitor.ask("v2/wolf/friend/update", Value::map({{"remoteid", "6"}, {"up_relation", 2}}));
  EXPECT_EQ(told(25), "你和老陈的关系改好了7 ");
}

// What is told of friends is to be found in their lists.
TEST(HallNews, tellOfAnApplicationThatSomebodyHasMade) {
  enum : int { RedDot = 405, Applications = 10 };
  Visitor visitor(true);
  Lifetime life;
  int told = 0;
  const auto newest = [&visitor] {
    const Value page = Value::map({{"index", 0}, {"count", 1}});
    return visitor.ask("v2/wolf/friend/applyList", page)["data"]["list"][0];
  };
  visitor.service.onHallNews(life, [&](const Value& news) {
    if (news["eventid"].whole() != RedDot || news["type"].whole() != Applications) return;
    ++told;
    // The list holds milliseconds and the news seconds. They have to name the same moment, and the
    // application must be in the list by the time the news arrives.
    EXPECT_EQ(newest()["create_time"].whole() / 1000, news["timestamp"].whole());
    EXPECT_EQ(newest()["name"].text(), "桃子");
  });
  visitor.ask("v2/wolf/center/login");
  visitor.wait(1500);
  EXPECT_EQ(told, 1);
  visitor.ask("v2/wolf/friend/accept", Value::map({{"remoteid", "35"}, {"relation", 2}, {"type", 1}}));
  // An answered application leaves the list, so another one, or none, is the newest now.
  EXPECT_NE(newest()["name"].text(), "桃子");
}

TEST(HallNews, waitWhileSomebodyIsInARoom) {
  Loop loop;
  bool isInHall = true;
  std::string told;
  HallNews news(loop,
                parseJson(R"([{"after":10,"data":"a"},{"after":20,"data":"b"},{"after":20,"once":true,"data":"c"}])"),
                {[] { return Value(); }, [&] { return isInHall; }, [&](const Value& data) { told += data.text(); }});
  news.begin();
  // A second begin must not start a second round, or "a" would be told twice by 12 seconds.
  news.begin();  // he logs in each time that he comes back
  loop.runUntil(12);
  EXPECT_EQ(told, "a");
  isInHall = false;
  loop.runUntil(100);
  EXPECT_EQ(told, "a");
  isInHall = true;
  loop.runUntil(200);
  // Nothing was told while he was away. Afterwards "b" and "c" follow where the round had stopped,
  // and the next rounds go on without "c".
  EXPECT_EQ(told, "abcaba") << "what happens once is told once";
}

}  // namespace
}  // namespace kx::service
