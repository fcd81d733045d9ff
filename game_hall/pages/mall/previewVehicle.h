#pragma once
#include <string_view>

namespace kx {
class FilePreLoadUtil;
class PageHost;
}  // namespace kx

namespace kx::hall {

// Shows a vehicle over the whole page, on black: a film, an animation or, for three seconds, a picture. It goes at its
// end, by a tap or by the back key.
void previewVehicle(PageHost& page, FilePreLoadUtil& files, std::string_view address);

}  // namespace kx::hall
