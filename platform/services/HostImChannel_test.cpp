/*
 * Drives the channel through a made-up stream and a loop whose time the tests move by hand. The
 * tests call the stream's callbacks themselves; the stream and the listeners write into one `log`,
 * and `after` runs the loop and takes that text away. So an expected string gives the exact order
 * of what reached the stream and what was reported.
 */
#include "platform/services/HostImChannel.h"

#include <gtest/gtest.h>

#include "platform/services/ByteStream.h"
#include "platform/services/PacketFrame.h"
#include "platform/time/Loop.h"

using namespace kx;

namespace {

// The network under the channel, whose news the tests make up. It tells none after it was closed.
struct Wire : ByteStream {
  // Tells the test where the stream is, as the channel owns it, and by a null pointer that it was
  // destroyed.
  Wire(std::string& log, Wire*& self) : log(log), self(self) { self = this; }
  ~Wire() override { self = nullptr; }
  void open(const std::string& host, int port) override { log += "open-" + host + ":" + std::to_string(port) + " "; }
  void write(std::string_view bytes) override {
    reader.add(bytes);
    while (const auto packet = reader.next()) log += "sent-" + packet->body["id"].text() + " ";
  }
  void close() override { log += "close "; }
  std::string& log;
  Wire*& self;
  PacketReader reader;
};

struct HostImChannelTest : testing::Test {
  Loop loop;
  std::string log;
  Wire* wire = nullptr;
  // `wire` and `log` are declared before the channel, because the stream's destructor still writes
  // to `wire`.
  std::shared_ptr<HostImChannel> channel = std::make_shared<HostImChannel>(loop, std::make_unique<Wire>(log, wire));
  Lifetime life;

