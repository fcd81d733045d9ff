#pragma once
#include <functional>
#include <string_view>
#include <vector>

#include "platform/views/Geometry.h"

namespace kx {
class PageHost;
}

namespace kx::nimbus {

// A small menu that drops from a button, its upper right corner there. A tap beside it only closes it.
void openTypeSwitch(PageHost& page, Point corner, const std::vector<std::string_view>& titles, int selected,
                    std::function<void(int)> chosen);

}  // namespace kx::nimbus
