#pragma once

namespace kx {

class PageHost;

// Asks for a newer app where this one never tells its pages that they are closed; at most once in two hours.
void warnOfOldApp(PageHost& page);

}  // namespace kx
