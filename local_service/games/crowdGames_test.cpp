/*
 * Plays whole rooms against a simulated clock and checks what comes of it. Most tests enter a room
 * through a Visitor, let time pass with wait, and then read the packets in visitor.received beside
 * the live room info. They clear the received packets after each look, so that none is counted
 * twice. Others call the auction or its store of deals directly and let no time pass. The draw
 * given to a Visitor settles what chance does, which is how an evening can be repeated.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <algorithm>
#include <map>
#include <set>
#include <string>
#include <utility>
#include <vector>

#include "local_service/Visitor.h"
#include "local_service/games/auction/auction.h"
#include "local_service/room/Bonds.h"
#include "local_service/room/Room.h"
#include "local_service/room/SeatedGame.h"
#include "local_service/room/gifts.h"

// How games and shows go that the people of a room play for themselves.
namespace kx::service {
namespace {

TEST(Auction, sellsOneAfterTheOther) {
  // The numbers count on from 1401, so StepTwoBegins is 1402 and Ends is 1403, as later tests
  // write them out.
  enum : int { Begins = 1401, StepTwoBegins, Ends };
  for (int draw = 0; draw < 5; ++draw) {
    SCOPED_TRACE(draw);
    Visitor visitor(true, draw);
    const Room& room = visitor.visit("1017");
    std::set<std::string> sold;
    std::string last;
    int begun = 0;
    std::int64_t given = 0;
    // Looks the seller up anew at each call, since the room's info moves on to another one between
    // auctions.
    const auto givenBySeller = [&room] {
      return room.rules()["given"][room.info()["seller_info"]["kanuid"].text()].whole();
    };
    for (int second = 0; second < 400; ++second) {
      visitor.wait(1);
      std::string words;
      for (const Value& packet : visitor.received) {
        if (packet["_"].text() == "msg") words += packet["text"].text() + "\n";
        begun += packet["eventid"].whole() == Begins;
        // The packets are read after the second has passed, so this is the sum at that second's
        // end. It has to be unchanged when step two begins, or the seller has given something in
        // his own auction.
        if (packet["eventid"].whole() == Begins) given = givenBySeller();
        if (packet["eventid"].whole() == StepTwoBegins) {
          EXPECT_EQ(givenBySeller(), given) << "nobody bids for himself";
        }
        if (packet["eventid"].whole() != Ends) continue;
        const std::string name = packet["auctioneer"]["name"].text();
        // The exchange stores this name and hands back the one before. At the first sale that is
        // still empty, so a sale without a name fails here, too.
        EXPECT_NE(std::exchange(last, name), name) << "sold twice in a row";
        EXPECT_NE(name, packet["bidder"]["name"].text());
        sold.insert(name);
      }
      visitor.received.clear();
      // The phrase presents a guest. Whoever is named in the words of this second must be the
      // seller who stands in the room's info.
      if (words.find("这一位嘉宾是") != words.npos) {
        EXPECT_THAT(words, testing::HasSubstr(room.info()["seller_info"]["name"].text()));
      }
    }
    EXPECT_GT(sold.size(), 3u);
    EXPECT_GE(begun, 4);
  }
}

TEST(Auction, hasASecondStepOnlyWhereEnoughIsBidden) {
  constexpr int Started = 1, StepTwo = 2;
  Visitor visitor;
  Room& room = visitor.visit("1017");
  room.stand("3");
  ASSERT_TRUE(room.sit("10001", {room.seats().gameFlag(), 1}));
  ASSERT_TRUE(auction::start(room, "10001", "3", "1", giftRecord("302")));
  // Both bids go to the same auction: after 5 lollipops next leaves it at stage 1, and after 99
  // more it reaches stage 2. The test fixes no exact limit between them.
  for (const auto& [lollipops, stage] : {std::pair{5, Started}, {99, StepTwo}}) {
    auction::bid(room, room.find("6"), "10001", giftRecord("302"), lollipops);
    auction::next(room);
    EXPECT_EQ(room.info()["stage"].whole(), stage);
  }
}

// They speak, though they have no seat.
TEST(Auction, letsTheBestBiddersSwitchTheirMicrophones) {
  Visitor visitor;
  Room& room = visitor.visit("1017");
  ASSERT_TRUE(auction::start(room, "3", "1", "1", giftRecord("302")));
  const auto close = [&visitor] { return visitor.code("v2/wolf/mic/switchManage", Value::map({{"status", 0}})); };
  // The same request is refused with 404 before the bid and answered with 0 after it, so nothing
  // but the bid of one lollipop can have made the difference.
  EXPECT_EQ(close(), 404);
  auction::bid(room, room.find("10001"), "3", giftRecord("302"), 1);
  EXPECT_EQ(close(), 0);
  EXPECT_EQ(room.info()["bidder_info"][0]["mic_status"].whole(), MediaClosed);
}

TEST(Auction, remembersTheLatestAndTheDearestDeals) {
  Bonds bonds(Value(), Value(), "10001", [] { return 0; });
  // Prices fall from 1000 to 1, so the last deal sold is the cheapest and the first is the
  // dearest. The one at 500 is neither late nor dear, and can only be kept because it is the
  // person's.
  for (int price = 1000; price > 0; --price)
    bonds.sell(Value::map({{"room", "1017"}, {"price", price}, {"kanuid_to", price == 500 ? "10001" : "3"}}));
  const Value deals = bonds.dealsIn("1017");
  // Of a thousand deals fewer than 200 may stay. The latest comes first in the list and the
  // dearest last.
  EXPECT_LT(deals.size(), 200);
  EXPECT_EQ(deals[0]["price"].whole(), 1);
  EXPECT_EQ(deals[deals.size() - 1]["price"].whole(), 1000);
  EXPECT_TRUE(std::ranges::any_of(deals.items(), [](const Value& deal) { return deal["price"].whole() == 500; }))
      << "the person's own";
}

TEST(Auction, hasOtherBidsThanTheLast) {
  constexpr int StepTwoBegins = 1402;
  Visitor visitor(true);
  const Room& room = visitor.visit("1017");
  std::map<std::string, std::int64_t> last;
  int auctions = 0;
  for (int second = 0; second < 900; ++second) {
    visitor.wait(1);
    for (const Value& packet : visitor.received) {
      if (packet["eventid"].whole() != StepTwoBegins) continue;
      std::map<std::string, std::int64_t> bids;
      // The bids are copied out at the moment step two begins, because the room's info will hold
      // those of the next auction later.
      for (const Value& bidder : room.info()["bidder_info"].items())
        bids[bidder["kanuid"].text()] = bidder["like_value"].whole();
      // A bid counts as repeated only if both the bidder and the value are the same. After {a: 5,
      // b: 8}, the bids {a: 5, b: 9} repeat one and pass, while {a: 5, b: 8} would repeat two and
      // fail.
      EXPECT_LE(std::ranges::count_if(bids, [&](const auto& bid) { return std::ranges::count(last, bid) > 0; }), 1)
          << second;
      last = std::move(bids);
      ++auctions;
    }
    visitor.received.clear();
  }
  EXPECT_GT(auctions, 5);
}

// Most bids are small: a deal for thirty days is something that people remember.
TEST(Auction, doesNotOutshineTheWholeHouse) {
  constexpr int Ends = 1403;
  Visitor visitor(true);
  const Room& room = visitor.visit("1017");
  std::int64_t heat = room.info()["hot_num"].whole();
  std::map<std::int64_t, int> deals;
  for (int second = 0; second < 1200; ++second) {
    visitor.wait(1);
    for (const Value& packet : visitor.received) {
      if (packet["eventid"].whole() != Ends) continue;
      const std::int64_t days = packet["totalDays"].whole(), now = room.info()["hot_num"].whole();
      // Measures how much the heat has grown since the deal before, or since the visit began for
      // the first one. The limit follows the deal that has just ended: 150000 for thirty days,
      // 70000 for seven, 15000 for others.
      EXPECT_LT(now - std::exchange(heat, now), days == 30 ? 150'000 : days == 7 ? 70'000 : 15'000) << second;
      ++deals[days];
    }
    visitor.received.clear();
  }
  EXPECT_GT(deals[0], 8);
  // Exactly one deal for thirty days may come in these twenty minutes, so a change to the odds or
  // to the pace can break this.
  EXPECT_TRUE(deals[7] > 0 && deals[30] == 1);
}

// By presents alone.
TEST(Couples, reachHigherLevelsInAnEvening) {
  constexpr int Couples = 3, Fourth = 1'000'000;
  Visitor visitor(true);
  const Room& room = visitor.visit("1014");
  std::int64_t most = 0;
  for (int second = 0; second < 900; ++second) {
    visitor.wait(1);
    const Value guests = room.info()["dating_info"];
    if (room.info()["stage"].whole() != Couples) continue;
    // The first two guests are the first couple. Their highest sum is kept, since the show goes on
    // and later games begin anew.
    most = std::max(most, guests[0]["like_value"].whole() + guests[1]["like_value"].whole());
  }
  EXPECT_GE(most, Fourth);
}

TEST(Couples, standInTheOrderOfTheirHearts) {
  constexpr int Couples = 3;
  Visitor visitor(true);
  const Room& room = visitor.visit("1014");
  int seen = 0;
  for (int second = 0; second < 900; ++second) {
    visitor.wait(1);
    const Value guests = room.info()["dating_info"];
    if (room.info()["stage"].whole() != Couples) continue;
    const auto hearts = [&guests](int first) {
      return guests[first]["like_value"].whole() + guests[first + 1]["like_value"].whole();
    };
    // Guests stand in pairs. With six of them, first is 2 and then 4: guests 2 and 3 are held
    // against 0 and 1, then 4 and 5 against 2 and 3. Counting the comparisons in seen keeps the
    // test from passing without any couples.
    for (int first = 2; first + 1 < guests.size(); first += 2, ++seen) EXPECT_GE(hearts(first - 2), hearts(first));
  }
  EXPECT_GT(seen, 0);
}

// One who does nothing but sit there.
struct WerewolfEvening {
  // The whole evening runs in the constructor, and the fields are its outcome. It lasts at most
  // sixty minutes and stops sooner once the game is over.
  explicit WerewolfEvening(int draw) {
    enum : int { StageChanged = 10000, VoteCounted = 10006, GameOver = 100 };
    Visitor visitor(true, draw);
    Room& room = visitor.visit("1104");
    visitor.wait(2);
    room.sit("10001", {room.seats().gameFlag(), 0});
    const int seat = int(room.seats().find("10001")["position"].whole());
    seatedGame(room)->setReady("10001", true);
    Value roles;
    std::vector<Value> votes;
    for (int minute = 0; minute < 60 && !roles; ++minute) {
      visitor.wait(60);
      for (const Value& packet : visitor.received) {
        if (packet["_"].text() == "msg") words += packet["text"].text() + "\n";
        // Votes are kept until the end, because only the last packet tells who had which role.
        if (packet["eventid"].whole() == VoteCounted) votes.push_back(packet);
        if (packet["eventid"].whole() == StageChanged && packet["phaseType"].whole() == GameOver) roles = packet;
      }
      visitor.received.clear();
    }
    // Seats count from 1 and the list from 0, so seat 3 is found at index 2.
    const auto isWolf = [&](const Value& at) { return roles["seatInfos"][at.whole() - 1]["role"].whole() == 1; };
    for (const Value& vote : votes) {
      // A betrayal is a vote with wolves at both ends. The person's own vote is left out, as only
      // the crowd's choices are judged.
      for (const Value& each : vote["voteResult"].items())
        betrayals += isWolf(each["kid"]) && isWolf(each["vid"]) && each["kid"].whole() != seat;
    }
    isPutOutFirst = !votes.empty() && votes[0]["voteKillId"].whole() == seat;
    wolvesWin = roles["winnerGroup"].whole() == 1;
  }
  std::string words;
  int betrayals = 0;
  bool isPutOutFirst = false, wolvesWin = false;
};

TEST(Chance, makesEachWerewolfEveningAnother) {
  constexpr int Evenings = 24;
  std::set<std::string> words;
  int putOut = 0, won = 0;
  for (int draw = 0; draw < Evenings; ++draw) {
    const WerewolfEvening evening(draw);
    words.insert(evening.words);
    EXPECT_EQ(evening.betrayals, 0) << "a wolf votes for a wolf";
    putOut += evening.isPutOutFirst;
    won += evening.wolvesWin;
  }
  // The set drops equal texts, so its size is 24 only if no two evenings had the same words.
  EXPECT_EQ(words.size(), Evenings);
  // In numbers: the person is put out first in at most 7 of the 24 evenings, and the wolves win
  // between 4 and 20 of them.
  EXPECT_LT(putOut, Evenings / 3);
  EXPECT_GT(won, Evenings / 8);
  EXPECT_LT(won, Evenings * 7 / 8);
  EXPECT_EQ(WerewolfEvening(3).words, WerewolfEvening(3).words) << "tests can repeat one";
}

}  // namespace
}  // namespace kx::service
