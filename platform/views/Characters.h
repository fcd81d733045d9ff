#pragma once
#include <cstddef>
#include <cstdint>
#include <string_view>
#include <vector>

namespace kx {

// What line breaking and text fields must know about single characters. Characters are counted as in
// "platform/values/Text.h"; this header adds which of them are seen as one, and where a line may end.
struct Character {
  char32_t code;  // U+FFFD for a broken byte
  int bytes;
};
Character characterAt(std::string_view text, std::size_t at);

bool isFullWidth(char32_t code);  // as wide as it is high: Chinese, Japanese and Korean writing, most emoji
bool isSpace(char32_t code);      // where a line may end and the space vanishes; not the no-break space
// Accents, skin tones and joined emoji belong to the character before them: nothing may come between.
bool staysWith(char32_t before, char32_t code);

// For each character of a text, and for its end: may a caret stand before it, and may a line end there?
enum Division : std::uint8_t { CaretStop = 1, LineEnd = 2 };
std::vector<std::uint8_t> divisionsOf(std::u32string_view text);

// The next or previous place in the text where a caret may stand.
std::size_t nextStop(std::string_view text, std::size_t at);
std::size_t previousStop(std::string_view text, std::size_t at);

}  // namespace kx
