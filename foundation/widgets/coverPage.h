#pragma once

namespace kx {

class HostView;

// A ground that dims the page does so from edge to edge, also where its parent takes only the middle of a wide screen.
// What stands on it is centred.
void coverPage(HostView& ground);

}  // namespace kx
