/*
 * Plays whole blind-date shows from the outside and checks what the people in the room would see.
 * A Visitor enters a room, sends requests as the person 10001, lets the service's clock run with
 * wait and collects the packets pushed to it. Some steps go through requests, others call
 * blind_date or Room directly to reach a situation faster. What is checked is then read back from
 * the seats, the list of huts or the received packets. Tests clear the received packets just
 * before the moment that matters, so that earlier ones don't count.
 */
#include "local_service/games/blind_date/blindDate.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <map>
#include <set>
#include <string>
#include <vector>

#include "local_service/Visitor.h"
#include "local_service/core/readData.h"
#include "local_service/room/Room.h"
#include "local_service/room/loveHut.h"

namespace kx::service {
namespace {

using testing::Contains;
using testing::Pair;

// Gives the id held in the heart_beat of whoever sits at position 1, or an empty string when
// nobody sits there. Tests wait in a loop until it is no longer empty before they match.
std::string chosen(const Room& dates) {
  for (const Value& each : dates.info()["friend_info"].items()) {
    if (each["position"].whole() == 1) return each["heart_beat"]["kanuid"].text();
  }
  return "";
}

TEST(BlindDates, hearFromTheTargetWhomSheLikes) {
  Visitor visitor;
  Room& room = visitor.visit("1012");
  // Guest 4 gets up first so that the person can take seat 1 and becomes the target, whose gifts
  // are decisions.
  ASSERT_TRUE(room.stand("4"));
  ASSERT_TRUE(room.sit("10001", {room.seats().gameFlag(), 1}));
  std::vector<std::string> gifts;
  const Value decides = Value::map({{"app_id", 2008}});
  for (const Value& gift : visitor.ask("v1/vgift/shelf/list", decides)["data"]["gift_list"][0]["list"].items())
    gifts.push_back(gift["id"].text());
  // The two gifts have opposite meanings below, so their number and order on the shelf matter.
  ASSERT_EQ(gifts.size(), 2u);
  // The lamp burns beforehand, so the 3 (PutOut) at the end can only come from the second gift.
  blind_date::light(room, "3", blind_date::On);
  // Clearing before sending leaves in pushes() only what this one gift has caused.
  const auto give = [&](const std::string& gift) {
    visitor.received.clear();
    visitor.ask("v1/vgift/shelf/send", decides.copy().set("gift_id", gift).set("remote_id", "3"));
    return visitor.pushes();
  };
  EXPECT_THAT(give(gifts[0]), Contains(Pair(805, "3")));
  EXPECT_EQ(room.seats().find("3")["love_status"].num(), 1);
  // The second gift takes back the first: love_status falls from 1 to 0 and the lamp goes to
  // PutOut.
  EXPECT_THAT(give(gifts[1]), Contains(Pair(804, "3")));
  EXPECT_EQ(room.seats().find("3")["love_status"].num(), 0);
  EXPECT_EQ(room.seats().find("3")["light_status"].num(), 3);
}

TEST(BlindDates, stayDarkWhileTheHostPausesTheLamps) {
  static constexpr int LampChanged = 801;
  // Counts the lamp changes pushed during eight seconds after the host has set the given status.
  // The clearing comes after the request, so pushes caused by the switch itself are left out.
  const auto lamps = [](int status) {
    Visitor visitor(true);
    visitor.visit("1112");
    visitor.ask("v2/wolf/dating/lightControl", Value::map({{"status", status}}));
    visitor.received.clear();
    visitor.wait(8);
    return std::ranges::count(visitor.received, LampChanged, [](const Value& push) { return push["eventid"].whole(); });
  };
  // This is the control: lamps do change by themselves within eight seconds, so the zero below
  // comes from the pause and not from an idle room.
  EXPECT_GT(lamps(1), 1);
  EXPECT_EQ(lamps(0), 0);
}

TEST(BlindDates, areCongratulatedWheneverTheHostHasMatchedTwo) {
  // The expected lines are read from the same data folder the service uses, so rewording them
  // there doesn't break the test.
  const Value words = readData(ServiceSettings().data + "/small_talk.json")["matched"];
  // Each moment gets a fresh visitor, because the host may match at different points in the course
  // of a show.
  for (const double when : {16., 25., 31., 43.}) {
    Visitor visitor(true);
    Room& room = visitor.visit("1112");
    visitor.wait(when);
    blind_date::match(room, room.info()["friend_info"][1]["kanuid"].text());
    // Only the five seconds after the match count, and one packet whose text is among the words is
    // enough.
    visitor.received.clear();
    visitor.wait(5);
    EXPECT_TRUE(std::ranges::any_of(visitor.received, [&words](const Value& packet) {
      return std::ranges::count(words.items(), packet["text"]) > 0;
    })) << when;
  }
}

TEST(BlindDates, waitForThePersonToChoose) {
  constexpr int Matched = 807;
  Visitor visitor(true);
  Room& room = visitor.visit("1012");
  ASSERT_TRUE(room.stand("4"));
  ASSERT_TRUE(room.sit("10001", {room.seats().gameFlag(), 1}));
  // The person says nothing for 75 seconds. The show must neither take the seat away nor announce
  // a new round meanwhile.
  visitor.wait(75);
  EXPECT_TRUE(room.seats().placeOf("10001"));
  for (const Value& packet : visitor.received)
    EXPECT_EQ(packet["text"].text().find("新的一场"), std::string::npos) << "this one isn't over";
  // The confirm request is accepted only from whoever sits at position 1, here the person, and
  // makes guest 3 the choice.
  visitor.ask("v2/wolf/dating/confirm", Value::map({{"kanuid", "3"}}));
  visitor.received.clear();
  visitor.wait(15);
  EXPECT_THAT(visitor.pushes(), Contains(Pair(Matched, "3")));
  // The match takes the person off the stage, and within the same 15 seconds somebody else must
  // have sat down on seat 1.
  EXPECT_TRUE(room.seats().at({room.seats().gameFlag(), 1})) << "then the next one comes";
}

// Also in the round in which the others find nobody.
TEST(BlindDates, revealWhomThePersonChoosesLate) {
  constexpr int Matched = 807;
  Visitor visitor(true);
  Room& room = visitor.visit("1012");
  const SeatPlace center{room.seats().gameFlag(), 1};
  // Tells whether one of the packets received since the last clearing contains the given words.
  const auto hears = [&visitor](std::string_view text) {
    return std::ranges::any_of(visitor.received, [text](const Value& packet) {
      return packet["text"].text().find(text) != std::string::npos;
    });
  };
  while (!hears("这一场看") && visitor.loop.now() < 600) visitor.wait(1);
  // By now the line of that round has been heard, or 600 seconds have passed. The centre may be
  // free at this point, and then nobody has to get up before the person sits down.
  const std::string before = room.seats().at(center)["kanuid"].text();
  ASSERT_TRUE(before.empty() || room.stand(before));
  ASSERT_TRUE(room.sit("10001", center));
  visitor.wait(30);
  // The choice comes only after 30 seconds of silence, and the show must still act on it within
  // the next 25.
  blind_date::choose(room, room.info()["friend_info"][1]["kanuid"].text());
  visitor.received.clear();
  visitor.wait(25);
  // Which guest is matched doesn't matter here, only that a match is pushed and that nobody says
  // the round ended without one.
  EXPECT_THAT(visitor.pushes(), Contains(Pair(Matched, testing::_)));
  EXPECT_FALSE(hears("没有牵手"));
}

// As phones do by themselves. Else the next one would choose somebody whose lamp is dark.
TEST(BlindDates, beginWithDarkLampsForTheNextTarget) {
  Visitor visitor;
  Room& room = visitor.visit("1012");
  // Two guests get different traces of the round: 3 has a burning lamp, is loved and is courted,
  // while 6 has a lamp that was put out. Both kinds must be gone later.
  blind_date::light(room, "3", blind_date::On);
  blind_date::light(room, "6", blind_date::PutOut);
  blind_date::love(room, "3", true);
  blind_date::court(room, "3", true);
  // Only the target's leaving may reset the lamps, so another guest gets up first as a
  // counter-check.
  ASSERT_TRUE(room.stand("7"));
  EXPECT_EQ(room.seats().find("3")["light_status"].num(), blind_date::On) << "another guest has got up";
  ASSERT_TRUE(room.stand("4"));
  // A lamp that was put out goes back to 0 as well, otherwise guest 6 would start the next round
  // excluded.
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
    // If the person gets the host's seat, the test has to announce and match in his place.
    // Otherwise the show is left to run by itself.
    const bool leads = room.sit("10001", {SeatPlace::Host, 1});
    std::set<std::string> couples;
    for (int second = 0; second < 600; ++second) {
      visitor.wait(1);
      // In each 40 seconds the host announces at 20 and matches at 25, so at seconds 20 and 25,
      // then 60 and 65, and so on.
      if (leads && second % 40 == 20) blind_date::announce(room);
      if (leads && second % 40 == 25) visitor.ask("v2/wolf/dating/match", Value::map({{"guestid", chosen(room)}}));
      // The list is read each second, so even a short overlap between stage and hut is noticed.
      for (const Value& hut : visitor.ask("v2/wolf/dating/closeList")["data"]["lists"].items()) {
        for (const char* who : {"dating_guest", "dating_object"}) {
          const std::string person = hut[who]["kanuid"].text();
          EXPECT_FALSE(room.seats().find(person)) << second << ": " << hut[who]["name"].text();
        }
        // A set counts a couple once however many seconds its hut stays listed.
        couples.insert(hut["dating_guest"]["name"].text() + hut["dating_object"]["name"].text());
      }
    }
    // Without enough couples the checks above would have had little to look at and would pass for
    // nothing.
    EXPECT_GE(couples.size(), 4u);
  }
}

// Also who looks into the hut finds them there, and not on the stage when he comes back.
TEST(BlindDates, goOnWhereOneFindsThem) {
  Visitor visitor(true);
  visitor.visit("1012");
  visitor.wait(55);
  // Joins the names in the hut's player_info in their order, so a changed, added or missing person
  // changes the string.
  const auto couple = [&visitor] {
    std::string names;
    for (const Value& each : visitor.service.room("1034")->info()["player_info"].items()) names += each["name"].text();
    return names;
  };
  const std::string names = couple();
  EXPECT_EQ(names, "阿远小满");
  // Requests go to the room named here, so from now on they concern the hut, while parent_roomid
  // names the show it belongs to.
  visitor.room = "1034";
  visitor.ask("v2/wolf/cabin/join", Value::map({{"parent_roomid", "1012"}}));
  visitor.wait(10);
  // The visitor's own arrival must not change who the couple is, nor must his return to the show
  // below.
  EXPECT_EQ(couple(), names);
  const Room& show = visitor.visit("1012");
  EXPECT_EQ(couple(), names);
  for (const Value& each : visitor.service.room("1034")->info()["player_info"].items())
    EXPECT_FALSE(show.find(each["kanuid"].text())) << each["name"].text();
  // Another 80 seconds give the show time for further rounds, in which neither of the two may be
  // seated again.
  visitor.wait(80);
  EXPECT_FALSE(show.find("3") || show.find("4")) << "they have left the evening together";
}

// Whoever else looks into a hut is in no other place, and neither of the two.
TEST(BlindDates, stayTogetherInTheirHut) {
  Visitor visitor(true);
  Room& show = visitor.visit("1112");
  ASSERT_TRUE(show.sit("10001", {SeatPlace::Host, 1}));
  // After 20 seconds the target must have chosen, since chosen(show) supplies the guest for the
  // match.
  visitor.wait(20);
  blind_date::announce(show);
  ASSERT_EQ(visitor.code("v2/wolf/dating/match", Value::map({{"guestid", chosen(show)}})), 0);
  const Value hut = visitor.ask("v2/wolf/dating/closeList")["data"]["lists"][0];
  visitor.room = hut["roomid"].text();
  const Value joined = visitor.ask("v2/wolf/cabin/join", Value::map({{"parent_roomid", "1112"}}))["data"];
  // Joining only hands out a session id. The visitor logs in with it before the long wait begins.
  visitor.send("auth", Value::map({{"sid", joined["im"]["sid"]}}));
  const Room& there = *visitor.service.room(visitor.room);
  // The couple has five seconds to arrive. From second 5 to 199 both must be in the hut without a
  // gap.
  for (int second = 0; second < 200; ++second) {
    visitor.wait(1);
    for (const char* who : {"dating_guest", "dating_object"})
      ASSERT_TRUE(second < 5 || there.find(hut[who]["kanuid"].text())) << hut[who]["name"].text() << " at " << second;
    // This covers everybody in the hut, so the visitor too must have left the show.
    for (const Value& user : there.people().items())
      EXPECT_FALSE(visitor.service.room("1112")->find(user["kanuid"].text())) << user["name"].text();
  }
}

TEST(BlindDates, keepTheirSweetWordsForEachOther) {
  constexpr std::string_view Sweet = "能在这儿遇到你，真好";
  // The same hut is filled twice, once with two others and once with the person as one of the two.
  // Only in the second case may the answer end with the sweet words.
  for (const bool isPartner : {false, true}) {
    Visitor visitor(true);
    const Room& show = visitor.visit("1012");
    const Value people = show.people().copy(), target = isPartner ? show.find("10001") : people[2];
    visitor.room = "1034";
    // The couple is moved in directly, without a match, so the test can decide who the partner is.
    love_hut::moveIn(*visitor.service.room("1034"), people[1], target);
    visitor.enter("v2/wolf/cabin/join");
    visitor.wait(10);
    EXPECT_EQ(visitor.answerTo("hello").ends_with(Sweet), isPartner);
  }
}

TEST(BlindDates, matchNobodyTwice) {
  // Each draw gives the service another course of chance, so the rule is not tested on one lucky
  // order only.
  for (int draw = 0; draw < 3; ++draw) {
    Visitor visitor(true, draw);
    visitor.visit("1012");
    // Maps each name to the first partner seen with it, in both directions.
    std::map<std::string, std::string> partners;
    for (int second = 0; second < 1800; second += 5) {
      visitor.wait(5);
      for (const Value& hut : visitor.ask("v2/wolf/dating/closeList")["data"]["lists"].items()) {
        const std::string guest = hut["dating_guest"]["name"].text(), target = hut["dating_object"]["name"].text();
        // emplace leaves an existing entry alone and returns it, so second is the first partner
        // ever seen. If A was listed with B and later with C, it still yields B, which differs
        // from C and fails.
        EXPECT_EQ(partners.emplace(guest, target).first->second, target) << guest << " at " << second;
        // The reverse entry catches somebody who was a guest in one couple and the target in
        // another.
        EXPECT_EQ(partners.emplace(target, guest).first->second, guest) << target << " at " << second;
      }
    }
    // Each couple adds two names, so 24 names mean at least twelve couples within the half hour.
    EXPECT_GE(partners.size(), 24u);
  }
}

// Her own hut takes nobody's place, and the one whom she meets there is with her for as long as she stays.
TEST(BlindDates, leaveTheHutsOfOthersAlone) {
  Visitor visitor(true);
  Room& show = visitor.visit("1012");
  // The person sits as a guest on seat 7 and is matched by the show itself, not by the test.
  ASSERT_TRUE(show.sit("10001", {show.seats().gameFlag(), 7}));
  const auto couples = [&visitor] {
    std::set<std::string> names;
    for (const Value& hut : visitor.ask("v2/wolf/dating/closeList")["data"]["lists"].items())
      names.insert(hut["dating_guest"]["name"].text() + hut["dating_object"]["name"].text());
    return names;
  };
  visitor.wait(55);
  // The person's lamp must burn, since a guest with a dark lamp is not matched.
  visitor.ask("v2/wolf/dating/lightToggle", Value::map({{"action", 1}}));
  // The three couples already in huts are remembered, to see later that the person's match
  // displaces none of them.
  std::set<std::string> before = couples();
  EXPECT_EQ(before.size(), 3u);
  while (show.seats().find("10001") && visitor.loop.now() < 140) visitor.wait(1);
  for (const std::string& couple : before) EXPECT_TRUE(couples().contains(couple)) << couple;
  // By now the person has left the seats or the clock has reached 140. The list must have grown by
  // exactly one, from three to four.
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
  // After 200 seconds there are still two in the hut: the person and the one met there.
  EXPECT_EQ(hut.people().size(), 2);
}

TEST(BlindDates, areInTheirHutWhenSomebodyLooksInLater) {
  Visitor visitor(true);
  visitor.visit("1012");
  // Finds the listed hut with the smallest duration, that is the one opened last. It is read anew
  // at each call because the list changes while time passes.
  const auto youngest = [&visitor] {
    Value newest;
    for (const Value& hut : visitor.ask("v2/wolf/dating/closeList")["data"]["lists"].items())
      if (!newest || hut["duration_second"].num() < newest["duration_second"].num()) newest = hut;
    return newest;
  };
  while (youngest()["duration_second"].num() > 1 && visitor.loop.now() < 300) visitor.wait(1);
  // The wait begins when a hut is about a second old. After another minute its couple has long
  // settled in before the visitor comes.
  visitor.wait(60);
  visitor.room = youngest()["roomid"].text();
  visitor.enter("v2/wolf/cabin/join");
  const auto people = [&visitor] { return visitor.service.room(visitor.room)->people().size(); };
  // The two of the couple and the visitor himself.
  EXPECT_EQ(people(), 3);
  visitor.wait(30);
  // These fragments belong to what people say on arriving. Hearing one now would mean that the
  // couple's arrival was played again for the visitor.
  for (const Value& packet : visitor.received)
    EXPECT_THAT(packet["text"].text(), testing::Not(testing::ContainsRegex("终于能|这里好安静|刚才灯|台上")))
        << "they came long ago";
  for (int second = 0; people() > 1 && second < 1300; ++second) visitor.wait(1);
  // The loop above lets the couple leave, for at most 1300 seconds. Entering once more must not
  // bring them back, so the visitor stays the only one.
  visitor.enter("v2/wolf/cabin/join");
  EXPECT_EQ(people(), 1) << "they have said good night";
}

// Who looks in again finds nobody in a hut whose couple has said good night.
TEST(BlindDates, stayGoneWhenTheyHaveLeft) {
  Visitor visitor(true);
  visitor.visit("1012");
  // Looks for hut 1013 in the list of show 1012, which is named in the request.
  const auto isListed = [&visitor] {
    const Value huts = visitor.ask("v2/wolf/dating/closeList", Value::map({{"roomid", "1012"}}))["data"]["lists"];
    return std::ranges::any_of(huts.items(), [](const Value& hut) { return hut["roomid"].text() == "1013"; });
  };
  // This hut is listed at once, before any time has passed, so its couple doesn't stem from a
  // match in this test.
  EXPECT_TRUE(isListed());
  visitor.room = "1013";
  const Value joined = visitor.ask("v2/wolf/cabin/join", Value::map({{"parent_roomid", "1012"}}))["data"];
  visitor.send("auth", Value::map({{"sid", joined["im"]["sid"]}}));
  // The visitor stays in the hut for 1210 seconds, until the couple has gone, and only then
  // returns to the show.
  visitor.wait(1210);
  visitor.visit("1012");
  EXPECT_FALSE(isListed());
}

TEST(BlindDates, matchNobodyWhoseLampIsOut) {
  // Both runs are the same but for the lamp, so a difference in the result can only come from it.
  for (const bool lights : {false, true}) {
    Visitor visitor(true);
    Room& room = visitor.visit("1012");
    ASSERT_TRUE(room.sit("10001", {room.seats().gameFlag(), 7}));
    visitor.wait(55);
    if (lights) visitor.ask("v2/wolf/dating/lightToggle", Value::map({{"action", 1}}));
    visitor.received.clear();
    visitor.wait(95);
    constexpr int GoToHut = 812;
    // The bool serves as the expected count: no push to go to a hut with a dark lamp, exactly one
    // with a burning lamp.
    EXPECT_EQ(std::ranges::count(visitor.received, GoToHut, [](const Value& push) { return push["eventid"].whole(); }),
              lights);
    // Who is matched leaves the seats, so the person still sits there only in the run with the
    // dark lamp.
    EXPECT_EQ(bool(room.seats().find("10001")), !lights);
  }
}

// Also beside a room that has become such a show. Its list has all of them, and nobody else's.
TEST(BlindDates, findAHutBesideEachShow) {
  Visitor visitor(true);
  Room& room = visitor.visit("1002");
  ASSERT_TRUE(room.sit("10001", {SeatPlace::Host, 1}));
  // The room turns into a blind-date show only here, so its huts have to be found while it is
  // open.
  visitor.ask("v2/wolf/setting/updateModel", Value::map({{"model", 1}}));
  const auto couples = [&visitor] {
    std::set<std::string> names;
    for (const Value& hut : visitor.ask("v2/wolf/dating/closeList")["data"]["lists"].items())
      names.insert(hut["dating_guest"]["name"].text() + hut["dating_object"]["name"].text());
    return names;
  };
  // Huts of other shows must not appear in the list of a room that has matched nobody yet.
  EXPECT_TRUE(couples().empty());
  for (std::size_t pairs = 1; pairs <= 3; ++pairs) {
    // The target gets up to 90 seconds to choose, as the match needs her choice.
    for (int second = 0; second < 90 && chosen(room).empty(); ++second) visitor.wait(1);
    ASSERT_EQ(visitor.code("v2/wolf/dating/match", Value::map({{"guestid", chosen(room)}})), 0);
    EXPECT_EQ(couples().size(), pairs);
    // The total shown in the room must keep step with the list, after the first, second and third
    // match.
    EXPECT_EQ(room.info()["cabin_top1"]["total"].whole(), std::int64_t(pairs));
  }
}

// There only friends of the host come. Some day all of them have been matched. Nobody leaves the hut in which he is,
// nor the one where somebody waits for him.
TEST(BlindDates, goOnBehindALock) {
  Visitor visitor(true);
  Room& room = visitor.visit("1112");
  visitor.ask("v2/wolf/setting/updatePwd", Value::map({{"password", "1234"}}));
  // Waits up to 300 seconds for the target's choice, matches that guest and returns his id, so the
  // caller can look for his hut.
  const auto matchNext = [&] {
    for (int second = 0; second < 300 && chosen(room).empty(); ++second) visitor.wait(1);
    const std::string guest = chosen(room);
    blind_date::match(room, guest);
    return guest;
  };
  // Gives the id of the hut in which the user is the guest of the couple, or an empty string when
  // there is none. Somebody who was the target isn't found this way.
  const auto hutOf = [&visitor](std::string_view user) {
    for (const Value& hut : visitor.ask("v2/wolf/dating/closeList")["data"]["lists"].items())
      if (sameId(hut["dating_guest"]["kanuid"], user)) return hut["roomid"].text();
    return std::string();
  };
  ASSERT_TRUE(room.stand("3") && room.sit("10001", {room.seats().gameFlag(), 2}));
  // The person gets a hut but doesn't go in. His partner waits there through the twelve matches
  // below.
  blind_date::match(room, "10001");
  std::string last;
  for (int pair = 1; pair <= 12; ++pair) {
    last = matchNext();
    // Each new couple must still find a hut, however many were matched before.
    ASSERT_NE(hutOf(last), "") << pair;
    EXPECT_NE(hutOf("10001"), "");
  }
  visitor.room = hutOf(last);
  visitor.enter("v2/wolf/cabin/join");
  // One more match is made while the visitor is inside the last hut, which must not be emptied for
  // it.
  matchNext();
  EXPECT_TRUE(visitor.service.room(visitor.room)->find(last));
}

// The host has been asked whether they may.
TEST(BlindDates, closeTheirHutsWhenTheRoomPlaysSomethingElse) {
  Visitor visitor;
  Room& room = visitor.visit("1112");
  const auto play = [&visitor](int game) { visitor.ask("v2/wolf/setting/updateModel", Value::map({{"model", game}})); };
  // Checks on the way that the room's total agrees with the list, then returns the number of
  // listed huts.
  const auto huts = [&] {
    const int listed = visitor.ask("v2/wolf/dating/closeList")["data"]["lists"].size();
    EXPECT_EQ(room.info()["cabin_top1"]["total"].whole(), listed);
    return listed;
  };
  blind_date::match(room, "3");
  EXPECT_EQ(huts(), 2) << "somebody lived beside it before";
  // Changing to another game and back must close both huts, also the one that was there before the
  // match.
  play(15);
  play(1);
  EXPECT_EQ(huts(), 0);
  // Seats 1 and 2 are filled again to show that a new hut can be opened after the old ones were
  // closed.
  ASSERT_TRUE(room.sit("4", {room.seats().gameFlag(), 1}) && room.sit("6", {room.seats().gameFlag(), 2}));
  blind_date::match(room, "6");
  EXPECT_EQ(huts(), 1);
}

// He opens his microphone himself. The others have no phone for that.
TEST(BlindDates, takeThePersonAlongAsSilentAsHeWas) {
  for (const bool isSilent : {false, true}) {
    Visitor visitor;
    Room& room = visitor.visit("1012");
    ASSERT_TRUE(room.stand("3") && room.sit("10001", {room.seats().gameFlag(), 2}));
    // Both microphones are locked alike, so the different results in the hut come from who they
    // belong to.
    if (isSilent) room.switchMicrophones({"10001", "4"}, MediaLocked);
    blind_date::match(room, "10001");
    Seats& hut = visitor.service.room("1034")->seats();
    // The person's locked microphone arrives closed, not locked, so he can open it. His partner's
    // arrives open in both runs.
    EXPECT_EQ(hut.find("10001")["mic_status"].whole(), isSilent ? MediaClosed : MediaOpen);
    EXPECT_EQ(hut.find("4")["mic_status"].whole(), MediaOpen);
  }
}

// As the host's list of people and the queue ask for it. Nobody becomes the target because her seat is free.
TEST(BlindDates, seatSomebodyForWhatTheHostHasAskedHim) {
  constexpr int Flag = 6, Center = 1, NoRole = 0, Target = 1, Guest = 2, IsTaken = 411;
  Visitor visitor;
  Room& room = visitor.visit("1112");
  // The person hosts and 54 gets up, which leaves room on the stage for the invitations below.
  ASSERT_TRUE(room.sit("10001", {SeatPlace::Host, 1}) && room.stand("54"));
  const auto invite = [&](const char* user, int role) {
    return visitor.code("v2/wolf/mic/sendInvite",
                        Value::map({{"remoteid", user}, {"flag", Flag}, {"flag_role", role}}));
  };
  // The user first applies for the role, then the host accepts him from the queue. The invitation
  // itself carries no role, so it has to come from the application.
  const auto accept = [&](const char* user, int role) {
    room.apply(user, role);
    return visitor.code("v2/wolf/mic/invite",
                        Value::map({{"remoteid", user}, {"flag", Flag}, {"inviteFrom", "queue"}}));
  };
  // Gives 0 for somebody without a seat, which is what the check after the refusal relies on.
  const auto seatOf = [&room](const char* user) { return room.seats().find(user)["position"].whole(); };
  EXPECT_EQ(invite("4", Guest), 0);
  EXPECT_GT(seatOf("4"), Center);
  EXPECT_EQ(invite("4", Target), 0);
  EXPECT_GT(seatOf("4"), Center) << "he stays where he is";
  // Without a role he must also land on a guest's seat, although the centre is free.
  for (const int role : {Guest, NoRole}) {
    EXPECT_EQ(accept("5", role), 0);
    EXPECT_GT(seatOf("5"), Center) << role;
    // He gets up only after the first round. After the second he stays and fills the last guest's
    // seat, which the refusal below needs.
    if (role == Guest) room.stand("5");
  }
  EXPECT_EQ(accept("50", Guest), IsTaken) << "all guests are there";
  EXPECT_EQ(seatOf("50"), 0);
  // The refused application is withdrawn before he applies again as the target.
  room.cancel("50");
  EXPECT_EQ(accept("50", Target), 0);
  EXPECT_EQ(seatOf("50"), Center);
}

TEST(BlindDates, goAwayTogether) {
  constexpr int Flag = 6, Center = 1;
  Visitor visitor(true);
  Room& room = visitor.visit("1112");
  // Both ids are read before the match, because afterwards the seats no longer hold these two.
  const std::string one = room.seats().at({Flag, Center})["kanuid"].text(),
                    other = room.seats().at({Flag, 2})["kanuid"].text();
  ASSERT_FALSE(one.empty() || other.empty());
  blind_date::match(room, other);
  // No time passes in between, so the match itself must take both out of the room.
  EXPECT_FALSE(room.find(one) || room.find(other));
}

}  // namespace
}  // namespace kx::service
