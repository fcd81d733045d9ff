#pragma once
#include <string>
#include <vector>

#include "platform/views/HostTabSegmentView.h"

namespace kx::hall {

// Titles above pages, as high as their box: in the middle, over a line that runs under the chosen one, or each in a
// capsule.
HostTabSegmentView& addPlainTabs(HostView& box, const std::vector<std::string>& titles);
HostTabSegmentView& addLinedTabs(HostView& box, const std::vector<std::string>& titles);
HostTabSegmentView& addRoundTabs(HostView& box, const std::vector<std::string>& titles);

}  // namespace kx::hall
