/*
 * Drives the mini cards from outside: replies are laid in a fake HTTP client, taps go through a
 * test phone, and the checks read texts, requests and events. The CardTest fixture opens cards
 * inside a room by posting ShowProfilePanel and notes in `posted` what the cards send back. The
 * KXWolfUserProfileMain tests open a card as a page of its own through the navigator, and the
 * MiniCardData tests call the functions behind the cards directly. Tests step time with advance(),
 * which is why the waits between a tap and its check matter.
 */
#include <gmock/gmock.h>

#include "foundation/events/EventBus.h"
#include "foundation/page/ScreenMetrics.h"
#include "game_room/core/LayerManager.h"
#include "game_room/core/api/KXWolfRoomApiManager.h"
#include "game_room/core/api/SeatRows.h"
#include "game_room/core/defs/coupleLevels.h"
#include "game_room/core/events/ActivityEvents.h"
#include "game_room/core/events/CardEvents.h"
#include "game_room/core/events/GiftEvents.h"
#include "game_room/core/state/StoreFixture.h"
#include "game_room/parts/card/CardEffects.h"
#include "game_room/parts/card/KXWolfComponentMiniCard.h"
#include "game_room/parts/card/KXWolfUserProfileMain.h"
#include "game_room/parts/card/RoomMiniCards.h"
#include "game_room/parts/card/cardSections.h"
#include "game_room/parts/dock/chatKeyboard.h"
#include "platform/services/HostEventChannel.h"
#include "platform/services/HostHttpClient.h"
#include "platform/values/Json.h"
#include "platform/views/PageWindow.h"

namespace kx::room {
namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

constexpr std::string_view Profile = "v2/wolf/user/profile", Kick = "v2/wolf/room/kick",
                           Manager = "v2/wolf/room/manager", Invite = "v2/wolf/mic/invite",
                           Follow = "v2/wolf/user/follow";

// Holds one RoomMiniCards on the fixture's room and listens to three events of that room, so a
// test can compare what left a card as short words such as `gifts 9 Ada own dim`.
class CardTest : public StoreFixture {
 protected:
  CardTest() {
    room.layers().initContainer();
    room.events().on<ShowGiftAndProfilePanel>(m_life, [this](const auto& gift) {
      posted.push_back("gifts " + gift.user.kanuid + ' ' + gift.user.name + (gift.ignoresOwnGifts ? " own" : "") +
                       (gift.onDimGround ? " dim" : ""));
    });
    room.events().on<ShowProfilePanel>(m_life, [this](const auto& card) { posted.push_back("card " + card.kanuid); });
    room.events().on<MyRelationEvent>(m_life, [this](const auto& of) { posted.push_back("relations " + of.kanuid); });
  }
  // Runs after each test of the fixture, so an error logged on the way fails the test even when
  // its own checks pass.
  ~CardTest() override { EXPECT_THAT(phone.errors, IsEmpty()); }

  // The profile of a user; `more` are further entries of the reply, each with a comma before it.
  void knows(std::string_view user, std::string_view more = "") {
    // The reply stays laid for later requests; a test calls this again to change what the next one
    // gets.
    phone.http.on(Profile,
                  parseJson(R"({"ec": 0, "data": {"user_info": )" + std::string(user) + std::string(more) + "}}"));
  }
  void open(const UserId& kanuid, std::optional<int> leaveSeatFlag = {}, int source = TYPE_ROOM) {
    room.events().post(
        ShowProfilePanel{.kanuid = kanuid, .source = source, .giftPanelMaskFlag = 1, .leaveSeatFlag = leaveSeatFlag});
    // Comes after the post because the fixture hears the opening event as well; otherwise `card 9`
    // would head the lists the tests compare.
    posted.clear();
    // Long enough for the card to come up and for an undelayed reply to arrive.
    phone.advance(0.6);
  }
  // Button ids in the order they were sent, taken from the requests whose path ends in appLog.
  std::vector<std::string> clicks() const {
    std::vector<std::string> buttons;
    for (const auto& request : phone.http.requests) {
      if (request.path.ends_with("appLog")) buttons.push_back(request.params["buttonid"].text());
    }
    return buttons;
  }
  // Needs a card that offers 管理. The first wait lets the menu open before the item is looked for.
  void choose(std::string_view item) {
    phone.tap("管理");
    phone.advance(0.3);
    phone.tap(item);
    phone.advance(0.3);
  }

