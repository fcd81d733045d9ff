#pragma once
#include <functional>
#include <string>
#include <string_view>

#include "platform/time/Lifetime.h"
#include "platform/values/Value.h"

namespace kx {

// Knows the packages that the phone has, and fetches others and the media's resources ahead of their use.
struct HostPackageManager {
  // Of the package that a script belongs to; "0" while it is being developed.
  std::function<std::string(std::string_view script)> version;

  std::function<void(std::string_view packageId, std::string_view url)> checkUpdate;
  std::function<void(std::string_view url)> preload;

  // False: some are missing and on their way; wait for `done`, or for `closed` when the user gives up. Otherwise go
  // on at once: neither is called.
  struct Check {
    std::function<void(double part)> progress;
    std::function<void(bool ok)> done;
    std::function<void()> closed;
  };
  std::function<bool(const Value& names, const LifeSign& owner, Check check)> checkResources;
};

}  // namespace kx
