/*
 * Tests what stands between a visitor and the way out. planExit and quitRow are checked as plain
 * functions against tables, without a phone. The dialogs run on the simulated phone of
 * StoreFixture, where taps, time and HTTP answers are set by hand. Their callbacks append a word
 * to `said`, so one string proves which of them ran, how often and in which order.
 */
#include <gmock/gmock.h>

#include "game_room/core/actions/planExit.h"
#include "game_room/core/defs/GameMode.h"
#include "game_room/core/state/StoreFixture.h"
#include "game_room/page/KXWolfRoomCpnPasswordPresenter.h"
#include "game_room/page/leaving/KXWolfRoomCpnExitAlertPresenter.h"
#include "game_room/page/leaving/KXWolfRoomQuitRoomPresenter.h"
#include "platform/values/Json.h"
#include "platform/views/HostDialog.h"
#include "platform/views/HostEditText.h"

namespace kx::room {
namespace {

TEST(PlanExit, decidesBeforeAnythingHappens) {
  constexpr int Small = KX_WOLF_SMALL_WINDOW_LEAVE_REASON;
  using enum SmallWindow;
  struct Case {
    std::string_view name;
    ExitFacts facts;
    // Fields that a case leaves out keep their defaults and are compared too, so a plan that does
    // more than expected fails as well.
    ExitPlan plan;
  };
  // The third fact says that there is a place to go back to. Confirmed takes it, while Disbanded
  // with the same fact expects the plain plan. Minimised without a window expects a plan of
  // defaults only, so even the reason Small is dropped.
  const Case cases[] = {
      {"an ordinary end", {Disbanded, 3}, {.leaveReason = 3}},
      {"back where the visitor came from", {Confirmed, 0, true}, {.takesBackGoto = true}},
      {"a room that has ended leads nowhere", {Disbanded, 3, true}, {.leaveReason = 3}},
      {"the newer window", {Minimised, Small, true, Newer}, {.goesOnIn = Newer, .leaveReason = Small}},
      {"the older window", {Minimised, Small, false, Older}, {.goesOnIn = Older, .leaveReason = Small}},
      {"a phone or game without a window", {Minimised, Small, false, None}, {}},
      {"a window is no reason of its own", {Removed, 0, false, Newer}, {.step = ClosingStep::RemovePage}},
      {"a newer room lies on top", {NewerRoom, 1011}, {.leaveReason = 1011, .step = ClosingStep::RemoveLater}},
      {"a type that nobody knows", {99, 1}, {.leaveReason = 1}},
  };
  for (const Case& c : cases) EXPECT_EQ(planExit(c.facts), c.plan) << c.name;
}

TEST(PlanExit, knowsWhoGoesBack) {
  std::vector<int> back;
  for (int type = 0; type <= NotVerified; ++type) {
    if (quitRow(type).backGoto) back.push_back(type);
  }
  EXPECT_THAT(back, testing::ElementsAre(1, 2, 3, 9, 13, 15));
  EXPECT_EQ(quitRow(MediaTaken).title, "音视频业务冲突");
  EXPECT_EQ(quitRow(NewerRoom).title, "同狼人业务跳房");
  EXPECT_EQ(quitRow(NotVerified).title, "实名认证");
  // A type outside the table gets a default row.
  EXPECT_EQ(quitRow(-1).title, "退出房间默认值");
}

class LeavingQuestions : public StoreFixture {
 protected:
  std::string said;
  // The callback holds `this`, so it must not outlive the fixture.
  std::function<void()> says(std::string what) {
    return [this, what = std::move(what)] { said += what + " "; };
  }
};

TEST_F(LeavingQuestions, passwordIsAskedUntilItIsRight) {
  KXWolfRoomCpnPasswordPresenter dialog(room);
  dialog.showRoomPasswordAlertView("请输入密码", says("cancelled"),
                                   [&](const std::string& password) { said += password + " "; });
  phone.turn();
  // The 0.4 seconds after the tap give the dialog time to react before the next check.
  const auto type = [&](std::string_view text) {
    phone.tap(*phone.find<HostEditText>());
    phone.type(text);
    phone.tap("确定");
    phone.advance(0.4);
  };
  // Eight digits go in and the callback gets the first six. The dialog stays open and empties its
  // field.
  type("12345678");
  EXPECT_EQ(said, "123456 ");
  EXPECT_EQ(phone.find<HostEditText>()->text(), "") << "ready for another try";
  // Empty input brings one toast and no callback, as `said` shows further down.
  type("");
  EXPECT_THAT(phone.toasts, testing::ElementsAre("请输入房间密码"));
  // Neither the back key nor a tap beside the dialog closes it; only its own button does.
  phone.back();
  phone.tap(Point{5, 400});
  EXPECT_TRUE(dialog.isShown());
  phone.tap("取消");
  EXPECT_EQ(said, "123456 cancelled ");
  EXPECT_FALSE(dialog.isShown());
}

TEST_F(LeavingQuestions, exitCardSpeaksOfTheGame) {
  KXWolfRoomCpnExitAlertPresenter card(room);
  struct Case {
    GameType game;
    bool isKilling, hasFocused;
    std::string_view hint, left, right;
  };
  for (const Case& c : {
           Case{GameType::XL, false, true, "确定退出当前房间?", "取消", "确定"},
           {GameType::XL, false, false, "关注房间，不再错过精彩游戏", "关注并退出", "直接退出"},
           {GameType::Kill6, true, true, "逃跑会被判输并记录逃跑次数，确定退出吗?", "取消", "确定"},
           {GameType::Billiard, true, false, "退出房间则默认为逃跑，是否退出房间？", "关注并退出", "直接退出"},
           {GameType::SudGame, true, false, "退房后，本局游戏结束前无法再加入", "再想想", "退出"},
       }) {
    // The mode comes before the card, whose texts depend on it.
    store.setGameMode(c.game);
    card.showExitAlert({c.isKilling, c.hasFocused, "", says("left"), says("right")});
    phone.turn();
    EXPECT_TRUE(phone.shows(c.hint));
    // Only visitors who don't follow the room yet get the close picture.
    EXPECT_EQ(phone.findPicture("close") != nullptr, !c.hasFocused) << c.hint;
    // Both buttons are tapped on the same showing, with no turn in between, so five cases give
    // five pairs in `said`.
    phone.tap(c.left);
    phone.tap(c.right);
    // The old card has to be gone before the next case, or its texts could be found instead.
    card.dismissExitAlert();
    phone.turn();
  }
  EXPECT_EQ(said, "left right left right left right left right left right ");
}

TEST_F(LeavingQuestions, offersToFollowThePlayers) {
  KXWolfRoomQuitRoomPresenter offer(room);
  const auto press = [&] {
    offer.setQuitRoomCallback(says("on"), says("leave"));
    phone.turn();
  };
  // In this mode the list isn't even asked for, and the visitor goes on at once.
  store.setGameMode(GameType::XL);
  press();
  EXPECT_EQ(phone.http.count("v3/wolf/miniGame/followList"), 0);
  store.setGameMode(GameType::SudGame);
  // An empty list, no list at all, and an error code beside a filled list all mean that there is
  // nobody to offer.
  for (const char* nobody : {R"({"ec": 0, "data": {"followList": []}})", R"({"ec": 0, "data": {}})",
                             R"({"ec": 5, "data": {"followList": [{}]}})"}) {
    phone.http.on("v3/wolf/miniGame/followList", parseJson(nobody));
    press();
  }
  phone.http.fail("v3/wolf/miniGame/followList");
  press();
  // One from XL, three from the answers above and one from the failed request make five.
  EXPECT_EQ(said, "on on on on on ");

  phone.http.on("v3/wolf/miniGame/followList", parseJson(R"({"ec": 0, "data": {"followList": [
      {"name": "甲"}, {"kanuid": "2", "name": "乙", "sex": "male"}, {"kanuid": "4", "name": "丙", "state": 1}]}})"));
  press();
  EXPECT_TRUE(phone.shows("关注TA们，下次一起"));
  phone.tap("关注");
  // The first entry has no kanuid and is left out, so the first button belongs to "2".
  EXPECT_EQ(phone.http.last("v3/wolf/miniGame/followUser").params["remoteIds"].text(), "2");
  phone.tap("一键关注");
  phone.turn();
  // The button for all sends "2" again although it was tapped before.
  EXPECT_EQ(phone.http.last("v3/wolf/miniGame/followUser").params["remoteIds"].text(), "2,4");
  EXPECT_TRUE(phone.shows("关注成功"));
  EXPECT_EQ(phone.find("关注"), phone.find("关注成功")) << "no row is left to follow";
  phone.tap("退出房间");
  phone.advance(0.3);
  EXPECT_EQ(said, "on on on on on leave ");
  EXPECT_FALSE(phone.shows("关注TA们"));
}

// Such as how the round has ended. Two of them may follow each other.
TEST_F(LeavingQuestions, comeAfterCardsThatOpenedByThemselves) {
  KXWolfRoomQuitRoomPresenter offer(room);
  store.setGameMode(GameType::Billiard);
  // Holding the answer lets another card open while the question is still on its way.
  phone.http.hold("v3/wolf/miniGame/followList");
  offer.setQuitRoomCallback(says("on"), says("leave"));
  HostDialog result(phone.page()), rank(phone.page());
  result.show();
  phone.http.answer("v3/wolf/miniGame/followList", parseJson(R"({"ec": 0, "data": {}})"));
  phone.advance(2);
  // The second card opens before the first one goes, so the page has a card on it throughout and
  // the question has to wait for both.
  rank.show();
  result.dismiss();
  phone.advance(2);
  EXPECT_EQ(said, "");
  rank.dismiss();
  phone.advance(1);
  EXPECT_EQ(said, "on ");
}

}  // namespace
}  // namespace kx::room
