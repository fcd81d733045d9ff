/*
 * Checks that a mask hides a name wherever one may read it: in chat lines, seats, the queue, huts,
 * cards, the clan's list and boards. Masks are put on by Room::wearMask, or by the request that
 * the person's own phone sends with "isMask". After that each place is read anew. Several tests
 * take the mask off again, since the true name has to come back as well.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <string>

#include "local_service/Visitor.h"
#include "local_service/room/Room.h"
#include "local_service/room/gifts.h"
#include "local_service/room/loveHut.h"

// Who wears a mask is nobody, wherever one reads of him.
namespace kx::service {
namespace {

// The masked round comes first, so the second one proves that the name returns. Each round expects
// exactly two packets with the spoken line last, and the seat must show the same name as the line.
TEST(GameService, letsNobodySeeBehindAMask) {
  Visitor visitor;
  visitor.enter();
  Room& room = *visitor.service.room("1001");
  const Value person = room.find("3");
  for (const bool masked : {true, false}) {
    visitor.received.clear();
    room.wearMask("3", masked);
    room.say(person, Value::map({{"text", "猜猜我是谁"}}));
    visitor.wait(0.1);
    ASSERT_EQ(visitor.received.size(), 2u);
    const Value line = visitor.received.back();
    EXPECT_EQ(line["name"].text(), masked ? "神秘人" : person["name"].text());
    EXPECT_EQ(line["maskState"].whole(), masked);
    EXPECT_EQ(room.seats().find("3")["name"], line["name"]);
  }
}

// No push would bring it back to phones that have come meanwhile.
TEST(GameService, leavesASeatItsSexBehindAMask) {
  Visitor visitor;
  Room& room = visitor.visit("1001");
  // Held in a variable, because the iterator that find_if returns is compared with the end of this
  // same range below.
  const auto people = room.people().items();
  const auto found = std::ranges::find_if(people, [&room](const Value& each) {
    // She needs a seat, or there would be none to read the sex from.
    return each["sex"].text() == "F" && room.seats().placeOf(each["kanuid"].text());
  });
  ASSERT_NE(found, people.end());
  const std::string id = (*found)["kanuid"].text();
  const SeatPlace place = *room.seats().placeOf(id);
  room.wearMask(id, true);
  EXPECT_EQ(room.seats().find(id)["sex"].text(), "F");
  // Sitting down again fills the seat anew while the mask is on. The sex has to survive that way,
  // too, not only the change of a seat already taken.
  room.stand(id);
  ASSERT_TRUE(room.sit(id, place));
  EXPECT_EQ(room.seats().find(id)["sex"].text(), "F");
}

TEST(GameService, hidesWhoWaitsForASeatBehindHisMask) {
  Visitor visitor;
  visitor.enter();
  Room& room = *visitor.service.room("1001");
  const Value people = room.people().copy();
  // Everybody applies, so that the queue surely has a first one to mask.
  for (const Value& person : people.items()) room.apply(person["kanuid"].text(), 0, MicQueue::Common);
  const Value first = room.queue().first();
  ASSERT_TRUE(first);
  // Strings of their own, which keep the true name whatever the mask does to the entry in the
  // queue.
  const std::string id = first["kanuid"].text(), name = first["name"].text();
  room.wearMask(id, true);
  EXPECT_EQ(room.queue().find(id)["name"].text(), "神秘人");
  room.wearMask(id, false);
  EXPECT_EQ(room.queue().find(id)["name"].text(), name);
}

TEST(GameService, showsAFaceAgainThatWasMaskedInAHut) {
  Visitor visitor;
  visitor.room = "1013";
  Room& hut = *visitor.service.room("1013");
  const Value shows = visitor.service.room("1012")->people().copy();
  love_hut::moveIn(hut, shows[1], shows[2]);
  // moveIn() only seats the pair. They have to enter as well, for hut.find() looks among the
  // people and not on the seats.
  for (const int seat : {1, 2}) hut.enter(hut.seats().at({hut.seats().gameFlag(), seat}));
  const std::string id = shows[1]["kanuid"].text(), name = shows[1]["name"].text();
  hut.wearMask(id, true);
  EXPECT_EQ(hut.find(id)["name"].text(), "神秘人");
  hut.wearMask(id, false);
  // Both places in one comparison: the name has to be back among the people and on the seat.
  EXPECT_EQ(hut.find(id)["name"].text() + hut.seats().find(id)["name"].text(), name + name);
}

// Goes both ways in each round: the room masks "3", and the person masks himself by request.
// card() asks the service every time, so it reads the state of that moment.
TEST(GameService, showsAMaskOnACard) {
  Visitor visitor;
  visitor.enter();
  Room& room = *visitor.service.room("1001");
  const auto card = [&visitor](std::string_view id) {
    return visitor.ask("v2/wolf/user/profile", Value::map({{"remoteid", id}, {"type", 1}}))["data"];
  };
  const std::string name = room.find("3")["name"].text();
  for (const bool masked : {true, false}) {
    room.wearMask("3", masked);
    EXPECT_EQ(card("3")["user_info"]["name"].text(), masked ? "神秘人" : name);
    EXPECT_EQ(card("3")["user_info"]["maskState"].whole(), masked);

    visitor.ask("v2/wolf/user/update", Value::map({{"isMask", int(masked)}}));
    EXPECT_EQ(room.find("10001")["maskState"].whole(), masked) << "at once";
    EXPECT_EQ(card("10001")["user_info"]["maskState"].whole(), masked);
    // The card leads to the setting exactly while the mask is on.
    EXPECT_EQ(card("10001")["setting_goto"].text().empty(), !masked) << "where he takes it off";
    const Value own = visitor.ask("v2/wolf/family/occupyList")["data"]["list"][2];
    // The id stays readable behind the mask; only the name gives way.
    EXPECT_EQ(own["kanuid"].text() + own["name"].text(), masked ? "10001神秘人" : "10001星星") << "among his clan";
    EXPECT_EQ(own["maskState"].whole(), masked);
  }
  visitor.ask("v2/wolf/user/update", Value::map({{"isMask", 1}}));
  visitor.ask("v2/wolf/room/quit");
  // Without a room, the card can't get the mask from the people of one.
  visitor.room.clear();
  EXPECT_EQ(card("10001")["user_info"]["maskState"].whole(), 1) << "in the hall, too";
}

// Runs once without and once with a mask of his own. After 110 seconds he is masked in both cases;
// by 120 the lent mask has gone, and only his own may remain. Both waits depend on the timing of
// the game in room 1020.
TEST(GameService, takesOffOnlyTheMasksThatAGameHasLent) {
  for (const bool hasOwn : {false, true}) {
    Visitor visitor(true);
    visitor.ask("v2/wolf/user/update", Value::map({{"isMask", int(hasOwn)}}));
    const Room& room = visitor.visit("1020");
    const auto isMasked = [&room] { return room.find("10001")["maskState"].whole() == 1; };
    visitor.wait(110);
    EXPECT_TRUE(isMasked());
    visitor.wait(10);
    EXPECT_EQ(isMasked(), hasOwn);
  }
}

TEST(GameService, masksWhoeverWantsIt) {
  Visitor visitor;
  // The flag is sent as text here, while the other tests send a number: both have to work.
  visitor.ask("v2/wolf/user/update", Value::map({{"isMask", "1"}}));
  const Value own = visitor.enter()["user_info"];
  EXPECT_EQ(own["maskState"].num(), 1);
  visitor.service.room("1001")->sit("10001", {14, 0});
  visitor.wait(0.1);
  // Compared with "maskName" from his own entry, so he and the others must read the same name.
  EXPECT_EQ(visitor.received.front()["name"], own["maskName"]) << "and so do the others read it";
  visitor.received.clear();
  visitor.ask("v3/wolf/nobility/worldBarrageSend", Value::map({{"text", "hello"}}));
  ASSERT_EQ(visitor.received.size(), 1u);
  EXPECT_EQ(visitor.received[0]["name"], own["maskName"]) << "and so does the whole world";
}

// Whose gifts everybody has seen.
TEST(GameService, namesAGuardByHisMask) {
  // The test puts no mask on "62" itself: he has to come with one. His five gifts make him the
  // first guard of "3".
  Visitor visitor;
  give(visitor.visit("1014"), "62", {"3"}, "308", "run", 5);
  const auto board = [&visitor](int type) {
    const Value fields = Value::map({{"scene", 1}, {"type", type}, {"flag", 1}});
    return visitor.ask("v2/wolf/rank/personV2", fields)["data"]["lists"];
  };
  EXPECT_EQ(board(4)[0]["name"].text() + board(4)[0]["guards"][0]["name"].text(), "阿远神秘人");
  // On the board of those who give he is left out altogether, not just renamed.
  for (const Value& giver : board(3).items()) EXPECT_NE(giver["kanuid"].text(), "62");
}

}  // namespace
}  // namespace kx::service
