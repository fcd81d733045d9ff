#pragma once
#include <string_view>

#include "foundation/toast/KZToast.h"

namespace kx::nimbus {

// A toast of this package, which can stand in any view; `nimbus.toast()` shows the app's.
inline void packageToast(PageHost& page, std::string_view text, ToastLook look = {}) {
  look.background = {70, 70, 70, 0.85};
  look.isSmall = true;
  KZToast(page, text, look);
}

}  // namespace kx::nimbus
