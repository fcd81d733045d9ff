/*
 * Stops a user without a bound identity card before a game and shows a card with two ways out.
 * Both close the room, and one of them also opens the page for the proof.
 */
#include "game_room/page/CertificateCheck.h"

#include "game_room/core/RoomActions.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/RoomSettings.h"
#include "game_room/core/defs/GameMode.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/page/KXCertificateDialog.h"
#include "platform/Host.h"
#include "platform/services/HostNavigator.h"
#include "platform/services/HostSystem.h"

namespace kx::room {
namespace {

constexpr double PageChange = 0.3;

}  // namespace

bool CertificateCheck::certificateBeforeEnterRoomBlock(GameType mode) {
  // An earlier card goes first, so that none is left when the new mode doesn't ask. None stands
  // for the mode in the store.
  m_card.reset();
  const GameType asked = mode == GameType::None ? m_room.store().getGameMode() : mode;
  if (certificateData.verifySwitch == 0 || certificateData.hasBindIdCard != 0 || !gameMode(asked).is(GameMode::AnyGame))
    return false;
  m_card = showCertificateDialog(
      m_room, m_life, [this] { m_page.closeRoom({.quitType = NotVerified, .leaveReason = 0}); }, [this] { certify(); });
  return true;
}

// The room must not stay above the page where the user proves who he is.
void CertificateCheck::certify() {
  RoomContext& room = m_room;
  const auto open = [&host = room.host(), goes = "[实名认证|url|" + room.settings().identityPage + "]"] {
    host.navigator.open(goes);
  };
  const Closing closing{.quitType = NotVerified, .leaveReason = 0};
  // Elsewhere the page opens first and the room closes 0.3 seconds later. On iOS the room closes
  // first, so the opening runs on the host's loop and life and captures nothing of this object.
  if (!room.host().system.isIos()) {
    open();
    return m_room.page().after(PageChange, m_life, [this, closing] { m_page.closeRoom(closing); });
  }
  m_page.closeRoom(closing);
  room.host().loop.after(PageChange, room.host().life(), open);
}

}  // namespace kx::room
