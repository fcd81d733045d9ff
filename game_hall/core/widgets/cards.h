#pragma once
#include <functional>
#include <string_view>

#include "foundation/sheet/PopoverContainerView.h"
#include "platform/views/HostLabel.h"

namespace kx::hall {

constexpr double CardWidth = 315;

// A white card in the middle of the page, with a cross that closes it. To close it after an answer, keep its sheet in a
// `Ref`: the user may have closed it before.
struct Card {
  PopoverContainerView& sheet;
  HostView& view;
};
struct CardLook {
  double height = 0;
  double dim = 0.5;
  bool closesOutside = true;
};
Card openCard(PageHost& page, const CardLook& look);

// A card with a title, by default above the whole page. It is as high as the views in its panel.
PopoverContainerView& openCard(PageHost& page, std::string_view title, bool closesOutside = true,
                               HostView* layer = nullptr);

// The blue button of a card.
HostLabel& addCardButton(const Card& card, std::string_view text, double bottom, std::function<void()> action);
// The quiet button under it, which closes the card.
HostLabel& addCancelButton(const Card& card, std::string_view text, double bottom);

}  // namespace kx::hall
