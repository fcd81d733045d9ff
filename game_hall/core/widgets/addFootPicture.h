#pragma once
#include "platform/views/HostView.h"

namespace kx::hall {

// The picture at the foot of white pages. What is added afterwards lies above it.
void addFootPicture(HostView& window);

}  // namespace kx::hall
