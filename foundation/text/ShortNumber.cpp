/*
 * Shortens a count by the first step of a form that its amount reaches; integer division drops the
 * rest. `shortCount` reads a server's value and hands whole numbers to `shortNumber`, which sets
 * the sign aside and lets `partsOf` pick the step.
 */
#include "foundation/text/ShortNumber.h"

#include "platform/values/Numbers.h"

namespace kx {
namespace {

ShortNumber partsOf(std::uint64_t amount, const NumberForm& form) {
  for (const NumberForm::Step& step : form.steps) {
    // Unused steps are all zero, and their unit of 0 must not reach the division below.
    if (step.from == 0 || amount < std::uint64_t(step.from)) continue;
    if (!step.instead.empty()) return {std::string(step.instead), ""};
    const auto unit = std::uint64_t(step.unit);
    std::string number = std::to_string(amount / unit);
    // Gives one decimal: for 19,999 the remainder 9,999 divided by 1,000 is 9, hence "1.9". The
    // unit must be at least 10 here.
    if (step.decimals) number += '.' + std::to_string(amount % unit / (unit / 10));
    return {number, std::string(step.ending)};
  }
  return {std::to_string(amount), ""};
}

}  // namespace

ShortNumber shortNumberParts(std::int64_t count) {
  return count < 0 ? ShortNumber{std::to_string(count), ""} : partsOf(std::uint64_t(count), CountForm);
}

std::string shortNumber(std::int64_t count, const NumberForm& form) {
  if (count < 0 && form.isWholeBelowZero) return std::to_string(count);
  // The smallest number has no positive twin, but its amount is one.
  const ShortNumber parts = partsOf(count < 0 ? -std::uint64_t(count) : std::uint64_t(count), form);
  return (count < 0 ? "-" : "") + parts.number + parts.unit;
}

std::string shortCount(const Value& count, const NumberForm& form) {
  const std::string text = count.text();
  if (text == "nil") return "";
  const auto number = readReal(text);
  const auto whole = number ? wholePart(*number) : std::nullopt;
  // A number such as 1e300 has no whole part that fits, so its text stays.
  if (!whole) return text;
  // Small fractions are shown as they came.
  return *whole < 10'000 && *whole > -10'000 ? std::string(NumberText(*number)) : shortNumber(*whole, form);
}

}  // namespace kx
