/*
 * Hands decoded samples to whoever calls read(), through the buffer m_ahead. The first read()
 * makes the decoder, so that it belongs to the reading thread, and its signals arrive there too.
 */
#include "desktop/FilmSound.h"

#include <QAudioDecoder>
#include <algorithm>
#include <utility>

#include "desktop/Speaker.h"

namespace kx {

FilmSound::FilmSound(QUrl film) : m_film(std::move(film)) {}
FilmSound::~FilmSound() = default;

void FilmSound::begin() {
  m_decoder = std::make_unique<QAudioDecoder>();
  m_decoder->setAudioFormat(Speaker::format());
  m_decoder->setSource(m_film);
  QObject::connect(m_decoder.get(), &QAudioDecoder::bufferReady, m_decoder.get(), [this] { take(); });
  QObject::connect(m_decoder.get(), &QAudioDecoder::finished, m_decoder.get(), [this] { m_hasAll = true; });
  m_decoder->start();
}

// It decodes the next piece when this one has been taken.
void FilmSound::take() {
  // Full at Rate samples; the rest waits in the decoder. No new signal may come for it, so read()
  // calls this as well.
  while (m_ahead.size() < Rate && m_decoder->bufferAvailable()) {
    const QAudioBuffer piece = m_decoder->read();
    m_ahead.insert(m_ahead.end(), piece.constData<float>(), piece.constData<float>() + piece.sampleCount());
  }
}

std::size_t FilmSound::read(std::span<float> to) {
  if (!m_decoder) begin();
  take();
  const std::size_t there = std::min(to.size(), m_ahead.size());
  std::copy_n(m_ahead.begin(), there, to.begin());
  m_ahead.erase(m_ahead.begin(), m_ahead.begin() + std::ptrdiff_t(there));
  m_read += there;
  // With 600 samples there for 960, the other 360 are silence until the end is known; then 600 is
  // returned. Silence does not count in m_read.
  if (m_hasAll) return there;
  std::ranges::fill(to.subspan(there), 0.F);
  return to.size();
}

}  // namespace kx
