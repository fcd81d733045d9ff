/*
 * Plays simulated games through a Visitor, lets the person write into the chat and checks how the
 * others at the table react. Packets pile up in visitor.received, so hears() and waitFor() both
 * empty it and look only at what came since. The last test doesn't look at answers but compares
 * the votes of whole games.
 */
#include <gtest/gtest.h>

#include <set>
#include <string>
#include <utility>

#include "local_service/Visitor.h"
#include "local_service/games/SeatedGame.h"
#include "local_service/room/Room.h"

// What people at a table say to the person about their game.
namespace kx::service {
namespace {

class TableTalk : public testing::Test {
 protected:
  // Returns the last message that somebody else wrote within 1.6 seconds, or an empty string if
  // nobody answered. Clearing speakers as well keeps earlier voices out of it.
  std::string hears(const char* said) {
    visitor.received.clear();
    speakers.clear();
    visitor.service.receive(visitor.socket, 0, visitor.packet("msg", Value::map({{"text", said}, {"type", 0}})));
    visitor.wait(1.6);
    std::string answer;
    for (const Value& packet : visitor.received) {
      if (packet["_"].text() != "msg" || packet["kanuid"].text() == "10001") continue;
      answer = packet["text"].text();
      speakers.insert(packet["kanuid"].text());
    }
    return answer;
  }
  Value waitFor(int event) {
    for (int second = 0; second < 900; ++second) {
      visitor.wait(1);
      for (const Value& packet : std::exchange(visitor.received, {})) {
        // The rest of the same batch is dropped, so events have to be awaited in the order in
        // which they come.
        if (packet["eventid"].whole() == event) return packet;
      }
    }
    return {};
  }
  Visitor visitor{true};
  std::set<std::string> speakers;  // since the person has said something
};

TEST_F(TableTalk, answersWhatAnybodyThereKnows) {
  constexpr int GameOver = 1602;
  Room& room = visitor.visit("1105");
  room.sit("10001", {room.seats().gameFlag(), 3});
  EXPECT_EQ(hears("我几号呀"), "你是3号");
  EXPECT_EQ(hears("4号你在几号"), "我是4号");
  EXPECT_EQ(hears("谁是卧底").find("号"), std::string::npos) << "nobody knows it yet";
  seatedGame(room)->setReady("10001", true);
  const Value end = waitFor(GameOver);
  visitor.wait(15);
  // The final packet tells who it was, and the wording depends on who is asked: with the
  // undercover at seat 5, seat 1 should answer "是5号".
  const std::string undercover = end["spyUser"]["seatId"].text() + "号";
  EXPECT_EQ(hears("1号你说谁是卧底呀"), undercover == "1号"   ? "是我"
                                        : undercover == "3号" ? "是你"
                                                              : "是" + undercover);
  EXPECT_EQ(hears("谁赢了"), end["winType"].whole() == 1 ? "是平民赢的" : "是卧底赢的");
}

TEST_F(TableTalk, letsWinnersHearCongratulations) {
  visitor.visit("1107");
  const auto move = [this](const char* what, int on) {
    return visitor.ask("vas/game/makers/move", Value::map({{"what", what}, {"on", on}}))["data"];
  };
  visitor.wait(5);
  move("in", 1);
  std::set<std::string> winners;
  for (int round = 0; round < 8; ++round) {
    move("playing", 1);
    visitor.wait(10);
    const std::string winner = move("playing", 0)["result"]["winner"]["kanuid"].text();
    visitor.wait(5);
    // When the person has won, there is nobody else to congratulate.
    if (winner == "10001") continue;
    hears("恭喜恭喜");
    EXPECT_TRUE(speakers.contains(winner)) << round;
    winners.insert(winner);
  }
  EXPECT_GT(winners.size(), 1u);
}

TEST(Tables, goWithThePersonsWordNowAndThen) {
  constexpr int VoteCounted = 1601, Accused = 5;
  const auto votes = [](const char* said) {
    int count = 0;
    for (int draw = 0; draw < 12; ++draw) {
      Visitor visitor(true, draw);
      Room& room = visitor.visit("1105");
      room.sit("10001", {room.seats().gameFlag(), 3});
      seatedGame(room)->setReady("10001", true);
      Value counted;
      for (int second = 0; second < 300 && !counted; ++second) {
        // Said at seconds 0, 10, 20 and so on until the first count arrives, so that it is
        // repeated while the others speak.
        if (second % 10 == 0) visitor.send("msg", Value::map({{"text", said}, {"type", 0}}));
        visitor.wait(1);
        for (const Value& packet : std::exchange(visitor.received, {})) {
          if (packet["eventid"].whole() == VoteCounted) counted = packet["users"];
        }
      }
      for (const Value& user : counted.items()) {
        if (user["seatId"].whole() == Accused) count += user["votes"].size();
      }
    }
    return count;
  };
  // This names the same seat but denies the charge, so the difference below comes from the
  // accusation and not from the mention.
  const int usual = votes("我觉得5号不是卧底");
  EXPECT_GT(votes("我觉得5号是卧底"), usual + 5);
  EXPECT_GT(votes("相信我，1号说得对，5号是卧底"), usual + 5);
}

}  // namespace
}  // namespace kx::service
