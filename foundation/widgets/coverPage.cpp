#include "foundation/widgets/coverPage.h"

#include "platform/views/HostView.h"
#include "platform/views/PageWindow.h"

namespace kx {
namespace {

void fit(HostView& ground) {
  const HostView* const parent = ground.parent();
  const PageWindow* const window = ground.window();
  if (!parent || !window || parent->size().width <= 0) return;
  const Rect place = parent->frameInWindow();
  ground.left(-place.x).right(place.right() - window->size().width);
}

}  // namespace

void coverPage(HostView& ground) {
  ground.fill();
  fit(ground);
  if (PageWindow* window = ground.window()) window->onSizeChanged(ground, [&ground](Size) { fit(ground); });
}

}  // namespace kx