  // Declared before `cards` and m_life, so it still exists while those are destroyed and the
  // listeners that write to it end.
  std::vector<std::string> posted;
  RoomMiniCards cards{room,
                      [this](const UserId& kanuid, const std::string& name) { showKeyBoard(room, kanuid, name); }};
  Lifetime m_life;
};

TEST_F(CardTest, showsWhoSomebodyIsAndWhatHeHas) {
  store.setRoomInfo(parseJson(R"({"model_type": 15, "online_num": 4, "host_info": {"kanuid": "9"}})"));
  // Some values are worked out: 8400 wins of 12000 give 70%, 12000 and 12345 are both shortened to
  // 1.2万, and hunter level 6 lies past the five known ones, hence 暂无等级.
  knows(
      R"({"kanuid": 9, "name": "Ada", "sex": "F", "age": 24, "city": "Rome", "hunter": {"switch": 1, "level": 6}, "gift_week_stars": 3,
            "record": {"mode": 104, "total": 12000, "win": 8400, "escape": 1}})",
      R"(, "gift_wall": {"total": 12345}, "host": {"level": 2}, "btn_list": [{"title": "new", "goto": "there"}])");
  open("9");
  EXPECT_THAT(phone.texts(),
              testing::IsSupersetOf({"Ada", "Rome · 隐身", "12人标准局数：1.2万     胜率：70%     逃跑：1", "@她",
                                     "加关注", "送礼物", "1.2万种礼物", "暂无等级"}));
  // Id, room, type and position are joined so that one comparison covers the four.
  const Value& asked = phone.http.last(Profile).params;
  EXPECT_EQ(asked["remoteid"].text() + '/' + asked["roomid"].text() + '/' + asked["type"].text() + '/' +
                asked["nowposition"].text(),
            "9/100/1/1");
  EXPECT_EQ(asked["bm"].text(), "2");
  EXPECT_FALSE(asked.has("enter_room_session_time"));
  EXPECT_THAT(phone.http.last("v2/wolf/data/appLog").params["extra"].text(),
              HasSubstr(R"("host_id":"9","click_kanuid":"9","click_sex":"F")"));

  // hunter() sets `closes`, and `relations` for a card that is not of the hall, so the tap both
  // posts the event and takes the card away.
  phone.tap("猎人等级");
  phone.advance(0.3);
  EXPECT_THAT(posted, ElementsAre("relations 9"));
  EXPECT_FALSE(phone.shows("Ada"));
}

// A room is shown smaller then, and has more room beside its column.
TEST_F(CardTest, isAsWideAsAPhoneThatHasBecomeShort) {
  keepLayout(phone.page(), ScreenMetrics::of(phone.page()));
  knows(R"({"name": "Ada"})");
  open("9");
  phone.unfold({375, 667});
  phone.advance(0.5);
  // The layout is kept while the screen shrinks to 375, so the window measures more than 400 in
  // its own points. The button's right edge is held against that width, not against 375.
  EXPECT_GT(phone.window().size().width, 400);
  EXPECT_NEAR(phone.find("送礼物")->frameInWindow().right(), phone.window().size().width, 0.1);
}

TEST_F(CardTest, showsItsDefaultsWithoutAProfile) {
  // A refusal with empty data still opens the card. 18 is the age that addCardBadges puts in, and
  // neither 管理 nor 举报 is offered.
  phone.http.on(Profile, parseJson(R"({"ec": 5, "em": "busy", "data": {}})"));
  open("9");
  EXPECT_THAT(phone.texts(), testing::IsSupersetOf({"未知 · 隐身", "18", "@他", "加关注", "送礼物"}));
  EXPECT_FALSE(phone.shows("管理") || phone.shows("举报"));

  // No id, no request: the count stays at the one from the card before.
  open("");
  EXPECT_THAT(phone.toasts, ElementsAre("参数不足"));
  EXPECT_EQ(phone.http.count(Profile), 1);
}

TEST_F(CardTest, fillsItsDefaultsWithALateProfile) {
  // No answer at all, unlike an error code. The defaults appear, the loading layer clears, and the
  // card goes on asking, so the reply laid below reaches it within six seconds.
  phone.http.fail(Profile);
  open("9");
  EXPECT_THAT(phone.texts(), testing::IsSupersetOf({"未知 · 隐身", "加关注"}));
  EXPECT_TRUE(phone.window().above(PageWindow::Above::Loading).children().empty());
  knows(R"({"name": "Ada", "city": "Rome"})");
  phone.advance(6);
  EXPECT_TRUE(phone.shows("Ada") && phone.shows("Rome · 隐身"));
  // Once: the late profile replaces the defaults instead of adding a second set, and the opening
  // is logged a single time.
  EXPECT_THAT(phone.texts(), Contains("加关注").Times(1));
  EXPECT_THAT(clicks(), Contains("click_mini_card").Times(1));

  phone.http.fail(Profile);
  open("8");
  // The middle of a screen 375 wide, near the top: this lies outside the card, so the tap closes
  // it.
  phone.tap({187, 60});
  phone.advance(1);
  const int asked = phone.http.count(Profile);
  // Much longer than the six seconds that sufficed above, so a repeated request would show in the
  // count.
  phone.advance(20);
  EXPECT_EQ(phone.http.count(Profile), asked) << "nobody waits any more";
}

