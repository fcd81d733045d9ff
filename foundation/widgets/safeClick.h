#pragma once

namespace kx {

class HostView;
class PageHost;

// The button that was just tapped swallows further taps for a moment.
void safeClick(PageHost& page, HostView& button, double seconds = 0.3);

}  // namespace kx
