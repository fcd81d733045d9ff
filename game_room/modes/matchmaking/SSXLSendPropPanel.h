#pragma once
#include "platform/values/Value.h"

namespace kx {
class HostView;
class PopoverContainerView;
}  // namespace kx

namespace kx::room {

class RoomContext;

// The own user's props, each used by one tap on the guest who is chosen above them. They work only while all talk.
PopoverContainerView& openSendPropPanel(RoomContext& room, HostView& layer, const Value& target, bool mayUse);

}  // namespace kx::room
