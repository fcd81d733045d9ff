#pragma once

namespace kx {

class HostView;

// Stretches a dim ground from edge to edge of the page, also where its parent takes only the middle of a wide screen.
// Its content stays centred.
void coverPage(HostView& ground);

}  // namespace kx
