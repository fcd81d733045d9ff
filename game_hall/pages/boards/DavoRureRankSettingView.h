#pragma once
#include <string_view>
#include <vector>

#include "game_hall/core/HallContext.h"
#include "game_hall/core/widgets/SwitchRow.h"
#include "platform/services/HostNavigator.h"
#include "platform/time/Lifetime.h"

namespace kx::hall {

// Posted on the phone's event channel, with the "type" of the board: 1 wealth, 2 charm.
constexpr std::string_view RankSettingChanged = "DavoRureRankDidChangeSettingNot";

// Whether the user takes part in the boards of wealth and charm, and whether his guards are seen there.
class DavoRureRankSettingView final : public Page {
 public:
  DavoRureRankSettingView(PageHost& page, const HallSettings& settings);

 private:
  void look();  // how things stand
  void tapped(std::size_t row, bool isOn);
  void modifySetting(std::size_t row, bool on);

  HallContext m_hall;
  std::vector<Ref<SwitchRow>> m_rows;
  Value m_known;  // the last answer
  Lifetime m_life;
};

}  // namespace kx::hall
