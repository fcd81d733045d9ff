/*
 * Queues announcements and slides them in one at a time as gold pills. enqueue() wraps the user in
 * a banner, show() builds its pill in the page's window and starts the slide, and the timer after
 * the slide removes the pill and reports over() to the ShowQueue. That report is what ends a
 * banner's turn, so a way out of show() that skips it would hold up those behind.
 */
#include "game_room/parts/queue/KXWolfRoomCpnApplyMicBarrageView.h"

#include <limits>

#include "foundation/page/ScreenMetrics.h"
#include "game_room/core/RoomContext.h"
#include "game_room/parts/queue/MicQueue.h"
#include "game_room/parts/queue/queueViews.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLabel.h"
#include "platform/views/PageWindow.h"

namespace kx::room {
namespace {

// The pill starts 50 beyond the right edge and travels 50 + 170 = 220 to the left, so a gap of 170
// - 150 = 20 stays beside it.
constexpr double PillWidth = 150, PillHeight = 36, FromBottom = 180, Beyond = 50, AtRest = 170;
constexpr double Delay = 0.3, SlideTime = 1, StayTime = 2;

}  // namespace

KXWolfRoomCpnApplyMicBarrageView::KXWolfRoomCpnApplyMicBarrageView(RoomContext& room)
    : m_room(room), m_banners([this](const Banner& banner) { show(banner); }, std::numeric_limits<int>::max()) {}

void KXWolfRoomCpnApplyMicBarrageView::enqueue(const Value& user, bool isFirst) {
  // A banner may wait its turn long after the event is over, so it takes its own copy of the user.
  const Banner banner{user.copy(), isFirst};
  if (isFirst) return m_banners.addFirst(banner);
  m_banners.add(banner);
}

void KXWolfRoomCpnApplyMicBarrageView::show(const Banner& banner) {
  PageHost& page = m_room.page();
  const ScreenMetrics& screen = m_room.screen();
  HostView& pill = page.window()
                       .add<HostView>()
                       .size(PillWidth, PillHeight)
                       .left(screen.width + Beyond)
                       .top(screen.height - FromBottom);
  pill.corner(PillHeight / 2).background(QueueGold).touchable(false);
  pill.add<HostImageView>()
      .image(pictureOf(m_room, banner.user))
      .size(30, 30)
      .left(3)
      .centerY()
      .corner(15)
      .border(1, white());
  pill.add<HostLabel>()
      .text(banner.user["name"].text())
      .font(12, Weight::Medium)
      .color({84, 52, 4})
      .left(39)
      .right(10)
      .centerY(-7.5);
  pill.add<HostLabel>()
      .text(banner.isFirst ? "排在优先通道第一位" : "进入了优先通道")
      .font(10)
      .color({84, 52, 4, 0.8})
      .left(39)
      .right(8)
      .centerY(8);
  m_shown = Owned<HostView>(pill);

  // Runs whatever the flag says, so that the turn ends in each case: 0.3 + 1 + 2 = 3.3 seconds
  // after show().
  const auto slid = [this](bool) {
    m_room.page().after(StayTime, m_life, [this] {
      m_shown.reset();
      m_banners.over();
    });
  };
  page.animate(pill)
      .x(0, -Beyond - AtRest)
      .after(Delay)
      .seconds(SlideTime)
      .curve(Curve::Linear)
      .onEnd(m_life, slid)
      .start();
}

}  // namespace kx::room
