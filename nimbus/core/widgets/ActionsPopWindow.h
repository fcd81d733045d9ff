#pragma once
#include <cstdint>
#include <functional>
#include <vector>

#include "platform/time/Lifetime.h"

namespace kx {
class PageHost;
}

namespace kx::nimbus {

// The items behind the "more" button of a post, a worry or a user's page.
enum class MoreAction : std::uint8_t { Del, Public, Privacy, StickTop, CancelStickTop, Report };

// The sheet with these items. `chosen` gets the tapped one when the sheet has closed.
void openActionsPopWindow(PageHost& page, const std::vector<MoreAction>& actions, const LifeSign& owner,
                          std::function<void(MoreAction)> chosen);

// How the items stand on a screen so wide.
struct ActionsGrid {
  int columns, rows;
  double spacing;
  static ActionsGrid of(double screenWidth, int items);
};

}  // namespace kx::nimbus
