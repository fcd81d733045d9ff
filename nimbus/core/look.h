#pragma once
#include <string_view>

#include "platform/values/Value.h"
#include "platform/views/HostLabel.h"

// The colours of these pages, each with its twin for the dark, and small functions that their views share.
namespace kx::nimbus {

inline constexpr Color Ink = Color::pair({50, 51, 51}, white(0.8)), Soft = Color::pair({110, 110, 110}, white(0.6)),
                       Quiet = Color::pair({170, 170, 170}, white(0.4)),
                       Faint = Color::pair({205, 205, 205}, white(0.2));
inline constexpr Color Brand{78, 127, 255}, Alarm{248, 85, 67};
inline constexpr Color Paper = Color::pair(white(), black()), Panel = Color::pair({249, 249, 249}, white(0.06)),
                       Line = Color::pair({235, 235, 235}, white(0.1)), Box = Color::pair(white(), {26, 26, 26});
inline constexpr Color Night{14, 24, 60}, Dusk{52, 58, 128}, Pill{34, 34, 34};  // where the light look is dark too
inline constexpr Color Apricot{255, 212, 169};                                  // text and buttons on those grounds

inline constexpr double Side = 15;  // between the edge of the screen and texts

// Colours as the service writes them: "255,238,219", or with an alpha "96,52,4,0.5". Anything else is clear.
Color StringRGB(std::string_view text);
Color StringRGBA(std::string_view text);

// Letters in a plain colour get its twin for the dark: white ones on a coloured ground turn dark there.
HostLabel& addText(HostView& parent, std::string_view text, double size, Color color = Ink,
                   Weight weight = Weight::Regular);
// White letters on a ground that is dark in both looks.
HostLabel& addNightText(HostView& parent, std::string_view text, double size, double alpha = 1,
                        Weight weight = Weight::Regular);
// A round-ended mark beside a name.
HostLabel& addBadge(HostView& row, std::string_view text, Color ground);

// The picture of a user, which is an address or an id.
class NimbusContext;
std::string pictureOf(const NimbusContext& nimbus, std::string_view idOrAddress);

bool isPhoto(std::string_view idOrAddress);  // false for a placeholder, which news may bring
std::string nameOf(const Value& user);       // or the name that the reader has given him

// 0, 999, 1K, 1.9K, 12.3W.
std::string countText(double count);
// The number on cards, which show no 0.
std::string formatNumber(double count);

}  // namespace kx::nimbus
