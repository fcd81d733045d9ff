/*
 * Sends touches and wheel steps to a window of a simulated phone and compares what its views hear.
 * Views and handlers append words to one shared log, which `heard` returns and empties, so each
 * expectation covers what happened since the last one. Tables cover which view gets a tap and what
 * a whole touch tells, step by step. The other tests cover handlers that end their own view or
 * page, a page that opens under a held finger, and wheels.
 */
#include "platform/views/WindowTouch.h"

#include <gtest/gtest.h>

#include "platform/services/HostNavigator.h"
#include "platform/simulated/TestHost.h"

namespace kx {
namespace {

// Takes drags downwards.
class Scroller : public Chained<Scroller, HostView> {
 public:
  explicit Scroller(std::string& log) : m_log(log) {}
  // Stands for a list that still glides. `pressed` reports it once and clears it; the view under
  // the finger then hears nothing of that touch, though a drag can still begin.
  bool stops = false;

 protected:
  bool catchesTouches() const override { return true; }
  bool pressed() override { return std::exchange(stops, false); }
  // Steeper than sideways; an exact diagonal is not enough.
  bool wantsDrag(Point moved) const override { return std::abs(moved.y) > std::abs(moved.x); }
  void dragged(const Touch& touch) override {
    // The letters are indexed by phase and so depend on the order Begin, Move, End, Cancel. The
    // height is that in the window, unlike in the button's log below, which has points within the
    // view.
    m_log += std::string("drag-") + "bmec"[touch.phase] + std::to_string(int(touch.screen.y)) + ' ';
  }

 private:
  std::string& m_log;
};

// `phone` has to come before `window`, which is taken from a page that the phone opens.
struct WindowTouchTest : testing::Test {
  TestHost phone;
  PageWindow& window = phone.openEmpty().window();
  std::string log;

