/*
 * Ends a dialog's callbacks, then silences its view, holding a reference until both are done.
 */
#include "foundation/sheet/endDialog.h"

#include "platform/time/Lifetime.h"
#include "platform/views/HostView.h"

namespace kx {

void endDialog(HostView& dialog, Lifetime& life) {
  const Ref<HostView> kept(dialog);
  life.restart();
  silence(dialog);
}

}  // namespace kx
