/*
 * Runs a list of lettered rows against an adapter that logs what it is asked, and checks both the
 * log and the place of the rows on the screen. Many tests are tables of cases: an act, some turns
 * of the simulated phone, and the string that heard() or seen() must then give. In several tables
 * a case starts from what the one before it left, so their order counts; others set names and
 * offset anew first. Rows of 40 points in a window of 100 make places easy to reckon: at the top
 * a0 b40 c80 are seen.
 */
#include "platform/views/HostTableView.h"

#include <gmock/gmock.h>

#include <map>
#include <random>
#include <stdexcept>

#include "platform/simulated/TestHost.h"
#include "platform/views/Animator.h"
#include "platform/views/LastTap.h"
#include "platform/views/MoreRows.h"

namespace kx {
namespace {

using testing::AnyOf;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::Not;

// The box is 10 points wide in a row of 100, so a tap at x = 5 meets the box and one at x = 50 the
// row beside it. The box's height also gives the row its own, as the adapter asks for wrap.
struct Row {
  explicit Row(HostView& cell) : box(cell.add<HostView>().width(10)) {}
  HostView& box;
  char name = '?';
};

// Rows named by letters, of 40 points unless told otherwise, in a list of 100 points.
struct TableTest : testing::Test, HostListAdapter {
  TestHost phone;
  Lifetime life;
  std::string names = "abcdefghij";
  std::map<char, double> heights;
  bool sizesItself = true;
  std::string log;
  // Both run inside a call of the adapter, so what they do to the table happens in the middle of
  // its layout.
  std::function<void(char)> whenFilled;
  std::function<void()> whenGone;
  HostTableView& table = phone.openEmpty().window().add<HostTableView>();

  void open() {
    table.placeAt({0, 0, 100, 100}).adapter(life, *this);
    phone.turn();
  }
  double heightOf(char name) const { return heights.contains(name) ? heights.at(name) : 40; }
  std::string heard() { return std::exchange(log, ""); }
  // The rows on the screen and where their tops are seen.
  std::string seen() {
    // Calling this also works out changes that still wait, as visibleCells does; the places are
    // rounded to whole points, so c at 10 reads "c10 ".
    std::string seen;
    for (HostCell* cell : table.visibleCells()) {
      seen += cell->as<Row>().name;
      seen += std::to_string(int(std::lround(cell->frameInWindow().y))) + ' ';
    }
    return seen;
  }

