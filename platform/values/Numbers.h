#pragma once
#include <cstdint>
#include <optional>
#include <string_view>

namespace kx {

// The shortest digits that read back as the same number: whole values as whole numbers, an exponent only for the
// very large and very small.
class NumberText {
 public:
  explicit NumberText(std::int64_t number) noexcept;
  explicit NumberText(double number) noexcept;
  operator std::string_view() const noexcept { return {m_chars, m_size}; }

 private:
  char m_chars[32];
  std::size_t m_size;
};

// Texts that are a number from end to end, white space around it aside.
std::optional<double> readReal(std::string_view text) noexcept;
std::optional<std::int64_t> readWhole(std::string_view text) noexcept;

// Without the fraction; nothing when 64 bits can't hold it.
std::optional<std::int64_t> wholePart(double number) noexcept;

}  // namespace kx
