/*
 * Checks which words become pages, folder or fault, and what the pictures of a repeated page are
 * called. The pages of a case are joined into one text, so names, parameters and their order are
 * compared at once.
 */
#include "app/CommandLine.h"

#include <gtest/gtest.h>

#include "platform/values/Json.h"

namespace kx {
namespace {

TEST(CommandLine, readsPagesWithTheirParameters) {
  const struct {
    std::vector<std::string> words;
    std::string pages, pictures;
    bool understood;
  } cases[] = {
      {{}, "", "", true},
      {{"room", "roomid=1001", "source=a=b"}, R"(room{"roomid":"1001","source":"a=b"} )", "", true},
      {{"--pictures", "out", "room", "entry=test", "gallery"}, R"(room{"entry":"test"} gallery{} )", "out", true},
      {{"--pictures", "out", "--screen", "800x1000", "--dark", "hall"}, "hall{} ", "out", true},
      {{"--pictures", "out", "--screen", "wide", "hall"}, "hall{} ", "out", false},
      {{"--pictures"}, "", "", false},
      {{"--help"}, "", "", true},
      {{"--halp"}, "", "", false},
      {{"roomid=1001"}, "", "", false},
  };
  for (const auto& [words, pages, pictures, understood] : cases) {
    const CommandLine line = CommandLine::read(words);
    std::string read;
    // A space ends each page, also the last. Parameters stay texts: 1001 is expected in quotes.
    for (const auto& page : line.pages) read += page.name + toJson(page.params) + ' ';
    EXPECT_EQ(read, pages);
    EXPECT_EQ(line.pictures, pictures);
    // Only whether there is a fault counts. After "wide" there is one, though the hall is still
    // read.
    EXPECT_EQ(line.fault.empty(), understood) << line.fault;
  }
}

// They lie in one folder.
TEST(CommandLine, namesThePicturesOfEachVisitDifferently) {
  const CommandLine line = CommandLine::read({"--pictures", "out", "room", "hall", "room", "roomid=1101"});
  std::string names;
  for (const auto& page : line.pages) names += line.nameOf(page) + ' ';
  // One room stands before the second, so 1 + 1 gives room2.
  EXPECT_EQ(names, "room hall room2 ");
}

}  // namespace
}  // namespace kx
