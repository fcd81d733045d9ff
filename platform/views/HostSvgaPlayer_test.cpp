/*
 * Runs the player on a simulated phone and checks what a page hears and sees of it, then gives
 * written files to the loader and the reader. The player's cases share a fixture that gathers the
 * reports in one string, while the test itself moves the clock with advance() and turn(). The file
 * cases need no player: they look at the movie that comes out, or at its absence.
 */
#include "platform/views/HostSvgaPlayer.h"

#include <gmock/gmock.h>

#include "platform/simulated/RecordedPictures.h"
#include "platform/simulated/SvgaWriter.h"
#include "platform/simulated/TestHost.h"
#include "platform/views/Animator.h"
#include "platform/views/SvgaMovie.h"
#include "platform/views/SvgaMovies.h"
#include "platform/views/SvgaPath.h"

namespace kx {
namespace {

using testing::HasSubstr;

// `life` is declared last and so goes first: the handlers are cut off before the log they write
// to, and before the phone takes its views down.
class SvgaTest : public testing::Test {
 protected:
  SvgaTest() {
    phone.host.movies.lengths["short"] = 0.5;
    // A length of 0 stands for a movie that cannot be loaded; "short" takes half a second a loop.
    phone.host.movies.lengths["broken"] = 0;
    player.onLoaded(life, [this] { log += "loaded "; });
    player.onFinished(life, [this](bool ok) { log += ok ? "end " : "failed "; });
  }
  // Empties the log as well, so each case starts from nothing.
  std::string heard() { return std::exchange(log, ""); }

