#pragma once
#include <string>

#include "platform/values/Ids.h"
#include "platform/values/Value.h"

namespace kx {

// A user, read from any record about him. While he wears a mask, name and picture are the mask's.
struct Person {
  UserId kanuid;                  // empty: no user
  std::string name, avatar, sex;  // "M" or "F"
  int age = 0;
  int maskState = 0;

  static Person from(const Value& record);
  bool isMasked() const { return maskState == 1; }
  bool isWoman() const { return sex == "F"; }
};

}  // namespace kx
