/*
 * Tests the queue's rules directly and then the whole feature through a simulated phone and
 * server. The first tests call MicQueue's functions on lists made by users(). The others share
 * QueueTest: a test sets `reply` or another answer, calls enter() to start the presenter, and
 * usually open() to get to the sheet. After that it taps by visible words, posts events and lets
 * time pass, and checks texts, requests and toasts. The viewer is user 7, so an entry with that id
 * is the viewer's own.
 */
#include <gmock/gmock.h>

#include "foundation/events/EventBus.h"
#include "game_room/core/LayerManager.h"
#include "game_room/core/RunningMode.h"
#include "game_room/core/events/PageEvents.h"
#include "game_room/core/events/SeatEvents.h"
#include "game_room/core/state/StoreFixture.h"
#include "game_room/parts/queue/KXWolfRoomCpnApplyMicPresenter.h"
#include "platform/values/Json.h"
#include "platform/views/PageWindow.h"

namespace kx::room {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;

constexpr std::string_view Pending = "v2/wolf/list/pending", Apply = "v2/wolf/mic/apply", Cancel = "v2/wolf/mic/cancel",
                           Invite = "v2/wolf/mic/invite", Clear = "v2/wolf/mic/clear",
                           Skin = "v2/wolf/skin/getSelectedSkinByGiftid", SendGift = "v1/vgift/service/sendGift",
                           SetSwitch = "v2/wolf/setting/setSwitch", SetGift = "v2/wolf/setting/listGift";
constexpr std::string_view Rose =
    R"({"candidateGiftId": 8, "candidateGiftName": "rose", "candidateGiftIcon": "r", "candidateGiftPrice": 52})";

// Ids may repeat, which is how a test fills a list to its limit with one user.
Record users(std::vector<int> ids, int role = 0) {
  Record list = Value::list();
  for (const int id : ids) {
    const std::string text = std::to_string(id);
    list.add(Value::map({{"kanuid", text}, {"name", "user" + text}, {"avatar", "face" + text}, {"flagRole", role}}));
  }
  return list;
}

MicQueue queueOf(std::vector<int> common, std::vector<int> priority) {
  return {.known = true, .common = users(std::move(common)), .priority = users(std::move(priority))};
}

TEST(MicQueue, tellsWhatTheButtonShows) {
  const struct {
    MicQueue queue;
    bool manages;
    int state;
  } cases[] = {
      {queueOf({}, {}), false, 1}, {queueOf({3, 4}, {}), false, 2}, {queueOf({3, 7}, {}), false, 3},
      {queueOf({}, {}), true, 4},  {queueOf({3, 7}, {}), true, 5},  {queueOf({3}, {7}), false, 6},
      {queueOf({}, {5}), true, 6},
  };
  // The viewer is 7 in each case: {3, 4} gives 2 because 7 is not among them, {3, 7} gives 3. A
  // manager gets 5 for the same {3, 7}, since own waiting does not count there.
  for (const auto& [queue, manages, state] : cases) EXPECT_EQ(int(buttonState(queue, "7", manages)), state);
}

TEST(MicQueue, ordersTheSheet) {
  MicQueue queue = queueOf({}, {});
  queue.common = parseJson(R"([{"kanuid": "1", "flagRole": 1}, {"kanuid": "2", "flagRole": 2}, {"kanuid": "3"}])");
  queue.priority = users({4}, INTERACT_GUST);
  const auto shown = [&queue](int role) {
    std::string text;
    for (const QueueRow& row : sheetRows(queue, role)) {
      text += row.kind == QueueRow::PriorityTitle ? "P"
              : row.kind == QueueRow::CommonTitle ? "C"
                                                  : row.user["kanuid"].text();
    }
    return text;
  };
  EXPECT_EQ(shown(0), "123") << "without a gift there is no priority channel";
  EXPECT_EQ(shown(INTERACT_OBJECT), "13") << "who names no seat waits for the object's";
  queue.gift = parseJson(Rose);
  EXPECT_EQ(shown(0), "P4C123");
  // User 4 waits for the other seat, so the priority title has nobody below it and disappears,
  // while the common title stays.
  EXPECT_EQ(shown(INTERACT_OBJECT), "C13");
  EXPECT_EQ(shown(INTERACT_GUST), "P4C2");
}

class QueueTest : public StoreFixture {
 protected:
  QueueTest() {
    room.layers().initContainer();
    merge(R"({"model_type": 15, "owner": "2", "host_info": {"kanuid": "5"}})");
    // The answer is read from `reply` whenever the handler runs, so a test can change it between
    // two requests without registering anew.
    phone.http.on(Pending, [this](const auto&) { return reply; });
  }
  // Holds for each test of this fixture: whatever it checks itself, it also fails if the phone has
  // collected an error.
  ~QueueTest() override { EXPECT_THAT(phone.errors, IsEmpty()); }

