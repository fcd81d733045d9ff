#pragma once
#include "game_room/modes/ModeSeat.h"
#include "game_room/modes/four_guests/KXWolfRoomModeFourDataPool.h"
#include "platform/views/HostLabel.h"

namespace kx::room {

class KXWolfRoomModeFourPresenter;

// One seat of the video room: its user's camera or picture over the whole seat, with his name below. The host may make
// each seat the large one.
class KXWolfRoomFourVideoSeatItem : public ModeSeat<KXWolfRoomModeFourPresenter, KXWolfRoomModeFourMediaGuestModel> {
 public:
  KXWolfRoomFourVideoSeatItem(KXWolfRoomModeFourPresenter& mode, HostView& seat, int position, Rect frame);

  void updateUI(const KXWolfRoomModeFourMediaGuestModel& guest) override;
  void changeTypeAnimation(Rect frame, bool isJoin);

 private:
  Value frameOf(const KXWolfRoomUserModel&) const override { return {}; }  // frames are round
  void buildFreeSeat();
  void buildMarks();
  void buildBand();
  void buildZoom();
  void tapped();
  void arrived(Rect frame);
  bool isGameGuest() const;

  const Ref<HostView> m_seat;
  const int m_position;
  Rect m_frame;  // where it last came to rest
  Ref<HostView> m_free, m_more, m_zoom;
  Ref<HostImageView> m_mic, m_crown, m_zoomIcon;
  Ref<HostLabel> m_caption, m_name, m_value;
  Lifetime m_reveal, m_life;
};

}  // namespace kx::room
