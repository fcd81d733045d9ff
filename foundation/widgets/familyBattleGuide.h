#pragma once
#include <functional>

#include "platform/views/HostView.h"

namespace kx {

class PageHost;

// A card that invites to the battle of the clans. `go` leads there, and `close` hears that the card has done its work.
Ref<HostView> makeFamilyBattleGuide(PageHost& page, std::function<void()> close, std::function<void()> go);

}  // namespace kx
