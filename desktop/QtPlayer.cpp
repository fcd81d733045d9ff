#include "desktop/QtPlayer.h"

#include <QAudioDevice>
#include <QAudioOutput>
#include <QLoggingCategory>
#include <QMediaDevices>
#include <QUrl>
#include <QVideoSink>

#include "desktop/PhoneClock.h"
#include "desktop/QtPicture.h"
#include "desktop/Sources.h"

namespace kx {
namespace {

// Queues wait for the end of a play, so one that does not move on has failed.
constexpr int StuckAfterMs = 15'000;

QUrl urlOf(const std::string& source, const Sources& sources) {
  return Sources::isOnWeb(source) ? QUrl(QString::fromStdString(source))
                                  : QUrl::fromLocalFile(sources.fileOf(source, ""));
}

// Of the two engines that come with Qt, this one brings its own codecs; the other ends the program where some are
// missing. It also talks a lot.
void chooseEngine() {
  if (qEnvironmentVariableIsEmpty("QT_MEDIA_BACKEND")) qputenv("QT_MEDIA_BACKEND", "ffmpeg");
  QLoggingCategory::setFilterRules("default.debug=false\nqt.multimedia.*=false");
}

}  // namespace

QtPlayer::QtPlayer(PhoneClock& clock, Sources& sources, MediaKind kind)
    : m_clock(clock), m_sources(sources), m_kind(kind) {
  m_stuck.setSingleShot(true);
  m_stuck.setInterval(StuckAfterMs);
  m_stuck.callOnTimeout([this] { end(Failed, "it does not go on"); });
}

QtPlayer::~QtPlayer() {
  if (m_engine) m_engine->disconnect();
}

// Made for the first play: it loads the codecs, and most players of a page never play.
void QtPlayer::makeEngine() {
  chooseEngine();
  m_engine = std::make_unique<QMediaPlayer>();
  if (!QMediaDevices::defaultAudioOutput().isNull()) {
    m_sound = std::make_unique<QAudioOutput>();
    m_sound->setMuted(m_muted);
    m_engine->setAudioOutput(m_sound.get());
  }
  if (m_kind != MediaKind::Sound) {
    m_sink = std::make_unique<QVideoSink>();
    m_engine->setVideoOutput(m_sink.get());
  }
  listen();
}

void QtPlayer::listen() {
  QObject::connect(m_engine.get(), &QMediaPlayer::mediaStatusChanged, m_engine.get(),
                   [this](QMediaPlayer::MediaStatus status) {
                     if (status == QMediaPlayer::EndOfMedia) end(Completed);
                     if (status == QMediaPlayer::InvalidMedia) end(Failed, m_engine->errorString().toStdString());
                   });
  QObject::connect(m_engine.get(), &QMediaPlayer::errorOccurred, m_engine.get(),
                   [this](QMediaPlayer::Error, const QString& why) { end(Failed, why.toStdString()); });
  QObject::connect(m_engine.get(), &QMediaPlayer::positionChanged, m_engine.get(), [this](qint64 position) {
    if (!m_playing) return;
    m_stuck.start();
    m_clock.post(m_life, [this, position, whole = m_engine->duration()] {
      onProgress.fire(double(position) / 1000, double(whole) / 1000);
    });
  });
  if (!m_sink) return;
  QObject::connect(m_sink.get(), &QVideoSink::videoFrameChanged, m_sink.get(), [this](const QVideoFrame& frame) {
    if (!m_playing || !frame.isValid()) return;
    m_frame = frame;
    m_frameIsNew = true;
    m_clock.post(m_life, [this] { onFrame.fire(); });
  });
}

void QtPlayer::play(const std::string& source) {
  end(Stopped, "another one was played");
  m_playing = true;
  m_frame = {};
  m_picture = nullptr;
  if (!m_engine) makeEngine();
  const QUrl url = urlOf(source, m_sources);
  if (url.isEmpty()) return end(Failed, "there is nothing to play");
  if (m_kind == MediaKind::Sound && !m_sound) return end(Failed, "this computer has no sound");
  m_stuck.start();
  m_engine->setLoops(m_loops == Forever ? QMediaPlayer::Infinite : m_loops);
  m_engine->setSource(url);
  if (!m_playing) return;  // it has failed already
  m_engine->play();
  m_clock.post(m_life, [this] { onStatus.fire(Started); });
}

void QtPlayer::end(Status status, const std::string& why) {
  if (!std::exchange(m_playing, false)) return;
  m_stuck.stop();
  m_clock.post(m_life, [this, status] { onStatus.fire(status); });
  m_clock.post(m_life, [this, ran = status == Completed, why] { onEnd.fire(ran, why); });
}

void QtPlayer::stop() {
  end(Stopped, "stopped");
  if (m_engine) m_engine->stop();
}

void QtPlayer::pause() {
  if (!m_playing || m_engine->playbackState() != QMediaPlayer::PlayingState) return;
  m_engine->pause();
  m_stuck.stop();
  m_clock.post(m_life, [this] { onStatus.fire(Paused); });
}

void QtPlayer::resume() {
  if (!m_playing || m_engine->playbackState() != QMediaPlayer::PausedState) return;
  m_engine->play();
  m_stuck.start();
  m_clock.post(m_life, [this] { onStatus.fire(Resumed); });
}

void QtPlayer::mute(bool mute) {
  m_muted = mute;
  if (m_sound) m_sound->setMuted(mute);
}

// Frames that nobody shows are never turned into pictures.
std::shared_ptr<Picture> QtPlayer::frame() const {
  if (std::exchange(m_frameIsNew, false)) {
    if (!m_picture) m_picture = std::make_shared<QtPicture>();
    m_picture->settle(m_frame.toImage());
  }
  return m_picture;
}

}  // namespace kx
