#pragma once
#include <cstdint>
#include <functional>
#include <memory>
#include <string>

#include "game_room/core/messages/NamedMessages.h"
#include "game_room/core/messages/chatMessages.h"
#include "platform/time/Lifetime.h"
#include "platform/values/Ids.h"
#include "platform/values/Value.h"

namespace kx {
class HostImChannel;
}

namespace kx::room {

class KXWolfComponentIM;
class KXWolfRoomPushes;
class RoomContext;
enum class KX_IMClient_ConnectStatus : std::uint8_t;
enum class KX_IMClient_MessageType : std::uint8_t;

// The room's messages. A packet goes to the listeners of its name, else by its kind and id to the chat, the room, the
// running mode or web pages. `room.running.im` points here while this lives.
class KXWolfIMManager {
 public:
  explicit KXWolfIMManager(RoomContext& room);
  ~KXWolfIMManager();

  NamedMessages named;  // `room.running.im->named.on("room_pk_data", m_life, ...)`

  // Connects as the join reply says. Without an address or a session the room is closed.
  void setupRoomInfoIMData(const Value& joinReply);
  // Nothing is sent or received any more. For the small window the socket stays open; take it before.
  void destroy(bool isSmallWindow = false);

  // ---- Sending. Without a connection nothing is sent.
  // A line of the public chat, which may mention a user. A user who sits also pokes the one whom he mentions.
  void sendNormalMessage(const std::string& text, const UserId& markedKanuid = "", const std::string& markedNick = "");
  void sendEventMessage(const Value& event);  // a command with its "eventid"
  void postToWeb(const Value& push) const;
  void postToVela(const Value& eventName, const Value& push) const;  // to other script pages; a name or an event's id

  void catchUp(const LifeSign& owner, std::function<void()> then);  // `then` comes after all news until now

  // ---- For the small window; nothing without a connection
  Value getIMPingParams() const;
  std::shared_ptr<HostImChannel> getConnectImj() const;

  // ---- Receiving
  void receiveMessage(KX_IMClient_MessageType kind, int eventId, const Value& packet);
  void dealPushEvent(int eventId, const Value& packet);  // also for events that the room makes itself

 private:
  void connected(KX_IMClient_ConnectStatus status, const std::string& message);
  void failed(int code, const std::string& message);
  void closeRoom(int quitType, int leaveReason, const std::string& toast);

  void deal(KX_IMClient_MessageType kind, int eventId, const Value& packet);
  void dealRetMsg(const Value& echo);
  void dealNormalMsg(const Value& packet);
  void dealNormalTextMessage(ChatNormalMessage line, int type);

  void dealPoMode(const Value& answer);
  void dealPoError(const Value& answer);
  void changeMediaServer(const Value& server);

  void showWebEntrance(int eventId, const Value& push);
  void dealModePush(int eventId, const Value& push);

  RoomContext& m_room;
  std::unique_ptr<KXWolfComponentIM> m_client;
  std::unique_ptr<KXWolfRoomPushes> m_pushes;
  EmoteChars m_emotes;
  Lifetime m_life;
};

}  // namespace kx::room
