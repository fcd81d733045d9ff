/*
 * Runs the strip on a simulated phone whose time moves on by hand, and compares the texts in view
 * with those expected just before and after a step is due. The tests cover a whole cycle with a
 * long message, stopping and starting in the middle of things, and insertion at several places.
 * The expected times follow from the waits and roll times of the strip.
 */
#include "foundation/widgets/KXWolfMarqueeView.h"

#include <gtest/gtest.h>

#include "platform/simulated/TestHost.h"

namespace kx {
namespace {

// Strips of 300 points, whose text area is 261.5 wide. A full-width character takes 12.
class MarqueeTest : public testing::Test {
 protected:
  KXWolfMarqueeView& make(KXWolfMarqueeView::Scroll scroll = KXWolfMarqueeView::BothWays) {
    return page.window().add<KXWolfMarqueeView>(page, Size{300, 24}, "公告", scroll);
  }
  std::string shown() const { return phone.texts().empty() ? "" : phone.texts()[0]; }
  double shownAt() const { return phone.find(shown())->motion().shift.x; }

  TestHost phone;
  PageHost& page = phone.openEmpty();
};

TEST_F(MarqueeTest, rollsOneMessageAfterAnotherAndPassesLongOnesBy) {
  KXWolfMarqueeView& strip = make();
  // Without messages the start does nothing, so the default text must still be there after 10
  // seconds.
  strip.startAnimation();
  phone.advance(10);
  EXPECT_EQ(shown(), "公告") << "nothing to show";

  std::string tooLong;
  for (int i = 0; i < 25; ++i) tooLong += "长";  // 38.5 points do not fit: 1.1 seconds
  strip.setShowMessages({"短", tooLong, "末"});
  strip.startAnimation();
  // The second start must not set off a second chain of steps.
  strip.startAnimation();
  // The short message is due to leave at 2 seconds, 1.5 of rest and 0.5 because it fits. The next
  // advance completes that wait and the roll of 1.5.
  phone.advance(1.9);
  EXPECT_EQ(shown(), "短");
  EXPECT_EQ(shownAt(), 0);
  phone.advance(0.1 + 1.5);
  EXPECT_EQ(phone.texts(), std::vector{tooLong});
  // The long message also rests for 1.5 seconds before it moves, so it is still at 0 here.
  phone.advance(1.4);
  EXPECT_EQ(shownAt(), 0);
  phone.advance(0.1 + 1.1);
  EXPECT_NEAR(shownAt(), -38.5, 0.01);
  // Having passed by, it stands for one second; after 0.9 the roll has not begun.
  phone.advance(0.9);
  EXPECT_EQ(phone.texts(), std::vector{tooLong});
  phone.advance(0.1 + 1.5);
  EXPECT_EQ(phone.texts(), std::vector<std::string>{"末"});
  // After the last message, which fits, the strip wraps round to the first.
  phone.advance(2 + 1.5);
  EXPECT_EQ(phone.texts(), std::vector<std::string>{"短"});
}

TEST_F(MarqueeTest, stopsAfterTheStepThatIsDueAndStartsAnew) {
  KXWolfMarqueeView& strip = make(KXWolfMarqueeView::OnlyVertical);
  strip.setShowMessages({"一", "二", "三"});
  strip.startAnimation();
  phone.advance(4);
  // The roll due at 5 seconds still runs and brings the second message, but no further step
  // follows in the 30 seconds.
  strip.stopAnimation();
  phone.advance(30);
  EXPECT_EQ(phone.texts(), std::vector<std::string>{"二"});
  strip.startAnimation();
  phone.advance(5.7);  // in the middle of a roll
  // The roll began at 5 seconds and had already moved the position to the third message, so the
  // new start shows that one at once.
  strip.stopAnimation();
  strip.startAnimation();
  phone.turn();
  EXPECT_EQ(phone.texts(), std::vector<std::string>{"三"});
  // One full step takes 5 seconds of rest and 1.5 of rolling.
  phone.advance(6.5);
  EXPECT_EQ(phone.texts(), std::vector<std::string>{"一"}) << "one cycle runs, not two";
  // The next roll finds the list empty and stops, leaving the last text in place.
  strip.setShowMessages({});
  phone.advance(30);
  EXPECT_EQ(phone.texts(), std::vector<std::string>{"一"});
}

TEST_F(MarqueeTest, insertsBehindTheMessageOnShow) {
  struct Case {
    const char* name;
    int rolls;
    std::vector<std::string> more;
    std::optional<int> position;
    const char* next;
  };
  // In the third case the third message is on show, so the new ones go to the front: X, Y, A, B,
  // C. The position stays 3, and the fourth place now holds B. In the last case X lands behind B,
  // so B still comes next.
  const Case cases[] = {{"after the first", 0, {"X"}, {}, "X"},
                        {"two", 0, {"X", "Y"}, {}, "X"},
                        {"after the last, which is the beginning", 2, {"X", "Y"}, {}, "B"},
                        {"elsewhere", 0, {"X"}, 3, "B"}};
  for (const Case& each : cases) {
    KXWolfMarqueeView& strip = make(KXWolfMarqueeView::OnlyVertical);
    strip.setShowMessages({"A", "B", "C"});
    strip.startAnimation();
    // This is one second into the rest after the given number of rolls; the 5.5 seconds that
    // follow complete exactly one more step.
    phone.advance(each.rolls * 6.5 + 1);
    strip.insertMessage(each.more, each.position);
    phone.advance(5.5);
    EXPECT_EQ(phone.texts(), std::vector<std::string>{each.next}) << each.name;
    // The texts are read from the whole phone, so each strip has to go before the next case makes
    // its own.
    silence(strip);
  }
}

}  // namespace
}  // namespace kx
