/*
 * Shows a running time in a small pill on the board. The first show starts the timer; later calls
 * only replace the time, on which the running tick goes on counting.
 */
#include "game_room/modes/love_hut/HutClock.h"

#include "game_room/core/RoomContext.h"
#include "game_room/modes/love_hut/KXWolfRoomModeLMXWDataPool.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLinearLayout.h"

namespace kx::room {

HutClock::HutClock(RoomContext& room, HostView& board) : m_timer(room.page()) {
  HostLinearLayout& row = board.add<HostLinearLayout>().across().gap(5).height(30).left(10).top(8.5).corner(15);
  row.background(white(0.21)).padding({5, 0, 10, 0}).contentGravity({Align::Start, Align::Center});
  row.add<HostImageView>().image("clock").size(20, 20);
  m_text = row.add<HostLabel>().font(14).color(white());
}

void HutClock::show(std::optional<std::int64_t> stay) {
  m_time = stay;
  m_text->text(stayText(m_time));
  if (m_timer.running()) return;
  m_timer.start([this](int passed) {
    // An unknown time counts as 0, so after a tick of 1 the label reads "00:01".
    m_time = m_time.value_or(0) + passed;
    m_text->text(stayText(m_time));
  });
}

}  // namespace kx::room
