/*
 * Drives a simulated phone against a local game service and checks whether the user's own
 * microphone is open in the game rooms. The tests open a room's page, change seats or microphones
 * by taps or directly on the service's room, and advance the simulated time so that both sides can
 * catch up. The verdict comes from the phone's recorded media calls, and some tests also compare
 * the mic_status in the room's seats, which is what the others are told. Tests that go through
 * several rooms or cases mostly close the page at the end of each turn, since phone and service
 * are shared by all turns of one test.
 */
#include <gtest/gtest.h>

#include "game_room/pages.h"
#include "local_service/GameService.h"
#include "local_service/UnsteadyLine.h"
#include "local_service/attach.h"
#include "local_service/core/wayTo.h"
#include "local_service/games/auction/auction.h"
#include "local_service/games/blind_date/blindDate.h"
#include "local_service/games/couple_show/coupleShow.h"
#include "local_service/room/Game.h"
#include "local_service/room/Room.h"
#include "local_service/room/gifts.h"
#include "local_service/room/loveHut.h"
#include "platform/services/HostEventChannel.h"
#include "platform/services/HostNavigator.h"
#include "platform/services/HostUserProfile.h"
#include "platform/services/TextStore.h"
#include "platform/simulated/TestHost.h"

namespace kx::room {
namespace {

// Sent as the eventid beside a copy of the room's info, to stand for a whole record that arrives
// in the middle of something else.
constexpr int RoomSynced = 526;

// Whole visits: the others must not hear somebody who has no seat, or does not know that they do.
class OwnMicrophone : public testing::Test {
 protected:
  OwnMicrophone() { addGameRoomPages(phone.host); }
  void enter(std::string_view room) {
    phone.open("KXWolfMain.vela", Value::map({{"roomid", room}}));
    phone.advance(2);
  }
  bool isOpen() const { return isOpen(phone); }
  // A failed ASSERT leaves only this helper, not the test that calls it. The last one makes sure
  // that the case starts with an open microphone, so that a later closed one is a real change.
  void leadRoom1002() {
    enter("1002");
    ASSERT_TRUE(service->room("1002")->sit(phone.host.user.id, {service::SeatPlace::Host, 1}));
    phone.advance(1);
    ASSERT_TRUE(isOpen());
  }
  // Opens the menu first and gives it half a second before the item is looked for. The caller has
  // to advance the time afterwards for the choice to take effect.
  void chooseForAll(std::string_view item) {
    phone.tap("房间控制");
    phone.advance(0.5);
    phone.tap(item);
  }
  // Returns the service's own room, so that a test can act for the others while the phone looks
  // on. The preference has to be there before the page opens. The start is checked with EXPECT,
  // because a fatal ASSERT needs a function that returns void.
  service::Room& comeToAuction(const char* id) {
    phone.host.preferences.set("kx_wolf_lrmm_v2_guide_show", "1");
    enter(id);
    service::Room& room = *service->room(id);
    EXPECT_TRUE(service::auction::start(room, "3", "1", "1", bear));
    room.game->sync();
    phone.advance(5);
    return room;
  }
  void giveBear() {
    phone.tapPicture("gift_bear");
    phone.advance(1);
    // The question offers not to come again today, so a later gift may go through without it.
    // Hence the look before the tap.
    if (phone.shows("确认，今日不再提示")) phone.tap("确认，今日不再提示");
    phone.advance(1);
  }
  // Reads the recorded calls from the newest back, and the first muteLocal for stream 0 decides:
  // after mute=true and then mute=false it is open. Calls for other streams are passed over.
  // Without such a call it counts as closed, so a test that expects a closed microphone should
  // first have seen it open, or the join.
  static bool isOpen(const TestHost& phone) {
    for (auto call = phone.calls.rbegin(); call != phone.calls.rend(); ++call) {
      if (call->name == "media.muteLocal" && call->arguments["stream"].num() == 0)
        return !call->arguments["mute"].flag();
    }
    return false;
  }

