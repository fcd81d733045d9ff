#pragma once
#include <string>

#include "platform/values/Value.h"

namespace kx {

class PhoneVisit;

// As a goto would, above the page that is open.
void openPage(PhoneVisit& visit, std::string script, Value params = {});

}  // namespace kx
