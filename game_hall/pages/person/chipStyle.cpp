/*
 * Gives the colours of a level of nobility and, for a chip's name, its icon in those colours.
 * getNobilityConfiger starts from colorsOfLevel and then adjusts one chip at some levels.
 */
#include "game_hall/pages/person/chipStyle.h"

#include <algorithm>
#include <iterator>

namespace kx::hall {
namespace {

// The three highest levels look alike.
constexpr LevelColors Levels[] = {
    {{108, 163, 196}, {159, 211, 255}}, {{195, 128, 98}, {254, 198, 144}},  {{127, 138, 177}, {190, 196, 218}},
    {{195, 128, 98}, {243, 203, 135}},  {{106, 161, 194}, {173, 227, 253}}, {{158, 98, 228}, {235, 191, 255}},
    {{160, 124, 88}, {247, 209, 177}},  {{223, 116, 167}, {255, 200, 218}},
};

// Names are compared whole, so they must equal the chip's name exactly.
constexpr struct {
  std::string_view name, icon;
} Chips[] = {{"我的密友", "friends"}, {"贵族等级", "nobility"}, {"直刷等级", "diamond"},
             {"魅力等级", "heart"},   {"礼物收益", "gift"},     {"下播数据", "trophy"}};

}  // namespace

// Levels outside 0 to 7 take the nearest entry: 9 reads as 7, -1 as 0.
LevelColors colorsOfLevel(int level) { return Levels[std::clamp(level, 0, int(std::size(Levels)) - 1)]; }

std::optional<ChipStyle> getNobilityConfiger(std::string_view chip, int level) {
  const auto found = std::ranges::find(Chips, chip, [](const auto& row) { return row.name; });
  if (found == std::end(Chips)) return std::nullopt;
  ChipStyle style{found->icon, colorsOfLevel(level)};
  if (chip == "贵族等级" && level == 3) style.colors.text = {179, 127, 75};
  // Above 5 only the text colour still follows the level.
  if (chip == "贵族等级" && level > 5) style.colors.ground = Levels[5].ground;
  return style;
}

}  // namespace kx::hall
