#pragma once

namespace kx {
class HostView;
}

namespace kx::gallery {

// Cards with what the live feed has ready: a box to tick, and what can stand where a page still loads.
void addLivePieces(HostView& column);

}  // namespace kx::gallery
