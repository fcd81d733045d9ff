/*
 * Lays a picture along the lower edge of a view, its height taken from the view's present width:
 * 375 gives 150.
 */
#include "game_hall/core/widgets/addFootPicture.h"

#include "platform/views/HostImageView.h"

namespace kx::hall {

void addFootPicture(HostView& window) {
  const double width = window.size().width;
  window.add<HostImageView>().image("page_foot").left(0).right(0).bottom(0).height(width * 150 / 375);
}

}  // namespace kx::hall
