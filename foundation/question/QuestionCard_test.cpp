/*
 * Drives question cards, spending questions, sheets and toasts on a simulated phone, by tapping
 * texts and moving its clock. The short waits let a card or sheet finish its entry before the next
 * step.
 */
#include "foundation/question/QuestionCard.h"

#include <gtest/gtest.h>

#include "foundation/question/SpendConfirm.h"
#include "foundation/sheet/PopoverContainerView.h"
#include "foundation/toast/KZToast.h"
#include "platform/services/HostNavigator.h"
#include "platform/services/TextStore.h"
#include "platform/simulated/TestHost.h"
#include "platform/views/HostLabel.h"
#include "platform/views/HostLinearLayout.h"

namespace kx {
namespace {

TEST(QuestionCard, goesBeforeItsActionRuns) {
  TestHost phone;
  PageHost& page = phone.openEmpty();
  Lifetime life;
  int yes = 0;
  askYesOrNo(page, "关注本房间？", life, [&] {
    // Runs inside the action, so it proves that the card went first.
    EXPECT_FALSE(phone.shows("关注本房间？"));
    ++yes;
  });
  phone.advance(0.3);
  EXPECT_TRUE(phone.shows("关注本房间？"));
  // A row of answers without `closesByKey` ignores the key, but still keeps it from the page.
  phone.back();
  EXPECT_TRUE(phone.shows("关注本房间？"));
  phone.tap("确认");
  EXPECT_EQ(yes, 1);

  // The empty string stands for a tap on the ground, near the page's corner.
  for (const char* button : {"取消", ""}) {
    askYesOrNo(page, "再问？", life, [&] { ++yes; });
    phone.advance(0.3);
    if (*button)
      phone.tap(button);
    else
      phone.tap({5, 5});
    EXPECT_FALSE(phone.shows("再问？"));
  }
  EXPECT_EQ(yes, 1);
  // With no card left, the key closes the page itself.
  phone.back();
  phone.turn();
  EXPECT_TRUE(phone.host.navigator.pages().empty()) << "the back key works again";
}

// Also where a game asks in its own words.
TEST(QuestionCard, withAnswersBelowEachOtherLooksTheSameEverywhere) {
  TestHost phone;
  PageHost& page = phone.openEmpty();
  ask(page, {.message = StyledText("赠送爆灯礼物需要支付"), .answers = {{"确认", {}}, {"取消", {}}}, .stacked = true});
  phone.advance(0.3);
  const auto colorOf = [&phone](std::string_view text) {
    return dynamic_cast<HostLabel&>(*phone.find(text)).style().color;
  };
  EXPECT_EQ(colorOf("赠送爆灯"), (Color{100, 100, 100}));
  EXPECT_EQ(colorOf("取消"), (Color{22, 19, 241}));
  // Stacked answers let the back key close the card, although `closesByKey` is false.
  phone.back();
  EXPECT_FALSE(phone.shows("赠送爆灯"));
}

TEST(QuestionCard, keepsItsAnswersTogetherOnAWideScreen) {
  TestHost phone;
  PageHost& page = phone.openEmpty();
  const Lifetime life;
  askYesOrNo(page, "关注本房间？", life, {});
  const auto between = [&phone] {
    phone.advance(0.3);
    return phone.find("确认")->frameInWindow().center().x - phone.find("取消")->frameInWindow().center().x;
  };
  const double drawn = between();
  phone.unfold({800, 1000});
  // The card stays at its greatest width of 315, so the buttons don't drift apart; its middle
  // moves to 800 / 2 = 400.
  EXPECT_EQ(between(), drawn);
  EXPECT_EQ(phone.find("关注")->frameInWindow().center().x, 400);
}

TEST(SpendConfirm, keepsSilentAsLongAsItWasTold) {
  TestHost phone;
  PageHost& page = phone.openEmpty();
  Lifetime life;
  int paid = 0;
  const auto spend = [&] {
    confirmSpend(page, "key", "需支付10缇缇币,确认支付吗?", life, [&] { ++paid; });
    phone.advance(0.3);
  };
  spend();
  phone.back();
  EXPECT_FALSE(phone.shows("需支付10缇缇币"));
  spend();
  phone.tap("取消");
  EXPECT_EQ(paid, 0);
  spend();
  // This answer pays and silences the question for the day, so the next `spend` pays at once: 1,
  // then 2.
  phone.tap("今日");
  EXPECT_EQ(paid, 1);
  spend();
  EXPECT_EQ(paid, 2) << "no question today";
  // A day later the question is back, and `paid` stays 2 until it is answered.
  phone.host.setUnixTime(phone.host.unixTime() + 86400);
  spend();
  EXPECT_EQ(paid, 2) << "but tomorrow";
  // Pays the third time and silences the question for good; 400 days later the fourth goes through
  // unasked.
  phone.tap("以后均不再提示");
  phone.host.setUnixTime(phone.host.unixTime() + 86400 * 400);
  spend();
  EXPECT_EQ(paid, 4);
}

// Somebody's card is awaited on a slow line, and the way into another room ends with a question.
TEST(Sheet, leavesQuestionsInReachWhileItWaits) {
  TestHost phone;
  PageHost& page = phone.openEmpty();
  Lifetime life;
  int yes = 0;
  const auto ask = [&] {
    askYesOrNo(page, "是否跳转前往？", life, [&] { ++yes; });
    phone.advance(0.3);
  };
  PopoverContainerView& sheet = openSheet(page);
  // While the sheet waits, a question above it must still take taps; the second is asked during
  // the wait and answered after it.
  sheet.wait();
  ask();
  phone.tap("确认");
  EXPECT_EQ(yes, 1);
  ask();
  sheet.endWait();
  phone.tap("确认");
  EXPECT_EQ(yes, 2);
}

TEST(Sheet, closesOutsideOnceItStands) {
  TestHost phone;
  PageHost& page = phone.openEmpty();
  Lifetime life;
  int gone = 0;
  for (const auto direction : {AnimationDirection::BottomToTop, AnimationDirection::Center,
                               AnimationDirection::RightToLeft, AnimationDirection::TopToBottom}) {
    auto& sheet = openSheet(page, nullptr, direction);
    sheet.didDisappear(life, [&] { ++gone; });
    sheet.panel().add<HostLabel>().text("内容").height(200);
    phone.turn();
    // The sheet has only begun to come in, so this tap beside it must not close it.
    phone.tap({2, 400});
    EXPECT_TRUE(phone.window().above(PageWindow::Above::Dialog).children().size()) << "still on its way in";
    phone.advance(0.4);
    EXPECT_TRUE(phone.shows("内容"));
    phone.tap("内容");
    phone.advance(0.4);
    EXPECT_TRUE(phone.shows("内容")) << "a tap on the panel stays there";
    phone.back();
    phone.advance(0.4);
    EXPECT_FALSE(phone.shows("内容"));
  }
  EXPECT_EQ(gone, 4);
}

TEST(KZToast, fadesAndSkipsWhatIsNoText) {
  TestHost phone;
  PageHost& page = phone.openEmpty();
  // Neither text may leave a label behind.
  for (const char* text : {"", "nil"}) KZToast(page, text);
  phone.advance(0.3);
  EXPECT_TRUE(phone.texts().empty());
  KZToast(page, "已申请");
  // Seen at 1.4 seconds, gone by 1.9.
  phone.advance(1.4);
  EXPECT_TRUE(phone.shows("已申请"));
  phone.advance(0.5);
  EXPECT_FALSE(phone.shows("已申请"));
}

TEST(KZToast, isReadAboveACard) {
  TestHost phone;
  PageHost& page = phone.openEmpty();
  openSheet(page, nullptr, AnimationDirection::Center).panel().add<HostLabel>().text("内容");
  KZToast(page, "名额已满", {.isSmall = true});
  phone.advance(0.3);
  const std::string painted = phone.painting();
  // What is painted later lies above, so the toast must come after the sheet's text.
  EXPECT_GT(painted.find("名额已满"), painted.find("内容"));
  // The toast is the layer's last child.
  EXPECT_LT(page.window().above(PageWindow::Above::Dialog).children().back()->size().height, 40) << "on one line";
}

}  // namespace
}  // namespace kx
