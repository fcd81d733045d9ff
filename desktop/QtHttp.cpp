/*
 * Sends requests through Qt's network manager and tells a listener how they went. Each request
 * lives in a `Running`: `start` sends it, `take` collects bytes in memory or in a file as they
 * arrive, and `ended` judges the result and posts it to the clock. The listener is therefore never
 * called from within `send` or a signal of Qt. Whatever fails on the way leads to `ended` as well,
 * with an empty answer.
 */
#include "desktop/QtHttp.h"

#include <QDir>
#include <QFile>
#include <QFileInfo>
#include <QNetworkReply>
#include <algorithm>
#include <cstring>
#include <utility>

#include "desktop/PhoneClock.h"
#include "desktop/webProxy.h"

namespace kx {
namespace {

constexpr qint64 MostInMemory = 8 << 20;  // it is read in one turn, and a page waits for that

// A body that goes out once. Qt would send a request again when its connection broke before the answer, and a gift
// would be paid for twice.
class OneWayBody : public QIODevice {
 public:
  explicit OneWayBody(std::string bytes) : m_bytes(std::move(bytes)) { open(ReadOnly); }
  qint64 size() const override { return qint64(m_bytes.size()); }
  // Forward only. Once 100 bytes have been read, going back to 0 is refused, and without that the
  // body can't be sent again.
  bool seek(qint64 place) override { return place >= pos() && QIODevice::seek(place); }
  bool reset() override { return pos() == 0; }

 protected:
  qint64 readData(char* to, qint64 most) override {
    const qint64 count = std::min(most, size() - pos());
    std::memcpy(to, m_bytes.data() + pos(), std::size_t(count));
    return count;
  }
  qint64 writeData(const char*, qint64) override { return -1; }

 private:
  const std::string m_bytes;
};

// 0 as long as no status has come.
int statusOf(const QNetworkReply& reply) { return reply.attribute(QNetworkRequest::HttpStatusCodeAttribute).toInt(); }

// Keeps out other schemes that Qt could load, such as files. QUrl gives the scheme in lower case.
bool isForWeb(const QUrl& url) { return url.isValid() && (url.scheme() == "http" || url.scheme() == "https"); }

}  // namespace

// Members are destroyed from the last to the first, so `reply` must stay below `body`, from which
// it reads.
struct QtHttp::Running {
  HttpExchange exchange;
  Listener listener;
  std::unique_ptr<OneWayBody> body;
  std::unique_ptr<QNetworkReply> reply;
  std::unique_ptr<QFile> file;
  std::string answer;
  // Set for an address that isn't for the web, an answer too large for memory, or a file that
  // can't be written. Once set it stays, and the answer will be empty.
  bool failed = false;
  Lifetime life;
};

QtHttp::QtHttp(PhoneClock& clock) : m_clock(clock) { m_network.setProxyFactory(makeWebProxy()); }
QtHttp::~QtHttp() = default;

void QtHttp::send(HttpExchange exchange, Listener listener) {
  // The callbacks keep a reference to it, so it has its own allocation: the vector may move its
  // pointers when it grows.
  Running& running = *m_running.emplace_back(std::make_unique<Running>());
  running.exchange = std::move(exchange);
  running.listener = std::move(listener);
  start(running);
}

void QtHttp::start(Running& running) {
  const HttpExchange& exchange = running.exchange;
  const QUrl url(QString::fromStdString(exchange.url), QUrl::StrictMode);
  if (!isForWeb(url)) {
    running.failed = true;
    // Even this goes through the clock, so that the caller hears of it after `send` has returned.
    return ended(running);
  }
  QNetworkRequest request(url);
  if (!exchange.contentType.empty())
    request.setRawHeader("Content-Type", QByteArray::fromStdString(exchange.contentType));
  if (exchange.method != "GET")
    running.body = std::make_unique<OneWayBody>(exchange.body);  // an empty one has a length too
  running.reply.reset(
      m_network.sendCustomRequest(request, QByteArray::fromStdString(exchange.method), running.body.get()));
  QNetworkReply* reply = running.reply.get();
  QObject::connect(reply, &QNetworkReply::readyRead, reply, [this, &running] { take(running); });
  QObject::connect(reply, &QNetworkReply::finished, reply, [this, &running] { ended(running); });
  QObject::connect(reply, &QNetworkReply::downloadProgress, reply, [this, &running](qint64 received, qint64 total) {
    if (!running.listener.progress || received == 0) return;
    // The function is copied into the task. `total` is -1 when the server doesn't tell the length.
    m_clock.post(running.life, [progress = running.listener.progress, received, total] { progress(received, total); });
  });
}

// Only what was asked for goes into the file, not the page that says why it is missing.
void QtHttp::take(Running& running) {
  const QByteArray bytes = running.reply->readAll();
  const std::string& place = running.exchange.saveTo;
  if (place.empty() || statusOf(*running.reply) / 100 != 2) {
    running.answer.append(bytes.data(), std::size_t(bytes.size()));
    running.failed = running.failed || qint64(running.answer.size()) > MostInMemory;
  } else {
    // Opened with the first bytes, or by the last call from `ended`. So an empty answer with a
    // status of 200 leaves an empty file.
    if (!running.file) {
      running.file = std::make_unique<QFile>(QString::fromStdString(place));
      QFileInfo(*running.file).dir().mkpath(".");
      running.failed = !running.file->open(QIODevice::WriteOnly);
    }
    running.failed = running.failed || running.file->write(bytes) != bytes.size();
  }
  // This makes the reply finish, which calls `ended` before `abort` returns. There `failed` keeps
  // `take` from being called again.
  if (running.failed) running.reply->abort();
}

// A server that refuses has answered too. After any other error the answer is not whole.
void QtHttp::ended(Running& running) {
  HttpAnswer answer;
  // Fetches what no `readyRead` has announced. It may fail in doing so, hence the same question
  // again below.
  if (running.reply && !running.failed) take(running);
  if (running.reply && !running.failed) {
    const int status = statusOf(*running.reply);
    // Qt reports a 404 as an error, yet its status and page are passed on. A connection that
    // breaks after a status of 200 leaves the answer empty.
    if (running.reply->error() == QNetworkReply::NoError || status >= 400) answer = {status, std::move(running.answer)};
  }
  if (running.file) {
    // Bytes may still wait in the buffer, and a full disk shows only now. A file without a whole
    // answer is removed.
    if (!running.file->flush()) answer = {};
    running.file->close();
    if (answer.status == 0) running.file->remove();
  }
  m_clock.post(running.life, [this, &running, answer = std::move(answer)] {
    // Taken out first, since the next line deletes `running` with its listener. `done` comes last
    // and may send or drop requests itself.
    const auto done = std::move(running.listener.done);
    std::erase_if(m_running, [&](const auto& each) { return each.get() == &running; });
    if (done) done(answer);
  });
}

void QtHttp::drop(int id) {
  // Deletes the reply with the rest, and `done` is not called. An unknown id changes nothing.
  std::erase_if(m_running, [id](const auto& each) { return each->exchange.id == id; });
}

}  // namespace kx
