/*
 * Connects a room to its message client and spreads what arrives over the room's parts. The reply
 * to joining supplies the address and session from which setupRoomInfoIMData() builds the client,
 * whose callbacks come back here. Packets go through receiveMessage() to deal(), where the named
 * handlers get the first chance, and then by kind to chat, ping answers or pushes. Pushes are
 * split further between web pages, chat, the room's own handlers and the current game mode.
 * Time-outs and most bad ping answers end in closeRoom().
 */
#include "game_room/core/messages/KXWolfIMManager.h"

#include <algorithm>
#include <utility>

#include "foundation/events/EventBus.h"
#include "foundation/logs/TraceLogger.h"
#include "foundation/text/Tables.h"
#include "game_room/core/RoomActions.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/RunningMode.h"
#include "game_room/core/actions/addLocalLine.h"
#include "game_room/core/actions/switchMedia.h"
#include "game_room/core/api/KXWolfRoomApiManager.h"
#include "game_room/core/api/UnionRows.h"
#include "game_room/core/defs/GameMode.h"
#include "game_room/core/defs/MessageID.h"
#include "game_room/core/events/ActivityEvents.h"
#include "game_room/core/events/ChannelEvents.h"
#include "game_room/core/events/ChatEvents.h"
#include "game_room/core/events/GiftEvents.h"
#include "game_room/core/events/SeatEvents.h"
#include "game_room/core/media/KXWolfRoomSoundManager.h"
#include "game_room/core/messages/KXWolfComponentIM.h"
#include "game_room/core/messages/KXWolfRoomPushes.h"
#include "game_room/core/messages/readPacket.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/state/MediaSettings.h"
#include "game_room/core/state/OwnUser.h"
#include "game_room/core/state/RoomRoles.h"
#include "game_room/core/state/SeatedUsers.h"
#include "platform/Host.h"
#include "platform/services/HostEventChannel.h"
#include "platform/services/HostImChannel.h"

