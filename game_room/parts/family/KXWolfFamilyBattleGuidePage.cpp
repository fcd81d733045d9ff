/*
 * Builds the shared guide to the clan battle on the room's page and hands both callbacks on to it.
 */
#include "game_room/parts/family/KXWolfFamilyBattleGuidePage.h"

#include <utility>

#include "foundation/widgets/familyBattleGuide.h"
#include "game_room/core/RoomContext.h"

namespace kx::room {

Ref<HostView> KXWolfFamilyBattleGuidePage::makeView(std::function<void()> close, std::function<void()> go) {
  return makeFamilyBattleGuide(m_room.page(), std::move(close), std::move(go));
}

}  // namespace kx::room
