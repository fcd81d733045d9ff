#pragma once
#include <functional>

#include "foundation/widgets/Countdown.h"
#include "game_room/core/widgets/KXWolfRoomCpnSeatVoiceEffect.h"
#include "game_room/modes/ModeSeat.h"
#include "game_room/modes/undercover/KXWolfRoomModeSpyDataPool.h"
#include "platform/views/HostLabel.h"

namespace kx::room {

class KXWolfRoomCircleProgressView;
class SeatModePresenter;

// One of the six chairs: who sits there, how long he may still speak, and who suspects him. The marks beside the head
// face the middle of the table.
class KXRoomSpySeatItem : public ModeSeat<SeatModePresenter, KXSpyGamePlayer> {
 public:
  static constexpr Size Whole{86, 90.5};
  KXRoomSpySeatItem(SeatModePresenter& mode, HostView& seat, int number, std::function<void()> vote);
  ~KXRoomSpySeatItem() override;

  void updateUI(const KXSpyGamePlayer& player) override;
  void updateSeatVoiceEffect(bool speaking) override { m_voice.show(speaking); }

  // His turn to speak: what is left of it, and how long it was as a whole.
  void startProgress(int countDown, int stageTime);
  void stopProgress();

  // ---- While the table votes
  void updateVoting(const KXSpyGamePlayer& player);  // the own user may choose him
  void updateVotingGone();
  void updateVotingStatus(const KXSpyGamePlayer& player);
  void updateVotingStatusGone();

 private:
  void buildHead();
  void buildMarks(HostView& seat);
  void buildVotes(HostView& seat, std::function<void()> vote);
  // At this distance from the outer edge of the table.
  template <class View>
  View& fromEdge(View& view, double distance) const {
    return m_isAtRight ? view.right(distance) : view.left(distance);
  }
  void drawPlayer(const KXSpyGamePlayer& player);

  const int m_number;
  const bool m_isAtRight;
  KXWolfRoomCpnSeatVoiceEffect m_voice;
  Ref<HostView> m_chair, m_disc, m_more, m_voteColumn;
  Ref<KXWolfRoomCircleProgressView> m_ring;
  Ref<HostImageView> m_mark, m_ready;
  Ref<HostLabel> m_name, m_hostTag, m_badge, m_voteButton, m_votingTag;
  Countdown m_turn;
};

}  // namespace kx::room
