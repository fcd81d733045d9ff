/*
 * Runs a room's message socket through connecting, logging in and pinging. connect() opens the
 * socket, its success sends the login, and an accepted login sends the first ping and starts the
 * ping timer. Packets pass through receive() and sort(), which hand them to the owner's callbacks
 * or to the handler of a login, a ping or an echo. Failures can lead to retry(), which moves to
 * the next address and connects again. Two counters, pings sent and answers seen, tell when the
 * news up to a certain moment has come. Posted steps and socket handlers hang on one lifetime,
 * which destroyIM() restarts.
 */
#include "game_room/core/messages/KXWolfComponentIM.h"

#include <algorithm>
#include <utility>

#include "foundation/events/EventBus.h"
#include "foundation/logs/DebugLog.h"
#include "foundation/logs/TraceLogger.h"
#include "foundation/logs/reportCheckError.h"
#include "foundation/logs/watchErrors.h"
#include "foundation/page/PageParams.h"
#include "foundation/text/Tables.h"
#include "game_room/core/KXWolfBridge.h"
#include "game_room/core/KXWolfBuild.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/RoomSettings.h"
#include "game_room/core/events/PageEvents.h"
#include "game_room/core/media/KXWolfRoomSoundManager.h"
#include "game_room/core/messages/chatMessages.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/state/MediaSettings.h"
#include "game_room/core/state/OwnUser.h"
#include "game_room/core/state/RoomRoles.h"
#include "game_room/core/state/RoomSwitches.h"
#include "game_room/core/state/SeatedUsers.h"
#include "platform/Host.h"
#include "platform/services/HostImChannel.h"
#include "platform/services/HostSystem.h"
#include "platform/values/Text.h"

