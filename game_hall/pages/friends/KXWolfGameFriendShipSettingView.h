#pragma once
#include "game_hall/core/HallContext.h"
#include "game_hall/core/widgets/SwitchRow.h"
#include "platform/services/HostNavigator.h"
#include "platform/time/Lifetime.h"

namespace kx::hall {

// Whether the user's way into a room shows that a close friend is there.
class KXWolfGameFriendShipSettingView final : public Page {
 public:
  KXWolfGameFriendShipSettingView(PageHost& page, const HallSettings& settings);

 private:
  void tapped(bool isOn);
  void modifySetting(bool on);

  HallContext m_hall;
  Ref<SwitchRow> m_row;
  Lifetime m_life;
};

}  // namespace kx::hall
