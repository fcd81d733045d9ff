#pragma once
#include "platform/views/Geometry.h"

namespace kx {

// Where the phone stands in a window of any size. Pages are made for one width: the phone keeps it and is scaled as a
// whole. Its height follows the window as far as that of real phones goes; what is left over stays free at its sides.
struct PhoneFit {
  Size phone;    // in its own points
  double scale;  // of one of them, in the window
  Rect place;    // in the window
};
PhoneFit fitPhone(Size window);

}  // namespace kx
