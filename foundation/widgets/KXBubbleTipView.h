#pragma once
#include <string>
#include <string_view>

#include "foundation/color/palette.h"
#include "platform/views/HostView.h"

namespace kx {

// Where a tip stands over the spot it points at.
enum class TipPlace : std::uint8_t {
  ArrowAtLeft = 1,
  ArrowInMiddle,
  ArrowAtRight,
  TwoLinesAtEdge,  // 10 points from the right side of the screen, its arrow 65 points from there
};

// A bubble with its arrow below. The caller sets its height on the page; its place from left to right follows from
// `arrowX` when it reaches the window, within the screen.
Ref<HostView> makeBubbleTip(std::string_view text, double arrowX, TipPlace place = TipPlace::TwoLinesAtEdge);

// A bubble below its arrow, at the right. It covers `parent`, and a tap anywhere takes it away.
struct PointerTip {
  std::string text;
  double top = 0, right = 10;
  Color ground = Blue, color = white();
  double fontSize = 15, corner = 8;
  double above = 13, beside = 15;  // free room around the text
};
HostView& showPointerTip(HostView& parent, const PointerTip& tip);

}  // namespace kx
