#pragma once
#include <cstdint>
#include <functional>

#include "platform/time/Lifetime.h"

namespace kx {

enum class Permission : std::uint8_t { Microphone, Camera, Album, Location };

struct HostPermissions {
  std::function<bool(Permission kind)> held;
  // Asks the user when it is not held yet, and always answers.
  std::function<void(Permission kind, const LifeSign& owner, std::function<void(bool granted)> answer)> ask;
};

}  // namespace kx
