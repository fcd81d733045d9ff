#pragma once
#include "nimbus/core/look.h"
#include "nimbus/core/widgets/NormalRemindAlert.h"
#include "platform/views/StyledText.h"

namespace kx {
class PageHost;
}

namespace kx::nimbus {

// A `RemindAlert` on a card that zooms in and out: a dark card in both appearances by default.
struct FeedAlertLook {
  Color ground = black(0.3), card{34, 34, 34};
  Color ink = white(), soft = white(0.5), line = white(0.1), confirm{255, 212, 169};
  Weight title = Weight::Regular;
  bool hasLongTitle = true;  // a smaller title on the narrowest phones, which begins higher
};
inline constexpr FeedAlertLook PaperAlert{.card = Box, .ink = Ink, .soft = Soft, .line = Line, .confirm = Brand};
ZoomCard& showFeedNormalAlert(PageHost& page, const RemindAlert& alert, const FeedAlertLook& look = {});

}  // namespace kx::nimbus
