/*
 * Fills a given view with grey placeholders, laid out by plain arithmetic from fixed sizes. Rows
 * follow the measures of StreamerCell, tiles are fitted to the width, and the third form is a
 * single picture.
 */
#include "live_feed/page/KaLiveSkeletonScreen.h"

#include "foundation/color/darkTwins.h"
#include "live_feed/cells/StreamerCell.h"

namespace kx::live {
namespace {

constexpr Color Shape = Color::pair({245, 245, 245}, {53, 54, 57});

}  // namespace

void showSkeletonScreen(HostView& in) {
  constexpr int Rows = 10;
  constexpr double Side = 15;
  for (int i = 0; i < Rows; ++i) {
    auto& row = in.add<HostView>().width(Dim::match()).height(StreamerCell::Height).top(i * StreamerCell::Height);
    row.add<HostView>()
        .size(StreamerCell::Avatar, StreamerCell::Avatar)
        .corner(StreamerCell::Avatar / 2)
        .left(Side)
        .centerY()
        .background(Shape);
    // Both bars start at 15 + 63 = 78; this one ends at 14 + 22.5 = 36.5, four above the next.
    row.add<HostView>().size(120, 22.5).corner(11).left(Side + 63).top(14).background(Shape);
    row.add<HostView>().height(18.5).corner(9).left(Side + 63).right(Side).top(40.5).background(Shape);
  }
}

void showCollectionScreen(HostView& in, double width) {
  constexpr int Tiles = 8;
  constexpr double Side = 12, Top = 5, Gap = 7;
  // A width of 375 gives (375 - 24 - 7) / 2 = 172.
  const double tile = (width - 2 * Side - Gap) / 2;
  // Four lines of tiles, with no gap after the last: 10 + 4 * 179 - 7 = 719 for tiles of 172.
  auto& ground = in.add<HostView>().width(width).height(2 * Top + Tiles / 2 * (tile + Gap) - Gap);
  ground.background(groundPair(white()));
  for (int i = 0; i < Tiles; ++i) {
    // The remainder gives the column and the whole part the line: tile 3 lies at 12 + 179 = 191
    // and 5 + 179 = 184.
    ground.add<HostView>()
        .size(tile, tile)
        .corner(6)
        .left(Side + i % 2 * (tile + Gap))
        .top(Top + i / 2 * (tile + Gap))
        .background(Shape);
  }
}

void showSkeletonPicture(HostView& in) {
  in.add<HostImageView>().image("live_skeleton", "live_skeleton_dark").width(Dim::match());
}

}  // namespace kx::live
