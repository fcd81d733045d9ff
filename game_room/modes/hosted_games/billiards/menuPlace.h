#pragma once
#include "foundation/page/ScreenMetrics.h"
#include "platform/views/Geometry.h"

namespace kx::room {

// Where a menu hangs from its button: below it and in line with its left edge, as far as the window allows.
inline Point menuPlace(const Rect& button, Size menu, const ScreenMetrics& screen) {
  Point place{button.right(), button.bottom()};
  place.x -= place.x + menu.width > screen.column ? menu.width : button.width;
  if (screen.isWide) place.x -= 0.2 * screen.width;  // such a page lies in the middle of the screen
  if (place.y + menu.height > screen.height) place.y -= menu.height + button.height;
  return place;
}

}  // namespace kx::room
