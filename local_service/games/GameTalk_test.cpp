/*
 * Checks that tastes differ by user and that the talk in the data names only facts that can come
 * up. For the latter each room without "refuses" is played through second by second, while
 * takePart makes things happen that bring up facts. The names found are gathered by kind of room
 * and then compared with the lines of the list for that kind.
 */
#include "local_service/games/GameTalk.h"

#include <gtest/gtest.h>

#include <map>
#include <set>
#include <string>

#include "local_service/Operation.h"
#include "local_service/Visitor.h"
#include "local_service/games/Chat.h"
#include "local_service/games/SeatedGame.h"
#include "local_service/games/auction/auction.h"
#include "local_service/games/matchmaking/matchmaking.h"
#include "local_service/readData.h"
#include "local_service/room/Room.h"

namespace kx::service {
namespace {

// What the person does there, one thing a while after the other.
void takePart(Room& room, int time) {
  const std::string me = "10001", seller = room.info()["seller_info"]["kanuid"].text();
  SeatedGame* const table = seatedGame(room);
  if (time == 1 && table && room.sit(me, {room.seats().gameFlag(), 0})) table->setReady(me, true);
  if (time == 2) give(room, me, {room.people()[0]["kanuid"].text()}, "304", "a present");
  if (time == 3 && room.isHut()) room.unite(room.find(me), room.people()[0]);
  // The steps below need a show or an open stage; at a table or in a hut the person is done here.
  if (table || room.isHut()) return;
  if (time == 1) room.apply(me, 0);
  if (time == 2 && !seller.empty()) auction::bid(room, room.find(me), seller, giftRecord("301"), 1);
  if (time == 3 && room.info().has("marry_infos") && room.managedBy(me)) matchmaking::start(room, 2, {}, {});
  if (time == 4) room.sit(me, {room.seats().gameFlag(), 0});
  if (time == 5) auction::start(room, me, "1", "1", giftRecord("301"));
  if (time == 6) room.unite(room.find(me), room.people()[0]);
}

TEST(GameTalk, asksEachForHisTaste) {
  // Two tastes are enough, as 4 and 5 leave different remainders when divided by 2.
  const Value row = Value::map({{"asked", "什么颜色"}, {"tastes", Value::list({"蓝色", "绿色"})}});
  GameTalk talk(Value::list({row}), 0);
  const auto answer = [&talk](const char* user) { return talk.answer("你喜欢什么颜色", true, {}, 0, user).text(); };
  EXPECT_EQ(answer("4"), answer("4"));
  EXPECT_NE(answer("4"), answer("5"));
  EXPECT_EQ(answer(""), "");
}

// A name that nobody knows would only keep its line from being said.
TEST(GameTalk, namesWhatPeopleCanTell) {
  // A step comes every 35 seconds, and takePart has something to do in steps 1 to 6, up to second
  // 210. The rest of the time lets the room go on by itself, so that later facts can turn up.
  constexpr int AWhile = 35, Long = 900;
  std::map<std::string, std::set<std::string>> told;
  for (const Value& file : readFolder(ServiceSettings().data + "/rooms")) {
    if (file["rules"].has("refuses")) continue;
    Visitor visitor(true);
    visitor.room = file["info"]["roomid"].text();
    visitor.enter(file["info"].has("parent") ? "v2/wolf/cabin/join" : "v2/wolf/room/join");
    Room& room = *visitor.service.room(visitor.room);
    const bool isChat = dynamic_cast<const Chat*>(room.game.get());
    // A reference into the map: rooms of one kind fill the same set, so a fact needs to come up in
    // only one of them.
    std::set<std::string>& facts = told[seatedGame(room) ? "table_talk"
                                        : room.isHut()   ? "hut_talk"
                                        : isChat         ? "room_talk"
                                                         : "show_talk"];
    for (int second = 0; second < Long; ++second) {
      visitor.wait(1);
      if (second % AWhile == 0) takePart(room, second / AWhile);
      // Facts depend on who is asked, so everybody present is asked each second, which also
      // catches facts that last only briefly.
      for (const Value& user : room.people().items()) {
        for (const std::string& fact : room.game->facts(user["kanuid"].text()).keys()) facts.insert(fact);
      }
    }
  }
  const Value data = readData(ServiceSettings().data + "/games.json");
  // If one kind of room were missing, its list would go unchecked below without any failure.
  EXPECT_EQ(told.size(), 4u);
  for (const auto& [list, facts] : told) {
    EXPECT_FALSE(data[list].empty()) << list;
    // talkIn adds the shared rows, so a fact named in "common_talk" must come up at tables, in
    // plain talk and in shows alike.
    for (const Value& row : talkIn(data, list).items()) {
      for (const Value& line : row["says"].items()) {
        for (const Value& part : line.items()) {
          const std::string name = part.text();
          EXPECT_TRUE(!name.starts_with('$') || facts.contains(name.substr(1))) << list << ": " << name;
        }
      }
    }
  }
}

}  // namespace
}  // namespace kx::service
