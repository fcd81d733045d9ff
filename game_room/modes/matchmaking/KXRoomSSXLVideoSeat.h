#pragma once
#include "game_room/core/widgets/KXWolfRoomCpnSeatVoiceEffect.h"
#include "game_room/modes/ModeSeat.h"
#include "game_room/modes/matchmaking/KXWolfRoomModeSSXLVideoPresenter.h"
#include "game_room/modes/matchmaking/guestLines.h"

namespace kx::room {

// A guest before his camera: his picture over the whole seat, with his name, and room for more beside his hearts. A
// free seat shows its number, and what it offers.
class KXRoomSSXLVideoSeat : public ModeSeat<KXWolfRoomModeSSXLVideoPresenter, KXWolfRoomModeSSXLGuestMode> {
 public:
  using Guest = KXWolfRoomModeSSXLGuestMode;
  // Where effects stand, from the seat's corner.
  struct Effects {
    Point coins;
    double coinSide = 80;
    std::optional<Point> relation = {};  // in the middle of the lower part unless told
  };
  KXRoomSSXLVideoSeat(KXWolfRoomModeSSXLVideoPresenter& mode, HostView& seat, int number, Rect frame,
                      const Effects& effects);

  void updateUI(const Guest& guest) override;
  void updateSeatVoiceEffect(bool speaking) override;

 protected:
  static constexpr double Edge = 7.5;
  HostView& seat() const { return *m_seat; }
  HostLinearLayout& lowerRow() const { return *m_lowerRow; }  // along the lower edge
  const Rect& place() const { return m_frame; }
  void resize(Rect frame);  // for effects that come
  virtual void openCard() const { mode().openCard(guest()); }

 private:
  Value frameOf(const KXWolfRoomUserModel&) const override { return {}; }  // frames are round
  void buildFreeSeat(int number);
  void buildMarks(int number);
  void tapped();

  const Ref<HostView> m_seat;
  Rect m_frame;
  const Effects m_spots;
  Ref<HostView> m_nobody, m_free, m_away, m_voice, m_more;
  std::unique_ptr<KXWolfRoomCpnSeatVoiceEffect> m_ripple;
  std::unique_ptr<SexNameItem> m_name;
  Ref<HostLinearLayout> m_lowerRow;
  Ref<HostImageView> m_micOff;
  Ref<HostLabel> m_offer, m_number;
  Lifetime m_voiceTime;
};

}  // namespace kx::room
