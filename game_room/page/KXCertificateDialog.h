#pragma once
#include <functional>

#include "platform/time/Lifetime.h"

namespace kx {
class HostView;
}

namespace kx::room {

class RoomContext;

// Tells the user that this room is for people who have proved who they are. Either button closes it.
HostView& showCertificateDialog(RoomContext& room, const LifeSign& owner, std::function<void()> cancel,
                                std::function<void()> confirm);

}  // namespace kx::room
