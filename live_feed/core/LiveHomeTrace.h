#pragma once
#include <string>

#include "platform/values/Value.h"

namespace kx {
class Host;
}

namespace kx::live {

// Reports faults in the lists of recommended rooms, for the operators of the service. The app's settings say what is
// checked.

// Reports an answer with fewer rooms than there should be, or none.
void checkDataError(const Host& host, const std::string& url, const Value& rooms);
void traceDuplicates(const Host& host, const std::string& url, const Value& droppedIds, int kept);

// Whether rooms that were listed already are dropped.
bool isNewFilter(const Host& host);

}  // namespace kx::live
