#pragma once
#include "platform/views/HostImageView.h"
#include "platform/views/HostLabel.h"

namespace kx::room {

struct ChatBox;
class RoomContext;

// A line in a plain box.
class ChatBoxCell {
 public:
  ChatBoxCell(HostView& cell, RoomContext& room);
  void show(const ChatBox& box);

 private:
  void followLink(const ChatBox& box);

  RoomContext& m_room;
  Point m_finger;  // on the text
  Ref<HostView> m_box;
  Ref<HostImageView> m_ground, m_lead, m_tail;
  Ref<HostLabel> m_badge, m_text, m_button;
};

}  // namespace kx::room
