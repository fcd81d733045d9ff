#pragma once
#include <memory>
#include <vector>

#include "game_room/modes/KXWolfRoomModeBasePresenter.h"
#include "game_room/modes/auction/KXRoomLRMMV2GuestView.h"

namespace kx::room {

class KXRoomLRMMV2StepOneView;
class KXRoomLRMMV2StepTwoView;

// The whole board: the present stage, the guests of honour below it, and the way to what has been sold.
class KXRoomLRMMV2GameMainUI : public SeatStage {
 public:
  static constexpr Size Board{375, 313};
  KXRoomLRMMV2GameMainUI(KXRoomLRMMV2GamePresenter& game, HostView& board);
  ~KXRoomLRMMV2GameMainUI() override;

  std::vector<KXModeCommonBaseHead*> heads() override;
  std::vector<KXRoomLRMMV2HeadView*> seats() const;
  void updateUI() override;
  KXRoomLRMMV2GuestView& guestView() { return m_guests; }

 private:
  void buildStage();

  KXRoomLRMMV2GamePresenter& m_game;
  Ref<HostView> m_stage;
  KXRoomLRMMV2GuestView m_guests;
  Ref<HostView> m_record;
  std::unique_ptr<KXRoomLRMMV2StepOneView> m_stepOne;  // one of the two
  std::unique_ptr<KXRoomLRMMV2StepTwoView> m_stepTwo;
};

}  // namespace kx::room
