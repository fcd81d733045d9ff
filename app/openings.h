#pragma once
#include <set>
#include <string>
#include <vector>

#include "platform/values/Value.h"

namespace kx {

class TestHost;

// Where tests can start that must hold on all pages: each known page, and each room of the local service.
struct Opening {
  std::string name, script;
  Value params;
};
std::vector<Opening> openings();

// All pages of the app on a phone of a test.
void addAllPages(TestHost& phone);

// Taps on the next text or picture that was not tapped yet, from the top. False: there is none.
bool tapNext(TestHost& phone, std::set<std::string>& tapped);

}  // namespace kx