  // ---- The adapter
  int rows(int) override { return int(names.size()); }
  // All rows share one reuse id, so a cell freed by any row can serve any other.
  std::string reuseId(RowAt at) override { return log += "id" + std::to_string(at.row) + ' ', "cell"; }
  Dim height(RowAt at) override { return sizesItself ? Dim::wrap() : Dim(heightOf(names.at(at.row))); }
  void create(HostCell& cell) override {
    log += "create ";
    cell.make<Row>();
  }
  void fill(HostCell& cell, RowAt at) override {
    // at() throws for a row that the data doesn't have, so a list that asks for a row too many is
    // found out by phone.errors.
    const char name = cell.as<Row>().name = names.at(at.row);
    log += std::string("fill-") + name + ' ';
    cell.as<Row>().box.height(heightOf(name));
    if (whenFilled) whenFilled(name);
  }
  void willAppear(HostCell& cell, RowAt) override { log += std::string("+") + cell.as<Row>().name + ' '; }
  void didDisappear(HostCell& cell, RowAt) override {
    log += std::string("-") + cell.as<Row>().name + ' ';
    if (whenGone) whenGone();
  }
  void selected(HostCell& cell, RowAt at) override {
    log += std::string("tap-") + cell.as<Row>().name + std::to_string(at.row);
  }
};

TEST_F(TableTest, tellsItsAdapterInOrder) {
  open();
  EXPECT_EQ(heard(), "id0 create fill-a +a id1 create fill-b +b id2 create fill-c +c ");
  struct Case {
    const char* name;
    std::function<void()> act;
    const char* heard;
  };
  // The cases follow on one another. After scrollTo(50) b, c and d are seen. Two rows inserted
  // above cost the adapter no call, but from then on b is row 3 and c row 4, which is why z goes
  // in at 4 to stand between them. It pushes d below the edge.
  const Case cases[] = {
      {"a reload shows all anew, in the same cells", [&] { table.reload(); },
       "-c -b -a id0 fill-a +a id1 fill-b +b id2 fill-c +c "},
      {"one row", [&] { table.reloadRow(1); }, "-b id1 fill-b +b "},
      {"a row off the screen costs nothing", [&] { table.reloadRow(7); }, ""},
      {"scrolling frees cells before it needs others", [&] { table.scrollTo(50); }, "-a id3 fill-d +d "},
      {"rows above what is seen", [&] { names.insert(0, "xy"), table.insertRows(0, 2); }, ""},
      {"rows in between", [&] { names.insert(4, "z"), table.insertRows(4); }, "-d id4 fill-z +z "},
      {"several changes in a turn are one",
       [&] {
         names.erase(4, 1), table.deleteRows(4);
         // Counted after the first deletion: the rows x and y still stand at 0 and 1.
         names.erase(0, 2), table.deleteRows(0, 2);
       },
       "-z id3 fill-d +d "},
      {"a change that its data does not know is a reload", [&] { table.deleteRows(0, 8); },
       "-d -c -b id0 fill-a +a id1 fill-b +b id2 fill-c +c "},
      {"a new turn without changes", [&] { phone.advance(1); }, ""},
  };
  for (const Case& each : cases) {
    each.act();
    phone.turn();
    EXPECT_EQ(heard(), each.heard) << each.name;
  }
}

// Row c lies 10 points below the upper edge before each case.
TEST_F(TableTest, keepsWhatIsRead) {
  struct Case {
    const char* name;
    std::function<void()> act;
    // What stays when nothing that is read moves: offset 70 shows b from 40 at -30 and c from 80
    // at 10.
    const char* seen = "b-30 c10 d50 e90 ";
  };
  const Case cases[] = {
      {"rows come above", [&] { names.insert(1, "xyz"), table.insertRows(1, 3); }},
      {"or right before the first that is seen", [&] { names.insert(1, "x"), table.insertRows(1); }},
      {"rows above go", [&] { names.erase(0, 1), table.deleteRows(0); }},
      {"also the one that is half seen", [&] { names.erase(0, 2), table.deleteRows(0, 2); }, "c0 d40 e80 "},
      {"all that is read goes", [&] { names.erase(1, 5), table.deleteRows(1, 5); }, "g0 h40 i80 "},
      {"one above grows unseen", [&] { heights['a'] = 500, table.reloadRow(0); }},
      {"a reload", [&] { table.reload(); }},
      {"all in one turn",
       [&] {
         names.insert(0, "xyz"), table.insertRows(0, 3);
         // By now there are 13 rows, so these go behind the last; the next line takes z and a from
         // 2 and 3, which both lie above what is read.
         names += "uvw", table.insertRows(10 + 3, 3);
         names.erase(2, 2), table.deleteRows(2, 2);
       }},
      {"a row that is seen grows downwards", [&] { heights['c'] = 60, table.reloadRow(2); }, "b-30 c10 d70 "},
      {"also by itself", [&] { table.cellAt(2)->as<Row>().box.height(60); }, "b-30 c10 d70 "},
      {"the page is laid out anew",
       [&] {
         table.placeAt({0, 0, 90, 100});
       }},
  };
  open();
  for (const Case& each : cases) {
    names = "abcdefghij";
    heights.clear();
    table.reload();
    table.scrollTo(70);
    phone.turn();
    ASSERT_EQ(seen(), "b-30 c10 d50 e90 ");
    each.act();
    phone.turn();
    EXPECT_EQ(seen(), each.seen) << each.name;
  }
}

// Rows that were never seen are longer or shorter than guessed.
TEST_F(TableTest, scrollsSmoothlyThroughUnknownRows) {
  names.clear();
  for (int i = 0; i < 200; ++i) names += char('!' + i % 90);
  // Heights run from 10 to 100: '!' is 33, 33 % 7 is 5, which makes 85.
  for (const char name : names) heights[name] = 10 + name % 7 * 15;
  open();
  table.scrollToEnd();
  phone.turn();
  EXPECT_NEAR(table.cellAt(199)->frameInWindow().bottom(), 100, 1e-6);
  // Ends within 7 points of the start, as a full step is no longer sure there.
  while (!table.isAtStart(7)) {
    const HostCell& known = *table.visibleCells()[0];
    const double before = known.frameInWindow().y;
    const RowAt at = known.at();
    table.scrollTo(table.offset() - 7);
    phone.turn();
    // Rows that come in above turn out longer or shorter than guessed; the known one must still
    // move by exactly the 7 points scrolled.
    ASSERT_NEAR(table.cellAt(at)->frameInWindow().y, before + 7, 1e-6) << at.row;
  }
  table.scrollToTop();
  EXPECT_EQ(seen().substr(0, 3), "!0 ");
}

TEST_F(TableTest, goesToRows) {
  struct Case {
    const char* name;
    double from;
    std::function<void(bool animated)> go;
    const char* seen;
  };
  // Row e takes 160 to 200. To see it from 0 the list moves to 100, which puts c at -20; centred,
  // its middle 180 lies at 50, so the offset is 130 and d stands at -10. The end of 400 points of
  // rows is 300.
  const Case cases[] = {
      {"one below comes just into view", 0, [&](bool animated) { table.scrollToRow(4, animated); }, "c-20 d20 e60 "},
      {"one above too", 200, [&](bool animated) { table.scrollToRow(1, animated); }, "b0 c40 d80 "},
      {"one in view stays", 30, [&](bool animated) { table.scrollToRow(1, animated); }, "a-30 b10 c50 d90 "},
      {"at the start", 0, [&](bool animated) { table.scrollToRow(3, animated, Align::Start); }, "d0 e40 f80 "},
      {"in the middle", 0, [&](bool animated) { table.scrollToRow(4, animated, Align::Center); }, "d-10 e30 f70 "},
      {"no further than the end", 0, [&](bool animated) { table.scrollToRow(9, animated, Align::Start); },
       "h-20 i20 j60 "},
      {"the end", 0, [&](bool animated) { table.scrollToEnd(animated); }, "h-20 i20 j60 "},
      {"the top", 200, [&](bool animated) { table.scrollToTop(animated); }, "a0 b40 c80 "},
      {"the end of what has just come", 0,
       [&](bool animated) {
         names += "kl", table.insertRows(10, 2);
         table.scrollToEnd(animated);
       },
       "j-20 k20 l60 "},
      {"a row while others come before it", 0,
       [&](bool animated) {
         // f is row 5 when it is asked for and row 7 when the list gets there: the goal moves with
         // the inserted rows.
         table.scrollToRow(5, animated, Align::Start);
         names.insert(0, "xy"), table.insertRows(0, 2);
       },
       "f0 g40 h80 "},
      {"nowhere", 0, [&](bool animated) { table.scrollToRow(10, animated); }, "a0 b40 c80 "},
  };
  open();
  for (const bool animated : {false, true}) {
    for (const Case& each : cases) {
      names = "abcdefghij";
      table.reload();
      table.scrollTo(each.from);
      phone.turn();
      each.go(animated);
      phone.advance(0.5);
      EXPECT_EQ(seen(), each.seen) << each.name << (animated ? ", animated" : "");
    }
  }
}

// Much in a cell is as wide as the screen was when it was made.
TEST_F(TableTest, makesItsCellsAnewWhenThePhoneIsUnfolded) {
  open();
  table.scrollToRow(4, false, Align::Start);
  phone.turn();
  ASSERT_EQ(seen(), "e0 f40 g80 ");
  for (const Size screen : {Size{800, 1000}, {375, 812}}) {
    heard();
    phone.unfold(screen);
    EXPECT_EQ(seen(), "e0 f40 g80 ") << "the reader's row stays";
    const std::string news = heard();
    // "create " has 7 characters, so the first fill stands right behind the first create: no old
    // cell is filled before. Without either word the check fails too, as npos + 7 wraps round to
    // 6.
    EXPECT_EQ(news.find("fill"), news.find("create ") + 7) << news;
  }
  heard();
  phone.unfold({375, 667});
  EXPECT_THAT(heard(), Not(HasSubstr("create"))) << "only the height is another";
}

TEST_F(TableTest, goesWhereItWasSentWhileNobodySawIt) {
  open();
  table.scrollToRow(4, false, Align::Start);
  phone.turn();
  table.gone();
  phone.unfold({800, 1000});
  // Sent while it is hidden and the screen has another width; both have to be caught up with when
  // it is shown again.
  table.scrollToEnd(false);
  table.gone(false);
  phone.turn();
  EXPECT_EQ(seen(), "h-20 i20 j60 ");
}

TEST_F(TableTest, survivesWhateverAnAdapterDoes) {
  struct Case {
    const char* name;
    std::function<void()> act;
    const char* seen;
  };
  const Case cases[] = {
      {"reloads", [&] { table.reload(); }, "a0 b40 c80 "},
      {"adds rows above", [&] { names.insert(0, "x"), table.insertRows(0); }, "x0 a40 b80 "},
      {"takes its own row away", [&] { names.erase(1, 1), table.deleteRows(1); }, "a0 c40 d80 "},
      {"takes all away", [&] { names.clear(), table.reload(); }, ""},
      {"scrolls", [&] { table.scrollToRow(5, false, Align::Start); }, "f0 g40 h80 "},
      {"asks what is shown", [&] { EXPECT_LE(table.visibleCells().size(), 3u); }, "a0 b40 c80 "},
      {"drops the data without a word", [&] { names = "ab", table.insertRows(0); }, "a0 b40 "},
      {"throws", [&] { throw std::runtime_error("no such row"); }, "a0 b40 c80 "},
  };
  open();
  const Ref<HostView> kept(table);
  for (const Case& each : cases) {
    names = "abcdefghij";
    table.scrollToTop();
    table.reload();
    whenFilled = [&](char name) {
      // Taken out before it acts, so each case acts once, while row b is filled; left in place, a
      // reload would fill b again and act for ever.
      if (name == 'b') std::exchange(whenFilled, nullptr), each.act();
    };
    phone.turn();
    phone.turn();
    EXPECT_EQ(seen(), each.seen) << each.name;
  }
  // One entry: the other cases raise no error, and the row is seen after the exception all the
  // same.
  EXPECT_THAT(std::exchange(phone.errors, {}), ElementsAre("no such row"));
}

TEST_F(TableTest, survivesWhateverAnAdapterDoesWhenAllRowsGo) {
  open();
  whenGone = [this, looks = 0]() mutable {
    // Turns an endless loop into an error: looking at the cells while they go could start the next
    // round of going.
    if (++looks > 100) throw std::runtime_error("the rows go for ever");
    table.visibleCells();
  };
  phone.unfold({800, 1000});
  EXPECT_EQ(seen(), "a0 b40 c80 ");
  table.scrollToRow(4, false, Align::Start);
  phone.turn();
  whenGone = [this, isFirst = true]() mutable {
    if (std::exchange(isFirst, false)) names.erase(0, 1), table.deleteRows(0);
  };
  table.reload();
  phone.turn();
  EXPECT_EQ(seen(), "e0 f40 g80 ");
  // e, f and g go and add one x each: three rows of 40 make 120 points, so the list ends at offset
  // 20 and shows the first x at -20.
  whenGone = [this] { names.insert(0, "x"), table.insertRows(0); };
  names.clear(), table.reload();
  phone.turn();
  EXPECT_EQ(seen(), "x-20 x20 x60 ");
}

// A page that empties its rows and forgets to say so would be asked for one that it does not have.
TEST_F(TableTest, asksForNoRowThatHasGoneWithoutAWord) {
  const struct {
    const char* name;
    std::function<void()> act;
  } cases[] = {
      {"others come into sight", [&] { table.scrollTo(60); }},
      {"it grows", [&] { table.height(200); }},
      {"a tap",
       [&] {
         // At 90 lies row c, which the data lost without a word; the tap must not reach
         // names.at(2) in the handler.
         phone.tap({50, 90});
       }},
      {"a long press",
       [&] {
         phone.press({50, 90}, 1);
       }},
  };
  open();
  table.onRowTap(life, [this](int row) { log += names.at(std::size_t(row)); });
  table.onRowLongPress(life, [this](int row) { log += names.at(std::size_t(row)); });
  for (const auto& each : cases) {
    names = "abcdefghij";
    table.height(100).scrollToTop();
    table.reload();
    phone.advance(1);
    names = "ab";
    each.act();
    phone.advance(1);
    EXPECT_EQ(seen(), "a0 b40 ") << each.name;
  }
  EXPECT_THAT(phone.errors, testing::IsEmpty());
}

TEST_F(TableTest, isTapped) {
  open();
  std::string taps;
  struct Case {
    const char* name;
    std::function<void()> act;
    const char* heard;
  };
  // Handlers stay from case to case: the box of row a keeps its own tap, and the row listeners are
  // added late, which is why the slow press before them still ends as a tap and the last one does
  // not.
  const Case cases[] = {
      {"a row",
       [&] {
         phone.tap({50, 50});
       },
       "tap-b1"},
      {"slowly, as nobody wants long presses",
       [&] {
         phone.press({50, 50}, 1);
       },
       "tap-b1"},
      {"the view in it that wants the tap",
       [&] {
         table.cellAt(0)->as<Row>().box.onTap([&] { log += "box"; }), phone.tap({5, 10});
       },
       "box"},
      {"beside it",
       [&] {
         phone.tap({50, 10});
       },
       "tap-a0"},
      {"no row while it is dragged",
       [&] {
         phone.drag({50, 10}, {50, 40}), phone.advance(1);
       },
       ""},
      {"listeners hear it after the adapter",
       [&] {
         table.onRowTap(life, [&](int row) { log += ">" + std::to_string(row); });
         phone.tap({50, 50});
       },
       "tap-b1>1"},
      {"long enough",
       [&] {
         table.onRowLongPress(life, [&](int row) { log += "long" + std::to_string(row); });
         phone.press({50, 50}, 1);
       },
       "long1"},
  };
  for (const Case& each : cases) {
    heard();
    each.act();
    EXPECT_EQ(heard(), each.heard) << each.name;
  }
}

TEST_F(TableTest, mayLeaveItsPageUnderAFinger) {
  open();
  table.onRowLongPress(life, [this](int) { log += "long"; });
  heard();
  for (const bool comesBack : {true, false}) {
    // `kept` holds the table between its removal and its return; the removal comes 0.1 seconds
    // into a press of 1 second, before the long press is due.
    phone.page().after(0.1, life, [this, comesBack, kept = Ref<HostView>(table)] {
      table.removeFromParent();
      if (comesBack) phone.window().insert(kept);
    });
    phone.press({50, 50}, 1);
    EXPECT_EQ(heard(), comesBack ? "long" : "");
  }
  EXPECT_THAT(phone.errors, testing::IsEmpty());
}

// Who taps twice, as nothing seems to happen, must not hit the row that has moved up meanwhile.
TEST_F(TableTest, restsWhenRowsHaveGone) {
  // Both lie in the second row, 40 to 80, one beside the box and one on it.
  const Point row{50, 50}, button{5, 50};
  const auto reload = [this] { names.erase(1, 1), table.reload(), phone.turn(); };
  const auto erase = [this] { names.erase(1, 1), table.deleteRows(1), phone.turn(); };
  open();
  for (HostCell* cell : table.visibleCells()) {
    cell->as<Row>().box.onTap([this, cell] { log += std::string("button-") + cell->as<Row>().name; });
  }
  for (const auto& remove : {std::function<void()>(reload), std::function<void()>(erase)}) {
    remove(), heard();
    phone.tap(row), phone.tap(button);
    EXPECT_EQ(heard(), "");
    phone.advance(LastTap::ReadingTime);
    phone.tap(button);
    EXPECT_EQ(heard(), std::string("button-") + names[1]);
  }
  for (const Point at : {row, button}) {
    // The rows go 0.1 seconds into a press of 0.2, so the finger lifts on a row that it didn't
    // come down on.
    phone.page().after(0.1, life, reload);
    phone.press(at, 0.2);
    EXPECT_THAT(heard(), Not(AnyOf(HasSubstr("tap"), HasSubstr("button")))) << "the finger came before it went";
    phone.advance(1);
  }
  // `names` is already shorter, so its size is the number of the row that went. It lay below the
  // window, so the tap that follows at once is taken.
  names.pop_back(), table.deleteRows(int(names.size())), phone.turn(), heard();
  phone.tap(row);
  EXPECT_EQ(heard(), std::string("tap-") + names[1] + '1') << "nothing has moved that can be seen";
}

// What took the last tap has gone with its row: the next one moves up into the same cell.
TEST_F(TableTest, aHastySecondTapMeansNoRowThatHasMovedUp) {
  const Point button{5, 50};
  open();
  for (HostCell* cell : table.visibleCells()) cell->as<Row>().box.onTap([this] { log += "button "; });
  for (const bool saysWhich : {false, true}) {
    phone.advance(1), heard();
    phone.tap(button);
    EXPECT_EQ(heard(), "button ");
    names.erase(1, 1);
    if (saysWhich) {
      table.deleteRows(1);
    } else {
      table.reload();
    }
    // Half a second is longer than the 0.3 seconds of rest in rowsHaveGone, so the rest alone
    // would not hold this tap back.
    phone.advance(0.5), heard();
    phone.tap(button);
    EXPECT_EQ(heard(), "") << saysWhich;
  }
}

TEST_F(TableTest, forgetsWhatEndedUnderAFinger) {
  open();
  HostView& card = phone.window().add<HostView>().fill().onTap([this] { log += "card "; });
  // The card covers the table and goes while the finger is on it. What remains of that touch must
  // not swallow the tap on the list a second later.
  phone.page().after(0.1, life, [&card] { card.removeFromParent(); });
  heard();
  phone.press({50, 50}, 0.2);
  names.erase(1, 1), table.reload(), phone.turn(), heard();
  phone.advance(1);
  phone.tap(Point{50, 50});
  EXPECT_EQ(heard(), std::string("tap-") + names[1] + '1');
}

// A list that loads itself: its first rows by a refresh, others when its end comes near.
TEST_F(TableTest, refreshesAndLoadsMore) {
  std::string asked;
  MoreRows next([&] { asked += "more "; }), none([&] { asked += "nothing "; });
  names.clear();
  table.onRefresh(life, [&] { asked += "refresh "; });
  table.follow(next);
  table.sayEnd();
  open();
  const auto scrollDown = [&] { phone.drag({50, 95}, {50, 55}); };
  struct Case {
    const char* name;
    std::function<void()> act;
    const char* asked;
    const char* seen;
    const char* words = "";
  };
  // The story runs on from case to case. Four rows take 160 points and the footer 50, so the end
  // is at 110 and shows c at -30 and d at 10; with eight rows it is at 270. While it refreshes,
  // the ring takes 50 points above a.
  const Case cases[] = {
      {"a refresh starts once", [&] { table.startRefreshing(), table.startRefreshing(); }, "refresh ", ""},
      {"it brings the first rows", [&] { names = "abcd", table.reload(), table.stopRefreshing(), next.begin(true); },
       "", "a0 b40 c80 "},
      {"the end comes near", scrollDown, "more ", "c-30 d10 "},
      {"no second call before the first has ended", [&] { table.scrollToTop(), phone.turn(), scrollDown(); }, "",
       "c-30 d10 "},
      {"more rows", [&] { names += "efgh", table.insertRows(4, 4), next.came(true); }, "", "c-30 d10 e50 f90 "},
      {"their end", [&] { table.scrollToEnd(); }, "more ", "g-30 h10 "},
      {"a reply without rows asks no more by itself", [&] { next.came(true); }, "", "g-30 h10 "},
      {"nor when code scrolls", [&] { table.scrollToTop(), phone.turn(), table.scrollToEnd(); }, "", "g-30 h10 "},
      {"but when the reader does", scrollDown, "more ", "g-30 h10 "},
      {"a refusal is the same", [&] { next.failed(); }, "", "g-30 h10 "},
      {"a wheel is a touch, too",
       [&] {
         phone.window().wheel({50, 50}, {0, 20});
       },
       "more ", "g-30 h10 "},
      {"it fails with words", [&] { next.lost(); }, "", "g-30 h10 ", "加载失败，点击重试"},
      {"scrolling does not try again", scrollDown, "", "g-30 h10 ", "加载失败，点击重试"},
      {"a tap does", [&] { phone.tap("加载失败"); }, "more ", "g-30 h10 "},
      {"there is no more", [&] { next.came(false); }, "", "g-30 h10 ", "没有更多了"},
      {"so nothing is asked", scrollDown, "", "g-30 h10 ", "没有更多了"},
      {"until the rows begin anew", [&] { next.begin(true); }, "more ", "g-30 h10 "},
      {"a short pull is no refresh",
       [&] {
         next.failed(), table.scrollToTop(), phone.turn(), phone.drag({50, 20}, {50, 60});
       },
       "", "a0 b40 c80 "},
      {"a long one is",
       [&] {
         phone.drag({50, 5}, {50, 300});
       },
       "refresh ", "a50 b90 "},
      {"the ring goes", [&] { table.stopRefreshing(); }, "", "a0 b40 c80 "},
      {"rows that came whole",
       [&] {
         // `none` has not begun and its end isn't said, so no footer stands below: the last offset
         // is 320 - 100 = 220 and f is seen at -20.
         table.follow(none), table.sayEnd(false), table.refreshEnabled(false), phone.drag({50, 5}, {50, 300});
       },
       "", "a0 b40 c80 "},
      {"nothing stands below them", [&] { table.scrollToEnd(); }, "", "f-20 g20 h60 "},
  };
  for (const Case& each : cases) {
    each.act();
    phone.advance(3);
    EXPECT_EQ(std::exchange(asked, ""), each.asked) << each.name;
    EXPECT_EQ(seen(), each.seen) << each.name;
    const auto words = phone.texts();
    EXPECT_EQ(words.empty() ? "" : words[0], each.words) << each.name;
  }
  EXPECT_FALSE(phone.host.animator.busy());
}

// The server promises more each time, or refuses, and the finger goes on.
TEST_F(TableTest, asksOnceForEachTouch) {
  open();
  for (const double answersAfter : {0., 0.05, 0.5}) {
    for (const bool refuses : {false, true}) {
      int asked = 0;
      MoreRows next([&] {
        ++asked;
        phone.page().after(answersAfter, life, [&] {
          if (refuses) return next.failed();
          next.came(true);
        });
      });
      next.begin(true);
      table.follow(next);
      table.scrollToEnd();
      phone.advance(2);
      EXPECT_EQ(asked, 1);
      phone.drag({50, 10}, {50, 90}, 2);  // slowly away from the end, and a little back
      phone.drag({50, 90}, {50, 30}, 2);
      phone.drag({50, 90}, {50, 10}, 0.05);  // thrown
      // Longer than the slowest reply, which refers to `next` and `asked` and so has to come
      // before the round ends.
      phone.advance(3);
      // One request for reaching the end and at most one for each of the three drags.
      EXPECT_LE(asked, 4) << answersAfter << refuses;
      EXPECT_GE(asked, 3) << "or nobody would get on";
    }
  }
}

// One list shows the rows of two tabs in turn.
TEST_F(TableTest, ofTalkKeepsItsEndInSightWhenItBecomesShorter) {
  // The rows take 400 points, so the last offset grows from 300 to 340 when the window shrinks to
  // 60. The ordinary list comes first, as keepsEnd stays on once it is called: it remains at 300,
  // 40 before the end.
  for (const auto& [isTalk, offset, below] :
       {std::tuple{false, 300., 40.}, {true, 300., 0.}, {true, 270., 0.}, {true, 200., 140.}}) {
    table.placeAt({0, 0, 100, 100});
    open();
    if (isTalk) table.keepsEnd();
    table.scrollTo(offset);
    phone.turn();
    table.placeAt({0, 0, 100, 60});
    phone.turn();
    EXPECT_EQ(table.lastOffset() - table.offset(), below) << isTalk << " at " << offset;
  }
  table.width(Dim::match());
  phone.turn();
  table.scrollTo(table.lastOffset() - 15);
  phone.turn();
  phone.unfold({800, 1000});
  EXPECT_EQ(table.lastOffset(), table.offset()) << "also when its cells are made anew";
}

TEST_F(TableTest, ofTalkLeavesAReaderWhereHeIsWhenItGrowsWithItsRows) {
  // With j at 80 the rows take 440 points and the end is at 380, so 330 is 50 away and more than
  // the 40 that count as near. At 120 points the old rows would end at 320, but the new ones come
  // in the same turn, so the offset needs no correction.
  heights['j'] = 80;
  open();
  table.keepsEnd().height(60);
  phone.turn();
  table.scrollTo(330);
  phone.turn();
  table.height(120);
  names += "klmnopqr", table.reload();
  phone.turn();
  EXPECT_EQ(table.offset(), 330);
}

TEST_F(TableTest, showsTheEndOfTheRowsThatItFollows) {
  std::string asked;
  MoreRows today([&] { asked += "today "; }), yesterday([&] { asked += "yesterday "; });
  open();
  const auto turnTo = [&](MoreRows& rows) {
    table.follow(rows);
    table.scrollToEnd();
    phone.turn();
  };
  today.begin(true);
  turnTo(today);
  // begin(false) promises no rows, so turning to it asks nothing; came(true) then frees `today` to
  // ask once more when the list returns to it.
  yesterday.begin(false);
  turnTo(yesterday);
  today.came(true);
  names += "kl", table.reload();
  turnTo(today);
  EXPECT_EQ(asked, "today today ");
}

// Three sections, of which the middle one begins empty.
TEST(TableSections, countRowsOfTheirOwn) {
  struct Sections : HostListAdapter {
    std::vector<std::string> names{"ab", "", "xyz"};
    int sections() override { return int(names.size()); }
    int rows(int section) override { return int(names[std::size_t(section)].size()); }
    Dim height(RowAt) override { return 10; }
    void create(HostCell& cell) override { cell.make<Row>(); }
    void fill(HostCell& cell, RowAt at) override {
      cell.as<Row>().name = names.at(std::size_t(at.section)).at(std::size_t(at.row));
    }
  } adapter;
  // Made after the adapter, and the list after the host, so the adapter outlives the list that
  // points to it.
  TestHost phone;
  Lifetime life;
  const Ref<HostTableView> list = makeRef<HostTableView>();
  HostTableView& table = *list;
  table.adapter(life, adapter).fill();
  EXPECT_EQ(table.rowCount(), 5) << "also before it is shown";
  phone.openEmpty().window().insert(list);
  phone.turn();
  const auto seen = [&] {
    std::string rows;
    for (HostCell* cell : table.visibleCells()) {
      rows += cell->as<Row>().name + std::to_string(cell->at().section) + std::to_string(cell->at().row) + ' ';
    }
    return rows;
  };
  EXPECT_EQ(seen(), "a00 b01 x20 y21 z22 ");
  adapter.names[1] = "mn";
  table.insertRows({1, 0}, 2);
  EXPECT_EQ(seen(), "a00 b01 m10 n11 x20 y21 z22 ");
  adapter.names[0] = "b";
  table.deleteRows({0, 0});
  adapter.names[2][1] = 'Y';
  table.reloadRow({2, 1});
  EXPECT_EQ(seen(), "b00 m10 n11 x20 Y21 z22 ");
  EXPECT_EQ(table.cellAt({2, 2})->as<Row>().name, 'z');
  EXPECT_EQ(table.cellAt({1, 2}), nullptr);
}

// Whatever happens to rows and place, the window is full of the right rows, without gaps between them.
TEST_F(TableTest, neverShowsHoles) {
  // A fixed seed, so a failing step comes again in the same way.
  std::mt19937 random(7);
  const auto any = [&](std::size_t count) { return int(random() % std::max<std::size_t>(1, count)); };
  for (char name = 'a'; name <= 'z'; ++name) heights[name] = 5 + any(90);
  const auto word = [&] {
    std::string rows;
    // any(5) is at most 4 and the loop ends with 0, so a word has one to five letters.
    for (int i = any(5); i >= 0; --i) rows += char('a' + any(26));
    return rows;
  };
  open();
  for (int step = 0; step < 3000; ++step) {
    for (int changes = any(3); changes >= 0; --changes) {
      const int row = any(names.size());
      switch (any(9)) {
        case 0:
        case 1: {
          const std::string rows = word();
          names.insert(std::size_t(row), rows), table.insertRows(row, int(rows.size()), any(2));
          break;
        }
        case 2:
          if (!names.empty()) {
            // At most as many as are left from `row` on: with 4 rows and row 2, one or two.
            const int count = 1 + any(std::min<std::size_t>(9, names.size() - std::size_t(row)));
            names.erase(std::size_t(row), std::size_t(count)), table.deleteRows(row, count);
          }
          break;
        case 3: names = word() + word() + word(), table.reload(); break;
        case 4: table.scrollToRow(row, any(2), Align(any(4))); break;
        case 5: table.scrollTo(any(3000), any(2)); break;
        case 6: table.scrollToEnd(any(2)); break;
        case 7:
          if (!names.empty()) names[std::size_t(row)] = 'q', table.reloadRow(row);
          break;
        case 8: phone.drag({50, 50}, {50, double(any(100))}, 0.1); break;
      }
    }
    // Either nothing or 0.2 seconds, so steps also begin in the middle of an animation.
    phone.advance(any(2) * 0.2);
    phone.turn();
    const auto cells = table.visibleCells();
    double end = cells.empty() ? 0 : cells[0]->frameInWindow().y;
    // The first row may begin below the upper edge only at the start of the list or while it
    // scrolls, when it can be pulled past its ends.
    ASSERT_TRUE(end <= 1e-6 || table.isAtStart() || table.isScrolling()) << step;
    for (const HostCell* cell : cells) {
      ASSERT_EQ(cell->as<Row>().name, names.at(std::size_t(cell->at().row))) << step;
      ASSERT_NEAR(cell->frameInWindow().y, end, 1e-6) << step;
      ASSERT_NEAR(cell->size().height, heights[cell->as<Row>().name], 1e-6) << step;
      end = cell->frameInWindow().bottom();
    }
    ASSERT_TRUE(end >= 100 - 1e-6 || table.isAtEnd() || table.isScrolling()) << step;
  }
}

// Sums of such heights differ by a hair, depending on the row from which they are counted.
struct TableOfTexts : TableTest {
  void show(std::initializer_list<double> rows, double height) {
    names.clear();
    for (const double each : rows) {
      names += char('a' + names.size());
      heights[names.back()] = each;
    }
    int filled = 0;
    // Laying out for ever would hang; a thousand fills raise an error instead.
    whenFilled = [filled](char) mutable {
      if (++filled > 1000) throw std::runtime_error("a row comes and goes for ever");
    };
    open();
    table.height(height);
    phone.turn();
  }
};

TEST_F(TableOfTexts, restsWhereARowBeginsAtItsUpperEdge) {
  // The four rows before e add up to 176.2. d ends where e begins, so a hair of difference must
  // not bring it in and out by turns.
  show({33.1, 40.4, 47.7, 55, 62.3, 33.1, 40.4, 47.7, 55, 62.3}, 100);
  table.scrollToRow(4, false, Align::Start);
  phone.turn();
  EXPECT_EQ(seen(), "e0 f62 g95 ");
}

TEST_F(TableOfTexts, restsWhereARowBeginsAtItsLowerEdge) {
  // From d on, 44.1 + 46.7 + 61.4 + 47.8 make 200, the whole window, so h begins exactly at the
  // lower edge and stays out.
  show({54.5, 60.3, 28.9, 44.1, 46.7, 61.4, 47.8, 75.8, 43.6, 5.3, 46.7, 11}, 200);
  table.scrollToRow(3, false, Align::Start);
  phone.turn();
  EXPECT_EQ(seen(), "d0 e44 f91 g152 ");
}

TEST_F(TableOfTexts, restsWhenAllOfThemFitBelowOneWithoutHeight) {
  phone.unfold({375, 667});
  // The rows take 814.7 points, so at 667 the last offset is 147.7 and 147 is allowed. At 1000 all
  // of them fit and the list returns to 0, where a, without height, shares its place with b.
  show({0, 71.3, 75.6, 105.5, 99.8, 94.3, 97.7, 82, 89.1, 99.4}, 667);
  table.scrollTo(147, false);
  phone.turn();
  table.height(1000);
  phone.unfold({800, 1000});
  EXPECT_EQ(seen().substr(0, 6), "a0 b0 ");
}

TEST_F(TableOfTexts, restsWhenItIsAsLongAsThey) {
  table.rowGap(10);
  // A third of 34 has no exact binary form, so the measured and the laid out length may differ by
  // a hair; the list must not ask for another layout because of it.
  show({34. / 3}, 100);
  table.height(Dim::wrap());
  phone.turn();
  EXPECT_FALSE(phone.window().needsLayout());
}

TEST_F(TableTest, findsRowsAfterOneWithoutHeight) {
  names = "a";
  heights['a'] = 0;
  open();
  names = "bc";
  table.reload();
  phone.turn();
  EXPECT_EQ(seen(), "b0 c40 ");
}

TEST_F(TableTest, fitsItsPage) {
  struct Case {
    const char* name;
    std::function<void()> change;
    const char* seen;
    Size size;
  };
  // Each change stays for the next case. 20 of inset and 5 of padding put a at 25 and b at 65; c
  // at 105 is out. With a gap of 10, c begins at 100, exactly at the edge, and is not seen.
  const Case cases[] = {
      {"room around the rows scrolls with them",
       [&] {
         table.contentInset({0, 20, 0, 0}).padding({5, 5, 5, 5});
       },
       "a25 b65 ",
       {100, 100}},
      {"room between them", [&] { table.contentInset({}).padding({}).rowGap(10); }, "a0 b50 ", {100, 100}},
      {"as long as its rows",
       [&] { table.rowGap(0).size(100, Dim::wrap()); },
       "a0 b40 c80 d120 e160 f200 g240 h280 i320 j360 ",
       {100, 400}},
      {"which become less", [&] { names = "abc", table.reload(); }, "a0 b40 c80 ", {100, 120}},
      {"within limits", [&] { table.maxHeight(70); }, "a0 b40 ", {100, 70}},
      {"no width, no rows", [&] { table.size(0, 70); }, "", {0, 70}},
  };
  open();
  for (const Case& each : cases) {
    each.change();
    phone.turn();
    EXPECT_EQ(seen(), each.seen) << each.name;
    EXPECT_EQ(table.size(), each.size) << each.name;
  }
}

TEST(TableEnd, mayComeInAnyHandler) {
  struct Case {
    const char* name;
    std::function<void(HostTableView& table)> end;
    // Row 3 is the fourth, and after the end in its fill no further row may be filled.
    int fills = 4;
  };
  const Case cases[] = {
      {"silenced", [](HostTableView& table) { silence(table); }},
      {"taken out", [](HostTableView& table) { table.removeFromParent(); }},
      {"with its page", [](HostTableView& table) { table.window()->page().close(); }, 21},  // after the running event
      {"with another adapter", [](HostTableView& table) { table.adapter(nullptr); }},
  };
  for (const Case& each : cases) {
    TestHost phone;
    HostTableView& table = phone.openEmpty().window().add<HostTableView>().fill();
    int fills = 0;
    table.rows<Row>([] { return 100; },
                    [&](Row& row, int at) {
                      ++fills;
                      row.box.height(40);
                      if (at == 3) each.end(table);
                    });
    phone.advance(0.1);
    EXPECT_EQ(fills, each.fills) << each.name;
  }
}

}  // namespace
}  // namespace kx
