/*
 * Adds a ground that fills the layer and is silenced through one shared closure, by its leave
 * handler or, if it has a window, by a change of size.
 */
#include "foundation/widgets/menuGround.h"

#include "platform/views/HostView.h"
#include "platform/views/PageWindow.h"

namespace kx {

HostView& addMenuGround(HostView& layer) {
  HostView& ground = layer.add<HostView>().fill();
  const auto close = [&ground] { silence(ground); };
  ground.onLeave(close);
  if (PageWindow* const window = ground.window()) window->onSizeChanged(ground, [close](Size) { close(); });
  return ground;
}

}  // namespace kx
