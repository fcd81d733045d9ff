#pragma once
#include "game_hall/core/HallSettings.h"

namespace kx {
class Host;
}

namespace kx::hall {

// Makes this package's pages known to a phone. The parameter "entry" chooses what a page shows; see the table in
// pages.cpp.
void addGameHallPages(Host& host, const HallSettings& settings = {});

}  // namespace kx::hall
