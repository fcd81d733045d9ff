/*
 * Turns the packets of the small room's socket into chat lines, changes of the page and reasons to
 * leave. setupRoomInfoIMData() opens the client from the join reply; receive() passes a packet to
 * deal(), which sorts it by kind, and pushes go on to the table of rows, to a few events named
 * here or to the hut. Failures and orders to go end in leave(), which hands over to m_page.exit.
 * m_left and m_closing are the countdown that ping answers and entering users share. destroy()
 * cuts all this off, even from within a packet.
 */
#include "game_room/small_room/SmallRoomMessages.h"

#include <algorithm>
#include <iterator>
#include <utility>

#include "foundation/toast/KZToast.h"
#include "game_room/core/actions/addLocalLine.h"
#include "game_room/core/actions/planExit.h"
#include "game_room/core/api/KXWolfRoomApiManager.h"
#include "game_room/core/defs/MessageID.h"
#include "game_room/core/events/GiftEvents.h"
#include "game_room/core/events/SeatEvents.h"
#include "game_room/core/media/KXWolfRoomSoundManager.h"
#include "game_room/core/messages/KXWolfComponentIM.h"
#include "game_room/core/messages/pushActions.h"
#include "game_room/core/messages/readPacket.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/state/OwnUser.h"
#include "game_room/core/widgets/KXWolfRoomCpnSVGAView.h"
#include "game_room/modes/love_hut/KXWolfRoomModeLMXWPresenter.h"
#include "game_room/parts/top_bar/KXWolfSmallRoomTopInfo.h"
#include "game_room/small_room/KXWolfSmallRoomMain.h"
#include "game_room/small_room/SmallRoomExit.h"
#include "platform/services/HostImChannel.h"

