#pragma once
#include <functional>

#include "platform/views/HostView.h"

namespace kx {

class PageHost;

struct BattleGuideLook {
  Size card{290, 406};
  double titleTop = 26, tile = 112, acrossGap = 14, downGap = 14, tilesTop = 90, picture = 72, buttonBottom = 17;
};
// A card that invites to the battle of the clans. `go` leads there; `close` runs at each button.
Ref<HostView> makeFamilyBattleGuide(PageHost& page, std::function<void()> close, std::function<void()> go,
                                    const BattleGuideLook& look = {});

}  // namespace kx
