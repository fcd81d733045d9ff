#pragma once
#include "platform/time/Lifetime.h"
#include "platform/views/HostView.h"

namespace kx::room {

class RoomContext;
class RoomFrame;

// Over a hosted game the chat lies in a narrow strip. A button at the end of the dock's input bar pulls it up into a
// sheet, and a tap beside that puts it back. Whoever places the chat says so here, so that it doesn't jump meanwhile.
class GameExpandController {
 public:
  GameExpandController(RoomContext& room, RoomFrame& frame);

  void initExpandView();  // once the page's regions stand
  void placeChat(double top);

 private:
  void refreshExpandInputView(bool offered);
  void toggleExpandChatView();
  void placeOnSheet();
  void recordOpening() const;

  RoomContext& m_room;
  RoomFrame& m_frame;
  Ref<HostView> m_toggle, m_overlay, m_sheet;
  bool m_isExpanded = false;
  double m_chatTop = 0;  // in the strip
  Lifetime m_life;
};

}  // namespace kx::room
