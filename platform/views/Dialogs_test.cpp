/*
 * Drives dialogs, alerts, action sheets, toasts and the loading spinner on one simulated page, by
 * taps, the back key and a clock that moves only when told to. Handlers write what happened into a
 * shared log, and heard() hands it over and empties it, so a check sees only what came since the
 * one before. Behind everything lies a view that logs "page" when tapped, and the page logs "page
 * back": this shows which touches and keys got past what stands above.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "platform/simulated/TestHost.h"
#include "platform/views/HostActionSheet.h"
#include "platform/views/HostAlert.h"
#include "platform/views/HostDialog.h"
#include "platform/views/HostEditText.h"
#include "platform/views/HostLabel.h"

namespace kx {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Not;

// How far the clock must go on after something closes until it can no longer be found on the
// screen.
constexpr double Faded = 0.3;

class Dialogs : public testing::Test {
 protected:
  Dialogs() {
    page.window().add<HostView>().fill().onTap([this] { said("page"); });
    page.window().onBackKey(life, [this] { said("page back"); });
  }
  // Runs after the body of a test, so an error that the phone noted on the way fails a test whose
  // own checks passed.
  ~Dialogs() override { EXPECT_THAT(phone.errors, IsEmpty()); }

  void said(std::string_view what) { log.emplace_back(what); }
  std::vector<std::string> heard() { return std::exchange(log, {}); }
  // In the middle of a page of 375 by 812 the card covers x from 87.5 to 287.5 and y from 356 to
  // 456, so a tap at 20, 20 falls beside it. The name is copied into the handler, which runs long
  // after the view of the text may have ended.
  std::unique_ptr<HostDialog> dialog(std::string_view text, Gravity place = {Align::Center, Align::Center}) {
    auto made = std::make_unique<HostDialog>(page);
    made->gravity(place).onGone(life, [this, name = std::string(text)] { said(name + " gone"); });
    made->content().size(200, 100).background(white()).add<HostLabel>().text(text).center();
    return made;
  }

  // The order counts: page is opened from phone, and life, declared last, ends before the log that
  // the handlers write to.
  TestHost phone;
  PageHost& page = phone.openEmpty();
  std::vector<std::string> log;
  Lifetime life;
};

// The same card is shown eight times, four ways of closing with and without cancelable, so it must
// also be usable again after each of them.
TEST_F(Dialogs, isGoneOnceForEveryWayOfClosing) {
  const auto card = dialog("规则");
  const struct {
    const char* name;
    std::function<void()> act;
    bool closesWhenCancelable, closesAlways;
  } cases[] = {
      {"dismiss", [&] { card->dismiss(); }, true, true},
      {"back key", [&] { phone.back(); }, true, false},
      {"beside it",
       [&] {
         phone.tap(Point{20, 20});
       },
       true, false},
      {"on it", [&] { phone.tap("规则"); }, false, false},
  };
  for (const bool cancelable : {true, false}) {
    card->cancelable(cancelable);
    for (const auto& each : cases) {
      SCOPED_TRACE(testing::Message() << each.name << (cancelable ? ", cancelable" : ""));
      const bool closes = cancelable ? each.closesWhenCancelable : each.closesAlways;
      card->show();
      EXPECT_TRUE(phone.shows("规则"));
      phone.advance(1);
      each.act();
      EXPECT_EQ(card->isShown(), !closes);
      // Where the act left the card open, the first of these closes it; otherwise both come too
      // late. Either way there must be exactly one "gone".
      card->dismiss();
      card->dismiss();
      EXPECT_THAT(heard(), ElementsAre("规则 gone"));
      // Lets the card fade out fully, or the next round would find the text of this one.
      phone.advance(Faded);
      EXPECT_FALSE(phone.shows("规则"));
    }
  }
}

// Each press of the back key takes one layer: the upper dialog, the lower one, then the view in
// the page, although that view was added last. By then both dialogs are only fading, so the tap
// falls through to the page.
TEST_F(Dialogs, fingersAndTheBackKeyReachTheUppermost) {
  const auto lower = dialog("下"), upper = dialog("上");
  lower->show();
  upper->show();
  page.window().add<HostView>().onBack([this] { said("newer view back"); });  // something opens below them
  phone.back();
  phone.back();
  phone.back();
  phone.tap(Point{20, 20});  // what fades away takes no touches
  EXPECT_THAT(heard(), ElementsAre("上 gone", "下 gone", "newer view back", "page"));

  // The fading that began with the earlier close must not take away the dialog that has been
  // opened again.
  lower->show();  // again, while it fades
  phone.advance(Faded);
  EXPECT_TRUE(phone.shows("下"));
}

// Handlers here destroy the very object that calls them, so that object may not touch itself once
// the call returns.
TEST_F(Dialogs, mayEndInTheirOwnHandlers) {
  auto first = dialog("一"), second = dialog("二");
  first->onGone(life, [&] {
    first.reset();
    second->show();
  });
  first->show();
  phone.tap(Point{20, 20});
  EXPECT_TRUE(phone.shows("二"));
  second.reset();  // without a word, while it is shown
  EXPECT_FALSE(phone.shows("二"));
  phone.advance(1);
  // Only this tap is in the log: the handler given to the first dialog took the place of the one
  // that logs, and a dialog destroyed while shown doesn't report that it is gone.
  phone.tap(Point{20, 20});
  EXPECT_THAT(heard(), ElementsAre("page"));

  auto alert = std::make_unique<HostAlert>(page);
  // The string lives inside the handler. Reading it after the alert has been destroyed works only
  // if the handler is kept alive until it returns; the sheet below checks the same.
  alert->title("删除").button("好", life, [&, kept = std::string("still there")] {
    alert.reset();
    said(kept);
  });
  alert->show();
  phone.tap("好");
  auto sheet = std::make_unique<HostActionSheet>(page);
  sheet->items({"举报"}).onChoose(life, [&, kept = std::string("chosen")](int) {
    sheet.reset();
    said(kept);
  });
  sheet->show();
  phone.tap("举报");
  EXPECT_THAT(heard(), ElementsAre("still there", "chosen"));
}

// The field in the dialog asks for the keyboard before it is on the screen, and the wish must hold
// until it is. After the dialog closes nobody is typing: the field below doesn't get its focus
// back by itself.
TEST_F(Dialogs, takeTheKeyboardAwayAndGiveTheirOwnBack) {
  HostEditText& below = page.window().add<HostEditText>().size(100, 40);
  below.showKeyboard();
  const auto card = dialog("密码");
  HostEditText& field = card->content().add<HostEditText>().size(100, 40);
  field.showKeyboard();  // as soon as it can be seen
  card->show();
  EXPECT_FALSE(below.isFocused());
  phone.turn();
  EXPECT_TRUE(field.isFocused());
  card->dismiss();
  EXPECT_EQ(page.window().typing(), nullptr);
}

TEST_F(Dialogs, standAboveTheKeyboardWhileOneWrites) {
  const auto card = dialog("猜词");
  // The upper edge of the keyboard, measured from the top of the page.
  const double keyboard = 812 - phone.host.system.keyboardHeight;
  // Lets the loop turn first, so that the frame is read after the new layout.
  const auto bottom = [&] {
    phone.turn();
    return card->content().frameInWindow().bottom();
  };
  card->show();
  card->content().height(400).add<HostEditText>().size(100, 40);  // some are filled once they are open
  EXPECT_LT(bottom(), keyboard);
  card->dismiss();
  // Without the field no keyboard is wanted, while the height of 400 stays: the bottom is then
  // expected at 406 + 200 = 606.
  card->content().removeAll();
  card->show();
  EXPECT_EQ(bottom(), 812 / 2 + 400 / 2) << "in the middle when nobody writes";
}

TEST_F(Dialogs, anAlertClosesBeforeItsButtonActs) {
  HostAlert alert(page);
  Lifetime other;
  alert.title("退出房间").message("退出后将离开麦位，确定要退出吗？");
  // The handler asks whether the alert is still shown, so the log tells the order: "acts" means
  // that it was closed first.
  alert.button("取消").button("", life, [&] { said(alert.isShown() ? "acts while shown" : "acts"); });
  for (int time = 0; time < 2; ++time) {  // it can be shown again
    alert.show();
    phone.tap(Point{20, 20});
    EXPECT_TRUE(alert.isShown());
    phone.tap("确定");
    EXPECT_THAT(heard(), ElementsAre("acts"));
  }
  // The back key does the same as the button without a handler: the alert closes and nothing is
  // logged.
  for (const bool byKey : {false, true}) {
    alert.show();
    if (byKey) {
      phone.back();
    } else {
      phone.tap("取消");
    }
    EXPECT_FALSE(alert.isShown());
    EXPECT_THAT(heard(), IsEmpty());
  }
  // Both buttons have a handler here, so the back key may not choose between them: the alert stays
  // until it is answered or dismissed by code.
  HostAlert choice(page);  // each answer means something
  choice.button("同意", life, [&] { said("yes"); }).button("拒绝", life, [&] { said("no"); }).show();
  phone.back();
  EXPECT_TRUE(choice.isShown());
  choice.dismiss();

  // An alert without buttons must still offer one that closes it, or the user could not get past
  // it.
  HostAlert silent(page);  // nobody gave it a button
  silent.message("您已断开连接");
  silent.show();
  phone.tap("确定");
  EXPECT_FALSE(silent.isShown());
}

// Items are numbered from 0. The text of the last one is also the end of the first one's, so "item
// 2" shows that the right row was hit. Closing without a choice must leave the log empty.
TEST_F(Dialogs, aSheetTellsWhichItemWasChosen) {
  HostActionSheet sheet(page);
  sheet.items({"游戏嘉宾", "游戏对象", "嘉宾"}).onChoose(life, [&](int item) {
    said((sheet.isShown() ? "early " : "item ") + std::to_string(item));
  });
  const struct {
    const char* name;
    std::function<void()> act;
    std::vector<std::string> says;
  } cases[] = {
      {"first", [&] { phone.tap("游戏嘉宾"); }, {"item 0"}},
      {"last", [&] { phone.tap("嘉宾"); }, {"item 2"}},
      {"cancel", [&] { phone.tap("取消"); }, {}},
      {"back key", [&] { phone.back(); }, {}},
      {"beside it",
       [&] {
         phone.tap(Point{180, 100});
       },
       {}},
  };
  for (const auto& each : cases) {
    SCOPED_TRACE(each.name);
    sheet.show();
    each.act();
    EXPECT_FALSE(sheet.isShown());
    EXPECT_EQ(heard(), each.says);
  }
}

// The toast comes while the spinner is up and must stand in the middle of the page, 375 / 2 and
// 812 / 2. Once the spinner is gone, a tap on the toast itself lands on the page.
TEST_F(Dialogs, aToastStandsAboveAllAndTakesNoTouches) {
  page.showLoading();
  page.toast("操作太频繁，请稍后再试操作太频繁，请稍后再试", 1);
  HostView* text = phone.find("操作太频繁");
  ASSERT_TRUE(text);
  EXPECT_EQ(text->frameInWindow().center(), (Point{187.5, 406}));
  EXPECT_LE(text->size().width, 245);
  EXPECT_GT(text->size().height, 30) << "it wraps";
  page.hideLoading();
  phone.tap(*text);
  EXPECT_THAT(heard(), ElementsAre("page"));

  phone.advance(0.5);
  page.toast("第二条", 1);  // in place of the first, for its own time
  EXPECT_FALSE(phone.shows("操作太频繁"));
  // The first toast would have ended 0.5 after the second came. Still seeing the second at 0.9
  // shows that the old timer doesn't end it.
  phone.advance(0.9);
  EXPECT_TRUE(phone.shows("第二条"));
  phone.advance(0.1 + Faded);
  EXPECT_FALSE(phone.shows("第二条"));
}

// Hiding what isn't shown does nothing, and two calls to show are undone by a single call to hide:
// they aren't counted.
TEST_F(Dialogs, theSpinnerBlocksTouchesUntilItIsHiddenOnce) {
  page.hideLoading();
  page.showLoading();
  page.showLoading();
  phone.tap(Point{20, 20});
  EXPECT_THAT(heard(), IsEmpty());
  const std::string before = phone.painting();
  phone.advance(0.5);
  EXPECT_NE(phone.painting(), before) << "it turns";
  phone.back();  // nobody has to wait
  page.hideLoading();
  phone.tap(Point{20, 20});
  EXPECT_THAT(heard(), ElementsAre("page back", "page"));
  // A spinner that is hidden may leave no timer behind that keeps the loop busy.
  EXPECT_TRUE(phone.host.loop.idle());

  phone.advance(1);
  page.showLoading(false);
  phone.tap(Point{20, 20});
  EXPECT_THAT(heard(), ElementsAre("page")) << "what lies below can be left";
  page.showLoading();
  phone.tap(Point{20, 20});
  EXPECT_THAT(heard(), IsEmpty()) << "the next one blocks again";
}

// What is shown later lies higher, and the spinner counts as one of the layers: it covers the
// dialog from before, is covered by the question asked while it turns, and covers the last dialog
// when shown anew.
TEST_F(Dialogs, whatIsAskedWhileTheSpinnerTurnsCanBeAnswered) {
  const auto button = [this](HostDialog& dialog, std::string name) {
    // The comma sets the handler first and then yields the address of the view, which the test
    // taps later.
    return dialog.content().onTap([this, name = std::move(name)] { said(name); }), &dialog.content();
  };
  // The later two stand at the top of the page and the first in its middle, so a tap on one isn't
  // caught by the other merely because they overlap.
  const auto before = dialog("before"), leave = dialog("leave", {Align::Center, Align::Start}),
             next = dialog("next", {Align::Center, Align::Start});
  const HostView* const old = button(*before, "old");
  const HostView* const question = button(*leave, "question");
  const HostView* const last = button(*next, "last");
  before->show();
  page.showLoading();
  phone.turn();
  phone.tap(*old);
  EXPECT_THAT(heard(), IsEmpty()) << "it waits, too";
  leave->show();
  phone.advance(1);
  phone.tap(*question);
  EXPECT_THAT(heard(), ElementsAre("question"));
  page.hideLoading();
  next->show();
  phone.advance(1);
  phone.tap(*last);
  EXPECT_THAT(heard(), ElementsAre("last")) << "the latest lies on top, with or without the spinner";
  page.showLoading();
  phone.turn();
  phone.tap(*last);
  EXPECT_THAT(heard(), IsEmpty());
}

}  // namespace
}  // namespace kx
