/*
 * Runs a page window on a simulated phone and checks what comes out: areas to paint, words in a
 * log, sizes and places. Most tests of the window change something, let the phone take a turn or
 * move its clock on, and then read the result, because layout and posted events are only seen
 * after that. The first tests share a fixture with one 400 by 800 page and a log that handlers
 * write to. The last ones build a phone of their own, since they close pages, open several or
 * change the screen.
 */
#include "platform/views/PageWindow.h"

#include <gtest/gtest.h>

#include <stdexcept>

#include "platform/services/HostEventChannel.h"
#include "platform/simulated/RecordedPainter.h"
#include "platform/simulated/TestHost.h"
#include "platform/views/HostLabel.h"
#include "platform/views/HostLinearLayout.h"
#include "platform/views/HostScrollView.h"
#include "platform/views/HostTableView.h"
#include "platform/views/TextTarget.h"

namespace kx {

// Lets a failed check print a rectangle as "120,120 10x10". It stands in kx and not in the unnamed
// namespace below, because gtest finds it by the namespace of Rect.
void PrintTo(const Rect& r, std::ostream* out) { *out << r.x << ',' << r.y << ' ' << r.width << 'x' << r.height; }

namespace {

// The order of the members counts. `window` is taken from `phone`, which must therefore exist
// first. `life` comes last and so ends first, which drops the handlers it owns before the log they
// write to is gone.
struct PageWindowTest : testing::Test {
  TestHost phone;
  PageWindow& window = phone.openEmpty({400, 800}).window();
  std::string log;
  Lifetime life;

