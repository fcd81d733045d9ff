#pragma once
#include <string>

namespace kx {
class PopoverContainerView;
class Sale;
}  // namespace kx

namespace kx::room {

class RoomContext;

// The gift that opens a guest's treasure, and what can be in it.
PopoverContainerView& showOpenBoxPage(RoomContext& room, const std::string& receiver, Sale& treasure);

}  // namespace kx::room