TEST_F(CardTest, saysWhatCameOfItAfterItHasClosed) {
  knows(R"({"name": "Ada"})", R"(, "role_info": {"local": 1, "remote": 0})");
  const struct {
    std::string_view path;
    std::function<void()> act;
  } cases[] = {{Follow, [this] { phone.tap("加关注"); }},
               {Manager, [this] { choose("设为管理"); }},
               {Invite, [this] { choose("请上嘉宾"); }}};
  for (const auto& [path, act] : cases) {
    // Held back so that the answer can be given after the card has gone.
    phone.http.hold(path);
    open("9");
    act();
    phone.tap({187, 60});
    phone.advance(0.5);
    EXPECT_FALSE(phone.shows("Ada")) << path;
    phone.http.answer(path, parseJson(R"({"errcode": 5, "errmsg": "not now"})"));
    phone.advance(0.3);
    EXPECT_TRUE(phone.shows("not now")) << path;
    // Lets the message leave; the next round looks for the same words and could otherwise find
    // these.
    phone.advance(3);
  }
}

TEST_F(CardTest, keepsTwoCardsApartAndForgetsAClosedOne) {
  phone.http.hold(Profile);
  // Gives the oldest waiting request its reply, which is how the names below reach cards 1 and 2
  // in the order they were opened.
  const auto answer = [this](const char* name) {
    phone.http.answer(Profile,
                      parseJson(R"({"ec": 0, "data": {"user_info": {"name": ")" + std::string(name) + "\"}}}"));
    phone.advance(0.5);
  };
  open("1");
  open("2");
  answer("first");
  answer("second");
  EXPECT_TRUE(phone.shows("second"));
  // Card 2 lies over card 1, so going back uncovers the first name.
  phone.back();
  phone.advance(0.5);
  EXPECT_TRUE(phone.shows("first"));
  phone.back();
  phone.advance(0.5);

  // Both ways out are tried while the profile is still pending; the reply that follows must not
  // bring the card back.
  const std::function<void()> leave[] = {[this] { phone.back(); }, [this] { phone.tap({187, 60}); }};
  for (const auto& leaves : leave) {
    open("3");
    leaves();
    phone.advance(0.5);
    EXPECT_TRUE(phone.window().above(PageWindow::Above::Loading).children().empty()) << "nothing blocks the room";
    answer("late");
    EXPECT_FALSE(phone.shows("late"));
  }

  // What he waits for now turns on.
  open("4");
  phone.back();
  open("5");
  // This reply goes to card 4, which is gone. The loading sign now belongs to card 5 and has to
  // stay until that card gets its own.
  answer("late");
  EXPECT_FALSE(phone.window().above(PageWindow::Above::Loading).children().empty());
  answer("fifth");
  EXPECT_TRUE(phone.shows("fifth"));
}

TEST_F(CardTest, followsOnceAndSaysWhatWentWrong) {
  knows(R"({"name": "Ada", "sex": "M"})");
  // An error leaves 加关注 in place for another try. The two requests counted below are this refusal
  // and the success after it; the tap on 已关注 adds none.
  phone.http.on(Follow, parseJson(R"({"errcode": 5, "em": "too many"})"));
  open("9");
  phone.tap("加关注");
  phone.advance(0.5);
  EXPECT_TRUE(phone.shows("too many") && phone.shows("加关注"));
  phone.http.on(Follow, parseJson(R"({"ec": 0})"));
  phone.tap("加关注");
  phone.advance(0.5);
  EXPECT_TRUE(phone.shows("关注成功"));
  phone.tap("已关注");
  phone.advance(0.5);
  EXPECT_EQ(phone.http.count(Follow), 2);

  phone.tap("送礼物");
  phone.advance(0.5);
  // `own` and `dim` stand for the event's flags ignoresOwnGifts and onDimGround. The card closes
  // once it has handed over to the gifts.
  EXPECT_THAT(posted, ElementsAre("gifts 9 Ada own dim"));
  EXPECT_FALSE(phone.shows("Ada"));
}

TEST_F(CardTest, keepsAMaskOn) {
  knows(
      R"({"name": "moon", "sex": "F", "maskState": 1, "city": "Rome", "charm_level": 4, "nobility_level": 105})",
      R"(, "gift_wall": {"total": 3}, "wolf_baby_cp": {"relationState": 1, "cpProperty": {"kanuid": 3}, "babyProperty": {"name": "cub"}})");
  open("9");
  // The mask covers the sex too: the button says @他 although the profile has F.
  EXPECT_TRUE(phone.shows("已开启尊贵蒙面人身份") && phone.shows("@他"));
  for (const char* hidden : {"Rome", "礼物藏馆", "cub"}) EXPECT_FALSE(phone.shows(hidden)) << hidden;
  phone.tap("加关注");
  phone.tap("moon");
  phone.advance(0.5);
  EXPECT_TRUE(phone.shows("对方已隐藏身份，无法关注"));
  // The refusal is made on the phone, before any request is sent.
  EXPECT_EQ(phone.http.count(Follow), 0);
  EXPECT_THAT(phone.opened, IsEmpty());
}

