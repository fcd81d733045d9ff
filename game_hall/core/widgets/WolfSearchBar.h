#pragma once
#include "platform/time/Lifetime.h"
#include "platform/views/HostLinearLayout.h"

namespace kx::hall {

class HallContext;

// The button to the search for rooms and, beside it, the one to the welfare centre, with a red dot until the user has
// been there.
class WolfSearchBar : public Chained<WolfSearchBar, HostLinearLayout> {
 public:
  explicit WolfSearchBar(HallContext& hall);

 private:
  void search();
  void openWelfare();
  void hiddenRoomTaskRedDot() const;

  HallContext& m_hall;
  Ref<HostView> m_dot;
  Lifetime m_life;
};

}  // namespace kx::hall
