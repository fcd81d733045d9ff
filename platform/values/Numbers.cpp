/*
 * Converts between numbers and text by from_chars and to_chars, which don't depend on the locale.
 * Reading strips white space first and then wants a number up to the last character; writing fills
 * the fixed buffer of NumberText.
 */
#include "platform/values/Numbers.h"

#include <algorithm>
#include <charconv>
#include <cmath>

namespace kx {
namespace {

std::string_view bare(std::string_view text) noexcept {
  constexpr std::string_view White = " \t\r\n\v\f";
  const auto first = text.find_first_not_of(White);
  if (first == text.npos) return {};
  text = text.substr(first, text.find_last_not_of(White) - first + 1);
  // from_chars takes no plus, so one is dropped; in "+-5" it stays and makes the reading fail.
  if (text.size() > 1 && text[0] == '+' && text[1] != '-') text.remove_prefix(1);
  return text;
}

template <class Number>
std::optional<Number> read(std::string_view text) noexcept {
  Number number;
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
  if (error != std::errc() || end != text.data() + text.size()) return {};
  return number;
}

}  // namespace

NumberText::NumberText(std::int64_t number) noexcept
    : m_size(std::to_chars(m_chars, m_chars + sizeof m_chars, number).ptr - m_chars) {}

NumberText::NumberText(double number) noexcept {
  const double size = std::abs(number);
  char* const end = m_chars + sizeof m_chars;
  // Also true for -0.0, which is thus written without its sign.
  if (number == 0) {
    *this = NumberText(std::int64_t{0});
  } else if (size >= 1e-6 && size < 1e21) {
    // Plain digits even where an exponent would be shorter: 100000.0 becomes 100000, not 1e+05.
    m_size = std::to_chars(m_chars, end, number, std::chars_format::fixed).ptr - m_chars;
  } else {
    m_size = std::to_chars(m_chars, end, number).ptr - m_chars;
    // "1e-07" is written with two digits where one will do.
    char* const exponent = std::find(m_chars, m_chars + m_size, 'e') + 2;
    if (exponent + 1 < m_chars + m_size && *exponent == '0') *exponent = exponent[1], --m_size;
  }
}

std::optional<double> readReal(std::string_view text) noexcept {
  const auto number = read<double>(bare(text));
  // "inf" and "nan" are words, not numbers.
  return number && std::isfinite(*number) ? number : std::nullopt;
}

std::optional<std::int64_t> readWhole(std::string_view text) noexcept { return read<std::int64_t>(bare(text)); }

std::optional<std::int64_t> wholePart(double number) noexcept {
  // 2^63 itself is out of range, as the largest whole number is one less; -2^63 fits. Not-a-number
  // fails both comparisons and gives nothing.
  constexpr double Limit = 9223372036854775808.0;
  if (!(number >= -Limit && number < Limit)) return {};
  return static_cast<std::int64_t>(number);
}

}  // namespace kx
