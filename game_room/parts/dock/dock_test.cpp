/*
 * Drives the bottom dock and the bubble tips through a simulated phone: tests change the store or
 * post room events, let time pass, then look at what is painted, tapped or sent. Views change
 * within a turn, so most checks follow turn() or advance(). Positions assume a window of 375 by
 * 812. Times matter as much as events, since buttons rest after a press, a new gift waits before
 * it can be sent, and tips run out.
 */
#include <gmock/gmock.h>

#include "foundation/events/EventBus.h"
#include "foundation/page/LocalSave.h"
#include "game_room/core/LayerManager.h"
#include "game_room/core/RunningMode.h"
#include "game_room/core/defs/GameMode.h"
#include "game_room/core/defs/KXWolfRoomDefine.h"
#include "game_room/core/events/ChannelEvents.h"
#include "game_room/core/events/GiftEvents.h"
#include "game_room/core/events/PageEvents.h"
#include "game_room/core/events/SeatEvents.h"
#include "game_room/core/state/BottomDock.h"
#include "game_room/core/state/RedDots.h"
#include "game_room/core/state/StoreFixture.h"
#include "game_room/parts/dock/KXWolfRoomCpnBottomDockPresenter.h"
#include "game_room/parts/dock/KXWolfRoomCpnBubbleTipPresenter.h"
#include "platform/services/HostEventChannel.h"
#include "platform/values/Json.h"
#include "platform/views/HostEditText.h"

namespace kx::room {
namespace {

using testing::ElementsAre;

// Stands in for a running game that forbids or allows writing, as `night` says. The first value of
// the pair is the permission.
struct NightGame : RunningMode {
  std::pair<bool, std::string> getShowKeyBroadPermission() const override { return {!night, "天黑了"}; }
  bool night = true;
};

class DockTest : public StoreFixture {
 protected:
  DockTest() { room.layers().initContainer(); }
  // The dock goes before the errors are read, so whatever its teardown reports is counted too, and
  // the room is still there while it goes.
  ~DockTest() override {
    dock.reset();
    EXPECT_THAT(phone.errors, ElementsAre());
  }

  // The dock is attached to the normal layer as the page would do it. The turn at the end lets it
  // be laid out, without which its frames could not be measured.
  void open() {
    dock = std::make_unique<KXWolfRoomCpnBottomDockPresenter>(room, [this] { ++morePanels; });
    const Ref<HostView> row = dock->getContentView();
    row->bottom(0);
    room.layers().getLayerView(LAYER::NORMAL).insert(row);
    phone.turn();
  }
  void merge(std::string_view json) { store.setRoomInfo(parseJson(json)); }
  // Sitting down brings the microphone and emoji buttons by two separate events, so both are
  // posted. Passing false takes both away again.
  void sit(bool seated = true) {
    room.events().post(RefreshBottomMicStatus{seated, "mic_on"});
    room.events().post(RefreshBottomInteractionEmojiEntrance{seated});
  }
  // Lists the icons from left to right, each followed by a space. The input bar adds nothing here,
  // and a button whose icon has no address yet appears as "-".
  std::string pictures() {
    phone.turn();
    std::string all;
    for (const auto& button : dock->getContentView()->children()) {
      for (const auto& part : button->children()) {
        if (const auto* icon = dynamic_cast<const HostImageView*>(part.get()))
          all += (icon->address().empty() ? "-" : icon->address()) + " ";
      }
    }
    return all;
  }
  // The outer value says that somebody answered, the inner one that the button has a place. Both
  // must be there for this helper; a test that expects no place asks the bus itself.
  Point at(GetBottomPoint::Button button) { return room.events().ask(GetBottomPoint{button}).value().value(); }

