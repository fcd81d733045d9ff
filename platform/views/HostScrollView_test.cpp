/*
 * Drives a scroll view on a simulated host by finger, wheel and code, and compares its offsets and
 * the order of its reports. The fixture writes the reports into `log`, and `heard` hands them over
 * and empties it. Cases of a table share one view, so what a case leaves behind reaches the next
 * unless the loop resets it. The last test steps `ScrollDrag` alone, without a host.
 */
#include "platform/views/HostScrollView.h"

#include <gtest/gtest.h>

#include <cmath>

#include "platform/simulated/TestHost.h"
#include "platform/views/Animator.h"

namespace kx {
namespace {

// 1,000 points of content in a window of 400.
struct ScrollTest : testing::Test {
  TestHost phone;
  Lifetime life;
  std::string log;
  HostScrollView& scroll = phone.openEmpty().window().add<HostScrollView>().placeAt({0, 0, 300, 400});
  // Offsets at rest therefore run from 0 to 1000 - 400 = 600.
  HostView& content = scroll.add<HostView>().size(300, 1000);

  ScrollTest() {
    scroll.onDragBegin(life, [this] { log += "begin "; }).onDragEnd(life, [this] { log += "end "; });
    scroll.onScrollEnd(life, [this] { log += "rest "; }).onScroll(life, [this](double) {
      // A run of moves is written once, so the log does not depend on how many frames it took.
      if (!log.ends_with("~ ")) log += "~ ";
    });
    // Lays the views out, so that the ends are known before a test begins.
    phone.turn();
  }
  std::string heard() { return std::exchange(log, ""); }
  void hold(double from, double to) {  // a finger that stays
    phone.window().touch(Touch::Begin, {100, from});
    phone.window().touch(Touch::Move, {100, to});
    // The finger stands still for a while, so that `lift` ends the drag without a glide.
    phone.advance(0.2);
  }
  void lift(double at) {
    phone.window().touch(Touch::End, {100, at});
    phone.turn();
  }
};

TEST_F(ScrollTest, followsAFingerAndComesToRest) {
  struct Case {
    const char* name;
    double start;
    std::function<void()> act;
    double now, atRest;
    const char* heard;
  };
  // `now` is the offset right after the act, `atRest` the one when all has settled. Beyond an end,
  // 200 points of the finger move it by 86 only: to -86, or to 600 + 86 = 686. A plain `scrollTo`
  // reports no rest, since nothing was scrolling.
  const Case cases[] = {
      {"held", 0, [&] { hold(300, 200), lift(200); }, 100, 100, "begin ~ end rest "},
      {"thrown it glides", 0,
       [&] {
         phone.drag({100, 300}, {100, 200});
       },
       100, 342, "begin ~ end ~ rest "},
      {"to the end at most", 500,
       [&] {
         phone.drag({100, 300}, {100, 200});
       },
       600, 600, "begin ~ end ~ rest "},
      {"behind its start it follows less", 0, [&] { hold(100, 300), lift(300); }, -86, 0, "begin ~ end ~ rest "},
      {"and behind its end", 600, [&] { hold(300, 100), lift(100); }, 686, 600, "begin ~ end ~ rest "},
      {"a finger that comes back comes to the same place", 0,
       [&] { hold(100, 300), lift(300), phone.advance(2), hold(300, 100), lift(100); }, 200, 200,
       "begin ~ end ~ rest begin ~ end rest "},
      {"sideways it stays", 100,
       [&] {
         // 200 across against 20 down is mostly sideways, so this view leaves the drag alone.
         phone.drag({50, 100}, {250, 120});
       },
       100, 100, ""},
      {"code moves it at once", 100, [&] { scroll.scrollTo(250), phone.turn(); }, 250, 250, "~ "},
      {"or on a way", 100, [&] { scroll.scrollTo(250, true), phone.turn(); }, 100, 250, "~ rest "},
      {"a wheel is a hand", 100,
       [&] {
         // Two steps in one turn count as one grip, with a single begin and a single end.
         scroll.wheel({0, 50}), scroll.wheel({0, 50}), phone.turn();
       },
       200, 200, "begin ~ end rest "},
      {"no wheel turns it further", 600,
       [&] {
         EXPECT_FALSE(scroll.wheel({0, 50}));
       },
       600, 600, ""},
  };
  for (const Case& each : cases) {
    scroll.scrollTo(each.start);
    phone.turn();
    // The move to the case's starting offset is no part of what the case should report.
    log.clear();
    each.act();
    EXPECT_NEAR(scroll.offset(), each.now, 1) << each.name;
    phone.advance(5);
    phone.turn();
    EXPECT_NEAR(scroll.offset(), each.atRest, 1) << each.name;
    EXPECT_EQ(heard(), each.heard) << each.name;
    // A view at rest must not keep asking for frames.
    EXPECT_FALSE(phone.host.animator.busy()) << each.name;
  }
}

TEST_F(ScrollTest, stopsUnderAFinger) {
  content.onTap([this] { log += "tap "; });
  phone.drag({100, 300}, {100, 200});
  phone.advance(0.2);
  const double offset = scroll.offset();
  // Drops what the drag and the glide have reported so far.
  heard();
  phone.tap({100, 200});
  EXPECT_EQ(heard(), "rest ") << "this finger only stopped it";
  phone.tap({100, 200});
  EXPECT_EQ(heard(), "tap ");
  phone.advance(1);
  // The glide does not go on once the finger has left.
  EXPECT_EQ(scroll.offset(), offset);
}

TEST_F(ScrollTest, leavesATapToTheButtonAboveIt) {
  phone.window().add<HostView>().placeAt({100, 200, 50, 50}).onTap([this] { log += "button "; });
  phone.advance(1);
  // At x = 200 the finger misses the button, which ends at 150.
  phone.drag({200, 300}, {200, 200});
  phone.advance(0.2);
  heard();
  // The button lies in the window and not in the content, so this touch stops the glide and still
  // counts as a tap.
  phone.tap({110, 210});
  EXPECT_EQ(heard(), "rest button ");
}

TEST_F(ScrollTest, sharesAFingerWithOthers) {
  auto& strip = content.add<HostScrollView>().across().placeAt({0, 100, 300, 100});
  strip.add<HostView>().size(900, 100);
  auto& box = content.add<HostScrollView>().placeAt({0, 200, 300, 100});
  box.add<HostView>().size(300, 150);
  phone.turn();
  struct Case {
    const char* name;
    Point from, way;
    double scroll, strip, box;
  };
  // The box can go 150 - 100 = 50, so it takes the 40 upwards itself. Downwards it is already at
  // its start, and the outer view is pulled instead, by 21 for 40 points.
  const Case cases[] = {
      {"sideways on a strip", {200, 150}, {-60, 10}, 0, 60, 0},
      {"upwards on it", {200, 150}, {-10, -60}, 60, 0, 0},
      {"in a box of the same direction", {200, 250}, {0, -40}, 0, 0, 40},
      {"that can't go that way", {200, 250}, {0, 40}, -21, 0, 0},
  };
  for (const Case& each : cases) {
    for (HostScrollView* view : {&scroll, &strip, &box}) view->scrollTo(0);
    phone.turn();
    phone.window().touch(Touch::Begin, each.from);
    phone.window().touch(Touch::Move, each.from + each.way);
    phone.advance(0.2);
    EXPECT_NEAR(scroll.offset(), each.scroll, 1) << each.name;
    EXPECT_NEAR(strip.offset(), each.strip, 1) << each.name;
    EXPECT_NEAR(box.offset(), each.box, 1) << each.name;
    phone.window().touch(Touch::End, each.from + each.way);
    // Time for the outer view to come back from beyond its start before the next case.
    phone.advance(2);
  }
}

TEST_F(ScrollTest, isAsLongAsItsContent) {
  struct Case {
    const char* name;
    std::function<void()> change;
    double first, last, now;
  };
  // Each case goes on from the one before. At 700 the offset falls from 600 to the new end at 300,
  // and growing to 900 leaves it there.
  const Case cases[] = {
      {"at the end before", [&] { scroll.scrollToEnd(); }, 0, 600, 600},
      {"shorter content", [&] { content.height(700); }, 0, 300, 300},
      {"longer content", [&] { content.height(900); }, 0, 500, 300},
      {"the end of what just came", [&] { content.height(950), scroll.scrollToEnd(); }, 0, 550, 550},
      {"room around it",
       [&] {
         // The end counts only the room after the content: 950 + 30 - 400 = 580.
         scroll.contentInset({0, 20, 0, 30});
       },
       -20, 580, 550},
      {"room at its start, where it is",
       [&] {
         // It stands at the old start of -20 when the inset changes, and so follows to -40.
         scroll.scrollToStart(), scroll.contentInset({0, 40, 0, 0});
       },
       -40, 550, -40},
      {"less than the window holds", [&] { scroll.contentInset({}), content.height(100); }, 0, 0, 0},
      {"what matches the window", [&] { content.fill(); }, 0, 0, 0},
      {"sideways", [&] { scroll.across(), content.size(500, 50); }, 0, 200, 0},
  };
  for (const Case& each : cases) {
    each.change();
    phone.turn();
    EXPECT_EQ(scroll.firstOffset(), each.first) << each.name;
    EXPECT_EQ(scroll.lastOffset(), each.last) << each.name;
    EXPECT_EQ(scroll.offset(), each.now) << each.name;
  }
}

// However the frames come, the content comes to the same places.
TEST(ScrollDrag, doesNotDependOnFrames) {
  // `drag` is a copy, so both frame lengths begin from the same state.
  const auto after = [](double seconds, double frame, ScrollDrag drag, double left) {
    double way = 0;
    // Rounded, because a quotient just below 40 would otherwise lose a step.
    for (int i = 0; i < int(std::lround(seconds / frame)); ++i) way += drag.step(frame, left - way);
    return way;
  };
  ScrollDrag glide, back, travel;
  glide.hold(0, 0);
  glide.follow(-100, 0.1);
  glide.letGo(0.1);
  back.comeBack();
  travel.travel();
  for (const auto& [name, drag, left] :
       {std::tuple{"glide", glide, 0.}, {"back", back, 80.}, {"travel", travel, 500.}}) {
    EXPECT_NEAR(after(0.2, 0.1, drag, left), after(0.2, 0.005, drag, left), 1e-6) << name;
    // Two ways of 0 would agree as well, so it must also have moved.
    EXPECT_GT(after(0.2, 0.1, drag, left), 0) << name;
  }
}

}  // namespace
}  // namespace kx
