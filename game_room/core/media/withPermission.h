#pragma once
#include <functional>

#include "platform/services/HostPermissions.h"

namespace kx {
class Host;
}

namespace kx::room {

// Answers at once when the user has been asked before or need not be: only one of the two systems leaves the question
// to its apps.
void withPermission(const Host& host, Permission kind, const LifeSign& owner,
                    const std::function<void(bool granted)>& answer);

}  // namespace kx::room
