#pragma once
#include <string>

#include "foundation/people/Person.h"

namespace kx {

// A user in a list, with the tags under his name.
struct RankedPerson : Person {
  int nobility = 0, superKing = 0;  // see NobleLevel
  int fortune = 0;                  // 0: no badge, or a hidden one
  std::string fortuneIcon;

  // Where a record says nothing, lists show a woman of this age.
  static RankedPerson from(const Value& record, int ageUnsaid = 11);
};

}  // namespace kx
