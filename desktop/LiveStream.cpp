/*
 * Carries a network stream to a media player that runs on a thread of its own. pump() moves bytes
 * on the page's thread from the reply into the pipe; the engine's thread takes them out in
 * readData(), which asks for more through a queued pump(). Orders go to the engine through tell(),
 * and its signals come back through m_here. The pipe's mutex guards the only data that both
 * threads touch directly.
 */
#include "desktop/LiveStream.h"

#include <QMediaPlayer>
#include <QMutexLocker>
#include <QNetworkReply>
#include <QUrl>
#include <QVideoSink>
#include <algorithm>
#include <cstring>
#include <utility>

#include "desktop/isUsualSound.h"

namespace kx {
namespace {

// More than that waits on the network, so that a paused stream takes no more room.
constexpr qint64 Ahead = 1 << 20;
// The engine loses a moment with each frame, and would fall behind for ever. Whoever is faster waits for what comes.
constexpr double Haste = 1.05;

}  // namespace

// Unbuffered, so that QIODevice holds no bytes of its own and m_bytes alone tells what is left.
StreamPipe::StreamPipe(std::function<void()> onRoom) : m_onRoom(std::move(onRoom)) { open(ReadOnly | Unbuffered); }

bool StreamPipe::hasRoom() const {
  const QMutexLocker lock(&m_mutex);
  return m_bytes.size() < Ahead;
}

void StreamPipe::feed(const QByteArray& bytes) {
  const QMutexLocker lock(&m_mutex);
  m_bytes += bytes;
  m_changed.wakeAll();
}

void StreamPipe::close() {
  const QMutexLocker lock(&m_mutex);
  // QIODevice::close() is not called, since the device must stay open for the rest to be read.
  m_isClosed = true;
  m_changed.wakeAll();
}

bool StreamPipe::atEnd() const {
  const QMutexLocker lock(&m_mutex);
  return m_isClosed && m_bytes.isEmpty();
}

qint64 StreamPipe::readData(char* to, qint64 most) {
  qint64 taken = 0;
  {
    const QMutexLocker lock(&m_mutex);
    while (m_bytes.isEmpty() && !m_isClosed) m_changed.wait(&m_mutex);
    taken = std::min(most, qint64(m_bytes.size()));
    std::memcpy(to, m_bytes.constData(), std::size_t(taken));
    m_bytes.remove(0, taken);
  }
  // Called after the lock is released, so that the callee may ask hasRoom(), which takes the same
  // mutex.
  m_onRoom();
  return taken;
}

LiveStream::LiveStream(std::shared_ptr<QNetworkReply> source, Ears ears)
    : m_source(std::move(source)), m_ears(std::move(ears)), m_pipe([this] {
        QMetaObject::invokeMethod(
            &m_here, [this] { pump(); }, Qt::QueuedConnection);
      }) {
  // With this limit a full pipe holds back the network; otherwise the reply would go on
  // collecting.
  m_source->setReadBufferSize(Ahead);
  QObject::connect(m_source.get(), &QNetworkReply::readyRead, &m_here, [this] { pump(); });
  QObject::connect(m_source.get(), &QNetworkReply::finished, &m_here, [this] { pump(); });
  m_there.moveToThread(&m_thread);
  QObject::connect(&m_thread, &QThread::started, &m_there, [this] { run(); });
  m_thread.start();
  // Bytes that came before the connections were made may send no further signal.
  pump();
}

LiveStream::~LiveStream() {
  // Closed first: the engine's thread may be waiting in readData(), and would then not get to the
  // order below. The engine and its sink are destroyed on the thread that made them.
  m_pipe.close();
  tell([this] {
    m_engine.reset();
    m_sink.reset();
    m_thread.quit();
  });
  m_thread.wait();
}

// What is no film gives the engine nothing to read.
void LiveStream::pump() {
  if (!m_isFilm) {
    if (m_source->bytesAvailable() < FilmStart && !m_source->isFinished()) return;
    // peek() leaves the bytes in the reply, so that the engine gets the film from its first byte.
    if (!beginsAsFilm(m_source->peek(FilmStart))) return m_pipe.close();
    m_isFilm = true;
  }
  while (m_source->bytesAvailable() > 0 && m_pipe.hasRoom()) m_pipe.feed(m_source->read(Ahead / 16));
  // If the reply finishes while the pipe is full, this waits: the reader's next m_onRoom brings
  // pump() back for the rest.
  if (m_source->isFinished() && m_source->bytesAvailable() == 0) m_pipe.close();
}

// ---- On the engine's thread

void LiveStream::run() {
  m_engine = std::make_unique<QMediaPlayer>();
  m_sink = std::make_unique<QVideoSink>();
  m_engine->setVideoOutput(m_sink.get());
  listen();
  m_engine->setSourceDevice(&m_pipe);  // waits until the stream has told what it is
}

void LiveStream::listen() {
  QObject::connect(m_sink.get(), &QVideoSink::videoFrameChanged, &m_here,
                   [this](const QVideoFrame& frame) { m_ears.frame(frame); });
  QObject::connect(m_engine.get(), &QMediaPlayer::positionChanged, &m_here,
                   [this](qint64 position) { m_ears.moved(position); });
  QObject::connect(m_engine.get(), &QMediaPlayer::errorOccurred, &m_here,
                   [this](QMediaPlayer::Error, const QString& why) { m_ears.ended(why.toStdString()); });
  QObject::connect(m_engine.get(), &QMediaPlayer::mediaStatusChanged, &m_here,
                   [this](QMediaPlayer::MediaStatus status) {
                     if (status == QMediaPlayer::EndOfMedia) m_ears.ended("");
                   });
}

void LiveStream::tell(std::function<void()> order) {
  // Orders given right after the constructor find an engine, as run() is called on the thread's
  // start, before its event loop takes up queued orders.
  QMetaObject::invokeMethod(&m_there, std::move(order), Qt::QueuedConnection);
}

void LiveStream::play() {
  tell([this] {
    m_engine->play();
    m_engine->setPlaybackRate(Haste);
  });
}
void LiveStream::pause() {
  tell([this] { m_engine->pause(); });
}

}  // namespace kx
