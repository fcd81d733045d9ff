#pragma once
#include "foundation/page/Gotos.h"

namespace kx::hall {

class HallContext;

// How the user came to the hall, for the pages to which it leads him.
gotos::Marks entryMarks(const HallContext& hall);

}  // namespace kx::hall
