#pragma once
#include <string_view>

namespace kx {

class PageHost;

// Asks the user to update an old app that never tells its pages when they are closed; at most once in two hours, also
// after a restart.
inline constexpr std::string_view OldAppWarned = "piazza_low_version_alert";
void warnOfOldApp(PageHost& page, double seconds = 2, int style = 2);

}  // namespace kx
