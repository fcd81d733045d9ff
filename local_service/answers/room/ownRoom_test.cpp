/*
 * Plays a visitor through requests against room 1002 and some others, and checks what the answers,
 * the pushes and the room then say. The fixture enters 1002 before each of its tests; the OwnRadio
 * and OwnGames tests make visitors of their own. Time is moved by hand, through the visitor's loop
 * or wait, so timers run in the order that a test expects. Many checks join several fields into
 * one string, where an empty field leaves just its separator.
 */
#include <gtest/gtest.h>

#include "local_service/Visitor.h"
#include "local_service/answers/hall/looks.h"
#include "local_service/room/Room.h"

namespace kx::service {
namespace {

// What somebody finds and does in the room that is his.
class OwnRoom : public testing::Test {
 protected:
  OwnRoom() {
    visitor.room = "1002";
    visitor.enter();
  }
  Value ask(std::string_view what, const Value& fields = Value::map()) {
    return visitor.ask("v2/wolf/" + std::string(what), fields);
  }
  // Gives the errcode: 0 when the card works, otherwise the number of the refusal.
  std::int64_t use(std::string_view card) {
    return ask("card/use", Value::map({{"card_id", card}}))["errcode"].whole();
  }
  Value card(int at) { return ask("card/list")["data"]["list"][at]; }
  bool brings() { return ask("room/extra")["data"]["flow_card"]["state"].whole() == 1; }
  Room& room() { return *visitor.service.room("1002"); }

