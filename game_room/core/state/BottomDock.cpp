/*
 * Reads the dock's gift and its red packets from the room's record, and offers the hand game: the
 * end of its countdown goes to the phone's preferences, its words to a cell that views follow.
 */
#include "game_room/core/state/BottomDock.h"

#include "game_room/core/RoomContext.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "platform/Host.h"
#include "platform/services/TextStore.h"

namespace kx::room {
namespace {

constexpr std::int64_t HandleGameWait = 60;  // seconds

}  // namespace

Value BottomDock::getBottomGiftInfo() const {
  const Value gift = m_info["new_bottom_gift"];
  return gift ? gift : orMap(m_info["bottom_gift"]);
}

std::string BottomDock::getShowSendRedNumber() const {
  const Value count = getBottomGiftInfo()["num"];
  return count.num() > 0 ? count.text() : "";
}

void BottomDock::setHandleGameEntrance(const std::string& gotoText, const std::string& description) {
  if (gotoText.empty()) return;
  TextStore& preferences = m_room.host().preferences;
  const std::string room = m_room.store().getRoomId();
  // A repeated offer in the same room keeps the first end: offered at 1000, it stays 1060.
  if (preferences.get(HandleGameRoom, "") != room) {
    preferences.set(HandleGameRoom, room);
    const auto now = static_cast<std::int64_t>(m_room.host().unixTime());
    preferences.set(HandleGameTime, std::to_string(now + HandleGameWait));
  }
  handleGameInfo = HandleGame{gotoText, description};
}

}  // namespace kx::room