namespace kx::room {
namespace {

constexpr double PingSeconds = 5, PatienceSeconds = 30, RetrySeconds = 2;
constexpr int MostErrors = 2;
constexpr int LastLoggedEvent = 1'000'000;

using Status = KX_IMClient_ConnectStatus;
using Kind = KX_IMClient_MessageType;

void trace(const RoomContext& room, const std::string& what) { room.trace().logInfo(TRACE::LOG_TAG::IM, what); }

template <class Ids, class Read>
std::string joined(const Ids& ids, Read read) {
  std::string text;
  for (const auto& id : ids) {
    // The comma depends on the text so far, not on the position, so skipped ids leave no gap:
    // volumes 0.5 for 8, 0 for 9 and 2 for 10 give "8,10".
    if (const std::string one = read(id); !one.empty()) text += (text.empty() ? "" : ",") + one;
  }
  return text;
}

}  // namespace

KXWolfComponentIM::KXWolfComponentIM(RoomContext& room, Settings settings, Owner owner)
    : m_room(room),
      m_settings(std::move(settings)),
      m_owner(std::move(owner)),
      m_socket(room.host().makeIm()),
      m_pingTimer(room.page().loop(), PingSeconds),
      m_liveTimer(room.page().loop(), PatienceSeconds) {
  m_socket->setAddress(m_settings.host, m_settings.port);
  m_socket->onConnect(m_life, [this](int code, const std::string& message) { connectEnded(code, message); });
  m_socket->onReceive(m_life, [this](const Value& packet) { runFor(m_room.page(), [&] { receive(packet); }); });
  m_socket->onError(
      m_life, [this](int code, const std::string& message, const Value& sent) { socketFailed(code, message, sent); });
}

// May run twice, as the destructor calls it too: the second time there is no socket left, so
// nothing is disconnected. For the same reason a socket left open by destroyIM() survives the
// destructor.
void KXWolfComponentIM::destroy() {
  if (m_socket) m_socket->disconnect();
  destroyIM();
}

void KXWolfComponentIM::destroyIM() {
  // Restarting the lifetime cancels a posted connect and a waiting retry, which would otherwise
  // use the socket that is taken away below.
  m_life.restart();
  m_pingTimer.stop();
  m_liveTimer.stop();
  if (const auto socket = std::exchange(m_socket, nullptr)) socket->dropHandlers();
}

// ---- The connection

void KXWolfComponentIM::connect() {
  if (!m_socket) return;
  if (m_socket->connected()) m_socket->disconnect();
  // Lines still waiting for an echo belonged to the old connection, so each is given up first. The
  // loop ends because giveUp() takes the front line off the list.
  m_room.page().post(m_life, [this] {
    while (!m_texts.empty()) giveUp(m_texts.front().id);
    // Patience starts with the first attempt only. Reconnecting doesn't renew it, so a client that
    // gets no good ping answer still times out while it walks through the addresses.
    if (!std::exchange(m_started, true)) startLiveTimer(PatienceSeconds);
    m_socket->connect();
  });
}

void KXWolfComponentIM::connectEnded(int code, const std::string& message) {
  // The change of address is over, whatever its outcome, so later errors may start another one.
  m_switches = false;
  m_logsIn = code == HostImChannel::Success;
  if (m_logsIn) {
    trace(m_room, "IM Connect Success");
    // Also sets the count of answers to the count of pings. Otherwise the next answer would be
    // booked for a ping lost with the old connection.
    caughtUp(m_pings);  // what was on its way is lost
    send(HostImChannel::Login, generalMessageMap("auth").set("sid", m_settings.sid));
    return m_owner.connected(Status::Success, message);
  }
  trace(m_room, "IM Connect Failed");
  m_pingTimer.stop();
  retry(false);
  m_owner.connected(Status::Error, message);
}

// With alsoConnected an open socket is dropped for the next address as well. Without it, a socket
// that is still open after the wait is left alone, as after a refused login.
void KXWolfComponentIM::retry(bool alsoConnected) {
  m_room.page().after(RetrySeconds, m_life, [this, alsoConnected] {
    if (m_socket->connected() && !alsoConnected) return;
    switchIMHostPath();
    connect();
  });
}

// One address after another, then the main one again. An entry without a host leaves the address as it is.
void KXWolfComponentIM::switchIMHostPath() {
  const Value& others = m_settings.alternatives;
  if (others.empty()) return;
  // With three other addresses the path runs 0, 1, 2, 3, 0. Since 0 is the main address, path k
  // reads entry k - 1 of the list.
  m_hostPath = (m_hostPath + 1) % (others.size() + 1);
  if (m_hostPath == 0) return m_socket->setAddress(m_settings.host, m_settings.port);
  const Value other = others[m_hostPath - 1];
  if (const std::string host = other["host"].text(); !host.empty()) m_socket->setAddress(host, asInt(other["port"]));
}

// Hands out a sent line once and forgets it, so a second echo or a late error for the same id
// finds nothing.
std::optional<Draft> KXWolfComponentIM::takeSent(const std::string& id) {
  const auto found = std::ranges::find(m_texts, id, &SentLine::id);
  if (found == m_texts.end()) return {};
  const Draft line = found->line;
  m_texts.erase(found);
  return line;
}

void KXWolfComponentIM::giveUp(const std::string& id) {
  const std::optional<Draft> line = takeSent(id);
  // Errors also come for packets that aren't chat lines, such as pings. Their ids aren't in the
  // list, so the user sees no message about them.
  if (!line) return;
  m_room.toast("发送失败", 3);
  keepUnsaid(m_room, *line);
}

// What was sent may hold the session's id: only its kind is traced.
void KXWolfComponentIM::socketFailed(int code, const std::string& message, const Value& sent) {
  trace(m_room, "IM ErrorCallback:" + std::to_string(code) + " - " + message + "-" + sent["_"].text() + " " +
                    sent["id"].text());
  const bool neverPings = m_logsIn && !m_socket->connected();  // so that no second error would come
  // The error is counted first, in any case. The exchange lets only one retry start until
  // connectEnded() clears the flag: errors at seconds 17 and 18 give one new connection at 20, and
  // further errors in between add none.
  if ((++m_errors >= MostErrors || neverPings) && !std::exchange(m_switches, true)) retry(true);
  giveUp(sent["id"].text());
  // Comes last because the owner may destroy the client from this callback.
  m_owner.failed(code, message);
}

// ---- Sending

Record KXWolfComponentIM::generalMessageMap(std::string_view action) const {
  const KXWolfBridge& app = m_room.bridge();
  const std::string id = app.uuid(), self = app.getCurrentKanuId();
  // The time is cut to whole seconds and written as milliseconds: 1700000000.7 becomes
  // "1700000000000".
  const std::string time = std::to_string(std::int64_t(m_room.host().unixTime())) + "000";
  Record packet = Value::map({{"id", id}, {"roomid", m_settings.roomId}});
  if (!m_settings.parentRoomId.empty()) packet.set("parentRoomid", m_settings.parentRoomId);
  packet.set("ct", m_room.host().system.isIos() ? "iOS" : "android").set("busi", m_settings.busi).set("fr", self);
  packet.set("cv", app.getAppVersion()).set("t", time).set("et", time);
  packet.set("taiqiuChangeSwitch", m_room.store().switches.showSocketGame() ? 1 : 0).set("bv", KXWolfInnerVersion);
  packet.set("roomTraceId", m_room.store().getRoomTraceId());

  const std::string given = app.getBusinessDataFromNative("kx_room_im_salt_v2").value_or("");
  const RoomSettings& settings = m_room.settings();
  const std::string& mark = settings.signatureSeparator;
  const std::string& salt = given.empty() ? settings.signatureSalt : given;
  // The signature covers the same id, time, room and user that the packet carries, in this order,
  // so a change to one of them after signing would no longer match. "ev" tells which salt was
  // used: 2 for the one from the native side, 1 for the one from the settings.
  packet.set("sign", md5Hex(id + mark + time + mark + m_settings.roomId + mark + self + mark + salt))
      .set("ev", given.empty() ? 1 : 2);
  return packet.set("hostPath", std::to_string(m_hostPath)).set("_", action);
}

// Only lines and commands are answered by their id. Whether the others arrive, the live timer tells.
void KXWolfComponentIM::send(int type, const Value& packet) {
  if (m_socket) m_socket->send(type, packet, packet["_"].text() == "msg");
}

void KXWolfComponentIM::sendNormalMessage(const std::string& text, const UserId& markedKanuid,
                                          const std::string& markedNick) {
  if (text.empty()) return;
  Record packet = generalMessageMap("msg").set("type", "0").set("text", text);
  if (!markedKanuid.empty()) packet.set("markedKanuid", markedKanuid);
  // The line is noted under the packet's id before it is sent, so that an echo or an error can
  // find it. The nick isn't sent at all; it is kept here to be added to the echo.
  m_texts.push_back({packet["id"].text(), {text, markedKanuid, markedNick}});
  send(HostImChannel::Normal, packet);
}

void KXWolfComponentIM::sendEventMessage(const Value& event) {
  send(HostImChannel::Normal, generalMessageMap("msg").set("type", 1).set("cmd", toMap(event)));
}

void KXWolfComponentIM::catchUp(const LifeSign& owner, std::function<void()> then) {
  if (m_pingTimer.running()) sendPingPacket(false);
  // After the ping above, m_pings is that ping's own number. While no ping timer runs nothing is
  // sent, and the entry waits for the next ping answer or the next successful connection.
  m_catchingUp.push_back({m_pings, owner, std::move(then)});
}

void KXWolfComponentIM::caughtUp(int ping) {
  m_answers = ping;
  // Numbers only grow, so the list is in order and looking at the front is enough. With pings 1
  // and 2 sent and a caller waiting for 2, the first answer runs nothing and the second runs him.
  while (!m_catchingUp.empty() && m_catchingUp.front().ping <= ping) {
    const CatchingUp done = std::move(m_catchingUp.front());
    // The entry leaves the list before its function runs, as that function may call catchUp()
    // again and change the list.
    m_catchingUp.erase(m_catchingUp.begin());
    if (done.owner.on()) done.then();
  }
}

Value KXWolfComponentIM::pingFields() const {
  const MediaStatus media = m_owner.mediaStatus();
  const KXWolfRoomMsgDataPool& store = m_room.store();
  const KXWolfRoomSoundManager* sound = m_room.running.sound;
  const auto number = [](std::int64_t id) { return std::to_string(id); };
  const auto whoSpeaks = [](const auto& heard) { return heard.second > 0 ? std::to_string(heard.first) : ""; };
  // Three flags in one number: audio 4, video 2, seat 1. A seated user with only his audio on
  // sends 4 + 1 = 5.
  return Value::map({{"mediaStatus", 4 * media.audio + 2 * media.video + media.inSeat},
                     {"server_type", media.serverType},
                     {"mediaBlackList", sound ? joined(sound->getLocalBlackList(), number) : ""},
                     {"mediaSpeakList", joined(store.media.uid_volumes, whoSpeaks)},
                     {"master", store.roles.getHostInfoKanuId()},
                     {"inSeatKanuids", store.seated.getGameInMicUserKanuids(true)},
                     {"source", m_room.params().text("source")},
                     {"ext", m_room.params().text("ext")}});
}

void KXWolfComponentIM::sendPingPacket(bool first) {
  m_ping = generalMessageMap("PI").merge(pingFields()).set("first", first ? 1 : 0);
  send(HostImChannel::Normal, m_ping);
  ++m_pings;
  trace(m_room, "Ping");
}

Value KXWolfComponentIM::getIMPingParams() {
  // Before the first ping the map stays empty, so the caller can tell that there is none. Blanking
  // the kept copy harms nothing, since the next ping builds a new one.
  if (!m_ping.empty()) m_ping.set("inSeatKanuids", "");
  return m_ping;
}

// ---- Receiving

void KXWolfComponentIM::receive(const Value& packet) {
  if (packet["busi"].text() != m_settings.busi) return;
  // Errors are forgiven before the room is compared: a packet for another room still proves that
  // the connection works.
  m_errors = 0;
  if (const std::string room = packet["cid"].text(); room.empty() || room == m_settings.roomId) sort(packet);
}

// The last thing that each branch does is to tell the owner, who may end this client.
void KXWolfComponentIM::sort(const Value& packet) {
  const std::string action = packet["_"].text();
  const int eventId = asInt(packet["eventid"]);
  const bool isLogged = action == "msg" || (action == "event" && eventId >= 0 && eventId <= LastLoggedEvent);
  if (DebugLog* log = m_room.debugLog(); log && isLogged) {
    log->addPacket(packet["id"].text(), action, packet["eventid"], packet);
  }
  if (action == "event" || action == "msg") checkColors(m_room.page(), m_room.trace(), packet);
  if (action == "event") return m_owner.received(Kind::PUSH_EVENT, eventId, packet);
  if (action == "msg") return m_owner.received(Kind::MSG_MSG, 0, packet);
  if (action == "ret") return echoed(packet);
  if (action == "PO") return pingAnswered(packet);
  if (action == "auth") return loginAnswered(packet);
}

void KXWolfComponentIM::loginAnswered(const Value& packet) {
  m_logsIn = false;
  if (packet["ec"].num() == PacketFine) {
    trace(m_room, "IM Auth Success");
    sendPingPacket(true);
    startPingTimer(PingSeconds);
    // The ping just sent is already counted, so more than one means that an earlier login had
    // succeeded and this is a return after a break.
    if (m_pings > 1) m_room.events().post(MessagesGoOn{});
    return;
  }
  trace(m_room, "IM Auth Failed");
  m_pingTimer.stop();
  // Tries the next address only if the socket has closed by the time the wait is over.
  retry(false);
  m_owner.connected(Status::Error, packet["em"].text());
}

void KXWolfComponentIM::pingAnswered(const Value& packet) {
  trace(m_room, "PO:" + packet["ec"].text());
  // Answers aren't matched by id but counted in order, and one that reports an error counts as
  // well.
  caughtUp(m_answers + 1);
  if (packet["ec"].num() != PacketFine) return m_owner.received(Kind::PO_ERROR, 0, packet);
  const double patience = packet["keepalive_timeout"].num();
  // The server may slow the pings down but not push them below five seconds: a wish for 3 gives 5,
  // a wish for 8 gives 8. An answer with an error returns above, so it doesn't renew the patience.
  startPingTimer(std::max(PingSeconds, packet["keepalive_time"].num()));
  startLiveTimer(patience > 0 ? patience : PatienceSeconds);
  m_owner.received(Kind::PO_MODE, 0, packet);
}

void KXWolfComponentIM::echoed(const Value& packet) {
  Record echo = packet.copy();
  if (packet["_t"].text() != "msg") {
    const Value result = packet["rt"];
    if (result) m_owner.received(Kind::RET_EVENT, asInt(result["eventid"]), echo.set("data", result));
    return;
  }
  // An echo whose id isn't waiting is dropped, so a repeated one doesn't show the line twice.
  const std::optional<Draft> line = takeSent(packet["id"].text());
  if (!line) return;
  echo.set("text", line->text).set("markedKanuid", line->kanuid).set("markedNick", line->name);
  m_owner.received(Kind::RET_MSG, 0, echo);
}

// ---- Time

void KXWolfComponentIM::startPingTimer(double seconds) {
  // A restart would push the next ping back. With an unchanged interval the running beat is kept:
  // pings at 6 and 11 with an answer at 12 are still followed by one at 16.
  if (m_pingTimer.running() && m_pingTimer.interval() == seconds) return;
  m_pingTimer.stop();
  m_pingTimer.interval(seconds);
  m_pingTimer.start([this] { sendPingPacket(false); });
  trace(m_room, "start Ping Timer ");
}

void KXWolfComponentIM::startLiveTimer(double seconds) {
  m_liveTimer.stop();
  m_liveTimer.interval(seconds);
  // The timer repeats: without any answer the owner hears of a time-out at 30 seconds and again at
  // 60, unless he destroys the client.
  m_liveTimer.start([this] {
    trace(m_room, "LiveTimer TimeOut ");
    m_owner.connected(Status::TimeOut, "liveTimer_TimeOut");
  });
}

KXWolfComponentIM::MediaStatus ownMediaStatus(const RoomContext& room) {
  const KXWolfRoomMsgDataPool& store = room.store();
  const bool audio = store.media.getCurrentAudioStatus(), video = store.media.getCurrentVideoStatus();
  const bool plays = store.seated.sitsInGame(store.self.getKanuId());
  return {.serverType = store.media.getMediaServerType(),
          .inSeat = plays || audio || video || store.roles.checkSelfIsHost() || store.roles.checkSelfIsGuest(),
          .video = video,
          .audio = audio};
}

}  // namespace kx::room
