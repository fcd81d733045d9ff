#pragma once
#include <optional>
#include <string>
#include <string_view>

#include "foundation/widgets/BubbleTipView.h"
#include "platform/time/Lifetime.h"

namespace kx::room {

class RoomContext;

// Short words above a button of the dock that leads to something new. One tip is shown at a time, the weightiest.
class KXWolfRoomCpnBubbleTipPresenter {
 public:
  explicit KXWolfRoomCpnBubbleTipPresenter(RoomContext& room);

 private:
  struct Tip;
  void showBubbleTip(int type, const std::string& text);
  void show(const Tip& tip, std::string_view text);
  void dismiss();

  RoomContext& m_room;
  Owned<HostView> m_ground;  // as large as the page, while a tip is on screen
  std::optional<BubbleTipView> m_bubble;
  int m_priority = 0;  // of the tip on screen; 0: there is none
  const Tip* m_tip = nullptr;
  std::string m_text;
  Lifetime m_patience, m_life;
};

}  // namespace kx::room
