#pragma once
#include <functional>

#include "platform/values/Value.h"

namespace kx {
class HostView;
}

namespace kx::nimbus {

class NimbusContext;

// The radio stations in the feed: shows that are heard now, and an invitation to begin one. What it gives shows a row
// of the feed.
std::function<void(const Value& row)> makeStations(HostView& cell, NimbusContext& nimbus);

}  // namespace kx::nimbus