TEST_F(CardTest, leavesTheOwnSeatAndExplainsTheOwnCharm) {
  knows(R"({"name": "me", "sex": "F", "age": 20, "charm_level": 4, "charm_diff": 20000})",
        R"(, "role_info": {"local": 0, "remote": 0})");
  // 7 is the viewer's own id. The list makes him a manager, hence the 管 that addRole writes.
  store.setRoomInfo(parseJson(R"({"manager_lists": ["7"]})"));
  open("7", 14);
  EXPECT_TRUE(phone.shows("管") && phone.shows("送礼物"));
  EXPECT_FALSE(phone.shows("举报") || phone.shows("加关注"));
  // The 4 is the charm level on the badge; the 20000 still to go are written as 2万.
  phone.tap("4");
  phone.advance(0.1);
  EXPECT_TRUE(phone.shows("当前魅力等级4级,距离下次升级还差2万魅力值"));
  // Closes the hint alone. The card below stays, as the next tap on its badge needs.
  phone.tap({187, 60});
  phone.advance(0.5);
  EXPECT_FALSE(phone.shows("当前魅力等级"));
  phone.tap("4");
  phone.advance(0.5);
  EXPECT_TRUE(phone.shows("当前魅力等级"));
  // A change of the window's size takes the hint down as well.
  phone.unfold({800, 1000});
  phone.advance(0.5);
  EXPECT_FALSE(phone.shows("当前魅力等级"));
  phone.tap("离座");  // at once: nothing is left over the card
  phone.advance(0.5);
  const Value& left = phone.http.last("v2/wolf/mic/stop").params;
  // 14 is the seat flag handed to open(), carried through to the request.
  EXPECT_EQ(left["flag"].text() + '/' + left["reason"].text(), "14/1");
  EXPECT_FALSE(phone.shows("离座"));
}

TEST_F(CardTest, letsAnOwnerManage) {
  store.setRoomInfo(parseJson(R"({"model_type": 15, "guest_info": {"kanuid": "5", "name": "Bo"}})"));
  // local is the viewer's role and remote that of the user on the card; 1 and 0 let an owner
  // manage a plain user.
  knows(R"({"name": "Ada"})", R"(, "role_info": {"local": 1, "remote": 0})");
  open("9");
  choose("设为管理");
  EXPECT_EQ(phone.http.last(Manager).params["type"].text(), "1");
  // Opened by hand rather than with choose(), to look at the menu before an item is tapped: on a
  // manager it offers to take the role away, but no kick.
  phone.tap("管理");
  phone.advance(0.3);
  EXPECT_FALSE(phone.shows("踢出房间")) << "not a manager";
  phone.tap("取消管理");
  phone.advance(0.3);
  EXPECT_EQ(phone.http.last(Manager).params["type"].text(), "2");

  phone.http.on(Invite, parseJson(R"({"ec": 0, "em": ""})"));
  choose("请上嘉宾");
  // The seat already has a guest, so a question comes first and no request leaves until 确定.
  EXPECT_TRUE(phone.shows("当前嘉宾为 Bo 确定替换成 Ada 吗？"));
  EXPECT_EQ(phone.http.count(Invite), 0);
  phone.tap("确定");
  phone.advance(0.3);
  EXPECT_EQ(phone.http.last(Invite).params["flag"].text(), "2");
  EXPECT_TRUE(phone.shows("Ada")) << "the server said nothing";

  // A refused kick shows its message and leaves the card open; an accepted one closes it.
  phone.http.on(Kick, parseJson(R"({"errcode": 403, "errmsg": "no right"})"));
  choose("踢出房间");
  phone.tap("确定");
  phone.advance(0.5);
  EXPECT_TRUE(phone.shows("no right") && phone.shows("Ada"));
  phone.http.on(Kick, parseJson(R"({"ec": 0})"));
  choose("踢出房间");
  phone.tap("确定");
  phone.advance(0.5);
  EXPECT_TRUE(phone.shows("踢人成功"));
  EXPECT_FALSE(phone.shows("Ada"));
}

// The phone asks about him again when the answer to any wish was lost.
TEST_F(CardTest, asksOnWhileItsUserStaysTheSame) {
  knows(R"({"name": "Ada"})", R"(, "role_info": {"local": 1, "remote": 0})");
  open("9");
  choose("踢出房间");
  // The lost call has nothing to do with the profile, yet brings a second request for it. The same
  // user comes back, so the question that stands open must survive the new data.
  phone.http.fail("v2/wolf/mic/apply");
  room.api().call(op::micApply, {{"flag", 1}, {"flag_role", 1}});
  phone.advance(2);
  EXPECT_EQ(phone.http.count(Profile), 2);
  EXPECT_TRUE(phone.shows("确定要将Ada踢出房间吗？"));
}

