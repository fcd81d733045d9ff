#pragma once
#include "platform/views/Geometry.h"

namespace kx::room {

inline constexpr Size CoupleBoard{355, 313};  // as it is drawn; screens scale it
inline constexpr Color CoupleGold{255, 208, 162};

}  // namespace kx::room
