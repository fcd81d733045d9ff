#pragma once
#include <string_view>

#include "platform/views/HostView.h"

namespace kx {
class PageHost;
}

namespace kx::hall {

// A dark box with a turning picture and a few words, above the page until `removeFromParent`.
Ref<HostView> showLoadingBox(PageHost& page, std::string_view words);

}  // namespace kx::hall
