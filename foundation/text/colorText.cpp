#include "foundation/text/colorText.h"

#include <charconv>
#include <cstdint>
#include <optional>

namespace kx {
namespace {

std::optional<std::uint32_t> digits(std::string_view text, std::size_t count) {
  if (text.size() != count + 1 || text[0] != '#') return {};
  std::uint32_t number = 0;
  const auto [end, error] = std::from_chars(text.data() + 1, text.data() + text.size(), number, 16);
  if (error != std::errc() || end != text.data() + text.size()) return {};
  return number;
}

}  // namespace

Color colorText(std::string_view text, Color otherwise) {
  if (const auto rgb = digits(text, 6)) return Color::rgb(*rgb);
  if (const auto rgba = digits(text, 8)) return Color::rgb(*rgba >> 8, (*rgba & 255) / 255.);
  return otherwise;
}

Color alphaFirstColor(std::string_view text, Color otherwise) {
  if (const auto argb = digits(text, 8)) return Color::rgb(*argb & 0xffffff, (*argb >> 24) / 255.);
  return colorText(text, otherwise);
}

}  // namespace kx
