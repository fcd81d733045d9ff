#pragma once
#include <cstdint>
#include <memory>
#include <optional>
#include <string>

#include "game_room/core/messages/PushedRoom.h"
#include "game_room/core/messages/chatMessages.h"
#include "platform/time/Loop.h"

namespace kx::room {

class KXWolfComponentIM;
class KXWolfSmallRoomMain;
enum class KX_IMClient_ConnectStatus : std::uint8_t;
enum class KX_IMClient_MessageType : std::uint8_t;

// The small room's messages, over a socket of its own. All that arrives is handled here: nobody else listens.
class SmallRoomMessages {
 public:
  explicit SmallRoomMessages(KXWolfSmallRoomMain& page);
  ~SmallRoomMessages();

  void setupRoomInfoIMData(const Value& joinReply);  // without an address or a session the room is left
  void destroy();                                    // nothing is sent or received any more

 private:
  void connected(KX_IMClient_ConnectStatus status);
  void receive(KX_IMClient_MessageType kind, int eventId, const Value& packet);
  void deal(KX_IMClient_MessageType kind, int eventId, const Value& packet);
  void leave(int quitType, int reason, const std::string& text, std::string_view otherwise);

  // ---- Chat
  void dealRetMsg(const Value& echo);
  void dealNormalMsg(const Value& packet);
  void dealNormalTextMessage(ChatNormalMessage line, int type);

  // ---- Answers to pings
  void dealPoMode(const Value& answer);
  void closeRoomTimer();
  void stayOpen();

  // ---- Pushes
  struct Row;
  static const Row rows[];
  void dealPushEvent(int eventId, const Value& push);
  void userEntered(const Value& push);
  void userLeft(const Value& push);
  void countOnline(const Value& push);
  void roomSynced(const Value& push);

  RoomContext& room() const { return m_room.room; }

  KXWolfSmallRoomMain& m_page;
  PushedRoom m_room;
  EmoteChars m_emotes;
  std::unique_ptr<KXWolfComponentIM> m_client;
  std::optional<int> m_left;  // seconds until the room closes by itself; nothing: it stays open
  HostTimer m_closing;
  Lifetime m_life;
};

}  // namespace kx::room
