/*
 * Tests the shows together, matchmaking, couples and auctions, along with the seats, queue, boards
 * and talk around them. A test visits a room as a simulated visitor and drives the game by direct
 * calls or by the phone's paths. It lets time pass with visitor.wait and then looks at the room's
 * info and seats, at the answers, or at the pushes in visitor.received. As pushes gather there,
 * tests clear or take them before the step that they measure. Where several games must keep the
 * same rule, a table of cases names the rooms and what differs between them.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <set>
#include <string>
#include <utility>
#include <vector>

#include "local_service/Visitor.h"
#include "local_service/core/readData.h"
#include "local_service/games/auction/auction.h"
#include "local_service/games/couple_show/coupleShow.h"
#include "local_service/games/matchmaking/matchmaking.h"
#include "local_service/room/Bonds.h"
#include "local_service/room/Room.h"
#include "local_service/room/gifts.h"
#include "local_service/room/presents.h"

namespace kx::service {
namespace {

using testing::ElementsAre;
using testing::Pair;

// Neither who is sold, nor the guests of a show that runs.
TEST(Shows, leaveNobodyOnTheirStageToHisSmallTalk) {
  // The whole file as one text: a line is small talk when its words stand in it between quotation
  // marks, so part of a sentence does not match.
  const std::string smallTalk = toJson(readData(ServiceSettings().data + "/small_talk.json"));
  for (const char* id : {"1011", "1014", "1017", "1023"}) {
    Visitor visitor(true);
    Room& room = visitor.visit(id);
    int heard = 0;
    for (int second = 0; second < 1200; ++second) {
      // Seller and round are read before the second passes, as a sale or an end within it would
      // change them while its lines are still to be checked.
      const std::string seller = room.info()["seller_info"]["kanuid"].text();
      const bool runs = room.roundRuns();
      visitor.wait(1);
      for (const Value& line : std::exchange(visitor.received, {})) {
        const std::string who = line["kanuid"].text();
        if (line["_"].text() != "msg" || smallTalk.find('"' + line["text"].text() + '"') == smallTalk.npos) continue;
        ++heard;
        const auto place = room.seats().placeOf(who);
        EXPECT_NE(who, seller) << line["text"].text();
        // The round must run both before and after the second. If it began or ended in between,
        // nobody can tell on which side of that the line was said.
        EXPECT_FALSE(runs && room.roundRuns() && place && place->flag == room.seats().gameFlag())
            << line["name"].text() << " in " << id << " at " << second << ": " << line["text"].text();
      }
    }
    // Without this a silent room would pass.
    EXPECT_GT(heard, 20) << id;
  }
}

TEST(Shows, warmsWhoeverGetsAPresent) {
  const struct {
    const char *game, *room, *guest, *hearts;
    int event;
  } cases[] = {{"talk", "1001", "3", "syncLoveValue", 1201}, {"couples", "1114", "4", "heartBeatValue", 1003}};
  for (const auto& each : cases) {
    SCOPED_TRACE(each.game);
    Visitor visitor;
    Room& room = visitor.visit(each.room);
    // Only the couple show is moved on by a stage first; the talk room is taken as it is.
    if (each.event == 1003) couple_show::goOn(room);
    std::vector<std::string> crowned;
    for (int i = 0; i < 2; ++i) {
      visitor.received.clear();
      EXPECT_EQ(visitor.code("v1/vgift/service/sendGift",
                             Value::map({{"gift_id", "306"}, {"num", 1}, {"remote_id", each.guest}})),
                0);
      for (const Value& push : visitor.received) {
        if (push["eventid"].num() != each.event) continue;
        // Gift 306 brings 990 hearts, so the pushes say 990 and then 1980: the sum so far, not the
        // single present.
        EXPECT_EQ(push[each.hearts].num(), 990 * (i + 1)) << "as much as the room";
        // Where crownKanuid is missing, text falls back on crownId, so one line serves both games.
        crowned.push_back(push["crownKanuid"].text(push["crownId"].text()));
      }
    }
    EXPECT_EQ(crowned.size(), 2u);
    EXPECT_EQ(crowned.front(), each.guest);
  }
}

// Else nobody is crowned, and the round ends before it has begun.
TEST(Shows, bringsPresentsWhereverThePersonSits) {
  // Seconds on which the test depends: the first wait must end while the person can still sit
  // down, the second while the hearts of the next round can be read.
  constexpr double StageIsFree = 112, Presents = 38;
  for (const char* id : {"1011", "1023"}) {
    for (int seat = 1; seat <= 4; ++seat) {
      Visitor visitor(true);
      Room& room = visitor.visit(id);
      visitor.wait(StageIsFree);
      room.leave("5");
      ASSERT_TRUE(room.sit("10001", {room.seats().gameFlag(), seat}));
      visitor.wait(Presents);
      int hearts = 0;
      // Summed over all guests, as it does not matter who got the presents.
      for (const Value& guest : room.info()["marry_infos"].items()) hearts += int(guest["like_value"].whole());
      EXPECT_GT(hearts, 0) << id << " on " << seat;
    }
  }
}

TEST(Shows, warmsWhoeverGetsAPresentFromTheCrowd) {
  Visitor visitor;
  Room& room = visitor.visit("1014");
  couple_show::goOn(room);
  // One call for two receivers, so the warming must reach both and not just the first.
  give(room, "3", {"4", "5"}, "301", "run");
  for (const char* guest : {"4", "5"}) EXPECT_EQ(room.seats().find(guest)["like_value"].whole(), 100) << guest;
}

TEST(Shows, ranksTheCouplesOfTodayByTheirHearts) {
  Visitor visitor;
  const auto board = [&visitor](const char* type = "today") {
    return visitor.ask("v3/wolf/room/sweetHeartRank", Value::map({{"rankType", type}}))["data"]["list"];
  };
  const auto names = [](const Value& pair) { return pair["left"]["name"].text() + pair["right"]["name"].text(); };
  const int before = board().size();
  EXPECT_EQ(names(board()[0]), "老顾云朵");
  Room& room = visitor.visit("1014");
  for (int stage = 1; stage <= 2; ++stage) couple_show::goOn(room);
  // Hearts given before and after the two become a couple both count, in one row: 2'000'000 + 520
  // = 2'000'520.
  warm(room, room.find("6"), "4", 2'000'000);
  couple_show::choose(room, "3", "4");
  couple_show::choose(room, "4", "3");
  couple_show::goOn(room);
  warm(room, room.find("6"), "3", 520);
  couple_show::goOn(room);
  EXPECT_EQ(board().size(), before + 1) << "nobody stands there twice";
  EXPECT_EQ(names(board()[0]), "阿远小满");
  EXPECT_EQ(board()[0]["value"].whole(), 2'000'520);
  EXPECT_EQ(names(board("global")[0]), "林深晚晚") << "no record yet";
  // Asked again from outside the room, for the row must not hang on the visit.
  visitor.ask("v2/wolf/room/quit");
  EXPECT_EQ(board()[0]["value"].whole(), 2'000'520);
}

// The room's own sheet and list, its banner and the board in the hall speak of the same.
TEST(Shows, knowTheBestPairsOfTheDay) {
  Visitor visitor(true);
  const auto names = [](const Value& pair) { return pair["left"]["name"].text() + pair["right"]["name"].text(); };
  const auto best = [&visitor](int game) {
    return visitor.ask("v2/wolf/rank/topRankByModel", Value::map({{"mode", game}}))["data"];
  };
  const auto board = [&visitor](const char* path) { return visitor.ask(path)["data"]["list"][0]; };
  // Mode 17 has to agree with the board of the auctions, and mode 14 with that of the couples.
  EXPECT_EQ(names(best(17)), names(board("v3/wolf/room/auctionRank")));
  EXPECT_EQ(names(best(14)), names(board("v3/wolf/room/sweetHeartRank")));
  Room& room = visitor.visit("1014");
  // unite makes the couple without a show. The hearts are set on a copy, so the person's own
  // record stays as it is, and they are enough to lead the day.
  room.unite(room.find("10001").copy().set("like_value", 2'000'000), room.find("3"));
  const std::string now = names(best(14));
  EXPECT_EQ(now, "星星阿远");
  EXPECT_EQ(best(14)["room_info"]["name"].text(), "心动搭档");
  EXPECT_EQ(names(visitor.ask("v2/wolf/rank/topRankAll")["data"][2]), now);
  const Value list = Value::map({{"type", 4}, {"index", 0}, {"offset", 50}});
  EXPECT_EQ(names(visitor.ask("v2/wolf/rank/modelRank", list)["data"][0]), now);
}

TEST(Shows, tellsThePersonWhereHisOtherHalfIs) {
  Visitor visitor;
  const auto own = [&visitor] { return visitor.ask("v3/wolf/room/sweetHeartRank")["data"]["bottom"]; };
  // Before the first couple there is no row to show, and the missing value reads as false.
  EXPECT_FALSE(own());
  Room& room = visitor.visit("1014");
  room.stand("3");
  room.sit("10001", {room.seats().gameFlag(), 1});
  for (int stage = 1; stage <= 2; ++stage) couple_show::goOn(room);
  warm(room, room.find("6"), "10001", 520);
  couple_show::choose(room, "10001", "4");
  couple_show::choose(room, "4", "10001");
  visitor.ask("v2/wolf/room/quit");
  visitor.enter();  // and has chosen her all the same
  couple_show::goOn(room);
  // The hearts were given to the person, yet they stand beside the partner's name, since the value
  // is that of the couple. Name and value are joined to compare both at once.
  EXPECT_EQ(own()["left"]["name"].text() + own()["value"].text(), "小满520");
}

// Phones that show couples look at nothing else.
TEST(Shows, tellsOfAllCouplesWhenOneIsWarmed) {
  constexpr int Guests = 1005;
  Visitor visitor;
  Room& room = visitor.visit("1014");
  for (int stage = 1; stage <= 2; ++stage) couple_show::goOn(room);
  couple_show::choose(room, "3", "4");
  couple_show::choose(room, "4", "3");
  couple_show::goOn(room);
  // Pushes arrive a little after their cause. Those of the last stage have to come in before the
  // list is cleared, or front() below would be one of them and not the one from warm.
  visitor.wait(0.1);
  visitor.received.clear();
  warm(room, room.find("6"), "4", 520);
  visitor.wait(0.1);
  ASSERT_FALSE(visitor.received.empty());
  const Value push = visitor.received.front();
  EXPECT_EQ(push["eventid"].num(), Guests);
  EXPECT_EQ(push["dating_info"].size(), 2);
  EXPECT_EQ(push["dating_info"][1]["like_value"].num(), 520);
}

TEST(Shows, ranksWhoSupportsAGuestByAllThatTheyGave) {
  Visitor visitor;
  Room& room = visitor.visit("1011");
  ASSERT_TRUE(matchmaking::step(room, 1));
  // Sums decide, not single presents: 3 gives 600 + 600 = 1200 and passes the 1000 of 6, who would
  // lead by the largest present; 5 gives 1 + 3 = 4 and passes the 2 of 7.
  for (const auto& [giver, hearts] : {std::pair{"6", 1000}, {"3", 600}, {"5", 1}, {"3", 600}, {"7", 2}, {"5", 3}})
    warm(room, room.find(giver), "4", hearts);
  std::vector<std::string> supporters;
  for (const Value& each : room.seats().find("4")["contribute_list"].items())
    supporters.push_back(each["kanuid"].text());
  EXPECT_THAT(supporters, ElementsAre("3", "6", "5", "7"));
}

// Whoever gets up during a round is away from then on, also in its next stages, until he comes back.
TEST(Shows, keepsSeatsThroughTheRoundsOfShows) {
  const auto meet = [](Room& room) {
    matchmaking::goOn(room);
    // The choice that follows needs somebody who has got presents, so 4 is warmed here.
    matchmaking::warm(room, room.find("3"), "4", 520);
  };
  const auto choose = [](Room& room) { matchmaking::step(room, 4); };
  const auto sell = [](Room& room) { auction::start(room, "3", "1", "1", giftRecord("301")); };
  const auto pair = [](Room& room) {
    auction::bid(room, room.find("4"), "3", giftRecord("301"), 52);
    auction::next(room);
  };
  const struct {
    const char *room, *guest;
    void (*begin)(Room& room);
    void (*goOn)(Room& room);
  } cases[] = {{"1111", "5", meet, choose},
               {"1123", "5", meet, choose},
               {"1114", "5", couple_show::goOn, couple_show::goOn},
               {"1117", "3", sell, pair}};
  for (const auto& each : cases) {
    SCOPED_TRACE(each.room);
    Visitor visitor;
    Room& room = visitor.visit(each.room);
    const auto news = [&visitor] {
      // The wait lets pushes arrive before they are taken. Calls whose result is dropped clear
      // away what earlier steps have told, so that the next comparison sees its own pushes alone.
      visitor.wait(0.1);
      return visitor.pushes();
    };
    each.begin(room);
    news();
    EXPECT_TRUE(room.stand(each.guest));
    EXPECT_FALSE(room.stand(each.guest)) << "he is up already";
    // Exactly one push: the second try, which was refused, must tell nobody anything.
    EXPECT_THAT(news(), ElementsAre(Pair(518, each.guest)));
    each.goOn(room);
    EXPECT_EQ(room.info()["stage"].num(), 2);
    EXPECT_EQ(room.seats().find(each.guest)["user_status"].num(), SeatKept);
    news();
    // No place is named, so whoever is away has to come back to the seat that was kept.
    EXPECT_TRUE(room.sit(each.guest, {}));
    EXPECT_THAT(news(), ElementsAre(Pair(522, each.guest)));
    EXPECT_EQ(room.seats().find(each.guest)["user_status"].num(), 1);
  }
}

// Whoever decides may turn all of them down.
TEST(Shows, congratulateNobodyWhoIsAlone) {
  // seat is the place of whoever decides, and pairFound the event that tells of a pair.
  const struct {
    const char* id;
    int seat, pairFound;
  } shows[] = {{"1012", 1, 807}, {"1023", 2, 712}, {"1011", 2, 762}};
  for (const auto& [id, seat, pairFound] : shows) {
    Visitor visitor(true);
    Room& room = visitor.visit(id);
    // Starts far back, so that congratulations before any pair fail: at second 0 the distance is 0
    // + 100, which is not below 15.
    int found = -100, shared = 0;
    for (int second = 0; second < 1200; ++second) {
      if (second > 60) room.sit("10001", {room.seats().gameFlag(), seat});
      // Asked every second, as the test does not follow the stages; it has no effect while the
      // person is not the one who chooses.
      matchmaking::refuseAll(room, "10001");
      visitor.wait(1);
      for (const Value& packet : std::exchange(visitor.received, {})) {
        if (packet["eventid"].whole() == pairFound) found = second;
        const std::string words = packet["text"].text();
        if (words.find("这一对") == words.npos && words.find("恭喜两位") == words.npos) continue;
        ++shared;
        EXPECT_LT(second - found, 15) << id << " at " << second << ": " << words;
      }
    }
    EXPECT_GT(shared, 0) << id;
  }
}

TEST(HostedGames, areTalkedAboutByWhoeverHasWonOrLost) {
  const Value words = readData(ServiceSettings().data + "/games.json")["after_a_round"];
  for (const char* const room : {"1107", "1106"}) {
    Visitor visitor(true);
    visitor.visit(room);
    // Plays the phone's part: what is done, and whether it begins (1) or ends (0). The answer to
    // the end of playing carries the result.
    const auto move = [&visitor](const char* what, int on) {
      return visitor.ask("vas/game/makers/move", Value::map({{"what", what}, {"on", on}}))["data"];
    };
    visitor.wait(5);
    move("in", 1);
    visitor.wait(5);
    for (int round = 0; round < 4; ++round) {
      for (const char* const what : {"ready", "playing"}) move(what, 1);
      visitor.wait(5);
      visitor.received.clear();
      const bool hasWon = sameId(move("playing", 0)["result"]["winner"]["kanuid"], "10001");
      visitor.wait(3);
      // The lists are swapped on purpose: when the person has won, those who talk have lost.
      const auto lines = words[hasWon ? "lost" : "won"].items();
      EXPECT_TRUE(std::ranges::any_of(
          visitor.received,
          [&lines](const Value& packet) { return std::ranges::find(lines, packet["text"]) != lines.end(); }))
          << room << " " << round;
    }
  }
}

// Whoever was called just before the start keeps his place in the queue, and is called again.
TEST(Shows, letsNobodyNewSitDownWhileAShowRuns) {
  const auto failMatch = [](Room& room) { matchmaking::step(room, 3); };
  // How many stages are left is not assumed; it goes on until the round is over.
  const auto endCouples = [](Room& room) {
    while (room.roundRuns()) couple_show::goOn(room);
  };
  const struct {
    const char *room, *flag;
    void (*start)(Room& room);
    void (*end)(Room& room);
  } cases[] = {{"1011", "9", matchmaking::goOn, failMatch},
               {"1023", "7", matchmaking::goOn, failMatch},
               {"1014", "13", couple_show::goOn, endCouples}};
  for (const auto& each : cases) {
    SCOPED_TRACE(each.room);
    Visitor visitor;
    Room& room = visitor.visit(each.room);
    const Value seat = Value::map({{"flag", each.flag}, {"seatid", "0"}});
    visitor.ask("v2/wolf/mic/apply", Value::map({{"flag", each.flag}}));
    // Long enough for the queue to call the person, here and again after the show.
    visitor.wait(1.6);
    ASSERT_TRUE(room.called("10001"));
    each.start(room);
    EXPECT_EQ(visitor.ask("v2/wolf/mic/start", seat)["errmsg"].text(), "游戏尚未结束，暂时无法入座");
    // The call lapses within these seconds, but the place in the queue does not, as the second
    // call below shows without a new request.
    visitor.wait(5);
    EXPECT_FALSE(room.called("10001"));
    each.end(room);
    visitor.wait(1.6);
    EXPECT_TRUE(room.called("10001"));
    EXPECT_EQ(visitor.code("v2/wolf/mic/start", seat), 0);
  }
}

TEST(Games, seatWhoeverTapsTwoSeatsOnTheLatter) {
  Visitor visitor;
  Room& room = visitor.visit("1107");
  // Both taps are answered with 0, so the second moves the person and is not turned down because
  // of the first.
  for (const int seat : {7, 8})
    EXPECT_EQ(visitor.code("v2/wolf/mic/start", Value::map({{"flag", "1001"}, {"seatid", seat}})), 0);
  EXPECT_EQ(room.seats().placeOf("10001")->seat, 8);
}

// A head without a picture is tapped like a free seat, and the own one, too.
TEST(Games, refuseNobodyHisOwnSeat) {
  for (const char* id : {"1106", "1107"}) {
    Visitor visitor;
    Room& room = visitor.visit(id);
    EXPECT_EQ(visitor.code("v2/wolf/mic/start", Value::map({{"flag", "1001"}, {"seatid", 7}})), 0);
    // From and to are the same seat, which must count as done and not as a seat that is taken.
    EXPECT_EQ(visitor.code("v2/wolf/mic/change", Value::map({{"flag", "1001"}, {"from", 7}, {"to", 7}})), 0) << id;
    EXPECT_EQ(room.seats().placeOf("10001")->seat, 7);
  }
}

TEST(Games, tellWhoeverSitsThatHeDoes) {
  Visitor visitor;
  Room& room = visitor.visit("1117");
  EXPECT_EQ(visitor.code("v2/wolf/mic/start", Value::map({{"flag", "3"}, {"seatid", 2}})), 0);
  const Value hosts = Value::map({{"flag", "1"}, {"seatid", 1}});
  EXPECT_EQ(visitor.ask("v2/wolf/mic/start", hosts)["errmsg"].text(), "您已在麦上");
  ASSERT_TRUE(room.stand("10001"));
  // The same request goes through once the person is up, so it was the sitting and not the seat
  // that stood in the way.
  EXPECT_EQ(visitor.code("v2/wolf/mic/start", hosts), 0);
}

// A host can lead one game after the other, with the people who are there.
TEST(Shows, playsMatchmakingWithWhoeverTheHostInvites) {
  enum Notice { ToChoice = 4, ToLove, FailChoice, HappyEnd };
  for (const auto& [id, flag] : {std::pair{"1111", "9"}, {"1123", "7"}}) {
    SCOPED_TRACE(id);
    Visitor visitor;
    Room& room = visitor.visit(id);
    room.sit("10001", {SeatPlace::Host, 1});
    // Collects both outcomes as true and false; a size of 2 means that three rounds have shown an
    // acceptance and a refusal.
    std::set<bool> ends;
    for (int round = 0; round < 3; ++round) {
      for (const Value& guest : room.info()["marry_infos"].items()) EXPECT_NE(guest["tags"].text(), "");
      matchmaking::start(room, 2, {}, {});
      matchmaking::enlarge(room, 2);
      // Without hearts for somebody the step to the choice would be refused.
      matchmaking::warm(room, room.find("3"), room.info()["marry_infos"][0]["kanuid"].text(), 520);
      ASSERT_TRUE(matchmaking::step(room, ToChoice));
      visitor.wait(20);
      const bool isAccepted = room.info()["choose_stage"].num() == 1;
      EXPECT_NE(room.info()["choose_stage"].num(), 0);
      // Love follows only an acceptance. Otherwise the step must fail, and the round is ended with
      // FailChoice.
      EXPECT_EQ(matchmaking::step(room, ToLove), isAccepted);
      ends.insert(isAccepted);
      visitor.wait(0.1);
      visitor.received.clear();
      // Cloned before the show ends, as the board is compared with the pair afterwards, when the
      // room's own records may have changed.
      const Value pair = room.info()["marry_infos"].clone();
      EXPECT_TRUE(matchmaking::step(room, isAccepted ? HappyEnd : FailChoice));
      const Value couples = visitor.ask("v3/wolf/room/sweetHeartRank")["data"]["list"];
      const bool isOnBoard = std::ranges::any_of(couples.items(), [&pair](const Value& couple) {
        return couple["left"]["kanuid"] == pair[0]["kanuid"] && couple["right"]["kanuid"] == pair[1]["kanuid"];
      });
      EXPECT_TRUE(isOnBoard || !isAccepted) << "beside the show";
      visitor.wait(0.1);
      if (room.info()["model_type"].whole() == matchmaking::Video) {
        // The default of -1 makes a missing field fail, too, where a default of 0 would hide it.
        EXPECT_EQ(visitor.received.front()["teamModeType"].num(-1), 0);
        EXPECT_EQ(visitor.received.front()["bigSeatId"].num(), -10);
      }
      for (const char* guest : {"57", "7", "7"}) {  // also by a hasty tap
        EXPECT_EQ(visitor.code("v2/wolf/mic/invite", Value::map({{"remoteid", guest}, {"flag", flag}})), 0);
      }
      visitor.wait(8);
    }
    EXPECT_EQ(ends.size(), 2u) << "now and then nobody pleases";
  }
}

TEST(Shows, listsWhatWasSoldFirstAmongTheDeals) {
  Visitor visitor;
  Room& room = visitor.visit("1017");
  const auto deals = [&] {
    return visitor.ask("v2/wolf/auctions/history", Value::map({{"index", "0"}}))["data"]["list"];
  };
  const Value before = deals();
  EXPECT_EQ(before[0]["time"].num(), std::int64_t(visitor.service.settings().unixTime()) - 166 * 60);
  // Two auctions, and the seller is seated anew before each. The first has a bidder and makes a
  // deal; the second has none and must leave no row.
  for (const bool hasBidder : {true, false}) {
    room.sit("3", {room.seats().gameFlag(), 1});
    ASSERT_TRUE(auction::start(room, "3", "1", "2", giftRecord("301")));
    if (hasBidder) auction::bid(room, room.find("4"), "3", giftRecord("301"), 2);
    auction::end(room);
  }
  visitor.ask("v2/wolf/room/quit");
  visitor.enter();
  // The former first row has moved down by one and not by two.
  EXPECT_TRUE(Value::sameContent(deals()[1], before[0])) << "one without a bidder is no deal";
  const Value deal = deals()[0];
  EXPECT_EQ(deal["name_to"].text() + deal["name_from"].text() + deal["duration"].text(), "阿远小满7天");
  EXPECT_EQ(deal["price"].num(), 2 * giftRecord("301")["price"].num());
}

TEST(Shows, bringNobodyTogetherWithWhoeverHasGone) {
  Visitor visitor;
  Room& show = visitor.visit("1114");
  for (int stage = 1; stage <= 2; ++stage) couple_show::goOn(show);
  couple_show::choose(show, "3", "4");
  couple_show::choose(show, "4", "3");
  const int before = show.bonds().couples().size();
  visitor.ask("v2/wolf/room/kick", Value::map({{"remoteid", "4"}}));
  // Both have chosen each other, but 4 is gone by the time the choices are counted, so the show
  // falls back to stage 0 and skips the couple's stage.
  couple_show::goOn(show);
  EXPECT_EQ(show.info()["stage"].whole(), 0) << "there is no couple";

  Visitor host;
  Room& other = host.visit("1123");
  ASSERT_TRUE(matchmaking::step(other, 1));
  warm(other, other.find("5"), "3", 520);
  for (const int notice : {2, 4}) ASSERT_TRUE(matchmaking::step(other, notice));
  matchmaking::accept(other, "3", "4");
  ASSERT_TRUE(matchmaking::step(other, 5));
  // Here the guest goes later, when love has already begun. The happy end is still accepted as a
  // step, but it must not record a couple.
  host.ask("v2/wolf/room/kick", Value::map({{"remoteid", "4"}}));
  ASSERT_TRUE(matchmaking::step(other, 7));
  // before was counted with the first visitor, so this takes for granted that both begin with the
  // same couples.
  EXPECT_EQ(other.bonds().couples().size(), before);
}

TEST(Shows, sellNobodyWhoWasThrownOut) {
  Visitor visitor(true);
  Room& room = visitor.visit("1117");
  const int before = room.bonds().deals().size();
  // The room runs by itself; by now there must be a seller with a bid, which the two ASSERTs
  // check, or the kick would prove nothing.
  visitor.wait(15);
  ASSERT_EQ(room.info()["stage"].whole(), 1);
  ASSERT_FALSE(room.info()["bidder_info"].empty());
  visitor.ask("v2/wolf/room/kick", Value::map({{"remoteid", room.info()["seller_info"]["kanuid"]}}));
  EXPECT_EQ(room.info()["stage"].whole(), 0);
  EXPECT_EQ(room.bonds().deals().size(), before);
  visitor.wait(10);
  EXPECT_TRUE(room.info()["seller_info"]["kanuid"]) << "the next one comes";
}

TEST(Shows, ranksTodaysDealsUntilMidnight) {
  Visitor visitor;
  const auto board = [&](const char* type = "today") {
    return visitor.ask("v3/wolf/room/auctionRank", Value::map({{"rankType", type}}))["data"];
  };
  const auto pair = [](const Value& row) { return row["left"]["name"].text() + " " + row["right"]["name"].text(); };
  const int before = board()["list"].size();
  EXPECT_FALSE(board().has("bottom")) << "who was never sold has no best deal";
  Room& room = visitor.visit("1017");
  room.stand("3");
  room.sit("10001", {room.seats().gameFlag(), 1});
  ASSERT_TRUE(auction::start(room, "10001", "2", "2", giftRecord("301")));
  auction::bid(room, room.find("6"), "10001", giftRecord("301"), 2100);
  auction::end(room);
  const Value today = board(), best = today["list"][0];
  EXPECT_EQ(today["list"].size(), before + 1);
  EXPECT_EQ(pair(best), "老陈 " + room.find("10001")["name"].text());
  // Value, bond and days in one string; 2.1万 is 21'000, as 万 stands for ten thousand.
  EXPECT_EQ(best["displayValue"].text() + best["auctionTag"]["type"].text() + best["auctionTag"]["time"].text(),
            "2.1万知己7");
  EXPECT_EQ(pair(today["bottom"]), pair(best));
  EXPECT_EQ(roomOf(today["bottom"]["left"]["gotoStr"]), room.id()) << "where the page says that one is there already";
  EXPECT_NE(pair(board("global")["list"][0]), pair(best)) << "no record yet";

  room.stand("10001");
  room.sit("3", {room.seats().gameFlag(), 1});
  ASSERT_TRUE(auction::start(room, "3", "2", "2", giftRecord("301")));
  // 3100 gifts beat the 2100 of before, so the person's best deal is now one that was bought, and
  // the bottom row has to follow.
  auction::bid(room, room.find("10001"), "3", giftRecord("301"), 3100);
  auction::end(room);
  EXPECT_EQ(pair(board()["list"][0]), pair(board()["bottom"])) << "whoever has bought";
  // A whole day crosses midnight at whatever hour the test begins: the deals drop out of today's
  // list but stay on the global board.
  visitor.wait(86'400);
  EXPECT_TRUE(board()["list"].empty());
  EXPECT_TRUE(board("global").has("bottom"));
}

TEST(Shows, endsTheRoundWithItsGame) {
  Visitor visitor;
  Room& room = visitor.visit("1123");
  matchmaking::goOn(room);
  // 5 is away, with the seat kept for the round. When the new game ends that round, nothing keeps
  // the seat any longer, while 4, who stayed, still sits.
  room.stand("5");
  EXPECT_EQ(visitor.code("v2/wolf/setting/updateModel", Value::map({{"model", 11}})), 0);
  EXPECT_FALSE(room.roundRuns());
  EXPECT_FALSE(room.seats().find("5"));
  EXPECT_TRUE(room.seats().find("4")) << "only those who were away lose their seats";
}

TEST(Shows, leavesNothingOfAGameToTheNextKind) {
  Visitor visitor;
  Room& room = visitor.visit("1111");
  const std::string guest = room.info()["marry_infos"][0]["kanuid"].text();
  matchmaking::start(room, 2, {}, {});
  matchmaking::enlarge(room, 2);
  matchmaking::warm(room, room.find("3"), guest, 520);
  // The present also counts for the guest's team, so there is a score that the change of game has
  // to clear.
  ASSERT_EQ(room.info()["redTeamScore"].num(), 520);
  // Voice first and then back to Video, so that what was cleared must not turn up again with the
  // old kind.
  for (const int kind : {matchmaking::Voice, matchmaking::Video}) {
    visitor.received.clear();
    visitor.ask("v2/wolf/setting/updateModel", Value::map({{"model", kind}}));
    const Value synced = visitor.received.back();
    // The three fields joined: 0, 0 and -10.
    EXPECT_EQ(synced["teamModeType"].text() + synced["redTeamScore"].text() + synced["bigSeatId"].text(), "00-10");
    for (const char* left : {"like_value", "crown", "contribute_list", "team"}) {
      // has asks whether the field is there at all, so one that was merely set to 0 would fail.
      EXPECT_FALSE(room.seats().find(guest).has(left)) << left;
    }
  }
}

}  // namespace
}  // namespace kx::service
