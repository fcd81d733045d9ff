#pragma once

namespace kx {

class HostView;

// The ground on which a menu beside its button lies. A tap beside the menu removes both, and so do the back key and a
// phone that is folded, since the button has moved then.
HostView& addMenuGround(HostView& layer);

}  // namespace kx
