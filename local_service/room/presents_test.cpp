/*
 * Checks what presents change: a room's grade and heat, the boards, the levels of giver and
 * receiver, contests and the purse. The tests act as a phone does, by requests through Visitor,
 * and compare the pushes that arrive with what the pages answer afterwards; some reach into Room
 * directly to let others give. Many expected numbers follow from the prices and starting sums in
 * the service's data, so a change there changes them, too.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "local_service/Visitor.h"
#include "local_service/core/readData.h"
#include "local_service/room/Room.h"
#include "local_service/room/gifts.h"
#include "local_service/room/heat.h"

// What presents do for people, rooms and boards.
namespace kx::service {
namespace {

using testing::ElementsAre;

// Climbs three times, leaving and entering again in between. The first two climbs bring two pushes
// each and end at 3 and 4; the third finds the room at the top, pushes nothing and leaves the
// grade at 4.
TEST(GameService, keepsTheGradeThatARoomHasReached) {
  Visitor visitor;
  visitor.room = "1021";
  // Asked anew each time, so the grade must be kept by the service and not just named in the push.
  const auto grade = [&] { return visitor.ask("v2/wolf/room/extra")["data"]["roomLevel"].num(); };
  for (const auto& [level, pushes] : {std::pair{3, 2u}, {4, 2u}, {4, 0u}}) {
    visitor.enter();
    visitor.service.room("1021")->climb();
    visitor.wait(0.1);
    EXPECT_EQ(visitor.received.size(), pushes);
    if (pushes > 0) {
      const Value badge = visitor.received.back()["levelInfo"];
      EXPECT_EQ(badge["level"].num(), level);
      EXPECT_EQ(badge.has("svga"), level == 4) << "the highest shines";
    }
    EXPECT_EQ(grade(), level);
    visitor.ask("v2/wolf/room/quit");
  }
}

// A room that was promised the next grade for next week gets no other one before.
TEST(GameService, keepsWhatARoomWasPromised) {
  constexpr int Safe = 2, Promoted = 3;
  Visitor visitor;
  Room& room = visitor.visit("1020");
  // The first climb has to succeed, or the refusal at the end would prove nothing. What changes in
  // between is only the 30 points, which turn the week from Safe to Promoted.
  ASSERT_TRUE(room.climb());
  EXPECT_EQ(room.week()["expType"].whole(), Safe);
  room.earn(30);
  EXPECT_EQ(room.week()["expType"].whole(), Promoted);
  EXPECT_FALSE(room.climb());
}

// Who gives the host that very gift as a present hasn't asked for a seat.
TEST(GameService, letsOnlyGiftsOfTheQueueJumpIt) {
  // Two presents alike but for "biz_params", which holds JSON as text and not a map. Only the one
  // with the "gift_source" may put the giver in the queue.
  for (const auto& [source, jumps] : {std::pair{R"({"gift_source": "1"})", true}, {"{}", false}}) {
    Visitor visitor;
    Room& room = visitor.visit("1001");
    const Value lamp = Value::map({{"gift_id", "301"}, {"num", 1}, {"remote_id", room.info()["owner"]}});
    visitor.ask("v1/vgift/service/sendGift", lamp.copy().set("biz_params", source));
    EXPECT_EQ(bool(room.queue().find(visitor.service.settings().person["kanuid"].text())), jumps);
  }
}

TEST(GameService, letsPresentsBringARoomForward) {
  Visitor visitor;
  visitor.room = "1020";
  visitor.enter();
  const auto week = [&] { return visitor.ask("v3/wolf/hierarchy/index")["data"]; };
  // Missing and earned points make 28 both times, 10 + 18 and 9 + 19: the second gift moves just
  // one point from one side to the other. The gifts add up, so their order matters.
  for (const auto& [gift, state, missing, points] : {std::tuple{"304", 3, 10, 18}, {"1", 3, 9, 19}}) {
    EXPECT_EQ(week()["level"].num(), 2);
    visitor.received.clear();
    visitor.ask("v1/vgift/service/sendGift", Value::map({{"gift_id", gift}, {"num", 1}, {"remote_id", "57"}}));
    const Value& news = visitor.received.back();
    EXPECT_EQ(news["messageID"].text(), "room_hierarchy_score");
    // The push and the page asked for afterwards must tell the same.
    for (const Value& told : {news, week()}) {
      EXPECT_EQ(told["expType"].num(), state);
      EXPECT_EQ(told["expNext"].num(), missing);
      EXPECT_EQ(told["currentExp"].num(), points);
    }
  }
}

TEST(GameService, showsWhoGivesAndHowHotThatMakesARoom) {
  constexpr int TopGivers = 517, RankChanged = 550;
  Visitor visitor;
  visitor.room = "1002";
  visitor.enter();
  // Puts givers and place into one line, such as "4:252 3:132 | 167 240 1": coins by id, then
  // place, heat and what is missing to the next.
  const auto shown = [](const Value& givers, const Value& rank) {
    std::string text;
    for (const Value& each : givers.items()) text += each["kanuid"].text() + ":" + each["contribute"].text() + " ";
    return text + "| " + rank["rankNum"].text() + " " + rank["value"].text() + " " + rank["diff"].text();
  };
  // What somebody reads who enters now. It is compared with the same text as the pushes, so the
  // two can't drift apart.
  const auto entry = [&] {
    const Value info = visitor.ask("v2/wolf/room/extraInfo")["data"];
    EXPECT_EQ(info["rank_data"]["cid"], "1002");
    return shown(info["rank_list"], info["rank_data"]);
  };
  EXPECT_EQ(entry(), "4:252 3:132 | 167 240 1");
  // 104 pieces at 5 coins are 520, and at ten heat a coin they lift 240 to 5440. The next gift
  // costs 1314 and adds 13140, which makes 18580; the giver's 520 grow to 1834.
  for (const auto& [gift, pieces, now] : {std::tuple{"302", 104, "10001:520 4:252 3:132 | 12 5440 1160"},
                                          {"308", 1, "10001:1834 4:252 3:132 | 6 18580 5220"}}) {
    visitor.received.clear();
    visitor.ask("v1/vgift/service/sendGift", Value::map({{"gift_id", gift}, {"num", pieces}, {"remote_id", "3"}}));
    Value givers, rank;
    // Both kinds of push come among others. If a kind comes twice, the last one counts.
    for (const Value& push : visitor.received) {
      if (push["eventid"].num() == TopGivers) givers = push["onlineTop20"];
      if (push["eventid"].num() == RankChanged) rank = push;
    }
    EXPECT_EQ(shown(givers, rank), now);
    EXPECT_EQ(entry(), now) << "for whoever comes later";
  }
  visitor.ask("v2/wolf/room/quit");
  visitor.room = "";
  const Value board = visitor.ask("v2/wolf/rank/roomV2", Value::map({{"flag", 1}}))["data"]["lists"];
  // Index 5 is the sixth place, the one that the room has reached above.
  EXPECT_EQ(board[5]["name"].text() + board[5]["value"].text(), "我的小屋18580") << "in the hall too";
  EXPECT_EQ(board[board.size() - 1]["status"].text(), "0") << "nobody answers there";
}

TEST(GameService, letsThePersonClimbTheBoardOfThoseWhoGive) {
  Visitor visitor;
  const auto board = [&visitor] {
    return visitor.ask("v2/wolf/rank/personV2", Value::map({{"scene", 1}, {"type", 3}, {"flag", 1}}))["data"];
  };
  const Value before = board();
  visitor.visit("1001");
  visitor.ask("v1/vgift/service/sendGift", Value::map({{"gift_id", "307"}, {"num", 1}, {"remote_id", "3"}}));
  const Value after = board();
  // One piece of this gift costs 520 coins, just enough here to pass one other person.
  EXPECT_EQ(after["self"]["value"].whole(), before["self"]["value"].whole() + 520);
  EXPECT_EQ(after["self"]["rank"].whole(), before["self"]["rank"].whole() - 1);
  // Ranks count from 1 and the rows from 0.
  EXPECT_EQ(after["lists"][after["self"]["rank"].whole() - 1]["name"], after["self"]["name"]);
  EXPECT_EQ(after["lists"].size(), before["lists"].size()) << "he was the last of them";
}

// Nor has anybody given more than on the board of the day, where all rooms count.
TEST(GameService, countsForEachRoomWhatWasGivenThere) {
  Visitor visitor;
  std::map<std::string, std::int64_t> today;
  const Value board = visitor.ask("v2/wolf/rank/personV2", Value::map({{"type", 3}, {"flag", 1}}))["data"]["lists"];
  for (const Value& row : board.items()) today[row["kanuid"].text()] = row["value"].whole();
  // The board runs from the most to the least, so its last row is the limit for whoever isn't on
  // it.
  const std::int64_t least = board[board.size() - 1]["value"].whole();
  for (const char* id : {"1001", "1009", "1017", "1020"}) {
    Room& room = visitor.visit(id);
    const Value list = visitor.ask("v2/wolf/rank/contribute", Value::map({{"type", 1}}))["data"]["lists"];
    for (const Value& user : list.items()) {
      const std::string who = user["kanuid"].text();
      // contains() comes first, because today[who] would add a missing person with 0.
      EXPECT_LE(user["contribute"].whole(), today.contains(who) ? today[who] : least) << user["name"].text();
    }
    // One piece for 5 coins in each of the four rooms. He still has 5 in the last one, so the sums
    // of the rooms don't mix.
    give(room, "10001", {room.info()["owner"].text()}, "302", "run", 1);
    for (const Value& user : peopleByContribution(room).items()) {
      if (user["kanuid"].text() != "10001") continue;
      EXPECT_EQ(user["contribute"].whole(), 5) << "what he gave before is in other rooms";
    }
  }
}

// However much somebody gets who was the last of them in the morning.
TEST(GameService, ranksEverybodyByWhatHeGot) {
  Visitor visitor;
  Room& room = visitor.visit("1001");
  // Ten gifts of 1314 coins go to "3" and two of 520 to the person, so that both sums move before
  // the board is read.
  give(room, "6", {"3"}, "308", "run", 10);
  give(room, "6", {"10001"}, "307", "run", 2);
  const Value board = visitor.ask("v2/wolf/rank/personV2", Value::map({{"type", 4}, {"flag", 1}}))["data"];
  const std::int64_t own = board["self"]["value"].whole();
  const auto rows = board["lists"].items();
  // Counts the rows with strictly more. The first row behind them must be his, so he also stands
  // before others with the same sum.
  const auto above = std::ranges::count_if(rows, [own](const Value& row) { return row["value"].whole() > own; });
  EXPECT_EQ(board["self"]["rank"].whole(), above + 1) << "with " << own;
  EXPECT_TRUE(sameId(rows.begin()[above]["kanuid"], "10001"));
}

TEST(GameService, letsOthersReadAtOnceHowNobleOneIs) {
  Visitor visitor;
  Room& room = visitor.visit("1001");
  // One rocket is 520 coins, the mark of level 101; two more make 1'560, past the 1'314 of level
  // 102. The second time she gives behind a mask, and it has to count all the same.
  for (const auto& [isMasked, rockets, level] : {std::tuple{false, 1, 101}, {true, 2, 102}}) {
    room.wearMask("10001", isMasked);
    visitor.ask("v1/vgift/service/sendGift", Value::map({{"gift_id", "307"}, {"num", rockets}, {"remote_id", "3"}}));
    room.wearMask("10001", false);
    visitor.received.clear();
    // Any line of hers would do: the level is read from the packet that the others get.
    visitor.ask("v2/wolf/room/sendDice");
    ASSERT_FALSE(visitor.received.empty());
    EXPECT_EQ(visitor.received.back()["nobleLevelNew"].whole(), level);
  }
  EXPECT_EQ(visitor.enter()["user_info"]["nobleLevelNew"].whole(), 102) << "before her own lines in a hut";
}

// Whoever is first of the day may give what nobody else can, for as long as he stands there.
TEST(GameService, keepsSomeGiftsForThoseWhoLead) {
  Visitor visitor;
  // Returns the names on the shelf's tab -2, then the boards that the person leads, then the first
  // room in "rank_gift". It doesn't only look: for each board led it buys the gift and gives it to
  // the host, so every call may spend coins and move the sums that later calls depend on.
  const auto gifts = [&visitor](std::string_view room) {
    Room& here = visitor.visit(std::string(room));
    const Value told = visitor.ask("v2/wolf/room/extraInfo")["data"]["rank_gift"];
    // Set for the request of the shelf alone and cleared at once, so that the requests after it go
    // out whole.
    visitor.leftOut = "roomid";
    const Value shelf = visitor.ask("v1/vgift/shelf/list")["data"];
    visitor.leftOut = "";
    std::string names;
    for (const Value& tab : shelf["gift_list"].items()) {
      if (tab["tab_id"].whole() != -2) continue;
      for (const Value& gift : tab["list"].items()) names += gift["name"].text() + " ";
    }
    for (const char* board : {"rich", "charm"}) {
      if (!told.has(board)) continue;
      const double before = visitor.ask("v2/wolf/user/getBalance")["data"]["balance"].num();
      // The room names the gift by a "base_id", but sending takes the "product_id", so it is
      // looked up first.
      const Value id = visitor.ask("v2/wolf/gift/queryGiftId", Value::map({{"base_id", told[board]["base_id"]}}));
      visitor.ask("v1/vgift/service/sendGift",
                  Value::map({{"gift_id", id["data"]["product_id"]}, {"num", 1}, {"remote_id", here.host()}}));
      // The purse must shrink by exactly the price told, which also proves that the gift was
      // accepted.
      EXPECT_EQ(before - visitor.ask("v2/wolf/user/getBalance")["data"]["balance"].num(), told[board]["price"].num());
      names += board;
    }
    return names + told["room"][0].text();
  };
  EXPECT_EQ(gifts("1001"), "");
  EXPECT_EQ(gifts("1021"), "群星宝瓶 1021");
  visitor.visit("1001");
  // Twelve rockets are 6240 coins, enough to lead those who give.
  visitor.ask("v1/vgift/service/sendGift", Value::map({{"gift_id", "307"}, {"num", 12}, {"remote_id", "3"}}));
  EXPECT_EQ(gifts("1001"), "金元宝 rich");
  // Five gifts of 1314 coins make 6570 for the person, who now leads those who receive as well.
  give(*visitor.service.room("1001"), "4", {"10001"}, "308", "run", 5);
  EXPECT_EQ(gifts("1001"), "金元宝 同心锁 richcharm");
  visitor.ask("v2/wolf/rank/modifyPrivacy", Value::map({{"key", "wealth"}, {"value", 1}}));
  EXPECT_EQ(gifts("1001"), "同心锁 charm") << "who hides it stands on no board";
  // 5256 more coins for "3" take that lead away again.
  give(*visitor.service.room("1001"), "6", {"3"}, "308", "run", 4);
  EXPECT_EQ(gifts("1001"), "") << "others climb too";
  // Without a lead the first three are refused with 403, while the last gift stays open to him.
  for (const auto& [gift, code] : {std::pair{"316", 403}, {"317", 403}, {"318", 403}, {"311", 0}})
    EXPECT_EQ(visitor.code("v1/vgift/service/sendGift", Value::map({{"gift_id", gift}, {"remote_id", "3"}})), code);
}

TEST(GameService, raisesThePersonByWhatHeGivesAndGets) {
  Visitor visitor;
  Room& room = visitor.visit("1001");
  // Level and points of giving, then level and points of charm, as one text. On the way it checks
  // that two pages agree on the charm.
  const auto levels = [&visitor] {
    const Value strength = visitor.ask("v3/wolf/giftFlush/info")["data"],
                charm = visitor.ask("v2/wolf/user/charm")["data"],
                centre = visitor.ask("v2/wolf/user/centerV2")["data"]["profile"];
    EXPECT_EQ(centre["charm_level"].whole(), charm["charm_level"].whole());
    return strength["level"].text() + " " + strength["exp"].text() + ", " + charm["charm_level"].text() + " " +
           charm["charm_value"].text();
  };
  EXPECT_EQ(levels(), "2 1800, 3 12800");
  visitor.ask("v1/vgift/service/sendGift", Value::map({{"gift_id", "307"}, {"num", 10}, {"remote_id", "3"}}));
  give(room, "4", {"10001"}, "308", "run");
  // Giving counts a coin as one point: 1800 + 5200 = 7000. Receiving counts it tenfold: 12800 +
  // 1314 * 10 = 25940.
  EXPECT_EQ(levels(), "3 7000, 4 25940");

  const auto tags = [&visitor] {
    const Value card = visitor.ask("v2/wolf/user/profile", Value::map({{"remoteid", "10001"}}))["data"]["user_info"];
    return card["flush_icon"].text() + "/" + card["charm_level"].text();
  };
  EXPECT_EQ(tags(), "flush_3/4");
  for (const char* label : {"brushGiftLabel", "charmLabel"})
    visitor.ask("v3/wolf/userOption/alterLabelSwitch", Value::map({{"labelKey", label}, {"state", 0}}));
  // Only the labels vanish from the card; the levels behind them aren't touched by the switches.
  EXPECT_EQ(tags(), "/") << "who has switched them off";
}

// Stage 1 is rest and 2 the search. A second start during the search gets 409; cancelling leads
// back to 1. Once an opponent is found, it is the cancelling that gets 409.
TEST(GameService, findsAnOpponentForThePerson) {
  constexpr std::string_view Start = "union/activity/userPk/start", Cancel = "union/activity/userPk/cancle",
                             State = "union/activity/userPk/webview";
  Visitor visitor;
  visitor.room = "1008";
  visitor.enter();
  const auto stage = [&] { return int(visitor.ask(State)["data"]["stage"].whole()); };
  EXPECT_EQ(stage(), 1);
  EXPECT_EQ(visitor.code(Start), 0);
  EXPECT_EQ(visitor.code(Start), 409);
  EXPECT_EQ(stage(), 2);
  EXPECT_EQ(visitor.code(Cancel), 0);
  // Long enough for a search to find somebody, had it gone on.
  visitor.wait(10);
  EXPECT_EQ(stage(), 1);
  EXPECT_TRUE(visitor.received.empty()) << "nobody was looked for any more";

  EXPECT_EQ(visitor.code(Start), 0);
  visitor.wait(12);
  EXPECT_EQ(visitor.code(Cancel), 409);
  const Value running = visitor.ask(State)["data"];
  EXPECT_EQ(running["pkPlayer1"]["kanuid"].text(), "10001");
  // Within a second, because the clock runs on between the waiting and the question.
  EXPECT_NEAR(running["countDown"].num(), 27, 1);
  EXPECT_NEAR(running["pkPlayer1"]["propList"][0]["curTime"].num(), 3, 1);
  visitor.wait(30);
  std::vector<int> stages;
  for (const Value& push : visitor.received) {
    // Other pushes arrive as well; only those of the contest carry a stage to compare. 4 comes
    // once for the start and again with each present.
    if (push["messageID"].text() == "room_pk_data") stages.push_back(int(push["stage"].whole()));
  }
  EXPECT_THAT(stages, ElementsAre(3, 4, 4, 4, 5)) << "and two presents";
  EXPECT_EQ(visitor.code(Start), 0) << "again";
}

TEST(GameService, thanksNobodyForBeingTurnedDown) {
  // Read from the service's own data, so the test holds when the lines there are reworded.
  const Value words = readData(ServiceSettings().data + "/small_talk.json");
  for (const auto& [gift, list] : {std::pair{"303", "thanks"}, {"310", "turned_down"}, {"320", "turned_down"}}) {
    Visitor visitor(true);
    visitor.visit("1001");
    visitor.ask("v1/vgift/service/sendGift", Value::map({{"gift_id", gift}, {"num", 1}, {"remote_id", "3"}}));
    visitor.wait(4);
    const auto lines = words[list].items();
    // The answer may be any line of the list and come among other packets, so one packet from "3"
    // with a fitting text is enough.
    EXPECT_TRUE(std::ranges::any_of(visitor.received, [&](const Value& packet) {
      return sameId(packet["kanuid"], "3") && std::ranges::find(lines, packet["text"]) != lines.end();
    })) << gift;
  }
}

// Whoever gets the most presents wins, also those of the person.
TEST(GameService, countsPresentsInAContest) {
  // Counts on from Victory: Fail is 2 and Draw 3.
  enum Result : int { Victory = 1, Fail, Draw };
  Visitor visitor;
  visitor.visit("1008");
  const auto contest = [&] { return visitor.ask("union/activity/userPk/webview")["data"]; };
  // Plays one contest to its end: 12 seconds until the rival is there, then 30 until the result
  // stands. Rockets go to the rival, at 520 points each, and leave the person's own score at 0.
  const auto play = [&](int rockets) {
    visitor.ask("union/activity/userPk/start");
    visitor.wait(12);
    const Value rival = contest()["pkPlayer2"]["kanuid"];
    if (rockets) {
      visitor.ask("v1/vgift/service/sendGift",
                  Value::map({{"gift_id", "307"}, {"num", rockets}, {"remote_id", rival}}));
      EXPECT_EQ(contest()["pkPlayer2"]["score"].whole(), 520 * rockets);
      EXPECT_EQ(contest()["pkPlayer1"]["score"].whole(), 0);
    }
    visitor.wait(30);
    return int(contest()["resultInfo"]["result"].whole());
  };
  // Without presents the results come in a fixed order, so another call of play() in between would
  // shift those after it.
  EXPECT_EQ(play(0), Victory);
  EXPECT_EQ(play(0), Fail);
  EXPECT_EQ(play(0), Draw);
  EXPECT_EQ(play(1), Fail) << "she has given the victory away";
  const Value card = contest()["resultInfo"];
  EXPECT_EQ(card["grad"].text() + " " + card["gradScore"].text(), "黄金 I 120") << "700 and what all four have brought";
}

TEST(GameService, countsMoreWhileAPotionWorks) {
  Visitor visitor(true);
  visitor.visit("1008");
  visitor.wait(15);
  const auto player = [&] { return visitor.ask("union/activity/userPk/webview")["data"]["pkPlayer1"]; };
  const Value before = player();
  visitor.ask("v1/vgift/service/sendGift",
              Value::map({{"gift_id", "306"}, {"num", 10}, {"remote_id", before["kanuid"]}}));
  // "addition" is in percent: with 50, the 990 coins of ten pieces would count 1485. It is taken
  // from before the gift, as is the score.
  EXPECT_EQ(player()["score"].whole(), before["score"].whole() + 990 * (100 + before["addition"].whole()) / 100);
  // With no addition the line above would hold for a plain sum as well, so the potion must really
  // be at work.
  EXPECT_GT(before["addition"].whole(), 0);
}

// Whoever looks on has no part in the result: the host says it.
TEST(GameService, tellsWhoHasWonAContestOfOthers) {
  constexpr int Over = 5;
  Visitor visitor(true);
  const Room& room = visitor.visit("1008");
  visitor.wait(20);
  const std::string winner = room.find("3")["name"].text();
  // 2628 coins for "3", so that the winner is known beforehand.
  visitor.ask("v1/vgift/service/sendGift", Value::map({{"gift_id", "308"}, {"num", 2}, {"remote_id", "3"}}));
  // 54 seconds in steps shorter than one, so that no second of the countdown is skipped. As long
  // as contest 77 is shown, it must have time left.
  for (int second = 0; second < 60; ++second) {
    visitor.wait(0.9);
    const Value contest = visitor.ask("union/activity/userPk/webview")["data"];
    EXPECT_TRUE(contest["pkId"].text() != "77" || contest["countDown"].num() > 0) << "phones would never end it";
  }
  std::string said;
  for (const Value& packet : visitor.received) {
    // A push of the last stage is for those who play, and the visitor only looks on. What "42"
    // says is gathered instead and searched for the winner's name.
    EXPECT_NE(packet["stage"].whole(), Over);
    if (sameId(packet["kanuid"], "42")) said += packet["text"].text() + "\n";
  }
  EXPECT_NE(said.find(winner + "赢了这一场"), said.npos) << said;
}

TEST(GameService, takesCoinsForAllWorldWordsButTheFirst) {
  constexpr std::string_view Check = "v3/wolf/nobility/worldBarrageCheck", Send = "v3/wolf/nobility/worldBarrageSend";
  Visitor visitor;
  visitor.enter();
  const auto coins = [&] { return visitor.ask("v2/wolf/user/getBalance")["data"]["balance"].num(); };
  const double before = coins();
  // The first word is free and the second isn't, so both together take 10 coins once.
  for (const int free : {1, 0}) {
    visitor.received.clear();
    // A missing "free" reads as -1 and fits neither round.
    EXPECT_EQ(visitor.ask(Check)["data"]["free"].num(-1), free);
    EXPECT_EQ(visitor.code(Send, Value::map({{"text", "hello"}})), 0);
    ASSERT_EQ(visitor.received.size(), 1u);
    EXPECT_EQ(visitor.received[0]["text"].text(), "hello");
  }
  EXPECT_EQ(coins(), before - 10);
  visitor.ask("v1/vgift/service/sendGift",
              Value::map({{"gift_id", "302"}, {"num", std::floor((before - 10) / 5)}, {"remote_id", "3"}}));
  visitor.received.clear();
  EXPECT_EQ(visitor.code(Send, Value::map({{"text", "hello"}})), 20405);
  EXPECT_TRUE(visitor.received.empty());
}

}  // namespace
}  // namespace kx::service
