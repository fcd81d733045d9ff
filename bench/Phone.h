#pragma once
#include "desktop/DesktopPhone.h"
#include "platform/PageHost.h"

namespace kx::bench {

// One Qt for all benchmarks, without a screen. Nothing when it runs already.
void startQt();

// A phone with an empty page.
struct Phone : DesktopPhone {
  Phone();
  PageHost& page;
};

}  // namespace kx::bench
