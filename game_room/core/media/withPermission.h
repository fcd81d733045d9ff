#pragma once
#include <functional>

#include "platform/services/HostPermissions.h"

namespace kx {
class Host;
}

namespace kx::room {

// Asks for a permission. Answers at once when the user has been asked before, and on the system that asks by itself.
void withPermission(const Host& host, Permission kind, const LifeSign& owner,
                    const std::function<void(bool granted)>& answer);

}  // namespace kx::room
