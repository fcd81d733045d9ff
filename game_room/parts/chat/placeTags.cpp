/*
 * Works out where a name and its badges go, without touching a view. The name's width is settled
 * first, then the tags are laid from left to right; `at` and `shown` get one entry for the name
 * and one for each badge, hidden ones included.
 */
#include "game_room/parts/chat/placeTags.h"

#include <algorithm>
#include <numeric>

namespace kx::room {
namespace {

constexpr double Gap = 3, RowHeight = 18;

double nameWidthIn(double row, double name, double badges, double share) {
  if (name + Gap + badges <= row) return name;
  if (badges == 0) return row - Gap;
  // Badges that need no more than their share keep all of it, and the name gets the rest. Beyond
  // that the name is held to its own share and the badges wrap.
  const double free = badges <= row * (1 - share) ? row - badges : row * share;
  return std::min(name, free - Gap);
}

}  // namespace

TagPlaces placeTags(double name, const std::vector<double>& badges, double width, const TagRules& rules) {
  const double taken = std::accumulate(badges.begin(), badges.end(), 0.) + Gap * double(badges.size());
  TagPlaces places{.nameWidth = nameWidthIn(width, name, taken, rules.nameShare)};
  std::vector<double> tags{places.nameWidth};
  tags.insert(tags.end(), badges.begin(), badges.end());

  int row = 1;
  double left = 0;
  for (const double tag : tags) {
    // The test for left > 0 keeps a first tag wider than the row from leaving an empty row above
    // it.
    if (left > 0 && left + tag > width) ++row, left = 0;
    places.at.push_back({left, RowHeight * (row - 1)});
    // Tags past the last permitted row still get a place, so that indexes match the badges.
    places.shown.push_back(row <= rules.rows);
    left += tag + Gap;
  }
  places.rows = std::min(row, rules.rows);
  return places;
}

TagPlaces placeInALine(double tip, double name, const std::vector<double>& badges, double width) {
  TagPlaces places{.nameWidth = std::min(name, width - tip), .at = {{tip, 0}}, .shown = {tip + name <= width}};
  double left = tip + places.nameWidth + Gap;
  for (const double badge : badges) {
    places.at.push_back({left, 0});
    // Once one tag does not fit, all behind it are hidden too, even a narrower one that would fit.
    places.shown.push_back(places.shown.back() && left + badge <= width);
    left += badge + Gap;
  }
  return places;
}

}  // namespace kx::room
