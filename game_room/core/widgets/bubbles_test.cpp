// What points at something, or lies over the page.
#include <gtest/gtest.h>

#include "foundation/widgets/BubbleTipView.h"
#include "foundation/widgets/HelpDialog.h"
#include "foundation/widgets/KXBubbleTipView.h"
#include "foundation/widgets/KXWolfRoomTouchMoveFloatButton.h"
#include "platform/simulated/TestHost.h"

namespace kx::room {
namespace {

// `placeBubble` takes the screen's width, the bubble's width, the arrow's width and the x to point
// at. The bubble is centred on that x where it can be: 180 - 200 / 2 = 80.
TEST(BubbleTipView, staysWithinTheScreenAndPointsAtItsSpot) {
  struct Case {
    double arrowX, left;
  };
  // For 60 the centred left would be -40, so a margin of 15 is kept, and for 300 it is 375 - 200 -
  // 15 = 160. Nearer to an edge the margin is given up, or the arrow would slip towards the
  // bubble's corner or beyond: for 350 a left of 160 would put the arrow at 178 to 202 in a bubble
  // of 200.
  for (const auto& [arrowX, left] : {Case{180, 80}, {60, 15}, {30, 0}, {300, 160}, {350, 175}}) {
    const BubblePlace place = placeBubble(375, 200, 24, arrowX);
    EXPECT_EQ(place.left, left) << arrowX;
    // 12 is half of the arrow's 24, so this is the arrow's tip, which must hit the spot however
    // far the bubble was pushed.
    EXPECT_EQ(place.left + place.arrowLeft + 12, arrowX);
  }
  // The last argument fixes the arrow's place in the bubble instead of centring it: 58 + 30 + 12 =
  // 100.
  EXPECT_EQ(placeBubble(375, 200, 24, 100, 30).left, 58);

  TestHost phone;
  BubbleTipView bubble(phone.openEmpty().window());
  const Ref<HostView> content = makeRef<HostView>();
  content->size(200, 45);
  bubble.show(content, {.at = {180, 300}});
  phone.turn();
  // By default the content lies above the spot and ends 10 points before it: 245 + 45 = 290. With
  // `upType` it begins 10 points below, at 310.
  EXPECT_EQ(content->frameInWindow(), (Rect{80, 245, 200, 45}));
  bubble.show(content, {.at = {180, 300}, .type = BubbleTipView::upType});
  phone.turn();
  EXPECT_EQ(content->frameInWindow(), (Rect{80, 310, 200, 45}));
  bubble.dismiss();
  EXPECT_FALSE(content->window());
}

// A new screen size takes away both kinds of bubble, since their spots were computed for the old
// page.
TEST(BubbleTipView, goesWhenThePhoneIsUnfolded) {
  TestHost phone;
  PageWindow& window = phone.openEmpty().window();
  BubbleTipView bubble(window);
  const Ref<HostView> content = makeRef<HostView>(), tip = makeBubbleTip("一二三", 300, TipPlace::ArrowInMiddle);
  content->size(200, 45);
  bubble.show(content, {.at = {180, 300}});
  window.insert(tip);
  phone.turn();
  phone.unfold({800, 1000});
  phone.turn();
  EXPECT_FALSE(content->window() || tip->window()) << "what they point at has moved";
  // The spot at 600 lies beyond the old width of 375, so the tip can only be centred there if it
  // is placed by the new width.
  const Ref<HostView> wide = makeBubbleTip("一二三", 600, TipPlace::ArrowInMiddle);
  window.insert(wide);
  phone.turn();
  EXPECT_EQ(wide->frameInWindow().center().x, 600);
}

// 10 characters take 150 points.
TEST(KXBubbleTipView, findsItsPlaceByItsText) {
  struct Case {
    const char* name;
    double arrowX;
    TipPlace place;
    Rect frame;
    double arrow;  // its middle, in the window
  };
  // A tip is 30 points wider than its text. An arrow at a side stands 27 points from that end: 100
  // - 27 = 73, and 300 + 27 = 327 = 147 + 180. Near the edge the tip stops at 375 while its arrow
  // goes on to 365. With two lines `arrowX` isn't used: the tip ends 10 points before the screen's
  // edge, with the arrow in its middle, 255 + 55 = 310.
  const Case cases[] = {{"left", 100, TipPlace::ArrowAtLeft, {73, 0, 180, 55}, 100},
                        {"middle", 150, TipPlace::ArrowInMiddle, {60, 0, 180, 55}, 150},
                        {"right", 300, TipPlace::ArrowAtRight, {147, 0, 180, 55}, 300},
                        {"pushed from the side", 365, TipPlace::ArrowInMiddle, {195, 0, 180, 55}, 365},
                        {"two lines", 0, TipPlace::TwoLinesAtEdge, {255, 0, 110, 73}, 310}};
  for (const Case& each : cases) {
    TestHost phone;
    const Ref<HostView> tip = makeBubbleTip("一二三四五六七八九十", each.arrowX, each.place);
    phone.openEmpty().window().insert(tip);
    phone.turn();
    EXPECT_EQ(tip->frame(), each.frame) << each.name;
    // The second child must stay the arrow, as it is found by its index here.
    EXPECT_EQ(tip->children()[1]->frameInWindow().center().x, each.arrow) << each.name;
  }
}

TEST(KXBubbleTipView, pointerGoesWithAnyTap) {
  TestHost phone;
  phone.openEmpty();
  showPointerTip(phone.window(), {.text = "看这里", .top = 100});
  phone.turn();
  EXPECT_EQ(phone.find("看这里")->frameInWindow(), (Rect{375 - 10 - 75, 110, 75, 44}));
  // This point is far outside of the tip, which covers 290 to 365 across and 110 to 154 down.
  phone.tap(Point{20, 700});
  EXPECT_FALSE(phone.shows("看这里"));
}

// All measures grow with the screen's width over 375, so the same numbers are checked at twice the
// size.
TEST(HelpDialog, growsWithTheScreenAndClosesOnce) {
  for (const double scale : {1., 2.}) {
    TestHost phone;
    phone.host.system.screen = {375 * scale, 812 * scale};
    HelpDialog help(phone.openEmpty(phone.host.system.screen));
    int dismissals = 0;
    help.setOnDissmissCallback([&] { ++dismissals; });
    // Nothing is shown yet, so this must not reach the callback; the count is 1 at the end.
    help.dismiss();
    help.setTitle("怎么玩");
    help.show({"one", "two"});
    // A second `show` while the dialog is open is ignored, and the first pictures stay.
    help.show({"three"});
    phone.advance(0.1);
    EXPECT_FALSE(phone.findPicture("three"));
    phone.unfold({800 * scale, 812 * scale});
    phone.advance(0.1);
    EXPECT_GT(phone.findPicture("one")->frameInWindow().width, 245 * scale);
    phone.unfold({375 * scale, 812 * scale});
    phone.advance(0.1);
    const Rect titled = phone.findPicture("one")->frameInWindow();
    EXPECT_EQ(titled.width, 245 * scale);
    // The title takes 37 points of this offset, so the picture moves up by as much when the title
    // is emptied below.
    EXPECT_EQ(titled.y, (156 + 30 + 37) * scale);
    help.setTitle("");
    phone.turn();
    EXPECT_EQ(phone.findPicture("one")->frameInWindow().y, titled.y - 37 * scale);
    EXPECT_FALSE(phone.shows("怎么玩"));
    phone.tap(Point{187 * scale, 200 * scale});
    EXPECT_TRUE(help.isShowing()) << "the card itself";
    phone.tapPicture("close");
    EXPECT_FALSE(help.isShowing());
    EXPECT_EQ(dismissals, 1);
  }
}

TEST(FloatButton, isTappedOrDraggedToTheNearerSide) {
  struct Case {
    const char* name;
    Point to;
    Point rests;  // its corner
    int clicks;
  };
  // The button's middle starts at 300, 300. Moving by 4 on both axes is still a tap although that
  // is 5.7 points in a straight line, while 5 points along one axis are a drag. After a drag the
  // middle picks the side: 100 is left of 187.5, so x becomes 10; otherwise it is 375 - 40 - 10 =
  // 325. Upright the corner is held between 40 and 812 - 40 = 772.
  const Case cases[] = {{"a tap that trembles", {304, 304}, {280, 280}, 1},
                        {"a short drag", {305, 300}, {325, 280}, 0},
                        {"to the left", {100, 500}, {10, 480}, 0},
                        {"above the top", {100, 10}, {10, 40}, 0},
                        {"below the bottom", {300, 811}, {325, 772}, 0}};
  for (const Case& each : cases) {
    TestHost phone;
    PageHost& page = phone.openEmpty();
    int clicks = 0;
    HostView& button =
        page.window().add<KXWolfRoomTouchMoveFloatButton>(page, Rect{280, 280, 40, 40}, [&] { ++clicks; });
    phone.turn();
    phone.drag({300, 300}, each.to);
    // Half a second is enough for the slide to the side to end.
    phone.advance(0.5);
    EXPECT_EQ(button.frame().origin(), each.rests) << each.name;
    EXPECT_EQ(clicks, each.clicks) << each.name;
  }
}

// It still slides to its side when the finger comes again.
TEST(FloatButton, stopsInTheHandThatCatchesIt) {
  TestHost phone;
  PageHost& page = phone.openEmpty();
  HostView& button = page.window().add<KXWolfRoomTouchMoveFloatButton>(page, Rect{280, 280, 40, 40});
  phone.turn();
  // The middle is let go at 210, just right of 187.5, so the button sets off for the right side.
  phone.drag({300, 300}, {210, 300});
  phone.advance(0.05);
  Point corner;
  // This looks at the button shortly before the second drag of 0.2 seconds ends. It should be near
  // 150 - 20 = 130; a slide that went on would pull it away to the right.
  page.after(0.19, page.life(), [&] { corner = button.frame().origin(); });
  phone.drag(button.frame().center(), {150, 500}, 0.2);
  EXPECT_NEAR(corner.x, 130, 15);
  phone.advance(0.5);
  EXPECT_EQ(button.frame().origin(), (Point{10, 480}));
}

// The column stands in the middle of the screen.
TEST(FloatButton, liesUnderTheFingerInAColumn) {
  TestHost phone;
  PageHost& page = phone.openEmpty({800, 1000});
  HostView& column = page.window().add<HostView>();
  column.placeAt({160, 0, 480, 1000});
  HostView& button = column.add<KXWolfRoomTouchMoveFloatButton>(page, Rect{280, 280, 40, 40});
  phone.turn();
  // Touches come in the window's coordinates and the button's frame in the column's: 160 + 280 +
  // 20 = 460. Let go at 250, the middle is at 90 of the column's 480, so the column's left side is
  // the nearer one.
  phone.drag({460, 300}, {250, 500});
  EXPECT_EQ(button.frameInWindow().center(), (Point{250, 500}));
  phone.advance(0.5);
  EXPECT_EQ(button.frame().origin(), (Point{10, 480}));
}

TEST(FloatButton, staysInSightWhenThePhoneIsFolded) {
  TestHost phone;
  PageHost& page = phone.openEmpty({800, 1000});
  HostView& button = page.window().add<KXWolfRoomTouchMoveFloatButton>(page, Rect{745, 900, 45, 45});
  phone.turn();
  phone.unfold({375, 667});
  // Both axes are brought back inside: 375 - 45 - 10 = 320 and 667 - 45 = 622.
  EXPECT_EQ(button.frame(), (Rect{320, 622, 45, 45}));
}

TEST(FloatButton, keepsToItsSideWhenThePhoneIsUnfolded) {
  TestHost phone;
  PageHost& page = phone.openEmpty({375, 667});
  HostView& button = page.window().add<KXWolfRoomTouchMoveFloatButton>(page, Rect{10, 280, 40, 40});
  phone.turn();
  phone.drag({30, 300}, {300, 400});
  phone.advance(0.5);
  // The right side is kept as a side and not as an x: 800 - 50 = 750, then 325 again, with the
  // height unchanged at 380.
  for (const Size screen : {Size{800, 1000}, {375, 667}}) {
    phone.unfold(screen);
    EXPECT_EQ(button.frame(), (Rect{page.window().size().width - 50, 380, 40, 40})) << screen.width;
  }
  phone.drag(button.frame().center(), {60, 400});  // it still slides when the phone is unfolded
  phone.unfold({800, 1000});
  phone.advance(0.5);
  // The slide to the left that was under way still has to end at the left, and must not be turned
  // to the side where the button rested before.
  EXPECT_EQ(button.frame().origin(), (Point{10, 380}));
}

}  // namespace
}  // namespace kx::room
