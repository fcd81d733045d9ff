#include "foundation/text/ShortNumber.h"

#include "platform/values/Numbers.h"

namespace kx {

ShortNumber shortNumberParts(std::int64_t count, const NumberForm& form) {
  for (const NumberForm::Step& step : form.steps) {
    if (step.from == 0 || count < step.from) continue;
    if (!step.instead.empty()) return {std::string(step.instead), ""};
    std::string number = std::to_string(count / step.unit);
    if (step.decimals) number += '.' + std::to_string(count % step.unit / (step.unit / 10));
    return {number, std::string(step.ending)};
  }
  return {std::to_string(count), ""};
}

std::string shortNumber(std::int64_t count, const NumberForm& form) {
  if (count < 0) return '-' + shortNumber(-count, form);
  const ShortNumber parts = shortNumberParts(count, form);
  return parts.number + parts.unit;
}

std::string shortCount(const Value& count, const NumberForm& form) {
  const std::string text = count.text();
  if (text == "nil") return "";
  const auto number = readReal(text);
  const auto whole = number ? wholePart(*number) : std::nullopt;
  if (!whole) return text;
  // Small fractions are shown as they came.
  return *whole < 10'000 && *whole > -10'000 ? std::string(NumberText(*number)) : shortNumber(*whole, form);
}

}  // namespace kx
