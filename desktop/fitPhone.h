#pragma once
#include <optional>

#include "platform/views/Geometry.h"

namespace kx {

// Where the phone stands in a window of any size. It is scaled as a whole; what is left over stays free at its sides.
// A usual phone keeps its width, and its height follows the window as far as that of real phones goes. One of a size of
// its own keeps that.
struct PhoneFit {
  Size phone;    // in its own points
  double scale;  // of one of them, in the window
  Rect place;    // in the window
};
PhoneFit fitPhone(Size window, std::optional<Size> own = {});

// The size of a window on a computer's screen with so much room. Where that is too small, nothing is left over.
Size fitWindow(Size wanted, Size room, std::optional<Size> own = {});

}  // namespace kx