namespace kx::room {
namespace {

using Status = KX_IMClient_ConnectStatus;
using Kind = KX_IMClient_MessageType;
using enum MessageID;

constexpr std::string_view NetworkTrouble = "网络异常，请稍后重试";
constexpr int OtherMedia = 473;

// What a chat message is besides a plain text.
enum LineType : int { AlsoBarrage = 1, OfOneRoom = 2, Tool = 4, BarrageOnly = 5, OtherTool = 6, Expression = 7 };
// How the chat line, the game mode and the chat event are told what they get;
// dealNormalTextMessage() works it out from the type above and the text.
enum TextType : int { Plain, Emote, ToolText, ExpressionText };

constexpr int WebRange = 20000, WithoutEntrance = 20003;
// An id in these ranges that no room handler knows is dropped, while one outside them, such as
// 700, goes on to the game mode.
constexpr bool isForRoom(int id) { return (id >= 501 && id <= 636) || (id >= 1101 && id <= 1200); }

Value orElse(const Value& value, const Value& otherwise) { return value ? value : otherwise; }

}  // namespace

KXWolfIMManager::KXWolfIMManager(RoomContext& room)
    : named(room), m_room(room), m_pushes(std::make_unique<KXWolfRoomPushes>(room)), m_emotes(room) {
  room.running.im = this;
}

KXWolfIMManager::~KXWolfIMManager() {
  // The client ends while the room can still reach this object; only then is the pointer to it
  // cleared.
  destroy();
  m_room.running.im = nullptr;
}

// ---- The connection

void KXWolfIMManager::setupRoomInfoIMData(const Value& joinReply) {
  // A second join replaces the client. This must come before the timer below is set, because
  // destroy() restarts the lifetime that the timer hangs on.
  destroy();
  m_pushes = std::make_unique<KXWolfRoomPushes>(m_room);
  m_room.trace().logInfo(TRACE::LOG_TAG::IM, "init IM client");
  const Value im = joinReply["im"], port = asNumber(im["addr_port"]);
  const std::string host = im["addr_host"].text(), sid = im["sid"].text();
  // Without a host, a port or a session id no client is made. The room closes a little later,
  // unless destroy() or a new join comes first.
  if (host.empty() || !port || sid.empty()) {
    return m_room.page().after(0.3, m_life, [this] { closeRoom(NoSocketAddress, 1012, std::string(NetworkTrouble)); });
  }
  m_client = std::make_unique<KXWolfComponentIM>(
      m_room,
      KXWolfComponentIM::Settings{.host = host,
                                  .port = asInt(port),
                                  .alternatives = joinReply["im_host"],
                                  .roomId = m_room.store().getRoomId(),
                                  .sid = sid},
      KXWolfComponentIM::Owner{
          .connected = [this](Status status, const std::string& message) { connected(status, message); },
          .received = [this](Kind kind, int eventId, const Value& packet) { receiveMessage(kind, eventId, packet); },
          .failed = [this](int code, const std::string& message) { failed(code, message); },
          .mediaStatus = [this] { return ownMediaStatus(m_room); }});
  m_client->connect();
  m_room.trace().logTrace({.biz1 = TRACE::BIZ1::IM, .biz2 = "im_connect_init"});
}

void KXWolfIMManager::destroy(bool isSmallWindow) {
  // Done even without a client, to cancel a closing or a new voice setup that is still waiting.
  m_life.restart();
  if (!m_client) return;
  if (isSmallWindow) {
    // The small window takes over the open socket, so the client only lets go of it instead of
    // disconnecting. Whoever needs the socket has to fetch it with getConnectImj() before this, as
    // the client no longer has it afterwards.
    m_client->destroyIM();
  } else {
    m_client->destroy();
  }
  m_room.page().loop().retire(std::move(m_client));  // a packet of its own may have closed the room
}

void KXWolfIMManager::connected(Status status, const std::string& message) {
  m_room.page().hideLoading();
  m_room.trace().logTrace(
      {.biz1 = TRACE::BIZ1::IM, .biz2 = "im_connect_" + std::to_string(int(status)), .biz3 = message});
  // Only running out of patience closes the room. An error status is merely traced, since the
  // client looks for another address by itself. The closing is posted because this call comes from
  // inside the client, which the closing may end.
  if (status == Status::TimeOut) {
    m_room.page().post(m_life, [this] { closeRoom(ImTimeout, 1005, "您已断开连接，请稍后重试"); });
  }
}

void KXWolfIMManager::failed(int code, const std::string& message) {
  m_room.trace().logTrace({.biz1 = "im_connect_error",
                           .biz2 = code,
                           .biz3 = message.empty() ? "unknown_msg" : message,
                           .content = "unknown_info"});
  // connect() itself doesn't change the address; that is left to the client's own retry.
  if (code == HostImChannel::TimedOut) m_client->connect();
}

void KXWolfIMManager::closeRoom(int quitType, int leaveReason, const std::string& toast) {
  m_room.page().toast(toast);
  if (m_room.running.page) m_room.running.page->closeRoom({.quitType = quitType, .leaveReason = leaveReason});
}

Value KXWolfIMManager::getIMPingParams() const { return m_client ? m_client->getIMPingParams() : Value(); }
std::shared_ptr<HostImChannel> KXWolfIMManager::getConnectImj() const {
  return m_client ? m_client->getConnectImj() : nullptr;
}

// ---- Sending

void KXWolfIMManager::sendNormalMessage(const std::string& text, const UserId& markedKanuid,
                                        const std::string& markedNick) {
  if (m_client) m_client->sendNormalMessage(text, markedKanuid, markedNick);
  // The extra call needs both the id and the nick of the marked user, and the sender must sit in
  // the game or be host or guest. It doesn't depend on the client or on whether the line arrives.
  if (markedKanuid.empty() || markedNick.empty()) return;
  const UserId self = m_room.store().self.getKanuId();
  const std::vector<SeatedUser> seated = m_room.store().seated.getGameInMicUserData({.hostAndGuest = true});
  if (std::ranges::count(seated, self, &SeatedUser::kanuid))
    m_room.api().call(op::chuoyichuo, {{"targetKanuid", markedKanuid}});
}

void KXWolfIMManager::sendEventMessage(const Value& event) {
  if (m_client) m_client->sendEventMessage(event);
}

void KXWolfIMManager::catchUp(const LifeSign& owner, std::function<void()> then) {
  if (m_client) return m_client->catchUp(owner, std::move(then));
  // Without a client there is no news to wait for, so the function runs at once, inside this call.
  then();
}

void KXWolfIMManager::postToWeb(const Value& push) const {
  // A push without "qp_id" goes out as "1001", and one without a timestamp with an empty text.
  const Value news = Value::map({{"qp_id", orElse(push["qp_id"], "1001")},
                                 {"info", toMap(orMap(push["info"]))},
                                 {"timestamp", orElse(push["timestamp"], "")}});
  m_room.host().events.post(channel::RoomEventForWeb, eventMessage(news, WebSide));
}

void KXWolfIMManager::postToVela(const Value& eventName, const Value& push) const {
  const Value news = Value::map({{"event_name", orElse(eventName, "")}, {"info", toMap(push)}});
  m_room.host().events.post(channel::PushToPages, eventMessage(news));
}

// ---- Receiving

void KXWolfIMManager::receiveMessage(Kind kind, int eventId, const Value& packet) {
  deal(kind, eventId, packet);
  // Runs after each packet, whatever its kind, because handling it may have changed what the
  // user's own sound depends on.
  if (m_room.running.sound) m_room.running.sound->own.update();
}

void KXWolfIMManager::deal(Kind kind, int eventId, const Value& packet) {
  if (kind == Kind::PUSH_EVENT) named.preHandleMessage(eventId, packet);
  // The named handlers see every kind of packet, not just pushes, and one they take goes no
  // further. The preparation above is for pushes only and happens even if the push is then taken.
  if (named.take(eventId, packet)) return;
  switch (kind) {
    case Kind::RET_MSG: return dealRetMsg(packet);
    case Kind::MSG_MSG: return dealNormalMsg(readPacket(int(KX_WOLF_ROOM_TEXT_TYPE_EVENTID), packet));
    case Kind::RET_EVENT: return;  // what a command has done comes as pushes
    case Kind::PUSH_EVENT: return dealPushEvent(eventId, packet);
    case Kind::PO_MODE: return dealPoMode(packet);
    case Kind::PO_ERROR: return dealPoError(packet);
  }
}

// ---- Chat

void KXWolfIMManager::dealRetMsg(const Value& echo) {
  const int code = asInt(echo["ec"]);
  const std::string message = echo["em"].text();
  if (code != PacketFine) m_room.toast(message.empty() ? "发送失败" : message, 3);
  // An echo that is kept as unsaid doesn't appear in the chat. Any other is shown as the user's
  // own line with type 0, so it is a plain text or an emote and doesn't fly across the screen.
  if (!keepIfUnsaid(m_room, echo)) dealNormalTextMessage(ownLine(m_room.store().self, echo), 0);
}

void KXWolfIMManager::dealNormalMsg(const Value& packet) {
  const int type = asInt(packet["type"]);
  // Only type 2 is bound to a room, and only if it names one: without a "cid" it is shown here
  // too.
  const bool isElsewhere = type == OfOneRoom && packet["cid"] && packet["cid"].text() != m_room.store().getRoomId();
  if (!isElsewhere) dealNormalTextMessage(lineOfOther(packet), type);
}

void KXWolfIMManager::dealNormalTextMessage(ChatNormalMessage line, int type) {
  const bool isTool = type == Tool || type == OtherTool || type == Expression;
  // Types 4 and 6 become tool texts and 7 an expression, whatever they say. For the rest the text
  // decides: a known emote or plain.
  line.textType = type == Expression ? ExpressionText : isTool ? ToolText : m_emotes.has(line.text) ? Emote : Plain;
  const auto fly = [&] {
    m_room.events().post(BarrageNormalMessage{line.text, line.message["barrageColor"].text(), line.from});
  };
  // Type 5 only flies: it reaches neither the chat list nor the game mode. Type 1 does both, the
  // chat first.
  if (type == BarrageOnly) return fly();

  // A tool message with "tool_type" 0 stays out of the chat but still reaches the mode and the
  // event below. A missing "tool_type" counts as 1 and is shown.
  if (!isTool || line.textExtra["tool_type"].num(1) != 0) addLocalLine(m_room, line);
  const Value content = isTool ? line.textExtra : Value(line.text);
  if (m_room.running.mode) m_room.running.mode->receiveNormalMsg(line.from.kanuid, content, line.textType);
  m_room.events().post(HostChatNormalMessage{line.from.kanuid, content, line.textType});
  if (type == AlsoBarrage) fly();
}

// ---- Answers to pings

void KXWolfIMManager::dealPoMode(const Value& answer) {
  // An answer that names no mode must not be read as a change of game.
  if (!asNumber(answer["mode"])) return;
  KXWolfRoomMsgDataPool& store = m_room.store();
  const GameType type = gameType(answer["mode"]);
  // Ping answers repeat the mode, so the page is bothered only when it differs from the stored
  // one.
  if (type != store.getGameMode() && m_room.running.page)
    m_room.running.page->switchGameMode(type, ModeSwitch::KeptAlive);
}

void KXWolfIMManager::dealPoError(const Value& answer) {
  const int code = asInt(answer["ec"]);
  // This one code moves the voice channel instead of closing the room; every other bad answer
  // closes it, with the code as the reason for leaving.
  if (code == OtherMedia) return changeMediaServer(answer["secretInfo"]);
  m_room.trace().logInfo(TRACE::LOG_TAG::IM, "PO ERROR" + std::to_string(code));
  const std::string message = answer["em"].text();
  // The text "nil" counts as no message, so the user reads the general network notice instead.
  closeRoom(KeepAliveError, code, message.empty() || message == "nil" ? std::string(NetworkTrouble) : message);
}

// The voice channel moves to another maker: this one's engine ends, and the room joins again.
void KXWolfIMManager::changeMediaServer(const Value& server) {
  KXWolfRoomMsgDataPool& store = m_room.store();
  const int type = asInt(server["serverType"]);
  // A type that is zero, negative or already in use changes nothing, so a repeated answer doesn't
  // restart the voice channel.
  if (type <= 0 || type == store.media.getMediaServerType()) return;
  m_room.toast("切换媒体运营商", 2);
  RunningMode* mode = m_room.running.mode;
  if (mode) mode->levelChanelBefore();
  if (KXWolfRoomSoundManager* sound = m_room.running.sound) {
    // The own camera is reported as off while the old engine is still there, and the mode has been
    // told even earlier.
    if (mode && mode->getInSeatStatus(store.self.getKanuId()).video == 1) tellOwnCamera(m_room, 0);
    // The pictures are hidden one by one, the user's own and those of the seated with a positive
    // uid, before the engine that shows them is destroyed.
    sound->hideSurfaceView(Value(store.media.getMediaUid()).whole());
    for (const SeatedUser& user : store.seated.getGameInMicUserData()) {
      if (user.uid > 0) sound->hideSurfaceView(user.uid);
    }
    sound->destroy();
  }
  // Type, key and signature are stored before the delayed setup, so that it finds the new values
  // when it runs.
  store.media.setMediaServerType(type);
  store.media.setMediaChannelKey(server["key"]);
  store.media.setMediaUserSign(server["userSig"]);
  m_room.page().after(0.1, m_life, [this] {
    if (m_room.running.page) m_room.running.page->setupRtcData(m_room.store().getRoomInfo());
  });
}

// ---- Pushes

void KXWolfIMManager::dealPushEvent(int eventId, const Value& packet) {
  // Zero is what an id that can't be read as a number in range ends up as, so it names no event.
  if (eventId == 0) return;
  const MessageID id{eventId};
  // Ids from 20001 up belong to the web pages, and so does this one lower id. They are all passed
  // on, but 20003 doesn't touch the entrance in the room.
  if (eventId > WebRange || id == KX_WOLF_ROOM_ACTIVITY_WEEK_STAR_RANK_CLOSE) {
    if (eventId != WithoutEntrance) showWebEntrance(eventId, readPacket(eventId, packet));
    return postToWeb(packet);
  }
  if (id == KX_WOLF_ROOM_TEXT_TYPE_EVENTID) return dealNormalMsg(readPacket(eventId, packet));
  // An id of the room's range is never the game's, though nobody may know it.
  if (!m_pushes->handle(eventId, packet) && !isForRoom(eventId)) dealModePush(eventId, readPacket(eventId, packet));
}

void KXWolfIMManager::showWebEntrance(int eventId, const Value& push) {
  // The entry is taken from the first of these that is there: "businessLocation", "info", or the
  // push itself. It is copied, so the changes below don't reach the push that is handed to the web
  // afterwards.
  Record item = orElse(push["businessLocation"], orElse(push["info"], push)).copy();
  switch (MessageID{eventId}) {
    case KX_WOLF_ROOM_ACTIVITY_BAIWAN_LOVERS:
      // The type is worked out before "activity_id" is overwritten. In the other order the id
      // would always be there and the type always 1.
      item.set("type", item["activity_id"] ? 1 : 0).set("activity_id", "cp_webview");
      m_room.events().post(UpdateRedPackageHierarchy{});
      break;
    case KX_WOLF_ROOM_ACTIVITY_WEEK_STAR_RANK_CLOSE: item.set("type", 0); break;
    case KX_WOLF_ROOM_ACTIVITY_FISHING:
      // With the switch off, the entry is posted just as it came.
      if (m_room.store().self.getFishingSwitch()) item.set("activity_id", push["qp_id"].text()).set("type", 1);
      break;
    default: break;
  }
  m_room.events().post(RefreshRoomWebViewEntrance{item});
}

void KXWolfIMManager::dealModePush(int eventId, const Value& push) {
  const GamePushes& own = gameMode(m_room.store().getGameMode()).pushes;
  const MessageID id{eventId};
  const auto sits = [&store = m_room.store()] { return store.seated.sitsInGame(store.self.getKanuId()); };
  // Read before the mode handles the push, to be compared with the seat afterwards; the lambda
  // looks into the store anew each time.
  const bool sat = sits();
  if (own.has(id)) {
    // The tip is shown even when no mode is running to receive the push.
    if (const std::string tip = push["tip"].text(); !tip.empty()) m_room.events().post(ChatSystemMessage{tip});
    if (m_room.running.mode) m_room.running.mode->receivePushEventIMData(eventId, push);
  }
  // A new stage may send people off their seats.
  const bool ends = own.mayEndGame(id, push);
  // The seats are refreshed when the push may end the game, or when the user sat before and no
  // longer does. If he sat neither before nor after, or still sits, nothing is posted.
  if (!ends && (!sat || sits())) return;
  m_room.events().post(UpdateCurrentOnMicUsers{});
}

}  // namespace kx::room
