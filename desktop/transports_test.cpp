/*
 * Runs the phone's HTTP and stream clients against servers on the local machine and checks what
 * reaches their callbacks. A test starts an exchange, waits with waitFor until a condition holds,
 * and then reads what the callbacks stored: HttpTest gathers answers in a list, the stream test
 * writes one log. These grow as a test goes on, so they are cleared between rounds or the awaited
 * count is raised. Plain Qt sockets take one side where a peer must break off or speak wrongly.
 */
#include <gtest/gtest.h>

#include <QFile>
#include <QTcpServer>
#include <QTcpSocket>
#include <QTemporaryDir>
#include <string>
#include <vector>

#include "desktop/PhoneClock.h"
#include "desktop/QtHttp.h"
#include "desktop/QtStream.h"
#include "desktop/QtTest.h"
#include "desktop/ServiceSockets.h"

namespace kx {
namespace {

struct Phone {
  Phone() { clock.drive(loop); }
  // Members die in reverse order, loop before clock, so the clock has to stop driving it here.
  ~Phone() { clock.stop(); }
  PhoneClock clock;
  Loop loop;
};

// As a base, Phone is built before http, which takes its clock, and is destroyed after it.
struct HttpTest : testing::Test, Phone {
  HttpServer server;
  QtHttp http{clock};
  std::vector<HttpAnswer> answers;
  int progress = 0;