// The menu was opened before the server had agreed, and still offers what its owner wants already.
TEST_F(CardTest, takesNoRoleAwayThatItOffersToGive) {
  knows(R"({"name": "Ada"})", R"(, "role_info": {"local": 1, "remote": 0})");
  phone.http.on(Manager, Value::map({{"ec", 0}}));
  open("9");
  // The role request is answered after 2 seconds. The menu opens 0.8 seconds after it was sent and
  // is tapped at 2.8, so the role has changed beneath a menu that still reads 设为管理.
  phone.http.delay = 2;
  choose("设为管理");
  phone.advance(0.5);
  phone.tap("管理");
  phone.advance(2);  // meanwhile he has become one
  phone.tap("设为管理");
  phone.advance(0.3);
  // Type 1 again, not 2: the request follows the words that were tapped, not the role of the
  // moment.
  EXPECT_EQ(phone.http.last(Manager).params["type"].text(), "1");
}

// The seat of honour may have a new guest while the question stands.
TEST_F(CardTest, replacesNobodyItDidNotName) {
  store.setRoomInfo(parseJson(R"({"model_type": 15, "guest_info": {"kanuid": "5", "name": "Bo"}})"));
  knows(R"({"name": "Ada"})", R"(, "role_info": {"local": 1, "remote": 0})");
  open("9");
  choose("请上嘉宾");
  // Changes the guest while the question still names Bo. The first 确定 then asks anew with Cy and
  // sends nothing; the second one sends the invitation.
  store.setGuestInfo(parseJson(R"({"kanuid": "6", "name": "Cy"})"));
  phone.advance(0.3);
  phone.tap("确定");
  phone.advance(0.3);
  EXPECT_TRUE(phone.shows("当前嘉宾为 Cy 确定替换成 Ada 吗？"));
  EXPECT_EQ(phone.http.count(Invite), 0);
  phone.tap("确定");
  phone.advance(0.3);
  EXPECT_EQ(phone.http.count(Invite), 1);
}

TEST_F(CardTest, showsACoupleToThoseWhoMaySee) {
  const auto couple = [this](const char* own, const char* hides) {
    knows(
        R"({"name": "Ada"})",
        std::string(R"(, "wolf_baby_cp": {"relationState": 1, "kanuid": ")") + own + R"(", "hide": )" + hides +
            R"(, "cpProperty": {"kanuid": 3, "hide": 0, "avatar": "http://p/partner"}, "babyProperty": {"level": 2, "name": "cub",
                                    "personalCardSvgaResource": "http://p/entrance.svga"}},
                                    "nobility_infos": {"profile_topbar": {"show_svga": "http://p/bar_height240.svga"}})");
    open("9");
    return phone.shows("cub");
  };
  // With hide at 1 the couple of 9 and 3 stays out of the viewer's sight; with 7, his own id, in
  // place of 9 it shows.
  EXPECT_FALSE(couple("9", "1"));
  phone.back();
  phone.advance(0.5);
  EXPECT_TRUE(couple("7", "1")) << "one of them is looking";
  phone.advance(1);
  phone.tapPicture("partner");
  // 3 is the partner's id from cpProperty, posted as a wish for that user's card.
  EXPECT_THAT(posted, ElementsAre("card 3"));
  EXPECT_THAT(clicks(), Contains("zlkcp_clk"));
}

TEST_F(CardTest, rollsThroughWishes) {
  knows(
      R"({"name": "Ada"})",
      R"(, "wish_info": {"gotoUrl": "w", "wishList": [{"currentNum": 1, "maxNum": 9}, {"currentNum": 2, "maxNum": 9}]})");
  open("9");
  // The views move on within 5 seconds, and with two wishes the third look finds the first one
  // again.
  for (const char* wish : {"1/9", "2/9", "1/9"}) {
    EXPECT_TRUE(phone.shows(wish)) << wish;
    phone.advance(5);
  }
  phone.tap("礼物心愿");
  phone.turn();
  // The address is gotoUrl of wish_info, which wish() hands on as gotoText.
  EXPECT_THAT(phone.opened, ElementsAre("w"));
}

