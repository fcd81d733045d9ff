#pragma once
#include <cstdint>
#include <string>

namespace kx {

// The signed-in user. Read it anew each time: the balance changes with every gift and recharge.
struct HostUserProfile {
  std::string id = "10001";
  std::string nickname = "星星";
  std::string avatar;
  std::string gender = "F";  // "M" or "F"
  std::int64_t balance = 1000;
};

}  // namespace kx
