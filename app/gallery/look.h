#pragma once
#include <string_view>

#include "platform/views/Geometry.h"

namespace kx {
class HostLabel;
class HostLinearLayout;
class HostView;
}  // namespace kx

// The look that all rooms of the gallery share: night blue with gold and pink.
namespace kx::gallery {

constexpr Color Night{14, 24, 60}, Dusk{36, 28, 84};
constexpr Color Gold{224, 184, 77}, Pink{243, 28, 121}, Sky{86, 156, 255}, Mint{72, 201, 160};
constexpr Color Quiet = white(0.6), Faint = white(0.08);
constexpr double Side = 16;  // to the edge of the screen

// A column of cards that scrolls, in a page of the gallery.
HostLinearLayout& addWall(HostView& page);
// A card with a small heading; its content goes into the result.
HostLinearLayout& addCard(HostView& column, std::string_view heading);
HostLabel& addText(HostView& parent, std::string_view text, double size = 15, Color color = white());
// A round button as wide as its text.
HostView& addPill(HostView& parent, std::string_view text, Color ground = Pink);
// A round picture for somebody without one: a colour of his own and his first letter.
HostView& addFace(HostView& parent, double size);
void showFace(HostView& face, std::string_view name, int number);

}  // namespace kx::gallery
