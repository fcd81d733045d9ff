#pragma once
#include <vector>

#include "nimbus/core/widgets/RollingText.h"
#include "platform/views/HostSvgaPlayer.h"

namespace kx::nimbus {

class NimbusContext;

// Meteors over the page while a post is rewarded, with their number.
class MeteorShower {
 public:
  explicit MeteorShower(NimbusContext& nimbus) : m_nimbus(nimbus) {}

  void once(Point end);   // a single meteor; `end` is where it comes down, at the right
  void start(Point end);  // until `stop`: then each plays to its end
  void stop();
  void count(int meteors);

 private:
  void fall(std::string_view movie, Size size, Point end, bool again);

  NimbusContext& m_nimbus;
  bool m_isOn = false;
  Owned<HostView> m_place;
  std::unique_ptr<RollingText> m_count;
  Lifetime m_shower;
};

}  // namespace kx::nimbus
