#pragma once
#include <string_view>

#include "desktop/ServiceSockets.h"

namespace kx {

// A sound or a film of `assets/media`, by the address that the pages know it by.
HttpAnswer readMedia(std::string_view path);
// The same for what live rooms show; nothing for all else.
HttpServer::Live readLive(std::string_view path);

}  // namespace kx
