/*
 * Handles pushes about the room as a whole: its end, its name and managers, its game, and complete
 * syncs of its state. Small changes go straight into the store, and events tell the widgets. A
 * sync replaces the room info first and then compares the game mode before and after, so that the
 * page either switches to the new game or hands the data to the running one. The page and the mode
 * may both be absent, and are checked before each use.
 */
#include <string>
#include <string_view>

#include "game_room/core/RoomActions.h"
#include "game_room/core/RunningMode.h"
#include "game_room/core/api/KXWolfRoomApiManager.h"
#include "game_room/core/api/KXWolfRoomDataProvider.h"
#include "game_room/core/api/SeatRows.h"
#include "game_room/core/defs/GameMode.h"
#include "game_room/core/events/SeatEvents.h"
#include "game_room/core/events/TopBarEvents.h"
#include "game_room/core/media/OwnMedia.h"
#include "game_room/core/messages/pushActions.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/state/RoomGifts.h"
#include "game_room/core/state/RoomRoles.h"

namespace kx::room {
namespace {

void closeWithNotice(PushedRoom& in, const Value& push, std::string_view otherwise, int quitType, int leaveReason) {
  const std::string text = push["text"].text();
  // The text "nil" counts as no text, so the given sentence is shown for it as well.
  in.room.page().toast(text.empty() || text == "nil" ? otherwise : text, 2);
  if (in.page()) in.page()->closeRoom({.quitType = quitType, .favorite = 0, .leaveReason = leaveReason});
}

}  // namespace

// ---- The end of the visit

void roomDisbanded(PushedRoom& in, const Value& push) { closeWithNotice(in, push, "该房间已解散", Disbanded, 3); }
void orderedToLeave(PushedRoom& in, const Value& push) {
  closeWithNotice(in, push, "您的账号异常，暂时不能进入", MustLeave, asInt(push["reason"]));
}

// ---- What it is called, and who manages it

void roomInfoChanged(PushedRoom& in, const Value& push) {
  KXWolfRoomMsgDataPool& store = in.store();
  // Each field is stored only if the push has it, so a push with just a name leaves the notice and
  // the number as they are.
  if (const Value notice = push["notice"]) store.setRoomNotice(notice);
  if (const Value name = push["name"]) store.setRoomName(name);
  if (const std::string id = push["show_cid"].text(); !id.empty() && id != "nil") store.setRoomShowRoomId(id);
  if (const Value good = asNumber(push["good"])) store.setIsGoodNum(good);
}

void controlSwitched(PushedRoom& in, const Value& push) {
  constexpr int PasswordRedPackets = 1;
  if (push["type"].num() != PasswordRedPackets) return;
  in.store().setOralRedStatus(push["status"].whole());
  in.post(RefreshRedPacketSwitch{});
}

void managersChanged(PushedRoom& in, const Value& push) {
  enum Status : int { Removed, Added };
  const std::string id = push["kanuid"].text();
  const int status = asInt(push["status"]);
  if (id.empty()) return;
  in.post(UpdateManager{id, status, push["name"].text(), push["avatar"].text(), push["time"].text()});

  RoomRoles& roles = in.store().roles;
  Record managers = Value::list();
  // The list is built anew: a removal leaves the id out, and an added one goes to the end. With
  // managers A and B, removing A stores B alone.
  for (const Value& manager : roles.getRoomManagers().items()) {
    if (status != Removed || manager.text() != id) managers.add(manager);
  }
  if (status == Added) managers.add(id);
  // A host who is no longer a manager has to give up the host's seat as well, hence the call that
  // stops his microphone there.
  if (status == Removed && roles.getHostInfoKanuId() == id) {
    in.room.api().call(op::micStop, {{"flag", int(HostSeat)}, {"reason", 1}});
  }
  roles.setRoomManager(managers);

  if (in.mode()) in.mode()->refreshManagerPermissionStatus(id, status == Added);
  if (id == in.self()) in.room.toast(status == Removed ? "你已被取消管理员" : "你被提升为管理员", 3);
  in.post(SetupManagerInfo{});
}

// ---- The game, and everything anew

void gameModeChanged(PushedRoom& in, const Value& push) {
  const GameType type = gameType(push["mode"]);
  // A push that names the mode already running must not start a switch, and an unknown mode
  // changes nothing.
  if (type == GameType::None || type == in.store().getGameMode() || !in.page()) return;
  in.page()->switchGameMode(type, ModeSwitch::Pushed);
}

namespace {

// False: the room closes, since it can't play the new game.
bool handToMode(PushedRoom& in, const Value& push, GameType before, bool seatsOnly) {
  // The store already has the pushed info here, so this is the new mode and `before` the one until
  // now. If they differ, the page switches; otherwise the running game just gets the data.
  const GameType now = in.store().getGameMode();
  if (now != before) return !in.page() || in.page()->switchGameMode(now, ModeSwitch::Found);
  if (in.page()) in.page()->syncGameData({.roomInfo = push, .messageType = RoomSync::Pushed, .seatsOnly = seatsOnly});
  return true;
}

void sync(PushedRoom& in, const Value& push, bool seatsOnly) {
  KXWolfRoomMsgDataPool& store = in.store();
  // Has to be read before setRoomInfo, which may bring another game mode.
  const GameType before = store.getGameMode();
  Record record = push.copy();  // others share the push
  // These fields are taken out so that the room info stored from a push doesn't carry them.
  for (const std::string_view own : {"user_info", "favorite", "room_background", "normalBitRate", "bigBitRate"}) {
    record.remove(own);
  }
  store.setRoomInfo(record);
  // If the room closes, nothing below may run: no events, no new request.
  if (!handToMode(in, record, before, seatsOnly)) return;

  if (in.mode()) in.mode()->setupSpecailGiftData(orMap(store.gifts.specailGiftData));
  in.post(RefreshHostInfoData{});  // another may sit there now, or nobody
  in.post(SeatsSynced{});
  // Forgets which seat the own user took last. Until a push seats him again, seatTaken can't take
  // somebody else's sitting down for the loss of his seat.
  in.lastSeat = 0;
  if (ownSeat(in.room).kind != OwnSeat::None) in.called.restart();
  in.room.provider().networkSyncRoomInfo();
}

}  // namespace

void roomSynced(PushedRoom& in, const Value& push) { sync(in, push, false); }
void seatsSynced(PushedRoom& in, const Value& push) { sync(in, push, true); }

}  // namespace kx::room
