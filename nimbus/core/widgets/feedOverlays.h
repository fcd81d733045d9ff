#pragma once
#include <functional>
#include <string>

#include "platform/time/Lifetime.h"

namespace kx::nimbus {

class NimbusContext;

// An invitation to where worries are heard; `gotoText` leads there.
void gotoEmotionAlterView(NimbusContext& nimbus, std::string gotoText);

// A wave is being received: a second later it is here.
void gotoPreGravityView(NimbusContext& nimbus, const LifeSign& owner, std::function<void()> then);

}  // namespace kx::nimbus
