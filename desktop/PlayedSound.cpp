#include "desktop/PlayedSound.h"

#include <algorithm>
#include <array>
#include <utility>

namespace kx {

// Its first tone is no jump: it belongs to the sound.
void PlayedSound::play() {
  if (m_isDropped || std::exchange(m_isPlaying, true)) return;
  if (std::exchange(m_hasBegun, true)) return m_loudness.turn(m_volume);
  m_loudness.begin(m_volume);
}

void PlayedSound::pause() {
  if (std::exchange(m_isPlaying, false)) m_loudness.turn(0);
}

void PlayedSound::drop() {
  pause();
  m_isDropped = true;
}

void PlayedSound::volume(float volume) {
  m_volume = volume;
  if (m_isPlaying) m_loudness.turn(volume);
}

// In small pieces, so that a pause loses nothing of what comes after it.
void PlayedSound::addTo(std::span<float> mix) {
  std::array<float, std::size_t(Loudness::Fade) / 2> piece;
  while (!mix.empty() && isHeard()) {
    const std::size_t wanted = std::min(mix.size(), piece.size());
    const std::size_t got = m_source->read(std::span(piece).first(wanted));
    for (std::size_t i = 0; i < got; i += 2) {
      const float loudness = m_loudness.next();
      mix[i] += loudness * piece[i];
      mix[i + 1] += loudness * piece[i + 1];
    }
    m_isOver = got < wanted;
    mix = mix.subspan(wanted);
  }
}

}  // namespace kx
