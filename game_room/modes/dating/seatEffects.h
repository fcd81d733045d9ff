#pragma once
#include <memory>

#include "foundation/widgets/SeatAnimation.h"

// Small films that loop over the seats of the blind-date show.
namespace kx::room {

std::unique_ptr<SeatAnimation> burstLight(PageHost& page, HostView& seat,
                                          Point middle);  // a heart that beats in its glow
std::unique_ptr<SeatAnimation> risingHearts(PageHost& page, HostView& board,
                                            Point from);  // along the line between two who love

}  // namespace kx::room