  void merge(std::string_view json) { store.setRoomInfo(parseJson(json)); }
  // The seat's `fans_switch` of 1 means that the fans' notice is off, and 3 of 3 notices are used.
  // Tests of the notice build on both.
  static Value answer(Value common, Value priority = Value::list(), std::string_view gift = "{}") {
    return Value::map(
        {{"ec", 0},
         {"data", Value::map({{"common_list", common},
                              {"priority_list", priority},
                              {"priority_vgift", parseJson(gift)},
                              {"seat", parseJson(R"({"fans_switch": "1", "limit": 3, "already": 3})")}})}});
  }
  void enter() {
    queue = std::make_unique<KXWolfRoomCpnApplyMicPresenter>(
        room,
        MicQueueQuestions{
            .getGameSeatFull = [this](int role) { return (asked.push_back("full" + std::to_string(role)), isFull); },
            .getSelfInGameSeat = [this](const std::string& id) { return (asked.push_back("may" + id), mayApply); }});
    room.layers().getLayerView(LAYER::NORMAL).insert(queue->micView());
    phone.turn();
  }
  void open() {
    phone.tap(*queue->micView());
    phone.advance(0.5);
  }
  void pushQueue(Value common, Value priority = Value::list()) {
    room.events().post(ApplyQueueChanged{common, priority});
    phone.turn();
  }
  void tap(std::string_view text) {
    phone.tap(text);
    phone.advance(0.4);
  }
  const Value& last(std::string_view path) const { return phone.http.last(path).params; }

