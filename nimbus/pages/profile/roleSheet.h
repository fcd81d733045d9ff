#pragma once
#include "platform/values/Value.h"

namespace kx {
class Lifetime;
}

namespace kx::nimbus {

class NimbusContext;

// The identities of the user, one of which he acts under. The choice is written into his profile at once.
// `choice` begins anew with each, so that a late answer to an earlier choice changes nothing there.
void showRoleSheet(NimbusContext& nimbus, const Record& profile, Lifetime& choice);

}  // namespace kx::nimbus
