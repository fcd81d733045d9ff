#pragma once
#include "platform/views/Geometry.h"

// What the platform's own cards have in common: questions, choices, toasts.
namespace kx {

inline constexpr Color CardInk = Color::rgb(0x1C1C1E), PaleCardInk = Color::rgb(0x6B6B70);
inline constexpr double FirstAlpha = 0.2;  // they answer to fingers from their first frame, so they must be seen there

}  // namespace kx
