#pragma once
#include "foundation/page/ScreenMetrics.h"
#include "platform/views/Geometry.h"

namespace kx::room {

// Where a menu hangs from its button: below it and in line with its left edge, as far as the page's column allows.
inline Point menuPlace(const Rect& button, Size menu, const ScreenMetrics& screen) {
  Point place{button.right(), button.bottom()};
  const double edge = screen.besideColumn() + screen.column;
  place.x -= place.x + menu.width > edge ? menu.width : button.width;
  if (place.y + menu.height > screen.height) place.y -= menu.height + button.height;
  return place;
}

}  // namespace kx::room
