#pragma once
#include <functional>
#include <string>

#include "game_room/parts/card/MiniCardPage.h"
#include "platform/views/HostView.h"

namespace kx::room {

// Whether the viewer may see the pair to which the card's user belongs. A pair that hides shows only to itself.
struct CardCouple {
  Value record;  // "avatar", "cpProperty": the partner, "babyProperty": their wolf baby...; absent: nothing to show
  bool isOwn = false;
};
CardCouple coupleOf(const MiniCardData& card, const std::string& viewer);

// The pair with their wolf baby. A tap on the partner, or by one of the two on the banner, leads on; `left` then closes
// the card.
HostView& addCoupleBanner(HostView& column, const MiniCardPage& in, const CardCouple& couple, double scale,
                          std::function<void()> left);

}  // namespace kx::room
