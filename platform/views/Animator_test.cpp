/*
 * Plays movements on a simulated phone, lets time pass with `advance` and looks at what the
 * animator did. Two tests compare a view's frame once its movements are over; the third asks in
 * mid-movement how long the next frame may wait. Each case gets its own phone, so nothing carries
 * over.
 */
#include "platform/views/Animator.h"

#include <gtest/gtest.h>

#include "platform/simulated/TestHost.h"

namespace kx {
namespace {

// What an animation was not given belongs to whoever places the view.
TEST(Animator, movesOnlyThePartsThatItWasGiven) {
  struct Case {
    const char* name;
    std::function<void(HostAnimation&)> describe;
    Rect meanwhile, after;
  };
  // With `restoreAtEnd`, x returns to the 10 read when the movement began, not to the 40 set
  // meanwhile; y stays 500, as no track moves it.
  const Case cases[] = {
      {"to the side", [](HostAnimation& move) { move.frame({.x = 90}); }, {40, 500, 20, 20}, {90, 500, 20, 20}},
      {"and back",
       [](HostAnimation& move) { move.frame({.x = 90}).restoreAtEnd(); },
       {40, 500, 20, 20},
       {10, 500, 20, 20}},
      {"it grows", [](HostAnimation& move) { move.frame({.width = 80}); }, {40, 500, 30, 30}, {40, 500, 80, 30}},
      {"nothing of the frame", [](HostAnimation& move) { move.x(0, 50); }, {40, 500, 20, 20}, {40, 500, 20, 20}},
  };
  for (const Case& each : cases) {
    TestHost phone;
    HostView& view = phone.openEmpty().window().add<HostView>().placeAt({10, 10, 20, 20});
    phone.turn();
    HostAnimation move = phone.page().animate(view).seconds(0.2);
    each.describe(move);
    move.start();
    phone.advance(0.1);
    view.placeAt(each.meanwhile);
    phone.advance(0.2);
    EXPECT_EQ(view.frame(), each.after) << each.name;
  }
}

TEST(Animator, letsTwoMoveOneFrame) {
  TestHost phone;
  HostView& view = phone.openEmpty().window().add<HostView>().placeAt({0, 0, 20, 20});
  phone.page().animate(view).frame({.x = 100}).seconds(0.2).start();
  phone.advance(0.1);
  // Starts while the first is halfway. They share no property, so neither replaces the other; they
  // end at 0.2 and 0.3 seconds, before the check at 0.4.
  phone.page().animate(view).frame({.y = 200}).seconds(0.2).start();
  phone.advance(0.3);
  EXPECT_EQ(view.frame(), (Rect{100, 200, 20, 20}));
}

// Who drives the phone need not paint more often than somebody can tell.
TEST(Animator, whatDriftsByNeedsFewerFrames) {
  struct Case {
    const char* name;
    std::function<void(HostAnimation&)> describe;
    bool needsAll;
  };
  // The limit lies at 2.5 points in 1/60 second, or 150 a second. A full change of alpha counts as
  // 25 points: 83 a second over 0.3 seconds, 167 over 0.15. The wheel is faster still, but endless
  // movements rest at least 1/30 second.
  const Case cases[] = {
      {"a text that passes by", [](HostAnimation& move) { move.x(0, -20).seconds(1); }, false},
      {"a page that slides", [](HostAnimation& move) { move.x(0, -375).seconds(0.3); }, true},
      {"something that appears", [](HostAnimation& move) { move.alpha(0, 1).seconds(0.3); }, false},
      {"a card that is there at once", [](HostAnimation& move) { move.alpha(0, 1).seconds(0.15); }, true},
      {"a sign that moves aside", [](HostAnimation& move) { move.x(0, 30).seconds(0.3); }, false},
      {"the same, fast at first", [](HostAnimation& move) { move.x(0, 30).seconds(0.3).curve(Curve::Decel); }, true},
      {"a seat that swells", [](HostAnimation& move) { move.scale(1, 1.2).seconds(0.3); }, false},
      {"a sign that leaps into the page", [](HostAnimation& move) { move.scale(0, 6).seconds(0.3); }, true},
      {"a wheel that never stops",
       [](HostAnimation& move) { move.rotate(0, 360).seconds(0.1).times(HostAnimation::Forever); }, false},
  };
  for (const Case& each : cases) {
    TestHost phone;
    PageHost& page = phone.openEmpty();
    HostAnimation move = page.animate(page.window().add<HostView>().size(60, 60)).curve(Curve::Linear);
    each.describe(move);
    move.start();
    // Less than the shortest movement, 0.15 seconds: with nothing moving, `rest` would be
    // infinite.
    phone.advance(0.1);
    EXPECT_EQ(page.host().animator.rest() < 1. / 60, each.needsAll) << each.name;
  }
}

}  // namespace
}  // namespace kx