  HostImChannelTest() { listen("", life); }
  void listen(const std::string& who, const LifeSign& owner) {
    channel->onConnect(
        owner, [this, who](int code, const std::string&) { log += who + "connect" + std::to_string(code) + " "; });
    channel->onReceive(owner, [this, who](const Value& packet) { log += who + "got-" + packet["id"].text() + " "; });
    channel->onError(owner, [this, who](int code, const std::string&, const Value& packet) {
      log += who + "error" + std::to_string(code) + "-" + packet["id"].text() + " ";
    });
  }
  static Record packet(std::string_view id) { return Value::map({{"id", id}}); }
  static std::string frame(std::string_view id) { return PacketFrame{0, packet(id)}.write(); }
  std::string after(double seconds) {
    loop.runUntil(loop.now() + seconds);
    return std::exchange(log, "");
  }
  void open() {
    channel->setAddress("im.example", 9000);
    channel->connect();
    wire->onOpen();
    ASSERT_EQ(after(0), "open-im.example:9000 connect0 ");
  }
};

TEST_F(HostImChannelTest, everyConnectionHasOneResult) {
  channel->setAddress("im.example", 9000);
  channel->connect();
  EXPECT_EQ(after(14.9), "open-im.example:9000 ");
  EXPECT_EQ(after(100), "close connect-100 ");
  channel->connect();
  wire->onEnd("refused");
  EXPECT_EQ(after(100), "open-im.example:9000 close connect-106 ");
  EXPECT_FALSE(channel->connected());
  open();
  EXPECT_TRUE(channel->connected());
  // The timer of the connection runs out in this time and finds it open.
  EXPECT_EQ(after(100), "");
  wire->onEnd("reset");
  EXPECT_FALSE(channel->connected());
  EXPECT_EQ(after(100), "close error-106- ");
}

TEST_F(HostImChannelTest, packetsComeWholeAndOneATurn) {
  open();
  loop.afterTurn(life, [this] { log += "| "; });
  // The two pieces below stop 5 bytes before the end, so packets 1 and 2 are whole and the third
  // is not.
  const std::string stream = frame("1") + frame("2") + frame("3");
  wire->onBytes(stream.substr(0, 10));
  wire->onBytes(stream.substr(10, stream.size() - 15));
  EXPECT_EQ(log, "");
  EXPECT_EQ(after(0), "| got-1 | got-2 | ");
  wire->onBytes(stream.substr(stream.size() - 5));
  wire->onEnd("reset");  // what came before it is not lost
  // "close" is written at once; the packet and the error wait for a turn each.
  EXPECT_EQ(after(0), "close | got-3 | error-106- | ");
}

TEST_F(HostImChannelTest, everyAwaitedAnswerHasOneEnd) {
  open();
  channel->onUnasked = [this] { log += "news-"; };
  for (const char* id : {"answered", "silent", "broken"}) {
    if (id == std::string("broken")) after(10);
    channel->send(HostImChannel::Normal, packet(id));
  }
  channel->send(HostImChannel::Normal, packet("not awaited"), false);
  wire->onBytes(frame("answered"));
  wire->onBytes(frame("pushed"));
  // The clock has gone from 10 to 16: "silent", sent at 0, ran out at 15, while "broken", sent at
  // 10, has until 25 and is still awaited when the stream ends.
  EXPECT_EQ(after(6), "sent-broken sent-not awaited got-answered news-got-pushed error-100-silent ");
  wire->onEnd("reset");
  // The first error is that of the connection itself; "not awaited" gets none.
  EXPECT_EQ(after(100), "close error-106- error-106-broken ");
}

TEST_F(HostImChannelTest, whatCantBeSentIsReported) {
  channel->send(HostImChannel::Login, packet("early"));
  EXPECT_EQ(log, "");
  EXPECT_EQ(after(100), "error-106-early ");
  open();
  channel->send(HostImChannel::Normal, Value());
  // The text alone has the greatest length, so the packet around it goes beyond.
  channel->send(HostImChannel::Normal, packet("long").set("text", std::string(PacketFrame::LongestText, 'x')));
  EXPECT_EQ(after(100), "error-101- error-101-long ");
}

TEST_F(HostImChannelTest, aPeerThatLosesTheThreadIsLeft) {
  open();
  wire->onBytes(frame("1") + "GET / HTTP/1.1");
  EXPECT_EQ(after(100), "close got-1 error-106- ");
  open();  // and what the old connection left over does not disturb the new one
  wire->onBytes(frame("2"));
  EXPECT_EQ(after(0), "got-2 ");
}

TEST_F(HostImChannelTest, nothingIsReportedAfterDisconnect) {
  open();
  channel->send(HostImChannel::Normal, packet("1"));
  wire->onBytes(frame("2"));
  channel->disconnect();
  // The second call finds the phase closed and leaves the stream alone, so "close" stands once.
  channel->disconnect();
  EXPECT_EQ(after(100), "sent-1 close ");
  channel->connect();
  channel->disconnect();
  EXPECT_EQ(after(100), "open-im.example:9000 close ");
}

TEST_F(HostImChannelTest, anotherOwnerTakesOver) {
  open();
  {
    const Lifetime page;
    listen("page-", page);
    // Takes off the listeners that were just set, though their owner lives on.
    channel->dropHandlers();
    wire->onBytes(frame("unheard"));
    EXPECT_EQ(after(0), "");
    listen("page-", page);
  }
  wire->onBytes(frame("unheard"));
  EXPECT_EQ(after(0), "");
  listen("window-", life);
  wire->onBytes(frame("1"));
  EXPECT_EQ(after(0), "window-got-1 ");
}

TEST_F(HostImChannelTest, aListenerMayEndTheChannel) {
  open();
  // Takes the place of the fixture's listener, or "got-1" would be in the log too.
  channel->onReceive(life, [this](const Value&) {
    channel.reset();
    log += "ended ";
  });
  wire->onBytes(frame("1") + frame("2"));
  // The task for packet 2 was already in the loop and went with the channel.
  EXPECT_EQ(after(100), "ended ");
  EXPECT_FALSE(wire);
}

}  // namespace
