#pragma once
#include <string>

#include "platform/values/Value.h"

namespace kx {

class Host;

class PhoneVisit;

// As a goto would, above the page that is open.
void openPage(PhoneVisit& visit, std::string script, Value params = {});

// The app shows some users other pages: from now on the one of this phone takes part.
void joinExperiment(Host& host, std::string name);

}  // namespace kx
