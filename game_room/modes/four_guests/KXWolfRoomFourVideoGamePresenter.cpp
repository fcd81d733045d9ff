/*
 * Works out where each video seat lies and hands the frames to the seats. The constructor starts
 * with equal seats, and updateShowModeType() later reads the large one from the pool and lets them
 * all move. A seat has the same index here as in the pool, and the lookups rely on that.
 */
#include "game_room/modes/four_guests/KXWolfRoomFourVideoGamePresenter.h"

#include "game_room/modes/four_guests/KXWolfRoomFourVideoSeatItem.h"
#include "game_room/modes/four_guests/KXWolfRoomModeFourPresenter.h"

namespace kx::room {
namespace {

using FourVideo::Big, FourVideo::Small, FourVideo::Tall;

constexpr int InRow = 3;
constexpr double SeatsWidth = InRow * Small;

// Seats are counted from 0; without a big one it lies behind the last. The small ones go down the left side, and then
// along the lower edge.
Rect frameOf(int seat, int big, int count) {
  if (big >= count) return {seat % InRow * Small, seat / InRow * Tall, Small, Tall};
  if (seat == big) return {Small, 0, Big, Big};
  // The large seat is skipped: if it is 2, seats 3, 4 and 5 take slots 2, 3 and 4.
  const int slot = seat < big ? seat : seat - 1;
  if (slot < InRow) return {0, slot * Small, Small, Small};
  // Slot 3 lies at x 118 and slot 4 at x 236, both at y 236.
  return {(slot - InRow + 1) * Small, Big, Small, Small};
}

}  // namespace

KXWolfRoomFourVideoGamePresenter::KXWolfRoomFourVideoGamePresenter(KXWolfRoomModeFourPresenter& mode, HostView& board)
    : SeatBoard(mode.pool()), m_mode(mode) {
  HostView& frame =
      board.add<HostView>().width(SeatsWidth).height(Dim::match()).centerX().corner(10).clip().border(0.4, white(0.3));
  const auto& guests = mode.pool().seats;
  const int count = int(guests.size());
  for (int i = 0; i < count; ++i) {
    add(mode, frame.add<HostView>(), guests[std::size_t(i)]->position, frameOf(i, count, count));
  }
}

void KXWolfRoomFourVideoGamePresenter::updateShowModeType(bool isJoin) {
  // Without a large seat indexOf(0) gives 6, the count, and frameOf() then makes all equal.
  const int big = m_mode.pool().indexOf(m_mode.pool().bigShowPosition), count = int(m_seats.size());
  for (int i = 0; i < count; ++i) m_seats[std::size_t(i)]->changeTypeAnimation(frameOf(i, big, count), isJoin);
}

HostView& KXWolfRoomFourVideoGamePresenter::getSeatItemVideoView(int position) const {
  return m_seats[std::size_t(m_mode.pool().indexOf(position))]->getVideoView();
}

}  // namespace kx::room
