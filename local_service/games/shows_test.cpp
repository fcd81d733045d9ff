#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <map>
#include <set>
#include <string>
#include <utility>
#include <vector>

#include "local_service/Operation.h"
#include "local_service/Visitor.h"
#include "local_service/games/auction/auction.h"
#include "local_service/games/blind_date/blindDate.h"
#include "local_service/games/couple_show/coupleShow.h"
#include "local_service/games/love_hut/loveHut.h"
#include "local_service/games/matchmaking/matchmaking.h"
#include "local_service/readData.h"
#include "local_service/room/Bonds.h"
#include "local_service/room/Room.h"
#include "local_service/room/presents.h"

namespace kx::service {
namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::Pair;

std::string chosen(const Room& dates) {
  for (const Value& each : dates.info()["friend_info"].items()) {
    if (each["position"].whole() == 1) return each["heart_beat"]["kanuid"].text();
  }
  return "";
}

// Neither who is sold, nor the guests of a show that runs.
TEST(Shows, leaveNobodyOnTheirStageToHisSmallTalk) {
  const std::string smallTalk = toJson(readData(ServiceSettings().data + "/small_talk.json"));
  for (const char* id : {"1011", "1014", "1017", "1023"}) {
    Visitor visitor(true);
    Room& room = visitor.visit(id);
    int heard = 0;
    for (int second = 0; second < 1200; ++second) {
      const std::string seller = room.info()["seller_info"]["kanuid"].text();
      const bool runs = room.roundRuns();
      visitor.wait(1);
      for (const Value& line : std::exchange(visitor.received, {})) {
        const std::string who = line["kanuid"].text();
        if (line["_"].text() != "msg" || smallTalk.find('"' + line["text"].text() + '"') == smallTalk.npos) continue;
        ++heard;
        const auto place = room.seats().placeOf(who);
        EXPECT_NE(who, seller) << line["text"].text();
        EXPECT_FALSE(runs && room.roundRuns() && place && place->flag == room.seats().gameFlag())
            << line["name"].text() << " in " << id << " at " << second << ": " << line["text"].text();
      }
    }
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
    if (each.event == 1003) couple_show::goOn(room);
    std::vector<std::string> crowned;
    for (int i = 0; i < 2; ++i) {
      visitor.received.clear();
      EXPECT_EQ(visitor.code("v1/vgift/service/sendGift",
                             Value::map({{"gift_id", "306"}, {"num", 1}, {"remote_id", each.guest}})),
                0);
      for (const Value& push : visitor.received) {
        if (push["eventid"].num() != each.event) continue;
        EXPECT_EQ(push[each.hearts].num(), 990 * (i + 1)) << "as much as the room";
        crowned.push_back(push["crownKanuid"].text(push["crownId"].text()));
      }
    }
    EXPECT_EQ(crowned.size(), 2u);
    EXPECT_EQ(crowned.front(), each.guest);
  }
}

// Else nobody is crowned, and the round ends before it has begun.
TEST(Shows, bringsPresentsWhereverThePersonSits) {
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
      for (const Value& guest : room.info()["marry_infos"].items()) hearts += int(guest["like_value"].whole());
      EXPECT_GT(hearts, 0) << id << " on " << seat;
    }
  }
}

