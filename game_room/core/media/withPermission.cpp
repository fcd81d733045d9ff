/*
 * Passes a request to the host's permission service only on Android, when that service can ask and
 * doesn't report the permission as held; otherwise the answer is true at once.
 */
#include "game_room/core/media/withPermission.h"

#include "platform/Host.h"
#include "platform/services/HostSystem.h"

namespace kx::room {

void withPermission(const Host& host, Permission kind, const LifeSign& owner,
                    const std::function<void(bool granted)>& answer) {
  const HostPermissions& permissions = host.permissions;
  const bool asks = host.system.isAndroid() && permissions.ask && !(permissions.held && permissions.held(kind));
  if (!asks) return answer(true);
  permissions.ask(kind, owner, answer);
}

}  // namespace kx::room
