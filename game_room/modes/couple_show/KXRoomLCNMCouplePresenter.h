#pragma once
#include <cstdint>
#include <functional>
#include <memory>
#include <string_view>

#include "game_room/modes/SeatStage.h"
#include "game_room/modes/couple_show/KXRoomLCNMCoupleView.h"

namespace kx::room {

// The couples who have found each other, the first one largest, and how far it is from the next level of love.
class KXRoomLCNMCouplePresenter : public SeatStage {
 public:
  using ShowSky =
      std::function<void(std::string_view movie)>;  // behind the game; each level above the first has its own
  KXRoomLCNMCouplePresenter(KXWolfRoomModeLCNMPresenter& mode, HostView& board, ShowSky showSky);

  std::vector<KXModeCommonBaseHead*> heads() override;
  void updateUI() override;
  int coupleCount() const { return int(m_couples.size()); }
  void showFirstLoveTipAnimationIfNeed();

 private:
  void layOut(int couples);
  void updateLoveLevelTip(std::int64_t hearts);
  void popTip();

  KXWolfRoomModeLCNMPresenter& m_mode;
  const Ref<HostView> m_places;
  const Ref<HostLabel> m_tip;
  const ShowSky m_showSky;
  std::vector<std::unique_ptr<KXRoomLCNMCoupleView>> m_couples;
  int m_level = -1;  // of the first couple
};

}  // namespace kx::room
