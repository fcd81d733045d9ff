#pragma once
#include <functional>
#include <string>

#include "platform/time/Lifetime.h"

namespace kx::nimbus {

class NimbusContext;

// An invitation to the page about worries; `gotoText` leads there.
void gotoEmotionAlterView(NimbusContext& nimbus, std::string gotoText);

// Shows that a wave arrives; `then` runs a second later.
void gotoPreGravityView(NimbusContext& nimbus, const LifeSign& owner, std::function<void()> then);

}  // namespace kx::nimbus
