/*
 * Keeps one flag and derives the picture from it in on(), which taps and callers share.
 */
#include "live_feed/cells/KZSwitch.h"

#include <utility>

namespace kx::live {

KZSwitch::KZSwitch() {
  size(16, 16).onTap([this] {
    on(!m_isOn);
    // The copy keeps the handler alive while it runs, even if m_onChanged goes.
    if (const auto changed = m_onChanged) changed(m_isOn);  // which may take the switch away
  });
  m_image = add<HostImageView>().fill().fit(PictureFit::Fit);
  on(false);
}

KZSwitch& KZSwitch::on(bool isOn) {
  m_isOn = isOn;
  m_image->image(isOn ? "check_round" : "check_empty");
  return *this;
}

KZSwitch& KZSwitch::onChanged(std::function<void(bool)> handler) {
  m_onChanged = std::move(handler);
  return *this;
}

}  // namespace kx::live
