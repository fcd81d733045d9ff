/*
 * Ends the stay in the small room, whoever asks for it: the back key, the window, a jump, another
 * page or a newer room. Requests come in through listen() and endOlderRoom(), and go on either as
 * a jump back to the show, which returns here as a LeaveRoom event, or through closeRoom(). Both
 * ways meet in destroy(), which does its work once, guarded by state.hadDestroy, and tells the
 * server where that is needed. What hangs on m_events ends with the stay; m_life is not restarted
 * here.
 */
#include "game_room/small_room/SmallRoomExit.h"

#include <utility>

#include "foundation/events/EventBus.h"
#include "foundation/page/leadOn.h"
#include "game_room/core/KXWolfBridge.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/actions/RoomJumps.h"
#include "game_room/core/actions/planExit.h"
#include "game_room/core/actions/switchMedia.h"
#include "game_room/core/api/EntryRows.h"
#include "game_room/core/api/GiftSender.h"
#include "game_room/core/api/KXWolfRoomApiManager.h"
#include "game_room/core/api/PaidActions.h"
#include "game_room/core/events/ChannelEvents.h"
#include "game_room/core/events/PageEvents.h"
#include "game_room/core/media/KXWolfRoomSoundManager.h"
#include "game_room/core/media/RoomMedia.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/state/MediaSettings.h"
#include "game_room/core/state/smallRoom.h"
#include "game_room/parts/dock/chatKeyboard.h"
#include "game_room/small_room/KXWolfSmallRoomMain.h"
#include "game_room/small_room/SmallRoomComponents.h"
#include "game_room/small_room/SmallRoomMessages.h"
#include "platform/Host.h"
#include "platform/services/HostEventChannel.h"
#include "platform/services/HostNavigator.h"
#include "platform/views/HostAlert.h"
#include "platform/views/PageWindow.h"

