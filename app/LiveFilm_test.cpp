/*
 * Builds a tiny film by hand and asks one LiveFilm for later and later times. Each call must give
 * only what is new since the one before, with times that go on rising from round to round.
 */
#include "app/LiveFilm.h"

#include <gtest/gtest.h>

#include <vector>

namespace kx {
namespace {

// The length gets one byte and the time two, so bodies stay below 128 bytes and times below 65536.
std::string piece(char type, int time, const std::string& body) {
  return std::string{type, 0, 0, char(body.size()), 0, char(time >> 8), char(time), 0, 0, 0, 0} + body + "size";
}

// The times of all pictures, and the letter that each shows.
std::string shown(std::string_view bytes) {
  std::string all;
  while (!bytes.empty()) {
    const std::size_t length = std::size_t(bytes[3]);
    // Times that were moved need the third byte: 70000 is more than 65535.
    const int time = std::uint8_t(bytes[4]) << 16 | std::uint8_t(bytes[5]) << 8 | std::uint8_t(bytes[6]);
    all += std::to_string(time) + bytes[11 + length - 1] + ' ';
    bytes.remove_prefix(11 + length + 4);
  }
  return all;
}

TEST(LiveFilm, goesOnWhenItBeginsAgain) {
  const std::string head = "FLV.........." + piece(18, 0, "about") + piece(9, 0, std::string("x\0packing", 9));
  // The last piece has 2 as its second byte and isn't shown, so a round lasts 950 + 50 = 1000
  // milliseconds.
  LiveFilm film(head + piece(9, 0, "x\1a") + piece(8, 400, "x\1b") + piece(9, 950, "x\1c") + piece(9, 950, "x\2end"));
  const std::string first = film.until(0);
  ASSERT_TRUE(first.starts_with(head)) << "once";
  EXPECT_EQ(shown(first.substr(head.size())), "0a 400b 950c 1000a ") << "a second ahead";
  EXPECT_EQ(shown(film.until(0.1)), "");
  EXPECT_EQ(shown(film.until(1)), "1400b 1950c 2000a ");
  EXPECT_TRUE(shown(film.until(69)).ends_with(" 69950c 70000a "));
  EXPECT_EQ(shown(film.until(69.5)), "70400b ");

  // Shorter than a file head, it is handed out whole as the head, and nothing is repeated.
  EXPECT_EQ(LiveFilm("no film").until(100), "no film");
}

}  // namespace
}  // namespace kx