namespace kx::room {
namespace {

using Status = KX_IMClient_ConnectStatus;
using Kind = KX_IMClient_MessageType;
using enum MessageID;

constexpr std::string_view Business = "WOLF_SMALL", NetworkTrouble = "网络异常，请稍后重试",
                           RoomDisbanded = "当前zire已被解散";
constexpr int Fine = 200, SecondsToStay = 29, RoomCloses = 4;
// Compared as whole values and not as bits, though they are powers of two: a line of type 3 is an
// ordinary one and not a barrage of one room.
enum LineType : int { BarrageOnly = 1, OfOneRoom = 2, Structured = 4 };
enum TextType : int { Plain, Emote, ToolText };
// HutFirst and HutLast bound a range that goes to the hut. HeatChanged lies inside it but is dealt
// with earlier, in dealPushEvent().
enum Event : int { GiftContent = 1516, GiftEffect = 1517, HutFirst = 5001, HeatChanged = 5002, HutLast = 5099 };

// Takes off what only the large room hangs on a line.
ChatNormalMessage undressed(ChatNormalMessage line, std::string color) {
  ChatSender& from = line.from;
  from.tail = {};
  from.medal = {};
  from.bubble = {};
  from.nameColors.clear();
  from.flushLevel = 0;
  line.color = std::move(color);
  // The icons are removed from a copy, so the packet that the line was read from keeps them.
  line.message = line.message.copy().remove("userPkIcon").remove("luckyGiftIcon");
  return line;
}

}  // namespace

SmallRoomMessages::SmallRoomMessages(KXWolfSmallRoomMain& page)
    : m_page(page), m_room(page.room), m_emotes(page.room), m_closing(page.room.page().loop(), 1) {}
SmallRoomMessages::~SmallRoomMessages() { destroy(); }

// ---- The connection

void SmallRoomMessages::setupRoomInfoIMData(const Value& joinReply) {
  const Value im = joinReply["im"], port = asNumber(im["addr_port"]);
  const std::string host = im["addr_host"].text(), sid = im["sid"].text();
  // Host, port and session are all needed. The leave waits 0.3 seconds under m_life, so a
  // destroy() in between cancels it, and no client is made.
  if (host.empty() || !port || sid.empty()) {
    return room().page().after(0.3, m_life, [this] { leave(NoSocketAddress, 1012, "", NetworkTrouble); });
  }
  const KXWolfRoomMsgDataPool& store = room().store();
  m_client = std::make_unique<KXWolfComponentIM>(
      room(),
      KXWolfComponentIM::Settings{.host = host,
                                  .port = asInt(port),
                                  .alternatives = joinReply["im_host"],
                                  .busi = std::string(Business),
                                  .roomId = store.getRoomId(),
                                  .parentRoomId = store.getParentId(),
                                  .sid = sid},
      KXWolfComponentIM::Owner{
          .connected = [this](Status status, const std::string&) { connected(status); },
          .received = [this](Kind kind, int eventId, const Value& packet) { receive(kind, eventId, packet); },
          .failed =
              [this](int code, const std::string&) {
                // A time-out is answered with a new attempt on the same client. Other codes have
                // no effect here.
                if (code == HostImChannel::TimedOut) m_client->connect();
              },
          .mediaStatus = [this] { return ownMediaStatus(room()); }});
  // A bare pointer for others to use while the client lives; destroy() must clear it before it
  // gives the client away.
  room().running.smallRoomIm = m_client.get();
  m_client->connect();
}

void SmallRoomMessages::destroy() {
  // Drops the delayed and posted calls to leave(), so none of them can run after the end. This and
  // the timer come before the null check, since both can be pending when no client was made.
  m_life.restart();
  m_closing.stop();
  if (!m_client) return;
  room().running.smallRoomIm = nullptr;
  m_client->destroy();
  room().page().loop().retire(std::move(m_client));  // a packet of its own may have ended the stay
}

void SmallRoomMessages::connected(Status status) {
  // Whatever the status, the wait for the connection is over, so the loading sign goes before the
  // status is looked at.
  room().page().hideLoading();
  if (status != Status::TimeOut) return;
  // Posted, so the client is not torn down in the middle of its own callback.
  room().page().post(m_life, [this] { leave(ImTimeout, 1005, "", "您已断开连接，请稍后重试"); });
}

void SmallRoomMessages::leave(int quitType, int reason, const std::string& text, std::string_view otherwise) {
  // The server may send the word "nil" for a missing text; that counts as empty, and the caller's
  // own words are shown.
  room().page().toast(text.empty() || text == "nil" ? otherwise : text, 2);
  m_page.exit->leave({.quitType = quitType, .leaveReason = reason});
}

void SmallRoomMessages::receive(Kind kind, int eventId, const Value& given) {
  deal(kind, eventId, given);
  // Runs after the packet has been dealt with, also when that has just ended the stay, so
  // m_page.sound has to outlive destroy().
  m_page.sound->own.update();
}

void SmallRoomMessages::deal(Kind kind, int eventId, const Value& given) {
  // A chat message is read under the id of text messages, whatever id came with it; other kinds
  // are read under their own.
  const Value packet = readPacket(kind == Kind::MSG_MSG ? int(KX_WOLF_ROOM_TEXT_TYPE_EVENTID) : eventId, given);
  switch (kind) {
    case Kind::RET_MSG: return dealRetMsg(packet);
    case Kind::MSG_MSG: return dealNormalMsg(packet);
    case Kind::RET_EVENT: return;
    case Kind::PUSH_EVENT: return dealPushEvent(eventId, packet);
    case Kind::PO_MODE: return dealPoMode(packet);
    // The code of the refusal itself becomes the leave reason: an ec of 409 reaches the server as
    // 409.
    case Kind::PO_ERROR: return leave(KeepAliveError, asInt(packet["ec"]), packet["em"].text(), NetworkTrouble);
  }
}

// ---- Chat

// The own line is shown whatever the server says of it. One that nobody else has heard can be sent again.
void SmallRoomMessages::dealRetMsg(const Value& echo) {
  const std::string message = echo["em"].text();
  // A refusal shows the server's words but doesn't return, so the line is still added below.
  if (asInt(echo["ec"]) != Fine) room().toast(message.empty() ? "发送失败" : message, 3);
  keepIfUnsaid(room(), echo);
  ChatNormalMessage line = undressed(ownLine(room().store().self, echo), "");
  const Value own = room().store().self.getUserInfo();
  // Level and frame of the own user come from the stored user info and not from the echo. Both are
  // set after undressed() has made its changes.
  line.from.nobleLevel = asInt(own["nobleLevelNew"]);
  line.from.headFrame = own["headFrame"];
  dealNormalTextMessage(std::move(line), 0);
}

void SmallRoomMessages::dealNormalMsg(const Value& packet) {
  const int type = asInt(packet["type"]);
  // A line for one room is dropped when it names another: cid 1033 is not shown in room 1013.
  // Without a cid it is taken as meant for this room.
  const bool isElsewhere = type == OfOneRoom && packet["cid"] && !sameId(packet["cid"], room().store().getRoomId());
  if (!isElsewhere) dealNormalTextMessage(undressed(lineOfOther(packet), packet["color"].text()), type);
}

void SmallRoomMessages::dealNormalTextMessage(ChatNormalMessage line, int type) {
  // A structured line is ToolText before its text is searched for emotes, so such characters in it
  // don't change its type.
  line.textType = type == Structured ? ToolText : m_emotes.has(line.text) ? Emote : Plain;
  // A line of type 1 stays out of the chat and is posted as a barrage below. The hut, if there is
  // one, gets both sorts.
  if (type != BarrageOnly) addLocalLine(room(), line);
  if (m_page.hut) {
    m_page.hut->receiveNormalMsg(line.from.kanuid, type == Structured ? line.textExtra : Value(line.text),
                                 line.textType);
  }
  if (type == BarrageOnly) m_room.post(BarrageNormalMessage{line.text, line.message["barrageColor"].text()});
}

// ---- Answers to pings

void SmallRoomMessages::dealPoMode(const Value& answer) {
  if (m_page.hut) m_page.hut->dealPoModeWithGame(answer);
  const Value status = asNumber(answer["status"]);
  // The first closing answer finds m_left empty, so its number is passed over and the countdown
  // begins at 29. If the next one says 20, m_left becomes 20 and closeRoomTimer() returns at once.
  // Another status calls the closing off, while an answer without a status leaves the countdown as
  // it is.
  if (asInt(status) == RoomCloses) {
    if (const Value left = asNumber(answer["remainingTimeSecond"]); left && m_left) m_left = asInt(left);
    closeRoomTimer();
  } else if (status) {
    stayOpen();
  }
  if (asNumber(answer["mode"]) && gameType(answer["mode"]) != room().store().getGameMode())
    m_page.switchGameMode(gameType(answer["mode"]), ModeSwitch::KeptAlive);
}

// The first answer that tells of it starts from here; the server's own number counts from the next one on.
void SmallRoomMessages::closeRoomTimer() {
  // A set m_left means that the countdown runs. Without this check a further closing answer would
  // repeat the notice and begin again at 29.
  if (m_left) return;
  m_left = SecondsToStay;
  m_room.post(ChatSystemMessage{"恋爱嘉宾已离开房间，zire将在30s后关闭。"});
  m_closing.start([this] {
    // Left alone, 29 ticks of one second bring this to zero. m_left is read without a check, so
    // the timer must not run while it is empty: stayOpen() stops the timer before it resets the
    // number.
    if (--*m_left > 0) return;
    m_closing.stop();
    leave(Confirmed, 0, "", RoomDisbanded);
  });
}

// Whoever had left is back.
void SmallRoomMessages::stayOpen() {
  m_closing.stop();
  m_left.reset();
}

// ---- Pushes

struct SmallRoomMessages::Row {
  MessageID id;
  // A plain function pointer, so the lambdas in the table can't capture and get the object as
  // self.
  void (*act)(SmallRoomMessages& self, const Value& push);