  Value reply = answer(users({}));
  bool isFull = false, mayApply = true;
  std::vector<std::string> asked;
  std::unique_ptr<KXWolfRoomCpnApplyMicPresenter> queue;
};

TEST_F(QueueTest, worksAfterAFailure) {
  reply = parseJson(R"({"ec": 3, "em": "busy"})");
  enter();
  // The first answer was a refusal, so the two users can only come from a request made after it.
  reply = answer(users({3, 4}));
  open();
  EXPECT_TRUE(phone.shows("上麦申请（2/80）"));
  EXPECT_TRUE(phone.shows("2人排队"));
  EXPECT_TRUE(phone.shows("我正在星沙夜局聊天交友"));
  EXPECT_FALSE(phone.shows("通过")) << "only managers let people up";
}

TEST_F(QueueTest, opensForAnEarlyTapWhenItIsKnown) {
  reply = answer(users({3}));
  phone.http.delay = 2;
  enter();
  // The tap comes while the first answer is still on its way. Nothing opens after half a second,
  // but the tap is remembered and the sheet appears with the answer.
  open();
  EXPECT_FALSE(phone.shows("上麦申请（"));
  phone.advance(2);
  EXPECT_TRUE(phone.shows("上麦申请（1/80）"));
}

TEST_F(QueueTest, staysBelowWhatWasOpenedSince) {
  phone.http.delay = 2;
  enter();
  open();
  // Something else opens above the corner button while the answer is awaited. The late answer must
  // update the button and no longer bring up the sheet over it.
  room.layers().getLayerView(LAYER::MIDDLE_LEVEL).add<HostView>().fill().onLeave([] {});
  phone.advance(3);
  EXPECT_TRUE(phone.shows("连麦"));
  EXPECT_FALSE(phone.shows("上麦申请（"));
}

TEST_F(QueueTest, believesAPushMoreThanAnOlderAnswer) {
  reply = answer(users({3}));
  phone.http.delay = 2;
  enter();
  // The request went out before this push but is answered after it, with one user instead of two.
  // The count must stay at the push's 2.
  pushQueue(users({3, 4}));
  phone.advance(3);
  EXPECT_TRUE(phone.shows("2人排队"));
}

TEST_F(QueueTest, appliesAndCancels) {
  enter();
  EXPECT_TRUE(phone.shows("连麦"));
  open();
  EXPECT_TRUE(phone.shows("暂无排队"));
  // The game's own objection is asked for before anything is sent, so no request may be seen here.
  mayApply = false;
  tap("申请上麦");
  EXPECT_EQ(phone.http.count(Apply), 0);
  mayApply = true;
  tap("申请上麦");
  EXPECT_EQ(last(Apply)["flag"].text() + "/" + last(Apply)["flag_role"].text(), "14/0");
  EXPECT_TRUE(phone.shows("申请成功，房主或管理员同意后即可入座"));

  pushQueue(users({3, 7}));
  tap("取消申请");
  tap("取消");
  EXPECT_EQ(phone.http.count(Cancel), 0);
  tap("取消申请");
  EXPECT_TRUE(phone.shows("确定退出上麦申请？"));
  // The question refers to an application that this push ends, so it must close by itself.
  pushQueue(users({3}));
  EXPECT_FALSE(phone.shows("确定退出上麦申请？")) << "he waits no longer";
  // In both lists he leaves the one that the question names.
  pushQueue(users({3, 7}), users({7}));
  tap("取消申请");
  EXPECT_TRUE(phone.shows("确定退出优先通道？"));
  tap("确定");
  // Type 2 is MicQueue::Priority. The user is in both lists, and listOf() looks into the priority
  // channel first.
  EXPECT_EQ(last(Cancel)["type"].num(), 2);
  EXPECT_TRUE(phone.shows("已退出优先通道"));
  EXPECT_FALSE(phone.shows("取消申请")) << "the sheet has gone";
  open();
  room.events().post(UserTookSeat{"7"});
  phone.advance(0.5);
  EXPECT_TRUE(phone.shows("申请上麦")) << "it stays when he has got a seat";
}

TEST_F(QueueTest, leavesASheetOpenThatIsNewerThanTheWish) {
  reply = answer(users({3, 7}));
  enter();
  open();
  tap("取消申请");
  // From here the cancellation takes two seconds. Meanwhile the sheet is closed and opened again,
  // and the late success may close only the sheet from which it was asked.
  phone.http.delay = 2;
  tap("确定");
  phone.back();
  phone.advance(0.5);
  open();
  phone.advance(3);
  EXPECT_EQ(phone.http.count(Cancel), 1);
  EXPECT_TRUE(phone.shows("上麦申请（"));
}

TEST_F(QueueTest, hasLimits) {
  // The parentheses matter: braces would make a list of the two ids 80 and 3. The counts are
  // exactly CommonMost and PriorityMost, so one more user would be too many in either.
  reply = answer(users(std::vector<int>(80, 3)), users(std::vector<int>(20, 4)), Rose);
  enter();
  open();
  tap("申请上麦");
  tap("送礼插队");
  EXPECT_TRUE(phone.shows("列队已满，请稍后申请"));
  EXPECT_EQ(phone.http.count(Apply) + phone.http.count(SendGift), 0);
}

TEST_F(QueueTest, letsManagersDecide) {
  merge(R"({"manager_lists": ["7"]})");
  reply = answer(users({3, 4}), users({6}), Rose);
  enter();
  open();
  EXPECT_TRUE(phone.shows("优先通道（1/20）"));
  EXPECT_TRUE(phone.shows("已送出0缇缇币礼物"));
  tap("通过");
  // The taps are 0.4 seconds apart, so the second falls within the second in which only one
  // invitation goes out.
  tap("通过");
  EXPECT_EQ(phone.http.count(Invite), 1) << "one in a second";
  EXPECT_EQ(last(Invite)["inviteFrom"].text(), "queue");
  isFull = true;
  // More than a second has passed since the last invitation, so it is the full game and not the
  // pause that stops the next one.
  phone.advance(1);
  tap("通过");
  EXPECT_EQ(phone.http.count(Invite), 1);
  EXPECT_EQ(asked.back(), "full0");

  EXPECT_FALSE(phone.shows("删除"));
  phone.tapPicture("more_gray");
  phone.advance(0.6);
  // News of a user who is not in the queue must not fold the opened row, or the delete button
  // would be gone before the tap.
  room.events().post(SyncMaskedUserInfo{.kanuid = "99"});  // who does not wait here
  phone.advance(0.1);
  tap("删除");
  EXPECT_EQ(last(Clear)["type"].num(), 1);
  EXPECT_TRUE(last(Clear).has("remoteid"));
  tap("清空列表");
  tap("确定");
  // Without a `remoteid` the same request clears the list instead of removing one user.
  EXPECT_FALSE(last(Clear).has("remoteid"));

  phone.tapPicture("arrow_right_gray");
  phone.advance(0.4);
  EXPECT_TRUE(phone.shows("主持人才可设置插队礼物"));
  // Somebody who may do less sees less, at once.
  merge(R"({"manager_lists": []})");
  room.events().post(SetupManagerInfo{});
  phone.turn();
  EXPECT_FALSE(phone.shows("通过"));
}

TEST_F(QueueTest, separatesTheSeatsOfTwoKinds) {
  merge(R"({"model_type": 1})");
  // The sheet opens on the tab for guests, so user 3 shows at first and user 4 only after the
  // change of tabs.
  Record common = users({3}, INTERACT_GUST);
  common.add(users({4}, INTERACT_OBJECT)[0]);
  reply = answer(common, users({7}, INTERACT_OBJECT), Rose);
  enter();
  open();
  EXPECT_TRUE(phone.shows("user3"));
  EXPECT_FALSE(phone.shows("user4"));
  tap("送礼插队");
  // User 7 already waits in the priority channel for the object's seat, so buying a place for the
  // other kind is refused. On the tab where 7 does wait, the gift can be sent again.
  EXPECT_THAT(phone.toasts, ElementsAre("您已排在其他嘉宾队列，请切换后再插队"));
  tap("游戏对象");
  EXPECT_TRUE(phone.shows("user4"));
  EXPECT_FALSE(phone.shows("user3"));
  tap("送礼插队");
  EXPECT_EQ(parseJson(last(SendGift)["biz_params"].text())["flagRole"].text(), "1");
}

TEST_F(QueueTest, takesCoinsOnceFromAnImpatientFinger) {
  reply = answer(users({3}), Value::list(), Rose);
  enter();
  open();
  // The taps are 0.15 seconds apart, so the fifth comes 0.6 seconds after the first, when a
  // reply's half second is over. Still only one gift may be paid for.
  phone.http.delay = 0.5;
  for (int i = 0; i < 5; ++i) {
    phone.tap("送礼插队");
    phone.advance(0.15);
  }
  phone.advance(2);
  EXPECT_EQ(phone.http.count(SendGift), 1);
}

TEST_F(QueueTest, sellsPlacesForTheGift) {
  reply = answer(users({3}), Value::list(), Rose);
  phone.http.on(Skin, parseJson(R"({"ec": 0, "data": {"skinName": "gold rose", "skinIcon": "g"}})"));
  // The service refuses the gift with this code, and confirming the question that follows must
  // open one page.
  phone.http.on(SendGift, parseJson(R"({"ec": 508})"));
  enter();
  open();
  // The skin's name replaces "rose", while the price still comes from the gift.
  EXPECT_TRUE(phone.shows("gold rose"));
  EXPECT_TRUE(phone.shows("52缇缇币"));
  tap("送礼插队");
  // The gift goes to 2, the owner of the room, and not to 5, the host.
  EXPECT_EQ(last(SendGift)["remote_id"].text() + "/" + last(SendGift)["gift_id"].text(), "2/8");
  tap("确认");
  EXPECT_THAT(phone.opened, SizeIs(1)) << "where coins are bought";
}

TEST_F(QueueTest, switchesTheFansNoticeOnlyWhenTheServerAgrees) {
  enter();
  open();
  EXPECT_TRUE(phone.shows("每日3次机会"));
  // The server refuses the first change, so the words must stay as they are for a notice that is
  // off.
  phone.http.on(SetSwitch, parseJson(R"({"ec": 4})"));
  tap("上麦时通知我的粉丝");
  EXPECT_TRUE(phone.shows("每日3次机会"));
  phone.http.on(SetSwitch, parseJson(R"({"ec": 0, "data": {}})"));
  tap("上麦时通知我的粉丝");
  // Status 0 asks for the notice to be on, as Fans::from() reads it.
  EXPECT_EQ(last(SetSwitch)["status"].text(), "0");
  EXPECT_FALSE(phone.shows("每日3次机会")) << "today's have been used up";
}

TEST_F(QueueTest, offersTheHostOtherThings) {
  merge(R"({"host_info": {"kanuid": "7"}})");
  phone.http.on("v2/vgift/service/getGiftList", parseJson(R"({"ec": 0, "data": {"gift_list": [
      {"tab_id": 1, "list": [{"id": "8", "name": "rose", "pricelabel": "52 coins"}, {"id": "9", "name": "ship"}]},
      {"tab_id": -1, "list": [{"id": "10", "name": "hidden"}]}]}})"));
  reply = answer(users({3}), Value::list(), Rose);
  enter();
  open();
  EXPECT_FALSE(phone.shows("送礼插队"));
  EXPECT_FALSE(phone.shows("上麦时通知我的粉丝"));
  bool invites = false;
  room.events().on<ShowInviteList>(room.life(),
                                   [&](const ShowInviteList& list) { invites = list.showsBack && !list.flag; });
  tap("邀请上麦");
  EXPECT_TRUE(invites);

  tap("rose");
  EXPECT_TRUE(phone.shows("52 coins"));
  EXPECT_FALSE(phone.shows("hidden"));
  // After a refusal the page stays open, so the same gift can be tapped again once the server
  // agrees.
  phone.http.on(SetGift, parseJson(R"({"ec": 5, "em": "not now"})"));
  tap("ship");
  EXPECT_TRUE(phone.shows("插队费设置"));
  phone.http.on(SetGift, parseJson(R"({"ec": 0})"));
  tap("ship");
  EXPECT_EQ(last(SetGift)["giftid"].text(), "9");
  EXPECT_FALSE(phone.shows("插队费设置"));

  // The page is opened once more so that the reset finds both it and the sheet on the screen.
  tap("rose");
  queue.reset();
  phone.advance(3);
  EXPECT_THAT(phone.texts(), IsEmpty()) << "all of it ends with the mode";
}

