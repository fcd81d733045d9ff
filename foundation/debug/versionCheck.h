#pragma once
#include <functional>
#include <optional>
#include <string>
#include <string_view>

#include "platform/time/Lifetime.h"
#include "platform/values/Value.h"

namespace kx {

class PageHost;

// A package's version as the app's service counts it: "1.456.0" is 104560000. Nothing while the package is developed.
std::optional<std::string> longVersion(std::string_view packageVersion);

// The address before its query, as "url", and the query's parameters.
Value parseUrl(std::string_view url);

// Where the page's script came from, with the project and version that its address leaves open.
std::string scriptAddress(const PageHost& page);

// Asks the app's service for the newest version of a package. Without an answer `done` isn't called.
struct VersionQuestion {
  std::string service, packageId;
  bool namesProcessor = false;  // as older packages do
};
using VersionAnswer = std::function<void(const std::string& version, const std::string& newest)>;
void checkVelaUpdate(const PageHost& page, const VersionQuestion& question, const LifeSign& owner, VersionAnswer done);

}  // namespace kx
