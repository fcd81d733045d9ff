#pragma once
#include <memory>
#include <span>
#include <utility>

#include "desktop/SoundSource.h"

namespace kx {

// How loud a sound is. It takes 20 ms to become louder or softer: a jump is heard as a click.
class Loudness {
 public:
  static constexpr int Fade = SoundSource::Rate / 50;

  void begin(float wanted) { m_now = m_wanted = wanted; }
  void turn(float wanted) {
    m_wanted = wanted;
    m_left = Fade;
  }
  float next() { return m_now = m_left > 0 ? m_now + (m_wanted - m_now) / float(m_left--) : m_wanted; }
  bool isFading() const { return m_left > 0; }

 private:
  float m_now = 0, m_wanted = 0;
  int m_left = 0;
};

// A sound as the loudspeaker sees it. What is paused or dropped goes on until it has faded.
class PlayedSound {
 public:
  explicit PlayedSound(std::unique_ptr<SoundSource> source) : m_source(std::move(source)) {}

  void play();
  void pause();
  void drop();
  void volume(float volume);

  bool isHeard() const { return !m_isOver && (m_isPlaying || m_loudness.isFading()); }
  bool isOver() const { return m_isOver || (m_isDropped && !isHeard()); }  // nothing comes of it any more
  double position() const { return m_source->position(); }

  // Adds what it has to say to what is in `mix` already.
  void addTo(std::span<float> mix);

 private:
  const std::unique_ptr<SoundSource> m_source;
  Loudness m_loudness;
  float m_volume = 1;
  bool m_hasBegun = false, m_isPlaying = false, m_isDropped = false, m_isOver = false;
};

}  // namespace kx
