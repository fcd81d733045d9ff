#pragma once
#include <functional>
#include <memory>
#include <optional>
#include <vector>

#include "foundation/widgets/SeatAnimation.h"
#include "game_room/modes/SeatBoard.h"
#include "game_room/modes/love_hut/KXWolfRoomModeLMXWDataPool.h"
#include "game_room/parts/seats/KXModeCommonBaseHead.h"
#include "platform/views/HostLabel.h"

namespace kx::room {

// One of the hut's two large seats: its guest's picture or camera, and a shade over it while he is not here.
class HutSeat : public KXModeCommonBaseHead {
 public:
  static constexpr double Side = 162.5;
  HutSeat(RoomContext& room, HostView& seat, std::function<void()> tapped);

  void updateUI(const KXWolfRoomUserModel& guest);
  void updateSeatVoiceEffect(bool speaking) override;
  void showLeaving(int secondsLeft);  // he has gone, and the hut closes soon

 private:
  Value frameOf(const KXWolfRoomUserModel&) const override { return {}; }  // frames are round
  void buildVoice();
  void buildInfo();
  void buildShade();

  bool m_maySpeak = false;
  SeatAnimation m_voice;
  Ref<HostImageView> m_muted, m_sex;
  Ref<HostLabel> m_name, m_description, m_time;
  Ref<HostView> m_shade;
};

// Both seats side by side.
class HutSeats : public SeatBoard<HutSeat, HutGuest> {
 public:
  HutSeats(RoomContext& room, const KXWolfRoomModeLMXWDataPool& pool, HostView& board,
           std::function<void(int place)> tapped);

  void updateUI() override;
  void showLeaving(int secondsLeft);  // on the seats of those who have gone

 private:
  const KXWolfRoomModeLMXWDataPool& m_pool;
  std::optional<int> m_left;  // seconds until the hut closes; nothing: nobody has gone yet
};

}  // namespace kx::room
