#pragma once
#include <functional>
#include <string>

#include "platform/values/Ids.h"
#include "platform/values/Value.h"

namespace kx {
class HostView;
}

namespace kx::hall {

class HallContext;

// Entries for the menu of a card. `tapped` hears first; whoever owns the menu closes it then.
void modifyRelationShip(HallContext& hall, HostView& menu, const Value& friend_, std::function<void()> tapped = {});
void customRelationShip(HallContext& hall, HostView& menu, const UserId& kanuid, std::function<void()> tapped = {});

// Asks for a name of the user's own for what binds him and a friend.
void showCustomRelationInputDialog(HallContext& hall, const UserId& kanuid);

}  // namespace kx::hall
