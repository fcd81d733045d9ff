#include "foundation/widgets/safeClick.h"

#include "platform/PageHost.h"

namespace kx {

void safeClick(PageHost& page, HostView& button, double seconds) {
  if (!button.isEnabled()) return;  // one that takes no taps isn't woken
  button.enabled(false);
  page.after(seconds, button, [&button] { button.enabled(true); });
}

}  // namespace kx