TEST_F(QueueTest, leavesTheGiftsPageOnAFoldedPhone) {
  merge(R"({"host_info": {"kanuid": "7"}})");
  reply = answer(users({3}), Value::list(), Rose);
  enter();
  open();
  for (const Size screen : {Size{375, 812}, {375, 667}}) {
    tap("rose");
    phone.unfold(screen);
    phone.advance(0.5);
    // The button takes 44 by 44 from 4 at the left, so its middle is at 26. A height of 66 falls
    // inside it for status bars from 22 to 66. Both are in page units, hence the zoom.
    const double zoom = room.page().window().zoom();
    phone.tap(Point{26 * zoom, 66 * zoom});  // the way back
    phone.advance(0.5);
    EXPECT_FALSE(phone.shows("插队费设置")) << screen.height;
  }
}

// Whatever the sheet shows when the server has answered.
TEST_F(QueueTest, buysWhatTheButtonOffered) {
  merge(R"({"model_type": 1})");
  reply = answer(users({3}, INTERACT_GUST), Value::list(), Rose);
  enter();
  open();
  phone.http.delay = 1;
  // The purchase starts on the tab for guests. The tab changes before the delayed answers are in,
  // and the gift must still carry the role from the moment of the tap.
  phone.tap("送礼插队");
  phone.advance(0.5);
  phone.tap("游戏对象");  // a look at the others who wait
  phone.advance(3);
  EXPECT_EQ(parseJson(last(SendGift)["biz_params"].text())["flagRole"].text(), std::to_string(INTERACT_GUST));
  phone.advance(3);  // no news of his place comes

  phone.tap("送礼插队");
  phone.advance(0.5);
  room.events().post(ApplyGiftChanged{
      parseJson(R"({"candidateGiftId": 9, "candidateGiftName": "ship", "candidateGiftPrice": 5200})")});
  phone.advance(1);
  // The gift was replaced between the tap and the payment. The count is still the 1 of the first
  // purchase: nobody pays 5200 for what was offered at 52.
  EXPECT_EQ(phone.http.count(SendGift), 1);
  EXPECT_TRUE(phone.shows("插队礼物已更换，请重新选择"));
  phone.advance(2);
  phone.tap("送礼插队");
  phone.advance(3);
  EXPECT_EQ(last(SendGift)["gift_id"].text(), "9");
}

