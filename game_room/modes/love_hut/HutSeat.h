#pragma once
#include <functional>
#include <memory>
#include <optional>
#include <vector>

#include "foundation/widgets/SeatAnimation.h"
#include "game_room/modes/KXWolfRoomModeBasePresenter.h"
#include "game_room/parts/seats/KXModeCommonBaseHead.h"
#include "platform/views/HostLabel.h"

namespace kx::room {

struct KXWolfRoomModeLMXWDataPool;

// One of the hut's two large seats: its guest's picture or camera, and a shade over it while he is not here.
class HutSeat : public KXModeCommonBaseHead {
 public:
  static constexpr double Side = 162.5;
  HutSeat(RoomContext& room, HostView& seat, std::function<void()> tapped);

  void updateUI(const KXWolfRoomUserModel& guest) override;
  void updateSeatVoiceEffect(bool speaking) override;
  void showLeaving(int secondsLeft);  // he has gone, and the hut closes soon
  HostView& getVideoView() const { return videoView(); }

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
class HutSeats : public SeatStage {
 public:
  HutSeats(RoomContext& room, const KXWolfRoomModeLMXWDataPool& pool, HostView& board,
           std::function<void(int place)> tapped);

  std::vector<KXModeCommonBaseHead*> heads() override;
  void updateUI() override;
  void showLeaving(int secondsLeft);  // on the seats of those who have gone
  const HutSeat& at(int place) const { return *m_seats[std::size_t(place - 1)]; }

 private:
  const KXWolfRoomModeLMXWDataPool& m_pool;
  std::vector<std::unique_ptr<HutSeat>> m_seats;
  std::optional<int> m_left;  // seconds until the hut closes; nothing: nobody has gone yet
};

}  // namespace kx::room
