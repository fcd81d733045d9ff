#pragma once

namespace kx {

class HostView;

// What a menu beside its button lies on. A tap beside the menu takes both away, and so do the back key and a phone that
// folds: then the button has moved.
HostView& addMenuGround(HostView& layer);

}  // namespace kx
