/*
 * Tests HostFiles on a real folder in the temporary directory. The fixture surrounds the app's
 * folder with things that must stay out of reach and puts links in it that lead out, to nothing
 * and to a folder inside. The first test checks which paths are accepted, the second what
 * creating, moving and removing do to the disk; codeOf runs the loop to collect each answer.
 */
#include "platform/services/HostFiles.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>

#include "platform/time/Loop.h"

using namespace kx;
namespace fs = std::filesystem;

namespace {

struct HostFilesTest : testing::Test {
  // One level above the app's folder, so that there is an outside to protect. It has to be
  // declared before `root`, and `root` and `loop` before `files`, which are made from them.
  const fs::path outer = fs::temp_directory_path() / ("files-" + std::to_string(getpid()));
  const std::string root = outer / "app";
  Loop loop;
  Lifetime life;
  HostFiles files{loop, root};

  HostFilesTest() {
    fs::create_directories(root + "/inner");
    // Its path begins with the same letters as the app's folder, which a plain comparison of texts
    // would accept.
    fs::create_directory(outer / "app-other");
    write(outer / "secret", "s");
    fs::create_symlink(outer, root + "/out");
    fs::create_symlink(outer / "not there", root + "/nowhere");
    fs::create_symlink("inner", root + "/in");
  }
  // Removes the links themselves, not what they lead to.
  ~HostFilesTest() override { fs::remove_all(outer); }

  static void write(const fs::path& file, std::string_view text) { std::ofstream(file) << text; }
  static std::string read(const fs::path& file) {
    std::ifstream in(file);
    return {std::istreambuf_iterator<char>(in), {}};
  }
  // The answer's code, which must come on a later turn.
  int codeOf(auto ask) {
    // 99 is none of the codes, so it shows that no answer has come yet.
    int got = 99;
    ask([&got](int code, const std::string&) { got = code; });
    EXPECT_EQ(got, 99);
    loop.runUntil(loop.now());
    return got;
  }
  int remove(std::string_view path) {
    return codeOf([&](auto done) { files.remove(path, life, done); });
  }
  int move(std::string_view from, std::string_view to) {
    return codeOf([&](auto done) { files.move(from, to, life, done); });
  }
};

TEST_F(HostFilesTest, pathsStayInTheFolder) {
  struct Case {
    std::string path, place;
  };
  for (const Case& c : {
           Case{"file://a/b.mp4", "/a/b.mp4"},
           {"file:///a//./b", "/a/b"},
           {"file://a/../b", "/b"},
           {"file://", ""},
           {root, ""},
           {root + "/a", "/a"},
           {"file://" + root + "/a", "/a"},
           {"file://in/x", "/in/x"},
           {"file://..", "refused"},
           {"file://a/../../secret", "refused"},
           {root + "/../secret", "refused"},
           {root + "-other/x", "refused"},
           {"/etc/passwd", "refused"},
           {"a", "refused"},
           {"", "refused"},
           {"file://out/secret", "refused"},
           {"file://out", "refused"},
           {"file://in/../out/secret", "refused"},
           {"file://nowhere", "refused"},
           {std::string("file://a\0b", 10), "refused"},
       }) {
    const auto place = files.placeOf(c.path);
    EXPECT_EQ(place.value_or("refused"), c.place == "refused" ? c.place : root + c.place) << c.path;
  }
  EXPECT_FALSE(files.exists("file://out/secret"));
  for (const std::string path : {"file://", "file://a/..", "file://out", "file://../app"}) {
    EXPECT_EQ(remove(path), HostFiles::Refused) << path;
    EXPECT_EQ(move(path, "file://b"), HostFiles::Refused) << path;
    EXPECT_EQ(move("file://inner", path), HostFiles::Refused) << path;
  }
  EXPECT_TRUE(files.exists("file://inner"));
  EXPECT_EQ(read(outer / "secret"), "s");
}

TEST_F(HostFilesTest, createsMovesAndRemoves) {
  EXPECT_EQ(codeOf([&](auto done) { files.create("file://new/deep/.nomedia", life, done); }), HostFiles::Success);
  EXPECT_TRUE(files.exists(files.root() + "/new/deep/.nomedia"));
  write(root + "/kept", "text");
  EXPECT_EQ(codeOf([&](auto done) { files.create("file://kept", life, done); }), HostFiles::Success);
  EXPECT_EQ(read(root + "/kept"), "text");
  // "kept" is a file, so no folder can be made in its place.
  EXPECT_EQ(codeOf([&](auto done) { files.create("file://kept/below", life, done); }), HostFiles::Failed);

  write(root + "/a.tmp", "movie");
  EXPECT_EQ(move("file://a.tmp", "file://new/deep"), HostFiles::Success);  // over a folder with files
  EXPECT_EQ(read(root + "/new/deep"), "movie");
  // The source is looked for before the target is touched, so "kept" still has its text below.
  EXPECT_EQ(move("file://missing", "file://kept"), HostFiles::Failed);
  // "new" is put aside with the source in it, the move fails, and "new" is put back with its
  // content.
  EXPECT_EQ(move("file://new/deep", "file://new"), HostFiles::Failed);  // what is moved lies in what would go
  EXPECT_EQ(read(root + "/new/deep"), "movie");
  EXPECT_EQ(read(root + "/kept"), "text");

  write(root + "/inner/x", "");
  EXPECT_EQ(remove("file://in"), HostFiles::Success);  // the link alone
  EXPECT_TRUE(files.exists("file://inner/x"));
  EXPECT_EQ(remove("file://inner"), HostFiles::Success);
  EXPECT_FALSE(files.exists("file://inner"));
}

}  // namespace
