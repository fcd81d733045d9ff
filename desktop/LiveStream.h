#pragma once
#include <QByteArray>
#include <QIODevice>
#include <QMutex>
#include <QThread>
#include <QVideoFrame>
#include <QWaitCondition>
#include <functional>
#include <memory>
#include <string>

class QMediaPlayer;
class QNetworkReply;
class QVideoSink;

namespace kx {

// Bytes on their way from one thread to another. Whoever reads waits for them.
class StreamPipe : public QIODevice {
 public:
  explicit StreamPipe(std::function<void()> onRoom);

  bool hasRoom() const;
  void feed(const QByteArray& bytes);
  void close() override;  // what is still in it is read, then nothing more comes

  bool isSequential() const override { return true; }
  bool atEnd() const override;

 protected:
  qint64 readData(char* to, qint64 most) override;
  qint64 writeData(const char*, qint64) override { return -1; }

 private:
  const std::function<void()> m_onRoom;  // called on the reader's thread
  mutable QMutex m_mutex;
  QWaitCondition m_changed;
  QByteArray m_bytes;
  bool m_isClosed = false;
};

// Plays what has no end: the picture of a live room. Its sound stays shut, as pages show no more than a preview of it.
// The engine waits for each piece, so it does that on a thread of its own. Everything here is called, and calls back,
// on the page's.
class LiveStream {
 public:
  struct Ears {
    std::function<void(const QVideoFrame& frame)> frame;
    std::function<void(qint64 position)> moved;
    std::function<void(const std::string& why)> ended;  // nothing is wrong when `why` is empty
  };
  LiveStream(std::shared_ptr<QNetworkReply> source, Ears ears);
  ~LiveStream();

  void play();
  void pause();

 private:
  void run();
  void listen();
  void pump();
  void tell(std::function<void()> order);

  const std::shared_ptr<QNetworkReply> m_source;
  const Ears m_ears;
  QObject m_here, m_there;  // on the page's thread and on the engine's
  StreamPipe m_pipe;
  bool m_isFilm = false;  // as far as its beginning has come
  std::unique_ptr<QMediaPlayer> m_engine;
  std::unique_ptr<QVideoSink> m_sink;
  QThread m_thread;
};

}  // namespace kx
