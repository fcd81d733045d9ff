#pragma once
#include <span>
#include <string_view>

#include "platform/values/Value.h"

namespace kx {

class Host;
class PhoneVisit;

// A page that can be opened by name.
struct KnownPage {
  std::string_view name, shows, script;
  void (*visit)(PhoneVisit& visit);  // what there is to see; none: its first look
  std::string_view entry = "";       // of a script with several pages
  std::string_view params = "";      // JSON: what it is opened with, unless somebody says otherwise
  bool isHalf = false;               // it has the lower part of the screen
};
std::span<const KnownPage> knownPages();
const KnownPage* findPage(std::string_view name);

// Opens the page of that name; its own parameters hold wherever `params` names none.
void openKnownPage(Host& host, std::string_view name, const Value& params = {});
// The same for the first page, above those where a person goes when he leaves it.
void beginWith(Host& host, std::string_view name, const Value& params);
bool isPageOpen(const Host& host, std::string_view script);
// From wherever somebody is. Nobody is in two rooms: an open one comes to the front.
void goToKnownPage(Host& host, std::string_view name);

}  // namespace kx
