#pragma once
#include "platform/views/Geometry.h"

namespace kx {

// Dark text on white pages.
inline constexpr Color Ink{50, 51, 51};

}  // namespace kx
