#include "foundation/people/RankedPerson.h"

namespace kx {

RankedPerson RankedPerson::from(const Value& record, int ageUnsaid) {
  RankedPerson who{Person::from(record)};
  if (!record["sex"]) who.sex = "F";
  if (!record["age"]) who.age = ageUnsaid;
  who.nobility = int(record["nobility_level"].num());
  who.superKing = int(record["super_level"].num());
  if (record["iswealth"].num() != 1) who.fortune = int(record["fortune_level"].num());
  who.fortuneIcon = record["fortune_icon"].text();
  return who;
}

}  // namespace kx
