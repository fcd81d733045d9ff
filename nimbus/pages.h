#pragma once
#include "nimbus/core/NimbusSettings.h"

namespace kx {
class Host;
}

namespace kx::nimbus {

// Makes this package's pages known to a phone; see the table in pages.cpp.
void addNimbusPages(Host& host, NimbusSettings settings = {});

// What the pages show of each other, for a context that was not made by one of them.
InPageViews inPageViews();

}  // namespace kx::nimbus
