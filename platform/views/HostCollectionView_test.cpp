/*
 * Lays out grids on a simulated phone and compares where the cells end up. The fixture is its own
 * adapter: a test fills `sizes`, from which the grid learns the number and the sizes of its rows,
 * lets the phone run and reads the visible cells back as text through `seen`. Changing `sizes`
 * tells the grid nothing by itself, so tests also set the grid anew, reload, insert or delete,
 * except where the silence is the point.
 */
#include "platform/views/HostCollectionView.h"

#include <gtest/gtest.h>

#include "platform/simulated/TestHost.h"

namespace kx {
namespace {

struct Tile {
  explicit Tile(HostView& cell) : box(cell.add<HostView>().width(10)) {}
  HostView& box;
};

// Cells with the sizes of a case; a height of 0 stands for one that its content decides, which is then 30.
struct GridTest : testing::Test, HostListAdapter {
  TestHost phone;
  std::vector<Size> sizes;
  std::function<void(int)> whenAsked;
  HostCollectionView& grid = phone.openEmpty().window().add<HostCollectionView>().placeAt({0, 0, 210, 200});

  int rows(int) override { return int(sizes.size()); }
  Dim width(RowAt at) override { return dim(sizes.at(at.row).width); }
  Dim height(RowAt at) override {
    // Read before `whenAsked` runs, since that may take this row out of `sizes`.
    const Dim height = dim(sizes.at(at.row).height);
    if (whenAsked) whenAsked(at.row);
    return height;
  }
  // A width of 0 wraps too, and such a cell gets the width of its column: 95 = (210 - 5 - 5 - 10)
  // / 2 in `two`.
  static Dim dim(double points) { return points > 0 ? Dim(points) : Dim::wrap(); }
  void create(HostCell& cell) override { cell.make<Tile>(); }
  void fill(HostCell& cell, RowAt at) override { cell.as<Tile>().box.height(30); }