TEST_F(CardTest, tellsTheServerWhereTheViewerIs) {
  const struct {
    const char* stored;
    int source;
    const char* sent;  // type and position
  } cases[] = {{"", TYPE_ROOM, "1/1"},
               {"", TYPE_ROOM_RANK, "2/2"},
               {"0", TYPE_ROOM, "1/2"},
               {"1", TYPE_HALL, "2/1"},
               {"2", TYPE_WOLF_FAMILY_IM, "2/1"}};
  // The cards pile up unclosed, and last() takes the newest request. The stored value counts
  // beside the source: TYPE_ROOM gives 1/1 with nothing stored and 1/2 with 0.
  for (const auto& [stored, source, sent] : cases) {
    phone.host.wolf.set("kxwolf_can_send_self", stored);
    open("9", {}, source);
    const Value& asked = phone.http.last(Profile).params;
    EXPECT_EQ(asked["type"].text() + '/' + asked["nowposition"].text(), sent) << stored << ' ' << source;
  }
  room.events().post(ShowProfilePanel{.kanuid = "9", .source = TYPE_ROOM_RANK, .isFromHall = true});
  phone.advance(0.6);
  // From the hall the room number sent is 1, not the fixture's 100.
  EXPECT_EQ(phone.http.last(Profile).params["roomid"].text(), "1");
}

TEST(KXWolfUserProfileMain, closesWithItsCard) {
  // Declared before the phone and so destroyed after it, because the page factory keeps a
  // reference to it.
  const RoomSettings settings;
  TestHost phone;
  phone.openEmpty();
  phone.host.navigator.add(
      "card", [&settings](PageHost& page) { return std::make_unique<KXWolfUserProfileMain>(page, settings); });
  phone.http.on(Profile, parseJson(R"({"ec": 0, "data": {"user_info": {"name": "Ada"}}})"));
  // An empty id opens the page too, but it goes by itself: two pages after 0.05 seconds, one after
  // 0.55. With 9 the page stays until the tap beside the card.
  for (const char* kanuid : {"9", ""}) {
    phone.open("card", Value::map({{"kanuid", kanuid}}));
    phone.advance(0.05);
    EXPECT_EQ(phone.host.navigator.pages().size(), 2u);
    phone.advance(0.5);
    if (*kanuid) {
      EXPECT_TRUE(phone.shows("Ada") && phone.shows("加关注"));
      phone.tap({187, 60});
      phone.advance(0.5);
    }
    EXPECT_EQ(phone.host.navigator.pages().size(), 1u) << kanuid;
  }
}

TEST(KXWolfUserProfileMain, offersNothingThatNeedsARoom) {
  const RoomSettings settings;
  TestHost phone;
  phone.host.navigator.add(
      "card", [&settings](PageHost& page) { return std::make_unique<KXWolfUserProfileMain>(page, settings); });
  phone.http.on(Profile, parseJson(R"({"ec": 5})"));
  phone.open("card", Value::map({{"kanuid", "9"}}));
  phone.advance(0.6);
  // An error reply still gives a card with its defaults, but without a room neither mention nor
  // gifts are offered.
  EXPECT_TRUE(phone.shows("加关注"));
  EXPECT_FALSE(phone.shows("送礼物") || phone.shows("@他"));
}

TEST(KXWolfUserProfileMain, countsAndExplainsAsTheHallDoes) {
  const RoomSettings settings;
  TestHost phone;
  phone.openEmpty();
  // Makes the viewer look at his own card, which the tap on the charm badge at the end needs.
  phone.host.user.id = "9";
  phone.host.navigator.add(
      "card", [&settings](PageHost& page) { return std::make_unique<KXWolfUserProfileMain>(page, settings); });
  phone.http.on(Profile, parseJson(R"({"ec": 0, "data": {
      "user_info": {"kanuid": 9, "name": "Ada", "charm_level": 3, "charm_diff": 20}, "gift_wall": {"total": 1},
      "btn_list": [{"title": "bottle"}], "userPkIcon": "pk",
      "wolf_baby_cp": {"relationState": 1, "kanuid": "9", "cpProperty": {"kanuid": 3, "hide": 0, "avatar": "http://p/partner"},
                       "babyProperty": {"level": 2, "name": "cub"}}}})"));
  phone.open("card", Value::map({{"kanuid", "9"}, {"bm", 1}}));
  phone.advance(0.6);
  EXPECT_FALSE(phone.shows("bottle") || phone.findPicture("pk")) << "only in rooms";
  const auto click = [&phone] { return phone.http.last("v2/wolf/data/appLog").params; };
  phone.tapPicture("partner");
  phone.advance(0.5);
  EXPECT_EQ(click()["buttonid"].text(), "zlkcp_show") << "nothing opens, nothing is counted";
  phone.tap("礼物藏馆");
  phone.advance(0.5);
  // The statistic liwuqiang1 from wall(), followed by the bm of 1 that the page was opened with.
  EXPECT_EQ(click()["buttonid"].text() + click()["bm"].text(), "liwuqiang11");
  EXPECT_FALSE(click().has("roomid"));
  phone.tapPicture("heart_white");
  phone.advance(0.5);
  // The same sentence as in a room with another unit, 人气魅力值; 20 is small enough to be written out
  // in full.
  EXPECT_TRUE(phone.shows("距离下次升级还差20人气魅力值"));
}

