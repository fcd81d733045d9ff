/*
 * Compares lines by content with one memory that all lists of the object share, and notes each
 * line it gives with its time.
 */
#include "local_service/core/Phrases.h"

#include <algorithm>
#include <iterator>

namespace kx::service {

Value Phrases::next(const Value& lines, unsigned choice, double now) {
  constexpr double Remembered = 1800;
  const auto isSaid = [this](const Value& line) {
    return std::ranges::any_of(m_said, [&line](const Said& said) { return Value::sameContent(said.line, line); });
  };
  if (!lines.isList()) return isSaid(lines) ? Value() : m_said.emplace_back(lines, now).line;
  const std::vector<Value> all(lines.items().begin(), lines.items().end());
  if (std::ranges::all_of(all, isSaid)) {
    const auto isForgotten = [&](const Said& said) {
      const auto isSame = [&said](const Value& line) { return Value::sameContent(said.line, line); };
      // Without a clock both times are infinite; their difference is NaN, and comparing NaN gives
      // false.
      const bool isRemembered = now - said.when < Remembered;  // never without a clock
      return !isRemembered && std::ranges::any_of(all, isSame);
    };
    const auto forgotten = std::ranges::count_if(m_said, isForgotten);
    // Rounded up, so 3 forgotten lines free 2 and a single one frees itself. New lines go to the
    // end, so the oldest are erased first.
    auto older = (forgotten + 1) / 2;  // so that nothing comes again at once
    std::erase_if(m_said, [&](const Said& said) { return older > 0 && isForgotten(said) && older-- > 0; });
  }
  std::vector<Value> left;
  std::ranges::remove_copy_if(all, std::back_inserter(left), isSaid);
  // Nothing is left if the list is empty or people remember all of it.
  return left.empty() ? Value() : m_said.emplace_back(left[choice % left.size()], now).line;
}

}  // namespace kx::service
