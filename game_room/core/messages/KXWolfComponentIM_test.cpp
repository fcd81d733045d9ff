/*
 * Drives the client against simulated sockets and a simulated clock. The fixture writes the
 * packets sent and the owner's callbacks into one log, in the order in which they happen. The
 * script test feeds inputs at given seconds and compares that log after each step. The other tests
 * look at the contents of single packets and at what is left once the client has let go of its
 * socket.
 */
#include "game_room/core/messages/KXWolfComponentIM.h"

#include <cmath>
#include <memory>
#include <utility>

#include "game_room/core/state/MediaSettings.h"
#include "game_room/core/state/RoomRoles.h"
#include "game_room/core/state/StoreFixture.h"
#include "platform/services/HostImChannel.h"
#include "platform/values/Json.h"

namespace kx::room {
namespace {

// A client whose server only says what the test lets it say. All that happens is written down.
class Session : public StoreFixture {
 protected:
  using Status = KX_IMClient_ConnectStatus;

  Session() {
    phone.sockets.onPacket = [this](const SimulatedSockets::Packet& packet) {
      const std::string path = packet.body["hostPath"].text(), kind = packet.body["_"].text();
      // The address shows only when it isn't the main one: "PI first/2" is the first ping after a
      // login, sent on the second other address.
      note(kind + (packet.body["first"].num() == 1 ? " first" : "") + (path == "0" ? "" : "/" + path));
    };
    start();
  }
  void start() {
    // The other addresses cover the special cases: a port written as text, an entry without a
    // host, and a plain one. Path 2 therefore keeps the address of path 1, which is why some
    // scripts expect "b:2" together with "/2".
    client = std::make_unique<KXWolfComponentIM>(
        room,
        KXWolfComponentIM::Settings{
            .host = "main",
            .port = 1,
            .alternatives = parseJson(R"([{"host": "b", "port": "2"}, {"port": 5}, {"host": "c", "port": 3}])"),
            .roomId = "100",
            .sid = "session"},
        KXWolfComponentIM::Owner{
            .connected =
                [this](Status status, const std::string&) {
                  // In the order of the status enum, whose value is the index.
                  const char* names[] = {"connected ", "error ", "timeout "};
                  note(names[int(status)] + phone.sockets.opened.back());
                },
            .received =
                [this](KX_IMClient_MessageType kind, int eventId, const Value& packet) {
                  // The number is the message type: 1 an echoed line, 2 a line of someone else, 3
                  // a command's result, 4 a push, 5 a good ping answer, 6 a bad one. An event id
                  // of 0 is left out.
                  note("got " + std::to_string(int(kind)) + (eventId ? " " + std::to_string(eventId) : ""));
                  received = packet;
                },
            .failed = [this](int code, const std::string&) { note("failed " + std::to_string(code)); },
            .mediaStatus =
                [] { return KXWolfComponentIM::MediaStatus{.serverType = 3, .inSeat = true, .audio = true}; }});
  }

  // The packet is merged over the default, so a script can name another "busi" to play a packet
  // that isn't for this client.
  void say(const Value& packet) { phone.sockets.push(Value::map({{"busi", "WOLF"}}).merge(packet)); }
  // Answers the latest line by its id alone. It carries no text, so any text the owner receives
  // comes from the client's own list.
  void echo() { say(Value::map({{"_", "ret"}, {"_t", "msg"}, {"ec", 200}, {"id", phone.sockets.last("msg")["id"]}})); }
  void happen(const std::string& what) {
    if (what == "connect") client->connect();
    if (what == "break off") phone.sockets.breakOff();
    if (what == "unreachable" || what == "reachable") phone.sockets.reachable = what == "reachable";
    if (what == "write") client->sendNormalMessage("hello", "8", "Ann");
    if (what == "echo") echo();
    if (what == "catch up") client->catchUp(room.life(), [this] { note("caught up"); });
    if (what == "destroy") client->destroy();
    // Input that begins with a brace is a packet from the server; the other inputs are the words
    // above.
    if (what.starts_with("{")) say(parseJson(what));
  }

  // At that second of the script; what comes later in the same step bears its time.
  void note(const std::string& what) {
    const double second = std::round(phone.host.now() - begun);
    // A time is added only when it lies after the start of the step: in a step at second 1, a ping
    // at 1 reads "PI first" and one at 6 reads "PI@6".
    log += (log.empty() ? "" : ", ") + what + (second > stepAt ? "@" + Value(second).text() : "");
  }