  std::string address(std::string path, int port = 0) {
    return "http://127.0.0.1:" + std::to_string(port ? port : server.port()) + '/' + path;
  }
  void send(HttpExchange exchange) {
    http.send(std::move(exchange), {.progress = [this](auto, auto) { ++progress; },
                                    .done = [this](HttpAnswer answer) { answers.push_back(std::move(answer)); }});
  }
  // Counts all answers since the list was last cleared, not just new ones.
  bool answered(std::size_t count = 1) {
    return waitFor([&] { return answers.size() >= count; });
  }
};

TEST_F(HttpTest, carriesRequestsAndAnswers) {
  server.onPost = [](std::string_view path, std::string_view body, const HttpServer::Reply& reply) {
    reply({path == "/no" ? 404 : 200, std::string(path) + ' ' + std::string(body)});
  };
  send({.id = 1, .url = address("room/join?x=1"), .contentType = "text/plain", .body = "夜局"});
  EXPECT_TRUE(answers.empty()) << "never inside the call";
  ASSERT_TRUE(answered());
  EXPECT_EQ(answers[0].status, 200);
  // The server is given the path without its query.
  EXPECT_EQ(answers[0].body, "/room/join 夜局");

  send({.id = 2, .url = address("no"), .body = "a"});
  ASSERT_TRUE(answered(2));
  EXPECT_EQ(answers[1].status, 404) << "a refusal is an answer";
  EXPECT_EQ(answers[1].body, "/no a");

  send({.id = 3, .url = address("empty")});
  ASSERT_TRUE(answered(3));
  EXPECT_EQ(answers[2].body, "/empty ");
}

TEST_F(HttpTest, carriesLargeBodiesBothWaysAndIntoFiles) {
  const std::string large(5'000'000, 'x');
  server.onPost = [&](std::string_view path, std::string_view body, const HttpServer::Reply& reply) {
    reply({path == "/missing" ? 404 : 200, path == "/empty" ? "" : std::string(body)});
  };
  QTemporaryDir folder;
  // The folder "deep" does not exist yet; the client has to make it.
  const std::string file = folder.filePath("deep/gift.tmp").toStdString();
  send({.id = 1, .url = address("back"), .body = large});
  ASSERT_TRUE(answered());
  EXPECT_TRUE(answers[0].body == large);

  const struct {
    const char* path;
    int status;
    qint64 size;  // -1: no file
  } cases[] = {{"file", 200, 5'000'000}, {"missing", 404, -1}, {"empty", 200, 0}};
  for (const auto& [path, status, size] : cases) {
    answers.clear();
    progress = 0;
    // A file left from the round before would pass for this one's.
    QFile::remove(QString::fromStdString(file));
    send({.id = 2, .url = address(path), .body = large, .saveTo = file});
    ASSERT_TRUE(answered()) << path;
    EXPECT_EQ(answers[0].status, status) << path;
    EXPECT_EQ(QFile::exists(QString::fromStdString(file)) ? QFile(QString::fromStdString(file)).size() : -1, size)
        << path;
    // A refused answer reports progress too, though it leaves no file. An empty one makes an empty
    // file and reports none.
    EXPECT_EQ(progress > 0, status == 404 || size > 0) << path;
  }
}

// An answer is read in one turn: the phone would stand still.
TEST_F(HttpTest, takesNoAnswerThatWouldHoldThePhone) {
  server.onPost = [](std::string_view, std::string_view, const HttpServer::Reply& reply) {
    // 9 << 20 is 9,437,184 bytes. The 5,000,000 of the test above still pass, so the limit lies
    // between.
    reply({200, std::string(9 << 20, 'x')});
  };
  send({.id = 1, .url = address("endless")});
  ASSERT_TRUE(answered());
  EXPECT_EQ(answers[0].status, 0);
  EXPECT_TRUE(answers[0].body.empty());
}

TEST_F(HttpTest, failsOnceWhenTheConnectionBreaks) {
  // Cuts every connection: without a word, or in the middle of an answer.
  for (const char* said : {"", "HTTP/1.1 200 OK\r\nContent-Length: 100\r\n\r\nhalf"}) {
    QTcpServer cutting;
    int requests = 0;
    QObject::connect(&cutting, &QTcpServer::newConnection, &cutting, [&] {
      QTcpSocket* socket = cutting.nextPendingConnection();
      QObject::connect(socket, &QTcpSocket::readyRead, socket, [&requests, socket, said] {
        // Headers and body may come in separate pieces. Only the piece with the body counts, so
        // one request is not counted twice.
        if (!socket->readAll().contains("gift")) return;
        ++requests;
        socket->write(said);
        // Qt still sends what was written before it closes, so "half" arrives: 4 bytes of the 100
        // announced.
        socket->disconnectFromHost();
      });
    });
    cutting.listen(QHostAddress::LocalHost);
    answers.clear();
    QTemporaryDir folder;
    const QString file = folder.filePath("half");
    send({.id = 1, .url = address("pay", cutting.serverPort()), .body = "gift=1", .saveTo = file.toStdString()});
    ASSERT_TRUE(answered());
    EXPECT_EQ(answers[0].status, 0) << said;
    EXPECT_FALSE(QFile::exists(file)) << "half a file is none";
    // Never true, so it waits its full time, in which a repeated request or a second answer would
    // show.
    waitFor([] { return false; }, 100);
    EXPECT_EQ(answers.size(), 1u);
    EXPECT_EQ(requests, 1) << "nothing is paid for twice";
  }
}

TEST_F(HttpTest, failsWithoutAServerAndForOtherAddresses) {
  QTcpServer closed;
  closed.listen(QHostAddress::LocalHost);
  // Read before close(), after which Qt reports port 0. Then nothing listens there, and the
  // connection is refused.
  const int port = closed.serverPort();
  closed.close();
  const std::string urls[] = {address("x", port), "file:///etc/hostname", "nonsense", ""};
  for (const std::string& url : urls) {
    answers.clear();
    send({.id = 1, .url = url});
    // Even an address that can be rejected at once must not be answered inside send.
    EXPECT_TRUE(answers.empty());
    ASSERT_TRUE(answered()) << url;
    EXPECT_EQ(answers[0].status, 0) << url;
    EXPECT_EQ(answers[0].body, "") << url;
  }
}

TEST_F(HttpTest, aDroppedExchangeSaysNothing) {
  HttpServer::Reply late;
  // Keeps the reply instead of calling it, so the exchange is still open when it is dropped.
  server.onPost = [&](std::string_view, std::string_view, HttpServer::Reply reply) { late = std::move(reply); };
  send({.id = 7, .url = address("slow"), .body = "a"});
  ASSERT_TRUE(waitFor([&] { return bool(late); }));
  http.drop(7);
  // No exchange has this number; dropping it must do no harm.
  http.drop(8);
  late({200, "too late"});
  waitFor([] { return false; }, 50);
  EXPECT_TRUE(answers.empty());
  EXPECT_EQ(http.waiting(), 0);
}

// What the server refuses, spoken by hand.
TEST_F(HttpTest, theServerRefusesWhatIsNoRequest) {
  server.onPost = [](std::string_view, std::string_view body, const HttpServer::Reply& reply) {
    reply({200, std::string(body)});
  };
  // The first case sends two requests in one go and expects two answers in order. Its second
  // request asks to close, as the loop below waits for the server to end the connection. The
  // others expect an error status and then the end.
  const struct {
    std::string said;
    const char* answer;
  } cases[] = {
      {"POST /a HTTP/1.1\r\nContent-Length: 1\r\n\r\naPOST /b HTTP/1.1\r\nContent-Length: 1\r\nConnection: "
       "close\r\n\r\nb",
       "200 200"},
      {"PUT /a HTTP/1.1\r\n\r\n", "405"},
      {"hello\r\n\r\n", "400"},
      {"POST /a HTTP/1.1\r\n\r\n", "411"},
      {"POST /a HTTP/1.1\r\nContent-Length: 99999999999\r\n\r\n", "413"},
      {"POST /a HTTP/1.1\r\nX: " + std::string(20'000, 'x'), "431"},
  };
  for (const auto& [said, answer] : cases) {
    QTcpSocket phone;
    phone.connectToHost("127.0.0.1", quint16(server.port()));
    // Qt holds these bytes until the connection stands.
    phone.write(said.data(), qint64(said.size()));
    ASSERT_TRUE(waitFor([&] { return phone.state() == QAbstractSocket::UnconnectedState; })) << answer;
    QStringList statuses;
    for (const QByteArray& line : phone.readAll().split('\n')) {
      // Looks inside the line, not just at its start: the body "a" has no line end, so the second
      // answer follows it directly. The status is the three digits after these 9 characters.
      if (const auto at = line.indexOf("HTTP/1.1 "); at >= 0) statuses += line.mid(at + 9, 3);
    }
    EXPECT_EQ(statuses.join(' ').toStdString(), answer);
  }
}

TEST(Streams, carryBytesBothWaysAndTellHowTheyEnd) {
  Phone phone;
  StreamServer server;
  QtStream stream(phone.clock);
  std::string heard, log;
  server.onOpen = [&](int, const StreamServer::Write& write) { write("welcome"); };
  server.onBytes = [&](int, std::string_view bytes) { heard += bytes; };
  server.onClose = [&](int connection) { log += "left" + std::to_string(connection) + ' '; };
  stream.onOpen = [&] { log += "open "; };
  stream.onBytes = [&](std::string_view bytes) { log += std::string(bytes) + ' '; };
  // An end without a reason adds nothing, so "end " in the log means that a reason was given.
  stream.onEnd = [&](std::string_view why) { log += why.empty() ? "" : "end "; };

  stream.open("127.0.0.1", server.port());
  EXPECT_EQ(log, "");
  const std::string large(3'000'000, 'x');
  // Written before the connection stands; the stream has to keep it all and send it later.
  stream.write(large);
  ASSERT_TRUE(waitFor([&] { return heard.size() == large.size() && log.ends_with("welcome "); }));
  EXPECT_EQ(log, "open welcome ");

  // What was said last still arrives; the closed stream itself hears nothing.
  log.clear();
  stream.write("bye");
  stream.close();
  ASSERT_TRUE(waitFor([&] { return log == "left1 "; }));
  EXPECT_TRUE(heard.ends_with("bye"));

  log.clear();
  // The same stream can open again. The server counts this as connection 2, which is the one it
  // closes below.
  stream.open("127.0.0.1", server.port());
  ASSERT_TRUE(waitFor([&] { return log == "open welcome "; }));
  server.close(2);
  ASSERT_TRUE(waitFor([&] { return log == "open welcome end "; }));

  log.clear();
  // Nothing can listen on port 0: the stream ends with a reason and never opens.
  stream.open("127.0.0.1", 0);
  ASSERT_TRUE(waitFor([&] { return log == "end "; }));
}

}  // namespace
}  // namespace kx
