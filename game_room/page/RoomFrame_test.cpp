/*
 * Tests the room page as a whole: a real KXWolfRoomMain runs on a simulated phone against a local
 * service, and the tests look at frames, pictures, events and requests. Time moves only through
 * advance(), so the numbers of seconds decide which delays and answers have passed. Tests of the
 * layout compare regions with each other or with the screen's size; the later ones follow taps,
 * sharing, gifts and bubbles over time.
 */
#include "game_room/page/RoomFrame.h"

#include <gmock/gmock.h>

#include "foundation/events/EventBus.h"
#include "foundation/people/Person.h"
#include "game_room/core/LayerManager.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/RoomSettings.h"
#include "game_room/core/actions/userCards.h"
#include "game_room/core/api/GiftSender.h"
#include "game_room/core/defs/GameMode.h"
#include "game_room/core/defs/MessageID.h"
#include "game_room/core/events/CardEvents.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/page/KXWolfRoomMain.h"
#include "game_room/parts/dock/chatKeyboard.h"
#include "local_service/attach.h"
#include "local_service/room/Room.h"
#include "platform/services/HostShare.h"
#include "platform/services/HostSystem.h"
#include "platform/services/HostWolfBridge.h"
#include "platform/simulated/TestHost.h"
#include "platform/values/Json.h"

namespace kx::room {
namespace {

// A room page whose parts can be reached.
struct OpenRoom {
  // The order of the members matters: the screen's size is set on the phone and the service
  // answers before the room and the page are made. `life` comes last and so ends first, which ends
  // the subscription before `cards` is destroyed.
  explicit OpenRoom(Os os = Os::Android, Size itsScreen = {375, 812}, const char* id = "1001")
      : phone(os), screen(phone.host.system.screen = itsScreen) {
    // Set for both systems, though only iOS is expected to keep these 34 points free.
    phone.host.wolf.homeBarHeight = [] { return 34.; };
    main.init({.roomId = id});
    phone.advance(1);
    room.events().on<ShowProfilePanel>(life, [this](const ShowProfilePanel& card) {
      // Kept as "id source", for example "2 4" for user 2 from source 4.
      cards.push_back(card.kanuid + ' ' + std::to_string(card.source));
    });
  }

