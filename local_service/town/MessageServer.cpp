/*
 * Answers the packets that phones send over their sockets and pushes packets to the phones of a
 * room. Sessions are kept by room and phones by socket; a login with the id from makeSession ties
 * a phone to its room, and its other packets are refused until then. receive lets check judge a
 * packet, and only one that passes, for a room that exists, goes on to answer, which hands it to
 * the game or to the Town. What goes out is posted to the loop rather than sent within the call
 * that caused it.
 */
#include "local_service/town/MessageServer.h"

#include <algorithm>
#include <utility>

#include "local_service/core/ServiceSettings.h"
#include "local_service/room/Game.h"
#include "local_service/room/Room.h"
#include "platform/services/HostImChannel.h"
#include "platform/time/Loop.h"
#include "platform/values/Text.h"

namespace kx::service {
namespace {

// What every packet of a phone carries.
constexpr std::string_view CommonFields[] = {
    "id", "roomid",      "ct",   "busi", "fr",       "cv", "t", "et", "taiqiuChangeSwitch",
    "bv", "roomTraceId", "sign", "ev",   "hostPath", "_"};

// An answer bears the name of what it answers.
std::string_view answerName(std::string_view kind) {
  if (kind == "PI") return "PO";
  return kind == "msg" ? "ret" : kind;
}

}  // namespace

MessageServer::MessageServer(Loop& loop, const ServiceSettings& settings, Town town)
    : m_loop(loop), m_settings(settings), m_town(std::move(town)) {}

std::string MessageServer::makeSession(const std::string& room) {
  // Writes over the id of the room's last session, so a login that still brings the old one fails
  // in check.
  const std::string id = m_sessions[room].id = "session-" + std::to_string(++m_madeSessions);
  awaitPhone(room);
  return id;
}

// A phone that has only lost its line comes back with the same session.
void MessageServer::awaitPhone(const std::string& room) {
  const auto session = m_sessions.find(room);
  const auto isThere = [&room](const auto& phone) { return phone.second.room == room; };
  if (session == m_sessions.end() || std::ranges::any_of(m_phones, isThere)) return;
  // Restarted first so that waits don't add up: two calls in a row still lead to one onSilence.
  session->second.silence.restart();
  m_loop.after(KeepAliveTimeout, session->second.silence, [this, room] { m_town.onSilence(*m_town.room(room)); });
}

void MessageServer::endSession(const std::string& room) {
  m_sessions.erase(room);
  for (auto& [socket, phone] : m_phones) {
    // The sockets stay open, but without a session check tells these phones that they have moved
    // to a new room.
    if (phone.room == room) phone.room.clear();
  }
}

int MessageServer::open(Send send) {
  // Numbers start at 1 and aren't used again, so a packet posted for a closed socket can't reach a
  // later phone.
  m_phones[++m_opened].send = std::move(send);
  return m_opened;
}

void MessageServer::close(int socket) {
  // The phone must be out of the map before awaitPhone looks, or it would count as still there and
  // no wait would begin.
  if (const auto phone = m_phones.extract(socket)) awaitPhone(phone.mapped().room);
}

void MessageServer::send(int socket, const Value& packet) {
  m_loop.post(m_life, [this, socket, packet] {
    // The socket may have closed since the packet was posted, so the phone is looked up only now.
    // The Send is copied because the call may close the socket and so destroy the stored one.
    const auto phone = m_phones.find(socket);
    if (phone != m_phones.end()) Send(phone->second.send)(packet);
  });
}

// A phone keeps the packets that it has seen. Those of another run must not take their places.
void MessageServer::push(const std::string& room, const Value& packet) {
  const std::string now = std::to_string(std::int64_t(m_settings.unixTime()));
  const Value whole =
      Value::map({{"_", "event"}, {"cid", room}, {"id", "push-" + now + "-" + std::to_string(++m_pushed)}})
          .merge(packet);
  // Whoever is logged in when the delay is over gets it, not whoever was at the time of the call.
  m_loop.after(PushSeconds, m_life, [this, room, whole] {
    for (const auto& [socket, phone] : m_phones) {
      if (phone.room == room) send(socket, whole.copy().set("busi", phone.busi));
    }
  });
}

std::string MessageServer::signature(const Value& packet) const {
  const std::string& salt = packet["ev"].num() == 2 ? m_settings.appSalt : m_settings.pageSalt;
  std::string signedText;
  // The order counts, and the separator follows the last value too: with a separator S, the values
  // 1, 2, 3 and 4 give 1S2S3S4S and then the salt.
  for (std::string_view key : {"id", "t", "roomid", "fr"}) signedText += packet[key].text() + m_settings.separator;
  return md5Hex(signedText + salt);
}

MessageServer::Verdict MessageServer::check(const Phone& phone, int type, const Value& packet) const {
  for (std::string_view field : CommonFields) {
    if (!packet.has(field)) return {Broken, "消息缺少" + std::string(field)};
  }
  if (packet["sign"].text() != signature(packet)) return {Unknown, "签名错误"};
  const std::string room = packet["roomid"].text();
  const auto session = m_sessions.find(room);
  if (packet["_"].text() != "auth") {
    if (phone.room == room) return {};
    // The page of a room hears it that was left for another one.
    return {NotLoggedIn, session == m_sessions.end() ? "你已换到新的房间" : "请先登录"};
  }
  // Only logins come this far. An absent session makes this false before its id is read.
  const bool known = session != m_sessions.end() && packet["sid"].text() == session->second.id;
  if (!known || !sameId(packet["fr"], m_settings.person["kanuid"])) return {Unknown, "登录已失效"};
  return type == HostImChannel::Login ? Verdict{} : Verdict{Broken, "登录消息类型错误"};
}

void MessageServer::receive(int socket, int type, const Value& packet) {
  const auto phone = m_phones.find(socket);
  if (phone == m_phones.end()) return;
  Record reply =
      Value::map({{"_", answerName(packet["_"].text())}, {"busi", packet["busi"]}, {"cid", packet["roomid"]}});
  Room* room = m_town.room(packet["roomid"].text());
  const Verdict verdict = check(phone->second, type, packet);
  reply.set("ec", verdict.code).set("em", verdict.text);
  if (packet["_"].text() == "msg") reply.set("id", packet["id"]);
  if (packet["_"].text() == "msg" && !packet.has("cmd")) reply.set("_t", "msg");
  // Merged last so that an ec in the answer, such as OtherMedia, replaces the Fine set above.
  if (verdict.code == Fine && room) reply.merge(answer(phone->second, *room, packet));
  send(socket, reply);
}

Value MessageServer::answer(Phone& phone, Room& room, const Value& packet) {
  const std::string kind = packet["_"].text();
  if (kind == "PI") return answerPing(room, packet);
  if (kind == "auth") {
    phone.room = room.id();
    // No new timer follows, so this ends the wait for a phone; check has already found the
    // session.
    m_sessions[phone.room].silence.restart();
    phone.busi = packet["busi"];
    m_town.onLogin(room);
  } else if (packet.has("cmd")) {
    room.game->heard(packet["cmd"]);
    return Value::map({{"rt", Value::map({{"eventid", packet["cmd"]["eventid"]}})}});
  } else if (kind == "msg") {
    m_town.onLine(room, packet);
  }
  return {};
}

// A ping tells which game and which maker of the voice channel the phone uses. It learns here when either has changed.
Value MessageServer::answerPing(Room& room, const Value& packet) const {
  const Value server = room.info()["server"];
  if (packet["server_type"].num() != server["server_type"].num()) {
    return Value::map({{"ec", OtherMedia},
                       {"secretInfo", Value::map({{"serverType", server["server_type"]},
                                                  {"key", server["channelkey"]},
                                                  {"userSig", server["user_sign"]}})}});
  }
  Record answer = Value::map({{"keepalive_time", KeepAliveSeconds},
                              {"keepalive_timeout", KeepAliveTimeout},
                              {"mode", room.info()["model_type"]},
                              {"pingPongStatus", 0}});
  return answer.merge(room.game->pong());
}

}  // namespace kx::service
