#pragma once

namespace kx {
class HostView;
}

namespace kx::hall {

// The pictures at the head and at the foot of white pages, as wide as the page. Views that are added later lie above
// them.
void addHeadPicture(HostView& layer);
void addFootPicture(HostView& layer);

}  // namespace kx::hall
