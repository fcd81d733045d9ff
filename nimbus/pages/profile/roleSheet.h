#pragma once
#include <memory>

#include "platform/values/Value.h"

namespace kx::nimbus {

class NimbusContext;

// The identities of the user, one of which he acts under. The choice is written into his profile at once.
// `choices` counts them for the page, so that a late answer to an earlier choice changes nothing.
void showRoleSheet(NimbusContext& nimbus, const Record& profile, const std::shared_ptr<int>& choices);

}  // namespace kx::nimbus
