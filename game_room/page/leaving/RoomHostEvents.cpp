/*
 * Turns named events from the host's channel into actions of the room. One static table pairs an
 * event name with a handler, and addEventListener subscribes its rows under m_life, so that a
 * single restart of m_life ends them together. Handlers reach the room through the references in
 * m_uses. Some answer under a second event name, some pass the request on to the room's own
 * EventBus, and those that end the page go through close. Opening a room is a small protocol of
 * its own: endOlderRoom announces this room, and giveWay skips that one echo before it yields to a
 * newer room.
 */
#include "game_room/page/leaving/RoomHostEvents.h"

#include <string_view>
#include <utility>

#include "foundation/events/EventBus.h"
#include "foundation/logs/TraceLogger.h"
#include "game_room/core/KXWolfBridge.h"
#include "game_room/core/PageState.h"
#include "game_room/core/RoomActions.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/actions/RoomJumps.h"
#include "game_room/core/actions/planExit.h"
#include "game_room/core/actions/switchMedia.h"
#include "game_room/core/actions/userCards.h"
#include "game_room/core/api/PaidActions.h"
#include "game_room/core/defs/KXWolfRoomDefine.h"
#include "game_room/core/events/ActivityEvents.h"
#include "game_room/core/events/CardEvents.h"
#include "game_room/core/events/ChannelEvents.h"
#include "game_room/core/events/GiftEvents.h"
#include "game_room/core/events/PageEvents.h"
#include "game_room/core/events/SeatEvents.h"
#include "game_room/core/media/KXWolfRoomSoundManager.h"
#include "game_room/core/media/RoomMedia.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/state/RoomRoles.h"
#include "game_room/core/state/seatList.h"
#include "game_room/page/RoomEntrances.h"
#include "game_room/page/RoomFeatures.h"
#include "game_room/page/components.h"
#include "game_room/page/leaving/KXWolfRoomCpnFloatWindowPresenter.h"
#include "platform/Host.h"
#include "platform/services/HostEventChannel.h"
#include "platform/values/Text.h"