TEST_F(QueueTest, sellsAPlaceForAGiftWithoutAPrice) {
  // shownGift() makes a price of "0" out of the missing one, and that must not stop the purchase.
  reply = answer(users({3}), Value::list(), R"({"candidateGiftId": 8, "candidateGiftName": "rose"})");
  enter();
  open();
  phone.tap("送礼插队");
  phone.advance(1);
  EXPECT_EQ(phone.http.count(SendGift), 1);
}

TEST_F(QueueTest, asksNothingAboutAQueueThatHasGone) {
  merge(R"({"owner": "7", "host_info": {"kanuid": "5"}})");
  reply = answer(users({3}));
  enter();
  open();
  tap("清空列表");
  EXPECT_TRUE(phone.shows("是否清空所有排队人员"));
  // The presenter goes while its question is open, and the question must go with it.
  queue.reset();  // another mode begins
  phone.advance(1);
  EXPECT_THAT(phone.texts(), IsEmpty());
}

// The seats of the game say whether he waits.
TEST_F(QueueTest, tellsTheGameHowTheOwnApplicationStands) {
  // Stands in for the game and keeps only the last report, as "status for role". Status 1 is
  // reported while the user waits and 2 when the waiting has ended.
  struct : RunningMode {
    void refreshSeatApplyStatus(int status, int role) override {
      told = std::to_string(status) + " for " + std::to_string(role);
    }
    std::string told;
  } mode;
  room.running.mode = &mode;
  reply = answer(users({3, 7}, 1));
  enter();
  EXPECT_EQ(mode.told, "1 for 1") << "he comes back into a room where he waits";
  pushQueue(users({3, 7}, 1), users({7}, 2));
  // User 7 is first in both lists with different roles, then only in the priority channel. The
  // role told is that channel's, 2.
  pushQueue(users({3}), users({7}, 2));
  EXPECT_EQ(mode.told, "1 for 2");
  pushQueue(users({3, 4, 5}));
  // The new list no longer holds user 7, so the role must come from what was known before.
  EXPECT_EQ(mode.told, "2 for 2") << "also when the queue has grown meanwhile";
  // Emptied so that any further report would show: a change among others is not the game's
  // concern.
  mode.told = "";
  pushQueue(users({3, 4}));
  EXPECT_EQ(mode.told, "");

  // He is refused while his connection is broken.
  pushQueue(users({3, 7}));
  reply = answer(users({3}));
  phone.http.delay = 2;
  room.events().post(SeatsSynced{});
  // The known state is told at once, two seconds before the answer that will end it.
  EXPECT_EQ(mode.told, "1 for 0") << "the seats have been drawn anew";
  phone.advance(3);
  EXPECT_EQ(mode.told, "2 for 0");
  // `mode` is local to this test and the room outlives it, so the pointer must be cleared here.
  room.running.mode = nullptr;
}

