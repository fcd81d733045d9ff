#pragma once
#include <span>
#include <string_view>

namespace kx {

class PhoneVisit;

// A page that can be opened by name.
struct KnownPage {
  std::string_view name, script;
  void (*visit)(PhoneVisit& visit);  // what there is to see; none: its first look
  std::string_view entry = "";       // of a script with several pages
  std::string_view params = "";      // JSON: what it is opened with, unless somebody says otherwise
  bool isHalf = false;               // it has the lower part of the screen
};
std::span<const KnownPage> knownPages();

}  // namespace kx
