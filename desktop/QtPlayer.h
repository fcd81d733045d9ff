#pragma once
#include <QMediaPlayer>
#include <QProperty>
#include <QTemporaryFile>
#include <QTimer>
#include <QVideoFrame>
#include <memory>

#include "platform/services/MediaPlayer.h"
#include "platform/time/Lifetime.h"

class QAudioOutput;
class QNetworkReply;
class QVideoSink;

namespace kx {

class LiveStream;
class PhoneClock;
class QtPicture;
class Sound;
class Sources;
class Speaker;

// What lies on the network is fetched first: the engine would hold up the page until a server answers. Only the
// pictures of live rooms, which have no end, are played while they come.
//
// What is heard, also of a film, goes to the phone's loudspeaker by itself: the engine would cut it off with a click.
//
// Effects are films of light: the darker a place in them is, the more of the page shows through.
class QtPlayer : public MediaPlayer {
 public:
  // Queues wait for the end of a play, so one that has not moved on for a while has failed.
  static constexpr int StuckAfterMs = 15'000;

  QtPlayer(PhoneClock& clock, Sources& sources, Speaker& speaker, MediaKind kind, int stuckAfterMs = StuckAfterMs);
  ~QtPlayer() override;

  // Loads the codecs, which takes a moment, so that the first play need not wait for them.
  static void prepare();

  void play(const std::string& source) override;
  void pause() override;
  void resume() override;
  void stop() override;
  void mute(bool mute) override;
  void volume(double volume) override;
  void loops(int runs) override { m_loops = runs; }
  std::shared_ptr<Picture> frame() const override;

 private:
  void makeEngine();
  void listen();
  void keep(const QByteArray& film);
  void begin(const QUrl& url);
  bool playSound(const QString& file);
  void playStream(std::shared_ptr<QNetworkReply> stream);
  void run();
  void ranOut();
  void setLoudness();
  void beginFilmSound();
  void keepUpWithSound(double read);
  void showed(const QVideoFrame& frame);
  void moved(qint64 position, qint64 whole);
  void end(Status status, const std::string& why = "");

  PhoneClock& m_clock;
  Sources& m_sources;
  Speaker& m_speaker;
  const MediaKind m_kind;
  std::unique_ptr<QAudioOutput> m_output;  // of the few sounds that only the engine can play
  std::unique_ptr<QVideoSink> m_sink;
  std::unique_ptr<QMediaPlayer> m_engine;
  std::unique_ptr<QTemporaryFile> m_file;  // what came from the network
  std::unique_ptr<LiveStream> m_stream;    // plays in place of the engine
  std::unique_ptr<Sound> m_sound;          // so does this, unless it is that of a film
  QTimer m_stuck;
  qint64 m_position = 0;  // the furthest of this run
  QVideoFrame m_frame;
  qint64 m_firstTime = 0;  // of the first frame of this run, in the film's own microseconds
  double m_shown = 0;      // when the last one came
  mutable std::shared_ptr<QtPicture> m_picture;
  mutable bool m_frameIsNew = false;
  int m_loops = 1;
  int m_runsLeft = 1;  // of this play
  bool m_playing = false;
  bool m_paused = false;
  bool m_muted = false;
  double m_volume = 1;
  QPropertyNotifier m_loudnessChange;
  Lifetime m_play;  // what waits for this play
  Lifetime m_life;
};

}  // namespace kx
