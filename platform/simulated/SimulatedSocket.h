#pragma once
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "platform/services/ByteStream.h"
#include "platform/time/Lifetime.h"
#include "platform/values/Value.h"

namespace kx {

class Loop;
struct PacketFrame;

// The other ends of message sockets as a test sees them.
//
//   phone.sockets.onPacket = [&](const Packet& packet) { if (packet.body["_"].text() == "auth")
//   phone.sockets.push(loggedIn); }; phone.sockets.push(Value::map({{"_", "event"}, {"eventid", 503}}));
class SimulatedSockets {
 public:
  struct Packet {
    int socket = 0;  // counts from 1, in order of opening
    int type = 0;
    Value body;
  };

  void answerOn(Loop& loop);
  std::unique_ptr<ByteStream> make();

  bool reachable = true;                               // false: connections fail
  std::vector<std::string> opened;                     // "host:port", in order
  std::vector<Packet> sent;                            // by the phone
  std::function<void(const Packet& packet)> onPacket;  // a server that answers
  std::function<void(int socket)> onClose;             // for that server, after the last packet
  int count(std::string_view kind) const;              // packets whose "_" is this
  Value last(std::string_view kind) const;

  void push(const Value& packet, int type = 0);  // to the socket opened last that is still open
  void pushTo(int socket, const Value& packet);  // nowhere when it is closed
  void breakOff();                               // all connections
  int open() const;                              // how many are

 private:
  class Stream;
  void arrived(int socket, const PacketFrame& frame);
  void closed(int socket);

  std::vector<Stream*> m_streams;  // that are open, in order of opening
  Loop* m_loop = nullptr;
  Lifetime m_life;
};

}  // namespace kx
