#pragma once
#include <vector>

#include "platform/time/Lifetime.h"
#include "platform/views/HostView.h"

namespace kx {
class PageHost;
}  // namespace kx

namespace kx::gallery {

// Everything that moves: along six curves, and without an end.
class MotionWall {
 public:
  MotionWall(HostView& in, PageHost& page);

 private:
  void buildCurves(HostView& card);
  void race();
  void buildEndless(HostView& card);

  PageHost& m_page;
  std::vector<Ref<HostView>> m_runners;
  Lifetime m_life;
};

}  // namespace kx::gallery
