/*
 * Checks what a phone's screen shows while pages open, close and cover each other. Each page has a
 * colour of its own, so a few pixels of a painted picture tell which page lies where. What happens
 * to the phone mostly goes through its clock as an event; then picture() runs a frame and draws
 * the layers. Changes run in real time, so the tests either ask for none or wait until the
 * expected look is there.
 */
#include "desktop/PhoneScreen.h"

#include <gtest/gtest.h>

#include <QImage>
#include <QPainter>
#include <string>

#include "desktop/DesktopPhone.h"
#include "desktop/QtTest.h"
#include "platform/PageHost.h"
#include "platform/services/HostNavigator.h"
#include "platform/views/HostCanvasView.h"
#include "platform/views/HostEditText.h"
#include "platform/views/PageWindow.h"
#include "platform/views/Painter.h"

namespace kx {
namespace {

// Half opens a blue page lower than the screen, which leaves the page below in sight at the top;
// Whole opens a green one that fills it.
constexpr std::string_view Half = R"({"m":{"a":"goto_Half_ScrollBase","t":"blue.vela","prm":"{}"}})";
constexpr std::string_view Whole = R"({"m":{"a":"goto_vela_page","t":"green.vela","prm":"{}"}})";

struct PhoneScreenTest : testing::Test {
  PhoneScreenTest() {
    for (const auto& [name, color] : {std::pair{"red", Color(255, 0, 0)},
                                      {"green", Color(0, 255, 0)},
                                      {"blue", Color(0, 0, 255)},
                                      {"shade", black(0.1)}}) {
      // The colour is copied, since pages are opened long after this loop has ended.
      phone.host.navigator.add(name, [color = color](PageHost& page) {
        page.window().background(color);
        return nullptr;
      });
    }
    phone.clock.act([&] { phone.host.openPage({"red.vela"}); });
  }

  QImage picture() {
    // The frame comes first, because draw() shows the layers as they were last painted. Drawing
    // also marks the screen as seen: until then, pages open without moving, so tests of movement
    // need a picture beforehand.
    phone.screen.frame();
    QImage image(phone.screen.pixels(), QImage::Format_RGB32);
    QPainter painter(&image);
    phone.screen.draw(painter, image.rect());
    return image;
  }

  // The colours of some places, from top to bottom, as "r" for red, "rg" for both and "-" for neither, with a sign for
  // what is darker than its page.
  std::string look() {
    // Gives the colour's name for each of the two heights, followed by "~" if it is darkened.
    // Under a lower page, red falls from 255 to about 153, so a blue sheet above it reads "red~
    // blue ".
    const QImage image = picture();
    std::string seen;
    for (const double height : {0.2, 0.9}) {
      const QColor color = image.pixelColor(image.width() / 2, int(image.height() * height));
      const int most = std::max({color.red(), color.green(), color.blue()});
      seen += most == color.red() ? "red" : most == color.green() ? "green" : "blue";
      seen += most < 250 ? "~ " : " ";
    }
    return seen;
  }
  bool comesTo(const std::string& expected) {
    // Each try paints a new picture, which also moves a running change along.
    return waitFor([&] { return look() == expected; }, 3000);
  }

