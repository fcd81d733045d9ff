/*
 * Chooses the view by the link's last characters, in lower case only, so "a.svga?x=1" is taken for
 * a picture.
 */
#include "foundation/notices/linkedPicture.h"

#include "platform/views/HostImageView.h"
#include "platform/views/HostSvgaPlayer.h"

namespace kx {

HostView& addLinkedPicture(PageHost& page, HostView& to, std::string_view link, PictureFit fit) {
  if (!link.ends_with(".svga")) return to.add<HostImageView>().image(link).fit(fit);
  HostSvgaPlayer& movie = to.add<HostSvgaPlayer>(page).fit(fit);
  movie.play(link);
  return movie;
}

}  // namespace kx
