/*
 * Plays the activity carousel on a simulated phone whose clock the tests move by hand. Entries
 * arrive as JSON through insertActivity, as room events, or as server pushes; then time passes and
 * the checks read the texts, pictures and opened addresses. The fixture's corner holds the
 * carousel, and an empty corner means that no activity is left. Pushed changes are checked after
 * 2.1 seconds, while events sent within the room are checked much sooner.
 */
#include "game_room/core/defs/MessageID.h"
#include "game_room/parts/activities/ActivityFixture.h"
#include "game_room/parts/activities/carousel/KXWolfRoomCpnActivityCommonsPresenter.h"
#include "game_room/parts/activities/new_player/KXWolfRoomNewPlayerRewardPresenter.h"
#include "platform/services/HostWebView.h"
#include "platform/views/HostEditText.h"
#include "platform/views/HostViewPager.h"

namespace kx::room {
namespace {

using testing::Contains;
using testing::ElementsAre;

class Carousel : public ActivityFixture {
 protected:
  // The corner has the 90 points of CarouselWidth, and its bottom margin of 93 is what the last
  // test expects again in ordinary game modes.
  Carousel() {
    corner->size(90, 42).right(10).bottom(93);
    carousel.initUI();
  }
  void insert(std::string_view entry) {
    carousel.insertActivity(parseJson(entry));
    // Time passes, but well under a second, so a text such as 01:02:05 can still be checked as it
    // was sent.
    phone.advance(0.1);
  }
  bool isThere() const { return !corner->children().empty(); }
  void tapPage() {
    // With the half second after the tap this takes 1.5 seconds, which counts against the time
    // left of whatever is shown.
    phone.advance(1);
    phone.tap(corner->frameInWindow().center());
    phone.advance(0.5);
  }
  void turn() {
    const Point at = corner->frameInWindow().center();
    // A drag of 60 to the left on a corner 90 wide leads one page forward.
    phone.drag(at, at - Point{60, 0});
    phone.advance(1);
  }

