#pragma once
#include <string_view>

namespace kx {

class PageHost;

// Asks for a newer app where this one never tells its pages that they are closed; at most once in two hours, also after
// a restart.
inline constexpr std::string_view OldAppWarned = "piazza_low_version_alert";
void warnOfOldApp(PageHost& page, double seconds = 2, int style = 2);

}  // namespace kx
