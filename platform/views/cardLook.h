#pragma once
#include "platform/views/Geometry.h"

// Shared by the platform's own cards: questions, choices, toasts.
namespace kx {

inline constexpr Color CardInk = Color::rgb(0x1C1C1E), PaleCardInk = Color::rgb(0x6B6B70);
inline constexpr double FirstAlpha = 0.2;  // they take touches from their first frame, so they must be visible in it

}  // namespace kx
