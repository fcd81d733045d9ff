/*
 * Builds the pink button to enter and the button to follow. A tap on the latter sends its row with
 * the request; on success the flag is set, a toast is shown and StreamerFollowed is posted, on
 * which buttons for the same streamer hide themselves.
 */
#include "live_feed/cells/buttons.h"

#include <string_view>

#include "foundation/color/darkTwins.h"
#include "foundation/color/palette.h"
#include "foundation/events/EventBus.h"
#include "live_feed/core/DynamicRequest.h"
#include "live_feed/core/LiveContext.h"

namespace kx::live {
namespace {

constexpr Color DarkMagenta{207, 24, 103};

// No width is set: the text and 15 of padding on each side make it. The corner is half the height,
// which rounds the ends fully.
HostLabel& addPill(HostView& parent, std::string_view text) {
  return parent.add<HostLabel>()
      .text(text)
      .font(14, Weight::Bold)
      .align(Align::Center)
      .height(30)
      .corner(15)
      .padding({15, 0, 15, 0});
}

HostLabel& addPinkPill(HostView& parent, std::string_view text) {
  return addPill(parent, text).color(Color::pair(white(), white(0.8))).background(Color::pair(Magenta, DarkMagenta));
}

}  // namespace

HostLabel& addEnterButton(HostView& parent) { return addPinkPill(parent, "进入"); }

FollowButton::FollowButton(HostView& parent, LiveContext& live, Look look) : m_live(live) {
  if (look == Filled) {
    m_view = addPinkPill(parent, "关注");
  } else {
    m_view = addPill(parent, "关注");
    m_view->color(textPair({50, 51, 51}))
        .background(groundPair(white()))
        .border(0.5, Color::pair({205, 205, 205}, white(0.2)));
  }
  m_view->onTap([this] { follow(); });
  live.events().on<StreamerFollowed>(m_life, [this](const StreamerFollowed& streamer) {
    // The ids are compared, as buttons of other rows listen to the same event.
    if (sameId(m_row["kanuid"], streamer.kanuid)) fillData(m_row.set("follow", true));
  });
}

void FollowButton::fillData(const Record& row) {
  m_row = row;
  m_view->gone(row["follow"].flag());
}

// The row remembers it, and another button may serve it by then.
void FollowButton::follow() {
  // Captures the row and not this button; mutable, since set changes the captured row. The flag is
  // set before the event is posted, so listeners that read the row find it.
  m_live.api().requestFollow(m_row, m_live.page().life(), [&live = m_live, row = m_row]() mutable {
    row.set("follow", true);
    live.page().toast("关注成功", 1);
    live.events().post(StreamerFollowed{row["kanuid"]});
  });
}

}  // namespace kx::live
