#pragma once
#include <string>

#include "foundation/people/Person.h"

namespace kx {

// Somebody in a list, with what the tags under his name tell.
struct RankedPerson : Person {
  int nobility = 0, superKing = 0;  // see NobleLevel
  int fortune = 0;                  // 0: he has no badge of it, or hides it
  std::string fortuneIcon;

  // Lists show somebody of whom nothing else is known as a woman, and of this age.
  static RankedPerson from(const Value& record, int ageUnsaid = 11);
};

}  // namespace kx
