#pragma once
#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "foundation/text/UnsentLines.h"
#include "platform/time/Lifetime.h"
#include "platform/time/Loop.h"
#include "platform/values/Ids.h"
#include "platform/values/Value.h"

namespace kx {
class HostImChannel;
}

namespace kx::room {

class RoomContext;

enum class KX_IMClient_ConnectStatus : std::uint8_t { Success, Error, TimeOut };
enum class KX_IMClient_MessageType : std::uint8_t { RET_MSG = 1, MSG_MSG, RET_EVENT, PUSH_EVENT, PO_MODE, PO_ERROR };

inline constexpr int PacketFine = 200;  // the "ec" of an answer that brings what was asked for

// The socket of one room's messages: it logs in, keeps the connection alive, signs what it sends, sorts what arrives,
// and walks through the other addresses when one fails.
class KXWolfComponentIM {
 public:
  struct Settings {
    std::string host;
    int port = 0;
    Value alternatives;         // a list of {"host", "port"}
    std::string busi = "WOLF";  // of all its packets
    RoomId roomId, parentRoomId;
    std::string sid;
  };
  struct MediaStatus {
    int serverType = 0;  // the maker of the voice channel
    bool inSeat = false, video = false, audio = false;
  };
  // Any of the first three may destroy the client.
  struct Owner {
    std::function<void(KX_IMClient_ConnectStatus status, const std::string& message)> connected;
    std::function<void(KX_IMClient_MessageType kind, int eventId, const Value& packet)> received;
    std::function<void(int code, const std::string& message)> failed;
    std::function<MediaStatus()> mediaStatus;  // goes with every ping
  };
  KXWolfComponentIM(RoomContext& room, Settings settings, Owner owner);
  ~KXWolfComponentIM() { destroy(); }

  void connect();
  void sendNormalMessage(const std::string& text, const UserId& markedKanuid, const std::string& markedNick);
  void sendEventMessage(const Value& event);
  // Runs `then` when all news have come that the server has sent until now: it keeps to the order, also with the answer
  // to a ping.
  void catchUp(const LifeSign& owner, std::function<void()> then);

  // After either of these nothing is sent or received.
  void destroy();
  void destroyIM();  // the socket stays open: the small window goes on with it
  std::shared_ptr<HostImChannel> getConnectImj() const { return m_socket; }
  Value getIMPingParams();  // the last ping, without those who sit

 private:
  Record generalMessageMap(std::string_view action) const;
  void send(int type, const Value& packet);

  void connectEnded(int code, const std::string& message);
  void retry(bool alsoConnected);
  void switchIMHostPath();
  std::optional<Draft> takeSent(const std::string& id);
  void giveUp(const std::string& id);  // drops a line whose answer can't come any more
  void socketFailed(int code, const std::string& message, const Value& sent);

  void receive(const Value& packet);
  void sort(const Value& packet);
  void loginAnswered(const Value& packet);
  void pingAnswered(const Value& packet);
  void echoed(const Value& packet);

  void caughtUp(int ping);
  Value pingFields() const;
  void sendPingPacket(bool first);
  void startPingTimer(double seconds);
  void startLiveTimer(double seconds);

  RoomContext& m_room;
  const Settings m_settings;
  const Owner m_owner;
  std::shared_ptr<HostImChannel> m_socket;  // nothing after the end
  int m_hostPath = 0;                       // 0 the main address, k the k-th other one
  int m_errors = 0;                         // since the last packet
  bool m_switches = false;                  // after errors, to another address
  bool m_logsIn = false;                    // and is not answered yet
  bool m_started = false;
  struct SentLine {
    std::string id;
    Draft line;
  };
  std::vector<SentLine> m_texts;  // until the server has them, in the order in which they were sent
  Record m_ping = Value::map();
  struct CatchingUp {
    int ping;  // whose answer ends it
    LifeSign owner;
    std::function<void()> then;
  };
  std::vector<CatchingUp> m_catchingUp;
  int m_pings = 0, m_answers = 0;
  HostTimer m_pingTimer, m_liveTimer;
  Lifetime m_life;
};

// What the server asks about the own user with each ping.
KXWolfComponentIM::MediaStatus ownMediaStatus(const RoomContext& room);

}  // namespace kx::room
