/*
 * Adds ranks to what `Person::from` reads, and fills in sex and age where the record has none.
 */
#include "foundation/people/RankedPerson.h"

#include <algorithm>
#include <cstdint>
#include <limits>
#include <string_view>

namespace kx {

RankedPerson RankedPerson::from(const Value& record, int ageUnsaid) {
  RankedPerson who{Person::from(record)};
  if (!record["sex"]) who.sex = "F";
  if (!record["age"]) who.age = ageUnsaid;
  const auto level = [&record](std::string_view key) {
    // A negative level becomes 0, one too large the greatest int.
    return int(std::clamp<std::int64_t>(record[key].whole(), 0, std::numeric_limits<int>::max()));
  };
  who.nobility = level("nobility_level");
  who.superKing = level("super_level");
  // Otherwise `fortune` keeps its 0.
  if (record["iswealth"].num() != 1) who.fortune = level("fortune_level");
  who.fortuneIcon = record["fortune_icon"].text();
  return who;
}

}  // namespace kx
