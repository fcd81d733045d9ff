#pragma once

namespace kx {

class PageHost;

// People read a toast to its end though its page closes: what is left of it moves on, unless the next page says
// something itself.
void handOnToast(PageHost& closed, PageHost& next);

}  // namespace kx
