#pragma once
#include <string_view>

#include "game_room/core/defs/GameMode.h"
#include "platform/views/Geometry.h"

namespace kx::room {

// How the rank that several modes share looks and speaks. Pictures are paths on the host for resources.
struct ModeRank {
  std::string_view title;              // of the day's best
  std::string_view rankChangeAnimDes;  // about a user who has just become the best
  std::string_view numStr;             // what is counted
  std::string_view noDataStr;          // shown while the board is empty
  Color placeHoldBgColor, insideColor;

  // The top bar's entrance, and the banner when the best changes
  std::string_view entranceBgUrl, rankChangeAnimBgUrl;
  // The board of the day's best. The auction has no picture on the right.
  std::string_view bgImage, leftIcon, rightIcon, leftStrikeIcon, rightStrikeIcon, bridgeIcon;
  // Its row among the boards of all ranks
  std::string_view rowBgImage, rowRightIcon, rowSmallIcon;
};

// An empty one for `None`.
const ModeRank& modeRank(KXModeRankType type);

}  // namespace kx::room
