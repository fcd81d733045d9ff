#pragma once
#include "platform/views/Geometry.h"

// What the sheets and the buttons of the auction have in common.
namespace kx::room {

inline constexpr Color BidPink{255, 82, 139};
inline constexpr double SheetHead = 50;
inline constexpr double ButtonPause = 0.5;  // a second tap within it is a hasty finger's

}  // namespace kx::room
