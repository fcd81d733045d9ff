#pragma once

namespace kx {
class HostView;
}

namespace kx::live {

// Grey shapes where content will be, until the first answer comes: rows, tiles two side by side, or a picture of a
// page.
void showSkeletonScreen(HostView& in);
void showCollectionScreen(HostView& in, double width);
void showSkeletonPicture(HostView& in);

}  // namespace kx::live
