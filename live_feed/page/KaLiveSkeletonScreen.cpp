#include "live_feed/page/KaLiveSkeletonScreen.h"

#include "live_feed/cells/StreamerCell.h"

namespace kx::live {

void showSkeletonScreen(HostView& in) {
  constexpr int Rows = 10;
  constexpr double Side = 15;
  const Color shape = Color::pair({245, 245, 245}, {53, 54, 57});
  for (int i = 0; i < Rows; ++i) {
    auto& row = in.add<HostView>().width(Dim::match()).height(StreamerCell::Height).top(i * StreamerCell::Height);
    row.add<HostView>()
        .size(StreamerCell::Avatar, StreamerCell::Avatar)
        .corner(StreamerCell::Avatar / 2)
        .left(Side)
        .centerY()
        .background(shape);
    row.add<HostView>().size(120, 22.5).corner(11).left(Side + 63).top(14).background(shape);
    row.add<HostView>().height(18.5).corner(9).left(Side + 63).right(Side).top(40.5).background(shape);
  }
}

}  // namespace kx::live
