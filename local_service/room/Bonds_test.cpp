/*
 * Checks through a whole running service what bonds lead to: packets that fly, words that people
 * say, and the relations that the phone is told. Each test drives a Visitor, who enters rooms,
 * sends requests and lets time pass, and then reads the packets or answers that came of it.
 */
#include "local_service/room/Bonds.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <algorithm>
#include <string>
#include <utility>
#include <vector>

#include "local_service/Visitor.h"
#include "local_service/core/readData.h"
#include "local_service/games/auction/auction.h"
#include "local_service/room/Room.h"
#include "local_service/room/gifts.h"

namespace kx::service {
namespace {

TEST(People, sendHeartsToWhomTheyBelongTo) {
  constexpr int HeartsFly = 600;
  Visitor visitor;
  Room& room = visitor.visit("1001");
  room.unite(room.find("10001"), room.find("3"));
  // Drops what has arrived so far, so that the hearts can only have been sent after she sat down.
  visitor.received.clear();
  room.sit("10001", {room.seats().gameFlag(), 0});
  visitor.wait(0.1);
  EXPECT_THAT(visitor.pushes(), testing::Contains(testing::Pair(HeartsFly, "10001")));
}

TEST(People, areGladToSeeWhomTheyBelongTo) {
  constexpr int Invitation = 585;
  const Value words = readData(ServiceSettings().data + "/small_talk.json");
  Visitor visitor(true);
  // Of the one who invites the person: how often, and which of the town's words.
  const auto evening = [&](int seconds) {
    visitor.visit("1007");
    int invitations = 0;
    std::string said;
    for (int second = 0; second < seconds; ++second) {
      visitor.wait(1);
      // The packets are taken out and the list left empty, so that none is counted in two seconds.
      for (const Value& packet : std::exchange(visitor.received, {})) {
        invitations += int(packet["eventid"].whole() == Invitation);
        for (const char* const list : {"welcomes", "promises"}) {
          const auto lines = words[list].items();
          if (packet["kanuid"].text() == "4" && std::ranges::find(lines, packet["text"]) != lines.end()) said += list;
        }
      }
    }
    visitor.ask("v2/wolf/room/quit");
    // Count and words make one string: "1" is one invitation and no such words, "0promises" no
    // invitation and one line out of the promises.
    return std::to_string(invitations) + said;
  };
  EXPECT_EQ(evening(95), "1");
  visitor.visit("1007");
  // Accepts the invitation, after which she and 4 have a cub: there is nothing left to invite her
  // to, and other words are due.
  visitor.ask("v3/wolf/baby/handleInvite", Value::map({{"targetKanuid", "4"}, {"type", 1}}));
  EXPECT_EQ(evening(95), "0promises");
  visitor.wait(20 * 60);
  EXPECT_EQ(evening(95), "0welcomes");
}

// By the words that seats have for it.
TEST(People, areToThePersonWhatTheyHaveBecome) {
  constexpr double Day = 86'400;
  Visitor visitor;
  // The first match wins, in the order of the origins and of their lists. That is why 4 is "CP"
  // later on: ofPerson adds cubs before friendships.
  const auto isToHer = [&visitor](std::string_view user) {
    const Value answer = visitor.ask("v2/wolf/user/myRelation")["data"];
    for (const char* const origin : {"auction", "dating", "marry"}) {
      for (const Value& each : answer[origin].items()) {
        if (sameId(each["remoteid"], user)) return each["relation"].text();
      }
    }
    return std::string();
  };
  const auto asks = [&visitor] { return visitor.ask("v2/wolf/teacher/hasApprenticeFlag")["data"]["flag"].num(); };
  // The answers are joined, and whoever is nothing to her adds nothing. So the three words belong
  // to 45, 4 and 2, and 6 is still a stranger.
  EXPECT_EQ(isToHer("45") + isToHer("4") + isToHer("2") + isToHer("6"), "恋人闺蜜师父");
  EXPECT_EQ(asks(), 1);
  visitor.ask("v2/wolf/friend/remove", Value::map({{"remoteid", "45"}}));
  visitor.ask("v3/wolf/baby/handleInvite", Value::map({{"targetKanuid", "4"}, {"type", 1}}));
  visitor.ask("v2/wolf/teacher/changeRelation", Value::map({{"remoteid", "3"}, {"type", 2}, {"flag", 2}}));
  // Ending the friendship with 3 doesn't end the apprenticeship, which is kept in a list of its
  // own.
  visitor.ask("v2/wolf/friend/remove", Value::map({{"remoteid", "3"}}));
  Room& room = visitor.visit("1017");
  room.stand("3");
  room.sit("10001", {room.seats().gameFlag(), 1});
  ASSERT_TRUE(auction::start(room, "10001", "3", "2", giftRecord("301")));
  auction::bid(room, room.find("6"), "10001", giftRecord("301"), 2);
  auction::end(room);
  EXPECT_EQ(isToHer("45") + isToHer("4") + isToHer("3") + isToHer("6"), "CP徒弟恋人");
  room.bonds().unite("10001", "9", 100, {});
  EXPECT_EQ(isToHer("9"), "配对") << "in a show";
  EXPECT_EQ(asks(), 0);
  // Eight days pass the seven of the deal, and no call in between removes it.
  visitor.wait(8 * Day);
  EXPECT_EQ(isToHer("6"), "") << "it was for seven days";
}

}  // namespace
}  // namespace kx::service