  // Members are built in this order and destroyed in reverse. The carousel gets newPlayer and a
  // lambda that reads corner, so it has to stay last.
  const Ref<HostView> corner{room.layers().getLayerView().add<HostView>()};
  KXWolfRoomNewPlayerRewardPresenter newPlayer{room};
  KXWolfRoomCpnActivityCommonsPresenter carousel{room, newPlayer, [this]() -> HostView& { return *corner; }};
};

TEST_F(Carousel, writesTimeAsEachKindDoes) {
  struct Case {
    const char* entry;
    const char* shown;
  };
  // 90061 seconds are a day, an hour and 61 seconds, and a common page names only days and hours.
  // Its 3725 seconds read as hours and minutes, its 59 as minutes and seconds. The gift counts
  // hours past 99. A noob task stops its minutes at 60 but keeps the seconds, so 62:05 becomes
  // 60:05. Rewards are cut, not rounded, after one decimal, and none falls below zero.
  for (const auto& [entry, shown] : {Case{R"({"activity_id": 1, "remain_time": 90061})", "1天1小时"},
                                     {R"({"activity_id": 1, "remain_time": 3725})", "01:02"},
                                     {R"({"activity_id": 1, "remain_time": 59})", "00:59"},
                                     {R"({"activity_id": 900, "remain_time": 3661})", "01:01:01"},
                                     {R"({"activity_id": 900, "remain_time": 360000})", "100:00:00"},
                                     {R"({"activity_id": 20000, "remain_time": 3725})", "01:02:05"},
                                     {R"({"activity_id": 1001, "task_id": 2, "info": {"remain_time": 3725}})", "60:05"},
                                     {R"({"activity_id": 1001, "task_id": 3, "info": {"remain_time": 0}})", "可领取"},
                                     {R"({"activity_id": 7, "reward": 12.37})", "12.3元"},
                                     {R"({"activity_id": 7, "reward": 12})", "12元"},
                                     {R"({"activity_id": 7, "reward": -1})", "0元"}}) {
    insert(entry);
    EXPECT_TRUE(phone.shows(shown)) << entry << " " << testing::PrintToString(phone.texts());
    // The same entry takes its page away again, so each case starts with an empty corner and
    // cannot pass on a text left by the one before.
    room.events().post(ActivitySyncItemData{parseJson(entry), false});
    EXPECT_FALSE(isThere());
  }
}

TEST_F(Carousel, pagesEndWithTheirTime) {
  // A fixed start makes the stored end time predictable. The gift comes about 4.2 seconds later
  // with 3 seconds to go, so it ends near 5007.
  phone.host.setUnixTime(5000);
  insert(R"({"activity_id": 1, "icon": "idle", "remain_icon": "busy", "remain_time": 2, "remain_text": "left"})");
  EXPECT_TRUE(phone.findPicture("busy") && phone.shows("left"));
  phone.advance(2);
  // A common page outlives its time: it only falls back to its plain icon and drops the text. It
  // takes the server's "open": 0 to remove it.
  EXPECT_TRUE(phone.findPicture("idle") && !phone.shows("left"));
  push(MessageID::KX_WOLF_ROOM_ACTIVITY_COMMON_EVENTID, R"({"info": {"open": 0, "activity_id": 1}})");
  phone.advance(2.1);
  EXPECT_FALSE(isThere());

  insert(R"({"activity_id": 900, "remain_time": 3})");
  phone.advance(5.2);
  EXPECT_FALSE(isThere());
  // Read before the gift is inserted again, because the entry with is_show overwrites the stored
  // time with 0.
  const double ended = Value(kept("kx_wolf_newPlayer_end_time")).num();
  insert(R"({"activity_id": 900, "remain_time": 100})");
  EXPECT_FALSE(isThere()) << "it rests";
  // is_show lifts the rest that the stored end time imposes. The same entry without it was refused
  // just above.
  insert(R"({"activity_id": 900, "remain_time": 100, "is_show": 1})");
  EXPECT_TRUE(isThere());
  EXPECT_EQ(kept("kx_wolf_newPlayer_end_time"), "0");
  EXPECT_NEAR(ended, 5007, 2);
}

TEST_F(Carousel, onIosTheFirstPageFollowsOneThatHasGone) {
  for (const bool ios : {true, false}) {
    phone.host.system.os = ios ? Os::iOS : Os::Android;
    for (const char* entry : {R"({"activity_id": 1, "icon": "a"})", R"({"activity_id": 2, "icon": "b"})",
                              R"({"activity_id": 3, "icon": "c"})"})
      insert(entry);
    // Two turns lead from a over b to c, the last page, which is the one removed next.
    turn();
    turn();
    // Finding the picture is not enough, since a page beside the visible one may have it too. Only
    // the page in sight shares its left edge with the corner.
    const auto inSight = [this](const char* icon) {
      const HostView* picture = phone.findPicture(icon);
      return picture && picture->frameInWindow().x == corner->frameInWindow().x;
    };
    EXPECT_TRUE(inSight("c"));
    room.events().post(ActivitySyncItemData{parseJson(R"({"activity_id": 3})"), false});
    phone.advance(0.5);
    // When the last page goes, iOS starts again at the first, a, while Android shows the
    // neighbour, b.
    EXPECT_TRUE(inSight(ios ? "a" : "b"));
    // Clears the two pages left, so that the pass for Android begins with the same three entries
    // and no others.
    for (const char* gone : {R"({"activity_id": 1})", R"({"activity_id": 2})"})
      room.events().post(ActivitySyncItemData{parseJson(gone), false});
    phone.advance(0.5);
  }
}

TEST_F(Carousel, tasksCountOnWhenOldNewsComes) {
  insert(R"({"activity_id": 1001, "task_id": 2, "info": {"remain_time": 125}})");
  phone.advance(5);
  // The same task with the same 125 seconds must not start the count anew: 5 seconds after 02:05
  // it reads 02:00. A different task_id does bring its own time.
  insert(R"({"activity_id": 1001, "task_id": 2, "info": {"remain_time": 125}})");
  EXPECT_TRUE(phone.shows("02:00"));
  insert(R"({"activity_id": 1001, "task_id": 3, "info": {"remain_time": 60}})");
  EXPECT_TRUE(phone.shows("01:00")) << "another task has a time of its own";
  // A task_id of 0 ends the tasks, and the page is gone about a second later.
  insert(R"({"activity_id": 1001, "task_id": 0})");
  phone.advance(1.1);
  EXPECT_FALSE(isThere());
}

// Whichever page is seen, and whatever the server says meanwhile.
TEST_F(Carousel, whatComesToNewPlayersNeedsNoLook) {
  insert(R"({"activity_id": 1, "icon": "idle"})");
  // The page of activity 1 came first, yet the gift of the task is announced without anyone
  // turning to the task's page.
  insert(R"({"activity_id": 1001, "task_id": 1, "info": {"gift": [{"name": "star", "num": 2}]}})");
  phone.advance(0.5);
  EXPECT_TRUE(phone.shows("恭喜获得【star】x2"));
  phone.back();
  phone.advance(0.5);
  for (const char* gone : {R"({"activity_id": 1})", R"({"activity_id": 1001})"})
    room.events().post(ActivitySyncItemData{parseJson(gone), false});

  constexpr const char* Bag = R"({"activity_id": 900, "remain_time": 100})";
  // The reply has to be in place before the tap, which opens the purchase that asks for it.
  answer("v2/wolf/novice/home", R"({"balance": 99, "gift": []})");
  insert(Bag);
  tapPage();
  // The bag's entry arrives again while the purchase is open. Buying must still remove the page
  // that this news has refreshed.
  insert(Bag);
  tap("立即购买");
  tap("确定");
  phone.advance(1);
  EXPECT_FALSE(isThere());
}

TEST_F(Carousel, eachPageOpensItsOwn) {
  const std::string elsewhere = R"([x|url|there])";
  insert(R"({"activity_id": 1, "goto_url": "[x|url|there]"})");
  const Point at = corner->frameInWindow().center();
  // Six points in 0.05 seconds are already too much movement for a tap, so no address may open.
  phone.drag(at, at + Point{6, 0}, 0.05);
  EXPECT_THAT(phone.opened, ElementsAre()) << "a finger that moves is no tap";
  phone.advance(1);
  // The new page is due 0.1 seconds from now and the press lasts 0.3, so it arrives while the
  // finger is down. The tap still belongs to the page that was touched first.
  phone.page().after(0.1, phone.page().life(), [this] {
    room.events().post(
        ActivitySyncItemData{parseJson(R"({"activity_id": 2, "position": 1, "goto_url": "[x|url|newer]"})"), true});
  });
  phone.press(at, 0.3);
  phone.advance(0.5);
  EXPECT_THAT(phone.opened, ElementsAre(elsewhere)) << "it was there when the finger came down";
  room.events().post(ActivitySyncItemData{parseJson(R"({"activity_id": 2})"), false});

  std::vector<std::string> named;
  // Declared after named, so it ends first and no handler is left that could write to a destroyed
  // vector.
  Lifetime life;
  room.events().on<ShowNearbyTaskGuide>(life,
                                        [&](const auto& guide) { named.push_back(guide.item["activity_id"].text()); });
  // An entry with postEventName sends that event with itself as the item, instead of opening an
  // address.
  insert(R"({"activity_id": 1, "postEventName": "ShowNearbyTaskGuide"})");
  tapPage();
  EXPECT_THAT(named, ElementsAre("1"));
  insert(R"({"activity_id": 1, "entry_type": 10, "goto_url": "[x|url|monster]"})");
  tapPage();
  // Still the one address from the press above: with entry_type 10 the page does not send its
  // goto_url to the navigator.
  EXPECT_EQ(phone.opened.size(), 1u);
  push(MessageID::KX_WOLF_ROOM_ACTIVITY_COMMON_EVENTID, R"({"info": {"open": 0, "activity_id": 1}})");
  phone.advance(2.1);
  take();
  insert(R"({"activity_id": 1127})");
  tapPage();
  EXPECT_THAT(take(), Contains(testing::HasSubstr("Show_WolfBaby_Page")));
  // With is_webview the address loads without a tap. It has a query already, so the ids of room
  // and user are joined to it with an ampersand.
  insert(R"({"activity_id": 1127, "is_webview": 1, "goto_url": "u?a=1"})");
  phone.advance(1);
  EXPECT_EQ(phone.lastCall("web.load")["url"], "u?a=1&room_id=100&kanu_id=7&roomid=100&kanuid=7");
}

TEST_F(Carousel, opensOnlyOneByItself) {
  insert(R"({"activity_id": 1, "is_goto": 1, "goto_url": "[x|url|first]"})");
  insert(R"({"activity_id": 2, "is_goto": 1, "goto_url": "[x|url|second]"})");
  // Both entries ask to be opened by themselves, and only the one that came first may do so.
  phone.advance(2);
  EXPECT_THAT(phone.opened, ElementsAre("[x|url|first]"));
}

TEST_F(Carousel, leadsNobodyAwayFromWhereHeHasGone) {
  insert(R"({"activity_id": 1, "is_goto": 1, "goto_url": "[x|url|first]"})");
  // The other page opens before the entry has led anywhere, and from then on it must not pull the
  // user away.
  phone.openEmpty();
  phone.advance(2);
  EXPECT_THAT(phone.opened, testing::IsEmpty());
}

TEST_F(Carousel, leadsNobodyAwayFromWhatHeWrites) {
  // The focus is taken before the entry comes, so the carousel finds the user writing from the
  // start.
  phone.window().focus(room.layers().getLayerView(LAYER::WINDOW).add<HostEditText>());
  insert(R"({"activity_id": 1, "is_goto": 1, "goto_url": "[x|url|first]"})");
  phone.advance(2);
  EXPECT_THAT(phone.opened, testing::IsEmpty());
}

TEST_F(Carousel, roomsCompete) {
  using enum MessageID;
  push(
      KX_WOLF_ROOM_ACTIVITY_INFO_EVENTID,
      R"({"type": 1, "info": {"activity_id": 5, "stage": 3, "status": 1, "countDown": 61, "crown": 2, "selfScore": 12345, "targetScore": 7,
           "self": {"name": "星夜闲聊室"}, "target": {"name": "theirs", "gotoUrl": "[x|url|rivals]"}}})");
  // A competition appears only about 2 seconds after its push: nothing at 1.9, everything at 2.1.
  phone.advance(1.9);
  EXPECT_FALSE(isThere());
  phone.advance(0.2);
  // Scores from ten thousand on are shortened, so 12345 reads 1.2万, while 7 stays as it is.
  for (const char* text : {"小组赛", "theirs", "1.2万", "7"}) EXPECT_TRUE(phone.shows(text)) << text;
  EXPECT_TRUE(phone.painting().find("crown") != std::string::npos);
  EXPECT_TRUE(phone.painting().find("星夜闲聊室") != std::string::npos) << "the whole name";
  phone.advance(0.5);
  // Five points from the right edge lies on the rival's side, so the tap opens the target's
  // gotoUrl.
  phone.tap(Point{corner->frameInWindow().right() - 5, corner->frameInWindow().y + 20});
  EXPECT_THAT(phone.opened, ElementsAre("[x|url|rivals]"));
  // This push brings nothing but a new score. It is merged into what is known, and the rival's
  // name has to survive.
  push(KX_WOLF_ROOM_ACTIVITY_INFO_EVENTID, R"({"type": 1, "info": {"activity_id": 5, "selfScore": 9}})");
  phone.advance(2.1);
  EXPECT_TRUE(phone.shows("theirs") && phone.shows("9")) << "the rest is as it was";
  // Stage 5 brings a final rank, and the rival is no longer shown.
  push(KX_WOLF_ROOM_ACTIVITY_INFO_EVENTID, R"({"type": 1, "info": {"activity_id": 5, "stage": 5, "finalRank": 3}})");
  phone.advance(2.1);
  EXPECT_FALSE(phone.shows("theirs"));
  push(KX_WOLF_ROOM_ACTIVITY_INFO_EVENTID, R"({"type": 4, "info": {"activity_id": 5}})");
  phone.advance(2.1);
  EXPECT_FALSE(isThere());
}

TEST_F(Carousel, keepsItsPlaceAboveTheDock) {
  for (const auto& [mode, bottom] : {std::pair{15, 93.}, {101, 57.}, {105, 57.}, {106, 57.}, {107, 57.}, {3, 93.}}) {
    // The mode has to be in the store first, since changeBottom is told nothing and has to look it
    // up.
    store.setGameMode(GameType(mode));
    carousel.changeBottom();
    phone.turn();
    // Frames are measured from the top of a window 812 high, so the difference is the gap below
    // the corner: 57 in the four modes 101, 105, 106 and 107, and 93 in the others tried.
    EXPECT_EQ(812 - corner->frameInWindow().bottom(), bottom) << mode;
  }
}

}  // namespace
}  // namespace kx::room