namespace kx::room {
SmallRoomExit::SmallRoomExit(KXWolfSmallRoomMain& page) : m_page(page) {}
SmallRoomExit::~SmallRoomExit() = default;

// ---- Who asks for it

void SmallRoomExit::listen() {
  PageWindow& window = m_page.room.page().window();
  window.goesOn = [this] { return !m_page.state.hadDestroy; };
  window.onDestroy(m_life, [this] { destroy(0); });
  // Posted to the loop, so the question is not put up from inside the key's own handler.
  window.onBackKey(m_life, [this] { m_page.room.page().post(m_life, [this] { showCloseAlertView(); }); });
  m_page.room.events().on<LeaveRoom>(m_life, [this](const LeaveRoom& how) {
    // The type is the one that leave() stored for the way back, or the initial NewerRoom for a
    // jump that began elsewhere.
    if (!m_page.state.hadDestroy) rememberWords(m_page.room, m_quitType);
    destroy(how.leaveReason);
  });
  listenToHost();
}

void SmallRoomExit::listenToHost() {
  RoomContext& room = m_page.room;
  const auto on = [this, &room](std::string_view event, std::function<void(const Value& payload)> handle) {
    room.host().events.on(event, m_events,
                          [handle = std::move(handle)](const Value& message) { handle(payloadOf(message)); });
  };
  on("close_wolfgame_room", [&room](const Value& to) {
    jumptoOtherRoom(room, {.gotoText = to["msg"].text(), .roomId = to["roomId"].text(), .kind = JumpKind::OverLater});
  });
  on("wolf_game_media_pause", [this](const Value&) { m_page.media->pauseMediaBusiness(); });
  on("wolf_game_media_resume", [this](const Value&) { m_page.media->resumeMediaBusiness(); });
  on("wolf_game_media_close", [this, &room](const Value&) {
    // The delay hangs on m_events, so an end that comes within the 0.3 seconds cancels it.
    room.page().after(0.3, m_events, [this] { closeRoom({.quitType = MediaTaken, .leaveReason = 1011}); });
  });
  on("NTF_KX_ROOM_REMOVE_PAGE", [this, &room](const Value&) { closeRoom({.quitType = Removed, .leaveReason = 0}); });
}

void SmallRoomExit::endOlderRoom() {
  const Host& host = m_page.room.host();
  KXWolfRoomMsgDataPool& store = m_page.room.store();
  // The announcement goes out before this page subscribes to the same channel: the handler below
  // is meant for rooms that open later.
  host.events.post(channel::RoomOpens, eventMessage(Value::map({{"roomid", store.getRoomId()}})));
  host.events.on(channel::RoomOpens, m_events, [this, &store](const Value& next) {
    // In the same hut the server hears no farewell: it would end for both.
    if (payloadOf(next)["roomid"].text() == store.getRoomId()) {
      // The microphone is remembered while the status still reads Init. HandedOver and the cleared
      // isJoining then make both halves of the condition in destroy() false, which is what holds
      // back the quit request.
      if (store.roomStatus == KX_WOLF_ROOM_STATUS::Init) rememberOwnMicrophone(m_page.room);
      store.roomStatus = KX_WOLF_ROOM_STATUS::HandedOver;
      store.isJoining = false;
    }
    closeRoom({.quitType = NewerRoom, .leaveReason = 1011});
  });
}

// ---- The way back

void SmallRoomExit::setWayBack(const Value& joinReply) { m_backGoto = joinReply["back_goto"].text(); }

void SmallRoomExit::showCloseAlertView() {
  RoomContext& room = m_page.room;
  if (m_page.state.hadDestroy) return;
  const auto leaveIn = [this, &room](double seconds) {
    room.page().after(seconds, m_life, [this] { leave({.quitType = Confirmed, .leaveReason = 0}); });
  };
  if (!isOneOfCouple(room)) return leaveIn(0.1);
  // Kept in a member so that destroy() can take the question away when the room ends beneath it.
  m_question = std::make_unique<HostAlert>(room.page());
  m_question->title("确定退出zire吗?\n退出后，zire将自动关闭")
      .button("取消")
      .button("确定", m_life,
              [&room, leaveIn] {
                room.api().DDStatistic("rh003");
                leaveIn(0.2);
              })
      .show();
}

// Whoever leaves, leaves, also when there is no way back. Who has another page before him when the couple's room ends
// stays there: the show would close it.
void SmallRoomExit::leave(const Closing& closing) {
  if (m_page.state.hadDestroy) return;
  if (!isOnTop(m_page.room.page()) || !isWayOpen(m_page.room, m_backGoto)) return closeRoom(closing);
  // Must be set before the jump starts: the LeaveRoom handler in listen() reads it there, and that
  // handler calls destroy() on this way out.
  m_quitType = closing.quitType;
  jumptoOtherRoom(
      m_page.room,
      {.gotoText = m_backGoto, .kind = JumpKind::Instead, .leaveReason = closing.leaveReason, .isFarewell = true});
}

// ---- The end

void SmallRoomExit::closeRoom(const Closing& closing) {
  RoomContext& room = m_page.room;
  rememberWords(room, closing.quitType);
  const QuitRow& row = quitRow(closing.quitType);
  room.api().log2Kibana("ROOM_INFO", row.title, "close_love_room", false, std::int64_t(room.host().unixTime()));
  destroy(closing.leaveReason);
  // Closing comes last. If the window then reports its own end, destroy(0) finds the flag set, and
  // the reason given here stands.
  room.host().navigator.close(room.page());
}

void SmallRoomExit::destroy(std::optional<int> leaveReason) {
  // Set before all other steps, so nothing that they cause can start a second pass. The reason of
  // the first caller is the one that counts.
  if (std::exchange(m_page.state.hadDestroy, true)) return;
  m_page.state.entry.restart();
  RoomContext& room = m_page.room;
  KXWolfRoomMsgDataPool& store = room.store();
  room.page().hideLoading();
  m_question.reset();
  if (std::exchange(store.media.hadMediaBusy, false)) room.bridge().setupMediaBusyStatus(false);
  room.bridge().forbiddenAutoLockScreen(false);
  // The server may let the user in yet, though nobody waits for its answer.
  if (std::exchange(store.isJoining, false) || store.roomStatus == KX_WOLF_ROOM_STATUS::Init) {
    // A jump may bring no reason; an empty Value goes along then instead of a number.
    room.api().call(op::cabinquitRoom, {{"roomid", store.getRoomId()},
                                        {"leave_reason", leaveReason ? Value(*leaveReason) : Value()},
                                        {"parent_roomid", store.getParentId()}});
    store.roomStatus = KX_WOLF_ROOM_STATUS::Destroy;
  }
  // From here on the host's events no longer reach the room, so a late pause or resume can't touch
  // media that is about to be destroyed.
  m_events.restart();
  m_page.state.leaveChannel = true;
  m_page.messages->destroy();
  m_page.sound->destroy();
  room.gifts().stop();
  destroyKeyboard(room);
  // The couple stays to be seen until the next page comes. One of the others may have asked for the end.
  room.page().post(m_life, [this] {
    if (m_page.components) m_page.components->endStay();
  });
}

}  // namespace kx::room