TEST(Shows, warmsWhoeverGetsAPresentFromTheCrowd) {
  Visitor visitor;
  Room& room = visitor.visit("1014");
  couple_show::goOn(room);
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
  visitor.ask("v2/wolf/room/quit");
  EXPECT_EQ(board()[0]["value"].whole(), 2'000'520);
  visitor.visit("1014");
  visitor.wait(86'400);
  EXPECT_TRUE(board().empty()) << "on another day";
  EXPECT_EQ(board("global")[1]["value"].whole(), 2'000'520);
  EXPECT_EQ(board("global")[1]["text"].text(), "携手走过第2天");
  room.unite(room.find("3"), room.find("6"));
  visitor.wait(86'400);
  EXPECT_EQ(board("global")[1]["text"].text(), "携手走过第2天") << "it is over";
}

// The room's own sheet and list, its banner and the board in the hall speak of the same.
TEST(Shows, knowTheBestPairsOfTheDay) {
  Visitor visitor(true);
  const auto names = [](const Value& pair) { return pair["left"]["name"].text() + pair["right"]["name"].text(); };
  const auto best = [&visitor](int game) {
    return visitor.ask("v2/wolf/rank/topRankByModel", Value::map({{"mode", game}}))["data"];
  };
  const auto board = [&visitor](const char* path) { return visitor.ask(path)["data"]["list"][0]; };
  EXPECT_EQ(names(best(17)), names(board("v3/wolf/room/auctionRank")));
  EXPECT_EQ(names(best(14)), names(board("v3/wolf/room/sweetHeartRank")));
  Room& room = visitor.visit("1014");
  room.unite(room.find("10001").copy().set("like_value", 2'000'000), room.find("3"));
  const std::string now = names(best(14));
  EXPECT_EQ(now, "星星阿远");
  EXPECT_EQ(best(14)["room_info"]["name"].text(), "心动搭档");
  EXPECT_EQ(names(visitor.ask("v2/wolf/rank/topRankAll")["data"][2]), now);
  const Value list = Value::map({{"type", 4}, {"index", 0}, {"offset", 50}});
  EXPECT_EQ(names(visitor.ask("v2/wolf/rank/modelRank", list)["data"][0]), now);
  visitor.wait(86'400);
  EXPECT_EQ(best(14)["prev"]["yesterday_left"]["name"].text(), "星星");
}

TEST(Shows, tellsThePersonWhereHisOtherHalfIs) {
  Visitor visitor;
  const auto own = [&visitor] { return visitor.ask("v3/wolf/room/sweetHeartRank")["data"]["bottom"]; };
  EXPECT_FALSE(own());
  Room& room = visitor.visit("1014");
  room.stand("3");
  room.sit("10001", {room.seats().gameFlag(), 1});
  for (int stage = 1; stage <= 2; ++stage) couple_show::goOn(room);
  warm(room, room.find("6"), "10001", 520);
  couple_show::choose(room, "10001", "4");
  couple_show::choose(room, "4", "10001");
  couple_show::goOn(room);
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
      visitor.wait(0.1);
      return visitor.pushes();
    };
    each.begin(room);
    news();
    EXPECT_TRUE(room.stand(each.guest));
    EXPECT_FALSE(room.stand(each.guest)) << "he is up already";
    EXPECT_THAT(news(), ElementsAre(Pair(518, each.guest)));
    each.goOn(room);
    EXPECT_EQ(room.info()["stage"].num(), 2);
    EXPECT_EQ(room.seats().find(each.guest)["user_status"].num(), SeatKept);
    news();
    EXPECT_TRUE(room.sit(each.guest, {}));
    EXPECT_THAT(news(), ElementsAre(Pair(522, each.guest)));
    EXPECT_EQ(room.seats().find(each.guest)["user_status"].num(), 1);
  }
}

TEST(BlindDates, hearFromTheTargetWhomSheLikes) {
  Visitor visitor;
  Room& room = visitor.visit("1012");
  ASSERT_TRUE(room.stand("4"));
  ASSERT_TRUE(room.sit("10001", {room.seats().gameFlag(), 1}));
  std::vector<std::string> gifts;
  const Value decides = Value::map({{"app_id", 2008}});
  for (const Value& gift : visitor.ask("v1/vgift/shelf/list", decides)["data"]["gift_list"][0]["list"].items())
    gifts.push_back(gift["id"].text());
  ASSERT_EQ(gifts.size(), 2u);
  blind_date::light(room, "3", blind_date::On);
  const auto give = [&](const std::string& gift) {
    visitor.received.clear();
    visitor.ask("v1/vgift/shelf/send", decides.copy().set("gift_id", gift).set("remote_id", "3"));
    return visitor.pushes();
  };
  EXPECT_THAT(give(gifts[0]), Contains(Pair(805, "3")));
  EXPECT_EQ(room.seats().find("3")["love_status"].num(), 1);
  EXPECT_THAT(give(gifts[1]), Contains(Pair(804, "3")));
  EXPECT_EQ(room.seats().find("3")["love_status"].num(), 0);
  EXPECT_EQ(room.seats().find("3")["light_status"].num(), 3);
}

TEST(BlindDates, stayDarkWhileTheHostPausesTheLamps) {
  static constexpr int LampChanged = 801;
  const auto lamps = [](int status) {
    Visitor visitor(true);
    visitor.visit("1112");
    visitor.ask("v2/wolf/dating/lightControl", Value::map({{"status", status}}));
    visitor.received.clear();
    visitor.wait(8);
    return std::ranges::count(visitor.received, LampChanged, [](const Value& push) { return push["eventid"].whole(); });
  };
  EXPECT_GT(lamps(1), 1);
  EXPECT_EQ(lamps(0), 0);
}

TEST(BlindDates, areCongratulatedWheneverTheHostHasMatchedTwo) {
  const Value words = readData(ServiceSettings().data + "/small_talk.json")["matched"];
  for (const double when : {16., 25., 31., 43.}) {
    Visitor visitor(true);
    Room& room = visitor.visit("1112");
    visitor.wait(when);
    blind_date::match(room, room.info()["friend_info"][1]["kanuid"].text());
    visitor.received.clear();
    visitor.wait(5);
    EXPECT_TRUE(std::ranges::any_of(visitor.received, [&words](const Value& packet) {
      return std::ranges::count(words.items(), packet["text"]) > 0;
    })) << when;
  }
}

// The host knows whether the one in the middle has chosen, also when that is the person.
TEST(BlindDates, askWhoeverHasNotChosen) {
  for (const bool chooses : {false, true}) {
    Visitor visitor(true);
    Room& room = visitor.visit("1012");
    visitor.wait(5);
    const SeatPlace center{room.seats().gameFlag(), 1};
    ASSERT_TRUE(room.stand("4"));
    ASSERT_TRUE(room.sit("10001", center));
    if (chooses) blind_date::choose(room, "3");
    visitor.received.clear();
    visitor.wait(32);
    std::string said;
    for (const Value& packet : visitor.received) said += packet["text"].text() + "\n";
    EXPECT_EQ(said.find("选一位告诉大家吧") != said.npos, !chooses) << said;
    EXPECT_EQ(said.find("已经有了心动的人") != said.npos, chooses) << said;
  }
}

TEST(BlindDates, waitForThePersonToChoose) {
  constexpr int Matched = 807;
  Visitor visitor(true);
  Room& room = visitor.visit("1012");
  ASSERT_TRUE(room.stand("4"));
  ASSERT_TRUE(room.sit("10001", {room.seats().gameFlag(), 1}));
  visitor.wait(75);
  EXPECT_TRUE(room.seats().placeOf("10001"));
  for (const Value& packet : visitor.received)
    EXPECT_EQ(packet["text"].text().find("新的一场"), std::string::npos) << "this one isn't over";
  visitor.ask("v2/wolf/dating/confirm", Value::map({{"kanuid", "3"}}));
  visitor.received.clear();
  visitor.wait(15);
  EXPECT_THAT(visitor.pushes(), Contains(Pair(Matched, "3")));
  EXPECT_TRUE(room.seats().at({room.seats().gameFlag(), 1})) << "then the next one comes";
}

// As phones do by themselves. Else the next one would choose somebody whose lamp is dark.
TEST(BlindDates, beginWithDarkLampsForTheNextTarget) {
  Visitor visitor;
  Room& room = visitor.visit("1012");
  blind_date::light(room, "3", blind_date::On);
  blind_date::light(room, "6", blind_date::PutOut);
  blind_date::love(room, "3", true);
  blind_date::court(room, "3", true);
  ASSERT_TRUE(room.stand("7"));
  EXPECT_EQ(room.seats().find("3")["light_status"].num(), blind_date::On) << "another guest has got up";
  ASSERT_TRUE(room.stand("4"));
  for (const char* guest : {"3", "6"}) {
    for (const char* key : {"light_status", "love_status", "court"})
      EXPECT_EQ(room.seats().find(guest)[key].num(), 0) << guest << " " << key;
  }
}

// Who has gone into a hut with somebody is on no stage until that is over, and others take the seats.
TEST(BlindDates, haveNobodyInTwoPlaces) {
  for (const char* id : {"1012", "1112"}) {
    SCOPED_TRACE(id);
    Visitor visitor(true);
    Room& room = visitor.visit(id);
    const bool leads = room.sit("10001", {SeatPlace::Host, 1});
    std::set<std::string> couples;
    for (int second = 0; second < 600; ++second) {
      visitor.wait(1);
      if (leads && second % 40 == 20) blind_date::announce(room);
      if (leads && second % 40 == 25) visitor.ask("v2/wolf/dating/match", Value::map({{"guestid", chosen(room)}}));
      for (const Value& hut : visitor.ask("v2/wolf/dating/closeList")["data"]["lists"].items()) {
        for (const char* who : {"dating_guest", "dating_object"}) {
          const std::string person = hut[who]["kanuid"].text();
          EXPECT_FALSE(room.seats().find(person)) << second << ": " << hut[who]["name"].text();
        }
        couples.insert(hut["dating_guest"]["name"].text() + hut["dating_object"]["name"].text());
      }
    }
    EXPECT_GE(couples.size(), 4u);
  }
}

// Also who looks into the hut finds them there, and not on the stage when he comes back.
TEST(BlindDates, goOnWhereOneFindsThem) {
  Visitor visitor(true);
  visitor.visit("1012");
  visitor.wait(55);
  const auto couple = [&visitor] {
    std::string names;
    for (const Value& each : visitor.service.room("1034")->info()["player_info"].items()) names += each["name"].text();
    return names;
  };
  const std::string names = couple();
  EXPECT_EQ(names, "阿远小满");
  visitor.room = "1034";
  visitor.ask("v2/wolf/cabin/join", Value::map({{"parent_roomid", "1012"}}));
  visitor.wait(10);
  EXPECT_EQ(couple(), names);
  const Room& show = visitor.visit("1012");
  EXPECT_EQ(couple(), names);
  for (const Value& each : visitor.service.room("1034")->info()["player_info"].items())
    EXPECT_FALSE(show.find(each["kanuid"].text())) << each["name"].text();
  visitor.wait(80);
  EXPECT_FALSE(show.find("3") || show.find("4")) << "they have left the evening together";
}

// Whoever else looks into a hut is in no other place, and neither of the two.
TEST(BlindDates, stayTogetherInTheirHut) {
  Visitor visitor(true);
  Room& show = visitor.visit("1112");
  ASSERT_TRUE(show.sit("10001", {SeatPlace::Host, 1}));
  visitor.wait(20);
  blind_date::announce(show);
  ASSERT_EQ(visitor.code("v2/wolf/dating/match", Value::map({{"guestid", chosen(show)}})), 0);
  const Value hut = visitor.ask("v2/wolf/dating/closeList")["data"]["lists"][0];
  visitor.room = hut["roomid"].text();
  const Value joined = visitor.ask("v2/wolf/cabin/join", Value::map({{"parent_roomid", "1112"}}))["data"];
  visitor.send("auth", Value::map({{"sid", joined["im"]["sid"]}}));
  const Room& there = *visitor.service.room(visitor.room);
  for (int second = 0; second < 200; ++second) {
    visitor.wait(1);
    for (const char* who : {"dating_guest", "dating_object"})
      ASSERT_TRUE(second < 5 || there.find(hut[who]["kanuid"].text())) << hut[who]["name"].text() << " at " << second;
    for (const Value& user : there.people().items())
      EXPECT_FALSE(visitor.service.room("1112")->find(user["kanuid"].text())) << user["name"].text();
  }
}

// Not even a couple that goes while one of the two thinks of an answer.
TEST(BlindDates, leaveNoQuestionBehind) {
  constexpr double Suspense = 8, AnswerOfOthers = 3.5;
  Visitor visitor(true);
  Room& show = visitor.visit("1012");
  const auto target = [&show] { return show.seats().at({6, 1}); };
  while (visitor.loop.now() < 600 && target()["heart_beat"]["stage"].whole() != 3) visitor.wait(0.1);
  visitor.wait(Suspense - 0.6);
  const Value one = target();
  ASSERT_TRUE(one);
  visitor.send("msg", Value::map({{"text", one["name"].text() + "，你好"}, {"type", 0}}));
  visitor.received.clear();
  visitor.wait(AnswerOfOthers);
  ASSERT_FALSE(show.find(one["kanuid"].text())) << "they are in their hut";
  EXPECT_TRUE(std::ranges::any_of(visitor.received, [&one](const Value& packet) {
    return packet["_"].text() == "msg" && packet["text"].text().starts_with(one["name"].text());
  })) << "somebody else says that she has gone";
}

TEST(Matchmaking, doesWhatItsPropsSay) {
  constexpr int BoxOpened = 767;
  Visitor visitor;
  Room& room = visitor.visit("1011");
  const Value potion = Value::map({{"propsId", 3}, {"targetKanuId", "3"}});
  EXPECT_EQ(visitor.code("v2/wolf/vmarry/usedProps", potion), 409) << "nobody plays";
  ASSERT_TRUE(matchmaking::step(room, 1));
  const auto hearts = [&room] { return room.seats().find("3")["like_value"].whole(); };
  const auto props = [&visitor] {
    Record owned = Value::map();
    for (const Value& prop : visitor.ask("v2/wolf/vmarry/propsList")["data"]["propsList"].items())
      owned.set(prop["icon"].text(), prop["num"]);
    return owned;
  };
  const auto give = [&visitor](const char* gift) {
    visitor.ask("v1/vgift/service/sendGift", Value::map({{"gift_id", gift}, {"num", 1}, {"remote_id", "3"}}));
  };
  const Value before = props();
  visitor.received.clear();
  give("304");
  const auto opened =
      std::ranges::find(visitor.received, BoxOpened, [](const Value& push) { return push["eventid"].whole(); });
  ASSERT_NE(opened, visitor.received.end());
  const std::string prop = (*opened)["propsIcon"].text();
  EXPECT_EQ(props()[prop].whole(), before[prop].whole() + 1) << "for whoever has opened the box";

  EXPECT_EQ(visitor.code("v2/wolf/vmarry/usedProps", potion), 0) << "and it is still there";
  const std::int64_t then = hearts();
  give("303");
  EXPECT_EQ(hearts(), then + 300) << "half as much again";
  visitor.wait(30);
  give("303");
  EXPECT_EQ(hearts(), then + 500) << "for thirty seconds";
}

TEST(Matchmaking, bringsNobodyTogetherTwice) {
  for (const auto& [id, loveBegins] : {std::pair{"1023", 711}, {"1011", 761}}) {
    Visitor visitor(true);
    visitor.visit(id);
    std::set<std::string> inLove;
    for (int second = 0; second < 1800; ++second) {
      visitor.wait(1);
      for (const Value& push : std::exchange(visitor.received, {})) {
        if (push["eventid"].whole() != loveBegins) continue;
        for (const Value& guest : push["marry_infos"].items())
          EXPECT_TRUE(inLove.insert(guest["name"].text()).second) << guest["name"].text() << " at " << second;
      }
    }
    EXPECT_GE(inLove.size(), 14u) << id;
  }
}

// Wherever the person sits, but on the second seat, whose guest gets most presents and so chooses.
TEST(Matchmaking, bringsMenAndWomenTogether) {
  for (const auto& [id, loveBegins] : {std::pair{"1023", 711}, {"1011", 761}}) {
    for (const int seat : {1, 3, 4}) {
      Visitor visitor(true);
      Room& room = visitor.visit(id);
      int pairs = 0, withPerson = 0;
      for (int second = 0; second < 900; ++second) {
        const SeatPlace own{room.seats().gameFlag(), seat};
        if (!room.seats().placeOf("10001")) room.stand(room.seats().at(own)["kanuid"].text());
        room.sit("10001", own);
        visitor.wait(1);
        for (const Value& push : std::exchange(visitor.received, {})) {
          if (push["eventid"].whole() != loveBegins) continue;
          const Value pair = push["marry_infos"];
          ++pairs;
          withPerson += int(sameId(pair[0]["kanuid"], "10001") || sameId(pair[1]["kanuid"], "10001"));
          EXPECT_NE(pair[0]["sex"], pair[1]["sex"]) << id << ", seat " << seat << " at " << second;
        }
      }
      EXPECT_GT(pairs, 0) << id << ", seat " << seat;
      EXPECT_TRUE(seat != 1 || withPerson) << "whoever sits there is courted";
    }
  }
}

// Nor do those come back who have found each other.
TEST(Matchmaking, bringsNewGuestsToWhoeverLeadsIt) {
  enum Notice { ToChoice = 4, ToLove, FailChoice, HappyEnd };
  for (const char* id : {"1123", "1111"}) {
    Visitor visitor(true);
    Room& room = visitor.visit(id);
    room.sit("10001", {SeatPlace::Host, 1});
    std::set<std::string> choosers;
    for (int show = 0; show < 8; ++show) {
      visitor.wait(30);
      while (const Value next = room.queue().first())
        ASSERT_TRUE(room.sit(next["kanuid"].text(), {room.seats().gameFlag(), 0}));
      matchmaking::start(room, 0, {}, {});
      visitor.wait(60);
      ASSERT_TRUE(matchmaking::step(room, ToChoice)) << "somebody has got presents";
      EXPECT_TRUE(choosers.insert(matchmaking::whoChooses(room)).second) << id << ", show " << show;
      visitor.wait(20);
      matchmaking::step(room, matchmaking::step(room, ToLove) ? HappyEnd : FailChoice);
    }
  }
}

// Also when the person has chosen him in the second show of a round.
TEST(Matchmaking, findsNobodyASecondPartner) {
  for (const char* id : {"1023", "1011"}) {
    Visitor visitor(true);
    Room& room = visitor.visit(id);
    std::set<std::string> partners;
    for (int second = 0; second < 900; ++second) {
      room.sit("10001", {room.seats().gameFlag(), 4});  // in each show
      if (matchmaking::whoChooses(room) == "10001")
        matchmaking::accept(room, "10001", room.info()["marry_infos"][1]["kanuid"].text());
      const bool wasLove = room.info()["stage"].whole() == 3;
      const Value pair = room.info()["marry_infos"];
      visitor.wait(1);
      if (!wasLove || room.info()["stage"].whole() != 0) continue;
      for (const Value& each : pair.items()) {
        const std::string partner = each["kanuid"].text();
        EXPECT_TRUE(partner == "10001" || partners.insert(partner).second) << each["name"].text() << " at " << second;
      }
    }
    EXPECT_GE(partners.size(), 5u) << id;
  }
}

// Whoever has found the person stays with her, also when they find each other again.
TEST(Matchmaking, keepsThePersonsPartnerInTheRoom) {
  Visitor visitor(true);
  Room& room = visitor.visit("1123");
  const std::string partner = room.info()["marry_infos"][0]["kanuid"].text();
  for (int show = 1; show <= 2; ++show) {
    room.enterStage(1);
    visitor.wait(2);
    room.rules().set("couple", Value::list({"10001", partner}));
    room.enterStage(0);
    visitor.wait(12);
    EXPECT_FALSE(room.rules().has("couple"));
    EXPECT_TRUE(room.find(partner)) << "after show " << show;
  }
}

// Whoever decides may turn all of them down.
TEST(Shows, congratulateNobodyWhoIsAlone) {
  const struct {
    const char* id;
    int seat, pairFound;
  } shows[] = {{"1012", 1, 807}, {"1023", 2, 712}, {"1011", 2, 762}};
  for (const auto& [id, seat, pairFound] : shows) {
    Visitor visitor(true);
    Room& room = visitor.visit(id);
    int found = -100, shared = 0;
    for (int second = 0; second < 1200; ++second) {
      if (second > 60) room.sit("10001", {room.seats().gameFlag(), seat});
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

TEST(BlindDates, keepTheirSweetWordsForEachOther) {
  constexpr std::string_view Sweet = "和你聊天真开心";
  for (const bool isPartner : {false, true}) {
    Visitor visitor(true);
    const Room& show = visitor.visit("1012");
    const Value people = show.people().copy(), target = isPartner ? show.find("10001") : people[2];
    visitor.room = "1034";
    love_hut::moveIn(*visitor.service.room("1034"), people[1], target);
    visitor.enter("v2/wolf/cabin/join");
    visitor.wait(10);
    bool isHeard = false;
    for (int line = 0; line < 3; ++line) {
      visitor.send("msg", Value::map({{"text", "我换了新围巾"}, {"type", 0}}));
      visitor.wait(3);
      for (const Value& packet : visitor.received) isHeard |= packet["text"].text() == Sweet;
    }
    EXPECT_EQ(isHeard, isPartner);
  }
}

TEST(BlindDates, matchNobodyTwice) {
  for (int draw = 0; draw < 3; ++draw) {
    Visitor visitor(true, draw);
    visitor.visit("1012");
    std::map<std::string, std::string> partners;
    for (int second = 0; second < 1800; second += 5) {
      visitor.wait(5);
      for (const Value& hut : visitor.ask("v2/wolf/dating/closeList")["data"]["lists"].items()) {
        const std::string guest = hut["dating_guest"]["name"].text(), target = hut["dating_object"]["name"].text();
        EXPECT_EQ(partners.emplace(guest, target).first->second, target) << guest << " at " << second;
        EXPECT_EQ(partners.emplace(target, guest).first->second, guest) << target << " at " << second;
      }
    }
    EXPECT_GE(partners.size(), 24u);
  }
}

// Her own hut takes nobody's place, and the one whom she meets there is with her for as long as she stays.
TEST(BlindDates, leaveTheHutsOfOthersAlone) {
  Visitor visitor(true);
  Room& show = visitor.visit("1012");
  ASSERT_TRUE(show.sit("10001", {show.seats().gameFlag(), 7}));
  const auto couples = [&visitor] {
    std::set<std::string> names;
    for (const Value& hut : visitor.ask("v2/wolf/dating/closeList")["data"]["lists"].items())
      names.insert(hut["dating_guest"]["name"].text() + hut["dating_object"]["name"].text());
    return names;
  };
  visitor.wait(55);
  visitor.ask("v2/wolf/dating/lightToggle", Value::map({{"action", 1}}));
  std::set<std::string> before = couples();
  EXPECT_EQ(before.size(), 3u);
  while (show.seats().find("10001") && visitor.loop.now() < 140) visitor.wait(1);
  for (const std::string& couple : before) EXPECT_TRUE(couples().contains(couple)) << couple;
  EXPECT_EQ(couples().size(), 4u);

  visitor.room = "1035";
  const Value joined = visitor.ask("v2/wolf/cabin/join", Value::map({{"parent_roomid", "1012"}}))["data"];
  visitor.send("auth", Value::map({{"sid", joined["im"]["sid"]}}));
  const Room& hut = *visitor.service.room("1035");
  for (int second = 0; second < 200; ++second) {
    visitor.wait(1);
    for (const Value& each : hut.info()["player_info"].items())
      EXPECT_FALSE(show.find(each["kanuid"].text())) << second << ": " << each["name"].text();
  }
  EXPECT_EQ(hut.people().size(), 2);
}

// Who looks in again finds nobody in a hut whose couple has said good night.
TEST(BlindDates, stayGoneWhenTheyHaveLeft) {
  Visitor visitor(true);
  visitor.visit("1012");
  const auto isListed = [&visitor] {
    const Value huts = visitor.ask("v2/wolf/dating/closeList", Value::map({{"roomid", "1012"}}))["data"]["lists"];
    return std::ranges::any_of(huts.items(), [](const Value& hut) { return hut["roomid"].text() == "1013"; });
  };
  EXPECT_TRUE(isListed());
  visitor.room = "1013";
  const Value joined = visitor.ask("v2/wolf/cabin/join", Value::map({{"parent_roomid", "1012"}}))["data"];
  visitor.send("auth", Value::map({{"sid", joined["im"]["sid"]}}));
  visitor.wait(1210);
  visitor.visit("1012");
  EXPECT_FALSE(isListed());
}

TEST(BlindDates, matchNobodyWhoseLampIsOut) {
  for (const bool lights : {false, true}) {
    Visitor visitor(true);
    Room& room = visitor.visit("1012");
    ASSERT_TRUE(room.sit("10001", {room.seats().gameFlag(), 7}));
    visitor.wait(55);
    if (lights) visitor.ask("v2/wolf/dating/lightToggle", Value::map({{"action", 1}}));
    visitor.received.clear();
    visitor.wait(95);
    constexpr int GoToHut = 812;
    EXPECT_EQ(std::ranges::count(visitor.received, GoToHut, [](const Value& push) { return push["eventid"].whole(); }),
              lights);
    EXPECT_EQ(bool(room.seats().find("10001")), !lights);
  }
}

TEST(HostedGames, areTalkedAboutByWhoeverHasWonOrLost) {
  const Value words = readData(ServiceSettings().data + "/games.json")["after_a_round"];
  for (const char* const room : {"1107", "1106"}) {
    Visitor visitor(true);
    visitor.visit(room);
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
      const auto lines = words[hasWon ? "lost" : "won"].items();
      EXPECT_TRUE(std::ranges::any_of(
          visitor.received,
          [&lines](const Value& packet) { return std::ranges::find(lines, packet["text"]) != lines.end(); }))
          << room << " " << round;
    }
  }
}

TEST(Undercover, isFoundSoonerOrLaterOrNever) {
  constexpr int GameOver = 1602, Longest = 420;
  const Value verdicts = readData(ServiceSettings().data + "/rooms/1105_undercover.json")["game"]["verdicts"];
  std::map<std::int64_t, int> wins;
  int spokenOf = 0;
  for (int draw = 0; draw < 12; ++draw) {
    Visitor visitor(true, draw);
    visitor.visit("1105");
    for (double last = 0; visitor.loop.now() < 1200;) {
      visitor.wait(1);
      for (const Value& packet : std::exchange(visitor.received, {})) {
        for (const char* const side : {"1", "2"})
          spokenOf += int(std::ranges::count(verdicts[side].items(), packet["text"]));
        if (packet["eventid"].whole() != GameOver) continue;
        ++wins[packet["winType"].whole()];
        last = visitor.loop.now();
      }
      ASSERT_LT(visitor.loop.now() - last, Longest) << draw;
    }
  }
  EXPECT_EQ(wins.size(), 2u);
  EXPECT_GT(spokenOf, 12);
  for (const auto& [side, count] : wins) EXPECT_GT(count, 15) << side;
}

// Also beside a room that has become such a show. Its list has all of them, and nobody else's.
TEST(BlindDates, findAHutBesideEachShow) {
  Visitor visitor(true);
  Room& room = visitor.visit("1002");
  ASSERT_TRUE(room.sit("10001", {SeatPlace::Host, 1}));
  visitor.ask("v2/wolf/setting/updateModel", Value::map({{"model", 1}}));
  const auto couples = [&visitor] {
    std::set<std::string> names;
    for (const Value& hut : visitor.ask("v2/wolf/dating/closeList")["data"]["lists"].items())
      names.insert(hut["dating_guest"]["name"].text() + hut["dating_object"]["name"].text());
    return names;
  };
  EXPECT_TRUE(couples().empty());
  for (std::size_t pairs = 1; pairs <= 3; ++pairs) {
    for (int second = 0; second < 90 && chosen(room).empty(); ++second) visitor.wait(1);
    ASSERT_EQ(visitor.code("v2/wolf/dating/match", Value::map({{"guestid", chosen(room)}})), 0);
    EXPECT_EQ(couples().size(), pairs);
    EXPECT_EQ(room.info()["cabin_top1"]["total"].whole(), std::int64_t(pairs));
  }
}

TEST(BlindDates, goAwayTogether) {
  constexpr int Flag = 6, Center = 1;
  Visitor visitor(true);
  Room& room = visitor.visit("1112");
  const std::string one = room.seats().at({Flag, Center})["kanuid"].text(),
                    other = room.seats().at({Flag, 2})["kanuid"].text();
  ASSERT_FALSE(one.empty() || other.empty());
  blind_date::match(room, other);
  EXPECT_FALSE(room.find(one) || room.find(other));
}

// Whoever leads hears that the others wait. Only in her own room they wait as long as she likes.
TEST(Undercover, waitsForWhoeverLeads) {
  const Value reminders = readData(ServiceSettings().data + "/rooms/1105_undercover.json")["game"]["reminders"];
  for (const char* const id : {"1105", "1129"}) {
    Visitor visitor(true);
    Room& room = visitor.visit(id);
    for (const std::string& user : room.seats().users()) room.stand(user);
    ASSERT_TRUE(room.sit("10001", {room.seats().gameFlag(), 0}));
    const bool isAtHome = sameId(room.info()["owner"], "10001");
    visitor.wait(isAtHome ? 300 : 100);
    EXPECT_EQ(bool(room.seats().find("10001")), isAtHome) << id;
    std::map<std::string, int> heard;
    for (const Value& packet : visitor.received) {
      for (const auto& [kind, lines] : reminders.entries())
        heard[std::string(kind)] += int(std::ranges::count(lines.items(), packet["text"]));
    }
    EXPECT_GT(heard["begin"], 0) << id;
    EXPECT_EQ(heard["without"], int(!isAtHome)) << id;
  }
}

// Who listens always hears something new.
TEST(Undercover, hasAClueOfHisOwnForEachTurn) {
  constexpr int GameOver = 1602;
  Visitor visitor(true);
  visitor.visit("1105");
  visitor.wait(2000);
  std::set<std::string> said;
  std::size_t most = 0;
  int games = 0;
  for (const Value& packet : visitor.received) {
    if (packet["eventid"].num() == GameOver) said.clear(), ++games;
    if (packet["_"].text() != "msg") continue;
    EXPECT_TRUE(said.insert(packet["text"].text()).second) << packet["text"].text();
    most = std::max(most, said.size());
  }
  EXPECT_GT(games, 5);
  EXPECT_GT(most, 8u) << "more than one round of a game";
}

// Whoever was called just before the start keeps his place in the queue, and is called again.
TEST(Shows, letsNobodyNewSitDownWhileAShowRuns) {
  const auto failMatch = [](Room& room) { matchmaking::step(room, 3); };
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
    visitor.wait(1.6);
    ASSERT_TRUE(room.called("10001"));
    each.start(room);
    EXPECT_EQ(visitor.ask("v2/wolf/mic/start", seat)["errmsg"].text(), "游戏尚未结束，暂时无法入座");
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
    EXPECT_EQ(visitor.code("v2/wolf/mic/change", Value::map({{"flag", "1001"}, {"from", 7}, {"to", 7}})), 0) << id;
    EXPECT_EQ(room.seats().placeOf("10001")->seat, 7);
  }
}

// A host can lead one game after the other, with the people who are there.
TEST(Shows, playsMatchmakingWithWhoeverTheHostInvites) {
  enum Notice { ToChoice = 4, ToLove, FailChoice, HappyEnd };
  for (const auto& [id, flag] : {std::pair{"1111", "9"}, {"1123", "7"}}) {
    SCOPED_TRACE(id);
    Visitor visitor;
    Room& room = visitor.visit(id);
    room.sit("10001", {SeatPlace::Host, 1});
    std::set<bool> ends;
    for (int round = 0; round < 3; ++round) {
      for (const Value& guest : room.info()["marry_infos"].items()) EXPECT_NE(guest["tags"].text(), "");
      matchmaking::start(room, 2, {}, {});
      matchmaking::enlarge(room, 2);
      matchmaking::warm(room, room.find("3"), room.info()["marry_infos"][0]["kanuid"].text(), 520);
      ASSERT_TRUE(matchmaking::step(room, ToChoice));
      visitor.wait(20);
      const bool isAccepted = room.info()["choose_stage"].num() == 1;
      EXPECT_NE(room.info()["choose_stage"].num(), 0);
      EXPECT_EQ(matchmaking::step(room, ToLove), isAccepted);
      ends.insert(isAccepted);
      visitor.wait(0.1);
      visitor.received.clear();
      const Value pair = room.info()["marry_infos"].clone();
      EXPECT_TRUE(matchmaking::step(room, isAccepted ? HappyEnd : FailChoice));
      const Value couples = visitor.ask("v3/wolf/room/sweetHeartRank")["data"]["list"];
      const bool isOnBoard = std::ranges::any_of(couples.items(), [&pair](const Value& couple) {
        return couple["left"]["kanuid"] == pair[0]["kanuid"] && couple["right"]["kanuid"] == pair[1]["kanuid"];
      });
      EXPECT_TRUE(isOnBoard || !isAccepted) << "beside the show";
      visitor.wait(0.1);
      if (room.info()["model_type"].whole() == matchmaking::Video) {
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
  for (const bool hasBidder : {true, false}) {
    room.sit("3", {room.seats().gameFlag(), 1});
    ASSERT_TRUE(auction::start(room, "3", "1", "2", giftRecord("301")));
    if (hasBidder) auction::bid(room, room.find("4"), "3", giftRecord("301"), 2);
    auction::end(room);
  }
  visitor.ask("v2/wolf/room/quit");
  visitor.enter();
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
  couple_show::goOn(show);
  EXPECT_EQ(show.info()["stage"].whole(), 0) << "there is no couple";

  Visitor host;
  Room& other = host.visit("1123");
  ASSERT_TRUE(matchmaking::step(other, 1));
  warm(other, other.find("5"), "3", 520);
  for (const int notice : {2, 4}) ASSERT_TRUE(matchmaking::step(other, notice));
  matchmaking::accept(other, "3", "4");
  ASSERT_TRUE(matchmaking::step(other, 5));
  host.ask("v2/wolf/room/kick", Value::map({{"remoteid", "4"}}));
  ASSERT_TRUE(matchmaking::step(other, 7));
  EXPECT_EQ(other.bonds().couples().size(), before);
}

TEST(Shows, sellNobodyWhoWasThrownOut) {
  Visitor visitor(true);
  Room& room = visitor.visit("1117");
  const int before = room.bonds().deals().size();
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
  EXPECT_EQ(best["displayValue"].text() + best["auctionTag"]["type"].text() + best["auctionTag"]["time"].text(),
            "2.1万知己7");
  EXPECT_EQ(pair(today["bottom"]), pair(best));
  EXPECT_EQ(roomOf(today["bottom"]["left"]["gotoStr"]), room.id()) << "where the page says that one is there already";
  EXPECT_NE(pair(board("global")["list"][0]), pair(best)) << "no record yet";

  room.stand("10001");
  room.sit("3", {room.seats().gameFlag(), 1});
  ASSERT_TRUE(auction::start(room, "3", "2", "2", giftRecord("301")));
  auction::bid(room, room.find("10001"), "3", giftRecord("301"), 3100);
  auction::end(room);
  EXPECT_EQ(pair(board()["list"][0]), pair(board()["bottom"])) << "whoever has bought";
  visitor.wait(86'400);
  EXPECT_TRUE(board()["list"].empty());
  EXPECT_TRUE(board("global").has("bottom"));
}

TEST(Shows, endsTheRoundWithItsGame) {
  Visitor visitor;
  Room& room = visitor.visit("1123");
  matchmaking::goOn(room);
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
  ASSERT_EQ(room.info()["redTeamScore"].num(), 520);
  for (const int kind : {matchmaking::Voice, matchmaking::Video}) {
    visitor.received.clear();
    visitor.ask("v2/wolf/setting/updateModel", Value::map({{"model", kind}}));
    const Value synced = visitor.received.back();
    EXPECT_EQ(synced["teamModeType"].text() + synced["redTeamScore"].text() + synced["bigSeatId"].text(), "00-10");
    for (const char* left : {"like_value", "crown", "contribute_list", "team"}) {
      EXPECT_FALSE(room.seats().find(guest).has(left)) << left;
    }
  }
}

}  // namespace
}  // namespace kx::service
