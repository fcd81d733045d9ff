/*
 * Checks labels and image views by what they paint into a recording painter, as lines of text with
 * place, size and look. Pictures come from a recorded source that can be told their sizes, to miss
 * some or to be slow. The cases in a table may share one view and build on each other, so their
 * order matters. `phone.turn()` lets layout and posted news happen before anything is compared.
 */
#include "platform/views/HostLabel.h"

#include <gmock/gmock.h>

#include "platform/services/HostEmotes.h"
#include "platform/simulated/RecordedPainter.h"
#include "platform/simulated/RecordedPictures.h"
#include "platform/simulated/TestHost.h"
#include "platform/views/HostImageView.h"

namespace kx {
namespace {

using testing::ElementsAre;

struct LabelTest : testing::Test {
  TestHost phone;
  PageWindow& window = phone.openEmpty({400, 100}).window();

  // Paints the whole window into a new recorder, whatever has changed, so the lines are all that
  // is on show.
  std::vector<std::string> painted() {
    phone.turn();
    RecordedPainter painter;
    window.paint(painter, {0, 0, 400, 100});
    return painter.lines();
  }
};

TEST_F(LabelTest, paintsItsTextInItsBox) {
  // The padding leaves 50 points across, room for ten Latin letters of 5.
  HostLabel& label = window.add<HostLabel>().font(10).size(60, 20).padding({5, 0, 5, 0});
  struct Case {
    const char* name;
    std::function<void()> change;
    std::vector<std::string> painted;
  };
  // Each case keeps what the ones before have set, such as the alignment and the white. "ab" is 10
  // wide, so at the end it starts at 5 + 50 - 10 = 45, and in the middle of its height at (20 -
  // 12) / 2 = 4. Of fifteen letters nine stay, as the ellipsis needs the tenth place. Two lines
  // are 24 high, more than the box, and begin at its top.
  const Case cases[] = {
      {"in the middle of its height", [&] { label.text("ab"); }, {"text 5,4 10x12 \"ab\" 10 (0,0,0)"}},
      {"at the side that it is aligned to", [&] { label.align(Align::End); }, {"text 45,4 10x12 \"ab\" 10 (0,0,0)"}},
      {"another colour", [&] { label.color(white()); }, {"text 45,4 10x12 \"ab\" 10 (255,255,255)"}},
      {"a colour across",
       [&] {
         label.gradientText({black(), white()});
       },
       {"text 45,4 10x12 \"ab\" 10 across (0,0,0) (255,255,255)"}},
      {"runs of their own look",
       [&] { label.gradientText({}).text(StyledText().add("a").add("b", Color(9, 9, 9), 20, Weight::Bold)); },
       {"text 40,7.5 5x12 \"a\" 10 (255,255,255)", "text 45,-2 10x24 \"b\" 20 bold (9,9,9)"}},
      {"a text that is too long",
       [&] { label.text("abcdefghijklmno"); },
       {"text 5,4 45x12 \"abcdefghi\" 10 (255,255,255)", "text 50,4 5x12 \"…\" 10 (255,255,255)"}},
      {"in more lines",
       [&] { label.lines(2).text("abcdefghijk").align(Align::Center); },
       {"text 5,0 50x12 \"abcdefghij\" 10 (255,255,255)", "text 27.5,12 5x12 \"k\" 10 (255,255,255)"}},
      {"no text", [&] { label.text(""); }, {}},
  };
  for (const Case& each : cases) {
    each.change();
    EXPECT_EQ(painted(), each.painted) << each.name;
  }
}

TEST_F(LabelTest, picturesStandAmongTheWords) {
  phone.host.emotes.icon = [](HostImageView& view, std::string_view emote) {
    if (emote != "[笑]") return false;
    view.image("smile");
    return true;
  };
  HostLabel& label = window.add<HostLabel>().font(10).emotes().text("a[笑]b[哭]");
  // The face is 1.3 times the font, so the words after it begin at 5 + 13 = 18. The refused code
  // stays in the text, at 5 + 5 + 10 + 5 = 25 points.
  EXPECT_THAT(painted(), ElementsAre("text 0,0.5 5x12 \"a\" 10 (0,0,0)", "picture 5,0 13x13 smile fit",
                                     "text 18,0.5 25x12 \"b[哭]\" 10 (0,0,0)"));
  EXPECT_EQ(label.shownText(), "a[笑]b[哭]");

  // From here a picture stays loading until it is settled by hand.
  phone.pictures.slow = true;
  label.text(StyledText("a").addPicture("coin", {10, 10}));
  phone.turn();
  // Forgets the damage done by the new text, so that what is found below comes from painting or
  // from the picture.
  window.takeDamage();
  painted(), painted();
  EXPECT_EQ(std::count(phone.pictures.asked.begin(), phone.pictures.asked.end(), "coin"), 1)
      << "painting asks for nothing";
  EXPECT_TRUE(window.takeDamage().empty());
  phone.pictures.settle("coin");
  EXPECT_FALSE(window.takeDamage().empty()) << "it is painted when it has come";
}

struct ImageTest : LabelTest {
  std::string log;
  std::function<void(bool)> say = [this](bool ok) { log += ok ? "ok " : "missing "; };
  std::string heard() { return std::exchange(log, ""); }
};

TEST_F(ImageTest, takesItsRoomWhenThePictureHasCome) {
  phone.pictures.sizes = {{"wide", {200, 50}}};
  struct Case {
    const char* name;
    std::function<void(HostImageView&)> build;
    Size size;
  };
  // The picture is four times as wide as high, which gives the missing side in each case but the
  // last, where both are set.
  const Case cases[] = {
      {"its own size", [](HostImageView&) {}, {200, 50}},
      {"one known side gives the other", [](HostImageView& view) { view.width(100); }, {100, 25}},
      {"either of them", [](HostImageView& view) { view.height(25); }, {100, 25}},
      {"within its greatest size", [](HostImageView& view) { view.maxWidth(40); }, {40, 10}},
      {"a given size", [](HostImageView& view) { view.size(10, 10); }, {10, 10}},
  };
  for (const Case& each : cases) {
    HostImageView& view = window.add<HostImageView>().image("wide");
    each.build(view);
    phone.turn();
    EXPECT_EQ(view.size(), each.size) << each.name;
  }
}

TEST_F(ImageTest, tellsOnceHowEachAddressEnded) {
  phone.pictures.missing = {"lost"};
  HostImageView& view = window.add<HostImageView>().size(10, 10).onLoaded(say).image("a");
  EXPECT_EQ(heard(), "") << "never within the call";
  phone.turn();
  EXPECT_EQ(heard(), "ok ");
  view.image("a");
  const Ref<HostView> kept(view);
  // The reference keeps the view alive while it has no parent. Entering the window looks the
  // picture up again, finds the same one and stays silent.
  kept->removeFromParent();
  window.insert(kept);
  phone.turn();
  EXPECT_EQ(heard(), "") << "it is the same picture still";
  // Both addresses are set before the turn, so the news of the first finds another picture in the
  // view and is dropped.
  view.image("b").image("lost");
  phone.turn();
  EXPECT_EQ(heard(), "missing ") << "only the last address counts";
  phone.pictures.missing = {};
  // The address is unchanged, but a missing picture is asked for again.
  view.image("lost");
  phone.turn();
  EXPECT_EQ(heard(), "ok ") << "another try";
  view.onLoaded(say);
  phone.turn();
  EXPECT_EQ(heard(), "ok ") << "also who asks late";
  // With no address there is no picture, so nothing is told and nothing painted.
  view.image("");
  phone.turn();
  EXPECT_EQ(heard(), "");
  EXPECT_THAT(painted(), ElementsAre());
}

TEST_F(ImageTest, followsTheAppearance) {
  HostImageView& view = window.add<HostImageView>().size(10, 10).image("sun", "moon").corner(5).blur(2);
  EXPECT_THAT(painted(), ElementsAre("picture 0,0 10x10 sun blur 2 round 5"));
  phone.host.system.dark = true;
  // Setting the flag alone changes nothing in the view; this makes it look up its picture again.
  window.changeAppearance();
  EXPECT_THAT(painted(), ElementsAre("picture 0,0 10x10 moon blur 2 round 5"));
  // A single address also clears the dark one, so the old dark picture is gone although the
  // appearance is still dark.
  view.image("one for both");
  EXPECT_THAT(painted(), ElementsAre("picture 0,0 10x10 one for both blur 2 round 5"));
}

}  // namespace
}  // namespace kx
