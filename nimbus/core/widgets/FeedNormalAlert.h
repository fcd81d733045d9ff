#pragma once
#include "nimbus/core/widgets/NormalRemindAlert.h"

namespace kx {
class PageHost;
}

namespace kx::nimbus {

// The same question on a dark card, in both appearances.
void showFeedNormalAlert(PageHost& page, const RemindAlert& alert);

}  // namespace kx::nimbus
