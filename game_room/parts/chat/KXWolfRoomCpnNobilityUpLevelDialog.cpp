/*
 * Shows the card for a rise in nobility on the FRONT_LEVEL layer. The card is held in m_view, so
 * the next call replaces it, and its callback reports the click before it opens the target.
 */
#include "game_room/parts/chat/KXWolfRoomCpnNobilityUpLevelDialog.h"

#include "foundation/widgets/NobilityCard.h"
#include "game_room/core/LayerManager.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/api/KXWolfRoomApiManager.h"
#include "platform/Host.h"
#include "platform/services/HostNavigator.h"

namespace kx::room {

void KXWolfRoomCpnNobilityUpLevelDialog::updateUI(const std::string& levelName, const std::string& gotoText,
                                                  const std::string& icon) {
  // gotoText is copied because the callback runs after updateUI has returned; room is only
  // referenced and must outlive the card. An empty gotoText still counts the click but opens
  // nothing.
  m_view = showNobilityCard(m_room.layers().getLayerView(LAYER::FRONT_LEVEL),
                            {.icon = icon, .text = nobilityRise(levelName)}, [&room = m_room, gotoText] {
                              room.api().DDStatistic("click_levelup_oyalButton");
                              if (!gotoText.empty()) room.host().navigator.open(gotoText);
                            });
}

}  // namespace kx::room
