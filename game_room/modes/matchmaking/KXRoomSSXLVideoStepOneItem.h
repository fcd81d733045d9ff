#pragma once
#include <array>

#include "game_room/modes/matchmaking/CrownFrame.h"
#include "game_room/modes/matchmaking/KXRoomSSXLVideoHeartValue.h"
#include "game_room/modes/matchmaking/KXRoomSSXLVideoPropBox.h"
#include "game_room/modes/matchmaking/KXRoomSSXLVideoSeat.h"

namespace kx::room {

// A guest while all get to know each other: with his tags, who warms him, and what games and props add.
class KXRoomSSXLVideoStepOneItem : public KXRoomSSXLVideoSeat {
 public:
  KXRoomSSXLVideoStepOneItem(KXWolfRoomModeSSXLVideoPresenter& mode, HostView& seat, int number, Rect frame);

  void updateUI(const Guest& user) override;
  void seatFrameAnimation(Rect frame);
  void insertPropHeartValue(std::int64_t change) { m_hearts->insertPropHeartValue(change); }
  void countAddition();  // while his hearts count more
  KXRoomSSXLVideoPropBox& box() { return m_box; }

 private:
  void buildTags();
  void buildRank();
  void showProps();

  Ref<HostLinearLayout> m_tagRow;
  Ref<HostLabel> m_setTags, m_isSetting;
  std::unique_ptr<TagPills> m_tags;
  std::unique_ptr<KXRoomSSXLVideoHeartValue> m_hearts;
  std::array<Ref<HostImageView>, 3> m_rank;
  std::unique_ptr<CrownFrame> m_crown;
  KXRoomSSXLVideoPropBox m_box;
  Lifetime m_life;
};

}  // namespace kx::room
