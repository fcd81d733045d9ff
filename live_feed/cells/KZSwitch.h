#pragma once
#include <functional>

#include "platform/views/HostImageView.h"

namespace kx::live {

// A small box to tick. A tap changes it and tells the listener; setting it tells nobody.
class KZSwitch : public Chained<KZSwitch, HostView> {
 public:
  KZSwitch();

  KZSwitch& on(bool isOn);
  bool isOn() const { return m_isOn; }
  KZSwitch& onChanged(std::function<void(bool isOn)> handler);

 private:
  Ref<HostImageView> m_image;
  bool m_isOn = false;
  std::function<void(bool)> m_onChanged;
};

}  // namespace kx::live
