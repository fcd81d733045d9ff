#pragma once

namespace kx {

class HostView;
class PageHost;

// Call it in `onTap`: the button takes no further tap for a moment. For taps that open a page or sheet, or turn
// something over. What pays is a `Sale` instead.
void safeClick(PageHost& page, HostView& button, double seconds = 0.3);

}  // namespace kx