namespace kx::room {

// What a page, a web page or the phone says, and what the room does then. The handler reads the event's payload.
struct RoomHostEvents::Row {
  std::string_view event;
  // A plain function pointer, so handlers capture nothing and reach the object through `self`.
  // That lets one table serve all instances.
  void (*handle)(RoomHostEvents& self, const Value& payload);
  bool isBare = false;  // what it says stands beside the payload
};

using Events = RoomHostEvents;

// The handlers may use private members because they are written in the initializer of a static
// member.
const RoomHostEvents::Row RoomHostEvents::rows[] = {
    {"get_room_host_id", [](Events& e, const Value&) {
       e.answer("room_send_host_id", Value::map({{"hostId", e.room().store().roles.getHostInfoKanuId()}}));
     }},
    {"close_wolfgame_room", [](Events& e, const Value& to) {
       // Any closeType other than 1 ends up as OverLater.
       const JumpKind kind = to["closeType"].num() == 1 ? JumpKind::Instead : JumpKind::OverLater;
       jumptoOtherRoom(e.room(), {.gotoText = to["msg"].text(), .roomId = to["roomId"].text(), .kind = kind});
     }},
    {"jumpRoomNotify", [](Events& e, const Value& to) {
       const JumpKind kind = to["closeType"].num() == 1 ? JumpKind::Instead : JumpKind::OverLater;
       // The jump is put together now, because `to` is only a reference to the message and may be
       // gone 0.3 seconds later. The delay hangs on m_life, like the listeners.
       e.room().page().after(0.3, e.m_life, [&e, jump = Jump{to["msg"].text(), to["roomId"].text(), kind}] {
         jumptoOtherRoom(e.room(), jump);
       });
     }},
    {"ShowUserNotify", [](Events& e, const Value& user) {
       // This row is bare, so `user` is the whole message and kanuid is read from its top level.
       e.room().events().post(ShowProfilePanel{.kanuid = user["kanuid"].text(), .onWindow = true});
     }, true},
    {"wolf_game_media_pause", [](Events& e, const Value&) { e.m_uses.media.pauseMediaBusiness(); }},
    {"wolf_game_media_resume", [](Events& e, const Value&) { e.m_uses.media.resumeMediaBusiness(); }},
    {"wolf_game_media_close", [](Events& e, const Value&) {
       e.room().page().after(0.1, e.m_life, [&e] { e.close(MediaTaken, 1011); });
     }},
    {channel::RoomOpens, [](Events& e, const Value& next) { e.giveWay(next); }},
    {"wolf_game_room_IntegralMall_show_bubbles", [](Events& e, const Value&) {
       e.room().events().post(ShowBubbleTip{.type = int(BubbleShowTextType::Type_NewFriend)});
     }},
    {"NTF_KX_ROOM_REMOVE_PAGE", [](Events& e, const Value& how) { e.removePage(int(how["event_type"].num())); }},
    {"kx_wolf_room_web_to_vela_notification", [](Events& e, const Value& what) {
       e.m_uses.features.dealRoomWeb2Vela(int(what["event_type"].num()));
     }},
    {"davo_rure_send_gift", [](Events& e, const Value& gift) { dealRoomWebSendGiftToVela(e.room(), gift); }},
    {"davo_rure_open_gift", [](Events& e, const Value& receiver) { e.openGiftPanel(receiver); }},
    {"monster2_red_pocket_focus", [](Events& e, const Value& focus) {
       // Only 1 counts as a favorite here and anything else becomes 0, whereas
       // refresh_room_favorite hands its value on as it came.
       e.room().store().setRoomFavorite(focus["isFocus"].num() == 1 ? 1 : 0);
     }},
    {"wolf_show_more_view", [](Events& e, const Value&) { e.room().events().post(ShowMoreView{}); }},
    {"wolf_get_seat_list", [](Events& e, const Value&) {
       e.answer("wolf_get_seat_list_back", Value::map({{"seatList", getInSeatList(e.room())}}));
     }},
    // Web pages read the names from a script's text, where any sign may stand.
    {"wolf_get_seat_list_qp", [](Events& e, const Value&) {
       // The encoded names go into a clone, so the list that getInSeatList returned keeps its
       // plain ones.
       Record seats = getInSeatList(e.room()).clone();
       // "Ann", for example, goes out as "QW5u".
       for (Record& user : seats.parts()) user.set("name", base64(user["name"].text()));
       // Goes to WebSide alone; without the last argument answer would use ScriptSide.
       e.answer("wolf_get_seat_list_back_qp", Value::map({{"seatList", seats}}), WebSide);
     }},
    {"Show_WolfBaby_Page", [](Events& e, const Value&) { e.m_uses.features.showWolfBabyView(); }},
    {"refresh_room_favorite", [](Events& e, const Value& room) { e.room().store().setRoomFavorite(room["favorite"]); }},
    {"wolf_app_enter", [](Events& e, const Value&) {
       // m_uses holds a reference to the owning pointer and looks through it when the event comes.
       // The components may therefore be built after this object, but must exist by now.
       e.m_uses.components->floatWindowPresenter->hideAppExitWindow();
       e.trace("app_enter");
     }},
    {"wolf_app_exit", [](Events& e, const Value&) {
       e.m_uses.components->floatWindowPresenter->showAppExitWindow();
       e.trace("app_exit");
     }},
    {"app_exit_float_view_close_room", [](Events& e, const Value&) {
       // `e` is used once more after close, so closing must not destroy this object on the spot.
       e.close(NotVerified, 1015);
       e.trace("app_exit_close");
     }},
};

RoomContext& RoomHostEvents::room() const { return m_uses.room; }
void RoomHostEvents::trace(std::string_view what) const { room().trace().logInfo(TRACE::LOG_TAG::LIFECYCLE, what); }

// Handlers that end the page themselves meet here; jumps to another room go through
// jumptoOtherRoom instead.
void RoomHostEvents::close(int quitType, int reason) {
  m_uses.page.closeRoom({.quitType = quitType, .leaveReason = reason});
}

void RoomHostEvents::answer(std::string_view event, const Value& payload, unsigned to) const {
  room().host().events.post(event, eventMessage(payload, to));
}

// ---- Listening

void RoomHostEvents::addEventListener() {
  for (const Row& row : rows) {
    // The listener keeps a reference to the row, which holds because the table is static. A second
    // call of addEventListener would subscribe the rows again.
    room().host().events.on(row.event, m_life, [this, &row](const Value& message) {
      row.handle(*this, row.isBare ? message : payloadOf(message));
    });
  }
  listenToComponents();
  // Only switches the phone's reports on. The volume event itself has no listener until
  // listenToVolume is called.
  room().bridge().listenToSystemVolumn(true);
  room().bridge().listenToAppEnter(true);
}

void RoomHostEvents::listenToComponents() {
  EventBus& events = room().events();
  events.on<MyRelationEvent>(
      m_life, [this](const MyRelationEvent& of) { m_uses.features.openHunterLevelTableView(of.kanuid); });
  events.on<ShowInviteList>(m_life, [this](const ShowInviteList& list) {
    // A list without a role is shown with role 0.
    m_uses.entrances.showInviteList(list.flag, list.flagRole.value_or(0), list.showsBack);
  });
  events.on<V2RoomExtraFloatActiveEntrance>(m_life, [this](const V2RoomExtraFloatActiveEntrance& entrance) {
    m_uses.entrances.roomRightTopFloatActiveEntrance(entrance.entrance);
  });
  events.on<V2RoomVoteInfoBoxActiveEntrance>(m_life, [this](const V2RoomVoteInfoBoxActiveEntrance& entrance) {
    m_uses.entrances.roomVoteInfoBoxActiveEntrance(entrance.voteInfo);
  });
}

void RoomHostEvents::listenToVolume() {
  room().host().events.on("NTF_SYSTEM_VOLUMN_DID_CHANGE", m_life, [this](const Value&) {
    // The exchange clears the flag while reading it, so the first change of the volume unmutes and
    // later ones return here until something mutes again.
    if (!std::exchange(m_uses.state.muteAudio, false)) return;
    // This opens everybody at once, so the block list has to be applied after it; the other way
    // round its effect would be lost.
    m_uses.sound.muteAllRemoteAudio(false);
    m_uses.sound.updateMuteAudio(false);
    m_uses.sound.updateLocalBlackList(m_uses.sound.getLocalBlackList());  // nobody hears whom he must not
  });
}

void RoomHostEvents::removeEventListener() {
  // Ends the host's listeners, those on the room's bus and the delayed jumps and closings
  // together, since they share m_life.
  m_life.restart();
  room().bridge().listenToSystemVolumn(false);
  // Empties the whole bus of the room, including what components have subscribed for themselves.
  room().events().clear();
  room().bridge().listenToAppEnter(false);
}

// ---- Longer answers

void RoomHostEvents::endOlderRoom() {
  // Set before posting, because the own RoomOpens row may be called during the post and would
  // close this very room. The row must already be subscribed: otherwise the flag stays set and
  // swallows the first real newer room.
  m_hearsItself = true;
  room().host().events.post(channel::RoomOpens, eventMessage(Value::map({{"roomid", room().store().getRoomId()}})));
}

// In the same room his seat waits for him, so the server hears no farewell.
void RoomHostEvents::giveWay(const Value& next) {
  // The first RoomOpens after endOlderRoom is the own one and only clears the flag; the next one
  // closes the page.
  if (std::exchange(m_hearsItself, false)) return;
  KXWolfRoomMsgDataPool& store = room().store();
  if (next["roomid"].text() == store.getRoomId()) {
    // Has to look at roomStatus before the next line overwrites it.
    if (store.roomStatus == KX_WOLF_ROOM_STATUS::Init) rememberOwnMicrophone(room());
    store.roomStatus = KX_WOLF_ROOM_STATUS::HandedOver;
    store.isJoining = false;
  }
  close(NewerRoom, 1011);
}

// The phone wants the page gone; in the first of its ways the room may go on in the small window.
void RoomHostEvents::removePage(int way) {
  // The tests stop at the first failure, so the permission is asked for only in way 1, and the
  // kind of small window only when an engine exists. Way 2 goes straight to Removed with reason 0.
  const bool goesOn = way == 1 && room().bridge().checkFloatWindowPermission() && m_uses.sound.getRTCEngine() &&
                      canSupportShowFloatWindow(room()) != SmallWindow::None;
  if (goesOn) return close(RemovedToSmallWindow, KX_WOLF_SMALL_WINDOW_LEAVE_REASON);
  close(Removed, 0);
}

void RoomHostEvents::openGiftPanel(const Value& receiver) {
  ShowGiftPanel2Default panel;
  panel.receiver = {.kanuid = receiver["to_kanuid"].text(),
                    .name = receiver["to_name"].text(),
                    .avatar = receiver["to_avater"].text()};
  panel.roomId = room().store().getRoomId();
  panel.whiteBackground = true;
  room().events().post(panel);
}

}  // namespace kx::room
