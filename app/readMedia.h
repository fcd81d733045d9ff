#pragma once
#include <string_view>

#include "platform/services/HttpTransport.h"

namespace kx {

// A sound or a film of `assets/media`, by the address that the pages know it by.
HttpAnswer readMedia(std::string_view path);

}  // namespace kx
