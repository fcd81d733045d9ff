#pragma once
#include <memory>
#include <sndfile.hh>
#include <span>
#include <string>
#include <vector>

struct SwrContext;

namespace kx {

// A file of sound, decoded piece by piece: all files come out in one format, whatever theirs is.
class SoundFile {
 public:
  static constexpr int Rate = 48'000;  // times a second, each a sample for the left and one for the right

  // It is heard `runs` times without a gap; for ever when that is 0.
  SoundFile(const std::string& path, int runs);
  ~SoundFile();

  bool canPlay() const { return m_toRate != nullptr; }
  double seconds() const { return double(m_file.frames()) / m_file.samplerate(); }
  double position() const { return double(m_read) / m_file.samplerate(); }  // in this run

  // Fills `to`, unless it comes to the end before.
  std::size_t read(std::span<float> to);

 private:
  bool beginAgain();

  SndfileHandle m_file;
  std::unique_ptr<SwrContext, void (*)(SwrContext*)> m_toRate;
  std::vector<float> m_raw;
  sf_count_t m_read = 0;  // of this run
  int m_runsLeft;
};

}  // namespace kx
