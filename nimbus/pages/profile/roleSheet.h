#pragma once
#include "platform/values/Value.h"

namespace kx::nimbus {

class NimbusContext;

// The identities of the user, one of which he acts under. The choice is written into his profile at once.
void showRoleSheet(NimbusContext& nimbus, const Record& profile);

}  // namespace kx::nimbus
