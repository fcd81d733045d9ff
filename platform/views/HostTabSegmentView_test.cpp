/*
 * Drives a strip of seven titles with a pager below it through simulated touches and time, and
 * checks which handlers speak, how large each title is drawn and where the indicator stands. The
 * handlers append to one log, which heard() reads and empties, so each check sees what came since
 * the last one. The strip and the pager know nothing of each other until a test calls link. Time
 * passes through phone.turn and phone.advance, so a movement has to be let run out before its end
 * is checked.
 */
#include "platform/views/HostTabSegmentView.h"

#include <gmock/gmock.h>

#include "platform/simulated/TestHost.h"
#include "platform/views/HostViewPager.h"

namespace kx {
namespace {

class TabTest : public testing::Test {
 protected:
  struct Page {
    explicit Page(HostView& view) { view.background(white()); }
  };
  // The handlers come after the titles, so what titles() itself chooses can't reach the log; the
  // first tap then reports 0 as the tab before.
  TabTest() {
    strip.placeAt({0, 0, 375, 44}).titles({"推荐", "关注", "附近的人", "交友", "游戏", "点唱", "情感"});
    strip.onSelected(life,
                     [this](int tab, int before) { log += std::to_string(before) + ">" + std::to_string(tab) + ' '; });
    strip.onTap(life, [this](int tab) { log += "tap" + std::to_string(tab) + ' '; });
    pager.placeAt({0, 44, 375, 700}).pages<Page>([] { return 7; }, [](Page&, int) {});
    phone.turn();
  }
  std::string heard() { return std::exchange(log, ""); }
  double font(int tab) { return strip.item(tab)->fontSize(); }

