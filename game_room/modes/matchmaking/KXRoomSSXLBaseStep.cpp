/*
 * Hands each seat its guest: positions count from 1 in seat order, and a position without a guest
 * in the pool is drawn from m_nobody.
 */
#include "game_room/modes/matchmaking/KXRoomSSXLBaseStep.h"

namespace kx::room {

std::vector<KXModeCommonBaseHead*> KXRoomSSXLBaseStep::heads() {
  std::vector<KXModeCommonBaseHead*> all;
  for (const auto& seat : seats) all.push_back(seat.get());
  return all;
}

void KXRoomSSXLBaseStep::updateUI() {
  int position = 0;
  for (const auto& seat : seats) {
    const KXWolfRoomModeSSXLGuestMode* guest = m_pool.guest(++position);
    seat->updateUI(guest ? *guest : m_nobody);
  }
  if (updateRest) updateRest();
}

}  // namespace kx::room
