/*
 * Checks that packets are read alike however the stream is cut, that unusable ones are skipped,
 * and where the limit on their length lies.
 */
#include "platform/services/PacketFrame.h"

#include <gtest/gtest.h>

#include "platform/values/Json.h"

using namespace kx;

namespace {

// Puts a length before any text, even one that `PacketFrame::write` would not produce.
std::string frameOf(std::string_view text) {
  const auto size = text.size();
  return std::string{char(size >> 24), char(size >> 16), char(size >> 8), char(size)}.append(text);
}

TEST(PacketFrame, readsPacketsHoweverTheNetworkCutsThem) {
  const std::string stream = PacketFrame{2, Value::map({{"_", "auth"}, {"text", "你好"}})}.write() +
                             frameOf("no json") + frameOf(R"({"type":0,"body":[1]})") + frameOf("") +
                             PacketFrame{0, Value::map()}.write() +
                             PacketFrame{0, Value::map({{"long", std::string(300, 'x')}})}.write();
  // The first text has 46 bytes, and 46 is the character '.'.
  EXPECT_EQ(stream.substr(0, 13), std::string("\0\0\0.{\"type\":2", 13));
  // Pieces of one byte split the lengths and the Chinese characters; the largest piece brings the
  // whole stream at once.
  for (std::size_t piece = 1; piece <= stream.size(); ++piece) {
    PacketReader reader;
    std::string read;
    for (std::size_t at = 0; at < stream.size(); at += piece) {
      reader.add(std::string_view(stream).substr(at, piece));
      while (const auto packet = reader.next()) read += std::to_string(packet->type) + toJson(packet->body) + " ";
    }
    // The three frames in the middle leave no trace: no JSON, a list as body, and an empty text.
    ASSERT_EQ(read, R"(2{"_":"auth","text":"你好"} 0{} 0{"long":")" + std::string(300, 'x') + "\"} ")
        << "pieces of " << piece;
    EXPECT_FALSE(reader.broken());
  }
}

TEST(PacketFrame, endsAtTheLongestText) {
  const auto textOf = [](std::size_t size) {
    // The JSON around the filling takes 26 bytes, so `size` is the length of the whole text.
    const std::size_t around = std::string_view(R"({"type":0,"body":{"a":""}})").size();
    return PacketFrame{0, Value::map({{"a", std::string(size - around, 'x')}})}.write();
  };
  const std::string longest = textOf(PacketFrame::LongestText);
  ASSERT_EQ(longest.size(), 4 + PacketFrame::LongestText);
  EXPECT_EQ(textOf(PacketFrame::LongestText + 1), "");

  PacketReader reader;
  reader.add(longest);
  // A length of 1048577, one more than allowed, with no text behind it.
  reader.add(std::string("\0\x10\0\1", 4));
  EXPECT_TRUE(reader.next());
  // The first `next` returns before it looks at the second length, so the reader breaks at the
  // second call.
  EXPECT_FALSE(reader.broken());
  EXPECT_FALSE(reader.next());
  EXPECT_TRUE(reader.broken());
  reader.add(PacketFrame{0, Value::map()}.write());
  // Once broken, the reader ignores even a good packet.
  EXPECT_FALSE(reader.next());
}

}  // namespace
