/*
 * Sends a visitor into scripted rooms and checks what he is told while time passes. A test enters
 * with visit, lets the script run with wait, and then looks at the packets in received, the words
 * from heard(), the answers to requests or the Room itself. What has come in piles up, so a test
 * that measures a span first clears received or calls heard(), which gives only what was said
 * since its last call. Loops that wait for an event also stop after a fixed number of seconds, so
 * a script that hangs fails a check instead of running forever.
 */
#include "local_service/ScriptedRoom.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <algorithm>
#include <map>
#include <set>
#include <string>
#include <utility>

#include "local_service/core/readData.h"
#include "local_service/room/Bonds.h"
#include "local_service/room/Room.h"
#include "local_service/room/SeatedGame.h"
#include "platform/values/Json.h"

namespace kx::service {
namespace {

TEST_F(ScriptedRoom, speaksOfNobodyWhoHasGone) {
  Room& room = visit("1009");
  room.leave("4");
  visitor.wait(229);
  // The phrase that must be heard proves that the script went on talking; without it, a silent
  // room would pass too.
  EXPECT_THAT(heard(), testing::AllOf(testing::HasSubstr("客人越来越多"), testing::Not(testing::HasSubstr("小满"))));
}

// Whoever comes back hears what those hear who have stayed.
// But for the small talk, which nobody would hear.
TEST_F(ScriptedRoom, goesOnWithoutThePerson) {
  // Kept as one JSON text and searched as such, so a line that is merely a piece of some small
  // talk is left out as well.
  const std::string smallTalk = toJson(readData(ServiceSettings().data + "/small_talk.json"));
  for (const char* id : {"1001", "1012", "1017"}) {
    Visitor one(true), other(true);
    std::string words[2];
    for (Visitor* each : {&one, &other}) {
      each->visit(id);
      each->wait(50);
      if (each == &other) each->ask("v2/wolf/room/quit");
      // Both begin to listen at about second 90: one after 50 + 40, the other after 50 + 39.8 and
      // whatever entering takes.
      each->wait(each == &other ? 39.8 : 40);
      if (each == &other) each->enter();
      // Drops what was said before the common span, along with anything that entering itself
      // brought.
      each->received.clear();
      each->wait(60);
      for (const Value& packet : each->received) {
        const std::string text = packet["text"].text();
        if (packet["_"].text() == "msg" && smallTalk.find(text) == smallTalk.npos) words[each == &other] += text + "\n";
      }
    }
    // Two silent rooms would be equal, so the one who stayed must have heard something.
    EXPECT_NE(words[0], "") << id;
    EXPECT_EQ(words[0], words[1]) << id;
  }
}

// Leaving during a round keeps the seat instead of freeing it. Whoever is back after 5 seconds
// sits there as before and finds the game going on; after 600 seconds away, no round runs until he
// does his part again.
TEST_F(ScriptedRoom, keepsTheSeatOfWhoeverLeavesARunningGame) {
  constexpr int Here = 1;
  const auto stage = [this] { return visitor.ask("v3/wolf/spy/queryGameData")["data"]; };
  Room& room = visit("1105");
  visitor.wait(2);
  ASSERT_TRUE(room.sit("10001", {room.seats().gameFlag(), 0}));
  // The loop below waits for a round, so the person has to be ready before it starts.
  seatedGame(room)->setReady("10001", true);
  while (!room.roundRuns() && visitor.loop.now() < 60) visitor.wait(1);
  visitor.wait(20);
  const Value before = stage();
  visitor.ask("v2/wolf/room/quit");
  EXPECT_EQ(room.seats().find("10001")["user_status"].whole(), SeatKept);
  visitor.wait(5);
  // Compares addresses: coming back must lead to the same Room, not to a new one whose game would
  // begin again.
  EXPECT_EQ(&visit("1105"), &room);
  EXPECT_EQ(room.seats().find("10001")["user_status"].whole(), Here);
  EXPECT_GT(before["stageType"].whole(), 0);
  EXPECT_GT(stage()["stageType"].whole(), 0);
  // The stage still has as many seats as before, so nobody was dropped or added by the return.
  EXPECT_EQ(stage()["seatInfos"].size(), before["seatInfos"].size());
  visitor.ask("v2/wolf/room/quit");
  visitor.wait(600);
  visit("1105");
  EXPECT_FALSE(room.roundRuns()) << "the others wait for the person";
}

// Quitting in a running round must count in both numbers, so after this single game the card reads
// 1 for escape and 1 for total.
TEST_F(ScriptedRoom, writesOnTheCardWhoHasRunAwayFromTheWolves) {
  const auto card = [this] {
    return visitor.ask("v2/wolf/user/profile", Value::map({{"type", 1}}))["data"]["user_info"]["record"];
  };
  Room& room = visit("1101");
  ASSERT_TRUE(room.sit("10001", {room.seats().gameFlag(), 0}));
  seatedGame(room)->setReady("10001", true);
  while (!room.roundRuns() && visitor.loop.now() < 60) visitor.wait(1);
  visitor.ask("v2/wolf/room/quit");
  // Joining the two fields lets one comparison check both and show both when it fails.
  EXPECT_EQ(card()["escape"].text() + "/" + card()["total"].text(), "1/1");
}

// Follows the bags for 3 rounds of 110 seconds. Each announcement is turned into a time at which
// the bag should open, and each opening is held against it.
TEST_F(ScriptedRoom, opensEachRedBagWhenItsTimeHasCome) {
  constexpr int Changed = 534, Waits = 1, Open = 2, Over = 3, Rounds = 3;
  visit("1007");
  struct Bag {
    Value way;
    double opensAt = 0;
  };
  std::map<std::string, Bag> bags;
  // The seconds count from now, but their field differs: the answer on arrival has them in "time",
  // a later push in "interval".
  const auto announce = [&](const Value& bag, const char* seconds) {
    bags[bag["rid"].text()] = {bag["red_bag_goto"], visitor.loop.now() + bag[seconds].num()};
  };
  // The first bag is asked for, because it may have been announced before the person came.
  announce(visitor.ask("v2/wolf/room/extraInfo")["data"]["red_bag"], "time");
  int opened = 0;
  // Received is emptied after each half second, so each packet is handled once, and at a time at
  // most about half a second after it came.
  for (visitor.received.clear(); visitor.loop.now() < Rounds * 110; visitor.received.clear()) {
    visitor.wait(0.5);
    for (const Value& packet : visitor.received) {
      if (packet["eventid"].whole() != Changed) continue;
      const std::string bag = packet["rid"].text();
      if (packet["status"].whole() == Waits) announce(packet, "interval");
      // Forgetting the bag means that it has to be announced again before its next opening.
      if (packet["status"].whole() == Over) bags.erase(bag);
      if (packet["status"].whole() != Open) continue;
      // A bag that nobody announced gets a new entry here with opensAt 0, which fails this check
      // as soon as more than 2 seconds have passed.
      EXPECT_NEAR(visitor.loop.now(), bags[bag].opensAt, 2) << bag;
      EXPECT_FALSE(bags[bag].way.text().empty()) << "a tap on " << bag << " would do nothing";
      ++opened;
    }
  }
  // Two openings in each round, so 6 in all. This also fails if no bag opens, when the checks in
  // the loop would never run.
  EXPECT_EQ(opened, 2 * Rounds);
}

TEST_F(ScriptedRoom, knowsWhoHoldsItsSeat) {
  for (const char* id : {"1001", "1007", "1008", "1009", "1010"}) {
    visit(id);
    const std::string clan = visitor.ask("v2/wolf/room/extra")["data"]["family"]["id"].text();
    // The clan that the room names is sent back in a second request, and both answers must agree
    // on who comes first.
    const Value card = visitor.ask("v2/wolf/family/occupyRoom", Value::map({{"family_id", clan}}))["data"];
    EXPECT_EQ(card["first_family"]["id"].text(), clan) << id;
  }
  // The visitor is still in 1010, the last room of the list above. The waits add up, so the second
  // clan is looked for 60 seconds after he came, not 40.
  for (const auto& [seconds, clan] : {std::pair{20, "星海狼族"}, {40, "月下狼族"}}) {
    visitor.wait(seconds);
    EXPECT_EQ(visitor.ask("v2/wolf/room/extra")["data"]["family"]["name"].text(), clan) << "for whoever comes now";
  }
}

TEST_F(ScriptedRoom, welcomesASellerOnce) {
  Room& room = visit("1017");
  // Waits until no seller is on the stage, for otherwise the person could not take that seat.
  for (int second = 0; second < 200 && !room.info()["seller_info"].empty(); ++second) visitor.wait(1);
  ASSERT_TRUE(room.sit("10001", {room.seats().gameFlag(), 1}));
  // The result is thrown away on purpose: what was said before the person sat down must not count
  // as his welcome.
  heard();
  visitor.wait(60);
  const std::string welcome = heard();
  EXPECT_THAT(welcome, testing::HasSubstr("上台"));
  // Long enough for a script that repeats itself to come round; the next heard() covers these 300
  // seconds alone.
  visitor.wait(300);
  EXPECT_THAT(heard(), testing::Not(testing::HasSubstr("上台")));
}

// Nobody offers presents for a hand that wasn't given.
TEST_F(ScriptedRoom, isGladOfAHand) {
  constexpr int SweetGifts = 575;
  visit("1009");
  // Lists the receiver of each offer with a space after it. Two offers to the same person would
  // read "52 52 ", so comparing with "52 " also proves that there was just one.
  const auto offers = [this] {
    std::string receivers;
    for (const Value& packet : visitor.received) {
      if (packet["eventid"].whole() == SweetGifts) receivers += packet["remoteid"].text() + " ";
    }
    return receivers;
  };
  // First a long while without any hand given, in which no offer may come.
  visitor.wait(300);
  EXPECT_EQ(offers(), "");
  heard();
  visitor.ask("v2/activity/marry/inviteResponse", Value::map({{"activity_id", "hands"}, {"rekanuid", "52"}}));
  visitor.wait(2);
  EXPECT_EQ(offers(), "52 ");
  EXPECT_THAT(heard(), testing::HasSubstr("说定了"));
}

// No room is entered here, yet the answer must be found in the bonds of room 1001, with the
// person's 10001 under the 52 whom he accepted.
TEST(AHand, isTakenInTheHallToo) {
  Visitor visitor;
  visitor.ask("v2/activity/marry/inviteResponse", Value::map({{"activity_id", "3"}, {"rekanuid", "52"}}));
  EXPECT_FALSE(visitor.service.room("1001")->bonds().lovesOf("52")["10001"].isNone());
}

TEST_F(ScriptedRoom, asksForAGameOnlyUntilOneIsChosen) {
  // One of the three phrases is enough to count as asking. Under Not the same matcher demands that
  // none of them is heard.
  const auto asks =
      testing::AnyOf(testing::HasSubstr("选一个游戏"), testing::HasSubstr("房主定"), testing::HasSubstr("要不来一局"));
  visit("1002");
  // Choosing the model alone is not enough to end the asking: the room must still ask until a
  // gameId is sent.
  visitor.ask("v2/wolf/setting/updateModel", Value::map({{"model", 107}}));
  visitor.wait(4);
  EXPECT_THAT(heard(), asks);
  visitor.ask("v3/wolf/miniGame/startGame", Value::map({{"gameId", "1001"}}));
  visitor.wait(300);
  EXPECT_THAT(heard(), testing::Not(asks));
}

// The person says something each second, and the short answers from "nods" may come only while it
// isn't night.
TEST_F(ScriptedRoom, sleepsWhileTheWolvesTalk) {
  Room& room = visit("1101");
  ASSERT_TRUE(room.sit("10001", {room.seats().gameFlag(), 0}));
  seatedGame(room)->setReady("10001", true);
  const std::string words = toJson(readData(ServiceSettings().data + "/small_talk.json")["nods"]);
  bool isNight = false;
  int answers = 0;
  for (int second = 0; second < 400; ++second) {
    visitor.send("msg", Value::map({{"type", "0"}, {"text", "谁？"}}));
    visitor.wait(1);
    // Takes the packets out and leaves an empty list, so that no answer is counted again in the
    // next second.
    for (const Value& packet : std::exchange(visitor.received, {})) {
      // Only some packets tell of the night, so the last word on it holds until another comes. The
      // packets are read in order, and an answer is judged by what was told before it.
      if (packet.has("inNight")) isNight = packet["inNight"].flag();
      // The quotation marks make the search match a whole entry of the list instead of a part of
      // one.
      if (packet["_"].text() != "msg" || words.find('"' + packet["text"].text() + '"') == words.npos) continue;
      ++answers;
      EXPECT_FALSE(isNight) << "at " << second;
    }
  }
  // If nobody ever answered, the check for the night would never have run.
  EXPECT_GT(answers, 0);
}

// A script that begins anew is no revolving door.
TEST_F(ScriptedRoom, bringsNobodyBackWhoHasJustLeft) {
  enum : int { Left = 511, Greeted = 536 };
  constexpr double Soon = 60;
  for (const char* id : {"1001", "1002", "1009", "1010", "1020"}) {
    visit(id);
    // Holds the latest time at which each person left. Whoever is missing here was not seen
    // leaving and may be greeted at any time.
    std::map<std::string, double> left;
    int came = 0;
    for (int second = 0; second < 900; ++second) {
      visitor.received.clear();
      visitor.wait(1);
      for (const Value& packet : visitor.received) {
        const std::string who = packet["kanuid"].text();
        if (packet["eventid"].whole() == Left) left[who] = visitor.loop.now();
        if (packet["eventid"].whole() != Greeted) continue;
        ++came;
        // Somebody who left at second 100 may be greeted again only after second 160.
        EXPECT_TRUE(!left.contains(who) || visitor.loop.now() - left[who] > Soon) << id << ": " << who;
      }
    }
    // At least three arrivals in 900 seconds, or a room that nobody enters would pass.
    EXPECT_GT(came, 2) << id;
  }
}

TEST_F(ScriptedRoom, showsWhoeverComesLaterWhatIsStillThere) {
  const auto told = [this](std::string_view path) { return visitor.ask(path)["data"]; };
  const auto secondsLeft = [&] { return told("v2/wolf/room/extra")["middleview"]["countdown"].num(); };
  visit("1009");
  visitor.wait(60);
  // With about 72 seconds left at second 60, the parade ends near second 132, so the next look at
  // second 140 must find 0.
  EXPECT_NEAR(secondsLeft(), 72, 2) << "of the parade";
  visitor.wait(80);
  EXPECT_EQ(secondsLeft(), 0);

  // Counts instead of searching, so that an activity listed twice is noticed as well.
  const auto dragons = [&](const Value& info) {
    const auto all = info["activities_web"].items();
    return std::ranges::count_if(all, [](const Value& each) { return each["activity_id"].whole() == 20012; });
  };
  visit("1007");
  visitor.wait(50);
  const Value now = told("v2/wolf/room/extraInfo");
  EXPECT_EQ(now["red_bag"]["status"].whole(), 2) << "it is open";
  // About 12 seconds are left at second 50, so by second 104, after the next wait, the bag must be
  // gone and its activity with it.
  EXPECT_NEAR(now["red_bag"]["time"].num(), 12, 2);
  EXPECT_EQ(dragons(now), 1);
  visitor.wait(54);
  const Value later = told("v2/wolf/room/extraInfo");
  EXPECT_TRUE(later["red_bag"].empty());
  EXPECT_EQ(dragons(later), 0);
}

TEST_F(ScriptedRoom, marksWhomTheWolvesCannotKillInTheFirstNightAlone) {
  const auto stage = [this] { return visitor.ask("v2/wolf/game/stageData")["data"]; };
  const Room& room = visit("1101");
  while (!room.roundRuns() && visitor.loop.now() < 60) visitor.wait(1);
  // By now it has to be night. The ASSERT below ends the test otherwise, since the checks after it
  // would say nothing about the first night.
  visitor.wait(25);
  const Value night = stage();
  ASSERT_EQ(night["inNight"].whole(), 1);
  EXPECT_GT(night["voidFirstDavoRureId"].whole(), 0);
  while (stage()["inNight"].whole() == 1 && visitor.loop.now() < 200) visitor.wait(1);
  // The same field must be back at 0 once the night is over, so it is asked for afresh and not
  // read from the stage kept above.
  EXPECT_EQ(stage()["voidFirstDavoRureId"].whole(), 0);
}

TEST_F(ScriptedRoom, keepsWhatIsPinnedToASeat) {
  Room& room = visit("1020");
  visitor.wait(60);
  // Each gift adds its stick number and its kind, so one comparison checks how many there are,
  // their order and what they are.
  std::string pinned;
  for (const Value& gift : room.info()["host_info"]["stick_gift"].items())
    pinned += gift["stick"].text() + (gift["companyInfo"] ? " company " : " gift ");
  EXPECT_EQ(pinned, "2 company 1 gift ") << "company took the place of a bear";
}

TEST_F(ScriptedRoom, getsOtherPresentsInAnotherRound) {
  // Each room is paired with the seconds that one round of its script takes; a wrong length would
  // cut the rounds at different places and make them differ by themselves.
  for (const auto& [id, round] : {std::pair{"1001", 960}, {"1008", 320}, {"1018", 60}, {"1019", 60}, {"1020", 120}}) {
    std::set<std::string> presents;
    visit(id);
    for (int rounds = 0; rounds < 3; ++rounds) {
      std::string given;
      visitor.received.clear();
      visitor.wait(round);
      for (const Value& packet : visitor.received) given += packet["gift_info"]["productid"].text();
      // The set keeps equal rounds only once: if the third repeats the first, 2 entries are left
      // instead of 3. A room without presents ends with 1.
      presents.insert(given);
    }
    EXPECT_EQ(presents.size(), 3u) << id;
  }
}

TEST_F(ScriptedRoom, isWarmedByWhatItsPeopleGive) {
  const Room& room = visit("1118");
  // This room starts at nothing, so the 520 found later can only have come in during these 20
  // seconds.
  EXPECT_EQ(room.info()["hot_num"].whole(), 0);
  visitor.wait(20);
  EXPECT_EQ(room.info()["hot_num"].whole(), 520);
  const Room& auction = visit("1017");
  // Taken before anybody bids. The loop below goes by the visitor's clock, which already has the
  // 20 seconds from the first room on it.
  const std::int64_t before = auction.info()["hot_num"].whole();
  while (auction.info()["bidder_info"].empty() && visitor.loop.now() < 300) visitor.wait(1);
  EXPECT_GT(auction.info()["hot_num"].whole(), before) << "bids are presents too";
}

TEST_F(ScriptedRoom, isNoHotterForBeingEntered) {
  for (const Value& file : readFolder(ServiceSettings().data + "/rooms")) {
    // Rooms that refuse people or want a password are left out, since a plain visit may not get
    // in.
    if (file["rules"].has("refuses") || file["rules"].has("password")) continue;
    const std::string id = file["info"]["roomid"].text();
    const Room& room = visit(id.c_str());
    const std::int64_t before = room.info()["hot_num"].whole();
    // Short, so that entering is what is measured and not the presents that a script brings later.
    visitor.wait(7);
    EXPECT_EQ(room.info()["hot_num"].whole(), before) << id << ": whoever looks in has brought nothing";
  }
}

TEST_F(ScriptedRoom, celebratesTheFirstPlaceWhenItHasIt) {
  constexpr int Broadcast = 514;
  for (const bool hasHotRival : {false, true}) {
    // A new visitor for each case, so that the first cannot leave behind a room that has already
    // grown hot.
    Visitor guest(true);
    if (hasHotRival) {
      guest.visit("1014");
      // Two minutes in the rival room let it grow hot. Room 1021 then reaches only the second
      // place and must not celebrate a first one.
      guest.wait(120);
    }
    guest.visit("1021");
    guest.wait(110);
    const auto celebrated = std::ranges::count_if(guest.received, [](const Value& push) {
      return push["eventid"].whole() == Broadcast && push["extra"]["rank"].whole() == 1;
    });
    EXPECT_EQ(celebrated, hasHotRival ? 0 : 1);
    EXPECT_EQ(guest.ask("v2/wolf/room/extraInfo")["data"]["rank_data"]["rankNum"].whole(), hasHotRival ? 2 : 1);
  }
}

TEST_F(ScriptedRoom, getsThePresentsThatLeadToTheFrontOfItsQueue) {
  const Room& room = visit("1002");
  const std::int64_t before = room.info()["hot_num"].whole();
  visitor.wait(15);
  // Two people in the queue and two presents with the id 301 have to go together, and the heat
  // must have risen with them.
  EXPECT_EQ(room.queue().list(MicQueue::Priority).size(), 2);
  const auto gives = [](const Value& packet) { return packet["gift_info"]["productid"].text() == "301"; };
  EXPECT_EQ(std::ranges::count_if(visitor.received, gives), 2);
  EXPECT_GT(room.info()["hot_num"].whole(), before);
}

TEST_F(ScriptedRoom, staysEmptyOfThoseWhoWereThrownOut) {
  const auto order = [this](const char* what, const char* whom, int type) {
    visitor.ask("v2/wolf/room/" + std::string(what), Value::map({{"remoteid", whom}, {"type", type}}));
  };
  // A pointer, because the second visit sets it anew; the function below captures it by reference
  // and so looks into the room of that visit.
  Room* room = &visit("1002");
  visitor.wait(20);
  // All three must be there first, or their absence later would prove nothing.
  ASSERT_TRUE(room->find("3") && room->find("6") && room->find("50"));
  order("kick", "6", 0);
  order("block", "50", 1);
  order("block", "3", 1);
  // Looks once a second, in the room and on its seats, and gives the first of these people whom it
  // finds. An empty answer means that none was seen in all 1300 seconds.
  const auto anybody = [&](std::initializer_list<const char*> people) {
    for (int second = 0; second < 1300; ++second) {
      visitor.wait(1);
      for (const char* who : people) {
        if (room->find(who) || room->seats().find(who)) return std::string(who);
      }
    }
    return std::string();
  };
  EXPECT_EQ(anybody({"3", "6", "50"}), "");
  visitor.ask("v2/wolf/room/quit");
  room = &visit("1002");
  EXPECT_EQ(anybody({"3", "50"}), "") << "the blacklist stays";
  // He was only kicked, which holds for one visit, while the two who were blocked stay away in the
  // next one too.
  EXPECT_TRUE(room->find("6")) << "another evening";
  order("block", "50", 2);
  // Type 2 lifts the block. That 50 then comes back shows that it was the block that kept him out.
  EXPECT_EQ(anybody({"50"}), "50");
}

TEST_F(ScriptedRoom, playsOnlyTheGameThatItWasWrittenFor) {
  visit("1002");
  ASSERT_TRUE(visitor.service.room("1002")->sit("10001", {SeatPlace::Host, 1}));
  visitor.wait(12);
  // The room's own script must have greeted the host once, otherwise its silence after the change
  // of game would mean nothing.
  EXPECT_THAT(heard(), testing::HasSubstr("房主好"));
  visitor.ask("v2/wolf/setting/updateModel", Value::map({{"model", 103}}));
  visitor.wait(60);
  const Room& room = *visitor.service.room("1002");
  EXPECT_THAT(heard(), testing::Not(testing::HasSubstr("房主好")));
  EXPECT_EQ(room.info()["game_info"].size(), 10) << "all have come to play";
  // A kept seat belongs to somebody who has gone, so none of the ten may be one.
  for (const Value& player : room.info()["game_info"].items()) EXPECT_NE(player["user_status"].num(), SeatKept);

  visitor.ask("v2/wolf/setting/updateModel", Value::map({{"model", 17}}));
  visitor.wait(60);
  EXPECT_GT(room.info()["bidder_info"].size(), 2) << "another game has people and scripts of its own";
}

TEST_F(ScriptedRoom, hasPeopleForEachGameThatItsOwnerChooses) {
  const Room* room = &visit("1002");
  ASSERT_TRUE(visitor.service.room("1002")->sit("10001", {SeatPlace::Host, 1}));
  for (const int game : {1, 3, 11, 14, 17, 18, 19, 101, 104, 105, 106, 107, 15}) {
    SCOPED_TRACE(game);
    visitor.ask("v2/wolf/setting/updateModel", Value::map({{"model", game}}));
    visitor.wait(30);
    // Asked for again after each change, because the seats of a game are found by this flag.
    const int flag = visitor.service.room("1002")->seats().gameFlag();
    int seated = 0;
    // Adds 1 for each taken seat from 1 to 12. Seat 0 is not counted, so somebody there alone
    // would not be enough.
    for (int seat = 1; seat <= 12; ++seat) seated += bool(visitor.service.room("1002")->seats().at({flag, seat}));
    EXPECT_GE(seated, 1);
    if (game != 104) continue;
    // For one game only: leaves and comes back, to see that the choice outlasts the visit.
    visitor.ask("v2/wolf/room/quit");
    room = &visit("1002");
    EXPECT_EQ(room->info()["model_type"].whole(), game) << "it stays so";
  }
}

// By its owner, or by a manager.
TEST_F(ScriptedRoom, staysAmongItselfOnceItIsLocked) {
  for (const char* id : {"1002", "1020"}) {
    const Room& room = visit(id);
    visitor.wait(20);
    std::set<std::string> known{"10001", "2", "3"};  // those who look after it come all the same
    // Gathered before the password is set: whoever is already inside may stay, go and return.
    for (const Value& user : room.people().items()) known.insert(user["kanuid"].text());
    visitor.ask("v2/wolf/setting/updatePwd", Value::map({{"password", "1234"}}));
    for (int second = 0; second < 1200; ++second) {
      visitor.wait(1);
      for (const Value& user : room.people().items())
        ASSERT_TRUE(known.contains(user["kanuid"].text())) << id << ": " << user["name"].text() << " at " << second;
    }
  }
}

TEST(ALockedRoom, playsWithFriendsAlone) {
  constexpr int BlindDate = 1, Werewolf = 101, WerewolfOf12 = 104, Undercover = 105, Billiards = 106;
  for (const int game : {BlindDate, Werewolf, WerewolfOf12, Undercover, Billiards}) {
    // A new visitor for each game, so that neither the lock nor the players of one game reach the
    // next.
    Visitor visitor(true);
    const Room& room = visitor.visit("1002");
    std::set<std::string> known;
    for (const Value& each : visitor.ask("v2/wolf/friend/list", Value::map({{"count", 100}}))["data"]["list"].items())
      known.insert(each["kanuid"].text());
    visitor.ask("v2/wolf/setting/updatePwd", Value::map({{"password", "1234"}}));
    // Chosen after the password, so the players have to be found for a room that is already
    // locked.
    visitor.ask("v2/wolf/setting/updateModel", Value::map({{"model", game}}));
    bool hasBegun = game == BlindDate;  // which has no rounds
    for (int second = 0; second < 300; ++second) {
      visitor.wait(1);
      // Remembers a round that has ended again by the last second. Without a round, the check of
      // the seats might have had nobody to look at.
      hasBegun |= room.roundRuns();
      for (const std::string& user : visitor.service.room("1002")->seats().users())
        ASSERT_TRUE(known.contains(user)) << game << ": " << user << " at " << second;
    }
    EXPECT_TRUE(hasBegun) << game;
  }
}

// Its owner leads them all, with people who know the game.
TEST_F(ScriptedRoom, goesOnWhenAManagerChangesItsGame) {
  Room& room = visit("1009");
  const std::string owner = room.info()["owner"].text();
  // The person doesn't own this room, so he is put among its managers before he changes the game.
  room.info().part("manager_lists").add("10001");
  int ownersLines = 0;
  for (const int game : {1, 3, 11, 14, 17, 18, 19, 101, 105, 106, 107, 15}) {
    SCOPED_TRACE(game);
    visitor.ask("v2/wolf/setting/updateModel", Value::map({{"model", game}}));
    visitor.wait(8);
    // Leaves out what was said during the change, so that only lines from the next two minutes
    // count.
    visitor.received.clear();
    visitor.send("msg", Value::map({{"type", "0"}, {"text", "有人吗"}}));
    visitor.wait(120);
    int lines = 0;
    for (const Value& packet : visitor.received) {
      if (packet["_"].text() != "msg") continue;
      ++lines;
      ownersLines += sameId(packet["kanuid"], owner);
    }
    EXPECT_GT(lines, 1);
    int seated = 0;
    // The owner is not counted, since he is there in any case and the game needs others.
    for (const std::string& user : room.seats().users()) seated += user != owner;
    constexpr int Auction = 17;  // whose stage has one seat
    // The comparison gives 0 for the auction, where one person is enough, and 1 for the others,
    // which need two.
    EXPECT_GT(seated, int(game != Auction));
  }
  // There are 12 games, so the owner must speak more than once in at least one of them.
  EXPECT_GT(ownersLines, 12);
}

// First to somebody whom the host has called. Later he may play again, or the table would stay empty.
TEST_F(ScriptedRoom, givesTheSeatOfWhoeverIsTakenDownToSomebodyElse) {
  for (const char* id : {"1128", "1129"}) {
    SCOPED_TRACE(id);
    Room& room = visit(id);
    // Takes somebody off his seat, which must succeed with code 0, and leaves 5 seconds for the
    // next one to sit down.
    const auto takeDown = [this](const char* user) {
      EXPECT_EQ(visitor.code("v2/wolf/mic/down", Value::map({{"remoteid", user}, {"flag", 1001}})), 0);
      visitor.wait(5);
    };
    visitor.ask("v2/wolf/setting/updatePwd", Value::map({{"password", "1234"}}));  // so that nobody else comes
    // Called before the seat is free, so that 51 is the one who gets it when 4 is taken down.
    visitor.ask("v2/wolf/family/call", Value::map({{"kanuid", "51"}}));
    visitor.wait(5);
    takeDown("4");
    EXPECT_TRUE(room.seats().find("51"));
    EXPECT_FALSE(room.seats().find("4"));
    // The players are read anew each time, because somebody else may have sat down since the last
    // one had to go.
    for (int others = 0; others < 8; ++others) {  // until no other friend is left
      const Value seated = room.info()["game_info"];
      takeDown(seated[seated.size() - 1]["kanuid"].text().c_str());
    }
    for (const char* user : {"4", "51"}) EXPECT_FALSE(room.seats().find(user)) << user;
    // With no other friend left, 4 has to take a seat again within 600 seconds.
    for (int second = 0; second < 600 && !room.seats().find("4"); ++second) visitor.wait(1);
    EXPECT_TRUE(room.seats().find("4"));
  }
}

TEST_F(ScriptedRoom, opensNoCameraThatItsHostHasClosed) {
  constexpr int Round = 180;
  Room& room = visit("1119");
  visitor.wait(5);
  // The camera must be open to begin with, or finding it locked later would not show that the
  // request did it.
  ASSERT_EQ(room.seats().find("3")["video_status"].whole(), MediaOpen);
  visitor.ask("v2/wolf/video/switch", Value::map({{"remoteid", "3"}, {"status", 0}}));
  // Waits a whole round, so that the script passes the point where it opened the camera and must
  // leave it alone.
  visitor.wait(Round);
  EXPECT_EQ(room.seats().find("3")["video_status"].whole(), MediaLocked);
  // The other camera shows that only the one named in the request was closed.
  EXPECT_EQ(room.seats().find("4")["video_status"].whole(), MediaOpen);
}

// With one's first seat comes a card, over which the words about newcomers would lie.
TEST_F(ScriptedRoom, announcesNobodyToWhoeverSitsDown) {
  constexpr int Greeting = 536;
  for (const bool sitsDown : {false, true}) {
    Room& room = visit("1001");
    // Guest 7 is due in the 5 seconds that follow the clearing of received, so his greeting falls
    // into the span that is counted.
    visitor.wait(17);
    if (sitsDown) {
      ASSERT_TRUE(room.sit("10001", {room.seats().gameFlag(), 0}));
    }
    visitor.received.clear();
    visitor.wait(5);
    EXPECT_TRUE(room.find("7")) << "he comes all the same";
    // Counts the pushes by their event id. One greeting is expected while the person stands and
    // none once he sits.
    EXPECT_EQ(std::ranges::count(visitor.received, Greeting, [](const Value& push) { return push["eventid"].whole(); }),
              !sitsDown);
    visitor.ask("v2/wolf/room/quit");
  }
}

TEST_F(ScriptedRoom, isLedByItsOwnerAsSoonAsHeSitsDown) {
  constexpr int Undercover = 105;
  Room& room = visit("1002");
  visitor.ask("v2/wolf/setting/updateModel", Value::map({{"model", Undercover}}));
  visitor.wait(30);
  // Joins the ids of all who are marked as leading, so a second leader would show up in the
  // comparison.
  const auto leaders = [&room] {
    std::string ids;
    for (const Value& player : room.info()["game_info"].items()) {
      if (player["isTempHost"].num() == 1) ids += player["kanuid"].text() + " ";
    }
    return ids;
  };
  EXPECT_EQ(leaders(), "") << "he is about to sit down";
  ASSERT_TRUE(room.sit("10001", {room.seats().gameFlag(), 0}));
  // The 3 seconds give the script time to notice him; before, nobody led in spite of the 30
  // seconds gone by.
  visitor.wait(3);
  EXPECT_EQ(leaders(), "10001 ");
}

TEST_F(ScriptedRoom, sellsThePersonToo) {
  Room& room = visit("1017");
  for (int second = 0; second < 200 && !room.info()["seller_info"].empty(); ++second) visitor.wait(1);
  ASSERT_TRUE(room.sit("10001", {room.seats().gameFlag(), 1}));
  visitor.wait(30);
  heard();
  // Code 0 means that the auction was accepted. It has to run before the person bids for himself,
  // so that the refusal below is about the bidder and not about a missing auction.
  EXPECT_EQ(visitor.code("v2/wolf/auctions/start", Value::map({{"type", "1"}, {"time", "2"}, {"gift", "303"}})), 0);
  visitor.wait(1);
  const Value ownRocket = Value::map({{"gift_id", "308"}, {"num", 1}, {"remote_id", "10001"}});
  EXPECT_NE(visitor.code("v1/vgift/service/sendGift", ownRocket), 0) << "nobody buys himself";
  visitor.wait(60);
  // Covers only what was said since heard() was last called, after the person had sat down.
  EXPECT_THAT(heard(), testing::HasSubstr("和星星！"));
}

TEST_F(ScriptedRoom, keepsWhomThePersonHasBought) {
  const Room& room = visit("1017");
  // Gives up quietly after 300 seconds, so it is the ASSERT on the buyer further down that fails
  // when a stage never comes.
  const auto waitForStage = [&](int stage) {
    for (int second = 0; second < 300 && room.info()["stage"].whole() != stage; ++second) visitor.wait(1);
  };
  waitForStage(1);
  // Read while the seller is still on the stage, because the check at the end needs his id after
  // the sale.
  const std::string sold = room.info()["seller_info"]["kanuid"].text();
  visitor.ask("v1/vgift/service/sendGift", Value::map({{"gift_id", "308"}, {"num", 3}, {"remote_id", sold}}));
  // The sale has to pass through stage 2 and return to 0 before its buyer is looked up.
  waitForStage(2);
  waitForStage(0);
  ASSERT_EQ(room.info()["sold"]["buyer"].text(), "10001");
  visitor.wait(30);
  // Half a minute after the sale the one who was sold must still be in the room.
  EXPECT_TRUE(room.find(sold));
}

}  // namespace
}  // namespace kx::service
