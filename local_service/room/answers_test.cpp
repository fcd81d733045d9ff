/*
 * Drives scripted rooms through a visitor and checks who answers what he says or gives, and that
 * nobody repeats himself. A test enters a room with visit, acts, lets time pass with wait, and
 * then reads the packets in visitor.received or the text from heard. Packets pile up in
 * visitor.received, so it is cleared just before the part that a test wants to judge.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <algorithm>
#include <map>
#include <string>
#include <utility>

#include "local_service/ScriptedRoom.h"
#include "local_service/core/readData.h"
#include "local_service/room/Room.h"

namespace kx::service {
namespace {

TEST_F(ScriptedRoom, greetsThePersonAndNodsThen) {
  const Value nods = readData(ServiceSettings().data + "/small_talk.json")["nods"];
  const Room& room = visit("1001");
  EXPECT_THAT(visitor.answerTo("hello"), testing::EndsWith("小满：来啦，随便坐"));
  // Gives the kanuid of the first packet whose text is one of the nods, or an empty text if none
  // came within two seconds.
  const auto whoNods = [&](const Value& line) {
    visitor.received.clear();
    visitor.send("msg", Value::map({{"type", "0"}}).merge(line));
    visitor.wait(2);
    for (const Value& packet : visitor.received) {
      if (std::ranges::count(nods.items(), packet["text"]) > 0) return packet["kanuid"].text();
    }
    return std::string();
  };
  // Each is called once by name in the text and once by markedKanuid, beside a text that names
  // nobody.
  for (const char* const id : {"2", "3", "4"}) {
    EXPECT_EQ(whoNods(Value::map({{"text", room.find(id)["name"].text() + ", hello"}})), id);
    EXPECT_EQ(whoNods(Value::map({{"text", "hello"}, {"markedKanuid", id}})), id);
  }
  EXPECT_NE(whoNods(Value::map({{"text", "hello"}})), "") << "also when nobody is named";
  EXPECT_EQ(whoNods(Value::map({{"text", ""}})), "") << "a picture";
}

TEST_F(ScriptedRoom, hearsNoThanksFromWhoeverHasLostTheLine) {
  Room& room = visit("1017");
  std::string seller;
  for (int seconds = 0; seconds < 200 && !room.seats().isKeptFor(seller); ++seconds) {
    visitor.wait(1);
    seller = room.seats().at({room.seats().gameFlag(), 1})["kanuid"].text();
  }
  ASSERT_TRUE(room.seats().isKeptFor(seller));
  visitor.received.clear();
  const Value gift = Value::map({{"gift_id", "304"}, {"num", 1}, {"remote_id", seller}});
  EXPECT_EQ(visitor.ask("v1/vgift/service/sendGift", gift)["ec"], 0);
  visitor.wait(3);
  for (const Value& packet : visitor.received)
    EXPECT_FALSE(packet["_"].text() == "msg" && sameId(packet["kanuid"], seller)) << packet["text"].text();
}

TEST_F(ScriptedRoom, answersOnlookersToo) {
  visit("1104");
  heard();
  visitor.ask("v2/wolf/game/sendBarrage", Value::map({{"text", "有人在吗"}}));
  visitor.wait(2);
  const std::string words = heard();
  EXPECT_GT(std::ranges::count(words, '\n'), 1) << words;
}

TEST_F(ScriptedRoom, hearsNothingTwiceInARow) {
  for (const char* id : {"1001", "1002", "1017", "1018", "1106"}) {
    SCOPED_TRACE(id);
    // Cleared before visit, so that lines spoken on entering count too.
    visitor.received.clear();
    visit(id);
    visitor.wait(300);
    std::map<std::string, std::string> last;
    int lines = 0;
    for (const Value& packet : visitor.received) {
      if (packet["_"].text() != "msg") continue;
      ++lines;
      // std::exchange stores the new text and returns the one before, so each line is compared
      // with the same speaker's last: A, B, A passes and A, A fails.
      EXPECT_NE(std::exchange(last[packet["name"].text()], packet["text"].text()), packet["text"].text());
    }
    // A silent room would otherwise pass, as nothing would be compared.
    EXPECT_GT(lines, 6);
  }
}

}  // namespace
}  // namespace kx::service
