#pragma once
#include <QUrl>
#include <memory>
#include <span>
#include <vector>

#include "desktop/SoundSource.h"

class QAudioDecoder;

namespace kx {

// The sound of a film. It is decoded on other threads, half a second ahead; until its beginning has come, it is silent.
class FilmSound : public SoundSource {
 public:
  explicit FilmSound(QUrl film);
  ~FilmSound() override;

  std::size_t read(std::span<float> to) override;
  double position() const override { return double(m_read) / 2 / Rate; }

 private:
  void begin();
  void take();

  const QUrl m_film;
  std::unique_ptr<QAudioDecoder> m_decoder;  // belongs to the thread that reads
  std::vector<float> m_ahead;
  std::size_t m_read = 0;
  bool m_hasAll = false;
};

}  // namespace kx