TEST_F(QueueTest, opensNothingForATapWhoseAnswerWasLost) {
  phone.http.fail(Pending);
  enter();
  open();
  phone.http.on(Pending, answer(users({3})));
  // The count shows that the queue was asked for again after the loss. The old tap must not open a
  // sheet so long afterwards; only a new one does.
  phone.advance(10);
  EXPECT_TRUE(phone.shows("1人排队"));
  EXPECT_FALSE(phone.shows("上麦申请（"));
  open();
  EXPECT_TRUE(phone.shows("上麦申请（1/80）"));
}

// The service may have done it, although no answer came.
TEST_F(QueueTest, showsWhatBecameOfALostWish) {
  constexpr std::string_view Fans = "上麦时通知我的粉丝";
  phone.http.on(Pending, answer(users({3})));
  enter();
  open();
  tap(Fans);
  EXPECT_TRUE(phone.findPicture("check_round"));
  phone.http.fail(SetSwitch);
  tap(Fans);
  phone.advance(1);
  // The lost request asks for a change, but the queue's answers still say `fans_switch` 1, so the
  // mark goes back to empty.
  EXPECT_TRUE(phone.findPicture("check_empty"));

  phone.http.fail(Apply);
  // The application is lost on its way back, yet the queue now lists user 7. The button can only
  // turn into the one for cancelling by asking for the queue again.
  phone.http.on(Pending, answer(users({3, 7})));
  tap("申请上麦");
  phone.advance(1);
  EXPECT_TRUE(phone.shows("取消申请"));
}

