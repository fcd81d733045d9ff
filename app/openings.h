#pragma once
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

}  // namespace kx
