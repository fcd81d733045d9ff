#pragma once
#include <string_view>

#include "platform/views/HostImageView.h"

// What the cells have in common.
namespace kx::live {

inline constexpr double TileCorner = 6;

HostImageView& addPicture(HostView& parent, std::string_view name, double side);

}  // namespace kx::live
