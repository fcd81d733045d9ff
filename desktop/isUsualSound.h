#pragma once
#include <string>

namespace kx {

// Sounds and films come from other people. To bring a sound to the loudspeaker's own rate takes time and memory by the
// rate that its file names: gigabytes for one of a few bytes.
bool isUsualSound(int rate, int channels);
bool hasUsualSound(const std::string& file);  // also when it has none, or can't be read

}  // namespace kx
