#pragma once
#include <string>

#include "platform/views/HostView.h"

namespace kx {
class PopoverContainerView;
class QuestionCard;
}  // namespace kx

namespace kx::room {

class RoomContext;

// The gift that opens a guest's treasure, and what can be in it. The question about its price, which may outlive the
// page, is the caller's.
PopoverContainerView& showOpenBoxPage(RoomContext& room, const std::string& receiver, Owned<QuestionCard>& question);

}  // namespace kx::room
