/*
 * Plays a phone against a running service and checks what comes back: the JSON that answers a
 * request, the code inside it, and the packets pushed to its socket. A `Visitor` holds the
 * service, its loop, the room that requests name and the list `received`, to which pushes are
 * appended as they come. Tests therefore empty that list, by `clear()` or by reading `pushes()`,
 * before the step whose effect they want to see. Time moves when a test waits, so days pass
 * without real delay and limits can be tested to the second. Steps within a test build on one
 * another, since the service remembers what the visitor has done.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <algorithm>
#include <map>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "local_service/Visitor.h"
#include "local_service/core/readData.h"
#include "local_service/room/Room.h"
#include "local_service/room/Voices.h"
#include "local_service/room/gifts.h"
#include "platform/values/Json.h"

namespace kx::service {
namespace {

using testing::AllOf;
using testing::Contains;
using testing::ElementsAre;
using testing::Not;
using testing::Pair;

// The phone keeps it until the ball flies.
TEST(GameService, tellsWhatABallHasCaughtBeforeItFlies) {
  constexpr int Gift = 2001;
  Visitor visitor;
  visitor.enter();
  // The same visitor sends the same gift three times and each time another type is expected, so
  // the order of this list is part of the test.
  for (const int type : {1, 2, 0}) {
    visitor.received.clear();
    visitor.ask("v1/vgift/service/sendGift", Value::map({{"gift_id", "309"}, {"num", 1}, {"remote_id", "3"}}));
    // Gives the index of the first match, or the size of the list when nothing matches. The first
    // assertion thus proves that the gift's push is there. The second proves that the cards came
    // at all and came earlier: with five packets and no cards, `pet` would be 5 and `gift` at most
    // 4. Both must stop the test, because `pet` is used as an index afterwards.
    const auto at = [&](auto isIt) { return std::ranges::find_if(visitor.received, isIt) - visitor.received.begin(); };
    const auto pet = at([](const Value& push) { return push["messageID"].text() == "room_superPet_cards"; });
    const auto gift = at([](const Value& push) { return push["eventid"].num() == Gift; });
    ASSERT_LT(gift, std::ssize(visitor.received));
    ASSERT_LT(pet, gift);
    EXPECT_EQ(visitor.received[std::size_t(pet)]["type"].num(), type);
  }
}

TEST(GameService, lendsTheCarThatACallHasEarned) {
  constexpr int Car = 4;
  Visitor visitor;
  // Each call is a new visit, and the car is looked up in what the room holds about the person,
  // not in an answer to the phone.
  const auto arrivesByCar = [&visitor](const char* room) {
    const Value looks = visitor.visit(room).find("10001")["privileges"];
    return std::ranges::any_of(looks.items(), [](const Value& look) { return look["type"].whole() == Car; });
  };
  EXPECT_FALSE(arrivesByCar("1001"));
  visitor.ask("v2/wolf/center/login", Value::map({{"source", "friendcall"}}));
  EXPECT_TRUE(arrivesByCar("1008"));
  // The login and both taps together must not lend the car for longer than 20 minutes, which are
  // 1200 seconds. After 1100 seconds it is still there; after 1100 + 110 = 1210 it is gone. If a
  // second tap added time of its own, the last expectation would fail.
  for (int taps = 0; taps < 2; ++taps) visitor.ask("v2/wolf/friend/call", Value::map({{"remoteid", "5"}}));
  visitor.wait(1100);
  EXPECT_TRUE(arrivesByCar("1001")) << "20 minutes in all";
  visitor.wait(110);
  EXPECT_FALSE(arrivesByCar("1008"));
}

// The service begins on a Sunday, the 15th.
TEST(GameService, knowsWhatAHostHasEarned) {
  Visitor visitor;
  const auto income = [&visitor](std::string_view key) {
    return visitor.ask("union/income/index")["data"][key].whole();
  };
  // These are the sums before anything happens; the later expectations add to them. They can
  // differ strictly because of the date: on a Monday the week would hold no more than the day, and
  // on the 1st neither would the month.
  const std::int64_t today = income("todayVal"), week = income("weekVal"), month = income("monthVal");
  EXPECT_LT(today, week);
  EXPECT_LT(week, month);
  Room& room = visitor.visit("1001");
  // Sits down directly in the room, without the request and the host's consent that a phone would
  // need. The minutes on the microphone run from here.
  ASSERT_TRUE(room.sit("10001", {room.seats().gameFlag(), 0}));
  give(room, "2", {"10001"}, "303", "a");
  // 11 minutes and 5 seconds are told as 11 minutes, so a begun minute doesn't count. The minute
  // after he has stood up must not count either: 665 + 60 = 725 seconds would already be 12
  // minutes.
  visitor.wait(11 * 60 + 5);
  room.stand("10001");
  visitor.wait(60);
  EXPECT_EQ(income("todayVal"), today + 20);
  EXPECT_EQ(income("monthVal"), month + 20);
  // One giver is there from the start, as the next test shows with its "from 1"; person 2 is the
  // second.
  EXPECT_EQ(income("sendGiftUser"), 2);
  EXPECT_EQ(visitor.ask("union/income/index")["data"]["onMicTime"].text(), "11分钟");
  EXPECT_EQ(income("onMicRoom"), 1);
}

// The others lead the new boards at once, and none of them has the person among his guards yet.
TEST(GameService, endsADayAtMidnight) {
  // The numbers are those that the request carries: `Got` is 4 as `type`, and `Yesterday` is 2 as
  // `flag`.
  enum Board : int { Given = 3, Got };
  enum Day : int { Today = 1, Yesterday };
  Visitor visitor;
  const auto board = [&visitor](Board type, Day day) {
    return visitor.ask("v2/wolf/rank/personV2", Value::map({{"type", int(type)}, {"flag", int(day)}}))["data"];
  };
  // Puts the person's own values on both boards into one text, first what he gave, then what he
  // got, so that one comparison covers a whole day.
  const auto own = [&board](Day day) {
    return board(Given, day)["self"]["value"].text() + " " + board(Got, day)["self"]["value"].text();
  };
  const auto income = [&visitor] {
    const Value told = visitor.ask("union/income/index")["data"];
    return told["todayVal"].text() + " " + told["weekVal"].text() + " " + told["monthVal"].text() + " from " +
           told["sendGiftUser"].text();
  };
  EXPECT_EQ(own(Today) + ", " + own(Yesterday), "520 99, 66 20") << "no day has ended with the first request";
  EXPECT_EQ(income(), "99 280 502 from 1");
  visitor.visit("1001");
  // Ten of these gifts lift what he has given today from 520 to 5720. What he has got stays 99, as
  // he is the giver.
  visitor.ask("v1/vgift/service/sendGift", Value::map({{"gift_id", "307"}, {"num", 10}, {"remote_id", "3"}}));
  visitor.ask("v2/wolf/room/quit");
  // Each pass lets exactly one midnight go by. After the first, yesterday shows the day of the
  // gifts; after the second, it shows a day on which he did nothing. A service that merely emptied
  // today, without moving it to yesterday, would fail in the first pass.
  for (const char* const last : {"5720 99", "0 0"}) {
    visitor.wait(86'400);
    EXPECT_EQ(own(Today) + ", " + own(Yesterday), "0 0, " + std::string(last));
    // The first day is a Sunday, so the first midnight ends the week as well as the day. The month
    // goes on and keeps its 502.
    EXPECT_EQ(income(), "0 0 502 from 0");
    EXPECT_GT(board(Given, Today)["lists"].size(), 5);
    for (const Value& row : board(Got, Today)["lists"].items()) {
      for (const Value& guard : row["guards"].items()) EXPECT_NE(guard["kanuid"].text(), "10001");
    }
  }
}

TEST(GameService, tellsARoomsPlaceWhenOthersRise) {
  constexpr int RankChanged = 550;
  Visitor visitor(true);
  visitor.visit("1002");
  // Keeps the last place that was pushed, also over minutes without a push. The comparison below
  // then catches a place that has changed silently: the old push would no longer agree with the
  // fresh answer.
  Value told;
  for (int minute = 0; minute < 25; ++minute) {
    visitor.received.clear();
    visitor.wait(60);
    for (const Value& push : visitor.received) {
      if (push["eventid"].num() == RankChanged) told = push;
    }
    const Value now = visitor.ask("v2/wolf/room/extraInfo")["data"]["rank_data"];
    // Until the first push there is nothing to compare, so those minutes pass.
    EXPECT_TRUE(!told || told["diff"] == now["diff"]) << minute;
  }
  // Without this, a service that never pushes a place would pass the whole loop.
  EXPECT_TRUE(told);
}

TEST(GameService, asksOnceWhoOpensACamera) {
  Visitor visitor;
  visitor.room = "1019";
  visitor.ask("v2/wolf/room/hasPwd");
  visitor.ask("v2/wolf/room/join");
  // Asking is what changes the state: the first question is answered with no and the next with
  // yes. Calling this once more anywhere in the test would shift the later expectations.
  const auto isKnown = [&visitor] { return visitor.ask("v2/wolf/vmarry/isIdentify")["data"]["flag"].num() == 1; };
  EXPECT_FALSE(isKnown());
  EXPECT_TRUE(isKnown());
  visitor.ask("v2/wolf/room/quit");
  visitor.ask("v2/wolf/room/join");
  EXPECT_TRUE(isKnown()) << "at the next visit too";
}

TEST(GameService, namesNoPushAsAnEarlierRunDid) {
  std::set<std::string> names;
  // Two services run one after the other, and the second does the same things an hour later on its
  // clock. Ids that merely counted from the start of a run would be equal, and the set would hold
  // one name instead of two.
  for (const double start : {0, 3600}) {
    Visitor visitor;
    visitor.wait(start);
    visitor.enter();
    visitor.ask("v2/wolf/mic/apply", Value::map({{"flag", "14"}}));
    ASSERT_FALSE(visitor.received.empty());
    names.insert(visitor.received.front()["id"].text());
  }
  EXPECT_EQ(names.size(), 2u);
}

// Goes through a whole visit in the order a phone must keep: join gives the session, the session
// logs the socket in, the host's call gives the flag and seat to start with. A step moved forward
// would lack what the earlier one returns.
TEST(GameService, letsAPersonEnterSitTalkAndLeave) {
  Visitor visitor;
  EXPECT_EQ(visitor.ask("v2/wolf/room/hasPwd")["data"]["has_password"].num(), 0);

  // The path begins with a slash here and without one elsewhere; both must lead to the same
  // answer.
  const Value joined = visitor.ask("/v2/wolf/room/join")["data"];
  EXPECT_EQ(joined["host_info"]["kanuid"].text(), "2");
  EXPECT_EQ(joined["chatting_info"][0]["position"].num(), 2);
  EXPECT_EQ(joined["user_info"]["kanuid"].text(), "10001");
  EXPECT_EQ(joined["user_info"]["family_im"].num(), 1) << "her clan has a chat";
  EXPECT_EQ(joined["online_num"].num(), 4);

  EXPECT_EQ(visitor.send("auth", Value::map({{"sid", joined["im"]["sid"]}}))["ec"].num(), 200);
  // The push about a newcomer doesn't come within the login itself, so the loop has to run for a
  // moment first.
  visitor.wait(0.1);
  EXPECT_EQ(visitor.received.back()["eventid"].num(), 536) << "everybody hears who has come";
  const Value pong = visitor.send("PI", Value::map({{"server_type", 1}}));
  // Compares the whole text, so an added, missing or reordered field of the pong shows up too.
  EXPECT_EQ(
      toJson(pong),
      R"({"_":"PO","busi":"WOLF","cid":"1001","ec":200,"em":"","keepalive_time":5,"keepalive_timeout":30,"mode":15,"pingPongStatus":0})");
  visitor.received.clear();

  EXPECT_EQ(visitor.code("v2/wolf/mic/apply", Value::map({{"flag", "14"}})), 0);
  // Reading the pushes also empties the list; the expectations that follow, and `received.front()`
  // below, count on that.
  EXPECT_THAT(visitor.pushes(), ElementsAre(Pair(512, "")));
  visitor.wait(2);
  // Must be taken before `pushes()` empties the list. The call carries the flag and the seat that
  // the next request has to send back.
  const Value call = visitor.received.front();
  EXPECT_THAT(visitor.pushes(), ElementsAre(Pair(505, "10001"))) << "the host has said yes";
  EXPECT_EQ(visitor.code("v2/wolf/mic/start", Value::map({{"flag", call["flag"]}, {"seatid", call["seatId"]}})), 0);
  EXPECT_EQ(visitor.received.front()["seatId"].num(), 1);
  EXPECT_THAT(visitor.pushes(), ElementsAre(Pair(516, "10001"), Pair(512, "")));

  // The remote id "0" means the person himself. The "2" in the expected pair is the state of his
  // microphone, not a person: closed by himself. A microphone that the host has closed is told
  // with "3", as the test of the person's own room shows.
  EXPECT_EQ(visitor.code("v2/wolf/mic/switchManage", Value::map({{"remoteid", "0"}, {"status", "0"}})), 0);
  EXPECT_THAT(visitor.pushes(), ElementsAre(Pair(520, "2")));
  EXPECT_EQ(visitor.code("v2/wolf/mic/change", Value::map({{"flag", "14"}, {"from", "1"}, {"to", "5"}})), 0);
  EXPECT_THAT(visitor.pushes(), ElementsAre(Pair(519, "10001")));

  const Value echo = visitor.send("msg", Value::map({{"type", "0"}, {"text", "hi"}}));
  // The echo bears the number of the packet it answers. The visitor counts what he sends, so after
  // this packet his counter equals the id.
  EXPECT_EQ(echo["_t"].text() + echo["ec"].text() + echo["id"].text(), "msg200" + std::to_string(visitor.packets));
  visitor.received.clear();

  EXPECT_EQ(visitor.code("v2/wolf/mic/stop", Value::map({{"flag", "14"}, {"reason", "1"}})), 0);
  EXPECT_THAT(visitor.pushes(), ElementsAre(Pair(518, "10001")));
  EXPECT_EQ(visitor.code("v2/wolf/room/quit"), 0);
  EXPECT_EQ(visitor.send("PI")["ec"].num(), 403) << "who has left is no longer logged in";
  EXPECT_EQ(visitor.enter()["online_num"].num(), 4) << "the next visit finds the room as the first did";
}

TEST(GameService, tellsHowARoomIsToWhoeverHadLostTheLine) {
  constexpr int RoomSynced = 526;
  Visitor visitor;
  const Value session = visitor.ask("v2/wolf/room/join")["data"]["im"]["sid"];
  // The same session logs in twice. The first time is an ordinary arrival and must bring no such
  // push; the second is a return. The list isn't emptied in between, which is harmless, since the
  // first pass has shown that it holds none.
  for (const bool isBack : {false, true}) {
    visitor.send("auth", Value::map({{"sid", session}}));
    visitor.wait(0.1);
    const auto isSync = [](const Value& packet) { return packet["eventid"].whole() == RoomSynced; };
    EXPECT_EQ(std::ranges::any_of(visitor.received, isSync), isBack);
  }
}

// A link has led him to a room that doesn't let him in, and nobody has said goodbye here; or he has lost his line.
// He may have gone before his phone had a socket.
TEST(GameService, keepsNobodyWhosePhoneIsGone) {
  for (const bool comesBack : {false, true}) {
    Visitor visitor;
    const Value session = visitor.enter()["im"]["sid"];
    const Room& room = *visitor.service.room("1001");
    visitor.service.close(visitor.socket);
    // 29 seconds are within the time that a person is kept without a line; the 2 seconds further
    // down make it 31 and go past it.
    visitor.wait(29);
    EXPECT_TRUE(room.find("10001"));
    // Both passes open a new socket, but only one logs in on it. So it is the login with the old
    // session that keeps him in the room, not the open socket. The new number must be stored in
    // the visitor, who sends through it.
    visitor.socket = visitor.service.open([&visitor](const Value& packet) { visitor.received.push_back(packet); });
    if (comesBack) visitor.send("auth", Value::map({{"sid", session}}));
    visitor.wait(2);
    EXPECT_EQ(bool(room.find("10001")), comesBack);
  }
  Visitor hasty;
  hasty.ask("v2/wolf/room/join");
  EXPECT_TRUE(hasty.service.room("1001")->find("10001"));
  // He never logs in after joining, and the same 30 seconds apply to him, counted from the join.
  hasty.wait(30);
  EXPECT_FALSE(hasty.service.room("1001")->find("10001"));
}

// He has only been in the small window meanwhile.
TEST(GameService, asksNobodyForAPasswordWhoIsInside) {
  Visitor visitor;
  visitor.enter();
  // The password is set after he has come in, so he never had to know it. Joining again from
  // inside must work without it; once he has quit, the same request is refused with 436.
  visitor.service.room("1001")->rules().set("password", "1234");
  const auto asks = [&visitor] { return visitor.ask("v2/wolf/room/hasPwd")["data"]["has_password"].num() == 1; };
  EXPECT_FALSE(asks());
  EXPECT_EQ(visitor.code("v2/wolf/room/join"), 0);
  visitor.ask("v2/wolf/room/quit");
  EXPECT_TRUE(asks());
  EXPECT_EQ(visitor.code("v2/wolf/room/join"), 436);
}

// The hall says where the present is that the newcomers' room has promised.
TEST(GameService, keepsTheNewcomersCakeUntilItIsFetched) {
  Visitor visitor;
  const auto waits = [&visitor] { return bool(visitor.ask("v2/wolf/center/extraInfo")["data"]["entrance_task"]); };
  EXPECT_FALSE(waits());
  // The request names a room that he hasn't entered. Asking about 1016 makes the present wait, and
  // asking about 1007 ends the waiting, so the order of the two requests matters.
  visitor.ask("v2/wolf/room/extraInfo", Value::map({{"roomid", "1016"}}));
  EXPECT_TRUE(waits());
  visitor.ask("v2/wolf/room/extraInfo", Value::map({{"roomid", "1007"}}));
  EXPECT_FALSE(waits());
}

TEST(GameService, remembersWhatIsChosenForARoom) {
  Visitor visitor;
  // The answer about backgrounds also says whether the person may choose one: 0 in a room where he
  // is a guest, 1 in his own, which is 1002.
  const auto mayChange = [&] { return visitor.ask("v3/wolf/room/roomBgList")["data"]["canChange"].num(); };
  visitor.enter();
  EXPECT_EQ(mayChange(), 0) << "a guest only looks";
  EXPECT_EQ(visitor.ask("v2/wolf/room/noticeRoom", Value::map({{"status", "1"}}))["data"]["status"].text(), "1");
  visitor.ask("v2/wolf/room/quit");
  EXPECT_EQ(visitor.enter()["favorite"].num(), 1);
  EXPECT_EQ(visitor.ask("v2/wolf/room/noticeRoom", Value::map({{"status", "2"}}))["data"]["status"].text(), "2");
  // He has just stopped following the room, so the 1 at the next visit can come only from this
  // field of the quit request.
  visitor.ask("v2/wolf/room/quit", Value::map({{"is_favorite", "1"}}));
  EXPECT_EQ(visitor.enter()["favorite"].num(), 1) << "chosen on the way out";

  // The list mixes rooms and people: below, a room disappears from it and a person appears. The
  // expectations look for names without regard to their order.
  const auto follows = [&] {
    std::vector<std::string> names;
    for (const Value& each : visitor.ask("v3/wolf/center/myFocus")["data"]["list"].items())
      names.push_back(each["name"].text());
    return names;
  };
  EXPECT_THAT(follows(), AllOf(Contains("星夜闲聊"), Contains("月圆之夜"), Contains("小满"), Not(Contains("晚晚"))));
  visitor.ask("v2/wolf/room/noticeRoom", Value::map({{"status", "2"}}));
  visitor.ask("v2/wolf/user/follow", Value::map({{"remoteid", "22"}}));
  EXPECT_THAT(follows(), AllOf(Not(Contains("星夜闲聊")), Contains("晚晚")));

  visitor.room = "1002";
  visitor.enter();
  EXPECT_EQ(mayChange(), 1);
  visitor.ask("v3/wolf/room/setRoomBg", Value::map({{"type", "1"}, {"bgUrl", "background_sea"}}));
  // The push arrives during the request, so it is the last one in the list without any waiting.
  // Another request in between could put a different packet there.
  EXPECT_EQ(visitor.received.back()["newRoomBackground"].text(), "background_sea");
  visitor.ask("v2/wolf/setting/updateNotice", Value::map({{"notice", "早点睡"}}));
  EXPECT_EQ(visitor.received.back()["notice"].text(), "早点睡") << "everybody reads it at once";
  visitor.ask("v2/wolf/setting/updateTitle", Value::map({{"title", "猫的小屋"}}));
  visitor.ask("v2/wolf/setting/updateCover", Value::map({{"guid", "post_cat"}}));
  EXPECT_EQ(visitor.service.room("1002")->info()["room_name"].text(), "我的小屋") << "somebody looks at it first";
  // Name and cover are held back at first, and the room keeps its old name until this time has
  // passed. Notice and background need no such wait.
  visitor.wait(10);
  EXPECT_EQ(visitor.received.back()["name"].text(), "猫的小屋");
  visitor.ask("v3/wolf/giftFlush/alterSwitch", Value::map({{"state", "2"}}));
  visitor.ask("v2/wolf/setting/listGift", Value::map({{"giftid", "304"}}));
  EXPECT_EQ(visitor.received.back()["candidateGiftName"].text(), "生日蛋糕");
  // Leaves and comes back, so that the expectations below read what the room has kept and not what
  // was pushed a moment ago.
  visitor.ask("v2/wolf/room/quit");
  const Value again = visitor.enter();
  EXPECT_EQ(again["room_background"]["15"][0].text() + again["room_notice"].text(), "background_sea早点睡");
  EXPECT_EQ(again["room_name"].text() + again["flush_switch"].text(), "猫的小屋2");
  EXPECT_EQ(again["room_cover"].text(), "post_cat");
  EXPECT_EQ(visitor.ask("v2/wolf/list/pending")["data"]["priority_vgift"]["candidateGiftId"].text(), "304");
}

TEST(GameService, takesThePersonsOwnChoicesFromRoomToRoom) {
  constexpr int SkinPutOn = 532;
  const auto skin = [](Visitor& visitor) {
    return visitor.ask("v2/wolf/skin/getSelectedSkinByGiftid", Value::map({{"giftid", "301"}}))["data"]["skinName"]
        .text();
  };
  Visitor visitor;
  EXPECT_EQ(visitor.enter()["simpleScreen"].num(), 1);
  EXPECT_EQ(skin(visitor), "");
  const Value lamp = Value::map({{"gift_id", "301"}, {"num", 1}, {"remote_id", "3"}});
  // The first lamp brings its skin and one push says so; the second lamp finds the skin already
  // there and must bring none. The list is emptied in each pass, or the first push would be
  // counted again.
  for (const int times : {1, 0}) {
    visitor.received.clear();
    visitor.ask("v1/vgift/service/sendGift", lamp);
    EXPECT_EQ(std::ranges::count(visitor.received, SkinPutOn, [](const Value& push) { return push["eventid"].num(); }),
              times);
  }
  const Value off = Value::map({{"userSwitch", "0"}});
  EXPECT_EQ(visitor.ask("union/center/alterSimpleScreen", off)["data"]["simpleScreen"].num(), 0);
  // The switch reaches the room where he is at once, and the next room takes it over when he
  // enters.
  EXPECT_EQ(visitor.service.room("1001")->info()["simpleScreen"].num(), 0);
  visitor.room = "1002";
  EXPECT_EQ(visitor.enter()["simpleScreen"].num(), 0);
  EXPECT_EQ(skin(visitor), "萤火星星灯");
}

TEST(GameService, letsAnOwnerSayWhoManagesAndWhoGoes) {
  Visitor visitor;
  visitor.room = "1002";
  visitor.enter();
  const Room& room = *visitor.service.room("1002");
  // Copied as text, since the list of people changes when the guest is thrown out, and its first
  // entry is then somebody else.
  const std::string guest = room.people()[0]["kanuid"].text();
  const auto decide = [&](std::string_view what, int type) {
    visitor.ask("v2/wolf/room/" + std::string(what), Value::map({{"remoteid", guest}, {"type", type}}));
  };
  // Type 1 appoints a manager and type 2 dismisses him. `room` is a reference to the service's own
  // room, so the effect is visible without asking again.
  decide("manager", 1);
  EXPECT_TRUE(room.managedBy(guest));
  EXPECT_EQ(visitor.received.back()["eventid"].num(), 525);
  EXPECT_EQ(visitor.received.back()["status"].num(), 1);
  decide("manager", 2);
  EXPECT_FALSE(room.managedBy(guest));
  decide("kick", 0);
  EXPECT_FALSE(room.find(guest));
}

TEST(GameService, givesPeopleTheRoomThatTheyCreate) {
  Visitor visitor;
  const Value auction = Value::map({{"mode", "17"}});
  // An empty text means that the person has no room for this game, and that he has to create one.
  const auto play = [&](const Value& game) { return visitor.ask("v2/wolf/game/play", game)["data"]["gotoUrl"].text(); };
  const auto isAtHome = [&] {
    for (const Value& home : visitor.ask("v2/wolf/user/centerV2")["data"]["manage"].items()) {
      if (home["name"].text() == "星空拍卖") return true;
    }
    return false;
  };
  const Value billiards = Value::map({{"mode", "106"}});
  EXPECT_EQ(play(auction), "") << "there is none yet";
  // The same game leads nowhere when a newcomer asks for it, though without that source it leads
  // to a room that is already his.
  EXPECT_EQ(play(billiards.copy().set("source", "newplayer")), "");
  EXPECT_THAT(play(billiards), testing::HasSubstr("1116")) << "who has a room for it needs no other";
  EXPECT_FALSE(isAtHome());
  const Value created =
      visitor.ask("v2/wolf/center/create", auction.clone().set("name", "星空拍卖").set("cover", "portrait_4"));
  EXPECT_THAT(created["data"]["goto"].text(), testing::HasSubstr("1117"));
  // Once created, the room is found by the very request that had found none before.
  EXPECT_EQ(play(auction), created["data"]["goto"].text());
  visitor.room = "1117";
  // The second visit shows that name, cover and following last beyond the first.
  for (const char* visit : {"first", "second"}) {
    const Value info = visitor.enter();
    EXPECT_EQ(info["room_name"].text() + info["room_cover"].text(), "星空拍卖portrait_4") << visit;
    EXPECT_EQ(info["favorite"].num(), 1) << "one follows what is one's own";
    visitor.ask("v2/wolf/room/quit");
  }
  EXPECT_TRUE(isAtHome());
}

TEST(GameService, givesANewcomerAnEmptyRoom) {
  Visitor visitor(true);
  // The source makes the difference: a room created with it starts without guests, managers or
  // heat, whereas those in the next test fill with people for their game.
  const Value created = visitor.ask("v2/wolf/center/create",
                                    Value::map({{"source", "newplayer"}, {"name", "新家"}, {"cover", "portrait_4"}}));
  visitor.room = roomOf(created["data"]["goto"].text());
  const Value info = visitor.enter();
  EXPECT_EQ(info["hot_num"].num(), 0);
  EXPECT_TRUE(info["player_info"].empty());
  EXPECT_TRUE(info["manager_lists"].empty());
  EXPECT_EQ(visitor.service.room(visitor.room)->people().size(), 1) << "only he himself";
}

// Whatever somebody wants to play in his own room, its people have come for that.
TEST(GameService, preparesOnesRoomForTheGame) {
  // A row gives the game's mode and part, the room it must lead to, the least number of people
  // there and, where a game is chosen within the mode, its name. One visitor goes through the rows
  // in order, so each starts from what the earlier ones left. Mode 101 comes again after 103 in
  // the same room, to show that a room can change its game and change it back.
  const struct {
    const char *mode, *part, *room;
    int people;
    std::string_view chosen = {};
  } games[] = {{"101", "nil", "1128", 5},        {"103", "nil", "1128", 9}, {"101", "nil", "1128", 5},
               {"105", "nil", "1129", 5},        {"106", "nil", "1116", 3}, {"107", "1", "1127", 3, "飞行棋"},
               {"107", "5", "1127", 3, "五子棋"}};
  Visitor visitor(true);
  for (const auto& each : games) {
    SCOPED_TRACE(std::string(each.mode) + " " + each.part);
    const Value game =
        Value::map({{"mode", each.mode}, {"subMode", each.part}, {"name", "新局"}, {"cover", "portrait_4"}});
    // Asks for an existing room first and creates one only when there is none, as a phone would.
    // Either way the link must lead to the room in the row.
    std::string way = visitor.ask("v2/wolf/game/play", game)["data"]["gotoUrl"].text();
    if (way.empty()) way = visitor.ask("v2/wolf/center/create", game)["data"]["goto"].text();
    ASSERT_EQ(roomOf(way), each.room);
    const Room& room = visitor.visit(each.room);
    EXPECT_EQ(room.info()["model_type"].text(), each.mode);
    EXPECT_GE(room.people().size(), each.people);
    const Value chosen = visitor.ask("v3/wolf/miniGame/sudRoomInfo")["data"]["gameName"];
    // Rows without a name skip this check.
    EXPECT_TRUE(each.chosen.empty() || chosen.text() == each.chosen) << chosen.text();
    visitor.ask("v2/wolf/room/quit");
  }
}

// He may go to the hall without leaving his room.
TEST(GameService, changesTheGameInTheRoomWhereItsOwnerIs) {
  Visitor visitor(true);
  visitor.ask("v2/wolf/center/create", Value::map({{"mode", "107"}, {"subMode", "1"}, {"name", "新局"}}));
  visitor.visit("1127");
  // The room begins with part 1, so the list starts with 5; starting with 1 would prove nothing.
  // He stays inside throughout, unlike in the test before, where he quits between the games.
  for (const auto& [part, name] : {std::pair{"5", "五子棋"}, {"1", "飞行棋"}}) {
    visitor.ask("v2/wolf/game/play", Value::map({{"mode", "107"}, {"subMode", part}}));
    EXPECT_EQ(visitor.ask("v3/wolf/miniGame/sudRoomInfo")["data"]["gameName"].text(), name);
  }
}

TEST(GameService, saysMoreAboutSomeRooms) {
  Visitor visitor;
  const auto hostLevel = [&](const char* room) {
    visitor.room = room;
    visitor.enter();
    const Value info = visitor.ask("v2/wolf/room/extraInfo")["data"];
    EXPECT_FALSE(info["honor_goto"].text().empty()) << "of all rooms";
    return info["host"]["level"].num();
  };
  EXPECT_EQ(hostLevel("1001"), 0);
  EXPECT_EQ(hostLevel("1021"), 3);
}

TEST(GameService, endsTheWeekWithSunday) {
  // Day 0 of the clock, 1 January 1970, was a Thursday, so the first Monday is day 4. Monday
  // midnights therefore lie a multiple of 7 days after it.
  constexpr std::int64_t Day = 86'400, FirstMonday = 4 * Day;
  Visitor visitor;
  visitor.enter();
  // Eight days touch each weekday and the step from one week into the next.
  for (int day = 0; day < 8; ++day) {
    const Value reply = visitor.ask("v2/wolf/room/extraInfo");
    // The week ends at local midnight, so the offset from UTC is added to the time before it is
    // compared. `now + left` must then fall on the start of a Monday.
    const std::int64_t left = reply["data"]["activities"][0]["remain_time"].whole(),
                       now = reply["timesec"].whole() + visitor.service.settings().secondsEastOfUtc;
    EXPECT_EQ((now + left - FirstMonday) % (7 * Day), 0);
    // The end of one week is the beginning of the next: at that moment a full 7 days remain, never
    // 0.
    EXPECT_TRUE(left > 0 && left <= 7 * Day) << left;
    visitor.loop.runUntil(visitor.loop.now() + Day);
  }
}

TEST(GameService, leadsFromSomeRoomsToOthers) {
  Visitor visitor;
  visitor.room = "1016";
  const Value info = visitor.enter();
  EXPECT_EQ(info["new_quit_recommend"].num(), 1);
  EXPECT_NE(info["new_quit_goto"].text().find("1001"), std::string::npos);
  visitor.room = "1001";
  // The field has to be missing altogether here; a 0 in it would fail.
  EXPECT_FALSE(visitor.enter().has("new_quit_recommend"));
}

TEST(GameService, refusesWhatARealOneWould) {
  struct Case {
    const char* name;
    const char* room;
    const char* path;
    Value fields;
    int code;
  };
  // The huge number of gifts still fits into 64 bits, which reach to about 9.2e18, but its product
  // with a price need not: times 6 it would be 1.08e19. It has to be refused with 508 like any
  // gift that is too dear, and not wrap round to a small or negative sum.
  const Case cases[] = {
      {"a path that no service has", "1001", "v9/wolf/room/hasPwd", {}, 404},
      {"a room that there is not", "999", "v2/wolf/room/join", {}, 404},
      {"a room's folder as its id", "../people", "v2/wolf/room/join", {}, 404},
      {"no password", "1003", "v2/wolf/room/join", {}, 436},
      {"a wrong password", "1003", "v2/wolf/room/join", Value::map({{"password", "1"}}), 436},
      {"the right password", "1003", "v2/wolf/room/join", Value::map({{"password", "1234"}}), 0},
      {"a full room", "1004", "v2/wolf/room/join", {}, 403},
      {"a mode out of order", "1005", "v2/wolf/room/join", {}, 475},
      {"a seat in a room where one is not", "1002", "v2/wolf/mic/apply", Value::map({{"flag", 14}}), 404},
      {"a seat without the host's yes", "1001", "v2/wolf/mic/start", Value::map({{"flag", 14}, {"seatid", 3}}), 403},
      {"an invitation that nobody sent", "1001", "v2/wolf/mic/acceptInvite", Value::map({{"flag", 14}}), 404},
      {"a guest who takes others down", "1001", "v2/wolf/mic/down", Value::map({{"remoteid", 3}, {"flag", 14}}), 403},
      {"a guest who mutes others", "1001", "v2/wolf/mic/switchManage", Value::map({{"remoteid", 3}, {"status", 0}}),
       403},
      {"a microphone without a seat", "1001", "v2/wolf/mic/switchManage", Value::map({{"remoteid", ""}, {"status", 1}}),
       404},
      {"a gift beyond one's means", "1001", "v1/vgift/service/sendGift",
       Value::map({{"gift_id", 1}, {"num", 999}, {"remote_id", "3"}}), 508},
      {"more gifts than can be counted", "1001", "v1/vgift/service/sendGift",
       Value::map({{"gift_id", 1}, {"num", 1'800'000'000'000'000'000}, {"remote_id", "3"}}), 508},
      {"a gift to several, one of whom has left", "1001", "v1/vgift/shelf/send",
       Value::map({{"gift_id", 1}, {"num", 1}, {"remote_id", "3,21"}}), 410},
  };
  for (const Case& each : cases) {
    // Every case has a visitor of its own, so none inherits a changed state. He first enters 1001
    // and then merely names the case's room: with 1001 he is inside, with another room he asks
    // from outside, which is why a seat in 1002 gives 404.
    Visitor visitor;
    visitor.enter();
    visitor.room = each.room;
    EXPECT_EQ(visitor.code(each.path, each.fields), each.code) << each.name;
  }
  Visitor visitor;
  // Drops one of the fields that requests otherwise carry, and the same question that was answered
  // before now gives 400.
  visitor.leftOut = "bv";
  EXPECT_EQ(visitor.code("v2/wolf/room/hasPwd"), 400);
  visitor.room = "";
  EXPECT_EQ(visitor.code("v1/vgift/service/sendGift", Value::map({{"gift_id", 1}})), 0) << "for oneself, in no room";
  EXPECT_EQ(visitor.code("v3/wolf/room/auctionRank"), 0) << "one of the few that need nothing";
}

TEST(GameService, refusesPacketsThatItCannotTrust) {
  Visitor visitor;
  const Value sid = visitor.ask("v2/wolf/room/join")["data"]["im"]["sid"];
  const auto login = [&](const Value& fields) {
    // The given fields replace those of the same name before the packet is made, so they are
    // signed with it. What is set on the finished packet comes after the signature and no longer
    // fits it.
    return visitor.packet("auth", Value::map({{"sid", sid}}).merge(fields));
  };
  const Value packets[] = {
      visitor.packet("PI", Value::map()),          // before the login
      login(Value::map({{"sid", "session-99"}})),  // of another visit
      login(Value::map()).set("t", "2000"),        // changed after signing
      login(Value::map()).set("ev", 2),            // signed with the other salt
      login(Value::map()).remove("hostPath"),
  };
  std::string codes;
  // The packets go out in the order of the list, and the codes are read in that order. No refused
  // login may log the socket in.
  for (const Value& packet : packets) codes += visitor.sendAsItIs(packet)["ec"].text() + ' ';
  EXPECT_EQ(codes, "403 401 401 401 400 ");
  // Here the other `ev` is in the packet before it is signed, and the login succeeds. So the
  // fourth packet above was refused for its mismatched signature and not for the value 2.
  EXPECT_EQ(visitor.sendAsItIs(login(Value::map({{"ev", 2}})))["ec"].num(), 200);
}

TEST(GameService, letsPeopleLeaveABoardOnceADay) {
  Visitor visitor;
  // Type 3 with flag 1 is today's board of what people have given, the one that the key "wealth"
  // governs.
  const Value board = Value::map({{"scene", 1}, {"type", 3}, {"flag", 1}});
  const auto set = [&visitor](std::string_view key, int value) {
    return visitor.code("v2/wolf/rank/modifyPrivacy", Value::map({{"key", key}, {"value", value}}));
  };
  EXPECT_EQ(visitor.ask("v2/wolf/rank/personV2", board)["data"]["self"]["rank"].num(), 12);
  EXPECT_EQ(set("wealth", 1), 0);
  EXPECT_FALSE(visitor.ask("v2/wolf/rank/personV2", board)["data"]["self"].has("rank"));
  // The second change on the same day is refused, even though it would only undo the first. The
  // day counts separately for each key, and after 86400 seconds the change goes through.
  EXPECT_EQ(set("wealth", 0), 5000);
  EXPECT_EQ(set("charm", 1), 0) << "the other board has a day of its own";
  visitor.wait(86400);
  EXPECT_EQ(set("wealth", 0), 0);
}

TEST(GameService, offersAnotherModeOnce) {
  Visitor visitor;
  visitor.room = "1005";
  // Joining this room straight away is refused with 475. The offer of another mode has to be
  // accepted first; then the same join succeeds and tells the new mode.
  EXPECT_EQ(visitor.ask("v2/wolf/game/retryWindow")["data"]["mode"].num(), 101);
  EXPECT_EQ(visitor.code("v2/wolf/game/retry"), 0);
  EXPECT_EQ(visitor.ask("v2/wolf/room/join")["data"]["model_type"].num(), 15);
}

TEST(GameService, neverAnswersInTheSilentRoom) {
  Visitor visitor;
  visitor.room = "1006";
  // The room still answers this question, so the silence belongs to joining and not to the room's
  // number.
  EXPECT_FALSE(visitor.ask("v2/wolf/room/hasPwd").isNone());
  EXPECT_TRUE(visitor.ask("v2/wolf/room/join").isNone());
}

TEST(GameService, obeysThePersonInHisOwnRoom) {
  Visitor visitor;
  visitor.room = "1002";
  visitor.enter();
  // As the host here he takes a seat at once. In a room where he is a guest, the same request
  // without the host's yes gives 403.
  EXPECT_EQ(visitor.code("v2/wolf/mic/start", Value::map({{"flag", 1}, {"seatid", 1}})), 0);
  EXPECT_THAT(visitor.pushes(), ElementsAre(Pair(516, "10001")));

  // Lets a guest queue up directly in the room, as no phone speaks for him. After 5 seconds the
  // queue is still the only news, whereas in 1001 the host had answered a request within 2.
  visitor.service.room("1002")->apply("4", 0);
  visitor.wait(5);
  EXPECT_THAT(visitor.pushes(), ElementsAre(Pair(512, ""))) << "only the host lets people up";
  visitor.ask("v2/wolf/mic/invite", Value::map({{"remoteid", "4"}, {"flag", 14}, {"inviteFrom", "queue"}}));
  EXPECT_THAT(visitor.pushes(), ElementsAre(Pair(516, "4"), Pair(512, "")));
  visitor.ask("v2/wolf/mic/switchManage", Value::map({{"remoteid", "4"}, {"status", 0}}));
  visitor.ask("v2/wolf/video/switch", Value::map({{"remoteid", "4"}, {"status", 0}}));
  visitor.ask("v2/wolf/video/switch", Value::map({{"status", 0}}));
  // The three requests above have piled up their pushes. "3" is the state of a microphone or
  // camera that the host has closed for somebody else, "2" that of one closed by its owner.
  EXPECT_THAT(visitor.pushes(), ElementsAre(Pair(520, "3"), Pair(531, "3"), Pair(531, "2")))
      << "who closed it may open it again";
  visitor.ask("v2/wolf/mic/down", Value::map({{"remoteid", "4"}, {"flag", 14}}));
  EXPECT_THAT(visitor.pushes(), ElementsAre(Pair(518, "4")));

  // Asks for the first two people; one remains for the next page.
  const Value first =
      visitor.ask("v2/wolf/list/online", Value::map({{"index", 0}, {"count", 2}, {"filter", 3}}))["data"];
  EXPECT_EQ(first["lists"][0]["kanuid"].text() + " of more: " + first["remain"].text(), "4 of more: 1");
}

TEST(GameService, tellsPingsOfAnotherVoiceServer) {
  Visitor visitor;
  visitor.enter();
  // Changes the room that the service itself uses. The ping still names server 1, which was right
  // before, so the pong must refuse it and name the server to go to.
  visitor.service.room("1001")->info().part("server").set("server_type", 3);
  const Value pong = visitor.send("PI", Value::map({{"server_type", 1}}));
  EXPECT_EQ(pong["ec"].num(), 473);
  EXPECT_EQ(pong["secretInfo"]["serverType"].num(), 3);
}

TEST(GameService, remembersWhatIsGivenAndSwitched) {
  Visitor visitor;
  visitor.enter();
  // The switch is told in two different answers; joining both shows that they agree after a
  // change.
  const auto fans = [&visitor] {
    return visitor.ask("v2/wolf/list/pending")["data"]["seat"]["fans_switch"].text() +
           visitor.ask("v2/wolf/setting/getSwitch")["data"]["fans_switch"].text();
  };
  EXPECT_EQ(fans(), "11");
  visitor.ask("v2/wolf/setting/setSwitch", Value::map({{"type", "fans_switch"}, {"status", 0}}));
  EXPECT_EQ(fans(), "00");

  const Value before = visitor.ask("v2/wolf/host/getClawInfo")["data"];
  EXPECT_EQ(before["host"]["kanuid"].text(), "2");
  const Value after = visitor.ask("v2/wolf/host/giveClawV2", Value::map({{"num", 5}, {"host_id", "2"}}))["data"];
  EXPECT_EQ(before["claw_num"].whole() - after["claw_num"].whole(), 5);
  // No time passes between the two requests, as the test doesn't wait, yet the second stamp must
  // be later than the first.
  EXPECT_GT(after["time_stamp"].num(), before["time_stamp"].num());
  EXPECT_NE(visitor.code("v2/wolf/host/giveClawV2", Value::map({{"num", 500}, {"host_id", "2"}})), 0);
  // The receiver is the person himself, so this fails although one claw would be affordable.
  EXPECT_NE(visitor.code("v2/wolf/host/giveClawV2", Value::map({{"num", 1}, {"host_id", "10001"}})), 0);

  visitor.received.clear();
  visitor.ask("v2/wolf/game/sendBarrage", Value::map({{"text", "hello"}}));
  ASSERT_EQ(visitor.received.size(), 1u);
  EXPECT_EQ(visitor.received[0]["text"].text() + visitor.received[0]["type"].text(), "hello1") << "it flies too";
}

// Pages say what a gift costs, and the service takes it.
TEST(GameService, takesWhatAnOfferNames) {
  Visitor visitor;
  const auto coins = [&] { return visitor.ask("v2/wolf/user/getBalance")["data"]["balance"].num(); };
  int offers = 0;
  Value receiver;
  // Buys one of the offered gifts and compares the drop in the balance with the price that the
  // offer named. The assertion leaves just this helper, and such an offer isn't counted.
  const auto expectPrice = [&](const Value& id, const Value& price) {
    ASSERT_TRUE(id && price);
    const double before = coins();
    const Value gift = Value::map({{"gift_id", id}, {"num", 1}, {"remote_id", receiver}});
    EXPECT_EQ(visitor.code("v1/vgift/service/sendGift", gift), 0);
    EXPECT_EQ(before - coins(), price.num()) << id.text();
    ++offers;
  };
  for (const char* id : {"1001", "1002", "1007", "1021", "1023"}) {
    Room& room = visitor.visit(id);
    receiver = room.people()[0]["kanuid"];  // who has come last is the person herself
    const Value extra = visitor.ask("v2/wolf/room/extraInfo")["data"];
    for (const Value& activity : extra["activities_web"].items()) {
      if (const Value gift = activity["giftInfo"]) expectPrice(gift["id"], gift["price"]);
    }
    if (const Value gift = extra["guild_accompany_gift"]) expectPrice(gift["gift_id"], gift["price"]);
    if (const Value gift = room.rules()["queue_gift"]) expectPrice(gift["candidateGiftId"], gift["candidateGiftPrice"]);
  }
  // The receiver is still the one from the last room of the loop, where the visitor still is.
  for (const auto& [use, gift] : visitor.ask("v2/wolf/room/getGiftInfo")["data"]["gift_config"].entries())
    expectPrice(gift["id"], gift["price"]);
  // Guards the loops above: were the offers missing from the answers, nothing would be bought and
  // nothing could fail.
  EXPECT_GT(offers, 15);

  constexpr std::string_view Home = "v2/wolf/novice/home", Buy = "v2/wolf/novice/buy";
  const Value bag = visitor.ask(Home)["data"], main = bag["gift"][0];
  EXPECT_EQ(bag["balance"].num(), coins());
  visitor.ask(Buy);
  // The price is for a single piece, so the bag costs price times number, and the balance shown on
  // the page must be the one it is taken from.
  EXPECT_EQ(coins(), bag["balance"].num() - main["price"].num() * main["num"].num());
  const double left = coins();
  EXPECT_EQ(visitor.code(Buy), 409) << "one for each newcomer";
  // A refused purchase must not cost anything.
  EXPECT_EQ(coins(), left);

  Visitor poor;
  poor.enter();
  // Spends so much that what is left doesn't pay for the bag. Had this gift been refused, the
  // purchase would succeed and the expectation fail.
  poor.ask("v1/vgift/service/sendGift", Value::map({{"gift_id", "302"}, {"num", 1776}, {"remote_id", "3"}}));
  EXPECT_EQ(poor.code(Buy), 508);
}

TEST(GameService, hidesNoRoomBehindAnother) {
  std::set<std::string> numbers;
  // Reads the data files without a service, since two files with the same number could not both be
  // found by it afterwards.
  for (const Value& room : readFolder(ServiceSettings().data + "/rooms")) {
    const std::string number = room["info"]["roomid"].text();
    EXPECT_TRUE(numbers.insert(number).second) << number << " stands in two files";
  }
}

TEST(GameService, callsPlayersWhileOneCanSitDown) {
  Visitor visitor(true);
  visitor.room = "1101";
  visitor.enter();
  // Chats up to three times and looks for the line that says one player is missing. The list is
  // emptied once at the start, so a call from an earlier use can't count, while a late line within
  // this use still does.
  const auto isCalled = [&visitor] {
    visitor.received.clear();
    for (int i = 0; i < 3; ++i) {
      visitor.send("msg", Value::map({{"type", "0"}, {"text", "hi"}}));
      visitor.wait(3);
      for (const Value& line : visitor.received) {
        if (line["text"].text().find("还差一位玩家") != std::string::npos) return true;
      }
    }
    return false;
  };
  EXPECT_TRUE(isCalled());
  // Takes the last free seat directly; from then on nobody may be called.
  ASSERT_TRUE(visitor.service.room("1101")->sit("10001", {1001, 3}));
  EXPECT_FALSE(isCalled()) << "all seats are taken";
}

TEST(GameService, letsOwnersAppointThePerson) {
  Visitor visitor(true);
  visitor.room = "1009";
  visitor.enter();
  visitor.wait(460);  // two rounds
  std::string changes;
  for (const Value& packet : visitor.received) {
    if (packet["eventid"].whole() != 525) continue;
    changes += packet["kanuid"].text() + (packet["status"].whole() == 1 ? "+ " : "- ");
    // The time must be a calendar time in seconds, not a missing or zero value.
    EXPECT_GT(packet["time"].whole(), 1'700'000'000);
  }
  // Person 4 is appointed and dismissed in both rounds, but the visitor is appointed once: he
  // still manages the room when the second round comes, so it has nothing to tell about him.
  EXPECT_EQ(changes, "4+ 10001+ 4- 4+ 4- ");
  EXPECT_TRUE(visitor.service.room("1009")->managedBy("10001"));
}

TEST(GameService, isFullOfLife) {
  Visitor visitor(true);
  std::string spoke;
  // Declared after the visitor and the text that the listener fills, so it ends before either of
  // them.
  Lifetime life;
  visitor.service.onVoices(life, [&](const std::vector<Voice>& voices) {
    for (const Voice& voice : voices) {
      // Notes a person at the first sound above zero and not again, so the text keeps the order in
      // which people first spoke. The comparison at the end depends on that order being the same
      // in each run.
      if (voice.volume > 0 && spoke.find(std::to_string(voice.uid)) == spoke.npos)
        spoke += std::to_string(voice.uid) + ' ';
    }
  });
  // Errors inside the loop's own work would not reach the test otherwise; this turns them into
  // failures.
  visitor.loop.onError = [](std::string_view what) { ADD_FAILURE() << what; };
  visitor.enter();
  visitor.wait(180);

  std::map<int, int> counts;
  int lines = 0;
  for (const Value& packet : visitor.received) {
    ++counts[static_cast<int>(packet["eventid"].whole())];
    lines += packet["_"].text() == "msg";
  }
  for (int event : {510, 511, 512, 516, 518, 520, 536}) EXPECT_GE(counts[event], 2) << event;
  EXPECT_EQ(counts[547], 1) << "nobody is invited again and again";
  EXPECT_GE(lines, 12);
  EXPECT_EQ(spoke, "12 13 14 15 17 ");
  EXPECT_LE(visitor.service.room("1001")->people().size(), 7) << "each round finds the room much as the last did";
}

}  // namespace
}  // namespace kx::service
