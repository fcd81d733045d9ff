/*
 * Drives small widgets and the colour readers mostly through the fixture's phone: a test opens a
 * page, shows a widget, acts on it, then reads back texts, frames, toasts or what callbacks heard.
 * The test moves the clock itself, so half a second of phone.advance stands between an action and
 * the look at its result, and phone.turn serves where no such span is needed. The colour test
 * needs no phone at all.
 */
#include "foundation/widgets/SwitchButton.h"
#include "nimbus/core/NimbusFixture.h"
#include "nimbus/core/look.h"
#include "nimbus/core/widgets/ActionsPopWindow.h"
#include "nimbus/core/widgets/CounterLabel.h"
#include "nimbus/core/widgets/FeedInputBar.h"
#include "nimbus/core/widgets/FeedNoStarAlert.h"
#include "nimbus/core/widgets/NoMoreDataCell.h"
#include "nimbus/core/widgets/NormalRemindAlert.h"
#include "platform/services/HostNavigator.h"
#include "platform/services/HostSystem.h"
#include "platform/views/HostEditText.h"
#include "platform/views/PageWindow.h"

namespace kx::nimbus {
namespace {

using WidgetsTest = NimbusFixture;

TEST_F(WidgetsTest, aCounterRollsItsDigits) {
  PageHost& page = phone.openEmpty();
  CounterLabel counter(page, page.window(), "点赞", 13);
  // Joins the texts on screen into one string, so a number counts as right however many labels its
  // digits are spread over. The half second lets the roll finish first.
  const auto shown = [this] {
    phone.advance(0.5);
    std::string all;
    for (const std::string& text : phone.texts()) all += text;
    return all;
  };
  EXPECT_EQ(shown(), "点赞");
  counter.increase();
  EXPECT_EQ(shown(), "1");
  counter.decrease();
  EXPECT_EQ(shown(), "点赞");
  // The count is already zero here; what a decrease does to it is not looked at, because setCount
  // replaces it at once.
  counter.decrease();
  counter.setCount(95);
  // 95 + 5 changes both digits and adds a third, while 10 - 1 below takes one away.
  counter.increase(5);
  EXPECT_EQ(shown(), "100");
  counter.setCount(10);
  counter.decrease();
  EXPECT_EQ(shown(), "9");
  counter.setCount(999);
  counter.increase();
  EXPECT_EQ(shown(), "1K");
}

// The table holds the grid's edges: a fifth item on 375 adds a column and narrows the spacing from
// 15 to 10, a sixth starts a second row, and at a width of 320 four items already need the narrow
// spacing.
TEST_F(WidgetsTest, moreActionsFitTheScreen) {
  const struct {
    double width;
    int items, columns, rows;
    double spacing;
  } cases[] = {{375, 1, 4, 1, 15}, {375, 5, 5, 1, 10}, {375, 6, 5, 2, 10}, {320, 4, 4, 1, 10}};
  for (const auto& each : cases) {
    const ActionsGrid grid = ActionsGrid::of(each.width, each.items);
    EXPECT_EQ(std::tuple(grid.columns, grid.rows, grid.spacing), std::tuple(each.columns, each.rows, each.spacing))
        << each.items;
  }

  PageHost& page = phone.openEmpty();
  std::vector<MoreAction> chosen;
  const auto open = [&] {
    openActionsPopWindow(page, {MoreAction::Privacy, MoreAction::Del}, page.life(),
                         [&](MoreAction action) { chosen.push_back(action); });
    phone.advance(0.5);
  };
  open();
  // This tap hits none of the actions, so it must leave `chosen` empty; the list checked at the
  // end would show a stray choice.
  phone.tap({187, 100});
  phone.advance(0.5);
  open();
  phone.tap("删除");
  phone.advance(0.5);
  EXPECT_THAT(chosen, testing::ElementsAre(MoreAction::Del));
}

// Windows of 375 and 430 get the same card of 315 by 192. At 300 the card is 240 wide and 252
// high, and its title begins at 30 * 315 / 240 = 39.375 instead of 40, hence the tolerance of 1.
TEST_F(WidgetsTest, questionsAreTallerOnNarrowPhones) {
  for (const auto& [window, width, height, title] :
       {std::tuple{430, 315, 192, 40.}, {375, 315, 192, 40.}, {300, 240, 252, 30 * 315 / 240.}}) {
    NimbusContext nimbus(phone.openEmpty({double(window), 812}), {});
    showProfileAlert(nimbus, {.title = "Sure?", .message = "It costs something", .onConfirm = {}});
    phone.advance(0.5);
    const Rect card = phone.find("Sure?")->parent()->frameInWindow();
    EXPECT_EQ(card.width, width);
    EXPECT_NEAR(card.height, height, 1);
    EXPECT_NEAR(phone.find("Sure?")->frameInWindow().y - card.y, title, 1);
  }
}

TEST_F(WidgetsTest, whoeverWritesIsToldOfTooFewMeteorsWithoutAQuestion) {
  NimbusContext nimbus(phone.openEmpty(), {});
  HostEditText& field = phone.window().add<HostEditText>();
  phone.turn();
  // The order matters, as the toasts pile up over both rounds: writing adds the one toast, and the
  // round without a keyboard must add no second one but show the question.
  for (const bool writes : {true, false}) {
    if (writes) {
      field.showKeyboard();
    } else {
      field.hideKeyboard();
    }
    showNoStarAlert(nimbus);
    phone.advance(0.5);
    EXPECT_EQ(phone.shows("前往"), !writes);
    EXPECT_THAT(phone.toasts, testing::ElementsAre("你的流星不足"));
  }
}

// Also where nobody sees a keyboard.
TEST_F(WidgetsTest, theBackKeyClosesACommentBeforeItsPage) {
  phone.host.system.keyboardHeight = 0;
  for (const auto stay : {FeedInputBar::Once, FeedInputBar::WhileWriting, FeedInputBar::Always}) {
    // Two pages are opened, so that the second back key has a page to return to.
    phone.openEmpty();
    NimbusContext nimbus(phone.openEmpty(), {});
    phone.window().add<FeedInputBar>(nimbus, FeedInputBar::Actions{}, stay).open();
    phone.advance(0.5);
    ASSERT_TRUE(phone.window().typing());
    phone.back();
    phone.advance(0.5);
    EXPECT_EQ(phone.host.navigator.top(), &nimbus.page()) << stay;
    EXPECT_FALSE(phone.window().typing()) << stay;
    phone.back();
    phone.advance(0.5);
    EXPECT_NE(phone.host.navigator.top(), &nimbus.page()) << stay;
  }
}

TEST_F(WidgetsTest, theEndOfAListKeepsItsLinesBesideItsWords) {
  NoMoreDataCell& end = phone.openEmpty().window().add<NoMoreDataCell>();
  for (const char* words : {"the end", "so many comments have been written that the rest of them is shown tomorrow"}) {
    end.updateTip(words);
    phone.turn();
    // Both texts are looked up by their first seven characters, "the end" and "so many".
    const HostView* const tip = phone.find(std::string_view(words).substr(0, 7));
    ASSERT_TRUE(tip);
    // The first and the last child are the lines. The long text must neither push the left one off
    // the screen nor run into either.
    const auto& all = tip->parent()->children();
    EXPECT_GE(all.front()->frameInWindow().x, 0);
    EXPECT_LT(all.front()->frameInWindow().right(), tip->frameInWindow().x);
    EXPECT_GT(all.back()->frameInWindow().x, tip->frameInWindow().right());
  }
}

// Spaces around the numbers and an empty part between commas are passed over; too few numbers give
// the clear colour.
TEST(Colors, areReadAsTheServiceWritesThem) {
  EXPECT_EQ(StringRGB(" 24,217,241 "), Color(24, 217, 241));
  EXPECT_EQ(StringRGB("1,2"), clear());
  EXPECT_EQ(StringRGBA("10,,20,30,0.5"), Color(10, 20, 30, 0.5));
  EXPECT_EQ(StringRGBA("255,0,0"), clear()) << "without an alpha";
}

TEST_F(WidgetsTest, aSwitchTellsOfTapsAlone) {
  PageHost& page = phone.openEmpty();
  std::vector<bool> heard;
  SwitchButton& button = page.window().add<SwitchButton>(page, [&](bool on) { heard.push_back(on); });
  // Set by code, so it must not be heard; the two taps then report off and on.
  button.setOn(true);
  phone.turn();
  phone.tap(button);
  phone.tap(button);
  EXPECT_THAT(heard, testing::ElementsAre(false, true));
}

}  // namespace
}  // namespace kx::nimbus
