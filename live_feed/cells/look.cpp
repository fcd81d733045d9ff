/*
 * Adds a named picture, fitted into a square of the given side.
 */
#include "live_feed/cells/look.h"

namespace kx::live {

HostImageView& addPicture(HostView& parent, std::string_view name, double side) {
  return parent.add<HostImageView>().image(name).fit(PictureFit::Fit).size(side, side);
}

}  // namespace kx::live
