/*
 * Checks what the store promises by opening it again and again: a new `TextStore` on the same path
 * plays a restart or a second window. The cases cover awkward texts, a write that fails or is cut
 * short, two stores that change overlapping keys, two threads that write at once, and a path that
 * can't be read. The fixture names its folder by process, so that parallel runs don't meet, and
 * removes it afterwards.
 */
#include "platform/services/TextStore.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <thread>

using namespace kx;
namespace fs = std::filesystem;

namespace {

struct TextStoreTest : testing::Test {
  const fs::path folder = fs::temp_directory_path() / ("store-" + std::to_string(getpid()));
  // The fixture doesn't create `kept`, so the store has to on its first write.
  const std::string file = folder / "kept" / "texts.json";
  ~TextStoreTest() override { fs::remove_all(folder); }
};

TEST_F(TextStoreTest, textsSurviveARestart) {
  const std::string cut = "好\xe5\xa5";  // a broken character must not cost the other texts
  {
    TextStore store(file);
    store.set("name", "星\n\"星\"");
    store.set("empty", "");
    store.set("gone", "x");
    store.remove("gone");
    store.set("cut", cut);
    EXPECT_EQ(store.get("cut"), cut);
  }
  TextStore store(file);
  EXPECT_EQ(store.get("name"), "星\n\"星\"");
  EXPECT_EQ(store.get("empty", "otherwise"), "");
  EXPECT_EQ(store.get("cut"), "好");
  EXPECT_EQ(store.get("gone"), std::nullopt);
  EXPECT_EQ(store.get("gone", "otherwise"), "otherwise");
  EXPECT_EQ(fs::status(file).permissions(), fs::perms::owner_read | fs::perms::owner_write);
}

TEST_F(TextStoreTest, aWriteThatBreaksOffLosesNothing) {
  // The temporary is gone at the end of its statement, so the next store must take its texts from
  // the file.
  TextStore(file).set("coins", "5");
  fs::create_directory(file + ".new");  // so that the next write fails
  TextStore(file).set("coins", "6");
  EXPECT_EQ(TextStore(file).get("coins"), "5");
  fs::remove(file + ".new");
  std::ofstream(file + ".new") << "{\"coi";  // left by a crash
  EXPECT_EQ(TextStore(file).get("coins"), "5");
  TextStore(file).set("coins", "7");
  EXPECT_EQ(TextStore(file).get("coins"), "7");
}

TEST_F(TextStoreTest, twoWindowsKeepEachOthersTexts) {
  TextStore first(file), second(file);
  first.set("look", "dark");
  first.set("phone", "1");
  second.set("sound", "off");
  first.remove("phone");
  second.set("look", "light");
  // `first` last wrote "dark" itself; if it put back more than the key it changes now, the "light"
  // of `second` would be lost.
  first.set("coins", "5");
  const TextStore next(file);
  EXPECT_EQ(next.get("look"), "light");
  EXPECT_EQ(next.get("sound"), "off");
  EXPECT_EQ(next.get("phone"), std::nullopt);
  EXPECT_EQ(next.get("coins"), "5");
}

TEST_F(TextStoreTest, twoWindowsMayWriteAtTheSameMoment) {
  constexpr int Keys = 100;
  const auto writeAll = [this](const std::string& window) {
    TextStore store(file);
    for (int i = 0; i < Keys; ++i) store.set(window + std::to_string(i), "kept");
  };
  std::thread other(writeAll, "b");
  writeAll("a");
  other.join();
  const TextStore next(file);
  for (int i = 0; i < Keys; ++i)
    for (const char* window : {"a", "b"}) EXPECT_EQ(next.get(window + std::to_string(i)), "kept") << window << i;
}

TEST_F(TextStoreTest, aFileThatCannotBeReadCostsNothingElse) {
  // A folder in the file's place can be neither read nor written as a file, so the texts must come
  // from memory.
  fs::create_directories(file);
  TextStore store(file);
  store.set("coins", "5");
  store.set("look", "dark");
  EXPECT_EQ(store.get("coins"), "5");
}

}  // namespace
