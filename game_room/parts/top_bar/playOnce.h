#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "platform/views/HostSvgaPlayer.h"

namespace kx::room {

class RoomContext;

// An animation above the room, as wide as the page and at its top, that goes when it has played.
struct OnceEffect {
  std::string source;
  double height = 0;  // as a part of the width
  std::vector<SvgaText> texts;
  std::vector<SvgaImage> images;
};
HostSvgaPlayer& playOnce(RoomContext& room, const OnceEffect& effect);

// The celebration of a new grade, with a text inside it.
void playGradeUp(RoomContext& room, std::string_view source, std::string_view text);

}  // namespace kx::room
