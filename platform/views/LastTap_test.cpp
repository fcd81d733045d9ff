/*
 * Checks LastTap from outside, through a simulated phone. A test builds views whose handlers write
 * to `log`, lets something come, go or move, shifts the phone's clock, taps, and compares what
 * heard() returns. The cases of a table share one phone, so its loop clears up and waits until the
 * times of the case before have run out. The delays are chosen around ReadingTime (0.8) and
 * OnItsWay (0.4), so a change to either constant can upset the expected texts.
 */
#include "platform/views/LastTap.h"

#include <gmock/gmock.h>

#include "platform/services/HostNavigator.h"
#include "platform/simulated/TestHost.h"
#include "platform/views/HostTableView.h"

namespace kx {
namespace {

// Members are initialised in the order in which they stand, so `phone` must come before `window`,
// which is taken from it.
struct LastTapTest : testing::Test {
  TestHost phone;
  PageWindow& window = phone.openEmpty().window();
  std::string log;

  // Writes the name and a space, so a name that ends in a space itself shows up with two: "list "
  // is heard as "list  ". A later onTap() on the returned view replaces this handler, and then
  // nothing is logged.
  HostView& addTo(HostView& parent, std::string name) {
    return parent.add<HostView>().fill().onTap([this, name] { log += name + ' '; });
  }
  // Empties the log as it reads it, so an expectation covers only the taps since the one before.
  std::string heard() { return std::exchange(log, ""); }
};

// ---- Where he has just tapped

// Who taps twice, as nothing seems to happen, must not answer what he hasn't read.
TEST_F(LastTapTest, aHastySecondTapIsForTheFirstViewOnly) {
  // The cases capture these two by reference, as the views are made anew for each round and don't
  // exist yet when the table is built.
  HostView* seat = nullptr;
  HostView* button = nullptr;
  const struct {
    const char* name;
    std::function<void()> tapped;
    const char* heard;
  } cases[] = {
      {"the same view", [] {}, "button button button button "},
      {"a card above it", [&] { addTo(phone.window(), "card"); }, "button card "},
      {"what lay below a choice", [&] { button->hidden(); }, "button seat "},
      {"what has taken the place of a button", [&] { button->hidden(), addTo(*seat, "next"); }, "button next "},
      {"also when it has left for good", [&] { seat->removeAll(), addTo(*seat, "next"); }, "button next "},
      {"a card that comes late",
       [&] { phone.page().after(0.6, phone.page().life(), [&] { addTo(phone.window(), "late"); }); },
       "button button late "},
      {"another page", [&] { addTo(phone.openEmpty().window(), "page"); }, "button page "},
      {"the page below, which he has seen before", [&] { phone.page().close(); }, "button below below below "},
      {"and when that offers something else by now",
       [&] {
         phone.page().close();
         // The new content starts a wait of 0.8 at 0.3. The taps at 0.5 and 1.0 come too early,
         // and each begins the wait again, so it ends at 1.8 and only the tap at 1.9 is heard.
         phone.host.loop.after(0.3, window, [&] { phone.host.lastTap.renewed(window); });
       },
       "button below "},
  };
  for (const auto& [name, tapped, expected] : cases) {
    SCOPED_TRACE(name);
    // Longer than LastTap's Patience of 3, so the last tap of the case before has no say any more.
    phone.advance(10);
    while (phone.host.navigator.pages().size() > 1) phone.back();
    window.removeAll();
    addTo(window, "below");
    PageHost& page = phone.openEmpty();
    seat = &addTo(page.window(), "seat");
    button = &seat->add<HostView>().fill().onTap([&, act = tapped] {
      log += "button ";
      // Only the first tap acts. Later ones find more than one "button " in the log and just add
      // to it.
      if (log == "button ") act();
    });
    // The page has come without a tap, so it needs to stand longer than OnItsWay before it takes
    // the first one.
    phone.advance(1);
    // The taps fall at 0, 0.5, 1.0 and 1.9. A card opened at 0 refuses the two in the middle,
    // which renew the wait, and takes the last, 0.9 after the one before. The page below needs
    // only OnItsWay, so it takes the tap at 0.5 already.
    for (const double after : {0., 0.5, 0.5, 0.9}) {  // he reads only when he pauses
      phone.advance(after);
      phone.tap(Point{150 + 10 * after, 149});
    }
    EXPECT_EQ(heard(), expected);
  }
}

TEST_F(LastTapTest, aQuickFingerIsNotSlowed) {
  for (int digit = 0; digit < 2; ++digit)
    addTo(window, std::to_string(digit)).placeAt({100. + 60 * digit, 100, 60, 60});
  phone.advance(1);
  // Digit 0 spans 100 to 160 and digit 1 spans 160 to 220. Both stood there before the first tap,
  // so 165 is taken at once although it is only 15 points away.
  for (const double x : {150., 150., 165., 150.}) phone.tap(Point{x, 130});
  EXPECT_EQ(heard(), "0 0 1 0 ") << "what has stood beside it";

  HostView& card = window.add<HostView>().fill().swallow();
  addTo(card, "cross ").size(40, 40).left(190).top(110);
  phone.tap(Point{150, 130});
  // The last hit was at 150, on digit 0, whose area ends at 160. This tap lies outside that area
  // and 50 points away, so the wait there doesn't concern it.
  phone.tap(Point{200, 130});
  EXPECT_EQ(heard(), "cross  ") << "nobody taps twice so far apart";
  phone.tap(Point{150, 130});
  // One point left of the cross, which begins at 190. A miss is no hit, so the view that comes
  // here next may take the tap at 185 at once.
  phone.tap(Point{189, 130});
  addTo(window, "late").placeAt({100, 100, 89, 60});
  phone.tap(Point{185, 130});
  EXPECT_EQ(heard(), "late ") << "who has hit nothing tries again";
}

// A mouse rests where it has clicked while its wheel brings the next row.
TEST_F(LastTapTest, whatOneHasScrolledThereIsMeant) {
  HostScrollView& list = window.add<HostScrollView>().fill();
  for (int row = 0; row < 20; ++row) addTo(list, std::to_string(row)).placeAt({0, 100. * row, 300, 100});
  phone.advance(1);
  for (int row = 0; row < 3; ++row) {
    phone.tap(Point{50, 50});
    // Moves the list by one row of 100 points, so the next tap finds another row under the same
    // point. It comes after only 0.3 and is heard because the wheel has brought the row.
    window.wheel({50, 50}, {0, 100});
    phone.advance(0.3);
  }
  EXPECT_EQ(heard(), "0 1 2 ");
}

// Nor does he mean what comes by itself while a list still glides.
TEST_F(LastTapTest, whatComesBesideAGlidingListIsNotScrolledThere) {
  HostScrollView& list = window.add<HostScrollView>().width(Dim::match()).height(300);
  list.add<HostView>().size(300, 20'000);
  // The pause lets earlier waits end. The drag covers 200 points in 0.1 seconds, so the list
  // glides on during the taps that follow.
  const auto glide = [&] {
    phone.advance(5);
    phone.drag({200, 250}, {200, 50}, 0.1);
  };
  addTo(window, "").placeAt({0, 500, 300, 50}).onTap([&] {
    HostView& panel = addTo(window, "pays");
    phone.page().animate(panel).y(800, 0).seconds(0.2).start();
  });
  glide();
  // The first tap opens the panel, which has arrived after 0.2 seconds, and the second meets it at
  // 0.3. The panel isn't inside the list, so the gliding doesn't excuse it.
  for (const double after : {0.3, 0.}) phone.tap(Point{50, 520}), phone.advance(after);
  EXPECT_EQ(heard(), "") << "it came by his first tap";

  window.children().back()->removeFromParent();
  glide();
  HostView& bar = addTo(window, "joins").size(300, 50);
  // The bar lies over the list but isn't its child. Its wish is new, and 0.3 is less than
  // OnItsWay.
  phone.host.lastTap.guard(bar, "join");
  phone.page().animate(bar).scaleY(0, 1).seconds(0.2).start();
  phone.advance(0.3);
  phone.tap(Point{50, 20});
  EXPECT_EQ(heard(), "") << "it came above the list that he was about to stop";
}

// What one sees takes each tap.
TEST_F(LastTapTest, aMissOrALongRunMakesNoButtonDeaf) {
  HostView& list = addTo(window, "list ").fill();
  HostView& tab = addTo(list, "tab ").placeAt({100, 100, 60, 40});
  phone.advance(1);
  for (int time = 0; time < 3; ++time) {
    // 95 is on the list, 5 points beside the tab, and 104 is on the tab. Both were there before
    // the first tap, so neither waits for the other.
    phone.tap(Point{95, 120});
    phone.advance(0.25);
    phone.tap(Point{104, 120});
    phone.advance(0.25);
  }
  EXPECT_EQ(heard(), "list  tab  list  tab  list  tab  ");

  tab.onTap([&] {
    log += "opens ";
    addTo(window, "next ").placeAt({90, 90, 80, 60});
  });
  phone.advance(3);
  // The taps come every 0.35 seconds. Those before 2 seconds renew the wait, the last of them at
  // 1.75, so it ends at 2.55. The ninth and tenth, at 2.8 and 3.15, reach "next ".
  for (int time = 0; time < 10; ++time) {
    phone.tap(Point{104, 120});
    phone.advance(0.35);
  }
  EXPECT_THAT(heard(), testing::StartsWith("opens next  next ")) << "who taps on for two seconds means it";
}

// ---- Cards, sheets and pages

// Cards, sheets and pages need no guard: they say by their size and their ground what they are.
TEST_F(LastTapTest, whatComesByItselfTakesNoTapBeforeItCouldBeSeen) {
  // The ground around it swallows touches and the child takes the tap. With a height of 100 it is
  // too low to count as a card.
  const auto card = [&](Dim height) {
    HostView& ground = phone.window().add<HostView>().width(Dim::match()).height(height).swallow();
    addTo(ground, "card");
  };
  const auto sheet = [&] {
    HostView& panel = phone.window().add<HostView>().fill().onBack([] {}).add<HostView>().fill();
    addTo(panel, "sheet");
    // While the panel moves, LastTap keeps putting off the moment from which it counts as seen. It
    // rests at 0.25, so it takes taps from about 0.65: 0.5 is too early, 0.7 is not.
    phone.page().animate(panel).y(800, 0).seconds(0.25).start();
  };
  // A local struct has no access to the fixture's `log`, so rows() is given its address.
  struct Post {
    Post(HostView& cell, std::string* log) {
      cell.add<HostView>().width(Dim::match()).height(500).onTap([log] { *log += "post "; });
    }
  };
  const auto refill = [&] {
    HostTableView& list = phone.window().add<HostTableView>().fill();
    list.rows<Post>([] { return 1; }, [](Post&, int) {}, &log);
    phone.advance(5);
    list.reload();
  };
  const struct {
    const char* name;
    std::function<void()> happens;
    double later;
    const char* heard;
  } cases[] = {
      {"a card", [&] { card(Dim::match()); }, 0.3, ""},
      {"and when he has seen it", [&] { card(Dim::match()); }, 0.45, "card "},
      {"a sheet that still slides in", sheet, 0.5, ""},
      {"and when it has stood", sheet, 0.7, "sheet "},
      {"a page", [&] { phone.host.navigator.close(); }, 0.3, ""},
      {"what he has tapped for",
       [&] {
         // Lies away from (50, 50), where the test taps later, so that the wait around a tapped
         // place plays no part.
         phone.window().add<HostView>().placeAt({280, 280, 50, 50}).onTap([&] { card(Dim::match()); });
         phone.tap(Point{300, 300});
       },
       0.1, "card "},
      {"and when its content takes taps only since it has come to rest",
       [&] {
         phone.window().add<HostView>().placeAt({280, 280, 50, 50}).onTap([&] {
           HostView& body = phone.window().add<HostView>().fill().swallow().add<HostView>().fill().touchable(false);
           addTo(body, "card").size(100, 100);
           // The ground has been known since the tap that opened it. That its content hears taps
           // only from 0.25 on doesn't start a new wait.
           phone.page().after(0.25, body, [&body] { body.touchable(true); });
         });
         phone.tap(Point{300, 300});
       },
       0.3, "card "},
      {"what the back key has brought", [&] { phone.back(); }, 0.1, "below "},
      {"a card that he has read before he went on",
       [&] {
         card(Dim::match());
         // Longer than OnItsWay, so the card counts as read and LastTap remembers it while another
         // page lies above.
         phone.advance(1);
         phone.openEmpty();
         phone.advance(1);
         phone.back();
       },
       0.1, "card "},
      {"a banner is no card", [&] { card(100); }, 0.1, "card "},
      {"nor is a high post that its list fills anew", refill, 0.1, "post "},
  };
  // Comes into sight only when the page opened for a case closes. After navigator.close() it has
  // come by itself and 0.3 is too early; after phone.back() the user has asked for it and 0.1 will
  // do.
  addTo(window, "below").size(100, 100);
  for (const auto& [name, happens, later, expected] : cases) {
    SCOPED_TRACE(name);
    while (phone.host.navigator.pages().size() > 1) phone.host.navigator.close(), phone.turn();
    phone.openEmpty();
    phone.advance(5);
    happens();
    // LastTap looks at the end of a turn, so the new view is noticed here and its time starts
    // before `later` runs.
    phone.turn();
    phone.advance(later);
    phone.tap(Point{50, 50});
    EXPECT_EQ(heard(), expected);
  }
}

// Its user reached for the card, to close it or to answer.
TEST_F(LastTapTest, whatLiesBelowACardThatGoesByItselfTakesNoTapThatWasOnItsWay) {
  Ref<HostView> card, sheet;
  const auto cover = [&](std::string name) { return Ref<HostView>(addTo(window, name).swallow()); };
  const struct {
    const char* name;
    // `stands` sets the scene, and five seconds later `goes` takes the card away.
    std::function<void()> stands, goes;
    double later;
    const char* heard;
  } cases[] = {
      {"its time is over", [] {}, [&] { card->removeFromParent(); }, 0.3, ""},
      {"and when he has seen it", [] {}, [&] { card->removeFromParent(); }, 0.45, "below "},
      {"he has closed it", [&] { card->onBack([&] { card->removeFromParent(); }); }, [&] { phone.back(); }, 0.1,
       "below "},
      {"it slides out after his tap",
       [&] { card->onTap([&] { phone.page().after(0.3, *card, [&] { card->removeFromParent(); }); }); },
       [&] {
         // The card goes 0.3 after the tap, within the 0.6 in which LastTap still takes its going
         // for an effect of that tap.
         phone.tap(Point{300, 300}), phone.advance(0.35);
       },
       0.1, "below "},
      {"it lay below his own sheet", [&] { sheet = cover("sheet"); }, [&] { card->removeFromParent(); }, 0.1, "sheet "},
      {"a film has played, and kept the back key off, too",
       [&] { card->onTap({}).onBack([] {}).add<HostView>().fill().swallow(); }, [&] { card->removeFromParent(); }, 0.1,
       "below "},
      {"a spinner has turned", [&] { card->removeFromParent(), phone.page().showLoading(); },
       [&] { phone.page().hideLoading(); }, 0.1, "below "},
  };
  addTo(window, "below");
  for (const auto& [name, stands, goes, later, expected] : cases) {
    SCOPED_TRACE(name);
    card = cover("card");
    stands();
    phone.advance(5);
    goes();
    // This look finds the card gone. Only the uppermost ground counts here, so a card that goes
    // from below the sheet holds back no tap.
    phone.turn();
    phone.advance(later);
    heard();
    phone.tap(Point{50, 50});
    EXPECT_EQ(heard(), expected);
    // Also reached when `goes` has removed the card already. `sheet` is empty until its case has
    // run.
    for (const Ref<HostView>& each : {card, sheet}) {
      if (each) each->removeFromParent();
    }
  }
}

// ---- What says so

// What costs something or speaks for the user, and has come under his finger by itself, waits until he has seen it.
TEST_F(LastTapTest, aGuardedViewTakesNoTapThatWasOnItsWay) {
  LastTap& guard = phone.host.lastTap;
  HostView* list = nullptr;
  HostView* like = nullptr;
  // The return type must be written out, since a lambda would otherwise return a copy and not the
  // view itself.
  const auto row = [&](std::string wish, double top) -> HostView& {
    HostView& made = addTo(*list, wish).size(100, 100).top(top);
    // The view keeps logging its first wish, so "like1 " can be heard from a view that has since
    // been guarded as something else.
    guard.guard(made, wish);
    return made;
  };
  const struct {
    const char* name;
    std::function<void()> happens;
    const char* heard;
  } cases[] = {
      {"nothing has changed", [] {}, "like1 "},
      {"it has just come", [&] { row("like2", 0); }, ""},
      {"it was hidden", [&] { like->hidden(), phone.turn(), like->hidden(false); }, ""},
      {"another has moved there", [&] { like->top(100), row("like2", 0); }, ""},
      {"it has moved a little", [&] { like->top(5); }, "like1 "},
      {"it means another post now", [&] { guard.guard(*like, "like2"); }, ""},
      {"another view for the same wish", [&] { like->removeFromParent(), row("like1", 0); }, "like1 "},
      {"the list takes the taps on it",
       [&] { like->onTap({}), guard.guard(*like, "like2"), list->onTap([&] { log += "list "; }); }, ""},
      {"it only opens something now", [&] { guard.guard(*like, ""), like->top(30); }, "like1 "},
      {"the user has scrolled it there", [&] { like->top(40), guard.scrolled(*list); }, "like1 "},
      {"another page has lain above it", [&] { phone.openEmpty(), phone.advance(1), phone.back(); }, "like1 "},
      {"and it has changed meanwhile",
       [&] { phone.openEmpty(), phone.advance(1), guard.guard(*like, "like2"), phone.turn(), phone.back(); }, ""},
  };
  for (const auto& [name, happens, expected] : cases) {
    SCOPED_TRACE(name);
    window.removeAll();
    list = &window.add<HostView>().fill();
    like = &row("like1", 0);
    phone.advance(5);
    happens();
    // A wish starts to count at the look of a turn. The case that hides the view needs a turn of
    // its own in between, or no look would find it missing.
    phone.turn();
    // Half of OnItsWay, so a wish that is new since the last turn must still refuse. With the wait
    // further down it has stood for 0.6 and must answer.
    phone.advance(0.2);
    phone.tap(Point{50, 50});
    EXPECT_EQ(heard(), expected);
    phone.advance(LastTap::OnItsWay);
    phone.tap(Point{50, 50});
    EXPECT_NE(heard(), "") << "he has seen it now";
  }
}

// A guest has got up while his picture was tapped: the seat is free now, and its tap would sit down. Lists take the
// taps on their rows.
TEST_F(LastTapTest, whatChangesUnderTheFingerIsNotWhatItHasPressed) {
  HostView& seat = addTo(window, "seat ").size(100, 100);
  for (const bool follows : {false, true}) {
    if (follows) seat.onTouch([](const Touch&) {});
    // Takes away the wish of the round before, so that the seat is free when the finger comes
    // down.
    phone.host.lastTap.guard(seat, "");
    phone.advance(5);
    phone.page().after(0.1, seat, [&] { phone.host.lastTap.guard(seat, "sit down"); });
    // The finger stays for 0.3 seconds and the wish appears at 0.1, after it came down and before
    // it lifts.
    phone.press({50, 50}, 0.3);
    EXPECT_EQ(heard(), follows ? "seat  " : "") << "who follows the finger knows what it has pressed";
  }
  // `row` is the child without a handler, and the list around it takes the tap. The guard on the
  // row must still hold that tap back.
  HostView& row = addTo(window, "list ").add<HostView>().size(100, 100);
  phone.advance(5);
  phone.page().after(0.1, row, [&] { phone.host.lastTap.guard(row, "another person"); });
  phone.press({50, 50}, 0.3);
  EXPECT_EQ(heard(), "") << "a row whose taps its list takes";
}

}  // namespace
}  // namespace kx
