#pragma once
#include <functional>

namespace kx {

// The phone's own volume, from 0 to 1.
struct HostVolumeControl {
  std::function<double()> get;  // -1: unknown
  std::function<void(double volume)> set;
  std::function<void(bool on)> watch;  // posts "NTF_SYSTEM_VOLUMN_DID_CHANGE"
};

}  // namespace kx
