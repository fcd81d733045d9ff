#pragma once
#include <string_view>

#include "game_room/core/widgets/KXWolfRoomCpnNumEffectView.h"

namespace kx::room {

// What a gift to all seats leaves on each of them: its picture and how many there were.
class KXWolfRoomCpnMicRewardGiftView : public Chained<KXWolfRoomCpnMicRewardGiftView, HostView> {
 public:
  enum NumberPlace : int { Above = 1, Beside = 2 };
  KXWolfRoomCpnMicRewardGiftView(RoomContext& room, int place, std::string_view gift);
  void refreshNum(int number);  // one gift needs no number

 private:
  Ref<KXWolfRoomCpnNumEffectView> m_number;
};

}  // namespace kx::room