  const Value bear = service::giftRecord("303");
  TestHost phone;
  // Has to stay below phone: members are built in the order of their declaration, and serve()
  // needs the finished phone.
  std::shared_ptr<service::GameService> service = service::serve(phone);
};

// He sits down before the first stage and chooses nobody. The stages then take his seat away
// without a request from his phone, so the closing has to follow from the room's news alone.
TEST_F(OwnMicrophone, closesWhenAStageTakesTheSeat) {
  enter("1014");
  service::Room& show = *service->room("1014");
  show.enterStage(0);
  ASSERT_TRUE(show.sit(phone.host.user.id, {show.seats().gameFlag(), 0}));
  phone.advance(1);
  ASSERT_TRUE(isOpen());
  // In each of the three stages 3 and 4 choose each other, which leaves them as a couple and him
  // without a partner.
  for (int stage = 1; stage <= 3; ++stage) {
    service::couple_show::goOn(show);
    service::couple_show::choose(show, "3", "4");
    service::couple_show::choose(show, "4", "3");
  }
  phone.advance(1);
  ASSERT_FALSE(show.seats().placeOf(phone.host.user.id)) << "only couples stay";
  EXPECT_FALSE(isOpen());
}

// In these rooms a seat alone doesn't open the microphone; it is open only between press and
// release.
TEST_F(OwnMicrophone, isOpenAsLongAsTheTalkButtonIsHeld) {
  for (const char* id : {"1101", "1105"}) {
    enter(id);
    service::Room& table = *service->room(id);
    ASSERT_TRUE(table.sit(phone.host.user.id, {table.seats().gameFlag(), 0}));
    phone.advance(1);
    EXPECT_FALSE(isOpen()) << id;
    bool staysOpen = false;
    PageHost& page = phone.page();
    // The press below lasts a second of simulated time and returns only after the release, so what
    // happens meanwhile is put on the page's clock beforehand: the record comes at 0.5, and the
    // look at the microphone at 0.9 is still before the release.
    page.after(0.5, page.life(), [&] { service->push(id, table.info().clone().set("eventid", RoomSynced)); });
    page.after(0.9, page.life(), [&] { staysOpen = isOpen(); });
    phone.press(phone.find("按住说话")->frameInWindow().center(), 1);
    EXPECT_TRUE(staysOpen) << id << ": the room's record has come meanwhile";
    EXPECT_FALSE(isOpen()) << id;
    page.close();
    phone.advance(1);
  }
}

// The finger's end reaches the new page; the room below it stays in sight.
TEST_F(OwnMicrophone, closesWhenAnotherPageCoversTheTalkButton) {
  enter("1105");
  ASSERT_TRUE(service->room("1105")->sit(phone.host.user.id, {service->room("1105")->seats().gameFlag(), 0}));
  phone.advance(1);
  // An empty page is enough, as it only has to cover the room. Its name is the one that the link
  // below gives as its target.
  phone.host.navigator.add("Sheet.vela", [](PageHost&) { return std::make_unique<Page>(); });
  PageHost& room = phone.page();
  bool wasOpen = false;
  // Opens the sheet 0.3 seconds into a press of one second, so the release comes when the room is
  // no longer the top page. wasOpen is read just before, to show that the press had taken effect.
  room.after(0.3, room.life(), [&] {
    wasOpen = isOpen();
    phone.host.navigator.open(R"({"m": {"a": "goto_Half_ScrollBase", "t": "Sheet.vela", "prm": "{}"}})");
  });
  phone.press(phone.find("按住说话")->frameInWindow().center(), 1);
  // Without this, a sheet that failed to open would go unnoticed: the ordinary release would close
  // the microphone as well.
  ASSERT_NE(&phone.page(), &room);
  EXPECT_TRUE(wasOpen);
  EXPECT_FALSE(isOpen());
}

// He has waited for a seat, and looks at another page meanwhile.
TEST_F(OwnMicrophone, isHeardOfAboveAnotherPage) {
  for (const bool isElsewhere : {false, true}) {
    enter("1001");
    service::Room& chat = *service->room("1001");
    if (isElsewhere) phone.openEmpty();
    // Only what is said after he gets the seat may count below.
    phone.toasts.clear();
    ASSERT_TRUE(chat.sit(phone.host.user.id, {chat.seats().gameFlag(), 0}));
    phone.advance(1);
    EXPECT_TRUE(isOpen());
    // The bool serves as the vector's length: no toast while the room's page is on top, exactly
    // one when another page covers it.
    EXPECT_EQ(phone.toasts, std::vector<std::string>(isElsewhere, "您已上麦，房间内的玩家可以听到您的发言"));
    // Frees the seat, so that the second turn can sit down on it again.
    chat.stand(phone.host.user.id);
  }
}

// A link opens the hut anew, and the server hasn't heard yet that he has closed it.
TEST_F(OwnMicrophone, staysClosedInTheHutToWhichALinkLeadsHimAgain) {
  const std::string& me = phone.host.user.id;
  const Value person = Value::map({{"kanuid", me}, {"uid", Value(me).whole(1)}, {"name", "我"}, {"sex", "F"}});
  service::love_hut::moveIn(*service->room("1013"), person, service->room("1012")->find("3"));
  const Value hut = Value::map({{"entry", "loveSmallRoom"}, {"roomid", "1013"}, {"parentRoomId", "1012"}});
  phone.open("KXWolfMain.vela", hut);
  phone.advance(2);
  ASSERT_TRUE(isOpen());
  // With this request failing, the service still takes the microphone for open. When the hut opens
  // again, only the phone itself can know that he has closed it.
  phone.http.fail("v2/wolf/cabin/voiceSwitch");
  for (int tap = 0; tap < 2; ++tap) {  // the first one opens the menu
    phone.tapPicture("mic_on");
    phone.advance(1);
  }
  ASSERT_FALSE(isOpen());
  // The same link again, without closing the first page. The five seconds leave time for the
  // service's outdated record to arrive and do its harm.
  phone.open("KXWolfMain.vela", hut);
  phone.advance(5);
  EXPECT_FALSE(isOpen());
  // The picture has to agree with the sound, or he would believe that he is heard.
  EXPECT_TRUE(phone.findPicture("mic_off"));
}

// The host brings two together, and their hut opens by itself. There nobody keeps a microphone locked.
TEST_F(OwnMicrophone, staysClosedInTheHutToWhichAShowLeadsHim) {
  const std::string& me = phone.host.user.id;
  // isLocked is the host's doing, closesIt his own, and isHeardOf tells whether his request
  // reaches the service. Only the first row goes into the hut with an open microphone.
  constexpr struct {
    const char *name, *partner;
    bool isLocked, closesIt, isHeardOf;
  } cases[] = {{"he is heard", "3", false, false, true},
               {"the host has silenced all", "6", true, false, true},
               {"he has closed it", "7", false, true, true},
               {"the service hasn't heard that he has closed it", "59", false, true, false}};
  for (const auto& each : cases) {
    SCOPED_TRACE(each.name);
    enter("1012");
    service::Room& show = *service->room("1012");
    const service::SeatPlace center{show.seats().gameFlag(), 1};
    // Clears whoever holds place 1, and then takes the partner from wherever he may sit, so that
    // the two can be put side by side on places 1 and 2.
    show.stand(show.seats().at(center)["kanuid"].text());
    show.stand(each.partner);
    ASSERT_TRUE(show.sit(each.partner, center) && show.sit(me, {center.flag, 2}));
    phone.advance(1);
    ASSERT_TRUE(isOpen());
    if (each.isLocked) show.switchMicrophones({me, each.partner}, service::MediaLocked);
    if (!each.isHeardOf) phone.http.fail("v2/wolf/mic/switchManage");
    if (each.closesIt) phone.tap({303, 787});  // its button
    phone.advance(1);
    const bool wasOpen = isOpen();
    ASSERT_EQ(wasOpen, !each.isLocked && !each.closesIt);
    service::blind_date::match(show, me);
    // Long enough for the hut to open without a tap.
    phone.advance(10);
    ASSERT_TRUE(phone.shows("0/1314")) << "the hut";
    EXPECT_EQ(isOpen(), wasOpen);
    // Skipped when he came in open. Otherwise he must be able to open it himself, also after the
    // host's lock in the show: the lock keeps it closed on arrival but doesn't bind him here.
    for (int tap = 0; tap < 2 && !wasOpen; ++tap) {  // the first one opens the menu
      phone.tapPicture("mic_off");
      phone.advance(1);
    }
    EXPECT_TRUE(isOpen());
    phone.page().close();
    phone.advance(1);
  }
}

// Whoever bids from a seat of honour is seen twice. His next phone knows only what the room says of him.
TEST_F(OwnMicrophone, staysClosedOnBothSeatsOfABidder) {
  constexpr int SeatsOfHonour = 3;
  const std::string& me = phone.host.user.id;
  const Value gift = Value::map({{"id", "301"}, {"price", 10}});
  for (const char* id : {"1017", "1117"}) {
    // The two rooms stand for the two orders: in 1117 he bids and then closes his microphone, in
    // 1017 he closes it and then bids. The string_view makes this a comparison of text, not of
    // pointers.
    const bool bidsFirst = id == std::string_view("1117");
    SCOPED_TRACE(bidsFirst);
    // A second phone on the same service, opened for the first time after he has closed the
    // microphone. It has no memory of that tap.
    TestHost next;
    const UnsteadyLine line(next, service);
    addGameRoomPages(next.host);
    for (const TestHost* each : {&phone, &next}) each->host.preferences.set("kx_wolf_lrmm_v2_guide_show", "1");
    enter(id);
    service::Room& room = *service->room(id);
    const auto bid = [&] { ASSERT_TRUE(service::auction::bid(room, room.find(me), "3", gift, 1)); };
    ASSERT_TRUE(room.sit(me, {SeatsOfHonour, 0}));
    ASSERT_TRUE(service::auction::start(room, "3", "1", "1", gift));
    if (bidsFirst) bid();
    phone.advance(5);
    ASSERT_TRUE(isOpen());
    phone.tap({303, 787});  // its button
    phone.advance(1);
    ASSERT_FALSE(isOpen());
    if (!bidsFirst) bid();
    next.open("KXWolfMain.vela", Value::map({{"roomid", id}}));
    // Twelve steps of 0.25 make three seconds. The phones take turns, so that neither runs far
    // ahead of the other.
    for (int moment = 0; moment < 12; ++moment) phone.advance(0.25), next.advance(0.25);
    // A phone that never joined would count as closed too, so the check below means something only
    // after this one.
    ASSERT_EQ(next.count("media.join"), 1);
    EXPECT_FALSE(isOpen(next));
  }
}

// His gift gives him a seat among the bidders. On a seat of honour, too, the others see him as silent as he is.
TEST_F(OwnMicrophone, staysClosedUntilABidderOpensItHimself) {
  const std::string& me = phone.host.user.id;
  service::Room& room = comeToAuction("1017");
  giveBear();
  ASSERT_TRUE(room.speaker(me));
  EXPECT_FALSE(isOpen());
  ASSERT_TRUE(room.sit(me, {3, 0}));
  phone.advance(1);
  EXPECT_FALSE(isOpen());
  // The second seat must not start with an open status of its own, or the others would see him as
  // open while his phone is silent.
  EXPECT_EQ(room.seats().find(me)["mic_status"].whole(), service::MediaClosed);
  phone.tap({303, 787});  // its button
  phone.advance(1);
  EXPECT_TRUE(isOpen());
  EXPECT_EQ(room.seats().find(me)["mic_status"].whole(), service::MediaOpen);
}

// Three others give more, and he has no seat any more. Then he gives again.
TEST_F(OwnMicrophone, staysClosedWhenAnOutbidBidderGivesAgain) {
  const std::string& me = phone.host.user.id;
  for (const char* id : {"1017", "1117"}) {
    const bool hasSatBeside = id == std::string_view("1117");
    SCOPED_TRACE(hasSatBeside ? "he was a guest of honour, and has got up" : "he had opened it as a bidder");
    service::Room& room = comeToAuction(id);
    // In 1017 the left side is already true, so he isn't seated here and has only the seat that
    // his gift brings.
    ASSERT_TRUE(!hasSatBeside || room.sit(me, {3, 0}));
    giveBear();
    if (!hasSatBeside) phone.tap({303, 787});  // its button
    phone.advance(1);
    ASSERT_TRUE(isOpen());
    // Three others with three bears each against his one push him out. The three that he gives
    // later make four in all, which brings him back.
    for (const char* other : {"4", "5", "6"}) service::auction::bid(room, room.find(other), "3", bear, 3);
    // His place of honour doesn't depend on gifts, so he has to leave it himself to be without a
    // seat.
    if (hasSatBeside) room.stand(me);
    phone.advance(1);
    ASSERT_FALSE(isOpen());
    for (int bears = 0; bears < 3; ++bears) giveBear();
    ASSERT_TRUE(room.speaker(me));
    // Having been open on the seat he lost is no consent for the new one.
    EXPECT_FALSE(isOpen());
    phone.page().close();
    phone.advance(1);
  }
}

// The host has closed his microphone before three others give more.
TEST_F(OwnMicrophone, staysLockedWhenAnOutbidBidderGivesAgain) {
  const std::string& me = phone.host.user.id;
  service::Room& room = comeToAuction("1017");
  giveBear();
  // The lock has to outlast the loss of the seat: he comes back by his gifts, and even his own
  // button doesn't open the microphone then.
  room.switchMicrophones({me}, service::MediaLocked);
  for (const char* other : {"4", "5", "6"}) service::auction::bid(room, room.find(other), "3", bear, 3);
  for (int bears = 0; bears < 3; ++bears) giveBear();
  ASSERT_TRUE(room.speaker(me));
  phone.tap({303, 787});  // its button
  phone.advance(1);
  EXPECT_FALSE(isOpen());
}

// He has closed it, and the host has let all speak since. He doesn't wait until he is led to his hut.
TEST_F(OwnMicrophone, staysClosedInTheHutOnWhichHeTaps) {
  const std::string& me = phone.host.user.id;
  enter("1012");
  service::Room& show = *service->room("1012");
  const service::SeatPlace center{show.seats().gameFlag(), 1};
  show.stand(show.seats().at(center)["kanuid"].text());
  show.stand("3");
  ASSERT_TRUE(show.sit("3", center) && show.sit(me, {center.flag, 2}));
  phone.advance(1);
  phone.tap({303, 787});  // its button
  phone.advance(1);
  // Locked and then open again, as when the host silences him and lets him speak. The host's
  // opening lifts only the host's closing, so his own still holds.
  for (const auto status : {service::MediaLocked, service::MediaOpen}) show.switchMicrophones({me}, status);
  phone.advance(1);
  ASSERT_FALSE(isOpen());
  service::blind_date::match(show, me);
  // Just a second, where the test that waits to be led takes ten: here he is to reach the hut by
  // his own tap.
  phone.advance(1);
  for (int tap = 0; tap < 2; ++tap) {  // the first one closes the couple's card
    phone.tap("zire");
    phone.advance(1);
  }
  phone.tapPicture("hut_glow");
  phone.advance(2);
  ASSERT_TRUE(phone.shows("0/1314")) << "the hut";
  EXPECT_FALSE(isOpen());
}

// A round keeps his seat while he looks into two other rooms, and its host lets all speak meanwhile.
TEST_F(OwnMicrophone, staysClosedOnTheSeatThatWaitsForHim) {
  const std::string& me = phone.host.user.id;
  service::Room& show = *service->room("1023");
  const service::SeatPlace any{show.seats().gameFlag(), 0};
  // Asks for another room by an event while he is still in this one, and agrees if a question
  // comes up. The other way, enter(), opens the room straight away.
  const auto jump = [this](const char* room) {
    phone.host.events.post("close_wolfgame_room", eventMessage(Value::map({{"msg", service::wayTo(room)}})));
    phone.advance(2);
    if (phone.shows("前往")) phone.tap("前往");
    phone.advance(2);
  };
  for (const bool asks : {false, true}) {
    for (const bool isOver : {false, true}) {
      SCOPED_TRACE(std::string(asks ? "asked before he leaves it" : "by a link") + (isOver ? ", after the round" : ""));
      enter("1023");
      ASSERT_TRUE(show.sit(me, any));
      show.enterStage(1);
      phone.advance(1);
      phone.tap({303, 787});  // its button
      phone.advance(1);
      ASSERT_FALSE(isOpen());
      for (const char* other : {"1018", "1001"}) asks ? jump(other) : enter(other);
      // He is now in 1001, while 1023 still holds his place. Both must be true, or the rest would
      // test an ordinary return.
      ASSERT_TRUE(service->room("1001")->find(me) && show.seats().isKeptFor(me));
      show.switchMicrophones({me}, service::MediaOpen);
      // After the round the kept seat is given up, so what he comes back to is a new one.
      if (isOver) show.enterStage(0), show.freeKeptSeats();
      enter("1023");
      if (isOver) {
        show.seats().put(show.find(me), *show.seats().free(any));  // his phone only hears of it with the whole record
        show.game->sync();
        phone.advance(1);
      }
      // On the kept seat his own closing still counts, though the host has opened all. On the new
      // seat after the round it doesn't, and he is heard.
      EXPECT_EQ(isOpen(), isOver);
      phone.page().close();
      phone.advance(1);
      // The same room serves all four turns, so it goes back to its first stage with no seat kept.
      show.enterStage(0);
      show.freeKeptSeats();
    }
  }
}

// He leads the room, and is heard. What he has closed alone, only he opens.
TEST_F(OwnMicrophone, opensWithAllOthersWhenHeHadClosedThemAll) {
  // The first two are the texts of the menu's items and are tapped as they stand. The other two
  // are only marks for the loop below.
  constexpr std::string_view CloseAll = "全关麦", OpenAll = "全开麦", OwnButton = "own", OthersOpenAll = "others";
  const struct {
    const char* name;
    std::vector<std::string_view> steps;
    bool isHeard;
  } cases[] = {{"he closes and opens all", {CloseAll, OpenAll}, true},
               {"somebody else opens all", {CloseAll, OthersOpenAll}, false},
               {"... and then he does", {CloseAll, OthersOpenAll, OpenAll}, true},
               {"he had closed his own before", {OwnButton, CloseAll, OpenAll}, false},
               {"he has opened and closed his own since", {CloseAll, OwnButton, OwnButton, OpenAll}, false}};
  const std::string& me = phone.host.user.id;
  service::Room& room = *service->room("1002");
  for (const auto& [name, steps, isHeard] : cases) {
    leadRoom1002();
    for (const std::string_view step : steps) {
      if (step == OwnButton) {
        phone.tap({303, 787});
      } else if (step == OthersOpenAll) {
        room.switchMicrophones(room.seats().users(), service::MediaOpen);
      } else {
        chooseForAll(step);
      }
      phone.advance(1);
    }
    EXPECT_EQ(isOpen(), isHeard) << name;
    // What the others are told has to match what his phone does, in the silent cases as well as in
    // the open ones.
    EXPECT_EQ(room.seats().find(me)["mic_status"].whole() == service::MediaOpen, isHeard) << name << ", for the others";
    room.stand(me);
    phone.page().close();
    phone.advance(1);
  }
}

// His requests go through, also while the line for the room's news is broken.
TEST_F(OwnMicrophone, closesWithAllOthersWhenTheServerHasAgreed) {
  // Being static, they can be used in the lambdas below without being captured.
  static constexpr const char *OwnPath = "v2/wolf/mic/switchManage", *AllPath = "v2/wolf/mic/allControl";
  const std::string& me = phone.host.user.id;
  service::Room& room = *service->room("1002");
  const auto closeAll = [this] { chooseForAll("全关麦"); };
  const auto openAll = [this] { chooseForAll("全开麦"); };
  const auto useOwnButton = [this] { phone.tap({303, 787}); };
  // Made unreachable before it is broken off, so that a new attempt finds no line either.
  const auto loseNews = [this] { phone.sockets.reachable = false, phone.sockets.breakOff(); };
  // Steps are one second apart, so with five seconds of delay the next step happens before the
  // answer to this one.
  const auto waitForAnswers = [this] { phone.http.delay = 5; };
  const auto changeSeat = [&] { room.stand(me), room.sit(me, {room.seats().gameFlag(), 0}); };
  const auto loseOwn = [this] { phone.http.fail(OwnPath); };
  const auto loseAll = [this] { phone.http.fail(AllPath); };
  // The news may be lost while the requests still arrive, so the answer alone has to close the
  // microphone, and a failed request must leave it as it was. An answer that comes after a change
  // of seat belongs to the old seat, so the new one stays open.
  const struct {
    const char* name;
    std::vector<std::function<void()>> steps;
    bool isHeard;
  } cases[] = {{"the news are lost", {loseNews, closeAll}, false},
               {"... and he had used his own button", {useOwnButton, useOwnButton, loseNews, closeAll}, false},
               {"... and he had closed and opened all", {closeAll, openAll, loseNews, closeAll}, false},
               {"... and he opens all again", {loseNews, closeAll, openAll}, true},
               {"he has got another seat before the answer", {waitForAnswers, closeAll, changeSeat}, true},
               {"the server hasn't heard that he has opened his own",
                {useOwnButton, loseOwn, loseNews, useOwnButton, closeAll},
                false},
               {"it fails", {loseAll, loseNews, closeAll}, true},
               {"it fails, and so has closing his own", {loseOwn, useOwnButton, loseAll, closeAll}, false}};
  for (const auto& [name, steps, isHeard] : cases) {
    leadRoom1002();
    for (const auto& step : steps) step(), phone.advance(1);
    // Looked at twice: here while the trouble lasts, and again when the line is back and late
    // answers and news have come in.
    EXPECT_EQ(isOpen(), isHeard) << name;
    phone.sockets.reachable = true;
    phone.http.delay = 0;
    // Puts the service's own answers back in place of the failures, also for the next case.
    for (const char* path : {OwnPath, AllPath})
      phone.http.on(path, [this](const auto& asked) { return service->answer(asked.path, asked.params); });
    // Twice the longest delay, so that an answer still under way arrives before the second look.
    phone.advance(10);
    EXPECT_EQ(isOpen(), isHeard) << name << ", when all has come";
    EXPECT_EQ(room.seats().find(me)["mic_status"].whole() == service::MediaOpen, isHeard) << name << ", for the others";
    room.stand(me);
    phone.page().close();
    phone.advance(1);
  }
}

// While the password is still asked for he isn't in the room. The end of a call resumes the sound,
// and that must not join him to it by a back door.
TEST_F(OwnMicrophone, isNotInALockedRoomAfterACall) {
  enter("1003");
  ASSERT_TRUE(phone.shows("请输入密码"));
  phone.host.events.post("wolf_game_media_pause", Value::map());
  phone.host.events.post("wolf_game_media_resume", Value::map());
  phone.advance(1);
  EXPECT_EQ(phone.count("media.join"), 0);
}

}  // namespace
}  // namespace kx::room
