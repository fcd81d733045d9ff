#pragma once

namespace kx {
class HostView;
}

namespace kx::live {

// Grey shapes where rows will be, until the first answer comes.
void showSkeletonScreen(HostView& in);

}  // namespace kx::live
