#pragma once
#include <optional>
#include <string_view>

#include "platform/views/Geometry.h"

namespace kx::room {

class RoomContext;

// From where to where; places are those of the picture's upper left corner in the window.
struct FlightPath {
  struct Way {
    double from = 0, to = 0;
  };
  std::optional<Way> x, y, scaleX, scaleY, degrees;
  double seconds = 0.5;
  double pictureSeconds = 1;  // how long a picture is seen; an animation goes when it has played
};

// A picture or an animation that moves once over the room and is gone. One that can't be had is never seen.
void showFlyingPicture(RoomContext& room, std::string_view address, const FlightPath& path, Size size = {50, 50});

}  // namespace kx::room
