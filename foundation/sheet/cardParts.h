#pragma once
#include <functional>
#include <string_view>
#include <utility>

#include "foundation/color/palette.h"
#include "foundation/sheet/PopoverContainerView.h"
#include "platform/views/HostLabel.h"
#include "platform/views/HostLinearLayout.h"
#include "platform/views/HostListAdapter.h"

// Cards in the middle of a dim page, filled from top to bottom.
namespace kx {

inline const Gradient Festive{{{255, 86, 150}, {136, 72, 222}}, Gradient::LeftToRight};
inline constexpr Color Ready = Blue;  // what can be taken

struct CenterCard {
  double width = 315, dim = 0.4;
  bool hasCross = true;
  bool closesOutside = true;              // by a tap beside it
  std::function<void()> turnedAway = {};  // runs before the user closes it without an answer
};
// By default above the whole page.
PopoverContainerView& openCenterCard(PageHost& page, HostView* layer, const CenterCard& look);
void addCross(HostView& card, std::function<void()> tapped);
// Makes the content of a card, an object that ends with the card: `T(body, sheet, more...)` fills `body`.
template <class T, class... More>
T& fillCard(PopoverContainerView& sheet, More&&... more) {
  HostCell& body = sheet.panel().add<HostCell>("card");
  return body.width(Dim::match()).weight(1).template make<T>(sheet, std::forward<More>(more)...);
}
HostLinearLayout& addColumn(HostView& body);
HostLabel& addCardText(HostView& card, std::string_view text, double size, Color color,
                       Weight weight = Weight::Regular);
HostLabel& addCardButton(HostView& card, std::string_view text, std::function<void()> tapped);

}  // namespace kx