TEST_F(QueueTest, isAskedForAfterASyncOnlyByWhomItConcerns) {
  // Earlier requests are dropped first, so the result counts only what this one sync has caused.
  const auto sync = [this] {
    phone.http.requests.clear();
    room.events().post(SeatsSynced{});
    phone.turn();
    return phone.http.count(Pending);
  };
  phone.http.on(Pending, parseJson(R"({"ec": 3, "em": "busy"})"));
  enter();
  EXPECT_EQ(sync(), 1) << "not known yet";
  pushQueue(users({3}));
  // The queue is known, user 7 is not in it and the sheet is closed, so nobody needs a new answer.
  EXPECT_EQ(sync(), 0);
  pushQueue(users({3, 7}));
  EXPECT_EQ(sync(), 1) << "he waits in it";
  pushQueue(users({3}));
  open();
  EXPECT_EQ(sync(), 1) << "he looks at it";
}

// The queue moves on while the manager's finger is down.
TEST_F(QueueTest, letsTheUserUpWhoStoodBelowTheFinger) {
  merge(R"({"manager_lists": ["7"]})");
  reply = answer(users({3, 4, 6}));
  enter();
  open();
  phone.advance(1);
  const Point button = phone.find("user4")->frameInWindow().center() + Point{229, 36};
  // Planned for 0.1 seconds into a press of 0.3. The new user on top moves everybody down one row,
  // so user 3 now stands where the finger went down on 4.
  phone.page().after(0.1, phone.page().life(), [this] { pushQueue(users({9, 3, 4, 6})); });
  phone.press(button, 0.3);
  EXPECT_EQ(last(Invite)["remoteid"].text(), "4");
}

TEST_F(QueueTest, announcesNewcomersOneByOne) {
  // The request stays unanswered, so the queue is known from the pushes alone.
  phone.http.hold(Pending);
  enter();
  pushQueue(users({}), users({3}));
  phone.advance(1);
  EXPECT_FALSE(phone.shows("优先通道")) << "nobody is known to be new";

  pushQueue(users({}), users({3, 4, 5}));
  // User 6 arrives at the head of the channel and is announced before 5, who came earlier. The
  // next push moves 6 to second place, but the words about the first place remain.
  pushQueue(users({}), users({6, 3, 4, 5}));
  pushQueue(users({}), users({3, 6, 4, 5}));
  std::vector<std::string> seen;
  for (int i = 0; i < 4; ++i) {
    phone.advance(i == 0 ? 2 : 3.3);
    for (const std::string& text : phone.texts()) {
      if (text.starts_with("user") || text.starts_with("排在")) seen.push_back(text);
    }
  }
  EXPECT_THAT(seen, ElementsAre("user4", "user6", "排在优先通道第一位", "user5"));
}

TEST_F(QueueTest, letsThePriorityChannelTakeTurns) {
  reply = answer(users({}), users({3, 4, 5}));
  enter();
  // Finds the picture that is shown at the moment: the one that is fully opaque and at its resting
  // place, x 22. Without one the result is empty.
  const auto current = [this] {
    HostView* best = nullptr;
    for (const Ref<HostView>& view : queue->micView()->children()) {
      if (dynamic_cast<HostImageView*>(view.get()) && view->motion().alpha == 1 && view->frame().x == 22)
        best = view.get();
    }
    return best ? static_cast<HostImageView*>(best)->address() : "";
  };
  const std::string third = current();
  phone.advance(2.4);
  const std::string fourth = current();
  EXPECT_NE(third, fourth);
  // User 5 leaves before getting a turn, so after user 4 the round returns to 3.
  pushQueue(users({}), users({3, 4}));
  phone.advance(2);
  EXPECT_EQ(current(), third) << "who has left is not shown again";
  room.events().post(SyncMaskedUserInfo{.kanuid = "4", .maskState = 1, .nickname = "Zorro", .smallAvatar = "mask"});
  pushQueue(users({3}));
  EXPECT_TRUE(phone.shows("1人排队"));
  // The priority channel is empty now, so no picture may be left on the button.
  EXPECT_EQ(current(), "");
}

}  // namespace
}  // namespace kx::room
