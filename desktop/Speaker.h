#pragma once
#include <QAudioFormat>
#include <QObject>
#include <QProperty>
#include <QThread>
#include <functional>
#include <memory>

namespace kx {

class Mixer;
class PlayedSound;
class SoundSource;

// The phone's loudspeaker. All sounds are mixed into one stream, which is open only while something is heard, and on a
// thread of its own: they go on while a page is busy.
class Speaker {
 public:
  Speaker();
  ~Speaker();

  static constexpr double Ahead = 0.07;  // seconds from when a sound is read until it is heard
  static bool isThere();                 // in this computer
  static QAudioFormat format();

  QProperty<double> loudness{1};  // 0 to 1, of all that plays, films too

 private:
  friend class Sound;
  void tell(std::function<void(Mixer& mixer)> order);

  QObject m_page;  // its thread
  std::unique_ptr<Mixer> m_mixer;
  QThread m_thread;
};

// One sound of a loudspeaker. It waits until it is told to play, and is heard a moment longer than this lives: it
// fades.
class Sound {
 public:
  struct Ears {
    std::function<void(double seconds)> moved;  // so far in this run, some times a second
    std::function<void(bool ran)> ended;        // or the loudspeaker has gone
  };
  Sound(Speaker& speaker, std::unique_ptr<SoundSource> source, Ears ears);
  ~Sound();

  void play();
  void pause();
  void volume(double volume);

 private:
  void tell(std::function<void(PlayedSound& sound, Mixer& mixer)> order);

  Speaker& m_speaker;
  std::weak_ptr<PlayedSound> m_sound;  // belongs to the loudspeaker's thread
  const std::shared_ptr<const Ears> m_ears;
};

}  // namespace kx
