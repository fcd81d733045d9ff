#pragma once
#include <QMediaPlayer>
#include <QTimer>
#include <QVideoFrame>
#include <memory>

#include "platform/services/MediaPlayer.h"
#include "platform/time/Lifetime.h"

class QAudioOutput;
class QVideoSink;

namespace kx {

class PhoneClock;
class QtPicture;
class Sources;

class QtPlayer : public MediaPlayer {
 public:
  QtPlayer(PhoneClock& clock, Sources& sources, MediaKind kind);
  ~QtPlayer() override;

  void play(const std::string& source) override;
  void pause() override;
  void resume() override;
  void stop() override;
  void mute(bool mute) override;
  void loops(int runs) override { m_loops = runs; }
  std::shared_ptr<Picture> frame() const override;

 private:
  void makeEngine();
  void listen();
  void begin(const std::string& source);
  void end(Status status, const std::string& why = "");

  PhoneClock& m_clock;
  Sources& m_sources;
  const MediaKind m_kind;
  std::unique_ptr<QAudioOutput> m_sound;
  std::unique_ptr<QVideoSink> m_sink;
  std::unique_ptr<QMediaPlayer> m_engine;
  QTimer m_stuck;
  QVideoFrame m_frame;
  mutable std::shared_ptr<QtPicture> m_picture;
  mutable bool m_frameIsNew = false;
  int m_loops = 1;
  bool m_playing = false;
  bool m_muted = false;
  Lifetime m_life;
};

}  // namespace kx