  // At 100,100, 100 points wide and high.
  HostView& add(std::string name) { return addTo(window, name).placeAt({100, 100, 100, 100}); }
  // The handler keeps its own copy of the name, since it runs long after this call has returned.
  HostView& addTo(HostView& parent, std::string name) {
    return parent.add<HostView>().fill().onTap([this, name] { log += name + ' '; });
  }
  std::string heard() { return std::exchange(log, ""); }
};

TEST_F(WindowTouchTest, oneViewTakesATap) {
  struct Case {
    const char* name;
    std::function<void()> build;
    const char* heard;
  };
  const Case cases[] = {
      {"the deepest that listens", [this] { addTo(add("outer"), "inner"); }, "inner "},
      {"those around it when it doesn't", [this] { add("outer").add<HostView>().fill().add<HostView>().fill(); },
       "outer "},
      {"also before what lies below", [this] { add("below"), add("above").add<HostView>().fill(); }, "above "},
      {"what lies below a plain view", [this] { add("below"), window.add<HostView>().fill().add<HostView>().fill(); },
       "below "},
      {"nobody below one that swallows", [this] { add("below"), window.add<HostView>().fill().swallow(); }, ""},
      {"but its children do", [this] { addTo(window.add<HostView>().fill().swallow(), "child"); }, "child "},
      {"nobody in or below one that is disabled",
       [this] { add("below"), addTo(add("disabled").enabled(false), "child"); }, ""},
      {"nor what sticks out of it",
       [this] {
         // The disabled view is small and far from the finger, but its child lies under it. The
         // child hears nothing, and still nothing gets through to "below".
         add("below");
         addTo(window.add<HostView>().size(10, 10).enabled(false), "child").placeAt({100, 100, 100, 100});
       },
       ""},
      {"not what is hidden", [this] { add("below"), addTo(add("hidden").hidden(), "child"); }, "below "},
      {"nor gone", [this] { add("below"), addTo(add("gone").gone(), "child"); }, "below "},
      {"nor air", [this] { add("below"), addTo(add("air").touchable(false), "child"); }, "below "},
      {"nor squeezed to nothing", [this] { add("below"), addTo(add("flat").scale(1, 0), "child"); }, "below "},
      {"what lies outside its parent",
       [this] {
         addTo(window.add<HostView>().size(10, 10), "outside").placeAt({100, 100, 100, 100});
       },
       "outside "},
      {"unless the parent cuts it off",
       [this] {
         addTo(window.add<HostView>().size(10, 10).clip(), "outside").placeAt({100, 100, 100, 100});
       },
       ""},
      {"at the place where it is seen",
       [this] {
         // Shifted to 145, it covers 145 to 155 and so the finger at 150. "below" was added later
         // and laid out right there, but its shift has moved it away to 400.
         addTo(window, "moved").size(10, 10).shift({145, 145});
         add("below").shift({0, 300});
       },
       "moved "},
      {"also turned and stretched",
       [this] {
         addTo(window, "turned").placeAt({140, 0, 20, 200}).rotate(90).shift({0, 50});  // now 200 wide and 20 high
         // Shrunk towards its top left corner it covers 100 to 110 and misses the finger. Around
         // its middle it would cover 145 to 155 and take the tap.
         add("above").scale(.1).anchor(0, 0);
       },
       "turned "},
  };
  for (const Case& each : cases) {
    window.removeAll();
    each.build();
    // Puts a second between this tap and the one of the case before, which the host remembers in
    // `lastTap`.
    phone.advance(1);
    phone.tap(Point{150, 150});
    EXPECT_EQ(heard(), each.heard) << each.name;
  }
}

TEST_F(WindowTouchTest, tellsWholeStories) {
  struct Step {
    // The first four are cast to Touch::Phase below and must keep its order; what is no touch has
    // to come after Cancel.
    enum { Down, To, Up, Cancel, Wait, Do } what;
    Point at = {};
    double seconds = 0;
    std::function<void()> act = {};
  };
  using Steps = std::vector<Step>;
  const Point a{150, 150};
  bool keep = false;
  // Set anew for each case. The steps and handlers capture them by reference, so a table written
  // before any view exists still acts on the views of the running case.
  Ref<HostView> button;
  Ref<Scroller> scroller;
  struct Case {
    const char* name;
    Steps steps;
    const char* heard;
    bool keep = false;
  };
  // Counted from where the finger went down, not from the step before.
  const auto moved = [&](double x, double y) { return Step{Step::To, {a.x + x, a.y + y}}; };
  const auto act = [](std::function<void()> what) { return Step{Step::Do, {}, 0, std::move(what)}; };
  // 0.5 is just LongPressTime and 0.49 falls short of it. `up` lifts at the starting point, so a
  // move before it is followed by "e50,50".
  const Step down{Step::Down, a}, up{Step::Up, a}, hold{Step::Wait, {}, 0.5}, almost{Step::Wait, {}, 0.49};
  // The button starts at 100,100, so the finger at 150,150 is 50,50 to it. A move of 7 stays under
  // DragSlop; 9 ends the wait for a long press and asks the scroller, but a sideways 9 may still
  // become a tap; 40 is beyond SwipeSlop and may not. On a takeover the button hears a cancel at
  // the current point, then the scroller a begin at the starting point and the same move: "c50,59
  // drag-b150 drag-m159".
  const Case cases[] = {
      {"a tap", {down, almost, up}, "b50,50 e50,50 tap "},
      {"a tap with an unsteady finger", {down, moved(7, 0), up}, "b50,50 m57,50 e50,50 tap "},
      {"a long press, and no tap", {down, hold, up}, "b50,50 long e50,50 "},
      {"no long press after a move", {down, moved(9, 0), hold, up}, "b50,50 m59,50 e50,50 tap "},
      {"a swipe that nobody takes", {down, moved(40, 0), up}, "b50,50 m90,50 e50,50 "},
      {"no tap outside", {down, moved(60, 0), {Step::Up, {210, 150}}}, "b50,50 m110,50 e110,50 "},
      {"taken away by the system", {down, moved(1, 1), {Step::Cancel}}, "b50,50 m51,51 c51,51 "},
      {"lifted after that", {down, {Step::Cancel}, up}, "b50,50 c50,50 "},
      {"a second finger without an end of the first", {down, down, up}, "b50,50 c50,50 b50,50 e50,50 tap "},
      {"taken over by a scroller",
       {down, moved(0, 7), moved(0, 9), moved(0, 20), up},
       "b50,50 m50,57 c50,59 drag-b150 drag-m159 drag-m170 drag-e150 "},
      {"also when it turns late",
       {down, moved(10, 0), moved(10, 20), up},
       "b50,50 m60,50 c60,70 drag-b150 drag-m170 drag-e150 "},
      {"after a long press too", {down, hold, moved(0, 10), up}, "b50,50 long c50,60 drag-b150 drag-m160 drag-e150 "},
      {"kept by the view", {down, moved(0, 20), up}, "b50,50 m50,70 e50,50 tap ", true},
      {"a moving list stops, and that is all", {act([&] { scroller->stops = true; }), down, hold, up}, ""},
      {"but it can be moved on",
       {act([&] { scroller->stops = true; }), down, moved(0, 20), up},
       "drag-b150 drag-m170 drag-e150 "},
      {"a view that has left", {down, act([&] { button->removeFromParent(); }), moved(1, 0), hold, up}, "b50,50 "},
      {"a view that was silenced", {down, act([&] { silence(*button); }), up}, "b50,50 "},
      {"a view that was disabled", {down, act([&] { button->enabled(false); }), hold, up}, "b50,50 e50,50 "},
  };
  for (const Case& each : cases) {
    window.removeAll();
    keep = each.keep;
    scroller = window.add<Scroller>(log).fill();
    // Inside the scroller, because the search for a view to take over the drag walks up from the
    // button through its parents.
    button = scroller->add<HostView>().placeAt({100, 100, 100, 100});
    button->onTap([&] { log += "tap "; })
        .onLongPress([&] { log += "long "; })
        .onTouch(
            [&](const Touch& touch) {
              log +=
                  "bmec"[touch.phase] + std::to_string(int(touch.at.x)) + ',' + std::to_string(int(touch.at.y)) + ' ';
            },
            keep);
    phone.advance(1);
    for (const Step& step : each.steps) {
      // Waiting and acting send no touch. The turn after each step lets the page work off what the
      // step has caused before the next one.
      if (step.what <= Step::Cancel) window.touch(Touch::Phase(step.what), step.at);
      if (step.what == Step::Wait) phone.advance(step.seconds);
      if (step.act) step.act();
      phone.turn();
    }
    EXPECT_EQ(heard(), each.heard) << each.name;
  }
}

TEST_F(WindowTouchTest, aHandlerMayEndItsViewAndItsPage) {
  {
    const Owned<> button = window.add<HostView>().fill();
    Owned<> other = window.add<HostView>().fill();
    // `word` is kept in the handler itself and read after its view has been given up. That works
    // because WindowTouch calls a copy of the handler.
    other->onTap([&, word = std::string("still here ")] {
      other.reset();
      log += word;
    });
    phone.tap(Point{1, 1});
    EXPECT_EQ(heard(), "still here ");
  }
  // The log ends with "e" and has no "c": the touch is finished before the tap handler runs, so
  // closing the page finds no view that still waits for its end.
  window.add<HostView>().fill().onTouch([&](const Touch& touch) { log += "bmec"[touch.phase]; }).onTap([&] {
    phone.page().close();
  });
  phone.advance(1);
  window.touch(Touch::Begin, {99, 1});
  window.touch(Touch::End, {99, 1});
  phone.turn();
  EXPECT_EQ(heard(), "be");
  EXPECT_TRUE(phone.errors.empty());
}

TEST_F(WindowTouchTest, aHeldButtonHearsThatAnotherPageHasTakenTheFinger) {
  window.add<HostView>().fill().onTouch([this](const Touch& touch) { log += "bmec"[touch.phase]; });
  // Opens the card after 0.1 seconds, in the middle of a press of 0.2, which is too short for a
  // long press. The button must hear a cancel instead of an end.
  phone.page().after(0.1, phone.page().life(), [this] { addTo(phone.openEmpty({375, 400}).window(), "card"); });
  phone.press({100, 100}, 0.2);
  EXPECT_EQ(heard(), "bc");
  phone.advance(1);
  // The same place, now covered by the card, which takes a new touch as usual.
  phone.tap(Point{100, 100});
  EXPECT_EQ(heard(), "card ");
}

TEST_F(WindowTouchTest, wheelsMoveTheInnermostThatCan) {
  struct Wheeled : Chained<Wheeled, HostView> {
    Wheeled(std::string& itsLog, std::string itsName) : log(itsLog), name(std::move(itsName)) {}
    bool catchesTouches() const override { return true; }
    // Logs that it was asked and returns whether it could move, which is so for positive steps
    // only. On false the wheel goes on to the parent.
    bool wheeled(Point delta) override { return log += name, delta.y > 0; }
    std::string& log;
    std::string name;
  };
  // The plain view on top doesn't catch touches, so the wheel starts at "inner".
  window.add<Wheeled>(log, "outer ").fill().add<Wheeled>(log, "inner ").fill().add<HostView>().fill();
  phone.turn();
  window.wheel({1, 1}, {0, 1});
  EXPECT_EQ(heard(), "inner ");
  window.wheel({1, 1}, {0, -1});
  EXPECT_EQ(heard(), "inner outer ");
  // The sheet is a sibling of "outer". The wheel goes from it to its parents and never to what
  // lies behind it.
  window.add<HostView>().fill().swallow();
  phone.turn();
  window.wheel({1, 1}, {0, 1});
  EXPECT_EQ(heard(), "") << "what lies behind a sheet stays where it is";
}

}  // namespace
}  // namespace kx
