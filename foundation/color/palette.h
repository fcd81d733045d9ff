#pragma once
#include "platform/views/Geometry.h"

namespace kx {

// The colours that all pages share. A colour of a single page stands in that page.
inline constexpr Color Ink{50, 51, 51};          // text
inline constexpr Color Muted{155, 155, 155};     // text beside it
inline constexpr Color Quiet{170, 170, 170};     // hints
inline constexpr Color Hairline{235, 235, 235};  // between rows
inline constexpr Color Blue{78, 127, 255};       // what can be tapped
inline constexpr Color Azure{59, 179, 250};      // what can be tapped in the hall
inline constexpr Color Magenta{243, 28, 121};    // what can be tapped in rooms
inline constexpr Color Gold{224, 184, 77};       // of nobility
inline constexpr Color PaleGold{255, 214, 120};  // of prizes that were won in a game
inline constexpr Color Orchid{255, 82, 185};     // of hearts, and of women on their seats
inline constexpr Color ManBlue{62, 206, 235};    // of the sign beside a name
inline constexpr Color WomanPink{255, 129, 180};

}  // namespace kx
