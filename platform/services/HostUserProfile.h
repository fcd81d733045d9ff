#pragma once
#include <string>

#include "platform/services/Balance.h"

namespace kx {

// The signed-in user. Read it anew each time: the balance changes with every gift and recharge.
struct HostUserProfile {
  std::string id = "10001";
  std::string nickname = "星星";
  std::string avatar;
  std::string gender = "F";  // "M" or "F"
  Balance balance = 1000;    // coins
  Balance meteors;           // from the answers to gifts of meteors
};

}  // namespace kx
