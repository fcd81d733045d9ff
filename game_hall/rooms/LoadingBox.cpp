/*
 * Puts a dimmed box with an endlessly turning wheel over the page's window.
 */
#include "game_hall/rooms/LoadingBox.h"

#include "platform/PageHost.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLabel.h"
#include "platform/views/PageWindow.h"

namespace kx::hall {

Ref<HostView> showLoadingBox(PageHost& page, std::string_view words) {
  HostView& ground = page.window().add<HostView>().fill();
  HostView& box = ground.add<HostView>().size(110, 90).corner(12).background(black(0.7)).center();
  HostImageView& wheel = box.add<HostImageView>().image("refresh").size(27, 27).top(18).centerX();
  box.add<HostLabel>().text(words).font(14).color(white()).top(54).centerX();
  // An even speed lets one turn run into the next without a visible stop.
  page.animate(wheel).rotate(0, 360).seconds(1).curve(Curve::Linear).times(HostAnimation::Forever).start();
  // The caller gets the full-size ground, not the box, so removing it takes everything away.
  return ground;
}

}  // namespace kx::hall