  int morePanels = 0;
  std::unique_ptr<KXWolfRoomCpnBottomDockPresenter> dock;
};

TEST_F(DockTest, hasTheButtonsOfItsModeAndUser) {
  merge(R"({"propsSwitch": 1, "owner": "7", "interactionEmojiEntrance": {"isShow": 1, "iconUrl": "emoji"}})");
  open();
  // Gift, hand game and seat are set up once for all the cases, so that only the mode decides
  // which buttons are missing. Billiard, for example, drops "game" although its entrance is still
  // set.
  store.dock.setBottomGiftInfo(Value::map({{"type", 1}, {"icon", "rose"}, {"num", 3}}));
  store.dock.setHandleGameEntrance("goto", "");
  sit();
  struct Case {
    GameType mode;
    const char* buttons;
  };
  for (const auto& [mode, buttons] : {Case{GameType::XL, "rose game gift emoji mic_on set "},
                                      {GameType::SSXL_Video, "props rose gift emoji mic_on set "},
                                      {GameType::Billiard, "rose gift emoji mic_on set "},
                                      {GameType::SudGame, "game gift emoji mic_on set "}}) {
    store.setGameMode(mode);
    dock->resetBottomDockViewData();
    EXPECT_EQ(pictures(), buttons) << idOf(mode);
  }
  // The mode is still SudGame, so the lost "game" comes from the new owner alone.
  merge(R"({"owner": "2"})");
  room.events().post(SetupManagerInfo{});
  EXPECT_EQ(pictures(), "gift emoji mic_on set ") << "only those who run the room choose its games";
  sit(false);
  EXPECT_EQ(pictures(), "gift set ");
}

TEST_F(DockTest, fillsTheWidthAndKnowsWhereItsButtonsStand) {
  open();
  const HostView& bar = *dock->getContentView()->children().front();
  // Three buttons of 36 with a gap of 8 take 3 * 44 = 132. Less the margins of 10 on both sides,
  // the bar gets 375 - 132 - 20 = 223.
  EXPECT_EQ(bar.frameInWindow(), (Rect{10, 812 - 49 + 6.5, 375 - 3 * 44 - 20, 36}));
  sit();
  // Asked in the turn in which a button has come.
  EXPECT_EQ(at(GetBottomPoint::Set), (Point{375 - 46, 769.5}));
  // The points are left upper corners. The last button starts at 375 - 10 - 36 = 329, and the
  // rose, three places further left, at 329 - 132 = 197.
  EXPECT_EQ(at(GetBottomPoint::Rose), (Point{375 - 4 * 44 - 2, 769.5}));
  EXPECT_EQ(room.events().ask(GetBottomPoint{GetBottomPoint::Host}).value(), std::nullopt);
  store.setGameMode(GameType::SudGame);
  dock->resetBottomDockViewData();
  // This mode has no rose button, and a question about its place is answered with that of the last
  // button.
  EXPECT_EQ(at(GetBottomPoint::Rose), at(GetBottomPoint::Set));
}

TEST_F(DockTest, showsAndSendsTheResidentGift) {
  merge(R"({"owner": "2"})");
  open();
  // No gift is set yet. The count of one further down includes this tap, so it shows that nothing
  // was sent here. An offset of 18 hits the middle of a button of 36.
  phone.tap(at(GetBottomPoint::Rose) + Point{18, 18});
  const auto show = [this](std::string_view json) {
    store.dock.setBottomGiftInfo(parseJson(json));
    // A new gift cannot be sent at once. The next test finds it still held back after 0.2 seconds,
    // so the wait here has to be longer than that.
    phone.advance(0.31);
  };
  show(R"({"type": 1, "num": 3, "icon": "rose", "id": 5})");
  EXPECT_TRUE(phone.shows("3"));
  phone.tapPicture("rose"), phone.tapPicture("rose");
  phone.turn();
  EXPECT_EQ(phone.http.count("v1/vgift/service/sendGift"), 1) << "a button rests after a press";

  // A record of type 3 does not take over the button: the old badge 3 and the rose stay, not 4 and
  // the red packet.
  show(R"({"type": 3, "num": 4, "icon": "red_packet"})");
  EXPECT_TRUE(phone.shows("3"));
  phone.tapPicture("rose");
  EXPECT_EQ(phone.http.count("v1/vgift/service/sendGift"), 1);

  // The turning is applied to the view around the picture, so the angle is read from the parent.
  const auto turned = [this] { return phone.findPicture("gift_of_the_day")->parent()->motion().degrees; };
  show(R"({"type": 2, "icon": "gift_of_the_day"})");
  EXPECT_NE(turned(), 0);
  phone.advance(2);
  EXPECT_EQ(turned(), 0);
  show(R"({"type": 2, "icon": "gift_of_the_day"})");
  EXPECT_EQ(turned(), 0) << "once on each phone";
  // A gift of type 2 is still logged under the id of the rose button when it is tapped.
  phone.tapPicture("gift_of_the_day");
  EXPECT_EQ(phone.http.last("v2/wolf/data/appLog").params["buttonid"].text(), "bottomrose");
}

// The room may change it at any time, and the user's own ones come to an end.
TEST_F(DockTest, sendsNoGiftThatHasJustTakenTheLastOnesPlace) {
  constexpr std::string_view Send = "v1/vgift/service/sendGift";
  merge(R"({"owner": "2"})");
  open();
  const Point rose = at(GetBottomPoint::Rose) + Point{18, 18};
  // Each gift differs from the one before in a single value, first is_package, then id. Either
  // change must start the wait anew.
  for (const char* gift : {R"({"type": 1, "id": 5, "is_package": 1})", R"({"type": 1, "id": 5, "is_package": 0})",
                           R"({"type": 1, "id": 6, "is_package": 0})"}) {
    // This second lets the wait of the former gift run out, so that only the latest change can
    // hold back the tap 0.2 seconds after it.
    phone.advance(1);
    store.dock.setBottomGiftInfo(parseJson(gift));
    phone.advance(0.2);
    phone.tap(rose);
    EXPECT_EQ(phone.http.count(Send), 0) << gift;
  }
  phone.advance(1);
  phone.tap(rose);
  EXPECT_EQ(phone.http.count(Send), 1);
}

// For each host, too. His record comes anew with each gift.
TEST_F(DockTest, countsTheTapsOfEachGiftAnew) {
  merge(R"({"owner": "2"})");
  open();
  struct Case {
    const char* gift;
    int isOwned;
    const char* host;
  };
  // Each case changes one thing against the one before: the gift, then whether it is owned, then
  // the host. A count that ignored one of them would go on to X3 instead of starting at X1.
  for (const auto& [gift, isOwned, host] :
       {Case{"cake", 1, "4"}, {"rose", 1, "4"}, {"rose", 0, "4"}, {"rose", 0, "5"}}) {
    SCOPED_TRACE(gift + std::string(isOwned ? ", owned, for " : ", for coins, for ") + host);
    store.setHostInfo(Value::map({{"kanuid", host}}));
    store.dock.setBottomGiftInfo(
        Value::map({{"type", 1}, {"id", gift}, {"icon", gift}, {"is_package", isOwned}, {"num", 7}}));
    phone.turn();
    // The X2 of the former case must be gone before the first tap on the new gift.
    EXPECT_FALSE(phone.shows("X2"));
    for (const char* count : {"X1", "X2"}) {
      // 0.9 seconds outlast both the wait of a new gift and the rest after a press, yet are short
      // enough for the second tap to continue the count.
      phone.advance(0.9);
      phone.tapPicture(gift);
      EXPECT_TRUE(phone.shows(count));
      EXPECT_FALSE(phone.find(count)->frameInWindow().intersects(phone.find("7")->frameInWindow()))
          << "how many are left";
      // The same host comes with a changed record. If the count hung on the whole record instead
      // of his id, the second tap would show X1 again.
      store.setHostInfo(Value::map({{"kanuid", host}, {"charm", count}}));
    }
  }
}

TEST_F(DockTest, tellsOfNoNewsThatOneHasSeenOnAnotherPage) {
  // All other causes of a dot are marked as seen first, so that the clan's is the only one left
  // and its end can be noticed.
  for (const auto& [key, text] : {std::pair{"KX_WOLF_HUNTER_LEVEL", "0"}, {"KX_WOLF_SAVE_Time_Fist_Host_KEY", "1"}})
    phone.host.preferences.set(key, text);
  using Keys = KXLocalPreferenceKeys;
  for (const std::string_view key : {Keys::wolfAristocraticPrivilegeRedDotStateKey,
                                     Keys::wolfRoomAdmissionEffectRedDotStateKey, Keys::wolfGiftMedalRedDotStateKey})
    setLocalSaveValue(phone.host.preferences, key, false);
  open();
  // Looks for the dot's colour anywhere in the painting, so nothing else on the page may be
  // painted in it.
  const auto hasDot = [this] { return phone.painting().find("(255,89,89)") != std::string::npos; };
  EXPECT_TRUE(hasDot()) << "the clan";
  phone.host.preferences.set("KX_WOLF_SAVE_Time_FamilyFirst_KEY", "1");
  // The preference was changed behind the dock's back, as another page would do it. Coming back
  // into view is what makes the dock read it again.
  phone.window().appear();
  phone.turn();
  EXPECT_FALSE(hasDot());
}

TEST_F(DockTest, countsDownToTheHandGame) {
  open();
  store.dock.setHandleGameEntrance("handle://game", "去看看");
  phone.turn();
  EXPECT_TRUE(phone.shows("01:00"));
  phone.advance(59);
  EXPECT_TRUE(phone.shows("00:01"));
  // Sitting down changes the buttons one second before the end. The countdown must run on through
  // this, and the text for its end still comes after 60 seconds in all.
  sit();
  phone.advance(1);
  EXPECT_TRUE(phone.shows("去看看"));
  phone.tapPicture("game");
  EXPECT_THAT(phone.opened, ElementsAre("handle://game"));

  // The end of the countdown is kept as a Unix time. With one that lies 90 seconds ahead, a reset
  // dock takes up the rest, 01:30, instead of a new minute.
  phone.host.preferences.set("handle_game_time", std::to_string(std::int64_t(phone.host.unixTime()) + 90));
  dock->resetBottomDockViewData();
  phone.turn();
  EXPECT_TRUE(phone.shows("01:30"));
  // The way leads through a mode without the hand game and back. Afterwards the button is ready at
  // once, although the 90 seconds have not passed.
  for (const GameType mode : {GameType::Billiard, GameType::XL}) {
    store.setGameMode(mode);
    dock->resetBottomDockViewData();
  }
  phone.turn();
  EXPECT_TRUE(phone.shows("去看看")) << "a hosted game ends the countdown";
  dock.reset();
  // Taking down the dock must leave no room noted for the countdown.
  EXPECT_EQ(phone.host.preferences.get("handle_game_room"), "");
}

TEST_F(DockTest, saysWhenNobodyMayWrite) {
  NightGame game;
  open();
  const auto nextStage = [this] {
    // The permission is asked for when the game moves to another step, so changing `night` alone
    // would not alter the text.
    phone.host.events.post(channel::KillStepChange);
    phone.turn();
  };
  nextStage();
  EXPECT_TRUE(phone.shows("    说点什么...")) << "no game runs";
  room.running.mode = &game;
  nextStage();
  EXPECT_TRUE(phone.shows("    暂不能输入文字哦~"));
  // New buttons must not reset the text of the bar to the open one.
  sit();
  phone.turn();
  EXPECT_TRUE(phone.shows("    暂不能输入文字哦~"));
  game.night = false;
  nextStage();
  EXPECT_TRUE(phone.shows("    说点什么..."));
  game.night = true;
  nextStage();
  // The game still says night here. The reset alone brings back the open text, until the next step
  // asks again.
  dock->resetBottomDockViewData();
  phone.turn();
  EXPECT_TRUE(phone.shows("    说点什么...")) << "another mode starts anew";
  // The game lives in this function and dies before the fixture, so the room must not keep the
  // pointer for the teardown.
  room.running.mode = nullptr;
}

TEST_F(DockTest, opensPanels) {
  // Set before the dock opens, so that its first request for the emoji fails and a later one has
  // to fetch them.
  phone.http.fail("union/dynamic/getConfig");
  merge(R"({"interactionEmojiEntrance": {"isShow": 1, "iconUrl": "emoji"}})");
  std::vector<std::string> heard;
  Lifetime life;
  room.events().on<ShowGiftPanel2Default>(
      life, [&](const ShowGiftPanel2Default& panel) { heard.push_back("gifts " + panel.roomId); });
  room.events().on<ShowAudioAndVideoMenu>(
      life, [&](const auto& menu) { heard.push_back("media " + Value(menu.anchor.x).text()); });
  open();
  sit();
  phone.turn();
  for (const char* picture : {"gift", "mic_on", "set"}) phone.tapPicture(picture);
  // Only two events are heard for three taps, since "set" calls the function given to the dock.
  // The 285 is the microphone's left edge, 329 - 44.
  EXPECT_THAT(heard, ElementsAre("gifts 100", "media 285"));
  room.events().post(ShowMoreView{});
  EXPECT_EQ(morePanels, 2);

  // The panel's content is JSON written as text inside the JSON reply, so it has to be parsed a
  // second time.
  phone.http.on("union/dynamic/getConfig", parseJson(R"({"ec": 0, "data": {
      "emoji_pannel": "[{\"tab_name\": \"a\", \"tab_list\": [{\"name\": \"wave\", \"type\": 4, \"more\": 1}]}]"}})"));
  phone.advance(6);  // the first answer was lost
  phone.tapPicture("emoji");
  phone.advance(1);
  phone.tap("wave");
  phone.turn();
  const Value& sent = phone.http.last("union/tool/sendInteractiveTool").params;
  EXPECT_EQ(sent["toolType"].text(), "4");
  // The type goes out by itself, while `ext` carries the emoji's record as JSON text, including
  // fields such as `more`.
  EXPECT_EQ(parseJson(sent["ext"].text())["more"].num(), 1);
  phone.advance(1);
  store.dock.setInteractionEmojiSource(Value::list());
  phone.tapPicture("emoji");
  phone.advance(0.5);
  EXPECT_TRUE(phone.shows("暂未获取到互动表情资源"));
}

TEST_F(DockTest, offersInteractionsAsSoonAsTheRoomAllowsThem) {
  open();
  sit();
  EXPECT_EQ(pictures(), "- gift mic_on set ");
  // The user already sits when the entrance arrives. The button must come without a second event
  // from the seat.
  store.dock.setBottomInteractionEmojiEntrance(parseJson(R"({"isShow": 1, "iconUrl": "emoji"})"));
  EXPECT_EQ(pictures(), "- gift emoji mic_on set ");
}

TEST_F(DockTest, carriesTheToggleOfAHostedGame) {
  Lifetime life;
  const Ref<HostView> toggle = makeRef<HostView>();
  toggle->size(36, 36).right(0).centerY();
  room.events().answer<GetChatToggle>(life, [&](const GetChatToggle&) { return toggle; });
  open();
  // The toggle sits at the right edge of the input bar, which ends where the three buttons and the
  // margin begin: 375 - 132 - 10 = 233.
  EXPECT_EQ(toggle->frameInWindow().right(), 375 - 3 * 44 - 10);
}

// ---- Tips

TEST_F(DockTest, showsTheWeightiestTip) {
  using enum BubbleShowTextType;
  open();
  KXWolfRoomCpnBubbleTipPresenter tips(room);
  const auto ask = [this](BubbleShowTextType type, const std::string& text = "") {
    room.events().post(ShowBubbleTip{int(type), text});
    phone.turn();
  };
  const auto kept = [this](std::string_view key) { return phone.host.preferences.get(key, ""); };

  ask(Type_AristocraticPrivilege);
  ask(Type_NewNobleDriving);
  EXPECT_TRUE(phone.shows("贵族特权"));
  EXPECT_TRUE(getLocalSaveValue(phone.host.preferences, "room_noble_show_bubbles").flag());
  // The weaker tip was turned down, so it must not be marked as seen; otherwise it could not come
  // later, as it does below.
  EXPECT_EQ(kept("KX_WOLF_SAVE_CarShow_KEY"), "") << "it was not seen";

  phone.advance(4);
  // This tip does not win the place either, but its request starts the time of the shown one anew.
  // Without it the tip would be gone well before the eight seconds checked next.
  ask(Type_HostLevel);
  phone.advance(4);
  EXPECT_TRUE(phone.shows("贵族特权")) << "each request keeps the tip for longer";
  phone.advance(0.6);
  EXPECT_FALSE(phone.shows("贵族特权"));
  ask(Type_NewNobleDriving);
  EXPECT_TRUE(phone.shows("你有新的座驾啦~"));
  EXPECT_EQ(kept("KX_WOLF_SAVE_CarShow_KEY"), "1");

  ask(Type_NewFriend);
  ask(Type_NewAffinityFriend);
  EXPECT_TRUE(phone.shows("你有可创建亲密关系的密友啦，快去创建吧")) << "equals replace each other";
  ask(Type_IntegralMall, "任务完成");
  const Rect words = phone.find("任务完成")->frameInWindow();
  // Four characters of 15 and 40 around them give a width of 100. The bubble ends 10 above the
  // buttons, at 769.5 - 10 = 759.5.
  EXPECT_EQ(words.size(), (Size{4 * 15 + 40, 45}));
  EXPECT_EQ(words.bottom() + 10, at(GetBottomPoint::Set).y);
}

TEST_F(DockTest, showsTipsAboveTheButtonsOfAGameAndBelowItsCards) {
  using enum BubbleShowTextType;
  open();
  KXWolfRoomCpnBubbleTipPresenter tips(room);
  HostView& game = room.layers().getLayerView(LAYER::GAME_CONTROL);
  const auto isBelow = [this](std::string_view lower, std::string_view upper) {
    phone.turn();
    const std::string painting = phone.painting();
    // What is painted later lies on top. A missing upper text would be found at npos and pass the
    // comparison, so it must also be shown; a missing lower one fails by itself.
    return painting.find(lower) < painting.find(upper) && phone.shows(upper);
  };
  game.add<HostLabel>().text("talk");
  HostEditText& chat = room.layers().getLayerView(LAYER::WINDOW).add<HostEditText>();
  phone.window().focus(chat);
  room.events().post(ShowBubbleTip{int(Type_AristocraticPrivilege), "first"});
  EXPECT_TRUE(isBelow("talk", "first")) << "also while one writes";
  phone.window().dropFocus();
  // A filling view with a leave handler counts as a card. The tip already on show must slip below
  // it, as must the one posted afterwards.
  game.add<HostView>().fill().onLeave([] {}).add<HostLabel>().text("card");
  EXPECT_TRUE(isBelow("first", "card"));
  room.events().post(ShowBubbleTip{int(Type_SendRose), "second"});
  EXPECT_TRUE(isBelow("second", "card"));
}

TEST_F(DockTest, keepsATipWhenTheGameChanges) {
  using enum BubbleShowTextType;
  open();
  KXWolfRoomCpnBubbleTipPresenter tips(room);
  const auto changeGame = [this] {
    room.layers().clearLayerView(LAYER::GAME_CONTROL);
    room.events().post(SwitchModel{});
    phone.turn();
  };
  room.events().post(ShowBubbleTip{int(Type_IntegralMall), "任务完成"});
  phone.advance(2);
  changeGame();
  EXPECT_TRUE(phone.shows("任务完成"));
  // Five seconds after the request the tip is gone. Had the change of game started its time anew,
  // it would still be there after these three.
  phone.advance(3);
  EXPECT_FALSE(phone.shows("任务完成"));
  changeGame();
  EXPECT_FALSE(phone.shows("任务完成")) << "it has been read";
  room.events().post(ShowBubbleTip{int(Type_SendRose), "送朵小花花吧"});
  changeGame();
  EXPECT_FALSE(phone.shows("送朵小花花吧")) << "its host may have gone";
}

}  // namespace
}  // namespace kx::room
