#pragma once
#include <functional>

#include "foundation/sheet/PopoverContainerView.h"
#include "platform/time/Lifetime.h"
#include "platform/views/HostLinearLayout.h"

namespace kx::hall {

class HallContext;

// One kind of popup among those that are shown one after another. A newer one takes the place of an earlier, whether
// that is on the screen or still waits, and the others go on.
class PopupSlot {
 public:
  using Open = std::function<PopoverContainerView&(HostView& layer)>;
  explicit PopupSlot(const HallContext& hall) : m_hall(hall) {}
  void offer(Open open);

 private:
  const HallContext& m_hall;
  int m_newest = 0;
  Ref<PopoverContainerView> m_shown;
  Lifetime m_life;
};

}  // namespace kx::hall
