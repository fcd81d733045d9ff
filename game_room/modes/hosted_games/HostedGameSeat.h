#pragma once
#include "game_room/core/widgets/KXWolfRoomCpnSeatVoiceEffect.h"
#include "game_room/modes/GamePlayer.h"
#include "game_room/modes/ModeSeat.h"
#include "platform/views/HostLabel.h"

namespace kx::room {

class HostedGamePresenter;

// One of the eight seats above a hosted game: who sits there, whether he is ready, plays or leads, and the arrow that
// opens the menu of those who run the room.
class HostedGameSeat : public ModeSeat<HostedGamePresenter, GamePlayer> {
 public:
  HostedGameSeat(HostedGamePresenter& mode, HostView& place, int position);

  void updateUI(const GamePlayer& player) override;
  void updateSeatVoiceEffect(bool speaking) override { m_voice.show(speaking); }

 protected:
  Value frameOf(const KXWolfRoomUserModel&) const override { return {}; }  // no room for frames

 private:
  void buildMarks(double scale);

  KXWolfRoomCpnSeatVoiceEffect m_voice;
  Ref<HostView> m_empty, m_silent, m_captain, m_arrow;
  Ref<HostLabel> m_status;
};

}  // namespace kx::room
