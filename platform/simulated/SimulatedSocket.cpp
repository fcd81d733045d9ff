/*
 * Plays the far end of byte streams in memory, with its events posted to the loop that answerOn
 * gives. A stream counts as open while its pointer is in the shared m_streams: connecting puts it
 * there, close() takes it out. Bytes the phone writes are cut into frames, kept in `sent` and
 * posted to onPacket; packets a test pushes are framed and posted to the stream's onBytes.
 * answerOn has to come before the first opening, which already posts to that loop.
 */
#include "platform/simulated/SimulatedSocket.h"

#include <algorithm>

#include "platform/services/PacketFrame.h"
#include "platform/time/Loop.h"

namespace kx {

class SimulatedSockets::Stream : public ByteStream {
 public:
  explicit Stream(SimulatedSockets& sockets) : m_sockets(sockets), m_socketsLive(sockets.m_life) {}
  ~Stream() override { close(); }

  void open(const std::string& host, int port) override {
    close();
    m_sockets.opened.push_back(host + ':' + std::to_string(port));
    // Failed attempts count too, and a stream that opens again gets a new number.
    m_number = int(m_sockets.opened.size());
    m_sockets.m_loop->post(m_connection, [this] {
      if (!m_sockets.reachable) return end("unreachable");
      m_sockets.m_streams.push_back(this);
      if (onOpen) onOpen();
    });
  }

  void write(std::string_view bytes) override {
    if (!isOpen()) return;
    m_received.add(bytes);
    while (const auto frame = m_received.next()) m_sockets.arrived(m_number, *frame);
  }

  void close() override {
    m_connection.restart();
    m_received = {};
    // The sockets may end before a stream does, so their life is asked first. std::erase gives 0
    // for a stream that never connected or is closed already, and then no onClose follows.
    if (m_socketsLive.on() && std::erase(m_sockets.m_streams, this)) m_sockets.closed(m_number);
  }

  void deliver(std::string bytes) {
    m_sockets.m_loop->post(m_connection, [this, bytes = std::move(bytes)] {
      if (onBytes) onBytes(bytes);
    });
  }

  int number() const { return m_number; }

  void breakOff() {
    // Posted, because end() takes this stream out of m_streams while SimulatedSockets::breakOff
    // still walks that list.
    m_sockets.m_loop->post(m_connection, [this] { end("broken off"); });
  }

 private:
  bool isOpen() const { return m_socketsLive.on() && std::ranges::count(m_sockets.m_streams, this) > 0; }
  void end(std::string_view why) {
    // Closing comes before the news, so that a handler may open the stream again without this
    // undoing it.
    close();
    if (onEnd) onEnd(why);
  }

  SimulatedSockets& m_sockets;
  LifeSign m_socketsLive;
  int m_number = 0;
  PacketReader m_received;
  Lifetime m_connection;
};

void SimulatedSockets::answerOn(Loop& loop) { m_loop = &loop; }
std::unique_ptr<ByteStream> SimulatedSockets::make() { return std::make_unique<Stream>(*this); }

void SimulatedSockets::arrived(int socket, const PacketFrame& frame) {
  sent.push_back({socket, frame.type, frame.body});
  // The packet is copied into the event, as `sent` may grow or be emptied before it runs.
  m_loop->post(m_life, [this, packet = sent.back()] {
    if (onPacket) onPacket(packet);
  });
}

void SimulatedSockets::closed(int socket) {
  m_loop->post(m_life, [this, socket] {
    if (onClose) onClose(socket);
  });
}

int SimulatedSockets::count(std::string_view kind) const {
  return int(std::ranges::count_if(sent, [&](const Packet& packet) { return packet.body["_"].text() == kind; }));
}

Value SimulatedSockets::last(std::string_view kind) const {
  const auto found =
      std::find_if(sent.rbegin(), sent.rend(), [&](const Packet& packet) { return packet.body["_"].text() == kind; });
  return found == sent.rend() ? Value() : found->body;
}

void SimulatedSockets::push(const Value& packet, int type) {
  if (!m_streams.empty()) m_streams.back()->deliver(PacketFrame{type, packet}.write());
}

void SimulatedSockets::pushTo(int socket, const Value& packet) {
  const auto stream = std::ranges::find(m_streams, socket, &Stream::number);
  if (stream != m_streams.end()) (*stream)->deliver(PacketFrame{0, packet}.write());
}

void SimulatedSockets::breakOff() {
  for (Stream* stream : m_streams) stream->breakOff();
}

int SimulatedSockets::open() const { return int(m_streams.size()); }

}  // namespace kx
