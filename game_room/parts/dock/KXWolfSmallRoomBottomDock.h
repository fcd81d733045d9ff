#pragma once
#include <cstdint>
#include <functional>

#include "platform/time/Lifetime.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLabel.h"

namespace kx::room {

class RoomContext;

// The lowest row of the small room, where only its two players may write in the chat.
class KXWolfSmallRoomBottomDock {
 public:
  enum Action : std::uint8_t { Input = 1, Emoji, Microphone };
  using Pressed = std::function<void(Action action, Point corner)>;  // of the microphone's button, in the window
  KXWolfSmallRoomBottomDock(RoomContext& room, Pressed pressed);

  enum Style : std::uint8_t { Barrage, Chat };  // what everybody else writes flies across the room
  void updateControlStyle(Style style);
  HostView& bottomControlView() const { return *m_view; }

 private:
  HostView& addButton(std::string_view icon, double right, Action action);
  void press(HostView& button, Action action) const;

  RoomContext& m_room;
  const Pressed m_pressed;
  Owned<HostView> m_view;
  Ref<HostLabel> m_input;
  Ref<HostView> m_emoji, m_microphone;
  Lifetime m_life;
};

}  // namespace kx::room
