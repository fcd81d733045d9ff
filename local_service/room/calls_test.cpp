/*
 * Checks how people are called to a room: by hall news that invites the visitor, and by the
 * visitor himself, who calls members of his clan from a list. Tests of the news subscribe first,
 * then log in at the center and wait, so that no call can come unnoticed. What they expect depends
 * on where the visitor has been before, so the order of visit, quit and wait matters.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <algorithm>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "local_service/ScriptedRoom.h"
#include "local_service/room/Room.h"

namespace kx::service {
namespace {

TEST_F(ScriptedRoom, isNoPlaceToWhichTheClanCallsOneBack) {
  constexpr int ClanCalls = 1102, Round = 700;
  Lifetime life;
  std::vector<std::string> calls;
  visitor.service.onHallNews(life, [&](const Value& news) {
    if (news["eventid"].whole() != ClanCalls) return;
    calls.push_back(news["gotoRoomId"].text());
    EXPECT_EQ(roomOf(news["gotoUrl"]), calls.back());
    // Looked up while the news is being handled, so the caller must be among the people there at
    // that moment, not only later.
    const Room& room = *visitor.service.room(calls.back());
    EXPECT_EQ(room.info()["room_name"], news["gotoRoomName"]);
    EXPECT_TRUE(std::ranges::any_of(room.people().items(), [&](const Value& user) {
      return user["name"] == news["senderName"];
    })) << "who calls is there";
  });
  visit("1014");  // where people are who are also to be found in the room of the call
  visitor.ask("v2/wolf/room/quit");
  visitor.ask("v2/wolf/center/login");
  visitor.wait(Round);
  // An assertion that ends the test, because calls.front() below needs an element.
  ASSERT_EQ(calls.size(), 1u);
  visit(calls.front().c_str());
  visitor.ask("v2/wolf/room/quit");
  // As long as the wait that brought the first call, so that a second one would have had the same
  // time to come.
  visitor.wait(Round);
  EXPECT_EQ(calls.size(), 1u);
}

TEST_F(ScriptedRoom, isNoPlaceToWhichATeacherCallsOneBack) {
  constexpr int TeacherCalls = 1120, Round = 700;
  Lifetime life;
  int calls = 0;
  // The comparison adds 1 for a teacher's call and 0 for other news.
  visitor.service.onHallNews(life, [&](const Value& news) { calls += news["eventid"].whole() == TeacherCalls; });
  visitor.ask("v2/wolf/center/login");
  visitor.wait(Round);
  ASSERT_EQ(calls, 1);
  visit("1001");
  visitor.ask("v2/wolf/room/quit");
  visitor.wait(Round);
  EXPECT_EQ(calls, 1);
}

// The list of those who can be called has nobody who is there, nor anybody who has guests of his own.
TEST_F(ScriptedRoom, isJoinedByThoseWhomTheClanCalls) {
  // Puts a blank after each id, so the expected texts end with one, and the order of the list is
  // checked too.
  const auto listed = [this](std::string_view list) {
    std::string ids;
    for (const Value& each : visitor.ask("v2/wolf/family/" + std::string(list))["data"]["list"].items())
      ids += each["kanuid"].text() + " ";
    return ids;
  };
  const Room& room = visit("1001");
  EXPECT_EQ(listed("occupyList"), "2 4 10001 ");
  EXPECT_EQ(listed("callList"), "6 68 71 72 73 76 110 116 51 ");
  heard();
  visitor.ask("v2/wolf/family/call", Value::map({{"kanuid", "51"}}));
  EXPECT_FALSE(room.find("51")) << "he has to read it first";
  visitor.wait(5);
  EXPECT_TRUE(room.find("51"));
  EXPECT_THAT(heard(), testing::ContainsRegex("召唤收到|集合|支援"));
  EXPECT_EQ(listed("occupyList"), "2 4 51 10001 ");
  EXPECT_EQ(listed("callList"), "6 68 71 72 73 76 110 116 ");
  EXPECT_EQ(visitor.code("v2/wolf/family/call", Value::map({{"kanuid", "51"}})), 409) << "he is there";
}

TEST_F(ScriptedRoom, isTakenByAClanWithFivePeople) {
  constexpr int Taken = 1101;
  visit("1009");
  const auto ask = [this](const std::string& path) { return visitor.ask(path)["data"]; };
  // The id 9 is that of Own in clans.cpp, whose members callList offers.
  const auto isTaken = [&] { return ask("v2/wolf/room/extra")["family"]["id"].text() == "9"; };
  EXPECT_FALSE(isTaken());
  // Five calls are enough, since occupyByMajority asks for five people of the clan, and members
  // who are there already make it fewer.
  for (int calls = 0; calls < 5 && !isTaken(); ++calls) {
    const Value next = ask("v2/wolf/family/callList")["list"][0]["kanuid"];
    ASSERT_TRUE(next) << "nobody is left to be called";
    // Cleared in each round, so the count after the loop covers just the last call, the one that
    // took the room.
    visitor.received.clear();
    visitor.ask("v2/wolf/family/call", Value::map({{"kanuid", next}}));
    visitor.wait(5);
  }
  EXPECT_TRUE(isTaken());
  EXPECT_GE(ask("v2/wolf/family/occupyRoom")["self_family"]["num"].whole(), 5);
  EXPECT_EQ(std::ranges::count(visitor.received, Taken, [](const Value& push) { return push["eventid"].whole(); }), 1);

  Lifetime life;
  visitor.service.onHallNews(life, [](const Value& news) {
    constexpr int ClanCalls = 1102;
    EXPECT_NE(news["eventid"].whole(), ClanCalls) << "it has the room already";
  });
  visit("1001");
  visitor.ask("v2/wolf/room/quit");
  ask("v2/wolf/center/login");
  visitor.wait(700);
}

}  // namespace
}  // namespace kx::service
