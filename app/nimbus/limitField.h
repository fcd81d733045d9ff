#pragma once
#include "platform/time/Lifetime.h"

namespace kx {

class HostEditText;
namespace nimbus {
class NimbusContext;
}

// A field of the app's own pages takes so many characters, and says when it is full.
void limitField(const nimbus::NimbusContext& nimbus, HostEditText& field, int characters, const LifeSign& owner);

}  // namespace kx
