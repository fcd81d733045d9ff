#pragma once
#include <functional>
#include <string>

#include "platform/time/Lifetime.h"
#include "platform/values/Value.h"

namespace kx {
class Sale;
}

namespace kx::nimbus {

class NimbusContext;

// A new name costs meteors. Whoever has them is asked, and then writes it; `done` hears of the service's answer, with
// "name" and the meteors that are left, "starCount". The sale belongs to the page of the profile.
void rename(NimbusContext& nimbus, const Value& profile, Sale& sale, const LifeSign& owner,
            std::function<void(const Value& answer)> done);

}  // namespace kx::nimbus
