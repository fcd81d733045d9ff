/*
 * Mixes sounds into one stereo stream on a thread of its own. Sound and Speaker live on the page's
 * thread and reach a PlayedSound only by queued orders, which the mixer's thread runs in the order
 * given. The audio sink pulls samples from the mixer, and news of each sound travels back as
 * queued calls to the page. Playing opens the sink; a lasting silence or a failure closes it.
 */
#include "desktop/Speaker.h"

#include <QAudioDevice>
#include <QAudioSink>
#include <QIODevice>
#include <QMediaDevices>
#include <QTimer>
#include <algorithm>
#include <utility>
#include <vector>

#include "desktop/PlayedSound.h"

namespace kx {
namespace {

constexpr int BufferMs = 100;                              // the computer's own included
// Counted in pairs of samples: 14,400 are 0.3 seconds, and the 12,000 of TellsAfter a quarter of a
// second.
constexpr qint64 Patience = SoundSource::Rate * 3 / 10;    // in silence, before the stream is closed
constexpr std::size_t TellsAfter = SoundSource::Rate / 4;  // heard since the last time

}  // namespace

// What lives on the thread of the loudspeaker. The stream takes from it what it needs.
class Mixer : public QIODevice {
 public:
  // Unbuffered, so that QIODevice doesn't read ahead and mix sounds earlier than the sink asks for
  // them.
  explicit Mixer(QObject& page) : m_page(page) { open(ReadOnly | Unbuffered); }

  void add(std::shared_ptr<PlayedSound> sound, std::weak_ptr<const Sound::Ears> ears) {
    m_sounds.push_back({std::move(sound), std::move(ears)});
  }
  void forget() {  // what is over
    std::erase_if(m_sounds, [](const Listened& each) { return each.sound->isOver(); });
  }

  void wake() {
    // Comes before the check, so that a rest() already queued by readData() finds the silence over
    // and leaves the stream open.
    m_silence = 0;
    if (m_stream) return;
    m_stream = std::make_unique<QAudioSink>(QMediaDevices::defaultAudioOutput(), Speaker::format());
    m_stream->setBufferSize(Speaker::format().bytesForDuration(BufferMs * 1000));
    // Queued because lookForFailure() deletes the sink, which must not happen within the sink's
    // own signal.
    connect(m_stream.get(), &QAudioSink::stateChanged, this, [this] { later([this] { lookForFailure(); }); });
    m_stream->start(this);
    // A sink that fails to start may never leave its stopped state, and then sends no signal.
    later([this] { lookForFailure(); });
  }
  void rest() { m_stream.reset(); }
  void end() {
    rest();
    m_sounds.clear();
  }
  bool isAwake() const { return m_stream != nullptr; }

  bool isSequential() const override { return true; }

 protected:
  qint64 readData(char* to, qint64 most) override {
    // Only whole pairs are filled: 1,004 bytes hold 251 floats, of which 250 are used and 1,000
    // bytes returned.
    const std::span mix(reinterpret_cast<float*>(to), std::size_t(most) / sizeof(float) / 2 * 2);
    std::ranges::fill(mix, 0.F);
    bool isHeard = false;
    for (Listened& each : m_sounds) {
      if (each.sound->isHeard()) {
        isHeard = true;
        each.untold += mix.size() / 2;
      }
      each.sound->addTo(mix);
      tellOf(each);
    }
    // Only after the loop, since erasing would upset the iteration, and after tellOf() has
    // reported the end.
    forget();
    m_silence = isHeard ? 0 : m_silence + qint64(mix.size() / 2);
    if (m_silence > Patience) {
      // The sink is in the middle of this read and can't be deleted here. The second check spares
      // it when a sound has begun in the meantime.
      later([this] {
        if (m_silence > Patience) rest();
      });
    }
    return qint64(mix.size_bytes());
  }
  qint64 writeData(const char*, qint64) override { return -1; }

 private:
  void later(std::function<void()> task) { QMetaObject::invokeMethod(this, std::move(task), Qt::QueuedConnection); }

  struct Listened {
    std::shared_ptr<PlayedSound> sound;
    std::weak_ptr<const Sound::Ears> ears;
    std::size_t untold = 0;
  };

