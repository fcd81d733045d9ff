#pragma once
#include <deque>
#include <string>

#include "platform/time/Lifetime.h"

namespace kx::room {

class RoomContext;
class RoomFrame;
struct PageState;
struct RoomComponents;

// Short reminders beside the game, each for a few seconds.
class RoomBubbles {
 public:
  RoomBubbles(RoomContext& room, PageState& state, const std::unique_ptr<RoomComponents>& components, RoomFrame& frame)
      : m_room(room), m_state(state), m_components(components), m_frame(frame) {}

  // Follow this room: 30 seconds after the join, to those who don't.
  void startFoucsTimer();
  void stopFouceTimer() { m_focus.restart(); }

  // The room has climbed: under the top bar, once in 5 seconds.
  void refreshRankBubble();

  // Calls to the clan's battle wait for each other.
  void familyBattleBeginBubble(std::string text);

 private:
  void showBattleText();

  RoomContext& m_room;
  PageState& m_state;
  const std::unique_ptr<RoomComponents>& m_components;
  RoomFrame& m_frame;
  bool m_canShowRank = true;
  std::deque<std::string> m_battleTexts;  // the first is on screen
  Lifetime m_focus, m_life;
};

}  // namespace kx::room