  std::string seen() {
    std::string seen;
    for (HostCell* cell : grid.visibleCells()) {
      const Rect place = cell->frameInWindow();
      for (const double each : {place.x, place.y, place.width, place.height})
        seen += std::to_string(int(std::lround(each))) + ',';
      seen.back() = ' ';
    }
    return seen;
  }
};

TEST_F(GridTest, findsAPlaceForEachCell) {
  const Grid three{.span = 3, .itemGap = 15, .lineGap = 5},
      two{.span = 2, .itemGap = 10, .lineGap = 5, .inset = {5, 7, 5, 7}};
  const Grid waterfall{.span = 2, .itemGap = 10, .lineGap = 5, .waterfall = true};
  struct Case {
    const char* name;
    Grid grid;
    std::vector<Size> sizes;
    const char* seen;
  };
  // Three columns are 60 wide each, so 135 = 60 + 15 + 60 takes two of them. In the waterfall of
  // one 50 and four 20s the right column goes on at 25 and at 50, both above the 55 of the left
  // one; after that it would go on at 75, so the last cell goes left.
  const Case cases[] = {
      {"lines of three",
       three,
       {{60, 20}, {60, 20}, {60, 20}, {60, 20}},
       "0,0,60,20 75,0,60,20 150,0,60,20 0,25,60,20 "},
      {"a hair too wide", three, {{60.01, 20}, {60.01, 20}, {60.01, 20}}, "0,0,60,20 75,0,60,20 150,0,60,20 "},
      {"narrower than its column", three, {{40, 20}, {40, 20}}, "0,0,40,20 75,0,40,20 "},
      {"the highest makes the line",
       three,
       {{60, 20}, {60, 50}, {60, 20}, {60, 20}},
       "0,0,60,20 75,0,60,50 150,0,60,20 0,55,60,20 "},
      {"a heading takes a line of its own",
       three,
       {{60, 20}, {210, 10}, {60, 20}},
       "0,0,60,20 0,25,210,10 0,40,60,20 "},
      {"two of three columns",
       three,
       {{135, 20}, {60, 20}, {60, 20}, {135, 20}},
       "0,0,135,20 150,0,60,20 0,25,60,20 75,25,135,20 "},
      {"as their content", two, {{0, 0}, {0, 0}, {0, 0}}, "5,7,95,30 110,7,95,30 5,42,95,30 "},
      {"the shortest column",
       waterfall,
       {{0, 50}, {0, 20}, {0, 20}, {0, 20}, {0, 20}},
       "0,0,100,50 110,0,100,20 110,25,100,20 110,50,100,20 0,55,100,20 "},
      {"a banner closes both",
       waterfall,
       {{0, 50}, {0, 20}, {210, 30}, {0, 20}},
       "0,0,100,50 110,0,100,20 0,55,210,30 0,90,100,20 "},
  };
  for (const Case& each : cases) {
    sizes = each.sizes;
    // The empty owner makes a pointer that frees nothing, as the fixture belongs to gtest.
    grid.adapter(std::shared_ptr<HostListAdapter>(std::shared_ptr<void>(), this)).grid(each.grid);
    phone.turn();
    EXPECT_EQ(seen(), each.seen) << each.name;
  }
  // Now the lines share the height: (200 - 7 - 7 - 10) / 2 = 88. The cell of 180 is higher than
  // one line and takes both, which have room for 88 + 10 + 88 = 186.
  grid.across();
  sizes = {{70, 88}, {70, 88}, {70, 180}, {70, 88}};
  grid.grid(two);
  phone.turn();
  EXPECT_EQ(seen(), "5,7,70,88 5,105,70,88 80,7,70,180 155,7,70,88 ") << "sideways";
}

// What is read stays where it is, also when cells change columns.
TEST_F(GridTest, keepsWhatIsRead) {
  struct Case {
    const char* name;
    std::function<void()> act;
    const char* seen;
  };
  const char* const before = "0,-10,100,30 110,-10,100,30 0,20,100,30 110,20,100,30 ";
  const Case cases[] = {
      {"a line above",
       [&] {
         sizes.resize(102, {0, 30}), grid.insertRows(0, 2);
       },
       before},
      {"one cell above",
       [&] {
         sizes.resize(101, {0, 30}), grid.insertRows(0);
       },
       before},
      {"a line less", [&] { sizes.resize(98), grid.deleteRows(2, 2); }, before},
      {"a reload", [&] { grid.reload(); }, before},
  };
  for (const bool waterfall : {false, true}) {
    grid.adapter(std::shared_ptr<HostListAdapter>(std::shared_ptr<void>(), this));
    grid.grid({.span = 2, .itemGap = 10, .waterfall = waterfall}).placeAt({0, 0, 210, 50});
    for (const Case& each : cases) {
      sizes.assign(100, {0, 30});
      grid.reload();
      grid.scrollToRow(20, false, Align::Start);
      phone.turn();
      // Row 20 starts at 10 * 30 = 300, so an offset of 310 cuts its line by 10 and puts the next
      // one at 20.
      grid.scrollTo(grid.offset() + 10);
      phone.turn();
      ASSERT_EQ(seen(), before) << each.name;
      // Row 22, the first of the second visible line. One cell inserted above moves it to the
      // other column, so its y is compared and not its x.
      const HostCell* const read = grid.visibleCells()[2];
      each.act();
      phone.turn();
      EXPECT_EQ(seen(), each.seen) << each.name;
      EXPECT_EQ(read->frameInWindow().y, 20) << each.name;
    }
  }
}

TEST_F(GridTest, asksForNoCellThatHasGoneWithoutAWord) {
  grid.adapter(std::shared_ptr<HostListAdapter>(std::shared_ptr<void>(), this)).grid({.span = 2, .itemGap = 10});
  sizes.assign(100, {0, 30});
  grid.reload();
  phone.turn();
  // The grid hears nothing of this, and `sizes.at` would throw for a row from 3 on.
  sizes.resize(3);
  grid.scrollTo(300);
  phone.advance(1);
  EXPECT_EQ(seen(), "0,0,100,30 110,0,100,30 0,30,100,30 ");
  EXPECT_TRUE(phone.errors.empty());
}

TEST_F(GridTest, mayLoseTheCellAboutWhichItAsks) {
  sizes.assign(3, {0, 30});
  whenAsked = [this](int row) {
    // Deletes row 2 while the grid is asking for its height. Two rows are left, so the condition
    // isn't met again.
    if (row == 2) sizes.pop_back(), grid.deleteRows(row);
  };
  grid.adapter(std::shared_ptr<HostListAdapter>(std::shared_ptr<void>(), this)).grid({.span = 2, .itemGap = 10});
  phone.turn();
  EXPECT_EQ(seen(), "0,0,100,30 110,0,100,30 ");
}

}  // namespace
}  // namespace kx
