#include "desktop/SoundFile.h"

#include <algorithm>
#include <cstdint>

#include "desktop/isUsualSound.h"

extern "C" {
#include <libswresample/swresample.h>
}

namespace kx {
namespace {

constexpr int Piece = 2048;

SwrContext* makeConverter(int rate, int channels) {
  AVChannelLayout stereo = AV_CHANNEL_LAYOUT_STEREO;
  AVChannelLayout own;
  av_channel_layout_default(&own, channels);
  SwrContext* made = nullptr;
  swr_alloc_set_opts2(&made, &stereo, AV_SAMPLE_FMT_FLT, SoundFile::Rate, &own, AV_SAMPLE_FMT_FLT, rate, 0, nullptr);
  if (made && swr_init(made) < 0) swr_free(&made);
  return made;
}

}  // namespace

SoundFile::SoundFile(const std::string& path, int runs)
    : m_file(path), m_toRate(nullptr, [](SwrContext* made) { swr_free(&made); }), m_runsLeft(runs) {
  if (m_file.frames() <= 0 || !isUsualSound(m_file.samplerate(), m_file.channels())) return;
  m_toRate.reset(makeConverter(m_file.samplerate(), m_file.channels()));
  m_raw.resize(std::size_t(Piece) * std::size_t(m_file.channels()));
}

SoundFile::~SoundFile() = default;

std::size_t SoundFile::read(std::span<float> to) {
  std::size_t filled = 0;
  while (filled < to.size()) {
    const auto room = std::int64_t(to.size() - filled) / 2;
    // No more than there is room for: what is left over would wait, and grow from piece to piece.
    const sf_count_t got =
        m_file.readf(m_raw.data(), std::clamp<sf_count_t>(room * m_file.samplerate() / Rate, 1, Piece));
    if (got <= 0 && beginAgain()) continue;
    m_read += got;
    auto* out = reinterpret_cast<std::uint8_t*>(to.data() + filled);
    const auto* in = reinterpret_cast<const std::uint8_t*>(m_raw.data());
    // Without anything new it gives what it still has.
    const int made = swr_convert(m_toRate.get(), &out, int(room), got > 0 ? &in : nullptr, int(got));
    if (got <= 0 && made <= 0) break;
    filled += 2 * std::size_t(std::max(made, 0));
  }
  return filled;
}

// What gave nothing in a whole run is broken.
bool SoundFile::beginAgain() {
  if (m_read == 0 || m_runsLeft == 1) return false;
  if (m_runsLeft > 0) --m_runsLeft;
  m_read = 0;
  return m_file.seek(0, SEEK_SET) == 0;
}

}  // namespace kx
