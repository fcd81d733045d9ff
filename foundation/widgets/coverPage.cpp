#include "foundation/widgets/coverPage.h"

#include "platform/views/HostView.h"
#include "platform/views/PageWindow.h"

namespace kx {
namespace {

// It may live on without its parent, such as while its owner still waits for the end of an animation.
void fit(HostView& ground, const PageWindow& window) {
  if (!ground.parent()) return;
  ground.layoutNow();  // its parent may be new, or a ground that has just been stretched
  const Rect place = ground.parent()->frameInWindow();
  ground.left(-place.x).right(place.right() - window.size().width);
}

}  // namespace

void coverPage(HostView& ground) {
  ground.fill();
  if (PageWindow* const window = ground.window())
    window->onSize(ground, [&ground, window](Size) { fit(ground, *window); });
}

}  // namespace kx
