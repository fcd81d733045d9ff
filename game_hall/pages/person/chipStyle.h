#pragma once
#include <optional>
#include <string_view>

#include "platform/views/Geometry.h"

namespace kx::hall {

struct LevelColors {
  Color text, ground;
};
// Of a level of nobility, counted from 1; 0 has none.
LevelColors colorsOfLevel(int level);

// How a chip on the user's card looks; a name that is not known has no icon.
struct ChipStyle {
  std::string_view icon;
  LevelColors colors;
};
std::optional<ChipStyle> getNobilityConfiger(std::string_view chip, int level);

}  // namespace kx::hall