  TestHost phone;
  PageHost& page = phone.openEmpty();
  HostSvgaPlayer& player = page.window().add<HostSvgaPlayer>(page);
  std::string log;
  Lifetime life;
};

TEST_F(SvgaTest, tellsOneEndForEachPlay) {
  struct Case {
    const char* name;
    std::function<void()> act;
    const char* heard;
  };
  const Ref<HostView> kept(player);  // also when it is silenced
  // The order matters. The cases share one player and its settings: "followed by another" ends
  // because loops(1) is still set from before, and "gone" comes last because silencing takes the
  // handlers away.
  const Case cases[] = {
      {"once", [&] { player.loops(1).play("short"); }, "loaded end "},
      {"three times",
       [&] {
         // Three loops take 1.5 s, so at 1.4 it must still play; the advance after each case
         // brings the end.
         player.loops(3).play("short"), phone.advance(1.4);
         EXPECT_TRUE(player.playing());
       },
       "loaded end "},
      {"nothing there", [&] { player.loops(1).play("broken"); }, "failed "},
      {"no address", [&] { player.play(""); }, "failed "},
      {"stopped", [&] { player.play("short"), phone.turn(), player.stop(); }, "loaded "},
      {"followed by another", [&] { player.play("broken"), player.play("short"); }, "loaded end "},
      {"endless",
       [&] {
         player.loops(HostSvgaPlayer::Forever).play("short"), phone.advance(60);
         EXPECT_TRUE(player.playing());
         player.stop();
       },
       "loaded "},
      {"gone", [&] { player.loops(1).play("short"), phone.turn(), silence(player); }, "loaded failed "},
  };
  for (const Case& each : cases) {
    each.act();
    phone.advance(2);
    EXPECT_EQ(heard(), each.heard) << each.name;
    EXPECT_FALSE(player.playing()) << each.name;
  }
}

// Else the phone would paint for ever what nobody can see.
TEST_F(SvgaTest, asksForNoFramesWhileItStandsInNoWindow) {
  const Ref<HostView> kept(player);
  // Gives the animator one frame before asking whether it still has work, so a watch that was
  // dropped shows up as idle.
  const auto moves = [this] {
    phone.advance(0.1);
    phone.host.animator.frame(phone.host.loop.now());
    return phone.host.animator.busy();
  };
  player.play("short");
  EXPECT_TRUE(moves());
  player.removeFromParent();
  EXPECT_FALSE(moves());
  // Out of the window it still counts as playing; the insertion below has to take the frames up
  // again without a new play().
  EXPECT_TRUE(player.playing());
  page.window().insert(kept);
  EXPECT_TRUE(moves());
  player.stop();
  EXPECT_FALSE(moves());
}

TEST_F(SvgaTest, showsItsFirstPictureAtOnce) {
  player.placeAt({10, 10, 50, 50});
  phone.turn();
  // Throws away the damage of placing the view, so that what is found later comes from the play.
  page.window().takeDamage();
  // The first frame is number 0, which m_frame holds already: showNow() sees no change, and the
  // repaint has to come from loaded().
  player.play("short");
  phone.turn();
  EXPECT_EQ(page.window().takeDamage(), (Rect{10, 10, 50, 50})) << "some have no other";
}

TEST(SvgaFile, isDrawnWithItsPicturesTextsAndShapes) {
  SvgaWriter file(200, 100, 10, 20);  // ten frames a second, two seconds
  file.picture("face", "png bytes");
  file.sprite("face", {.moveBy = 5, .layout = {0, 0, 40, 40}});
  file.sprite("name", {.layout = {0, 50, 200, 20}});

  // Answers within load() itself, so that the pictures are all the movie still waits for.
  struct OneFile : MovieSource {
    explicit OneFile(std::string itsBytes) : bytes(std::move(itsBytes)) {}
    void load(const std::string&, Done done) override { done(bytes); }
    std::string bytes;
  };
  // Hands out pictures that are not settled yet. The weak pointer leaves their ownership to the
  // loader, and lock() below proves that it holds on to them.
  struct SlowPictures : PictureSource {
    PicturePtr find(std::string_view) override { return nullptr; }
    PicturePtr decode(std::string_view) override {
      const auto made = std::make_shared<Picture>();
      last = made;
      return made;
    }
    std::weak_ptr<Picture> last;
  };
  TestHost phone;
  SlowPictures pictures;
  SvgaMovies movies(phone.host.loop, pictures, std::make_unique<OneFile>(file.bytes()));
  Lifetime life;
  std::shared_ptr<const SvgaMovie> movie;
  movies.load("any", life, [&](SvgaMovies::Movie read) { movie = std::move(read); });
  phone.turn();
  EXPECT_FALSE(movie) << "grey boxes would stand in for its pictures";
  const std::shared_ptr<Picture> face = pictures.last.lock();
  ASSERT_TRUE(face);
  face->state = Picture::Ready;
  // The list is taken out first, so a callback may change whenSettled while the loop runs.
  for (const auto& tell : std::exchange(face->whenSettled, {})) tell();
  phone.turn();
  ASSERT_TRUE(movie);
  EXPECT_EQ(movie->size, (Size{200, 100}));
  EXPECT_EQ(movie->frames, 20);
  EXPECT_EQ(movie->seconds, 2);
  ASSERT_EQ(movie->sprites.size(), 2u);
  // Moved by 5 a frame, so 3 * 5 at frame 3.
  EXPECT_EQ(movie->sprites[0].frames[3].transform.tx, 15);
  // At ten frames a second 0.35 s lies in frame 3; 2.05 s is already 0.05 s into the second loop.
  EXPECT_EQ(movie->frameAt(0.35), 3);
  EXPECT_EQ(movie->frameAt(2.05), 0);
}

// Strangers' files: each of these once took minutes, or the program's life.
TEST(SvgaFile, givesNothingWhenItIsBrokenOrAbsurd) {
  const auto make = [] { return SvgaWriter(200, 100, 10, 1); };
  const std::string whole = make().bytes();
  // The whole file has to pass, else the failure of its half would prove nothing.
  EXPECT_TRUE(readSvga(whole));
  EXPECT_FALSE(readSvga(whole.substr(0, whole.size() / 2))) << "cut short";

  SvgaWriter pictures = make(), sprites = make();
  // Empty entries take few bytes each, so it is their number, not their content, that is put to
  // the test.
  for (int i = 0; i < 1'000'000; ++i) pictures.add(3, "");
  EXPECT_FALSE(readSvga(pictures.bytes())) << "a million empty pictures";
  for (int i = 0; i < 1'000'000; ++i) sprites.add(4, "");
  EXPECT_FALSE(readSvga(sprites.bytes())) << "a million empty sprites";
  // A negative width gives an empty path rather than a twisted one.
  EXPECT_TRUE(roundedPath({0, 0, -5, 5}, 2).steps.empty());
}

}  // namespace
}  // namespace kx
