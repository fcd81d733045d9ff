#pragma once
#include <cstdint>
#include <functional>
#include <string_view>

#include "platform/time/Lifetime.h"
#include "platform/views/HostLabel.h"

namespace kx::room {

class RoomContext;

// The button with which the host moves a game on, in a row at the upper edge of the chat. Beside it a stage may offer
// something to others.
class StepButton {
 public:
  static constexpr double UsualRest = 1;
  // `step` says for how many seconds the button rests after the tap.
  StepButton(RoomContext& room, HostView& layer, std::function<double()> step);

  void setTop(double top) { m_row->top(top); }
  enum class Look : std::uint8_t { Gold, HighGold, DarkOnGold, Pink };
  // For the host alone; no text: the game can't begin yet. Several steps may have the same words: `step` tells them
  // apart.
  void show(std::string_view text, int step, Look look = Look::Gold);
  void rest(double seconds);

  void offer(std::string_view text, std::function<void()> action);  // a new one takes no taps for a moment
  void withdrawOffer() { m_offer->gone(); }

 private:
  HostLabel& addButton(std::string_view text);
  void tapped();

  RoomContext& m_room;
  const std::function<double()> m_step;
  const Owned<HostView> m_row;
  Ref<HostLabel> m_offer, m_button;
  int m_offers = 0;
  Lifetime m_rest;
};

}  // namespace kx::room
