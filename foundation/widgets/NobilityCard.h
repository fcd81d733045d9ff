#pragma once
#include <functional>
#include <string>

#include "platform/views/HostView.h"

namespace kx {

// News of the user's nobility.
struct NobilityCard {
  std::string icon, text, title = "贵族特权", button = "立即前往";
  struct Look {
    double height, frameTop, titleTop;
    Size picture;
  } look{404, 40, 220, {170.5, 150}};
};
void fillNobilityCard(HostView& view, const NobilityCard& card, const std::function<void()>& close,
                      std::function<void()> pressed);

// The text that tells of a new level of nobility.
std::string nobilityRise(const std::string& levelName);
// Above all else on the layer. `open` runs when the user wants to see what the level brings.
Ref<HostView> showNobilityCard(HostView& layer, const NobilityCard& card, std::function<void()> open);

}  // namespace kx