  std::unique_ptr<KXWolfComponentIM> client;
  Value received;
  std::string log;
  double begun = 0, stepAt = 0;
};

struct Step {
  double at;  // seconds
  std::string input;
  std::string output;  // until the next step
};

constexpr const char *LoggedIn = R"({"_": "auth", "ec": 200})", *Refused = R"({"_": "auth", "ec": 401, "em": "no"})";

// In the first script the login at 1 gives pings at 1, 6 and 11. The answer at 12 asks for 3
// seconds, which stays 5, so 16 follows. The one at 20 asks for 8, giving 28, 36, 44 and 52. The
// answer at 30 names no patience, so 30 seconds apply, and the bad answer at 55 doesn't extend
// them: time runs out at 60.
TEST_F(Session, goesByItsScripts) {
  const std::pair<const char*, std::vector<Step>> scripts[] = {
      {"a calm stay: the server sets how often is pinged, and how long is waited for it",
       {{0, "connect", "connected main:1, auth"},
        {1, LoggedIn, "PI first, PI@6, PI@11"},
        {12, R"({"_": "PO", "ec": 200, "keepalive_time": 3, "keepalive_timeout": 0})", "got 5, PI@16"},
        {20, R"({"_": "PO", "ec": 200, "keepalive_time": 8, "keepalive_timeout": 12})", "got 5, PI@28"},
        {30, R"({"_": "PO", "ec": 200, "keepalive_time": 8})", "got 5, PI@36, PI@44, PI@52"},
        {55, R"({"_": "PO", "ec": 500})", "got 6, timeout main:1@60, PI@60"},
        {61, "destroy", ""},
        {200, "connect", ""}}},

      {"late news come before the answer to a ping that was sent after them",
       {{0, "connect", "connected main:1, auth"},
        {1, LoggedIn, "PI first"},
        {2, "catch up", "PI"},
        {3, R"({"_": "PO", "ec": 200})", "got 5"},
        {4, R"({"_": "PO", "ec": 200})", "caught up, got 5, PI@6"},
        {7, "break off", "failed -106"},
        {8, "catch up", "failed -106, caught up@10, connected b:2@10, auth/1@10"},
        {10.4, "destroy", ""}}},

      {"nobody answers at all",
       {{0, "connect", "connected main:1, auth, timeout main:1@30, timeout main:1@60"}, {61, "destroy", ""}}},

      {"from one address to the next; one of them names no host",
       {{0, "unreachable", ""},
        {0, "connect", "error main:1, error b:2@2, error b:2@4, error c:3@6, error main:1@8"},
        {9, "reachable", "connected b:2@10, auth/1@10"},
        {11, Refused, "error b:2"},  // the socket stays open, so nothing is tried again
        {20, "break off", "failed -106"},
        {21, "write", "failed -106, connected b:2@23, auth/2@23"},
        {24, LoggedIn, "PI first/2"},
        {25, "destroy", ""}}},

      {"a refused login on a socket that closes",
       {{0, "connect", "connected main:1, auth"},
        {1, Refused, "error main:1"},
        {2, "break off", "failed -106, connected b:2@3, auth/1@3"},
        {4, "destroy", ""}}},

      {"a connection that ends before the login is answered",
       {{0, "connect", "connected main:1, auth"},
        {1, "break off", "failed -106, connected b:2@3, auth/1@3"},
        {4, LoggedIn, "PI first/1"},
        {5, "destroy", ""}}},

      {"two errors without a packet between change the address, also of an open socket",
       {{0, "connect", "connected main:1, auth"},
        {1, LoggedIn, "PI first"},
        {2, "write", "msg"},
        {3, "write", "msg, PI@6, PI@11, PI@16, failed -100@17, failed -100@18, connected b:2@20, auth/1@20"},
        {20.5, "destroy", ""}}},

      {"a packet between them, even of another room, forgives the first",
       {{0, "connect", "connected main:1, auth"},
        {1, "write", "msg"},
        {2, "write", "msg, failed -100@16"},
        {16.5, R"({"_": "event", "eventid": 503, "cid": "999"})", "failed -100@17"},
        {25, "destroy", ""}}},

      {"what is not for this client, and what nobody asked for",
       {{0, "connect", "connected main:1, auth"},
        {1, R"({"_": "event", "eventid": 503, "busi": "WOLF_SMALL"})", ""},
        {1, R"({"_": "event", "eventid": 503, "cid": 999})", ""},
        {1, R"({"_": "event", "eventid": "503", "cid": ""})", "got 4 503"},
        {1, R"({"_": "event", "eventid": 1e300})", "got 4"},
        {1, R"({"_": "msg", "text": "hi", "cid": 100})", "got 2"},
        {1, R"({"_": "ret", "rt": {"eventid": 10001}})", "got 3 10001"},
        {1, R"({"_": "ret"})", ""},
        {1, R"({"_": "else"})", ""},
        {1, "write", "msg"},
        {1, "echo", "got 1"},
        {1, "echo", ""},
        {2, "destroy", ""}}},
  };
  for (const auto& [name, steps] : scripts) {
    // Every script gets a new client. Replacing the old one destroys it, so nothing of the last
    // script runs on into this one.
    start();
    phone.sockets.reachable = true;
    begun = phone.host.now();
    for (std::size_t i = 0; i < steps.size(); ++i) {
      stepAt = steps[i].at;
      happen(steps[i].input);
      // The last step runs for another 100 seconds, longer than any ping interval, patience or
      // retry in the scripts, so whatever a destroyed client still did would show up in its log.
      phone.advance(i + 1 < steps.size() ? steps[i + 1].at - stepAt : 100);
      // Taking the log also empties it, so each step is compared with its own output alone.
      EXPECT_EQ(std::exchange(log, ""), steps[i].output) << name << ", at " << stepAt << ": " << steps[i].input;
    }
  }
  EXPECT_EQ(phone.sockets.open(), 0);
}

TEST_F(Session, givesTheEchoItsText) {
  client->connect();
  phone.turn();
  client->sendNormalMessage("", "8", "Ann");
  client->sendNormalMessage("hello", "8", "Ann");
  phone.turn();
  EXPECT_EQ(phone.sockets.count("msg"), 1) << "an empty text is not sent";
  echo();
  phone.turn();
  // The nick was never part of the packet sent, so its return shows that the echo was filled from
  // the kept line.
  EXPECT_EQ(received["text"].text() + received["markedKanuid"].text() + received["markedNick"].text(), "hello8Ann");
}

TEST_F(Session, reportsColoursThatAreNone) {
  client->connect();
  phone.turn();
  // Traces written while connecting are counted beforehand, so that only those caused by the
  // packet are compared.
  const int before = phone.count("logger.trace");
  say(parseJson(R"({"_": "msg", "color": "#FFFFFF", "msgTailBgColor": "nil", "barrageColor": "",
                    "privileges": [{"type": 6, "text_color": "[\"#FFD565\", \"gold\"]"}], "family": {"badgeColor": "red"}})"));
  phone.turn();
  // The packet holds good, empty and wrong colours, some of them nested. Exactly two reports are
  // expected, and the badge's comes last.
  EXPECT_EQ(phone.count("logger.trace") - before, 2);
  EXPECT_EQ(phone.lastCall("logger.trace")["record"]["msg"], "badgeColor format error,color=red");
}

TEST_F(Session, tellsWhoSpeaksWithEachPing) {
  store.setRoomInfo(parseJson(R"({"roomid": "100", "host_info": {"kanuid": 8}, "guest_info": {"kanuid": 9}})"));
  // User 9 is known but silent, so he must be missing from the speakers, while he still counts as
  // seated because he is the guest.
  store.media.uid_volumes = {{8, 0.5}, {9, 0}, {10, 2}};
  EXPECT_TRUE(client->getIMPingParams().empty());
  client->connect();
  phone.turn();
  say(parseJson(LoggedIn));
  phone.turn();
  const Value ping = phone.sockets.last("PI");
  const std::pair<const char*, const char*> fields[] = {
      {"mediaStatus", "5"}, {"server_type", "3"},     {"mediaBlackList", ""}, {"mediaSpeakList", "8,10"},
      {"master", "8"},      {"inSeatKanuids", "8,9"}, {"source", ""},         {"ext", ""},
      {"first", "1"}};
  // Reading with a default of "missing" tells a field that is there but empty from one that was
  // not sent.
  for (const auto& [key, value] : fields) EXPECT_EQ(ping[key].text("missing"), value) << key;
  EXPECT_EQ(ping["t"].text(), ping["et"].text());
  EXPECT_TRUE(ping["t"].text().ends_with("000")) << "whole seconds";

  const Value kept = client->getIMPingParams();
  // The same id shows that this is the last ping itself and not a newly made one; only the list of
  // the seated is emptied.
  EXPECT_EQ(kept["id"].text(), ping["id"].text());
  EXPECT_EQ(kept["inSeatKanuids"].text("missing"), "");
}

TEST_F(Session, leavesItsSocketToTheSmallWindow) {
  client->connect();
  phone.turn();
  say(parseJson(LoggedIn));
  phone.turn();
  // The test holds a share of the socket, as its next user would, so it outlives the client's own
  // share.
  const std::shared_ptr<HostImChannel> socket = client->getConnectImj();
  client->destroyIM();
  log.clear();
  say(parseJson(R"({"_": "event", "eventid": 503})"));
  // Forty seconds cover several ping intervals and the whole patience of thirty, so a timer left
  // running would be noticed.
  phone.advance(40);
  EXPECT_EQ(log, "") << "no pings, no packets, no time-out";
  EXPECT_TRUE(socket->connected());
  // The destructor calls destroy(), which would disconnect a socket the client still held.
  client.reset();
  EXPECT_TRUE(socket->connected());
}

}  // namespace
}  // namespace kx::room
