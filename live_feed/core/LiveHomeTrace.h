#pragma once
#include <string>

#include "platform/values/Value.h"

namespace kx {
class Host;
}

namespace kx::live {

// What is wrong with the lists of recommended rooms, for those who look after the service. The app's settings say what
// is checked.

// Fewer rooms than there should be, or none.
void checkDataError(const Host& host, const std::string& url, const Value& rooms);
void traceDuplicates(const Host& host, const std::string& url, const Value& droppedIds, int kept);

// Whether rooms that were listed already are dropped.
bool isNewFilter(const Host& host);

}  // namespace kx::live
