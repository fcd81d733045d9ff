#pragma once
#include "nimbus/core/NimbusSettings.h"

namespace kx {
class Host;
}

namespace kx::nimbus {

// Makes this package's pages known to a phone; see the table in pages.cpp.
void addNimbusPages(Host& host, const NimbusSettings& settings = {});

}  // namespace kx::nimbus
