#pragma once
namespace kx {
class HostView;
class PopoverContainerView;
struct Person;
}  // namespace kx

namespace kx::room {

class RoomContext;

// The own user's props, each used by one tap on the guest who is chosen above them, if anybody is. They work only while
// all talk.
PopoverContainerView& openSendPropPanel(RoomContext& room, HostView& layer, const Person& target, bool mayUse);

}  // namespace kx::room