TEST(KXWolfUserProfileMain, leavesTheRoomBelowForWhatIsChosen) {
  const RoomSettings settings;
  TestHost phone;
  phone.host.navigator.add(
      "card", [&settings](PageHost& page) { return std::make_unique<KXWolfUserProfileMain>(page, settings); });
  phone.http.on(Profile, parseJson(R"({"ec": 0, "data": {"user_info": {"name": "Ada"},
                                    "gift_wall": {"total": 1, "goto_url": "[a|b|c]"}}})"));
  int left = 0;
  const Lifetime life;
  phone.host.events.on("close_wolfgame_room", life, [&left](const Value&) { ++left; });
  // The openers differ in m_ext alone. Over the three rounds the closing of the room is asked for
  // twice and one address is opened.
  for (const char* ext : {R"({"roomid":""})", R"({"roomid":"7"})", R"({"type":"room"})"}) {
    const Value params = Value::map({{"kanuid", "9"}, {"m_ext", parseJson(ext)}, {"bv", 12}});
    phone.open("card", params);
    phone.advance(0.6);
    EXPECT_EQ(phone.http.last(Profile).params["bv"].num(), 12) << "the numbers of who opened it";
    phone.tap("礼物藏馆");
    phone.advance(0.5);
  }
  EXPECT_EQ(left, 2);
  EXPECT_EQ(phone.opened.size(), 1u);
}

TEST(MiniCardData, knowsWhoMayManageWhom) {
  // viewer and user go in as local and remote. Whether it is the own card matters as well: 2 and 2
  // is case 3 on oneself, but 7 between two people.
  const struct {
    int viewer, user;
    bool self;
    int is;
  } cases[] = {{0, 1, true, 1},  {0, 1, false, 2}, {2, 2, true, 3},  {1, 1, true, 3},  {1, 2, false, 4},
               {1, 0, false, 5}, {2, 1, false, 6}, {2, 2, false, 7}, {2, 0, false, 8}, {1, 1, false, 0}};
  for (const auto& [viewer, user, self, is] : cases) {
    EXPECT_EQ(manageCase(Value::map({{"local", viewer}, {"remote", user}}), self), is) << viewer << user << self;
  }
  // Without roles the answer is UnknownCase, for which the menu holds four items, as the last
  // check shows.
  EXPECT_EQ(manageCase({}, false), UnknownCase);

  using enum ManageItem;
  EXPECT_THAT(manageItems(OwnerOnManager, true), ElementsAre(Manager));
  EXPECT_THAT(manageItems(ManagerOnUser, false), ElementsAre(InviteGuest, Kick, Block));
  EXPECT_THAT(manageItems(ManagingSelf, false), ElementsAre(InviteGuest));
  EXPECT_EQ(manageItems(UnknownCase, true).size(), 4u);
}

TEST(MiniCardData, putsSectionsInOrder) {
  const Value reply =
      parseJson(R"({"user_info": {"gift_week_stars": 3, "hunter": {"switch": 1}, "dating_travel": {"goto_url": "g"}},
                                    "gift_wall": {"total": 0}, "host": {"level": 2}, "wish_info": {"wishList": [1]},
                                    "nobility_infos": {"car": {"goto": "garage", "sub_type": 2, "name": "一二三四五"}}})");
  const auto labels = [&reply](int type, MiniCardFacts facts) {
    return readMiniCard({.kanuid = "9", .type = type}, reply, facts).labelList;
  };
  // The order is that of readMiniCard, not of the reply. A wall with a total of 0 is still listed,
  // and so is dateMeet without a picture, which sectionsOf would then leave out.
  EXPECT_THAT(labels(TYPE_ROOM, {.isHost = true, .inRoom = true}),
              ElementsAre("wall", "wish", "hunter", "car", "dateMeet", "star", "gift", "host"));
  // With another type and no facts the same reply loses wish, hunter, dateMeet and host.
  EXPECT_THAT(labels(TYPE_ROOM_LMXW, {}), ElementsAre("wall", "car", "star", "gift"));
  const std::vector<CardSection> sections = sectionsOf(readMiniCard({.type = TYPE_ROOM_LMXW}, reply, {}));
  // Index 1 is the car: with sub_type 2 its line is the name, cut to four characters.
  EXPECT_EQ(sections[1].line.plain() + sections[1].gotoText, "一二三四garage");
}

