/*
 * Checks the text functions by a table and by single comparisons with results worked out
 * beforehand, with weight on broken UTF-8, empty input and the ends of a text.
 */
#include "platform/values/Text.h"

#include <gtest/gtest.h>

using namespace kx;

namespace {

TEST(Text, countsAndCutsCharacters) {
  struct Case {
    std::string text;
    int count;
    std::string firstTwo;
  };
  // Each broken byte counts as one character: three bytes of a four-byte character and an x make
  // 4.
  for (const Case& c : std::vector<Case>{
           {"", 0, ""},
           {"abc", 3, "ab…"},
           {"五五开黑", 4, "五五…"},
           {"😀é", 2, "😀é"},
           {"a\xff\xfe", 3, "a\xff…"},
           {"\xe4\xba", 2, "\xe4\xba"},       // a character that was cut
           {"\xed\xa0\x80", 3, "\xed\xa0…"},  // half a surrogate pair
           {"\xc0\x80", 2, "\xc0\x80"},       // longer than needed
           {"\xf0\x9f\x98x", 4, "\xf0\x9f…"},
       }) {
    EXPECT_EQ(characterCount(c.text), c.count) << c.text;
    EXPECT_EQ(cutText(c.text, 2, "…"), c.firstTwo) << c.text;
  }
  // A negative count takes nothing, like zero.
  EXPECT_EQ(firstCharacters("abc", -1), "");
  EXPECT_EQ(cutText("abc", 0), "");
}

TEST(Text, splitsTrimsAndReplaces) {
  using Parts = std::vector<std::string>;
  EXPECT_EQ(split("a,,b,", ","), (Parts{"a", "", "b", ""}));
  EXPECT_EQ(split("", ","), Parts{""});
  EXPECT_EQ(split("a||b|c", "||"), (Parts{"a", "b|c"}));
  EXPECT_EQ(split("abc", ""), Parts{"abc"});
  EXPECT_EQ(trimmed(" \t a b\r\n"), "a b");
  EXPECT_EQ(trimmed(" \n"), "");
  EXPECT_EQ(replaced("aXbXX", "X", "XY"), "aXYbXYXY");
  EXPECT_EQ(replaced("abc", "", "x"), "abc");
}

TEST(Text, hashesAndEncodes) {
  EXPECT_EQ(md5Hex(""), "d41d8cd98f00b204e9800998ecf8427e");
  EXPECT_EQ(md5Hex("abc"), "900150983cd24fb0d6963f7d28e17f72");
  // Joined so that one line covers no bytes, one, two and three, and with them both lengths of
  // padding.
  EXPECT_EQ(base64("") + base64("a") + base64("ab") + base64("五"), "YQ==YWI=5LqU");
  EXPECT_EQ(urlEncoded("a-b.c_d~/五 &"), "a-b.c%5Fd%7E%2F%E4%BA%94+%26");
  EXPECT_EQ(urlDecoded("%e4%BA%94+%2B%2"), "五++%2");
  // Neither percent sign is followed by two hex digits, so both stay.
  EXPECT_EQ(urlDecoded("%zz%"), "%zz%");
}

}  // namespace
