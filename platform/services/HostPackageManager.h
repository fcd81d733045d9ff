#pragma once
#include <functional>
#include <string>
#include <string_view>

#include "platform/time/Lifetime.h"
#include "platform/values/Value.h"

namespace kx {

// The packages that the phone has; it fetches others, and the media's resources, before they are needed.
struct HostPackageManager {
  // Version of the package that a script belongs to; "0" while it is being developed.
  std::function<std::string(std::string_view script)> version;

  std::function<void(std::string_view packageId, std::string_view url)> checkUpdate;
  std::function<void(std::string_view url)> preload;

  // False: some resources are missing and on their way; wait for `done`, or for `closed` when the user gives up. True:
  // go on at once; neither is called.
  struct Check {
    std::function<void(double part)> progress;
    std::function<void(bool ok)> done;
    std::function<void()> closed;
  };
  std::function<bool(const Value& names, const LifeSign& owner, Check check)> checkResources;
};

}  // namespace kx
