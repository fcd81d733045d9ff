#pragma once
#include <string_view>

#include "platform/views/HostLabel.h"

namespace kx::room {

// What a gift to everybody leaves on each seat: its picture and how many there were.
class KXWolfRoomCpnMicRewardGiftView : public Chained<KXWolfRoomCpnMicRewardGiftView, HostView> {
 public:
  enum NumberPlace : int { Above = 1, Beside = 2 };
  KXWolfRoomCpnMicRewardGiftView(int place, std::string_view gift);
  void refreshNum(int number);  // one gift needs no number

 private:
  Ref<HostLabel> m_number;
};

}  // namespace kx::room
