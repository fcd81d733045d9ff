/*
 * Sends a goto text to the host's navigator by default; NoRoom overrides this above a room.
 */
#include "game_room/parts/card/MiniCardPage.h"

#include "platform/Host.h"
#include "platform/PageHost.h"
#include "platform/services/HostNavigator.h"

namespace kx::room {

void MiniCardPage::open(const std::string& gotoText) const { page.host().navigator.open(gotoText); }

}  // namespace kx::room