  Visitor visitor;
};

TEST_F(OwnRoom, getsVisitorsByACard) {
  EXPECT_FALSE(brings());
  EXPECT_EQ(use("3"), 404) << "none is left";
  EXPECT_EQ(use("2"), 0);
  EXPECT_TRUE(brings());
  EXPECT_EQ(use("1"), 514) << "one at a time";
  // Somebody else comes in, and the person himself leaves and returns. The enter_num of 1 below
  // shows that his own return isn't counted.
  room().enter(Value::map({{"kanuid", "6"}}));
  visitor.ask("v2/wolf/room/quit");
  visitor.enter();
  visitor.loop.runUntil(60);
  EXPECT_EQ(card(1)["roomid"].text() + " " + card(1)["num"].text() + " " + card(1)["enter_num"].text(), "1002 2 1");
  // A card of 30 minutes after 60 seconds: 1800 - 60 = 1740, which is 29 * 60.
  EXPECT_EQ(card(1)["count_down"].whole(), 29 * 60);

  // The first change of model leaves the card at work. The second ends it and takes the room's id
  // off it, and in that model a new card is refused with 410.
  ask("setting/updateModel", Value::map({{"model", "15"}}));
  EXPECT_TRUE(brings()) << "people still talk";
  ask("setting/updateModel", Value::map({{"model", "106"}}));
  EXPECT_FALSE(brings());
  EXPECT_FALSE(card(1).has("roomid"));
  EXPECT_EQ(use("2"), 410);

  ask("setting/updateModel", Value::map({{"model", "15"}}));
  EXPECT_EQ(use("1"), 0);
  // The first card's timer was due at second 1800 and has run by now, at 1860. It must have seen
  // that another card is at work. By 3720 the second one is over as well.
  visitor.loop.runUntil(31 * 60);
  EXPECT_TRUE(brings()) << "the time of the first card is not that of the second";
  visitor.loop.runUntil(62 * 60);
  EXPECT_FALSE(brings());
  EXPECT_EQ(use("1"), 0);
  // A password ends the card at work, and as long as it is set no other can be used.
  ask("setting/updatePwd", Value::map({{"password", "1234"}}));
  EXPECT_FALSE(brings());
  EXPECT_EQ(use("2"), 409);
}

TEST_F(OwnRoom, changesItsGuestAtOnce) {
  const auto invite = [this](std::string_view user) {
    return ask("mic/invite", Value::map({{"remoteid", user}, {"flag", "2"}}))["em"].text();
  };
  const auto guest = [this] { return room().info()["guest_info"]["kanuid"].text(); };
  EXPECT_EQ(invite("4"), "邀请成功");
  EXPECT_EQ(guest(), "4");
  EXPECT_EQ(invite("3"), "邀请成功") << "from a seat of his own";
  EXPECT_EQ(guest(), "3");
  // One seat taken in all: the earlier guest has got up, and the new one has left the seat that he
  // came from.
  EXPECT_EQ(room().seats().users().size(), 1u);
  EXPECT_NE(invite("5"), "邀请成功") << "who is not here";
  // A failed invitation must leave the present guest where he is.
  EXPECT_EQ(guest(), "3");
  room().apply("3", 0);
  EXPECT_TRUE(room().queue().first().isNone()) << "who sits doesn't queue";
}

// A manager who leads the room has lost his rights.
TEST_F(OwnRoom, freesTheHostsSeatAndNobodyElses) {
  const auto stop = [this] { return ask("mic/stop", Value::map({{"flag", "1"}, {"reason", "1"}}))["errcode"].whole(); };
  // He may already sit somewhere, so he gets up before he takes the host's seat.
  room().stand("4");
  ASSERT_TRUE(room().sit("4", {SeatPlace::Host, 1}));
  ASSERT_TRUE(room().sit("10001", {room().seats().gameFlag(), 0}));
  // The second phone asks when the host's seat is already empty. It must get 0 as well, and the
  // owner must keep his seat in the game.
  for (int phone = 0; phone < 2; ++phone) {
    EXPECT_EQ(stop(), 0);
    EXPECT_EQ(room().host(), "");
    EXPECT_TRUE(room().seats().placeOf("10001"));
  }
  room().stand("10001");
  room().sit("10001", {SeatPlace::Host, 1});
  EXPECT_EQ(stop(), 0);
  EXPECT_EQ(room().host(), "") << "he gets up himself";
}

TEST_F(OwnRoom, letsThoseWhoPayToTheFront) {
  // Gives the id and the score of the first in a list, with a space between.
  const auto waiting = [this](std::string_view list) {
    const Value first = ask("list/pending")["data"][list][0];
    return first["kanuid"].text() + " " + first["score"].text();
  };
  room().apply("4", 0, MicQueue::Priority);
  EXPECT_EQ(waiting("priority_list"), "4 10");
  room().cancel("4");
  room().rules().remove("queue_gift");
  room().apply("4", 0, MicQueue::Priority);
  // Without a queue_gift the room puts the same request into the common list, where it has no
  // score: hence nothing after the space.
  EXPECT_EQ(waiting("common_list"), "4 ") << "nobody would see him in the other";
}

TEST_F(OwnRoom, showsTheGroupThatItsOwnerLinks) {
  // Three pages show the group by separate answers. Two bare spaces mean that all three are empty.
  const auto shown = [this] {
    return ask("setting/settingInfo")["data"]["group"].text() + " " +
           ask("room/profile")["data"]["union_group"]["name"].text() + " " +
           visitor.ask("v3/wolf/hierarchy/index")["data"]["unionGroup"]["name"].text();
  };
  EXPECT_EQ(shown(), "  ");
  ask("setting/setGroup", Value::map({{"gid", "2"}}));
  EXPECT_EQ(shown(), "周末局 周末局 周末局");
}

TEST_F(OwnRoom, keepsItsSwitches) {
  const auto config = [this](std::string_view key) { return ask("room/configInfo")["data"][key].text(); };
  // Read as two digits: cars on and commands off at first, the reverse after both requests.
  EXPECT_EQ(config("room_car_config") + config("bag_command_status"), "10");
  ask("nobility/carSwitch", Value::map({{"status", "0"}}));
  ask("bag/commandSwitch", Value::map({{"status", "1"}}));
  // It has to be the last push, so nothing may be sent after it in answer to the switch.
  EXPECT_EQ(visitor.received.back()["eventid"].whole(), 565) << "the panel waits for it";
  EXPECT_EQ(config("room_car_config") + config("bag_command_status"), "01");
}

TEST_F(OwnRoom, letsNoCarDriveByOnceTheyAreSwitchedOff) {
  constexpr int Greeting = 536, ByTheRoom = 2;
  const auto carOf = [this](std::string_view user) {
    // Earlier greetings are cleared away, so what is found belongs to this one. If no greeting
    // shows a car, the result is empty.
    visitor.received.clear();
    room().greet(visitor.service.room("1009")->find(user));
    visitor.wait(0.1);
    for (const Value& push : visitor.received) {
      for (const Value& look : push["privileges"].items())
        if (push["eventid"].whole() == Greeting && look["type"].whole() == Worn::Car) return look;
    }
    return Value();
  };
  EXPECT_FALSE(carOf("51")["big_source"].text().empty());
  ask("nobility/carSwitch", Value::map({{"status", "0"}}));
  EXPECT_TRUE(carOf("51")["big_source"].text().empty());
  // The line above would also hold if no car were sent at all. The reason shows that the look
  // still comes, just without its picture.
  EXPECT_EQ(carOf("51")["closeReason"].whole(), ByTheRoom);
}

TEST_F(OwnRoom, isCalledByItsOwnName) {
  ask("room/noticeRoom", Value::map({{"status", "2"}}));
  const Value profile = ask("room/profile")["data"];
  EXPECT_EQ(profile["showCid"].text() + profile["room_name"].text() + profile["isNotice"].text(), "1002我的小屋0");
  EXPECT_FALSE(profile.has("good"));
  EXPECT_EQ(profile["manager"][0]["kanuid"].text() + profile["manager"][2]["name"].text(), "10001阿远");
  // Type 2 takes the rights away. Of three in the list two remain, and that must still be so after
  // leaving and coming back.
  ask("room/manager", Value::map({{"remoteid", "3"}, {"type", "2"}}));
  ask("room/quit");
  ask("room/join");
  EXPECT_EQ(ask("room/profile")["data"]["manager"].size(), 2);
}

TEST_F(OwnRoom, listsWhomItShutsOutByNameAndFace) {
  const Value out = ask("setting/settingInfo")["data"]["blacks"][0];
  EXPECT_EQ(out["name"].text() + " " + out["avatar"].text(), "磊子 portrait_90");
}

TEST_F(OwnRoom, hasOneListOfManagers) {
  // Compares the number, the list in the settings and the list on the card, then gives the ids in
  // order.
  const auto shown = [this] {
    const Value settings = ask("setting/settingInfo")["data"], card = ask("room/profile")["data"]["manager"];
    EXPECT_EQ(settings["manager"].whole(), settings["managers"].size());
    EXPECT_EQ(card.size(), settings["managers"].size() + 1) << "with the owner";
    std::string ids;
    for (int i = 0; i < settings["managers"].size(); ++i) {
      // The card has the owner at 0, so manager i of the settings is at i + 1 there.
      EXPECT_EQ(settings["managers"][i]["kanuid"].text(), card[i + 1]["kanuid"].text());
      EXPECT_GT(settings["managers"][i]["time"].whole(), 1'700'000'000);
      ids += settings["managers"][i]["kanuid"].text() + " ";
    }
    return ids;
  };
  // For 1002 the ids are \"2 3 \" at first. With 2 removed and 7 added they must be \"3 7 \": the
  // new one goes to the end.
  const struct { const char *id, *first, *others; } rooms[] = {{"1002", "2", "3 "}, {"1115", "114", ""}};
  for (const auto& [id, first, others] : rooms) {
    visitor.room = id;
    visitor.enter();
    EXPECT_EQ(shown(), std::string(first) + " " + others);
    ask("room/manager", Value::map({{"remoteid", first}, {"type", "2"}}));
    ask("room/manager", Value::map({{"remoteid", "7"}, {"type", "1"}}));
    EXPECT_EQ(shown(), std::string(others) + "7 ");
  }
}

// Whoever hosts in the owner's place is one of his managers, wherever he has been before.
TEST(OwnRadio, isHostedByItsManager) {
  Visitor visitor(true);
  // Two minutes in each of three other rooms let people move about before the visitor comes to the
  // radio.
  for (const char* const before : {"1020", "1107", "1010"}) {
    visitor.visit(before);
    visitor.wait(120);
    visitor.ask("v2/wolf/room/quit");
  }
  const Room& radio = visitor.visit("1115");
  EXPECT_EQ(radio.info()["manager_lists"][0].text(), radio.host());
}

TEST_F(OwnRoom, isListedAsItIs) {
  const auto centre = [this](std::string_view source = "") {
    return ask("user/centerV2", Value::map({{"source", source}}))["data"];
  };
  // Joins the name, the num and the type of the status as the user centre lists them.
  const auto own = [&] {
    const Value room = centre()["own"];
    return room["name"].text() + " " + room["num"].text() + " " + room["status"]["type"].text();
  };
  EXPECT_EQ(own(), "我的小屋 3 1");
  ask("setting/updateTitle", Value::map({{"title", "月下"}}));
  ask("room/quit");
  // Right after the change the list still has the old name, with another status type. Eleven
  // seconds later the new name is there and the type is 1 again.
  EXPECT_EQ(own(), "我的小屋 3 3") << "somebody looks at the name first";
  visitor.wait(11);
  EXPECT_EQ(own(), "月下 3 1");

  std::string roles;
  for (const Value& managed : centre()["manage"].items()) {
    visitor.room = managed["roomid"].text();
    visitor.enter();
    // The local role is that of the person who asks, whoever the remoteid is: 1 for an owner, 2
    // for a manager. So the five rooms are three of his own and two of others.
    roles += ask("user/profile", Value::map({{"remoteid", "4"}}))["data"]["role_info"]["local"].text();
  }
  EXPECT_EQ(roles, "11122") << "more rooms of one's own, and those of others";

  EXPECT_TRUE(centre("newplayer")["own"].empty());
  // The hall names a game only where one has chosen it.
  ask("center/create", Value::map({{"mode", ""}, {"subMode", ""}, {"name", "新家"}, {"cover", "portrait_3"}}));
  EXPECT_EQ(centre("newplayer")["own"]["name"].text(), "新家");
  // The loop above has left the visitor's room at the last one managed, so it is set back first.
  visitor.room = "1002";
  EXPECT_EQ(visitor.enter()["model_type"].num(), 15);
}

// Whoever has chosen a game wants to play it, too, and whoever has watched a round the next one.
TEST(OwnGames, keepASeatForTheOwner) {
  for (const char* game : {"101", "102", "103", "104", "105", "106", "107"}) {
    for (int draw = 0; draw < 4; ++draw) {
      SCOPED_TRACE(std::string(game) + " " + std::to_string(draw));
      Visitor visitor(true, draw);
      Room& room = visitor.visit("1002");
      visitor.ask("v2/wolf/setting/updateModel", Value::map({{"model", game}}));
      // Goes on second by second for at most 1500, and says whether the round got into the wanted
      // state.
      const auto waitUntil = [&](bool runs) {
        for (int second = 0; second < 1500 && room.roundRuns() != runs; ++second) visitor.wait(1);
        return room.roundRuns() == runs;
      };
      const auto isFree = [&room] { return bool(room.seats().free({room.seats().gameFlag(), 0})); };
      // Checked at each second, because others sit down one after another and a seat might be gone
      // for just a moment.
      for (int second = 0; second < 25; ++second) {
        visitor.wait(1);
        EXPECT_TRUE(isFree()) << second;
      }
      const bool isChosen = std::string_view(game) != "107";  // one of several
      // For 107 the first wait has to run out without a round, and the second is then skipped. For
      // the others a round must both begin and end.
      EXPECT_EQ(waitUntil(true) && waitUntil(false), isChosen);
      visitor.wait(2);
      EXPECT_TRUE(isFree()) << "after a round";
    }
  }
}

TEST(OwnGames, keepOnlyThoseWhoHaveSomethingToDoThere) {
  Visitor visitor(true);
  Room& room = visitor.visit("1002");
  const auto peopleAt = [&](const char* game) {
    visitor.ask("v2/wolf/setting/updateModel", Value::map({{"model", game}}));
    // Gives people time to come or go after the change before they are counted.
    visitor.wait(100);
    return room.people().size();
  };
  const int atATable = peopleAt("104");
  EXPECT_GE(atATable, 12);
  // At least four must have left: from 12 people no more than 8 may remain.
  EXPECT_LE(peopleAt("15"), atATable - 4);
  EXPECT_TRUE(room.find("3")) << "a manager stays";
}

}  // namespace
}  // namespace kx::service
