/*
 * Drives a pager of 300 by 200 points on a simulated phone, with the fixture itself as its adapter
 * and listener. Adapter calls are written into `cells` and listener calls into `log`; done and
 * heard return these records and empty them, so a check covers what happened since the last one.
 * phone.turn lets a layout round happen and phone.advance lets time pass for animations and
 * timers. The order of the words in a record is part of what is checked.
 */
#include "platform/views/HostViewPager.h"

#include <gtest/gtest.h>

#include "platform/simulated/TestHost.h"
#include "platform/views/HostLabel.h"
#include "platform/views/LastTap.h"

namespace kx {
namespace {

struct PagerTest : testing::Test, HostListAdapter {
  TestHost phone;
  PageWindow& window = phone.openEmpty({300, 400}).window();
  HostViewPager& pager = window.add<HostViewPager>().size(300, 200);
  Lifetime life;
  int pages = 4;
  std::string cells, log;  // what happened to the pages, and what the listeners heard
  bool tellsWay = false;

  PagerTest() {
    pager.adapter(life, *this);
    pager.onScrolling(life, [this](double way, int from, int to) {
      // The end of a way is told as exactly 1, so it can be compared; partial ways are marked with
      // ~ and logged only if tellsWay is set.
      if (way == 1 || tellsWay) log += std::to_string(from) + "->" + std::to_string(to) + (way == 1 ? " " : "~ ");
    });
    pager.onPageChanged(life, [this](int page) { log += "page" + std::to_string(page) + ' '; });
    pager.onSettled(life, [this](int page) { log += "rest" + std::to_string(page) + ' '; });
    phone.turn();
    heard();
  }

  int rows(int) override { return pages; }
  void create(HostCell& cell) override {
    cells += "new ";
    // Far enough right to be seen on both pages of a turn: 200 points on, the label of page 0
    // begins at -20 and that of page 1 at 280, within 300.
    cell.add<HostLabel>().left(180).centerY();
  }
  void fill(HostCell& cell, RowAt at) override {
    cells += "fill" + std::to_string(at.row) + ' ';
    static_cast<HostLabel&>(*cell.children()[0]).text("page " + std::to_string(at.row));
  }
  void willAppear(HostCell&, RowAt at) override { cells += '+' + std::to_string(at.row) + ' '; }
  void didDisappear(HostCell&, RowAt at) override { cells += '-' + std::to_string(at.row) + ' '; }

