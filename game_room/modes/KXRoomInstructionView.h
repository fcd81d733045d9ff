#pragma once
#include <string_view>

namespace kx::room {

class RoomContext;

// The rules of a mode: one long picture, `heightByWidth` times as high as wide, that scrolls in a sheet from below.
void showInstruction(RoomContext& room, std::string_view picture, double heightByWidth);

}  // namespace kx::room
