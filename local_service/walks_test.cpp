/*
 * Walks a visitor from room to room and checks that whoever a room calls, offers a present for or
 * leads to from a board is really in that room. Rooms go on after a visitor quits, so people can
 * have moved by the time he looks, and the walks before each check are there to bring that about.
 */
#include <gtest/gtest.h>

#include <map>
#include <set>
#include <string>
#include <utility>
#include <vector>

#include "local_service/Visitor.h"
#include "local_service/room/Room.h"

// What a person finds who walks through many rooms.
namespace kx::service {
namespace {

class Walks : public testing::Test {
 protected:
  const Room& leaveFor(const std::string& room) {
    visitor.ask("v2/wolf/room/quit");
    return visitor.visit(room);
  }
  Visitor visitor{true};
};

TEST_F(Walks, callNobodyWhoIsElsewhere) {
  const Room& first = visitor.visit("1001");
  visitor.wait(60);
  const Room& room = leaveFor("1009");
  for (int second = 0; second < 400; ++second) {
    visitor.wait(1);
    // Takes the lines out each second, so that each is checked once, against the people who are in
    // the room at about the time when it was said.
    for (const Value& line : std::exchange(visitor.received, {})) {
      for (const Value& user : first.people().items()) {
        const std::string text = line["text"].text();
        const bool isCalled = line["_"].text() == "msg" && text.find(user["name"].text()) != text.npos;
        EXPECT_TRUE(!isCalled || room.find(user["kanuid"].text())) << text;
      }
    }
  }
}

// A tap on the card gives it.
TEST_F(Walks, offerPresentsForWhoIsThere) {
  visitor.visit("1017");
  visitor.wait(60);
  const Room& room = leaveFor("1023");
  const Value gift = visitor.ask("v2/wolf/room/extraInfo")["data"]["guild_accompany_gift"];
  EXPECT_TRUE(room.find(gift["kanuid"].text()));
}

// After the own room, whose evening goes on, too, and after a long walk.
TEST(Boards, leadToWhoeverStandsThere) {
  // Each row gets a visitor of its own, who repeats the whole walk, because following one row's
  // link takes him into another room and would change what the next row is tested on.
  constexpr int Rows = 13;
  const std::vector<std::string> ways[] = {
      {"1001"}, {"1002"}, {"1001", "1012", "1009", "1017", "1018", "1014", "1020"}};
  for (const std::vector<std::string>& before : ways) {
    for (int at = 0; at < Rows; ++at) {
      Visitor visitor(true);
      for (const std::string& room : before) {
        visitor.visit(room);
        visitor.wait(60);
        visitor.ask("v2/wolf/room/quit");
      }
      const Value board = visitor.ask("v2/wolf/rank/personV2", Value::map({{"type", 3}, {"flag", 1}}))["data"]["lists"];
      const std::string way = board[at]["goto"].text();
      for (int id = 1001; id < 1130; ++id) {
        // The link is searched for each id as plain text, so a row whose link names none of these
        // rooms is passed over.
        if (way.find(std::to_string(id)) == way.npos) continue;
        EXPECT_TRUE(visitor.visit(std::to_string(id)).find(board[at]["kanuid"].text()))
            << before.back() << ": " << board[at]["name"].text() << " isn't in " << id;
      }
    }
  }
}

}  // namespace
}  // namespace kx::service
