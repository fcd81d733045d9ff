/*
 * Serves phones over HTTP and over plain byte streams, both on a QTcpServer of the local host. An
 * HTTP connection gathers bytes until a request is whole, hands it to the owner's callbacks, and
 * takes the next one only after the reply, which keeps answers in order. The stream server numbers
 * its sockets and passes bytes on through callbacks; its map tells which connections still count.
 * Callbacks are looked up at each event, so they may be set after construction.
 */
#include "desktop/ServiceSockets.h"

#include <QElapsedTimer>
#include <QPointer>
#include <QTcpSocket>
#include <QTimer>
#include <algorithm>
#include <utility>

namespace kx {
namespace {

// In bytes: 16 KiB, 32 MiB and 1 MiB. LongestLine bounds both what Qt reads ahead on a connection
// and the backlog at which a live answer pauses.
constexpr qsizetype LongestHead = 16 << 10, LongestBody = 32 << 20, LongestLine = 1 << 20;
constexpr int LivePauseMs = 100;

struct Head {
  QByteArray method, path;
  // Stays -1 when no length is named, for which a POST is refused with 411.
  qsizetype length = -1;
  bool keepsOpen = true;
  int fault = 0;  // the status that refuses the request
};

QElapsedTimer startedTimer() {
  QElapsedTimer timer;
  timer.start();
  return timer;
}

Head readHead(const QByteArray& text) {
  Head head;
  // Lines end in \r\n; the \r that stays behind here is taken off by trimmed().
  const QList<QByteArray> lines = text.split('\n');
  const QList<QByteArray> first = lines[0].trimmed().split(' ');
  if (first.size() != 3 || !first[2].startsWith("HTTP/1.")) return {.fault = 400};
  head.method = first[0];
  // The query is cut off: /a?b=1 reaches the handlers as /a.
  head.path = first[1].split('?')[0];
  for (const QByteArray& line : lines.sliced(1)) {
    const qsizetype colon = line.indexOf(':');
    const QByteArray name = line.left(colon).trimmed().toLower(), value = line.mid(colon + 1).trimmed();
    if (name == "content-length") head.length = value.toLongLong();
    if (name == "connection") head.keepsOpen = value.toLower() != "close";
  }
  // Whatever length a GET names is overruled, so the bytes after its head count as the next
  // request.
  if (head.method == "GET")
    head.length = 0;
  else if (head.method != "POST")
    head.fault = 405;
  else if (head.length < 0)
    head.fault = 411;
  else if (head.length > LongestBody)
    head.fault = 413;
  return head;
}

}  // namespace

// ---- HTTP

// One connection; its requests are answered in their order.
class HttpServer::Connection : public QObject {
 public:
  // As a child of the socket it dies with it, and the socket deletes itself once disconnected.
  Connection(HttpServer& server, QTcpSocket* socket) : QObject(socket), m_server(server), m_socket(socket) {
    socket->setReadBufferSize(LongestLine);
    connect(socket, &QTcpSocket::readyRead, this, [this] { read(); });
    connect(socket, &QTcpSocket::disconnected, socket, &QObject::deleteLater);
  }

 private:
  // A phone that sends on while it waits for an answer is held up by its own full line.
  void read() {
    // A handler that replies at once has cleared m_answering by now, so the loop goes on to a
    // request that came in the same packet.
    do {
      if (m_answering || m_ended) return;
      m_bytes += m_socket->readAll();
    } while (takeRequest());
  }

  // True when a request was handed over and another may follow; false when bytes are missing or
  // the request was refused.
  bool takeRequest() {
    const qsizetype end = m_bytes.indexOf("\r\n\r\n");
    if (end < 0 && m_bytes.size() <= LongestHead) return false;
    const Head head = end < 0 ? Head{.fault = 431} : readHead(m_bytes.left(end));
    if (head.fault) {
      write({head.fault, {}}, false);
      return false;
    }
    // Nothing is removed until the body is whole, and the head is read again when more bytes come.
    // With a head of 100 bytes and a length of 20, 124 are needed, 4 of them for the blank line.
    if (m_bytes.size() < end + 4 + head.length) return false;
    const QByteArray body = m_bytes.mid(end + 4, head.length);
    m_bytes.remove(0, end + 4 + head.length);
    hand(head, body);
    return true;
  }

