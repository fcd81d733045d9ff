#pragma once
#include "game_room/parts/seats/KXModeCommonBaseHead.h"
#include "platform/views/HostLabel.h"

namespace kx::room {

class KXWolfRoomModeFourPresenter;

// One seat of the video room: its user's camera or picture over the whole seat, with his name below. The host may make
// each seat the large one.
class KXWolfRoomFourVideoSeatItem : public KXModeCommonBaseHead {
 public:
  KXWolfRoomFourVideoSeatItem(RoomContext& room, KXWolfRoomModeFourPresenter& mode, HostView& seat, int position,
                              Rect frame);

  void updateUI(const KXWolfRoomUserModel& user) override;
  void changeTypeAnimation(Rect frame, bool isJoin);
  HostView& getVideoView() const { return videoView(); }

 private:
  Value frameOf(const KXWolfRoomUserModel&) const override { return {}; }  // frames are round
  void buildFreeSeat();
  void buildMarks();
  void buildBand();
  void buildZoom();
  void tapped();
  void arrived(Rect frame);
  bool isGameGuest() const;

  KXWolfRoomModeFourPresenter& m_mode;
  const Ref<HostView> m_seat;
  const int m_position;
  Rect m_frame;  // where it last came to rest
  const KXWolfRoomUserModel* m_user = nullptr;
  Ref<HostView> m_free, m_more, m_zoom;
  Ref<HostImageView> m_mic, m_crown, m_zoomIcon;
  Ref<HostLabel> m_caption, m_name, m_value;
  Lifetime m_reveal, m_life;
};

}  // namespace kx::room
