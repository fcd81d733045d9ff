#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "game_room/parts/card/MiniCardData.h"
#include "platform/views/StyledText.h"

namespace kx {
class HostView;
class PageHost;
}  // namespace kx

namespace kx::room {

// One of the small cards in the row under the badges: what the user owns, has reached and wishes for.
struct CardSection {
  std::vector<Color> colors;     // behind everything
  std::string background, icon;  // pictures; the first covers the colours
  std::string title;
  StyledText line;
  Value wishes;  // shown one after another, in place of icon and line

  std::string gotoText;  // where a tap leads; empty: nowhere
  std::string_view statistic;
  bool closes = false;     // the card does not stay below the page that opens
  bool relations = false;  // leads to the relations in the room
  bool isServers = false;  // has its own lettering
};
std::vector<CardSection> sectionsOf(const MiniCardData& card);

// `scale`: of a layout that was drawn 375 points wide.
HostView& addSection(HostView& row, PageHost& page, const CardSection& section, double scale);

}  // namespace kx::room
