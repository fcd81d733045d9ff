#pragma once
#include <memory>
#include <sndfile.hh>
#include <span>
#include <string>
#include <vector>

#include "desktop/SoundSource.h"

struct SwrContext;

namespace kx {

// A file of sound, decoded while it is read.
class SoundFile : public SoundSource {
 public:
  // It is heard `runs` times without a gap; for ever when that is 0.
  SoundFile(const std::string& path, int runs);
  ~SoundFile() override;

  bool canPlay() const { return m_toRate != nullptr; }
  double seconds() const { return double(m_file.frames()) / m_file.samplerate(); }
  double position() const override { return double(m_read) / m_file.samplerate(); }  // in this run
  std::size_t read(std::span<float> to) override;

 private:
  bool beginAgain();

  SndfileHandle m_file;
  std::unique_ptr<SwrContext, void (*)(SwrContext*)> m_toRate;
  std::vector<float> m_raw;
  sf_count_t m_read = 0;  // of this run
  int m_runsLeft;
};

}  // namespace kx
