/*
 * Builds small trees of views, lays them out and compares the frames with expected ones. The table
 * tests run through `check`, which gives each case a fresh box, lets the case fill it and compares
 * it with the text that `placesOf` makes of it. The later tests change a tree between layouts, ask
 * for sizes before a layout, or count how often a view measures its content. The expected numbers
 * rest on the fixed letter widths of the simulated font, so they can be worked out by hand.
 */
#include <gtest/gtest.h>

#include <sstream>

#include "platform/simulated/FixedFontMetrics.h"
#include "platform/views/HostLabel.h"
#include "platform/views/HostLinearLayout.h"

namespace kx {
namespace {

// Calls itself for children that hold something, so the brackets nest as the tree does. Frames are
// relative to the direct parent: in "0,12 30x12 (0,0 10x12 | ..." the inner view is at 0,0
// although its row starts at 12. The view passed in is not part of the text.
std::string placesOf(const HostView& view) {
  std::ostringstream text;
  for (const Ref<HostView>& child : view.children()) {
    const Rect frame = child->frame();
    text << (text.tellp() > 0 ? " | " : "");
    // Leaves out the frame and the children, so no expected text depends on what the frame of a
    // gone view holds.
    if (child->isGone()) {
      text << "gone";
      continue;
    }
    // The stream writes six significant digits by default, so a third of 50 reads 16.6667 in the
    // expected texts.
    text << frame.x << ',' << frame.y << ' ' << frame.width << 'x' << frame.height;
    if (!child->children().empty()) text << " (" << placesOf(*child) << ')';
  }
  return text.str();
}

// `build` takes the box as a plain HostView, so one table type serves both box classes; a case
// that needs more casts it back. `places` is compared as text, so its spaces and bars count.
struct Case {
  const char* name;
  std::function<void(HostView& box)> build;
  const char* places;
};

// In a box of 100 x 80 points. Letters are 5 wide at size 10, their lines 12 high.
template <class Box>
void check(std::initializer_list<Case> cases) {
  for (const Case& each : cases) {
    const Ref<Box> box = makeRef<Box>();
    // Before `build`, so that the case starts from a box of known size; the layout runs after it,
    // when the tree is complete.
    box->size(100, 80);
    each.build(*box);
    box->layoutNow();
    EXPECT_EQ(placesOf(*box), each.places) << each.name;
  }
}

// Without `lines` the text keeps to one line; `lines(0)` lets it break as often as it needs. 26
// letters want 130 points: in a box 100 wide they become 100x24 with it and 100x12 without.
HostLabel& addText(HostView& box, std::string_view text) { return box.add<HostLabel>().text(text).font(10); }

TEST(ViewLayout, placesEachChildByItself) {
  check<HostView>({
      {"at the top left", [](HostView& box) { box.add<HostView>().size(20, 10); }, "0,0 20x10"},
      {"at the edges that it is bound to",
       [](HostView& box) {
         box.add<HostView>().size(20, 10).left(5).top(7);
         box.add<HostView>().size(20, 10).right(5).bottom(7);
       },
       "5,7 20x10 | 75,63 20x10"},
      {"in the middle, shifted by the whole margin",
       [](HostView& box) {
         // Centred is (100 - 20) / 2 = 40 and (80 - 10) / 2 = 35. The number given to `centerX` or
         // `centerY` is added to that, and so is a margin in full, not by half: 6 on the left
         // gives 46, 2 at the bottom gives 33.
         box.add<HostView>().size(20, 10).center();
         box.add<HostView>().size(20, 10).centerX(8).centerY(-4);
         box.add<HostView>().size(20, 10).gravity({Align::Center, Align::Center}).margin({6, 0, 0, 2});
       },
       "40,35 20x10 | 48,31 20x10 | 46,33 20x10"},
      {"as its parent tells, unless it knows better",
       [](HostView& box) {
         box.contentGravity({Align::End, Align::Center});
         box.add<HostView>().size(20, 10);
         // `left` overrules the parent's gravity across only; downwards the view is still centred
         // at 35.
         box.add<HostView>().size(20, 10).left(3);
       },
       "80,35 20x10 | 3,35 20x10"},
      {"stretched between two edges",
       [](HostView& box) {
         box.add<HostView>().left(10).right(20).top(5).height(10);
         box.add<HostView>().left(10).right(20).top(5).bottom(5);
         // An explicit width wins over stretching, and then the right edge decides: 100 - 20 - 30
         // = 50.
         box.add<HostView>().left(10).right(20).width(30);
       },
       "10,5 70x10 | 10,5 70x70 | 50,0 30x0"},
      {"as large as its parent, less the margins",
       [](HostView& box) {
         // Insets go left, top, right, bottom: the inside is 100 - 1 - 3 = 96 wide and 80 - 2 - 4
         // = 74 high. Margins come off that again, which leaves 76x34 at 11,22.
         box.padding({1, 2, 3, 4});
         box.add<HostView>().fill();
         box.add<HostView>().fill().margin({10, 20, 10, 20});
       },
       "1,2 96x74 | 11,22 76x34"},
      {"out of its parent with a negative margin",
       [](HostView& box) {
         // A bottom margin of -30 pushes the lower edge to 110, so the view starts just where its
         // parent ends.
         box.add<HostView>().width(Dim::match()).height(30).bottom(-30);
         box.add<HostView>().fill().margin(Insets::all(-10));
       },
       "0,80 100x30 | -10,-10 120x100"},
      {"within its least and greatest size",
       [](HostView& box) {
         box.add<HostView>().minWidth(20).minHeight(10);
         box.add<HostView>().fill().maxWidth(50).maxHeight(300);
         // The limits also correct an explicit size: 20 is raised to 30 and 10 lowered to 5.
         box.add<HostView>().size(20, 10).minWidth(30).maxHeight(5);
         // The greatest width counts before the lines are broken: 40 points of text in 20 make two
         // lines, 24 high.
         addText(box, "abcdefgh").maxWidth(20).lines(0);
       },
       "0,0 20x10 | 0,0 50x80 | 0,0 30x5 | 0,0 20x24"},
      {"at an absolute place, until another is set",
       [](HostView& box) {
         // The order of the calls decides. `placeAt` comes last here and overrides both the size
         // and the edge; in the next line `right` ends the absolute place, and the size set
         // earlier holds again.
         box.add<HostView>().right(0).size(10, 10).placeAt({3, 4, 50, 60});
         box.add<HostView>().size(10, 10).placeAt({3, 4, 50, 60}).right(0);
       },
       "3,4 50x60 | 90,0 10x10"},
      {"gone gives up its room, hidden keeps it",
       [](HostView& box) {
         HostView& wraps = box.add<HostView>();
         wraps.add<HostView>().size(30, 10).hidden();
         wraps.add<HostView>().size(60, 60).gone();
       },
       "0,0 30x10 (0,0 30x10 | gone)"},
      {"turned and shifted, without effect on places",
       [](HostView& box) {
         box.add<HostView>().add<HostView>().size(20, 10).shift({5, 5}).scale(3).rotate(90);
       },
       "0,0 20x10 (0,0 20x10)"},
  });
}

TEST(ViewLayout, wrapsWhatItHolds) {
  check<HostView>({
      {"children with margins, and its padding",
       [](HostView& box) {
         // The first child reaches to 3 + 20 = 23 across and the second to 4 less than its height
         // of 20 would need: the larger sums, 23 and 20, each grow by 10 of padding to 33x30.
         HostView& wraps = box.add<HostView>().padding(Insets::all(5));
         wraps.add<HostView>().size(20, 10).left(3).top(4);
         wraps.add<HostView>().size(10, 20).margin({0, 0, 6, 0});
       },
       "0,0 33x30 (8,9 20x10 | 5,5 10x20)"},
      {"its text, in lines when there are too few points",
       [](HostView& box) {
         addText(box, "abcd");
         addText(box, "abcdefghijklmnopqrstuvwxyz").lines(0);
         addText(box, "abcdefghijklmnopqrstuvwxyz");
       },
       "0,0 20x12 | 0,0 100x24 | 0,0 100x12"},
      {"children that match follow the others",
       [](HostView& box) {
         // Matching children have no say in the width, which the plain view sets to 20. Only then
         // can the text of 40 points break into two lines, and their height of 24 becomes that of
         // the box and of the view that fills it.
         HostView& wraps = box.add<HostView>();
         wraps.add<HostView>().fill();
         addText(wraps, "abcdefgh").lines(0).width(Dim::match());
         wraps.add<HostView>().size(20, 10);
       },
       "0,0 20x24 (0,0 20x24 | 0,0 20x24 | 0,0 20x10)"},
      {"only one side",
       [](HostView& box) {
         HostView& wraps = box.add<HostView>().width(50);
         addText(wraps, "abcdefghijkl").lines(0).right(0);
       },
       "0,0 50x24 (0,0 50x24)"},
      {"children at absolute places",
       [](HostView& box) {
         box.add<HostView>().add<HostView>().placeAt({10, 10, 20, 20});
       },
       "0,0 30x30 (10,10 20x20)"},
  });
}

TEST(ViewLayout, putsChildrenInARow) {
  check<HostLinearLayout>({
      {"downwards, with margins and gaps",
       [](HostView& box) {
         // The gap counts between views that take part: 3 + 10 + 2 = 15 for the third, since the
         // gone one adds neither height nor gap, then 15 + 10 + 5 + 2 = 32 for the last.
         static_cast<HostLinearLayout&>(box).gap(2);
         box.add<HostView>().size(20, 10).top(3);
         box.add<HostView>().size(20, 10).gone();
         box.add<HostView>().size(20, 10).right(4).marginBottom(5);
         box.add<HostView>().size(20, 10).centerX();
       },
       "0,3 20x10 | gone | 76,15 20x10 | 40,32 20x10"},
      {"the run as a whole has its place",
       [](HostView& box) {
         // Downwards the gravity moves the run of 20 points as one, to (80 - 20) / 2 = 30. Across,
         // each child is placed by itself, so `left(0)` can differ from its neighbour.
         box.contentGravity({Align::End, Align::Center});
         box.add<HostView>().size(20, 10);
         box.add<HostView>().size(30, 10).left(0);
       },
       "80,30 20x10 | 0,40 30x10"},
      {"what matches takes all that is left when its turn comes",
       [](HostView& box) {
         box.add<HostView>().size(20, 10);
         // Measured in order, it gets 80 - 10 = 70 and leaves nothing. The view after it keeps its
         // fixed height and so lies below the box, at 80.
         box.add<HostView>().fill();
         box.add<HostView>().size(20, 10);
       },
       "0,0 20x10 | 0,10 100x70 | 0,80 20x10"},
      {"higher priorities are measured first",
       [](HostView& box) {
         box.add<HostView>().fill();
         // Changes the order of measuring, not the order in the row: its 10 points are taken
         // first, and the view above fills the other 70.
         box.add<HostView>().size(20, 10).priority(1);
       },
       "0,0 100x70 | 0,70 20x10"},
      {"weights share what is left",
       [](HostView& box) {
         // Fixed sizes and margins come off first: 80 - 20 - 10 = 50, shared as 16.6667 and
         // 33.3333. A weight says nothing about the other direction, so this empty view is 0 wide.
         box.add<HostView>().weight(1);
         box.add<HostView>().size(20, 20).margin({0, 5, 0, 5});
         box.add<HostView>().weight(2).width(Dim::match());
       },
       "0,0 0x16.6667 | 0,21.6667 20x20 | 0,46.6667 100x33.3333"},
      {"absolute places stay out of the row",
       [](HostView& box) {
         box.add<HostView>().placeAt({50, 50, 10, 10});
         box.add<HostView>().size(20, 10);
       },
       "50,50 10x10 | 0,0 20x10"},
  });
  check<HostLinearLayout>({
      {"a badge keeps its width while the text is cut",
       [](HostView& box) {
         // The badge is measured first and takes 30 + 4, so the text has to do with 66 points and
         // ends up 60 wide. The row then wraps 60 + 4 + 30 = 94.
         HostLinearLayout& row = box.add<HostLinearLayout>().across();
         addText(row, "a long name that is cut").centerY();
         row.add<HostView>().size(30, 20).left(4).priority(1);
       },
       "0,0 94x20 (0,4 60x12 | 64,0 30x20)"},
      {"wraps the longest and the sum",
       [](HostView& box) {
         // The first child with its margin sets the inner width of 22; the matching ones follow
         // it. At that width the text needs two lines, so the height is 10 + 1 + 24 and 2 of
         // padding.
         HostLinearLayout& column = box.add<HostLinearLayout>().padding(Insets::all(1));
         column.add<HostView>().size(20, 10).left(2);
         column.add<HostView>().height(1).width(Dim::match());
         addText(column, "abcdefgh").lines(0).width(Dim::match());
       },
       "0,0 24x37 (3,1 20x10 | 1,11 22x1 | 1,12 22x24)"},
      {"weights add to what a wrapped row holds",
       [](HostView& box) {
         // The texts need 10 and 20 points; the 20 that are left up to the least width are split
         // evenly and added, giving 20 and 30. The narrow row below has nothing left over, so its
         // weights change nothing.
         HostLinearLayout& row = box.add<HostLinearLayout>().across().minWidth(50);
         addText(row, "ab").weight(1);
         addText(row, "abcd").weight(1);
         HostLinearLayout& narrow = box.add<HostLinearLayout>().across();
         addText(narrow, "ab").weight(1);
         addText(narrow, "abcd").weight(1);
       },
       "0,0 50x12 (0,0 20x12 | 20,0 30x12) | 0,12 30x12 (0,0 10x12 | 10,0 20x12)"},
      {"a weighted column measures its lines by its share",
       [](HostView& box) {
         // The column gets the 80 points beside the fixed view, and its texts match that share,
         // not their own widths. Its height of 24 is then centred in 40, at 8.
         HostLinearLayout& row = box.add<HostLinearLayout>().across().size(100, 40);
         row.add<HostView>().size(20, 20);
         HostLinearLayout& column = row.add<HostLinearLayout>().weight(1).centerY();
         addText(column, "ab").width(Dim::match());
         addText(column, "abcd").width(Dim::match());
       },
       "0,0 100x40 (0,0 20x20 | 20,8 80x24 (0,0 80x12 | 0,12 80x12))"},
      {"what matches a wrapped row gets the rest of it",
       [](HostView& box) {
         HostLinearLayout& row = box.add<HostLinearLayout>().across().minWidth(50);
         row.add<HostView>().fill();
         row.add<HostView>().size(20, 10);
       },
       "0,0 50x10 (0,0 30x10 | 30,0 20x10)"},
  });
}

// Whatever changes, the tree stands afterwards as if it had been built so.
TEST(ViewLayout, followsChangesAtAnyDepth) {
  // The members depend on their order: each reference is made from one declared before it. They
  // point into the tree that `root` holds.
  struct Tree {
    Ref<HostView> root = makeRef<HostView>();
    HostLinearLayout& column = root->size(200, 200).add<HostLinearLayout>().padding(Insets::all(1));
    HostView& fixed = column.add<HostView>().size(60, 40);
    HostLinearLayout& row = fixed.add<HostLinearLayout>().across().right(0);
    HostLabel& name = addText(row, "abcd");
    HostView& badge = row.add<HostView>().size(10, 10);
    HostLabel& below = addText(column, "abcdefgh").lines(0).width(Dim::match());
  };
  using Change = std::function<void(Tree&)>;
  // The changes build on each other, so their order matters: the badge is moved back before it
  // leaves, and later entries don't touch it again. A new change must work on a tree that has had
  // those above it.
  const std::pair<const char*, Change> changes[] = {
      {"a text", [](Tree& tree) { tree.name.text("abcdef"); }},
      {"a font", [](Tree& tree) { tree.name.font(20); }},
      {"a new view", [](Tree& tree) { tree.row.add<HostView>().size(5, 30); }},
      {"one that is gone", [](Tree& tree) { tree.badge.gone(); }},
      {"an order", [](Tree& tree) { tree.badge.sendToBack(); }},
      {"one that leaves", [](Tree& tree) { tree.badge.removeFromParent(); }},
      {"a box that now wraps", [](Tree& tree) { tree.fixed.wrap(); }},
      {"the text in it afterwards", [](Tree& tree) { tree.name.text("a"); }},
      {"what stands beside it", [](Tree& tree) { tree.below.width(Dim::wrap()); }},
      {"a direction", [](Tree& tree) { tree.row.across(false); }},
      {"a text in what is gone", [](Tree& tree) { tree.row.gone(), tree.name.text("abcdefghi"); }},
      {"which comes back", [](Tree& tree) { tree.row.gone(false); }},
      {"the size of all", [](Tree& tree) { tree.root->size(20, 100); }},
  };
  Tree changed;
  changed.root->layoutNow();
  // `changed` is one tree that is laid out after each change, while `built` gets the first `count`
  // changes at once and is laid out a single time. A measurement that was kept too long would show
  // up as a difference between the two.
  for (std::size_t count = 1; count <= std::size(changes); ++count) {
    changes[count - 1].second(changed);
    changed.root->layoutNow();
    Tree built;
    for (std::size_t i = 0; i < count; ++i) changes[i].second(built);
    built.root->layoutNow();
    EXPECT_EQ(placesOf(*changed.root), placesOf(*built.root)) << changes[count - 1].first;
  }
}

TEST(ViewLayout, knowsSizesBeforeTheLayoutWhereItCan) {
  const Ref<HostView> box = makeRef<HostView>();
  HostView& fixed = box->add<HostView>().size(20, 10);
  HostLabel& text = addText(*box, "abcd");
  // A fixed size is known at once, whereas a label that wraps has none until a layout; its natural
  // size can still be asked for.
  EXPECT_EQ(fixed.size(), (Size{20, 10}));
  EXPECT_EQ(text.size(), Size());
  EXPECT_EQ(text.naturalSize(), (Size{20, 12}));
  // With 10 points, two letters fit in a line, so four letters need two lines.
  EXPECT_EQ(text.lines(0).naturalSize(10), (Size{10, 24}));

  box->size(300, 300).padding(Insets::all(5));
  // The text is the higher one and both are 20 wide: 20x12 and 5 of padding on each side, without
  // regard to the 300x300.
  EXPECT_EQ(box->naturalSize(), (Size{30, 22})) << "whatever size it has been given";
  box->layoutNow();
  EXPECT_EQ(box->size(), (Size{300, 300}));
  text.text("abcdefgh");
  // Back from a fixed size to what the content needs: eight letters are 40 wide, with padding 50.
  // A result kept from the question above would still say 30.
  box->wrap().layoutNow();
  EXPECT_EQ(box->size(), (Size{50, 22})) << "asking for the natural size must not hide later changes";
}

// Counts how often a layout asks for its content, whose size is constant, so a repeated question
// can't show in the frames but shows here.
class Counting : public Chained<Counting, HostView> {
 public:
  int measured = 0;
  Size measureContent(Size) override { return ++measured, Size{20, 10}; }
};

// Boxes in boxes, as deep as real pages go and deeper. `height`: of the outermost.
std::vector<Counting*> addNested(HostLinearLayout& outermost, double height) {
  outermost.size(300, height);
  HostView* in = &outermost;
  std::vector<Counting*> views;
  for (int depth = 0; depth < 30; ++depth) {
    HostLinearLayout& deeper = in->add<HostLinearLayout>();
    deeper.add<HostView>().width(Dim::match()).height(1);
    views.push_back(&deeper.add<Counting>());
    in = &deeper;
  }
  return views;
}

TEST(ViewLayout, measuresOnlyWhatChanged) {
  const Ref<HostLinearLayout> root = makeRef<HostLinearLayout>();
  const std::vector<Counting*> views = addNested(*root, 1000);
  root->layoutNow();
  for (const Counting* view : views) ASSERT_EQ(view->measured, 1) << "once, however deep it lies";
  root->layoutNow();
  // Its new padding changes the sums of the boxes around it, yet the other counters must stay at
  // 1.
  views[20]->padding(Insets::all(2));
  root->layoutNow();
  for (std::size_t i = 0; i < views.size(); ++i) EXPECT_EQ(views[i]->measured, i == 20 ? 2 : 1) << i;

  const Ref<HostLinearLayout> tooSmall = makeRef<HostLinearLayout>();
  // 100 points are used up after about nine levels, so the deeper boxes are measured with too
  // little room. Measuring twice per level would multiply to 2 to the power of the depth; the
  // bound of 30 rules that out.
  const std::vector<Counting*> squeezed = addNested(*tooSmall, 100);
  tooSmall->layoutNow();
  for (const Counting* view : squeezed) EXPECT_LE(view->measured, 30) << "not twice as often with each box around it";
}

}  // namespace
}  // namespace kx
