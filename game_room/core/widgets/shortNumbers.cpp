/*
 * Prints counts by choosing a form for the shared number printer. Text that is no number is sorted
 * out first, then whatever is below 10,000 is printed in full, negative numbers included.
 */
#include "game_room/core/widgets/shortNumbers.h"

#include "platform/values/Numbers.h"

namespace kx::room {
namespace {

// The rows go from the highest limit down: 1,234,567 reaches the last one and gives 123.4万,
// 12,345,678 the middle one and gives 1234万.
constexpr NumberForm Ranks{
    {{100'000'000, 1, 0, "", "9999万+"}, {10'000'000, 10'000, 0, "万"}, {10'000, 10'000, 1, "万"}}};
constexpr NumberForm RanksNoAdd{
    {{100'000'000, 1, 0, "", "9999万"}, {10'000'000, 10'000, 0, "万"}, {10'000, 10'000, 1, "万"}}};

bool isNumber(const Value& count) { return readReal(count.text()).has_value(); }

std::string shortened(const Value& count, const NumberForm& form) {
  if (!isNumber(count)) return "";
  return count.num() < 10'000 ? Value(count.num()).text() : shortNumber(count.whole(), form);
}

}  // namespace

std::string shortNum(const Value& count) { return shortened(count, HotForm); }
std::string HBZShortNum(const Value& count) { return shortened(count, Ranks); }
std::string HBZShortNumNoAdd(const Value& count) { return shortened(count, RanksNoAdd); }

ShortNumber ShortHotNum(const Value& count) {
  // The word "nil" counts as empty; other text is kept.
  if (!isNumber(count)) return {count.text() == "nil" ? "" : count.text(), ""};
  return count.num() < 10'000 ? ShortNumber{Value(count.num()).text(), ""} : shortNumberParts(count.whole());
}

}  // namespace kx::room