  void tellOf(Listened& each) {
    if (each.sound->isOver()) return tell(each, &Sound::Ears::ended, true);
    if (each.untold < TellsAfter) return;
    each.untold = 0;
    tell(each, &Sound::Ears::moved, each.sound->position());
  }
  // On the page's thread, and only while somebody listens there.
  void tell(const Listened& each, auto ear, auto news) {
    // The lock is taken on the page's thread, where a Sound gives up its ears. It keeps them alive
    // even if the callback deletes that Sound.
    const auto call = [ears = each.ears, ear, news] {
      if (const auto listening = ears.lock(); listening && (*listening).*ear) ((*listening).*ear)(news);
    };
    QMetaObject::invokeMethod(&m_page, call, Qt::QueuedConnection);
  }

  // The computer's loudspeaker has gone, or never came.
  void lookForFailure() {
    if (!m_stream || m_stream->state() != QAudio::StoppedState) return;
    m_stream.reset();
    // Emptying the list also lets go of the sounds, so later orders from their Sound objects find
    // nothing and do nothing.
    for (const Listened& each : std::exchange(m_sounds, {})) tell(each, &Sound::Ears::ended, false);
  }

  QObject& m_page;
  std::vector<Listened> m_sounds;
  std::unique_ptr<QAudioSink> m_stream;
  qint64 m_silence = 0;
};

// m_page stays on the thread that makes the speaker, and so marks where news is delivered.
Speaker::Speaker() : m_mixer(std::make_unique<Mixer>(m_page)) { m_mixer->moveToThread(&m_thread); }

// The last sounds may still fade.
Speaker::~Speaker() {
  if (!m_thread.isRunning()) return;
  // An open stream gets 150 ms to play out. end() precedes quit() so that the sink is deleted on
  // the thread that made it, and wait() keeps this object alive for the order that uses it.
  tell([this](Mixer& mixer) {
    QTimer::singleShot(mixer.isAwake() ? BufferMs + 50 : 0, &mixer, [this, &mixer] {
      mixer.end();
      m_thread.quit();
    });
  });
  m_thread.wait();
}

bool Speaker::isThere() { return !QMediaDevices::defaultAudioOutput().isNull(); }

QAudioFormat Speaker::format() {
  QAudioFormat format;
  format.setSampleRate(SoundSource::Rate);
  format.setChannelCount(2);
  format.setSampleFormat(QAudioFormat::Float);
  return format;
}

void Speaker::tell(std::function<void(Mixer& mixer)> order) {
  // The thread starts with the first order; an order queued before its event loop runs is kept
  // until then.
  if (!m_thread.isRunning()) m_thread.start();
  QMetaObject::invokeMethod(
      m_mixer.get(), [order = std::move(order), &mixer = *m_mixer] { order(mixer); }, Qt::QueuedConnection);
}

Sound::Sound(Speaker& speaker, std::unique_ptr<SoundSource> source, Ears ears)
    : m_speaker(speaker), m_ears(std::make_shared<Ears>(std::move(ears))) {
  auto sound = std::make_shared<PlayedSound>(std::move(source));
  // Only a weak reference stays here, as the mixer is to hold the sound and let it outlive this
  // object.
  m_sound = sound;
  m_speaker.tell([sound = std::move(sound), heard = std::weak_ptr(m_ears)](Mixer& mixer) { mixer.add(sound, heard); });
}

// The ears go with this object, so no news arrives afterwards. forget() removes the sound if it is
// over at once; otherwise readData() does when it has ended.
Sound::~Sound() {
  tell([](PlayedSound& sound, Mixer& mixer) {
    sound.drop();
    mixer.forget();
  });
}

void Sound::tell(std::function<void(PlayedSound& sound, Mixer& mixer)> order) {
  m_speaker.tell([sound = m_sound, order = std::move(order)](Mixer& mixer) {
    // An order for a sound that the mixer has already let go is dropped.
    if (const auto lives = sound.lock()) order(*lives, mixer);
  });
}

void Sound::play() {
  tell([](PlayedSound& sound, Mixer& mixer) {
    sound.play();
    mixer.wake();
  });
}

void Sound::pause() {
  tell([](PlayedSound& sound, Mixer&) { sound.pause(); });
}

void Sound::volume(double volume) {
  tell([volume](PlayedSound& sound, Mixer&) { sound.volume(float(volume)); });
}

}  // namespace kx
