#pragma once
#include "game_room/core/widgets/KXWolfRoomCpnSeatVoiceEffect.h"
#include "game_room/modes/matchmaking/KXWolfRoomModeSSXLVideoPresenter.h"
#include "game_room/modes/matchmaking/guestLines.h"
#include "game_room/parts/seats/KXModeCommonBaseHead.h"

namespace kx::room {

// A guest before his camera: his picture over the whole seat, with his name, and room for more beside his hearts. A
// free seat shows its number, and what it offers.
class KXRoomSSXLVideoSeat : public KXModeCommonBaseHead {
 public:
  // Where effects stand, from the seat's corner.
  struct Effects {
    Point coins;
    double coinSide = 80;
    std::optional<Point> relation = {};  // in the middle of the lower part unless told
  };
  KXRoomSSXLVideoSeat(RoomContext& room, KXWolfRoomModeSSXLVideoPresenter& mode, HostView& seat, int number, Rect frame,
                      const Effects& effects);

  void updateUI(const KXWolfRoomUserModel& user) override;
  void updateSeatVoiceEffect(bool speaking) override;
  HostView& getVideoView() const { return videoView(); }
  Size seatSize() const { return m_frame.size(); }

 protected:
  using Guest = KXWolfRoomModeSSXLGuestMode;
  static constexpr double Edge = 7.5;
  const Guest& guest() const { return *m_guest; }
  KXWolfRoomModeSSXLVideoPresenter& mode() const { return m_mode; }
  HostView& seat() const { return *m_seat; }
  HostLinearLayout& lowerRow() const { return *m_lowerRow; }  // along the lower edge
  const Rect& place() const { return m_frame; }
  void resize(Rect frame);  // for effects that come
  virtual void openCard() const { m_mode.openCard(*m_guest); }

 private:
  Value frameOf(const KXWolfRoomUserModel&) const override { return {}; }  // frames are round
  void buildFreeSeat(int number);
  void buildMarks(int number);
  void tapped();

  KXWolfRoomModeSSXLVideoPresenter& m_mode;
  const Ref<HostView> m_seat;
  Rect m_frame;
  const Effects m_spots;
  const Guest* m_guest = nullptr;
  Ref<HostView> m_nobody, m_free, m_away, m_voice, m_more;
  std::unique_ptr<KXWolfRoomCpnSeatVoiceEffect> m_ripple;
  std::unique_ptr<SexNameItem> m_name;
  Ref<HostLinearLayout> m_lowerRow;
  Ref<HostImageView> m_micOff;
  Ref<HostLabel> m_offer, m_number;
  Lifetime m_voiceTime;
};

}  // namespace kx::room
