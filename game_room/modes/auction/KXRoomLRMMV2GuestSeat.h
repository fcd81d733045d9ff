#pragma once
#include <string>

#include "game_room/modes/auction/KXRoomLRMMV2HeadView.h"
#include "platform/views/StyledText.h"

namespace kx::room {

class KXRoomLRMMV2GuestView;

// One chair for a guest of honour, who is heard and seen there: what he writes, and his gestures.
class KXRoomLRMMV2GuestSeat : public KXRoomLRMMV2HeadView {
 public:
  static constexpr double Width = 43;
  KXRoomLRMMV2GuestSeat(KXRoomLRMMV2GamePresenter& game, KXRoomLRMMV2GuestView& row, HostView& place, int seatID);

  void updateSeatInfo(const AuctionPlayer& guest);
  void newPeopleSitOn();
  void showMSG(const StyledText& text);
  void showAction(int actionID);

 private:
  void onClickHead() override;
  void onClickMenu(const HostView& arrow) override;

  KXRoomLRMMV2GuestView& m_row;
  HostView& m_place;
  const int m_seatID;
  Ref<HostImageView> m_apply;
  Ref<HostLabel> m_name;
  Owned<HostView> m_bubble, m_action;
  Lifetime m_bubbleTime, m_actionTime;
};

}  // namespace kx::room