  std::vector<std::string> cards;
  TestHost phone;
  const Size screen;
  const std::shared_ptr<service::GameService> service = service::serve(phone);
  RoomSettings settings;
  RoomContext room{phone.openEmpty(screen), settings};
  KXWolfRoomMain main{room};
  Lifetime life;
};

TEST(RoomFrame, keepsTheHomeBarFree) {
  // The dock ends at 812 on Android and at 812 - 34 = 778 on iOS; the other expectations are
  // relative and hold for both.
  for (const auto& [os, bar] : {std::pair{Os::Android, 0.}, {Os::iOS, 34.}}) {
    OpenRoom open(os);
    const RoomFrame& frame = open.main.frame;
    const auto place = [](const Ref<HostView>& view) { return view->frameInWindow(); };
    EXPECT_EQ(place(frame.botView).bottom(), 812 - bar);
    EXPECT_EQ(place(frame.chatView).bottom(), place(frame.botView).y);
    EXPECT_LT(place(frame.activityContainer).bottom(), place(frame.botView).y - 36) << "the apply button lies between";
    EXPECT_EQ(place(frame.hostAndGuestContentView).y, place(frame.topView).bottom());
    EXPECT_GE(place(frame.chatView).y, place(frame.midContentView).bottom());
  }
}

TEST(RoomFrame, endsTheChatAboveTheRowInWhichOneWrites) {
  OpenRoom open;
  const auto end = [&open] {
    open.phone.advance(1);
    // Measures the list inside the region, not the region itself, because the list is what has to
    // end above the row.
    return open.main.frame.chatView->children().front()->frameInWindow().bottom();
  };
  const double usual = end(), row = 100;
  // With no keyboard on the screen only the row takes room, so the list ends at 812 - 100 = 712.
  open.phone.host.system.keyboardHeight = 0;  // it lies on the desk
  showKeyBoard(open.room);
  EXPECT_EQ(end(), 812 - row);
  open.phone.back();
  EXPECT_EQ(end(), usual);
  // With a keyboard of 291 the list is expected to keep its usual end instead of moving up.
  open.phone.host.system.keyboardHeight = 291;
  showKeyBoard(open.room);
  EXPECT_EQ(end(), usual) << "nothing of it is in sight";
}

TEST(RoomFrame, keepsTheChatBelowTheGameOnWideScreens) {
  const OpenRoom open(Os::Android, {900, 800});
  // The game is centred and starts at 180, so the column is 900 - 2 * 180 = 540 wide; the chat has
  // to begin at the same edge and not at the window's.
  EXPECT_EQ(open.main.frame.chatView->frameInWindow().x, 180);
  EXPECT_EQ(open.main.frame.midContentView->frameInWindow().x, 180);
}

// Werewolves talk beside their seats, so that no chat lies below the game.
TEST(RoomFrame, welcomesNoblesAboveTheRowInWhichOneWrites) {
  OpenRoom open(Os::Android, {375, 812}, "1101");
  open.phone.advance(5);  // his own banner has gone
  open.service->room("1101")->greet(parseJson(R"({"kanuid": "51", "name": "云上", "nobility_level": 105,
      "privileges": [{"type": 3, "new_un_car_svga": "welcome_noble_large"}]})"),
                                    true);
  open.phone.advance(1);
  const HostView* const welcome = open.phone.findPicture("welcome_noble_large");
  // Stops the test here if the picture is missing, since the next line dereferences it.
  ASSERT_TRUE(welcome);
  EXPECT_LT(welcome->frameInWindow().bottom(), open.main.frame.botView->frameInWindow().y);
}

TEST(RoomFrame, playsFilmsInTheMiddleOfWideScreens) {
  OpenRoom open(Os::Android, {800, 1000}, "1017");
  // The child added last to a layer is taken to be the film that has just started.
  const auto newest = [&open](LAYER layer) { return open.room.layers().getLayerView(layer).children().back(); };

  open.service->push("1017", Value::map({{"eventid", int(MessageID::KX_WOLF_ROOM_MARQUEE_EVENTID)},
                                         {"type", 4},
                                         {"extra", Value::map({{"cid", "1017"}, {"rank", 1}})}}));
  open.phone.advance(0.2);
  // Half of the 800 wide window.
  EXPECT_EQ(newest(LAYER::HIGH_LEVEL)->frameInWindow().center().x, 400) << "the first place of the hour";

  open.service->push("1017", parseJson(R"({"eventid": 1402, "totalHeat": 9000})"));
  open.service->push(
      "1017",
      parseJson(R"({"eventid": 1403, "totalDays": 30, "auctioneer": {"kanuid": "3"}, "bidder": {"kanuid": "4"}})"));
  open.phone.advance(0.2);
  // In this layer the newest child is a wrapper, so the film is looked for one level deeper.
  EXPECT_EQ(newest(LAYER::WINDOW)->children().back()->frameInWindow().center().x, 400) << "an exclusive relation";
}

// Builds the page by hand instead of through OpenRoom, so no home bar height is set and the page
// gets two seconds to settle.
TEST(RoomFrame, keepsThePlaceOfTheChatBesideAHostedGame) {
  TestHost phone;
  phone.host.system.screen = {375, 667};
  const auto service = service::serve(phone);
  const RoomSettings settings;
  RoomContext room{phone.openEmpty({375, 667}), settings};
  KXWolfRoomMain main{room};
  main.init({.roomId = "1108"});
  phone.advance(2);
  // Bound to the view itself, so the same region is measured before and after the phone unfolds.
  const auto height = [&chat = *main.frame.chatView] { return chat.frameInWindow().height; };
  EXPECT_GE(height(), 70) << "a short phone shows the newest line";
  phone.tapPicture("arrow_up");
  phone.advance(0.5);
  const double onSheet = height();
  EXPECT_GT(onSheet, 250);
  phone.unfold({375, 812});
  phone.advance(0.5);
  // The height on the sheet must not change although the window has grown from 667 to 812.
  EXPECT_EQ(height(), onSheet);
  phone.tapPicture("arrow_down");
  phone.advance(0.5);
  EXPECT_LT(height(), onSheet);
}

TEST(RoomFrame, leavesTheNewestLineInSightWhenAPhoneBecomesShort) {
  OpenRoom open(Os::Android, {375, 812}, "1106");
  const auto height = [&open] {
    open.phone.advance(0.5);
    return open.main.frame.chatView->frameInWindow().height;
  };
  open.room.store().setTaiQiuStatus(1);  // the game is at its highest
  // Taken on the tall screen as the value to come back to; the short one in between only has to
  // leave 70 for the chat.
  const double usual = height();
  open.phone.unfold({375, 667});
  EXPECT_GE(height(), 70);
  open.phone.unfold({375, 812});
  EXPECT_EQ(height(), usual);
}

// A change of game empties and refills the seat region. A view in another layer must survive that,
// which shows in its still having a parent.
TEST(RoomFrame, keepsWhatLiesOverTheSeatsWhenTheGameChanges) {
  OpenRoom open;
  HostView& comment = open.room.layers().getLayerView(LAYER::LOW_LEVEL).add<HostView>();
  for (const GameType next : {GameType::LCNM, GameType::Kill6, GameType::XL}) {
    open.main.switchGameMode(next, ModeSwitch::Pushed);
    open.phone.advance(1);
    EXPECT_TRUE(comment.parent()) << idOf(next);
  }
}

TEST(RoomFrame, doesWhatTheTopBarAsksFor) {
  OpenRoom open;
  const auto click = [&open](int action, std::string_view info = "{}") {
    open.main.topViewClickCallback(action, parseJson(info));
    open.phone.advance(0.5);
  };
  const std::size_t requests = open.phone.http.requests.size();
  // Actions without a meaning must pass quietly, which is measured by the number of requests
  // staying the same.
  for (const int unknown : {0, 13, 99}) click(unknown);
  EXPECT_EQ(open.phone.http.requests.size(), requests);

  click(7, R"({"kanuid": "2", "source": 4})");
  // The id may come as a number and is read as text; with no source given, 1 is used, hence "4 1"
  // below.
  click(7, R"({"kanuid": 4})");
  EXPECT_THAT(open.cards, testing::ElementsAre("2 4", "4 1"));
  click(8);
  EXPECT_EQ(open.phone.http.last("v2/wolf/data/appLog").params["buttonid"].text(), "room013")
      << "this game has no rank of its own";
  click(12);
  EXPECT_EQ(open.phone.http.count("v2/wolf/share/queryUserKickStatus"), 1);

  // Leaving for the small window needs the permission: without it the page stays, with it the page
  // is destroyed. This comes last because the page is gone afterwards.
  open.phone.host.wolf.floatPermission = [] { return false; };
  click(5);
  EXPECT_FALSE(open.main.state.hadDestroy) << "there is no small window";
  open.phone.host.wolf.floatPermission = [] { return true; };
  click(5);
  EXPECT_TRUE(open.main.state.hadDestroy);
}

TEST(RoomFrame, countsTapsOnSeatedPeople) {
  const OpenRoom open;
  // Somebody with an id but no sex given is reported as "M", while an empty seat gives an empty
  // text.
  for (const auto& [user, sex] :
       {std::pair{Person{.kanuid = "2", .sex = "F"}, "F"}, {Person{.kanuid = "2"}, "M"}, {Person{}, ""}}) {
    reportAvatarClick(open.room, user);
    const Value told = open.phone.http.last("v2/wolf/data/appLog").params;
    EXPECT_EQ(told["buttonid"].text(), "click_mc_avatar");
    // `extra` is JSON packed as text inside the parameters, so it has to be parsed a second time.
    EXPECT_EQ(parseJson(told["extra"].text())["click_sex"].text(), sex);
  }
}

// The server still thinks about the farewell when it answers what was asked before.
TEST(KXWolfRoomMain, neitherSharesNorPaysOnceItIsLeft) {
  for (const bool leaves : {false, true}) {
    OpenRoom open;
    int panels = 0;
    open.phone.host.share.open = [&panels](const auto&...) { ++panels; };
    // The question asked at 0 is answered at 2 seconds, a farewell sent at 0.5 only at 2.5. The
    // test looks at 0.5 + 1.7 = 2.2, between the two.
    open.phone.http.delay = 2;
    open.main.showShareManager("room_share", "", "");
    open.phone.advance(0.5);
    if (leaves) open.main.closeRoom({.quitType = Confirmed});
    // Sent after the page was left in the second round, where no request may go out at all.
    open.room.gifts().send({.appId = 2000, .receiver = 5, .giftId = 7}, open.life, nullptr);
    open.phone.advance(1.7);
    EXPECT_EQ(panels, leaves ? 0 : 1);
    EXPECT_EQ(open.phone.http.count("v1/vgift/service/sendGift"), leaves ? 0 : 1);
  }
}

// Whoever taps "share" and opens another page before the answer reads that page.
TEST(KXWolfRoomMain, opensNoSharePanelOverAnotherPage) {
  for (const bool isOlder : {false, true}) {
    for (const bool goesOn : {false, true}) {
      OpenRoom open;
      int panels = 0;
      open.phone.host.share.show = [&panels] { ++panels; };
      // Without `open` the page has to fall back on `show`, which is the older way.
      open.phone.host.share.open = nullptr;
      if (!isOlder) open.phone.host.share.open = [&panels](const auto&...) { ++panels; };
      open.phone.http.delay = 2;
      open.main.showShareManager("room_share", "", "");
      // The older way is interrupted at 2.5 seconds, after a first answer at 2, and must still
      // have opened nothing by then; the united one is interrupted at 0.5, before its answer.
      open.phone.advance(isOlder ? 2.5 : 0.5);
      if (goesOn) open.phone.openEmpty();
      open.phone.advance(4);
      EXPECT_EQ(panels, goesOn ? 0 : 1) << (isOlder ? "older" : "united");
    }
  }
}

TEST(RoomBubbles, tellOfTheRanksAndAskToFollow) {
  OpenRoom open;
  const auto showsRank = [&open] { return open.phone.findPicture("rankBubble") != nullptr; };
  open.main.refreshRankBubble();
  open.phone.advance(1);
  EXPECT_TRUE(showsRank());
  open.phone.advance(3);
  // Four seconds after the first bubble this is refused; the next attempt, at 5.5 seconds, is
  // accepted. The pause between two bubbles therefore ends somewhere in between.
  open.main.refreshRankBubble();
  open.phone.advance(0.5);
  EXPECT_FALSE(showsRank()) << "it has only just been there";
  open.phone.advance(1);
  open.main.refreshRankBubble();
  open.phone.advance(0.5);
  EXPECT_TRUE(showsRank());

  constexpr std::string_view Follow = "点关注，不迷路";
  open.room.store().setRoomFavorite(0);
  // Counted from the opening with its first second, the clock stands at 7 before this line and at
  // 29 after it. The request to follow is absent at 29, there at 31 and gone again at 34.
  open.phone.advance(22);
  EXPECT_FALSE(open.phone.shows(Follow));
  open.phone.advance(2);
  EXPECT_TRUE(open.phone.shows(Follow));
  open.phone.advance(3);
  EXPECT_FALSE(open.phone.shows(Follow));
}

}  // namespace
}  // namespace kx::room
