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
  struct Places {
    // Effects, from the seat's upper left corner.
    Point coins;
    double coinSide = 80;
    std::optional<Point> relation = {};  // in the middle of the lower part unless told
    // What is written, from the lower left one, and the shade below it.
    double left = 7.5, hearts = 7.5, name = 22, voice = 44;
    double shade = 40, dark = 0.4;
  };
  KXRoomSSXLVideoSeat(KXWolfRoomModeSSXLVideoPresenter& mode, HostView& seat, int number, Rect frame,
                      const Places& places);

  void updateUI(const Guest& guest) override;
  void updateSeatVoiceEffect(bool speaking) override;

 protected:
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
  const Places m_places;
  Ref<HostView> m_nobody, m_free, m_away, m_voice, m_more;
  std::unique_ptr<KXWolfRoomCpnSeatVoiceEffect> m_ripple;
  std::unique_ptr<SexNameItem> m_name;
  Ref<HostLinearLayout> m_lowerRow;
  Ref<HostImageView> m_micOff;
  Ref<HostLabel> m_offer, m_number;
  Lifetime m_voiceTime;
};

}  // namespace kx::room