  std::string heard() { return std::exchange(log, ""); }
  std::string done() { return std::exchange(cells, ""); }
  void swipe(double way, double seconds = 0.2) {
    phone.drag({150, 100}, {150 + way, 100}, seconds);
    // Longer than the 0.25 seconds of a turn, so the pager has settled on return.
    phone.advance(0.3);
  }
  std::string shown() {
    std::string all;
    for (const std::string& text : phone.texts()) all += text + ' ';
    return all;
  }
};

TEST_F(PagerTest, makesPagesWhenTheyAreFirstSeen) {
  pager.reload();
  phone.turn();
  // The first three words come from the constructor's round. Reloading hides page 0 and fills the
  // same cell from the pool, so no second `new` follows.
  EXPECT_EQ(done(), "new fill0 +0 -0 fill0 +0 ") << "with one page there is one view";
  phone.window().touch(Touch::Begin, {150, 100});
  phone.window().touch(Touch::Move, {-50, 100});
  phone.turn();
  EXPECT_EQ(done(), "new fill1 +1 ");
  EXPECT_EQ(shown(), "page 0 page 1 ") << "both, side by side";
  EXPECT_EQ(pager.pageAt(0)->frameInWindow(), (Rect{-200, 0, 300, 200}));
  EXPECT_EQ(pager.pageAt(1)->frameInWindow(), (Rect{100, 0, 300, 200}));
  phone.window().touch(Touch::End, {-50, 100});
  phone.advance(0.3);
  EXPECT_EQ(done(), "-0 ");
  // The new page is taken as the turn begins and the old one hidden when it ends. Page 0's cell is
  // free in the pool, hence no `new`.
  pager.scrollTo(3, true);
  phone.advance(0.3);
  EXPECT_EQ(done(), "fill3 +3 -1 ") << "those between are not touched";
  EXPECT_EQ(shown(), "page 3 ");
  EXPECT_EQ(pager.pageAt(1), nullptr);
  // Page 3 is gone, so the pager jumps to the last one left, 1. It was at rest, so page1 is heard
  // without a rest.
  pages = 2;
  pager.reload();
  phone.turn();
  EXPECT_EQ(done(), "-3 fill1 +1 ");
  EXPECT_EQ(heard(), "0->1 page1 rest1 1->3 page3 rest3 page1 ");
  pages = 0;
  pager.reload();
  phone.turn();
  EXPECT_EQ(done(), "-1 ");
}

TEST_F(PagerTest, keepsPagesAliveThatWereMadeAhead) {
  pager.ahead(1);
  phone.turn();
  EXPECT_EQ(done(), "new fill0 +0 new fill1 +1 ");
  EXPECT_EQ(shown(), "page 0 ");
  const HostCell* next = pager.pageAt(1);
  swipe(-200);
  // At page 1 with one ahead, 0 to 2 are kept: only 2 is missing, and 0 is not hidden.
  EXPECT_EQ(done(), "new fill2 +2 ") << "the one that came into sight was there";
  EXPECT_EQ(shown(), "page 1 ");
  EXPECT_EQ(pager.pageAt(1), next);
  EXPECT_EQ(next->frameInWindow().x, 0);
  swipe(200);
  EXPECT_EQ(shown(), "page 0 ");
  EXPECT_EQ(done(), "-2 ");
  pages = 1;
  pager.reload();
  phone.turn();
  EXPECT_EQ(done(), "-1 -0 fill0 +0 ");
}

TEST_F(PagerTest, tellsEachTurnInOrder) {
  struct Case {
    const char* name;
    std::function<void()> act;
    const char* heard;
    int rests;
  };
  const Case cases[] = {
      {"a long drag", [&] { swipe(-200, 2); }, "1->2 page2 rest2 ", 2},
      {"a short one falls back", [&] { swipe(-100, 2); }, "2->1 rest1 ", 1},
      {"a short throw", [&] { swipe(-40, 0.1); }, "1->2 page2 rest2 ", 2},
      {"backwards", [&] { swipe(200); }, "1->0 page0 rest0 ", 0},
      {"two at once",
       [&] {
         // 480 points are 1.6 pages, so the finger lifts between 2 and 3. page2 is not heard,
         // since a drag changes `current` only when it comes to rest.
         phone.drag({290, 100}, {-190, 100}, 2), phone.advance(0.3);
       },
       "2->3 page3 rest3 ", 3},
      {"upwards is no turn",
       [&] {
         phone.drag({150, 190}, {140, 10}), phone.advance(0.3);
       },
       "", 1},
      {"a jump", [&] { pager.scrollTo(3); }, "page3 ", 3},
      {"a jump past the end", [&] { pager.scrollTo(9); }, "page3 ", 3},
      {"a jump to where it is", [&] { pager.scrollTo(1); }, "", 1},
      {"by itself", [&] { pager.scrollTo(3, true), phone.advance(0.3); }, "1->3 page3 rest3 ", 3},
      {"by itself to where it is", [&] { pager.scrollTo(1, true), phone.advance(0.3); }, "", 1},
      {"called back on its way",
       [&] {
         pager.scrollTo(3, true);
         phone.advance(0.1);
         // Going back to the page it came from reverses the turn; `current` was 1 all along, so no
         // page is heard.
         pager.scrollTo(1, true);
         phone.advance(0.3);
       },
       "3->1 rest1 ", 1},
      {"a jump on its way",
       [&] {
         pager.scrollTo(3, true);
         phone.advance(0.1);
         // The way broken off gets no end, but a rest is told because the pager was moving.
         pager.scrollTo(0);
         phone.advance(0.3);
       },
       "page0 rest0 ", 0},
      {"caught by a finger on its way and drawn past a page",
       [&] {
         pager.scrollTo(2, true);
         phone.advance(0.1);
         swipe(-200, 2);
       },
       "1->2 2->3 page3 rest3 ", 3},
      {"its animations cleared",
       [&] {
         pager.scrollTo(2, true);
         phone.advance(0.1);
         // onEnd comes even when the animation is cleared, so the turn still reaches its page.
         clearAnimations(pager);
         phone.turn();
       },
       "1->2 page2 rest2 ", 2},
      {"taken out on its way",
       [&] {
         pager.scrollTo(2, true);
         const Ref<HostView> kept(pager);
         // Not held by a finger, the turn goes on outside the window; the reference keeps the
         // pager until it is put back.
         kept->removeFromParent();
         phone.advance(0.3);
         window.insert(kept);
         phone.turn();
       },
       "1->2 page2 rest2 ", 2},
      {"locked",
       [&] {
         pager.swipeEnabled(false);
         swipe(-200);
         pager.swipeEnabled(true);
       },
       "", 1},
      {"a wheel",
       [&] {
         // Events 0.1 seconds apart are under WheelPause and make one swing, though together they
         // outlast the turn.
         for (int i = 0; i < 5; ++i) window.wheel({1, 1}, {20, 0}), phone.advance(0.1);
         phone.advance(0.3);
       },
       "1->2 page2 rest2 ", 2},
  };
  for (const Case& each : cases) {
    pager.scrollTo(1);
    heard();
    each.act();
    EXPECT_EQ(heard(), each.heard) << each.name;
    EXPECT_EQ(pager.current(), each.rests) << each.name;
    EXPECT_EQ(shown(), "page " + std::to_string(each.rests) + ' ') << each.name;
  }
  pager.scrollTo(0);
  heard();
  swipe(200);
  EXPECT_EQ(heard(), "") << "nothing lies before the first";
}

// Whoever follows with a mark must never be led to a page that the finger only came near.
TEST_F(PagerTest, tellsTheWayUnderTheFinger) {
  tellsWay = true;
  pager.scrollTo(1);
  heard();
  window.touch(Touch::Begin, {150, 100});
  // On a length of 300, 30 points are 0.1 of a way, but 0.4 points are 0.0013, below NearRest, and
  // so close the way to page 0. At 160 it begins anew.
  for (double x : {120., 150., 180., 150.4, 160.}) window.touch(Touch::Move, {x, 100});
  EXPECT_EQ(heard(), "1->2~ 2->1 1->0~ 0->1 1->0~ ");
  window.touch(Touch::Move, {150, 100});
  window.touch(Touch::End, {150, 100});
  phone.advance(0.3);
  // The end of the way came with the last move; lifting adds only the rest.
  EXPECT_EQ(heard(), "0->1 rest1 ");
}

// What costs something counts at once where the user himself has turned to it; else he must see it first.
TEST_F(PagerTest, tellsWhoHasTurnedIt) {
  for (const bool isByHand : {true, false}) {
    pager.scrollTo(0);
    phone.advance(1);
    if (isByHand) {
      phone.drag({250, 100}, {50, 100}, 0.2);
    } else {
      pager.scrollTo(1, true);
    }
    HostView& pay = *pager.pageAt(1)->children()[0];
    phone.host.lastTap.guard(pay.onTap([] {}), "pay");
    phone.advance(0.3);
    EXPECT_EQ(phone.host.lastTap.isTooEarly(pay, pay.frameInWindow().center()), !isByHand);
  }
}

TEST_F(PagerTest, mayLeaveItsPageWhileAFingerTurnsIt) {
  const Ref<HostView> kept(pager);
  phone.drag({250, 100}, {50, 100}, 0.2);
  pager.removeFromParent();
  phone.advance(1);
  // Only the beginning is compared; what is heard after the end of the way is left open.
  EXPECT_EQ(heard().substr(0, 5), "0->1 ");
}

TEST_F(PagerTest, runsInCircles) {
  pager.loop().autoTurn(3);
  swipe(200);
  EXPECT_EQ(heard(), "0->3 page3 rest3 ");
  swipe(-200);
  EXPECT_EQ(heard(), "3->0 page0 rest0 ");
  phone.advance(2.5);
  EXPECT_EQ(heard(), "") << "a finger begins its wait anew";
  // About 0.05 seconds of the wait passed in swipe; with 2.5 and 0.9 that makes 3.45, enough for
  // the wait of 3 and the turn of 0.25.
  phone.advance(0.9);
  EXPECT_EQ(heard(), "0->1 page1 rest1 ");
  window.touch(Touch::Begin, {150, 100});
  phone.advance(10);
  EXPECT_EQ(heard(), "") << "somebody holds the page";
  window.touch(Touch::End, {150, 100});
  phone.advance(3.3);
  EXPECT_EQ(heard(), "1->2 page2 rest2 ");
  pager.loop(false);
  // Two waits of 3 and two turns of 0.25 make 6.5 seconds; a third doesn't fit.
  phone.advance(7);
  EXPECT_EQ(heard(), "2->3 page3 rest3 3->0 page0 rest0 ") << "without a circle it starts anew";
  pager.autoTurn(0);
  phone.advance(10);
  EXPECT_EQ(heard(), "");
}

TEST_F(PagerTest, leavesTheFingerToOneAroundIt) {
  HostViewPager* inner = nullptr;
  struct Inside {
    explicit Inside(HostView& cell) : pager(cell.add<HostViewPager>().fill()) {}
    HostViewPager& pager;
  };
  struct Plain {
    explicit Plain(HostView&) {}
  };
  pager.pages<Inside>([] { return 2; },
                      [&](Inside& page, int at) {
                        if (at == 0) (inner = &page.pager)->pages<Plain>([] { return 2; }, [](Plain&, int) {});
                      });
  phone.turn();
  // The inner pager still has a page to go to and takes the finger; at its last one wantsDrag
  // refuses, and the next swipe turns the outer pager.
  swipe(-200);
  EXPECT_EQ(inner->current(), 1);
  EXPECT_EQ(pager.current(), 0);
  swipe(-200);
  EXPECT_EQ(pager.current(), 1);
}

TEST_F(PagerTest, listenersMayDoAnything) {
  pager.onPageChanged(life, [this](int page) {
    // A new turn from inside onPageChanged restarts `motion`, so rest1 is left out.
    if (page == 1) pager.scrollTo(2, true);
    if (page == 2) pager.reload();
    if (page == 3) silence(pager);
  });
  swipe(-200);
  phone.advance(0.3);
  EXPECT_EQ(heard(), "0->1 page1 1->2 page2 rest2 ");
  const Ref<HostView> kept(pager);
  pager.scrollTo(3);
  phone.advance(1);
  EXPECT_EQ(heard(), "page3 ");
  EXPECT_TRUE(phone.errors.empty());
}

TEST_F(PagerTest, opensAtAPageThatWasChosenBefore) {
  HostViewPager& late = window.add<HostViewPager>().size(300, 200);
  // There is no adapter yet, so 2 is only kept; later page 2 is the first one made, and page 0 is
  // not made at all.
  late.scrollTo(2);
  late.adapter(life, *this);
  done();
  phone.turn();
  EXPECT_EQ(done(), "new fill2 +2 ");
  EXPECT_EQ(late.current(), 2);
}

}  // namespace
}  // namespace kx
