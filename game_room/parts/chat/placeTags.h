#pragma once
#include <vector>

#include "platform/views/Geometry.h"

namespace kx::room {

// The name and badges of a user line, in rows 18 points high.
struct TagPlaces {
  double nameWidth = 0;
  std::vector<Point> at;    // the name first
  std::vector<bool> shown;  // those that fit into the rows
  int rows = 1;
};

// How much room a name and its badges take. Werewolf rooms have less.
struct TagRules {
  int rows = 2;
  double nameShare = 0.6;  // of a row, while badges compete for it
};

TagPlaces placeTags(double name, const std::vector<double>& badges, double width, const TagRules& rules);

// Behind a tip of that width, on one line. The last badges go first; they go before the name does.
TagPlaces placeInALine(double tip, double name, const std::vector<double>& badges, double width);

}  // namespace kx::room
