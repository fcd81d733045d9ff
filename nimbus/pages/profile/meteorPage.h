#pragma once
#include <string_view>

#include "platform/time/Lifetime.h"

namespace kx {
class HostView;
}

namespace kx::nimbus {

class NimbusContext;

// The frame of the pages about meteors: a bar, and below it the place that this gives. They are counted when they come
// into sight and when they leave it.
HostView& buildMeteorPage(NimbusContext& nimbus, const LifeSign& owner, std::string_view title,
                          std::string_view requireId, std::string_view name);

}  // namespace kx::nimbus
