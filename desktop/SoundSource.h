#pragma once
#include <cstddef>
#include <span>

namespace kx {

// Where a sound comes from. Whatever it is made of, it comes out in one format.
class SoundSource {
 public:
  static constexpr int Rate = 48'000;  // times a second, each a sample for the left and one for the right

  virtual ~SoundSource() = default;

  // Fills `to`, unless it comes to the end before.
  virtual std::size_t read(std::span<float> to) = 0;
  virtual double position() const = 0;  // in seconds
};

}  // namespace kx