TEST(MiniCardData, offersWhatFitsTheCard) {
  const auto buttons = [](int type, bool self, bool ownGifts = true, std::optional<int> seat = {}) {
    return cardButtons({.opened = {.leaveSeatFlag = seat}, .isSelf = self, .type = type}, ownGifts);
  };
  constexpr int Seated = 14;
  // The result is a set of bits, so a combination is compared as one value, and 0u is a card
  // without buttons.
  EXPECT_EQ(buttons(TYPE_ROOM, true, false), 0u);
  EXPECT_EQ(buttons(TYPE_ROOM, true, false, Seated), LeaveButton);
  EXPECT_EQ(buttons(TYPE_ROOM, true, true, Seated), GiftButton | LeaveButton);
  EXPECT_EQ(buttons(TYPE_HALL, true), 0u);
  EXPECT_EQ(buttons(TYPE_HALL, false), FollowButton);
  EXPECT_EQ(buttons(TYPE_ROOM_LMXW, false), FollowButton | GiftButton);
  EXPECT_EQ(buttons(TYPE_WOLF_FAMILY_IM, false), MentionButton | FollowButton);
  // At type 0 the own card gets mention and follow, which TYPE_ROOM and TYPE_HALL withhold from
  // it.
  EXPECT_EQ(buttons(0, true), MentionButton | FollowButton | GiftButton);
}

TEST(MiniCardData, writesNumbersAsPeopleReadThem) {
  const auto record = [](const char* json) { return recordText(parseJson(json)); };
  // Mode 106 writes escapes as a rate, 1 of 10, and mode 101 as a count. Three wins in two games
  // are capped at 100%, and no games give no text.
  EXPECT_EQ(record(R"({"mode": 106, "total": 10, "win": 7, "escape": 1})"),
            "台球局数：10     胜率：70%     逃跑率：10%");
  EXPECT_EQ(record(R"({"mode": 101, "total": 2, "win": 3})"), "6人新手局数：2     胜率：100%     逃跑：0");
  EXPECT_EQ(record(R"({"mode": 101, "total": 0})"), "");

  // Digits are cut, not rounded: 999999 gives 99.9万, not 100万. At 9999999 the decimal is gone, and
  // 10000000 reads 999+万.
  const std::pair<Value, const char*> charms[] = {
      {9999, "9999"},     {10000, "1万"},       {12345, "1.2万"}, {999999, "99.9万"},
      {9999999, "999万"}, {10000000, "999+万"}, {"x", ""},        {{}, ""}};
  for (const auto& [value, text] : charms) EXPECT_EQ(formatCharmValue(value), text);

  // The height needs digits after the word and the ending svga; without either the result is 0.
  EXPECT_EQ(heightInName("http://p/wings_height240.svga"), 240);
  EXPECT_EQ(heightInName("http://p/wings_height.svga"), 0);
  EXPECT_EQ(heightInName("http://p/wings_height24.mp4"), 0);

  // 52000 and the missing 79400 make 131400, where the next level begins.
  EXPECT_EQ(getLCNMLevelWithNum(52000).missing, 79400);
  EXPECT_EQ(getLCNMLevelWithNum(52000).nextName, "天造地设");
  EXPECT_EQ(getLCNMLevelWithNum(5200000).level, 6);
}

TEST_F(CardTest, followsOnceAndSaysSoAfterItHasGone) {
  knows(R"({"kanuid": "9", "name": "阿远", "sex": "M"})");
  phone.http.on(Follow, Value::map({{"ec", 0}}));
  open("9");
  phone.http.delay = 2;
  // The taps fall at 0, 0.4 and 0.8 seconds, before the answer due at 2. The card is left at 1.2,
  // and the answer arrives during the 1.2 seconds after that.
  for (int tap = 0; tap < 3; ++tap) {
    phone.tap("加关注");
    phone.advance(0.4);
  }
  phone.back();
  phone.advance(1.2);
  EXPECT_EQ(phone.http.count(Follow), 1);
  EXPECT_TRUE(phone.shows("关注成功"));
}

TEST_F(CardTest, explainsWhyASectRefuses) {
  const KXWolfMiniCardDataProvider provider(room.page(), phone.host.makeHttp(), {});
  // An empty errmsg is replaced by a general message about the network, so the user is told
  // something in both cases.
  const struct {
    const char* reply;
    const char* shown;
  } cases[] = {{R"({"errcode": 5, "errmsg": "not yet"})", "not yet"},
               {R"({"errcode": 5, "errmsg": ""})", "网络请求失败，请稍后重试"}};
  for (const auto& [reply, shown] : cases) {
    phone.http.on("v2/wolf/teacher/changeRelation", parseJson(reply));
    // Starts as a number, so that isNone() below proves the callback ran and brought no data.
    Value answer = 1;
    provider.sectRelationApply(Value::map({{"type", 1}, {"source", "own"}}), m_life,
                               [&answer](const Value& data) { answer = data; });
    phone.advance(0.4);
    EXPECT_TRUE(phone.shows(shown)) << reply;
    EXPECT_TRUE(answer.isNone());
  }
  EXPECT_EQ(phone.http.last("v2/wolf/teacher/changeRelation").params["source"].text(), "own");
}

}  // namespace
}  // namespace kx::room
