/*
 * Reads colours written as hex digits after "#" or as numbers in brackets. Both readers return an
 * empty optional for what they can't read, so the public functions try one after the other and end
 * with the default. `alphaFirstColor` treats only eight digits differently.
 */
#include "foundation/text/colorText.h"

#include <algorithm>
#include <array>
#include <cctype>
#include <charconv>
#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "platform/values/Numbers.h"
#include "platform/values/Text.h"

namespace kx {
namespace {

std::optional<std::uint32_t> digits(std::string_view text, std::size_t count) {
  if (text.size() != count + 1 || text[0] != '#') return {};
  std::uint32_t number = 0;
  // `from_chars` stops at the first character that is no hex digit, so "#FF55ZZ" has the right
  // length but fails the check of `end`.
  const auto [end, error] = std::from_chars(text.data() + 1, text.data() + text.size(), number, 16);
  if (error != std::errc() || end != text.data() + text.size()) return {};
  return number;
}

std::optional<Color> channels(std::string_view text) {
  const std::size_t open = text.find('(');
  if (!isRgbText(text) || open == text.npos || !text.ends_with(')')) return {};
  const std::vector<std::string> parts = split(text.substr(open + 1, text.size() - open - 2), ",");
  // The alpha starts at 1, which makes a colour of three numbers opaque.
  std::array<double, 4> numbers{0, 0, 0, 1};
  if (parts.size() < 3 || parts.size() > numbers.size()) return {};
  for (std::size_t i = 0; i < parts.size(); ++i) {
    const auto number = readReal(parts[i]);
    if (!number) return {};
    numbers[i] = std::clamp(*number, 0., 255.);
  }
  return Color(int(numbers[0]), int(numbers[1]), int(numbers[2]), numbers[3]);
}

}  // namespace

bool isRgbText(std::string_view text) {
  // `tolower` is undefined for most negative values, hence the unsigned parameter. A text shorter
  // than three letters compares unequal.
  return std::ranges::equal(text.substr(0, 3), std::string_view("rgb"), {},
                            [](unsigned char letter) { return std::tolower(letter); });
}

Color colorText(std::string_view text, Color otherwise) {
  if (const auto rgb = digits(text, 6)) return Color::rgb(*rgb);
  // "#FF550080" shifted by 8 bits leaves FF5500, and its last byte, 128, gives an alpha of
  // 128/255.
  if (const auto rgba = digits(text, 8)) return Color::rgb(*rgba >> 8, (*rgba & 255) / 255.);
  return channels(text).value_or(otherwise);
}

Color alphaFirstColor(std::string_view text, Color otherwise) {
  // Here the first byte is the alpha, so "#80FF5500" gives the same colour.
  if (const auto argb = digits(text, 8)) return Color::rgb(*argb & 0xffffff, (*argb >> 24) / 255.);
  return colorText(text, otherwise);
}

}  // namespace kx
