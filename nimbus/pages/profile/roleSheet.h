#pragma once
#include <memory>

#include "platform/values/Value.h"

namespace kx::nimbus {

class NimbusContext;

// How often the user has chosen on one page, and which choice was granted last: answers may come in another order.
struct RoleChoices {
  int asked = 0, granted = 0;
};

// The identities of the user, one of which he acts under. The choice is written into his profile at once.
void showRoleSheet(NimbusContext& nimbus, const Record& profile, const std::shared_ptr<RoleChoices>& choices);

}  // namespace kx::nimbus
