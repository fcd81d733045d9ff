#pragma once
#include "foundation/widgets/SeatAnimation.h"
#include "game_room/modes/ModeSeat.h"
#include "platform/views/HostLabel.h"

namespace kx::room {

class KXWolfRoomModeLCNMPresenter;

// A guest of the show as the running stage wants him: with his name, his hearts, a button that chooses him, or whom he
// has chosen. An empty seat invites.
class KXRoomLCNMSeat : public ModeSeat<KXWolfRoomModeLCNMPresenter> {
 public:
  static constexpr double RingWidth = 65, LinesHeight = 36;  // what stands below the head
  KXRoomLCNMSeat(KXWolfRoomModeLCNMPresenter& mode, HostView& seat, double width = RingWidth);

  HostView& seatView() const { return *m_seat; }
  void updateUI(const KXWolfRoomUserModel& guest) override;
  void updateSeatVoiceEffect(bool speaking) override;

 private:
  enum class Lines : std::uint8_t { Name, NameAndHearts, Choose, Chosen };

  void buildFace();
  void buildMarks();
  void buildChoice();
  void buildLines();
  void buildVoice();

  Lines linesOf(const KXWolfRoomUserModel& guest) const;
  void showFace(bool seated);
  void showMarks(bool seated);
  void showLines(Lines lines);

  const Ref<HostView> m_seat;
  const double m_side;  // of the head
  SeatAnimation m_voice;
  Ref<HostView> m_face, m_more, m_away, m_choose, m_chosen, m_choice, m_lines, m_heartRow;
  Ref<HostImageView> m_faceIcon, m_micOff, m_crown;
  Ref<HostLabel> m_invitation, m_number, m_chooseNumber, m_chooseWord, m_choiceNumber, m_name, m_hearts;
  Lifetime m_voiceTime;
};

}  // namespace kx::room
