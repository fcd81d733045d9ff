#pragma once
#include <functional>
#include <string>

#include "platform/time/Lifetime.h"

namespace kx {

// Lets the user pick a picture. If he picks none, there is no answer.
struct HostCamera {
  using Picked = std::function<void(const std::string& path)>;
  std::function<void(const LifeSign&owner, Picked picked)> openAlbum, openCamera;
};

}  // namespace kx
