#include "foundation/widgets/safeClick.h"

#include "platform/PageHost.h"

namespace kx {

void safeClick(PageHost& page, HostView& button, double seconds) {
  button.enabled(false);
  page.after(seconds, button, [&button] { button.enabled(true); });
}

}  // namespace kx
