#pragma once
#include <vector>

#include "game_hall/core/HallContext.h"
#include "game_hall/core/widgets/SwitchRow.h"
#include "platform/services/HostNavigator.h"

namespace kx::hall {

// Which tags of his levels others see beside the user's name.
class DavoRureFlushSettingView final : public Page {
 public:
  DavoRureFlushSettingView(PageHost& page, const HallSettings& settings);

 private:
  void modifySetting(std::size_t row, bool on);

  HallContext m_hall;
  std::vector<Ref<SwitchRow>> m_rows;
  Lifetime m_life;
};

}  // namespace kx::hall
