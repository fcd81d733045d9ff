#pragma once
#include <string_view>

#include "platform/views/HostView.h"
#include "platform/views/Painter.h"

namespace kx {

class PageHost;

// Adds what a link of the server's shows: an animation without end where it ends in ".svga", else a picture. An empty
// link shows nothing and keeps its place.
HostView& addLinkedPicture(PageHost& page, HostView& to, std::string_view link, PictureFit fit = PictureFit::Fit);

}  // namespace kx
