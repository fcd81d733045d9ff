#include "foundation/widgets/safeClick.h"

#include "platform/PageHost.h"

namespace kx {

void safeClick(PageHost& page, HostView& button, double seconds) {
  button.enabled(false);
  page.after(seconds, page.life(), [kept = Ref<HostView>(button)] { kept->enabled(true); });
}

}  // namespace kx