  TestHost phone;
  PageHost& page = phone.openEmpty();
  HostTabSegmentView& strip = page.window().add<HostTabSegmentView>();
  HostViewPager& pager = page.window().add<HostViewPager>();
  std::string log;
  Lifetime life;
};

TEST_F(TabTest, followsTaps) {
  phone.tap("关注");
  phone.advance(0.5);
  EXPECT_EQ(heard(), "tap1 0>1 ");
  EXPECT_EQ(font(0), 16);
  // 21 is the normal size 16 times the default scale 1.3125.
  EXPECT_EQ(font(1), 21);
  phone.tap("关注");
  EXPECT_EQ(heard(), "tap1 ");
  strip.currentIndex(3);
  EXPECT_EQ(heard(), "") << "without a word";
  // A tab that does not exist is ignored by both calls, so the chain goes on to tab 2.
  strip.currentIndex(99).redPoint(99).redPoint(2);
  EXPECT_TRUE(strip.isRedPointShown(2));
  EXPECT_FALSE(strip.isRedPointShown(99));
}

TEST_F(TabTest, goesWithItsPager) {
  strip.link(pager);
  phone.tap("关注");
  phone.advance(0.5);
  EXPECT_EQ(pager.current(), 1);
  EXPECT_EQ(heard(), "tap1 0>1 ");

  phone.window().touch(Touch::Begin, {300, 400});
  // 187.5 points are half of the pager's 375, so both titles are drawn half way between 16 and 21,
  // at 18.5.
  phone.window().touch(Touch::Move, {112.5, 400});
  phone.turn();
  EXPECT_NEAR(font(1), 18.5, 0.1) << "half way";
  EXPECT_NEAR(font(2), 18.5, 0.1);
  phone.window().touch(Touch::End, {112.5, 400});
  phone.advance(0.5);
  EXPECT_EQ(heard(), "1>2 ");
  pager.scrollTo(6);
  phone.advance(1);
  EXPECT_EQ(heard(), "2>6 ");
  EXPECT_LE(strip.item(6)->frameInWindow().right(), 375.01) << "brought into view";
  strip.width(250);
  phone.advance(1);
  EXPECT_LE(strip.item(6)->frameInWindow().right(), 250.01) << "also when the phone is folded";
}

TEST_F(TabTest, goesOnWhenItsPagerDoes) {
  strip.link(pager);
  pager.scrollTo(1, false);
  phone.advance(0.1);
  // Comes 0.1 seconds after the first turn, while the strip may still be moving to tab 1; that one
  // must fall back to exactly 16.
  pager.scrollTo(2, false);
  phone.advance(0.5);
  EXPECT_EQ(font(1), 16);
  EXPECT_EQ(font(2), 21);
}

TEST_F(TabTest, theChosenTitleLooksChosen) {
  const struct {
    const char* name;
    std::function<void()> choose;
  } cases[] = {{"without a word", [&] { strip.currentIndex(3); }},
               {"without animation", [&] { strip.select(3, false); }},
               {"with another movement", [&] { strip.select(3, true); }},
               {"back to where it was", [&] { strip.select(0, true), strip.select(3, false); }}};
  for (const bool linked : {false, true}) {
    if (linked) strip.link(pager);
    for (const auto& each : cases) {
      strip.select(0, false);
      phone.advance(1);
      // Each case cuts into this movement from 0 to 1 after 0.1 seconds, so the titles are caught
      // between their sizes.
      strip.select(1, true);
      phone.advance(0.1);
      each.choose();
      phone.advance(1);
      for (int tab = 0; tab < strip.tabCount(); ++tab)
        EXPECT_EQ(font(tab), tab == strip.currentIndex() ? 21 : 16) << each.name << linked << tab;
    }
  }
}

// The pager goes back to its page without a word: it has never left it.
TEST_F(TabTest, aTapThatStopsASwipeChoosesAgain) {
  strip.link(pager);
  phone.tap("交友");
  phone.advance(1);
  // Pulls the pages to the right, away from page 3; the tap comes 0.05 seconds after the finger
  // has left.
  phone.drag({100, 400}, {300, 400}, 0.1);
  phone.advance(0.05);
  phone.tap("交友");
  phone.advance(1);
  EXPECT_EQ(pager.current(), 3);
  for (int tab = 0; tab < strip.tabCount(); ++tab) EXPECT_EQ(font(tab), tab == 3 ? 21 : 16) << tab;
}

TEST_F(TabTest, keepsAFixedWidthForAllTitles) {
  strip.tabWidth(80).title(1, "一个长得多的标题");
  const auto later = makeRef<HostTabSegmentView>();
  later->placeAt({0, 0, 375, 44}).titles({"推荐", "关注"}).tabWidth(90);
  page.window().insert(later);
  phone.turn();
  EXPECT_EQ(strip.item(1)->size().width, 80);
  EXPECT_EQ(later->item(1)->size().width, 90) << "also of a strip that comes to its window later";
}

TEST_F(TabTest, choosesTheFirstOneWhenNoneWasChosen) {
  strip.currentIndex(-1).link(pager);
  phone.tap("推荐");
  EXPECT_EQ(heard(), "tap0 -1>0 ") << "though the pager was there already";
}

TEST_F(TabTest, aLongWayBeginsWhereTitlesAreSeen) {
  const Ref<HostView> line = makeRef<HostView>();
  strip.tabSpacing(80).indicatorView(line->size(20, 3)).link(pager);
  phone.drag({360, 22}, {10, 22}, 1);
  phone.advance(1);
  ASSERT_LT(strip.item(2)->frameInWindow().center().x, 0);
  phone.tap("游戏");
  phone.advance(0.02);
  // The way from tab 0 would start off the left edge; 0.02 seconds after the tap the line is
  // already past the centre of tab 1.
  EXPECT_GT(line->frameInWindow().center().x, strip.item(1)->frameInWindow().center().x);
}

TEST_F(TabTest, itsIndicatorStandsUnderTheSelectedTitle) {
  Ref<HostView> line = makeRef<HostView>();
  line->size(20, 3).background(Color(255, 0, 0));
  strip.indicatorView(line, 2).link(pager);
  phone.turn();
  EXPECT_NEAR(line->frameInWindow().center().x, strip.item(0)->frameInWindow().center().x, 0.1);
  phone.window().touch(Touch::Begin, {300, 400});
  phone.window().touch(Touch::Move, {112.5, 400});
  phone.turn();
  EXPECT_EQ(line->size().width, 40) << "twice as wide half way";
  phone.window().touch(Touch::Cancel, {112.5, 400});
  phone.advance(0.5);
  strip.indicatorWidth(HostTabSegmentView::IndicatorWidth::FitText);
  phone.turn();
  EXPECT_EQ(line->size().width, strip.item(strip.currentIndex())->textWidth());
}

}  // namespace
}  // namespace kx
