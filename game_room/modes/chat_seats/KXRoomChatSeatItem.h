#pragma once
#include <cstdint>

#include "game_room/modes/NamedSeat.h"

namespace kx::room {

class KXWolfRoomModeChatPresenter;

// One of the eight chairs, with the guest's heart value below his name.
class KXRoomChatSeatItem : public NamedSeat {
 public:
  static constexpr Size Whole{60, 98};
  KXRoomChatSeatItem(KXWolfRoomModeChatPresenter& mode, HostView& seat, int number);

  void updateUI(const KXWolfRoomUserModel& guest) override;

 private:
  void showHeartValue(std::int64_t value);

  Ref<HostView> m_heartRow;
  Ref<HostImageView> m_crown, m_fire;
  Ref<HostLabel> m_hearts;
};

}  // namespace kx::room
