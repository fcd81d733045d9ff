#pragma once
#include <functional>
#include <memory>
#include <string>
#include <string_view>

#include "platform/services/Slot.h"
#include "platform/values/Value.h"

namespace kx {

class ByteStream;
class Loop;

// The socket under a room's messages: whole packets out and in, in their order, one received packet a turn. Its user
// does the rest: login, pings, signatures and changes of address.
//
// Hold it by `shared_ptr`: a floating window may take it over from a page that closes.
class HostImChannel {
 public:
  enum PacketType : std::uint8_t { Normal = 0, Probe = 1, Login = 2 };
  enum Code : int { Success = 0, TimedOut = -100, BadArgument = -101, Failed = -106 };
  static constexpr double Patience = 15;  // for the connection, and for an answer

  HostImChannel(Loop& loop, std::unique_ptr<ByteStream> stream);
  ~HostImChannel();

  void setAddress(std::string host, int port);
  void connect();     // ends an earlier connection as `disconnect` does
  void disconnect();  // nothing is reported afterwards
  bool connected() const;
  // A packet that wants an answer reports `TimedOut` when no answer with its "id" comes.
  void send(int type, const Value& packet, bool wantsAnswer = true);

  Slot<int, std::string> onConnect;  // Success, or why it failed; `onError` isn't called too
  Slot<const Value&> onReceive;
  std::function<void()> onUnasked;        // just before `onReceive`, for a packet that answers none of those sent
  Slot<int, std::string, Value> onError;  // with the packet that was sent, when there is one
  void dropHandlers();                    // the socket stays open

 private:
  struct State;
  std::unique_ptr<State> m_state;
};

}  // namespace kx
