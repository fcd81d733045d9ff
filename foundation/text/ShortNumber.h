#pragma once
#include <cstdint>
#include <initializer_list>
#include <string>
#include <string_view>

#include "platform/values/Value.h"

namespace kx {

// How large counts are shortened. What is cut off is dropped, never rounded up: 19,999 is "1.9万".
struct NumberForm {
  struct Step {
    std::int64_t from;  // counts from here on
    std::int64_t unit;  // are divided by this
    int decimals;       // decimals that are shown
    std::string_view ending;
    std::string_view instead;  // a fixed text for all of them
  };
  Step steps[4];                  // the largest first; unused ones begin at 0
  bool isWholeBelowZero = false;  // -20000 stays as it is
};

// 9999, 1.0万, 9999.9万, 1.0亿
constexpr NumberForm CountForm{{{100'000'000, 100'000'000, 1, "亿"}, {10'000, 10'000, 1, "万"}}};
// The form of the hall's pages, which show numbers below 0 in full.
constexpr NumberForm HallForm{{{100'000'000, 100'000'000, 1, "亿"}, {10'000, 10'000, 1, "万"}}, true};
// 9999, 1.0万, 99.9万, 100万, 999+万
constexpr NumberForm HotForm{
    {{10'000'000, 1, 0, "", "999+万"}, {1'000'000, 10'000, 0, "万"}, {10'000, 10'000, 1, "万"}}};

struct ShortNumber {
  std::string number, unit;
};
ShortNumber shortNumberParts(std::int64_t count);
std::string shortNumber(std::int64_t count, const NumberForm& form = CountForm);

// For values as servers send them: an absent one and "nil" are empty, and a text that is no number stays as it is.
std::string shortCount(const Value& count, const NumberForm& form = CountForm);

}  // namespace kx
