#pragma once
#include <string_view>

#include "platform/views/Geometry.h"

namespace kx {

// Colours as servers write them: "rgb(255, 85, 0)", "rgba(255, 85, 0, 0.5)", "#FF5500", or with eight digits. Two
// habits exist for those: chat texts end with the alpha, icon and announcement lines begin with it. Anything unreadable
// gives the default.
Color colorText(std::string_view text, Color otherwise = clear());
Color alphaFirstColor(std::string_view text, Color otherwise = clear());
bool isRgbText(std::string_view text);  // which begins with "rgb", in any case

}  // namespace kx
