/*
 * Opens the rank sheet of a mode, or for type 0 the charm view, and remembers only the former for
 * dismiss().
 */
#include "game_room/parts/ranks/ModeRankPages.h"

namespace kx::room {

void ModeRankPages::show(int rankType) {
  if (rankType == 0) return void(showCharmView(m_room));
  m_ofMode = showModeRankPage(m_room, KXModeRankType(rankType));
}

void ModeRankPages::dismiss() {
  if (m_ofMode) m_ofMode->dismiss();
}

}  // namespace kx::room
