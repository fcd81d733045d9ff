/*
 * Makes a channel of packets out of a byte stream. Received bytes go through the reader, and each
 * packet becomes a task of its own in the loop; sent packets are framed, and those that want an
 * answer stay in `awaited` until one comes, time runs out or the connection ends. Reports and
 * timers hang on `connection`: `close` restarts it and so drops them, while `end` leaves it alone
 * so that its reports still arrive.
 */
#include "platform/services/HostImChannel.h"

#include <algorithm>
#include <vector>

#include "platform/services/ByteStream.h"
#include "platform/services/PacketFrame.h"
#include "platform/time/Loop.h"

namespace kx {

struct HostImChannel::State {
  enum class Phase : std::uint8_t { Closed, Opening, Open };
  struct Awaited {
    int number;
    Value packet;
  };

  State(HostImChannel& of, Loop& loopOfPhone, std::unique_ptr<ByteStream> bytes)
      : channel(of), loop(loopOfPhone), stream(std::move(bytes)) {
    stream->onOpen = [this] { opened(); };
    stream->onBytes = [this](std::string_view received) { receive(received); };
    stream->onEnd = [this](std::string_view why) { end(Failed, std::string(why)); };
  }

  void connect() {
    close();
    // Set before `open`, because `end` ignores a failure that the stream reports while the phase
    // is `Closed`.
    phase = Phase::Opening;
    stream->open(host, port);
    loop.after(Patience, connection, [this] {
      if (phase == Phase::Opening) end(TimedOut, "no connection in time");
    });
  }
  void close() {
    connection.restart();
    if (phase != Phase::Closed) stream->close();
    phase = Phase::Closed;
    reader = {};
    awaited.clear();
  }

  void opened() {
    phase = Phase::Open;
    later([this] { channel.onConnect.fire(Success, std::string()); });
  }
  void end(int code, const std::string& why) {
    // Changing the phase first makes a second end do nothing. A failed attempt goes to `onConnect`
    // alone; a broken connection gives one `onError` without a packet, then one for each awaited
    // packet.
    const Phase before = std::exchange(phase, Phase::Closed);
    if (before == Phase::Closed) return;
    stream->close();
    if (before == Phase::Opening) return later([this, code, why] { channel.onConnect.fire(code, why); });
    fail(code, why);
    for (const Awaited& answer : std::exchange(awaited, {})) fail(Failed, why, answer.packet);
  }

  void receive(std::string_view bytes) {
    reader.add(bytes);
    while (const auto packet = reader.next()) {
      // Settled on arrival and not in the task, so the timer can't report a timeout for an answer
      // that waits its turn. One answer ends every awaited packet with its id.
      const bool isAnswer =
          std::erase_if(awaited, [&](const Awaited& sent) { return sameId(sent.packet["id"], packet->body["id"]); });
      later([this, body = packet->body, isAnswer] {
        if (!isAnswer && channel.onUnasked) channel.onUnasked();
        channel.onReceive.fire(body);
      });
    }
    // Checked last, so the whole packets ahead of the bad bytes are still delivered.
    if (reader.broken()) end(Failed, "a packet is too long");
  }

  void send(int type, const Value& packet, bool wantsAnswer) {
    const std::string frame = packet.isMap() ? PacketFrame{type, packet}.write() : "";
    if (frame.empty()) return fail(BadArgument, "no packet, or too long", packet);
    if (phase != Phase::Open) return fail(Failed, "not connected", packet);
    stream->write(frame);
    if (!wantsAnswer) return;
    // Ids come from the caller and may repeat, so the timer finds its packet by the channel's own
    // number.
    awaited.push_back({++lastNumber, packet});
    loop.after(Patience, connection, [this, number = lastNumber] { giveUp(number); });
  }
  void giveUp(int number) {
    const auto found = std::ranges::find(awaited, number, &Awaited::number);
    if (found == awaited.end()) return;
    const Value packet = found->packet;
    // Taken out before the report, since the listener may close or destroy the channel; nothing of
    // it is touched afterwards.
    awaited.erase(found);
    channel.onError.fire(TimedOut, std::string("no answer in time"), packet);
  }

  // A listener may close or destroy the channel, and must not do so from within the stream.
  void later(Task report) { loop.post(connection, std::move(report)); }
  void fail(int code, const std::string& why, const Value& packet = {}) {
    later([this, code, why, packet] { channel.onError.fire(code, why, packet); });
  }

  HostImChannel& channel;
  Loop& loop;
  std::unique_ptr<ByteStream> stream;
  std::string host;
  int port = 0;
  Phase phase = Phase::Closed;
  PacketReader reader;
  std::vector<Awaited> awaited;
  int lastNumber = 0;
  Lifetime connection;
};

HostImChannel::HostImChannel(Loop& loop, std::unique_ptr<ByteStream> stream)
    : m_state(std::make_unique<State>(*this, loop, std::move(stream))) {}
HostImChannel::~HostImChannel() = default;

void HostImChannel::setAddress(std::string host, int port) {
  m_state->host = std::move(host);
  m_state->port = port;
}

void HostImChannel::connect() { m_state->connect(); }
void HostImChannel::disconnect() { m_state->close(); }
bool HostImChannel::connected() const { return m_state->phase == State::Phase::Open; }

void HostImChannel::send(int type, const Value& packet, bool wantsAnswer) { m_state->send(type, packet, wantsAnswer); }

// Packets that are reported before new listeners are set are lost, not kept for them.
void HostImChannel::dropHandlers() {
  onConnect.clear();
  onReceive.clear();
  onError.clear();
}

}  // namespace kx
