#pragma once
#include <functional>
#include <string_view>

#include "foundation/sheet/cardParts.h"
#include "platform/views/HostImageView.h"

namespace kx::hall {

class HallContext;

// What comes by itself lies in a layer of the page. It waits for as long as a sheet or a dialog would hide it.
void whenInSight(PageHost& page, const LifeSign& owner, std::function<void()> show);

inline constexpr Color PopupQuiet{170, 170, 170}, PopupBlue{78, 127, 255};

struct PopupLook {
  double width = 0;  // 0: 60 points narrower than the page's column
  double dim = 0.4;
  bool closesOutside = true;
  std::function<void()> turnedAway = {};  // hears of the cross and of a tap beside the card, before it closes
};
// A white card with a cross in the middle of a layer. What it shows is added to its panel from top to bottom.
PopoverContainerView& openPopup(const HallContext& hall, HostView& layer, const PopupLook& look = {});

// Somebody's round picture, which stands out from the white.
HostImageView& addPopupFace(HostView& card, std::string_view picture, double side);
// The main button. It swallows quick further taps.
HostLabel& addPopupButton(const HallContext& hall, HostView& card, std::string_view text, std::function<void()> action);
// The quiet way out under it.
HostLabel& addPopupCancel(PopoverContainerView& sheet, std::string_view text);

}  // namespace kx::hall