  void hand(const Head& head, const QByteArray& body) {
    m_answering = true;
    // The number tells a late second reply from the current one: once request 2 is running,
    // another reply to request 1 finds m_number at 2 and does nothing. The QPointer covers a
    // connection that has gone.
    const Reply reply = [lives = QPointer(this), keepsOpen = head.keepsOpen, isFile = head.method == "GET",
                         number = ++m_number](const HttpAnswer& answer) {
      if (!lives || !lives->m_answering || lives->m_number != number) return;
      lives->m_answering = false;
      lives->write(answer, keepsOpen, isFile);
      // Picks up requests that waited during the answer. It is queued because a reply given at
      // once would otherwise enter read() from within itself.
      QMetaObject::invokeMethod(
          lives, [lives] { lives->read(); }, Qt::QueuedConnection);
    };
    // The path and the body are views of variables in takeRequest(), so a handler that replies
    // later must copy what it still needs.
    const std::string_view path(head.path.data(), std::size_t(head.path.size()));
    // A live answer never clears m_answering, so no further request is taken from this connection.
    if (const Live live = head.method == "GET" && m_server.onLive ? m_server.onLive(path) : nullptr) return send(live);
    if (head.method == "GET") return reply(m_server.onGet ? m_server.onGet(path) : HttpAnswer{404, {}});
    if (!m_server.onPost) return reply({404, {}});
    m_server.onPost(path, {body.data(), std::size_t(body.size())}, reply);
  }

  // It names no length, and ends with the connection. Who reads too slowly gets it later.
  void send(const Live& live) {
    m_socket->write("HTTP/1.1 200 -\r\nContent-Type: application/octet-stream\r\nConnection: close\r\n\r\n");
    // A child of the connection, so the timer and its copy of `live` go when the socket does.
    auto* clock = new QTimer(this);
    clock->callOnTimeout([this, live, since = startedTimer()] {
      if (m_socket->bytesToWrite() > LongestLine) return;
      const std::string come = live(double(since.elapsed()) / 1000);
      m_socket->write(come.data(), qint64(come.size()));
    });
    clock->start(LivePauseMs);
  }

  void write(const HttpAnswer& answer, bool keepsOpen, bool isFile = false) {
    QByteArray head = "HTTP/1.1 " + QByteArray::number(answer.status) + " -\r\n";
    head += isFile ? "Content-Type: application/octet-stream" : "Content-Type: application/json; charset=utf-8";
    head += "\r\nContent-Length: " + QByteArray::number(qint64(answer.body.size()));
    head += keepsOpen ? "\r\n\r\n" : "\r\nConnection: close\r\n\r\n";
    m_socket->write(head);
    m_socket->write(answer.body.data(), qint64(answer.body.size()));
    if (keepsOpen) return;
    // Keeps read() from taking further requests while disconnectFromHost() still sends what is
    // waiting.
    m_ended = true;
    m_socket->disconnectFromHost();
  }

  HttpServer& m_server;
  QTcpSocket* m_socket;
  QByteArray m_bytes;
  int m_number = 0;  // of the latest request
  bool m_answering = false, m_ended = false;
};

HttpServer::HttpServer() {
  QObject::connect(&m_server, &QTcpServer::newConnection, &m_server, [this] {
    while (QTcpSocket* socket = m_server.nextPendingConnection()) new Connection(*this, socket);
  });
  m_server.listen(QHostAddress::LocalHost);
}

// ---- Streams

StreamServer::StreamServer() {
  QObject::connect(&m_server, &QTcpServer::newConnection, &m_server, [this] { accept(); });
  m_server.listen(QHostAddress::LocalHost);
}

StreamServer::~StreamServer() {
  // Members die in reverse order, so m_open is gone by the time m_server deletes its sockets. A
  // disconnected signal from one of these would then reach into a dead map.
  for (const auto& [number, socket] : m_open) socket->disconnect();
}

void StreamServer::accept() {
  while (QTcpSocket* socket = m_server.nextPendingConnection()) {
    const int number = ++m_last;
    m_open[number] = socket;
    // Small writes go out at once instead of being gathered into larger packets.
    socket->setSocketOption(QAbstractSocket::LowDelayOption, 1);
    QObject::connect(socket, &QTcpSocket::readyRead, socket, [this, socket, number] {
      const QByteArray bytes = socket->readAll();
      if (onBytes) onBytes(number, {bytes.data(), std::size_t(bytes.size())});
    });
    QObject::connect(socket, &QTcpSocket::disconnected, socket, [this, socket, number] {
      socket->deleteLater();
      // Nothing is erased when close() has already taken the entry out, so a connection closed
      // from this side isn't reported.
      if (m_open.erase(number) && onClose) onClose(number);
    });
    if (onOpen)
      onOpen(number, [lives = QPointer(socket)](std::string_view bytes) {
        if (lives && lives->state() == QAbstractSocket::ConnectedState)
          lives->write(bytes.data(), qint64(bytes.size()));
      });
  }
}

void StreamServer::close(int connection) {
  const auto found = m_open.find(connection);
  if (found == m_open.end()) return;
  QTcpSocket* socket = found->second;
  // Must come before disconnectFromHost(), which can emit disconnected at once when nothing is
  // left to send.
  m_open.erase(found);
  socket->disconnectFromHost();
}

}  // namespace kx