  DesktopPhone phone{{}};
};

TEST_F(PhoneScreenTest, pagesLieAboveEachOther) {
  EXPECT_EQ(look(), "red red ");
  phone.clock.act([&] { phone.host.navigator.open(Half); });
  // Only the name is compared: how dark the red page is by now depends on the time that has
  // passed.
  EXPECT_EQ(look().substr(0, 3), "red") << "it comes from below";
  EXPECT_TRUE(comesTo("red~ blue ")) << look();
  phone.clock.act([&] { phone.host.navigator.open(Whole); });
  EXPECT_NE(look(), "green green ") << "pages need time to come";
  EXPECT_TRUE(comesTo("green green ")) << look();
  phone.clock.act([&] { phone.host.navigator.close(PageAnimation::None); });
  // Without an animation the first picture must already be the final one, with the lower page at
  // its place and the red one fully dimmed.
  EXPECT_EQ(look(), "red~ blue ");
  phone.clock.act([&] { phone.host.navigator.close(); });
  EXPECT_NE(look(), "red red ") << "and to go";
  EXPECT_TRUE(comesTo("red red ")) << look();
}

// Sheets are pages as high as the screen, and move by themselves.
TEST_F(PhoneScreenTest, aPageStaysWhereItIsBelowASheet) {
  EXPECT_EQ(look(), "red red ");
  const std::function<void()> changes[] = {
      [&] { phone.host.navigator.open(R"({"m":{"a":"goto_vela_page","t":"shade.vela","prm":"{}"}})"); },
      [&] { phone.host.navigator.close(); }};
  // Had the red page moved along to the left, as it does for a page that covers it, the ground
  // would show at the right edge. Five pictures, 20 ms apart, fall within the 300 ms that a change
  // would take.
  for (const auto& change : changes) {
    phone.clock.act(change);
    for (int i = 0; i < 5; ++i) {
      const QImage image = picture();
      for (const int x : {0, image.width() - 1}) {
        const QColor seen = image.pixelColor(x, image.height() / 2);
        EXPECT_TRUE(seen.red() > 200 && seen.green() == 0) << x << " in picture " << i;
      }
      // A condition that stays false makes this a plain wait during which events go on.
      waitFor([] { return false; }, 20);
    }
  }
}

// A lower page may begin between two pixels, and go without a word.
TEST_F(PhoneScreenTest, saysWhereItHasChanged) {
  phone.clock.act([&] { phone.host.navigator.open(Half, PageAnimation::None); });
  const std::function<void()> changes[] = {
      [&] { phone.screen.top()->add<HostView>().size(20, 20).left(50).top(50).background(white()); },
      [&] { phone.host.navigator.close(PageAnimation::None); },
      [&] { phone.host.navigator.open(Half, PageAnimation::None); },
      [&] { phone.host.navigator.open(Half, PageAnimation::None); },
      [&] { phone.host.navigator.close(*phone.host.navigator.pages().end()[-2], PageAnimation::None); },
  };
  for (const auto& change : changes) {
    const QImage before = picture();
    QRegion painted;
    phone.screen.onPainted = [&](const QRegion& part) { painted |= part; };
    phone.clock.act(change);
    const QImage after = picture();
    phone.screen.onPainted = nullptr;
    int changed = 0, missed = 0;
    for (int y = 0; y < after.height(); ++y) {
      for (int x = 0; x < after.width(); ++x) {
        if (before.pixel(x, y) == after.pixel(x, y)) continue;
        ++changed;
        // Only pixels that changed without being reported count; a region that is too large
        // passes.
        missed += !painted.contains(QPoint(x, y));
      }
    }
    EXPECT_GT(changed, 0);
    EXPECT_EQ(missed, 0);
  }
}

// Whatever else is painted with it: between two pixels, a hair would decide.
TEST_F(PhoneScreenTest, aViewStaysOnItsPixels) {
  HostView* last = nullptr;
  phone.clock.act([&] {
    HostView& box = phone.screen.top()->add<HostView>().left(10.1).top(200.1).size(300, 300);
    for (int i = 0; i < 40; ++i) {
      box.add<HostView>().left(7.3 * i).top(0).size(3, 3).background(white());
      // At two pixels to a point, the left edges fall on 20.5, 34.5 and so on, midway between
      // pixels, where the smallest rounding difference would move a view by one.
      last = &box.add<HostView>().left(7 * i + 0.15).top(20).size(3.5, 20).background(black());
    }
  });
  const auto belowClock = [this] {
    const QImage all = picture();
    // The top eighth is left out, since the time there may change between two pictures. The copy
    // reaches beyond the lower end, where Qt fills in the same zeros each time.
    return all.copy(0, all.height() / 8, all.width(), all.height());
  };
  const QImage before = belowClock();
  for (int i = 0; i < 40; ++i) {
    // The white and black views alternate, so the black ones have the odd places. Each is set to
    // full opacity in turn, which must not change the look.
    phone.clock.act([&] { last->parent()->children()[std::size_t(2 * i + 1)]->alpha(1); });
    EXPECT_EQ(belowClock(), before) << i;
  }
}

TEST_F(PhoneScreenTest, aTapBesideALowerPageClosesIt) {
  phone.clock.act([&] { phone.host.navigator.open(Half, PageAnimation::None); });
  const auto tap = [&](Point at) {
    // Both phases are needed: the beginning decides whether the finger is beside the page, and the
    // end closes it if it is still there.
    phone.screen.touch(Touch::Begin, at);
    phone.screen.touch(Touch::End, at);
  };
  tap({100, 700});
  EXPECT_EQ(phone.host.navigator.pages().size(), 2u);
  tap({100, 100});
  EXPECT_EQ(phone.host.navigator.pages().size(), 1u);
  // The page that is left fills the screen, so the same point now lies on it and closes nothing.
  tap({100, 100});
  EXPECT_EQ(phone.host.navigator.pages().size(), 1u);
}

TEST_F(PhoneScreenTest, aToastOfACoveredPageIsSeenAndTakesNoTouches) {
  PageHost& covered = *phone.host.navigator.top();
  phone.clock.act([&] { phone.host.navigator.open(Whole, PageAnimation::None); });
  const QImage before = picture();
  int taps = 0;
  phone.clock.act([&] {
    phone.screen.top()->onTap([&] { ++taps; });
    covered.toast("saved");
  });
  const QPoint centre = before.rect().center();
  EXPECT_NE(picture().copy({centre, QSize(1, 1)}), before.copy({centre, QSize(1, 1)}));
  // The middle of a screen of 375 by 812 points, where the toast has just been seen; the tap must
  // reach the green page beneath.
  for (const Touch::Phase phase : {Touch::Begin, Touch::End}) phone.screen.touch(phase, {187, 406});
  EXPECT_EQ(taps, 1);
}

TEST_F(PhoneScreenTest, aPageThatIsCoveredHasNoKeyboard) {
  PageWindow& window = phone.host.navigator.top()->window();
  bool isUp = false;
  phone.clock.act([&] {
    window.onKeyboard(window, window, [&](PageWindow::Keyboard now) { isUp = now.isUp; });
    window.add<HostEditText>().fill().showKeyboard();
  });
  // It has to be up first, or the wait below would succeed at once. Both waits are needed because
  // the keyboard follows the focus in a later event.
  EXPECT_TRUE(waitFor([&] { return isUp; }, 3000));
  phone.clock.act([&] { phone.host.navigator.open(Whole, PageAnimation::None); });
  EXPECT_TRUE(waitFor([&] { return !isUp; }, 3000));
}

TEST_F(PhoneScreenTest, aReplacedPageIsSeenUntilTheNewOneCoversIt) {
  phone.clock.act([&] { phone.host.navigator.open(Whole, PageAnimation::None); });
  EXPECT_EQ(look(), "green green ");
  phone.clock.act([&] {
    phone.host.navigator.open(R"({"m":{"a":"goto_vela_page","t":"blue.vela","prm":"{}"}})", PageAnimation::BottomToTop,
                              true);
  });
  std::string seen;
  // The blue page rises over the green one, so "green blue " is the one look allowed in between.
  // The wait ends at any other, and red would show up here if the replaced page had gone too
  // early.
  EXPECT_TRUE(waitFor(
      [&] {
        seen = look();
        return seen != "green green " && seen != "green blue ";
      },
      3000));
  EXPECT_EQ(seen, "blue blue ") << "nothing else shows meanwhile";
  EXPECT_EQ(phone.host.navigator.pages().size(), 2u);
}

TEST_F(PhoneScreenTest, aPartThatIsPaintedAgainLooksAsBefore) {
  PageWindow& page = *phone.screen.top();
  page.add<HostView>().left(20).top(120).size(300, 400).corner(50).background({0, 255, 0, 0.5});
  page.add<HostCanvasView>().fill().rotate(7).onDraw([](Painter& painter, Rect) {  // rays that leave the page
    painter.fill(Path().moveTo({150, 300}).lineTo({900, 100}).lineTo({900, 300}).close(), white());
    // Half clear, so painting it over its own remains would show as a stronger white.
    painter.fill(Path().moveTo({150, 300}).lineTo({-300, 700}).lineTo({-300, 900}).close(), white(0.5));
  });
  HostView& dot = page.add<HostView>().size(12, 12).background({0, 0, 255}).hidden();
  const auto belowClock = [this] { return picture().copy(0, 200, 750, 1000); };
  const QImage before = belowClock();
  // The dot makes a small part be painted again at the box's corners, its edges, the tip of the
  // rays, and 64 to 76, across the point at 70 where the rounding ends.
  for (const Point at : {Point{20, 120}, {30, 130}, {308, 508}, {20, 300}, {150, 114}, {150, 300}, {64, 120}}) {
    dot.left(at.x).top(at.y).hidden(false);
    EXPECT_NE(belowClock(), before);
    dot.hidden();
    EXPECT_EQ(belowClock(), before) << "below " << at.x << ", " << at.y;
  }
}

TEST_F(PhoneScreenTest, aThinLineAtTheEndOfARowIsSeen) {
  phone.screen.resize({375, 812}, 1);
  PageWindow& page = *phone.screen.top();
  // With one pixel to a point, the blue lines lie at 240 to 240.5 and 280.5 to 281, each half a
  // pixel high and followed at once by white. Each must still get one row of pure blue.
  for (const double top : {200., 240.5}) {
    HostView& row = page.add<HostView>().placeAt({0, top, 375, 40.5}).background(white());
    row.add<HostView>().placeAt({0, 40, 375, 0.5}).background({0, 0, 255});
  }
  page.add<HostView>().placeAt({0, 281, 375, 40}).background(white());
  const QImage image = picture();
  int lines = 0;
  for (int y = 200; y < 320; ++y) lines += image.pixelColor(100, y) == QColor(0, 0, 255);
  EXPECT_EQ(lines, 2);
}

TEST_F(PhoneScreenTest, restsWhenNothingMoves) {
  int frames = 0;
  phone.screen.onPainted = [&](const QRegion&) { ++frames; };
  waitFor([] { return false; }, 100);
  frames = 0;
  HostView& view = phone.host.navigator.top()->window().add<HostView>().placeAt({0, 0, 10, 10}).background(white());
  phone.clock.act([&] { phone.host.navigator.top()->animate(view).x(0, 100).seconds(0.25).start(); });
  waitFor([] { return false; }, 400);
  EXPECT_GE(frames, 4);
  // A quarter of a second holds about 16 frames of 16 ms. The wait goes on after the movement, so
  // frames that did not stop would exceed this; the lower bound leaves room for a slow computer.
  EXPECT_LE(frames, 18);
  frames = 0;
  waitFor([] { return false; }, 100);
  EXPECT_LE(frames, 1) << "the clock may have gone on";
}

}  // namespace
}  // namespace kx
