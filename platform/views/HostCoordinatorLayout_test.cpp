/*
 * Drives the layout with simulated fingers, a wheel and throws, and checks how the way is split
 * between header and list. The fixture builds header and strip; `addList` adds the list, and until
 * then `list` is null, which one test uses to move the header alone. The cases of a table run one
 * after another on the same layout, so each starts from what the one before it left, and their
 * order matters.
 */
#include "platform/views/HostCoordinatorLayout.h"

#include <gtest/gtest.h>

#include "platform/simulated/TestHost.h"
#include "platform/views/HostTableView.h"

namespace kx {
namespace {

struct Row {
  explicit Row(HostView& cell) { cell.add<HostView>().height(50); }
};

// A header of 100 points and a strip of 40 above a list, in a window of 400.
struct CoordinatorTest : testing::Test {
  TestHost phone;
  Lifetime life;
  HostCoordinatorLayout& layout = phone.openEmpty({300, 400}).window().add<HostCoordinatorLayout>().fill();
  double told = 0;
  HostTableView* list = nullptr;

  CoordinatorTest() {
    layout.header().add<HostView>().height(100);
    layout.pinned().add<HostView>().height(40);
    layout.onHeaderMoved(life, [this](double hidden) { told = hidden; });
  }
  void addList() {
    list = &layout.content().add<HostTableView>().fill().rows<Row>([] { return 30; }, [](Row&, int) {});
    phone.turn();
  }
  // Without a throw at its end.
  void drag(double from, double to) {
    phone.window().touch(Touch::Begin, {100, from});
    phone.window().touch(Touch::Move, {100, to});
    // The finger rests here, so that no speed is left when it lifts.
    phone.advance(0.2);
    phone.window().touch(Touch::End, {100, to});
    phone.advance(2);
  }
};

TEST_F(CoordinatorTest, hidesTheHeaderFirstAndShowsItLast) {
  addList();
  EXPECT_EQ(layout.content().frameInWindow(), (Rect{0, 140, 300, 360}));
  struct Case {
    const char* name;
    std::function<void()> act;
    double hidden, offset;
  };
  // From 60 hidden, the next 70 up give the header its last 40 and the list 30. Going down, 20
  // leave the list at 10; of the next 40 it uses 10, and the header comes back by 30, to 70. The
  // wheel's 50 are then 30 for the header and 20 for the list.
  const Case cases[] = {
      {"up: the header goes", [&] { drag(300, 240); }, 60, 0},
      {"then the list", [&] { drag(300, 230); }, 100, 30},
      {"down: the list comes", [&] { drag(200, 220); }, 100, 10},
      {"then the header", [&] { drag(200, 240); }, 70, 0},
      {"a wheel does the same",
       [&] {
         list->wheel({0, 50});
       },
       100, 20},
      {"code moves the list alone", [&] { list->scrollToTop(); }, 100, 0},
      {"the page shows the header", [&] { layout.showHeader(); }, 0, 0},
      {"a finger on the header moves both", [&] { drag(90, -30); }, 100, 20},
      {"a throw goes through both",
       [&] {
         phone.drag({100, 150}, {100, 350}, 0.1), phone.advance(3);
       },
       0, 0},
      {"and the other way",
       [&] {
         phone.drag({100, 350}, {100, 150}, 0.1), phone.advance(5);
       },
       100, 1025},
  };
  for (const Case& each : cases) {
    each.act();
    phone.advance(1);
    EXPECT_NEAR(layout.headerHidden(), each.hidden, 1) << each.name;
    EXPECT_NEAR(list->offset(), each.offset, 1) << each.name;
    EXPECT_EQ(told, layout.headerHidden()) << each.name;
    EXPECT_EQ(layout.pinned().frameInWindow().y, 100 - layout.headerHidden()) << each.name;
  }
}

TEST_F(CoordinatorTest, pullsTheListOnlyBelowTheWholeHeader) {
  addList();
  int refreshes = 0;
  list->onRefresh(life, [&] { ++refreshes; });
  drag(300, 220);
  // Of these 250 points 80 bring the header back, and the 170 that are left pull the list.
  drag(100, 350);
  EXPECT_EQ(refreshes, 1) << "what is left after the header is a pull";
  EXPECT_EQ(layout.headerHidden(), 0);
  EXPECT_EQ(list->offset(), list->firstOffset());
}

// What slides past under the finger isn't meant; what stands still is.
TEST_F(CoordinatorTest, takesTapsOnItsHeaderAsSoonAsThatRests) {
  addList();
  std::string log;
  layout.header().add<HostView>().fill().onTap([&] { log += "header "; });
  layout.pinned().add<HostView>().fill().onTap([&] { log += "strip "; });
  phone.advance(1);
  const struct {
    const char* name;
    double from, to;
    Point at;
    const char* heard;
  } cases[] = {{"a header that slides away", 350, 320, {100, 20}, ""},
               {"and when it has stopped", 0, 0, {100, 20}, "header "},
               {"the strip above the list", 350, 150, {200, 20}, "strip "},
               {"a header that comes back", 150, 350, {100, 20}, ""}};
  for (const auto& [name, from, to, at, heard] : cases) {
    // Equal numbers mean no drag: that case taps what the one before it has stopped.
    if (from != to) phone.drag({100, from}, {100, to}, 0.1);
    phone.advance(0.05);
    const bool glides = list->isScrolling();
    // Comes while the list still glides in the cases with a throw, and has to stop it whether or
    // not the tap is heard.
    phone.tap(at);
    EXPECT_EQ(glides, from != to) << name;
    EXPECT_FALSE(list->isScrolling()) << name;
    EXPECT_EQ(std::exchange(log, ""), heard) << name;
  }
}

TEST_F(CoordinatorTest, movesTheHeaderWithoutAList) {
  phone.turn();
  // Starts below the strip, where no list stands, so `ground` is what gets the drag.
  drag(300, 250);
  EXPECT_EQ(layout.headerHidden(), 50);
  // With nothing in it the header is 0 high, and the next placing clamps the 50 hidden points to
  // 0.
  layout.header().removeAll();
  phone.turn();
  EXPECT_EQ(layout.headerHidden(), 0) << "nothing is left to hide";
}

}  // namespace
}  // namespace kx