  // The action is a template argument, so that an instance has just the signature of act and needs
  // nothing stored in the row.
  template <PushAction Action>  // what both rooms do alike
  static void alike(SmallRoomMessages& self, const Value& push) {
    Action(self.m_room, push);
  }
};

// In the order of their ids. All others of the room's range are dropped.
const SmallRoomMessages::Row SmallRoomMessages::rows[] = {
    {KX_WOLF_ROOM_TEXT_TYPE_EVENTID, [](SmallRoomMessages& self, const Value& push) { self.dealNormalMsg(push); }},
    {KX_WOLF_ROOM_CHAT_MESSAGE_EVENTID,
     [](SmallRoomMessages& self, const Value& push) {
       if (push["text"]) self.m_room.post(systemLine(push));
     }},
    {KX_WOLF_ROOM_DiSBAND_EVENTID,
     [](SmallRoomMessages& self, const Value& push) { self.leave(Disbanded, 3, push["text"].text(), RoomDisbanded); }},
    {KX_WOLF_ROOM_MIC_OFF_EVENTID, Row::alike<microphoneOrdered>},
    {KX_WOLF_ROOM_NOTICE_LEAVE_ROOM_EVENTID,
     [](SmallRoomMessages& self, const Value& push) {
       self.leave(MustLeave, asInt(push["reason"]), push["text"].text(), "您的账号异常，暂时不能进入");
     }},
    {KX_WOLF_ROOM_ENTER_ROOM_EVENTID, [](SmallRoomMessages& self, const Value& push) { self.userEntered(push); }},
    {KX_WOLF_ROOM_LEAVE_ROOM_EVENTID, [](SmallRoomMessages& self, const Value& push) { self.userLeft(push); }},
    {KX_WOLF_ROOM_MARQUEE_EVENTID, Row::alike<marquee>},
    {KX_WOLF_ROOM_SYNC_MIC_STATUS_EVENTID, Row::alike<micStatusChanged>},
    {KX_WOLF_ROOM_SYNC_ROOM_DATA_EVENTID, [](SmallRoomMessages& self, const Value& push) { self.roomSynced(push); }},
    {KX_WOLF_ROOM_SYNC_VIDEO_STATUS_EVENTID, Row::alike<videoStatusChanged>},
    {KX_WOLF_ROOM_SYNC_MASK_USER_INFO_EVENTID, Row::alike<maskChanged>},
    {KX_WOLF_ROOM_ACTIVITY_TOAST_EVENTID,
     [](SmallRoomMessages& self, const Value& push) {
       constexpr int Toast = 1;  // of this page, while the large room has the phone show it
       if (asInt(push["type"]) == Toast) return self.room().toast(push["text"].text(), 2);
       activityToast(self.m_room, push);
     }},
    {KX_WOLF_ROOM_SWEET_EVENTID, Row::alike<sweetGifts>},
    {KX_WOLF_ROOM_FAMILY_SYNC_STATUS_EVENTID, Row::alike<familyStatus>},
};

void SmallRoomMessages::dealPushEvent(int eventId, const Value& push) {
  // The table goes first. An id that has a row here doesn't reach the switch or the hut.
  const auto row = std::ranges::find(rows, MessageID(eventId), &Row::id);
  if (row != std::end(rows)) return row->act(*this, push);
  switch (eventId) {
    case GiftContent: return m_room.post(giftLine(push));
    case GiftEffect: return m_room.post(ShowGiftEffect{push});
    case HeatChanged: return m_page.frame.top->refreshHot(asNumber(push["heatValue"]));
    default: break;
  }
  // Outside the hut's range, or before there is a hut, the push is dropped along with its tip. A
  // heat change has returned above, so its tip isn't shown either.
  if (eventId < HutFirst || eventId > HutLast || !m_page.hut) return;
  if (const std::string tip = push["tip"].text(); !tip.empty()) m_room.post(ChatSystemMessage{tip});
  m_page.hut->receivePushEventIMData(eventId, push);
}

void SmallRoomMessages::countOnline(const Value& push) {
  const Value count = asNumber(push["onlineNum"]);
  // A push without a number leaves both the bar and the store at the last known count.
  if (!count) return;
  m_page.frame.top->refreshOnlineNum(count);
  m_room.store().setOnlineNum(count);
}

void SmallRoomMessages::userEntered(const Value& push) {
  const UserId kanuid = push["kanuid"].text();
  // Whoever has a seat is one of the players and comes without the line about an anonymous
  // visitor.
  const bool plays = m_room.isSeated(kanuid);
  if (!plays) m_room.post(ChatSystemMessage{"匿名用户来了"});
  countOnline(push);
  if (plays && kanuid != m_room.self()) {
    stayOpen();  // the next answer to a ping may come too late
    m_page.hut->refreshUserMicStatus(kanuid, OpenSound, false);
  }
  m_room.post(RefreshMicStatus{kanuid});
  if (m_page.hut) m_page.hut->enterRoom(push);
}

void SmallRoomMessages::userLeft(const Value& push) {
  countOnline(push);
  if (m_page.hut) m_page.hut->exitRoom(push);
}

// Gifts name the couple as the room's record has it.
void SmallRoomMessages::roomSynced(const Value& push) {
  // Just the players go into the stored record, and before the sync, so what the sync sets off
  // already finds them there. The whole push goes to the page.
  if (const Value players = push["player_info"]) m_room.store().setRoomInfo(Value::map({{"player_info", players}}));
  m_page.syncGameData({.roomInfo = push, .messageType = RoomSync::Pushed});
}

}  // namespace kx::room
