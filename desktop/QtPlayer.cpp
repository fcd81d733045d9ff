#include "desktop/QtPlayer.h"

#include <QAudioDevice>
#include <QAudioOutput>
#include <QLoggingCategory>
#include <QMediaDevices>
#include <QUrl>
#include <QVideoSink>
#include <algorithm>
#include <utility>

extern "C" {
#include <libavutil/cpu.h>
#include <libavutil/log.h>
#include <libavutil/mem.h>
}

#include "desktop/FilmSound.h"
#include "desktop/LiveStream.h"
#include "desktop/PhoneClock.h"
#include "desktop/QtPicture.h"
#include "desktop/SoundFile.h"
#include "desktop/Sources.h"
#include "desktop/Speaker.h"
#include "desktop/isUsualSound.h"

namespace kx {
namespace {

// Of the two engines that come with Qt, this one brings its own codecs; the other ends the program where some are
// missing. It also talks a lot, and lists all pictures that a film claims to have: gigabytes for one of a few bytes.
void chooseEngine() {
  if (qEnvironmentVariableIsEmpty("QT_MEDIA_BACKEND")) qputenv("QT_MEDIA_BACKEND", "ffmpeg");
  QLoggingCategory::setFilterRules("default.debug=false\nqt.multimedia.*=false");
  av_log_set_level(AV_LOG_QUIET);
  av_max_alloc(64 << 20);
  av_cpu_force_count(1);  // each thread that decodes takes some megabytes; our films are small
}

}  // namespace

QtPlayer::QtPlayer(PhoneClock& clock, Sources& sources, Speaker& speaker, MediaKind kind, int stuckAfterMs)
    : m_clock(clock), m_sources(sources), m_speaker(speaker), m_kind(kind) {
  m_stuck.setSingleShot(true);
  m_stuck.setInterval(stuckAfterMs);
  m_stuck.callOnTimeout([this] { end(Failed, "it does not go on"); });
  m_loudnessChange = speaker.loudness.addNotifier([this] { setLoudness(); });
}

QtPlayer::~QtPlayer() {
  if (m_engine) m_engine->disconnect();
}

void QtPlayer::prepare() {
  chooseEngine();
  QMediaPlayer engine;
  QAudioOutput sound;
  engine.setAudioOutput(&sound);
}

// Made for the first play: most players of a page never play.
void QtPlayer::makeEngine() {
  m_engine = std::make_unique<QMediaPlayer>();
  if (m_kind == MediaKind::Sound) {
    m_output = std::make_unique<QAudioOutput>();
    setLoudness();
    m_engine->setAudioOutput(m_output.get());
  } else {
    m_sink = std::make_unique<QVideoSink>();
    m_engine->setVideoOutput(m_sink.get());
  }
  listen();
}

void QtPlayer::listen() {
  QObject::connect(m_engine.get(), &QMediaPlayer::mediaStatusChanged, m_engine.get(),
                   [this](QMediaPlayer::MediaStatus status) {
                     if (status == QMediaPlayer::EndOfMedia) ranOut();
                     if (status == QMediaPlayer::InvalidMedia) end(Failed, m_engine->errorString().toStdString());
                   });
  QObject::connect(m_engine.get(), &QMediaPlayer::errorOccurred, m_engine.get(),
                   [this](QMediaPlayer::Error, const QString& why) { end(Failed, why.toStdString()); });
  QObject::connect(m_engine.get(), &QMediaPlayer::positionChanged, m_engine.get(),
                   [this](qint64 position) { moved(position, m_engine->duration()); });
  if (!m_sink) return;
  QObject::connect(m_sink.get(), &QVideoSink::videoFrameChanged, m_sink.get(),
                   [this](const QVideoFrame& frame) { showed(frame); });
}

void QtPlayer::showed(const QVideoFrame& frame) {
  if (!m_playing || !frame.isValid()) return;
  if (!m_paused) m_stuck.start();
  if (m_position == 0 && !m_sound && !m_paused) {
    m_firstTime = frame.startTime();
    beginFilmSound();
  }
  m_frame = frame;
  m_shown = m_clock.now();
  m_frameIsNew = true;
  m_clock.post(m_life, [this] { onFrame.fire(); });
}

// With the first picture of each run.
void QtPlayer::beginFilmSound() {
  if (!m_engine) return;
  const auto takeOwnTime = [this](bool) { m_engine->setPlaybackRate(1); };
  takeOwnTime(true);
  if (!m_engine->hasAudio() || !Speaker::isThere()) return;
  m_sound = std::make_unique<Sound>(
      m_speaker, std::make_unique<FilmSound>(m_engine->source()),
      Sound::Ears{.moved = [this](double read) { keepUpWithSound(read); }, .ended = takeOwnTime});
  setLoudness();
  m_sound->play();
}

// What is heard sets the time: it comes later than the first picture, and the engine loses a moment with each frame.
void QtPlayer::keepUpWithSound(double read) {
  constexpr double Haste = 2;  // a lead of 10 ms makes the film 2 % slower
  if (!m_playing || m_paused) return;
  const double heard = read - Speaker::Ahead;
  const double shown = double(m_frame.startTime() - m_firstTime) * 1e-6 + m_clock.now() - m_shown;
  m_engine->setPlaybackRate(std::clamp(1 + Haste * (heard - shown), 0.9, 1.1));
}

// The engine also tells of a position that stays where it is. On a busy computer it misses the end of a film now and
// then: its clock goes on, and no picture comes.
void QtPlayer::moved(qint64 position, qint64 whole) {
  constexpr double Patience = 1;
  if (!m_playing || position <= m_position) return;
  m_position = position;
  if (m_kind == MediaKind::Sound) m_stuck.start();
  const bool isOver = m_kind != MediaKind::Sound && whole > 0 && position > whole + qint64(Patience * 1000);
  if (isOver && m_clock.now() - m_shown > Patience) {
    m_clock.post(m_play, [this] {
      if (m_engine->playbackState() != QMediaPlayer::PlayingState) return;
      m_engine->stop();
      ranOut();
    });
  }
  m_clock.post(m_life, [this, position, whole] { onProgress.fire(double(position) / 1000, double(whole) / 1000); });
}

void QtPlayer::play(const std::string& source) {
  chooseEngine();
  end(Stopped, "another one was played");
  m_playing = true;
  m_paused = false;
  m_runsLeft = m_loops;
  m_frame = {};
  m_picture = nullptr;
  if (m_engine) m_engine->setSource({});
  m_position = 0;
  if (!Sources::isOnWeb(source)) return begin(QUrl::fromLocalFile(m_sources.fileOf(source, "")));
  const auto fetched = [this](const std::optional<QByteArray>& bytes) {
    if (!bytes) return end(Failed, "it can't be had");
    keep(*bytes);
    begin(QUrl::fromLocalFile(m_file->fileName()));
  };
  Sources::Endless endless;
  if (m_kind == MediaKind::Video) endless = [this](auto stream) { playStream(std::move(stream)); };
  m_sources.load(source, "", m_play, fetched, std::move(endless), m_stuck.interval());
}

void QtPlayer::keep(const QByteArray& film) {
  m_file = std::make_unique<QTemporaryFile>();
  if (m_file->open()) m_file->write(film);
  m_file->close();
}

void QtPlayer::begin(const QUrl& url) {
  if (url.isEmpty()) return end(Failed, "there is nothing to play");
  if (m_kind == MediaKind::Sound && !Speaker::isThere()) return end(Failed, "this computer has no sound");
  if (m_kind == MediaKind::Sound && playSound(url.toLocalFile())) return;
  if (!isUsualFilm(url.toLocalFile().toStdString())) return end(Failed, "it is no film, or has an odd sound");
  if (!m_engine) makeEngine();
  m_engine->setSource(url);
  if (m_sink && !m_engine->hasVideo()) end(Failed, "it has no pictures");  // the engine would take hours for it
  if (!m_playing || m_paused) return;  // it has failed already, or was told to wait while it was fetched
  run();
  m_clock.post(m_life, [this] { onStatus.fire(Started); });
}

// False for the few kinds that only the engine knows.
bool QtPlayer::playSound(const QString& path) {
  auto file = std::make_unique<SoundFile>(path.toStdString(), m_loops);
  if (!file->canPlay()) return false;
  const auto moved = [this, whole = file->seconds()](double seconds) {
    if (!m_playing || m_paused) return;
    m_stuck.start();
    m_clock.post(m_life, [this, seconds, whole] { onProgress.fire(seconds, whole); });
  };
  const auto ended = [this](bool ran) {
    if (ran) return end(Completed);
    end(Failed, "the loudspeaker has gone");
  };
  m_sound = std::make_unique<Sound>(m_speaker, std::move(file), Sound::Ears{.moved = moved, .ended = ended});
  setLoudness();
  if (m_paused) return true;
  m_stuck.start();
  m_sound->play();
  m_clock.post(m_life, [this] { onStatus.fire(Started); });
  return true;
}

void QtPlayer::playStream(std::shared_ptr<QNetworkReply> stream) {
  m_stream = std::make_unique<LiveStream>(
      std::move(stream),
      LiveStream::Ears{.frame = [this](const QVideoFrame& frame) { showed(frame); },
                       .moved = [this](qint64 position) { moved(position, 0); },
                       .ended =
                           [this](const std::string& why) {
                             m_clock.post(m_play, [this, why] { end(why.empty() ? Completed : Failed, why); });
                           }});
  if (m_paused) return;
  m_stuck.start();
  m_stream->play();
  m_clock.post(m_life, [this] { onStatus.fire(Started); });
}

void QtPlayer::run() {
  m_stuck.start();
  m_engine->play();
}

// The engine can't repeat a film by itself, nor go back to its beginning: it takes it up anew. While it has one, it
// also keeps the loudspeaker open.
void QtPlayer::ranOut() {
  if (!m_playing) return;
  if (m_runsLeft != Forever && --m_runsLeft == 0) {
    end(Completed);
    return m_clock.post(m_play, [this] { m_engine->setSource({}); });
  }
  m_clock.post(m_play, [this] {
    if (m_engine->playbackState() != QMediaPlayer::StoppedState) return;
    const QUrl url = m_engine->source();
    m_engine->setSource({});
    m_engine->setSource(url);
    m_position = 0;
    m_sound.reset();
    if (m_playing && !m_paused) run();
  });
}

void QtPlayer::end(Status status, const std::string& why) {
  m_play.restart();
  if (!std::exchange(m_playing, false)) return;
  m_stuck.stop();
  m_stream.reset();
  m_sound.reset();
  m_clock.post(m_life, [this, status] { onStatus.fire(status); });
  m_clock.post(m_life, [this, ran = status == Completed, why] { onEnd.fire(ran, why); });
}

void QtPlayer::stop() {
  end(Stopped, "stopped");
  if (m_engine) m_engine->setSource({});
}

void QtPlayer::pause() {
  if (!m_playing || std::exchange(m_paused, true)) return;
  if (m_engine && m_engine->playbackState() == QMediaPlayer::PlayingState) m_engine->pause();
  if (m_stream) m_stream->pause();
  if (m_sound) m_sound->pause();
  m_stuck.stop();
  m_clock.post(m_life, [this] { onStatus.fire(Paused); });
}

void QtPlayer::resume() {
  if (!m_playing || !std::exchange(m_paused, false)) return;
  const bool hasFilm = m_engine && !m_engine->source().isEmpty();
  if (hasFilm) m_engine->play();
  if (m_stream) m_stream->play();
  if (m_sound) m_sound->play();
  if (hasFilm || m_stream || m_sound) m_stuck.start();  // else it is still being fetched
  m_clock.post(m_life, [this] { onStatus.fire(Resumed); });
}

void QtPlayer::mute(bool mute) {
  m_muted = mute;
  setLoudness();
}

void QtPlayer::volume(double volume) {
  m_volume = volume;
  setLoudness();
}

// As loud as its own volume and the phone's allow.
void QtPlayer::setLoudness() {
  const double loudness = m_muted ? 0 : m_volume * m_speaker.loudness;
  if (m_output) m_output->setVolume(float(loudness));
  if (m_sound) m_sound->volume(loudness);
}

// Frames that nobody shows are never turned into pictures.
std::shared_ptr<Picture> QtPlayer::frame() const {
  if (std::exchange(m_frameIsNew, false)) {
    if (!m_picture) m_picture = std::make_shared<QtPicture>();
    m_picture->showFrame(m_frame, m_kind == MediaKind::VideoEffect);
  }
  return m_picture;
}

}  // namespace kx