  // The word is copied into the handler, which runs long after this call has returned. The space
  // behind it separates the entries in the log.
  std::function<void()> say(std::string word) {
    return [this, word] { log += word + ' '; };
  }
  // Empties the log as it returns it, so each check sees only what came since the last one. Some
  // tests call it just to throw away the entries of their preparation.
  std::string heard() { return std::exchange(log, ""); }
};

// What must be painted anew is where something was, and where it is now.
TEST_F(PageWindowTest, paintsOnlyWhatChanged) {
  HostView* box = nullptr;
  HostView* dot = nullptr;
  // Each case starts from the same two views. The dot lies at 20,20 in a box at 100,100, and so at
  // 120,120 in the window, which is where the expected areas come from.
  const auto build = [&] {
    window.removeAll();
    box = &window.add<HostView>().placeAt({100, 100, 100, 100});
    dot = &box->add<HostView>().size(10, 10).left(20).top(20).background(black());
  };
  struct Case {
    const char* name;
    std::function<void()> change;
    Rect damage;
  };
  const Case cases[] = {
      {"nothing", [] {}, {}},
      {"a colour", [&] { dot->background(white()); }, {120, 120, 10, 10}},
      {"a place", [&] { dot->left(40); }, {120, 120, 30, 10}},
      {"a place and back", [&] { dot->left(40).left(20); }, {}},
      {"two places in one frame",
       [&] {
         // The dot is laid out at 190 in between, but no damage is taken there, so that place
         // doesn't count. The area runs from the last taken place, 120, to the right edge of the
         // new one, 150.
         dot->left(90);
         phone.turn();
         dot->left(40);
       },
       {120, 120, 30, 10}},
      {"a shift",
       [&] {
         // Up by 120 the dot lies at y 0. The area covers both places, from 0 down to the old
         // lower edge at 130.
         dot->shift({0, -120});
       },
       {120, 0, 10, 130}},
      {"a turn", [&] { dot->scale(3, 1); }, {110, 120, 30, 10}},
      {"smaller", [&] { dot->size(4, 4); }, {120, 120, 10, 10}},
      {"smaller and elsewhere",
       [&] {
         dot->placeAt({24, 20, 4, 4});
       },
       {120, 120, 10, 10}},
      {"hidden", [&] { dot->hidden(); }, {120, 120, 10, 10}},
      {"gone", [&] { dot->gone(); }, {120, 120, 10, 10}},
      {"removed", [&] { dot->removeFromParent(); }, {120, 120, 10, 10}},
      {"moved to another parent", [&] { window.insert(Ref<HostView>(*dot)); }, {20, 20, 110, 110}},
      {"the box with all that sticks out",
       [&] {
         // The dot now reaches from 195 to 205, past the box's right edge at 200. Hiding the box
         // must also clear those 5 points, hence a width of 105.
         dot->left(95);
         phone.turn();
         window.takeDamage();
         box->hidden();
       },
       {100, 100, 105, 100}},
      {"the box that cuts it off",
       [&] {
         dot->left(95);
         // With the clip only 195 to 200 of the dot can be seen, so a new colour damages 5 points
         // and not 10. The call to takeDamage below makes this the state to compare with, though
         // nothing is painted in between.
         box->clip();
         phone.turn();
         window.takeDamage();
         dot->background(white());
       },
       {195, 120, 5, 10}},
      {"something in a hidden box",
       [&] {
         box->hidden();
         phone.turn();
         window.takeDamage();
         dot->left(40);
       },
       {}},
      {"which is shown again",
       [&] {
         box->hidden();
         phone.turn();
         window.takeDamage();
         // The move happens while the box is still hidden and the area is measured once it shows
         // again, so it must reach to the dot's new right edge at 205.
         dot->left(95);
         box->hidden(false);
       },
       {100, 100, 105, 100}},
      {"a shadow",
       [&] {
         // The shadow is the dot moved down by 5 and grown by 4 on each side: x 116 to 134, y 121
         // to 139. Together with the dot, which starts at y 120, that makes 18 by 19.
         dot->shadow({black(), {0, 5}, 4});
       },
       {116, 120, 18, 19}},
      {"what is outside the window",
       [&] {
         // The dot lies at 1100 and then at 1120, both beyond the window's width of 400, so its
         // move leaves nothing to paint.
         dot->left(1000);
         phone.turn();
         window.takeDamage();
         dot->left(1020);
       },
       {}},
  };
  const auto painted = [this](const Rect& part) {
    RecordedPainter painter;
    window.paint(painter, part);
    return painter.lines();
  };
  const Rect all{0, 0, window.size().width, window.size().height};
  for (const Case& each : cases) {
    build();
    phone.turn();
    window.takeDamage();
    painted(all);
    each.change();
    phone.turn();
    EXPECT_EQ(window.takeDamage(), each.damage) << each.name;
    // Taking the damage also clears it: a second call without a change in between is empty.
    EXPECT_EQ(window.takeDamage(), Rect()) << each.name;
    if (each.damage.empty()) continue;
    // Painting just the damaged area must record the same lines as painting the whole window. An
    // area that is too small would leave out something that is drawn. Cases without damage are
    // skipped above, as they have no area to paint.
    EXPECT_EQ(painted(each.damage), painted(all)) << each.name;
  }
  // A new size damages the whole window, whatever its views do.
  window.resize({300, 300});
  EXPECT_EQ(window.takeDamage(), (Rect{0, 0, 300, 300}));
}

TEST_F(PageWindowTest, keepsSomeViewsAboveAllOthers) {
  // The toast layer is asked for before the dialog layer and before the page has views of its own,
  // so the order checked below can't come from the order of creation.
  window.above(PageWindow::Above::Toast).add<HostLabel>().text("toast");
  HostView& dialogs = window.above(PageWindow::Above::Dialog);
  dialogs.add<HostLabel>().text("dialog");
  HostView& first = window.add<HostView>();
  first.add<HostLabel>().text("first");
  window.add<HostLabel>().text("second");
  first.bringToFront();
  const auto order = [&] {
    std::string names;
    for (const Ref<HostView>& child : window.children()) {
      // The two layers and `first` wrap their label, while "second" is itself a child of the
      // window.
      const HostView& label = child->children().empty() ? *child : *child->children()[0];
      names += static_cast<const HostLabel&>(label).shownText() + ' ';
    }
    return names;
  };
  EXPECT_EQ(order(), "second first dialog toast ");
  window.removeAll();
  EXPECT_EQ(order(), "dialog toast ") << "they are not the page's to remove";
  EXPECT_EQ(&window.above(PageWindow::Above::Dialog), &dialogs);
  phone.turn();
  EXPECT_EQ(dialogs.size(), (Size{400, 800}));
}

// A text field without any editing. It logs "a+ " when it gets the focus and "a- " when it loses
// it. A test sets `words` to make it count as written in, which decides whether the back key or a
// tap beside it ends the writing first.
struct Field : Chained<Field, HostView>, TextTarget {
  Field(std::string& itsLog, std::string itsName) : log(itsLog), name(std::move(itsName)) {}
  TextTarget* textTarget() override { return this; }
  void focusChanged(bool focused) override { log += name + (focused ? "+ " : "- "); }
  void type(std::string_view) override {}
  void compose(std::string_view, int) override {}
  void press(EditKey, bool) override {}
  std::string selection() const override { return {}; }
  bool isEmpty() const override { return words.empty(); }
  Rect caretInWindow() const override { return {}; }
  bool isNumeric() const override { return false; }
  std::string& log;
  std::string name, words;
};

TEST_F(PageWindowTest, oneFieldHasTheFocus) {
  Field& a = window.add<Field>(log, "a");
  Field& b = window.add<HostView>().add<Field>(log, "b");
  window.onTyping = [&](TextTarget* now) { log += now == &a ? "->a " : now == &b ? "->b " : "->none "; };
  window.focus(a);
  window.focus(a);
  // The window is no text field, so this changes nothing, just as focusing the same field twice
  // does. The log shows a single "a+ ->a ".
  window.focus(window);
  EXPECT_EQ(heard(), "a+ ->a ");
  window.focus(b);
  EXPECT_EQ(heard(), "a- b+ ->b ");
  EXPECT_EQ(window.typing(), &b);
  // The field leaves together with its parent, not by itself. Its own handler hears of it first,
  // and then `onTyping` is told that there is no field.
  b.parent()->removeFromParent();
  EXPECT_EQ(heard(), "b- ->none ") << "a field that leaves can't keep it";
  window.dropFocus();
  EXPECT_EQ(heard(), "");
}

TEST_F(PageWindowTest, tellsItsListenersWhileTheyLive) {
  auto closing = std::make_unique<Lifetime>();
  window.onAppear(life, say("appear"));
  window.onAppear(*closing, [&] {
    log += "and close ";
    // Ends the owner of the handler that is running. The handler after it must still be called,
    // and at the next `appear` this one must be missing.
    closing.reset();
  });
  window.onAppear(life, say("again"));
  window.onDisappear(life, say("disappear"));
  window.onSizeChanged(life, [&](Size size) { log += std::to_string(int(size.width)) + ' '; });
  window.appear();
  EXPECT_EQ(heard(), "appear and close again ");
  window.appear();
  window.disappear();
  window.resize({500, 800});
  // The same size again is no change, so the log holds "500 " once.
  window.resize({500, 800});
  EXPECT_EQ(heard(), "appear again disappear 500 ");

  closing = std::make_unique<Lifetime>();
  window.onBackKey(life, say("page"));
  window.onBackKey(*closing, say("dialog"));
  window.backKey();
  closing.reset();
  window.backKey();
  EXPECT_EQ(heard(), "dialog page ");
}

// The back key ends the writing first, and then reaches what lies on top.
TEST_F(PageWindowTest, keysReachWhatLiesOnTop) {
  window.onBackKey(life, say("page"));
  HostView& sheet = window.above(PageWindow::Above::Dialog).add<HostView>().fill();
  Field& inSheet = sheet.add<Field>(log, "f");
  HostView& late = window.add<HostView>().fill().onBack(say("late"));  // opened later, but below
  const auto back = [&] {
    window.backKey();
    return heard();
  };
  // The sheet lies on top but has no handler yet, so the key goes on to `late`, and not straight
  // to the page's own handler.
  EXPECT_EQ(back(), "late ") << "a sheet without a use for the key passes it on";
  sheet.onLeave(say("sheet"));
  EXPECT_EQ(back(), "sheet ");
  HostView& card = window.above(PageWindow::Above::Dialog).add<HostView>().fill().onBack(say("card"));
  window.focus(inSheet);
  phone.turn();
  heard();
  EXPECT_EQ(back(), "f- ") << "the keyboard may cover what the card asks";
  EXPECT_EQ(back(), "card ");
  card.touchable(false);  // it fades away
  EXPECT_EQ(back(), "sheet ");
  window.focus(inSheet);
  // A keyboard that is up with height 0 is a real one. While the field is empty the key goes to
  // the sheet; with words in it, the key ends the writing first.
  window.keyboard({true, 0});
  heard();
  EXPECT_EQ(back(), "sheet ") << "nobody sees the keyboard of a computer";
  inSheet.words = "half a sen";
  EXPECT_EQ(back(), "f- ") << "one key costs nobody his words";
  EXPECT_EQ(back(), "sheet ");
  EXPECT_TRUE(window.isCovered());
  // A disabled sheet still takes the key but does nothing with it, so `late` below isn't called.
  // Once the sheet is hidden, the key does reach `late`.
  sheet.enabled(false);
  EXPECT_EQ(back(), "") << "one that slides away has had its key";
  EXPECT_FALSE(window.isCovered());
  sheet.hidden();
  EXPECT_EQ(back(), "late ");
  silence(late);
  EXPECT_EQ(back(), "page ");
}

// Not every phone has a back key.
TEST_F(PageWindowTest, aTapThatNothingHearsUncoversACard) {
  Field& field = window.add<Field>(log, "f");
  field.size(400, 50).onTap([] {});
  const auto tapAfterwards = [&](Point at) {
    window.focus(field);
    heard();
    phone.tap(at);
    return heard();
  };
  EXPECT_EQ(tapAfterwards({200, 500}), "") << "a page that nothing covers";
  // This ground covers the field and swallows taps. A tap on its button, from y 300 to 400, is
  // heard and leaves the focus alone; one at y 500 meets nothing that hears it, and the field
  // loses the focus.
  HostView& ground = window.above(PageWindow::Above::Dialog).add<HostView>().fill().swallow();
  ground.add<HostView>().size(100, 100).top(300).onTap(say("accepts"));
  EXPECT_EQ(tapAfterwards({50, 350}), "accepts ");
  EXPECT_EQ(tapAfterwards({200, 500}), "f- ");
  ground.add<HostScrollView>().size(300, 100).top(600);
  EXPECT_EQ(tapAfterwards({200, 650}), "f- ") << "what only scrolls hears no tap";
}

TEST_F(PageWindowTest, aTapBesideACardCostsNobodyHisWords) {
  HostView& ground = window.add<HostView>().fill().onLeave(say("leaves"));
  Field& field = ground.add<Field>(log, "f");
  field.size(400, 50);
  const auto tapBeside = [&] {
    phone.tap(Point{200, 500});
    phone.advance(1);
    return heard();
  };
  window.focus(field);
  heard();
  EXPECT_EQ(tapBeside(), "leaves ") << "nothing is written yet";
  field.words = "half a sen";
  phone.tap(Point{200, 500});
  // The two taps are 0.3 seconds apart. The first ends the writing, and the second must not count
  // as leaving, so both together log just "f- ". A tap one second later does leave.
  phone.advance(0.3);
  EXPECT_EQ(tapBeside(), "f- ") << "also if it was a double click";
  EXPECT_EQ(tapBeside(), "leaves ");

  phone.host.system.screen = {400, 800};
  PageWindow& lower = phone.openEmpty({400, 400}).window();
  lower.onBackKey(life, say("closes"));
  Field& below = lower.add<Field>(log, "g");
  below.words = "half a sen";
  lower.focus(below);
  heard();
  // The taps come at 0, 0.5 and 1 second. The first ends the writing, the second is ignored, and
  // the third closes the page. The point at y -100 lies above the page, which is only half as high
  // as the screen.
  for (const char* expected : {"g- ", "", "closes "}) {
    lower.tappedBeside({200, -100});
    phone.advance(0.5);
    EXPECT_EQ(heard(), expected) << "a page that is lower than the screen";
  }
}

TEST_F(PageWindowTest, theKeyboardBelongsToTheFieldThatWrites) {
  HostView &bar = window.add<HostView>(), &sheet = window.add<HostView>();
  Field &a = bar.add<Field>(log, "a"), &b = sheet.add<Field>(log, "b"), &c = window.add<Field>(log, "c");
  const auto listen = [&](HostView& around, std::string name) {
    window.onKeyboard(life, around,
                      [&, name](PageWindow::Keyboard now) { log += name + std::to_string(int(now.height)) + ' '; });
  };
  listen(window, "page");
  listen(bar, "bar");
  listen(sheet, "sheet");
  const auto write = [&](Field* field, double height = 300) {
    if (field) {
      window.focus(*field);
    } else {
      window.dropFocus();
    }
    // Drops what the change of focus has logged. What is returned comes from the call to
    // `keyboard` alone, which is also when the former listener hears its 0.
    heard();
    window.keyboard({field != nullptr, field ? height : 0});
    return heard();
  };
  EXPECT_EQ(write(&a), "bar300 ");
  EXPECT_EQ(write(&a), "");
  EXPECT_EQ(write(&a, 320), "bar320 ");
  EXPECT_EQ(write(&b, 320), "bar0 sheet320 ") << "who has lost it is told";
  // This field lies in neither `bar` nor `sheet`, so the innermost listener around it is the one
  // for the whole window.
  EXPECT_EQ(write(&c), "sheet0 page300 ");
  EXPECT_EQ(write(nullptr), "page0 ");
  EXPECT_EQ(write(nullptr), "");
}

// Makes its children by its own size, as lists do.
struct Filler : Chained<Filler, HostView> {
  std::function<void(Filler&)> make;
  void placeChildren(Rect box) override {
    // Asks for children only while there are none. Otherwise a later layout would call `make`
    // again and add the same children twice.
    if (children().empty()) arrangeSoon();
    HostView::placeChildren(box);
  }
  void arrange() override { make(*this); }
};

TEST_F(PageWindowTest, laysOutWhatIsMadeDuringTheLayout) {
  Size seen, inner;
  window.add<Filler>().fill().margin(Insets::all(100)).make = [&](Filler& filler) {
    seen = filler.size();
    HostLabel& label = filler.add<HostLabel>().text("abcd").font(10);
    // Lays out the new label at once, so its size can be read inside `make`. Without this call the
    // size would only be there after a later pass.
    filler.layoutNow();
    inner = label.size();
  };
  window.add<Filler>().fill().make = [](Filler&) { throw std::runtime_error("a row without data"); };
  window.add<Filler>().fill().make = [&](Filler& filler) { filler.add<HostView>().size(5, 5); };
  phone.turn();
  EXPECT_EQ(seen, (Size{200, 600}));
  EXPECT_EQ(inner, (Size{20, 12})) << "it can be measured at once";
  EXPECT_EQ(phone.errors, std::vector<std::string>{"a row without data"});
  phone.errors.clear();
  phone.turn();
  EXPECT_EQ(window.children()[2]->children()[0]->size(), (Size{5, 5})) << "one that fails does not stop the others";
  // The filler that threw still has no children, but it doesn't keep asking for another layout.
  EXPECT_FALSE(window.needsLayout());
}

TEST_F(PageWindowTest, knowsWhereThingsAreInTheWindow) {
  // Scaled about its centre at 150,150, the box covers 50 to 250. The inner view's corner at 10,10
  // thus lands at 70,70. Turned by 90 degrees about that corner, its 20 points of width run down
  // to y 110 and its 10 points of height run left to x 50.
  HostView& outer = window.add<HostView>().placeAt({100, 100, 100, 100}).scale(2);  // 50,50 200x200
  HostView& inner = outer.add<HostView>().placeAt({10, 10, 20, 10}).rotate(90).anchor(0, 0);
  phone.turn();
  EXPECT_EQ(inner.frameInWindow(), (Rect{50, 70, 20, 40}));
  EXPECT_EQ(inner.toWindow({20, 0}), (Point{70, 110}));
  EXPECT_EQ(inner.fromWindow({70, 110}), (Point{20, 0}));
}

// Whoever keeps a view beyond its page must not keep what lived in it.
TEST(PageEnd, endsRowsOfAListThatSomebodyKeeps) {
  struct Row {
    Row(HostView&, Host* host, int* heard) {
      host->events.on("news", life, [heard](const Value&) { ++*heard; });
    }
    // Ends the row's listener when the row is destroyed. The count can therefore only stay at 3 if
    // closing the page destroys the rows, although `kept` still holds the list.
    Lifetime life;
  };
  TestHost phone;
  int heard = 0;
  PageHost& page = phone.openEmpty();
  const Ref<HostTableView> kept(page.window().add<HostTableView>().fill());
  kept->rows<Row>([] { return 3; }, [](Row&, int) {}, &phone.host, &heard);
  // The rows are made during this turn; news posted before it would find no listeners.
  phone.turn();
  phone.host.events.post("news");
  phone.turn();
  EXPECT_EQ(heard, 3);
  page.close();
  phone.turn();
  phone.host.events.post("news");
  phone.turn();
  EXPECT_EQ(heard, 3);
}

TEST(ViewLife, endsWhatWaitsForASilencedView) {
  TestHost phone;
  PageHost& page = phone.openEmpty();
  std::string done;
  HostView &stays = page.window().add<HostView>(), &goes = page.window().add<HostView>(),
           &silenced = page.window().add<HostView>();
  const Ref<HostView> kept(silenced);
  page.after(1, stays, [&] { done += "stays "; });
  page.after(1, goes, [&] { done += "goes "; });
  page.after(1, silenced, [&] { done += "silenced "; });
  goes.removeFromParent();
  // This view stays in the page and is also held by `kept`, so it is silencing alone that ends its
  // timer.
  silence(silenced);
  phone.advance(2);
  EXPECT_EQ(done, "stays ");
}

// One that places its views once is shown larger or smaller, and fingers hit what they see.
TEST(PageWindow, aPageMayKeepItsLayoutWhenThePhoneIsUnfolded) {
  TestHost phone;
  phone.unfold({400, 800});
  PageWindow& window = phone.openEmpty({400, 800}).window();
  // At a width of 800 the factor is 2. The page then has 400 by 500 points of its own, and the
  // button at 100,200 appears at 200,400. The taps at x 198 and 202 fall just outside and just
  // inside its left edge.
  window.keepsLayout([](Size screen) { return screen.width / 400; });
  int taps = 0;
  HostView& button = window.add<HostView>().placeAt({100, 200, 50, 40}).onTap([&] { ++taps; });
  button.add<HostLabel>().text("here");
  std::string log;
  double keyboard = 0;
  window.focus(window.add<Field>(log, "a"));
  window.onKeyboard(window, window, [&keyboard](PageWindow::Keyboard now) { keyboard = now.height; });
  phone.turn();
  const struct {
    Size screen, page;
    Point beside, on;
  } cases[] = {
      {{800, 1000}, {400, 500}, {198, 410}, {202, 410}},
      {{200, 500}, {400, 1000}, {49, 102}, {51, 102}},
      {{400, 800}, {400, 800}, {99, 205}, {101, 205}},
  };
  for (const auto& [screen, page, beside, on] : cases) {
    phone.unfold(screen);
    EXPECT_EQ(window.size(), page);
    // The height is given in the page's own points: at a factor of 2 the listener hears half of
    // what the keyboard takes up on the screen. The damage below is in points of the screen
    // instead.
    EXPECT_EQ(keyboard, phone.host.system.keyboardHeight * page.width / screen.width)
        << "it stays as high as it is on the screen";
    EXPECT_EQ(window.takeDamage(), (Rect{0, 0, screen.width, screen.height}));
    taps = 0;
    phone.tap(beside);
    phone.advance(1);
    EXPECT_EQ(taps, 0) << screen.width;
    phone.tap(on);
    phone.advance(1);
    phone.tap("here");
    phone.advance(1);
    phone.tap(button);
    phone.advance(1);
    // One tap each by point, by text and by view. All three must hit the button at every factor.
    EXPECT_EQ(taps, 3) << screen.width;
  }
}

TEST(PageWindow, eachPageKeepsItsOwnClock) {
  TestHost phone;
  // The turn comes first, because the value is read from the phone and not from the page.
  const auto isLight = [&phone] {
    phone.turn();
    return phone.host.system.lightStatusBar;
  };
  phone.openEmpty().window().statusBarLight(false);
  EXPECT_FALSE(isLight());
  phone.openEmpty();
  EXPECT_TRUE(isLight()) << "white unless a page says otherwise";
  phone.back();
  EXPECT_FALSE(isLight());
  phone.openEmpty().window().leavesOthersInSight();
  EXPECT_FALSE(isLight()) << "a card leaves it to the page below";

  PageWindow& follows = phone.openEmpty().window();
  follows.statusBarByLook();
  for (const bool dark : {true, false}) {
    phone.host.system.dark = dark;
    // Setting `dark` alone doesn't tell the page; this call does, and the status bar is read after
    // it.
    follows.changeAppearance();
    EXPECT_EQ(isLight(), dark) << "as the phone looks";
  }
}

}  // namespace
}  // namespace kx
