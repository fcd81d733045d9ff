#pragma once
#include <cstdint>
#include <deque>
#include <functional>

#include "foundation/widgets/Countdown.h"
#include "game_room/modes/matchmaking/KXWolfRoomModeSSXLDataPool.h"
#include "platform/views/HostAnimation.h"
#include "platform/views/HostLabel.h"
#include "platform/views/HostLinearLayout.h"

namespace kx {
class PageHost;
}

namespace kx::room {

// A guest's hearts in the colour of his team. What a prop gives or takes rolls by beside them, one change after
// another; while each heart counts more, the time that is left stands there in place of his tags.
class KXRoomSSXLVideoHeartValue {
 public:
  KXRoomSSXLVideoHeartValue(PageHost& page, HostView& row, HostView& tags);

  void show(const KXWolfRoomModeSSXLGuestMode& guest, bool counts);  // hearts count once the game runs
  void insertPropHeartValue(std::int64_t change);
  // Nothing while one runs. `left` hears of each second.
  void openBloodPropAdditionTimer(int seconds, int addition, std::function<void(int left)> left);
  void clearup();

 private:
  void unfold(bool open, std::function<void()> then);
  void showNext();
  void roll(std::int64_t change);
  void placeTags();
  void fadeTags(bool in, double seconds);

  PageHost& m_page;
  const Ref<HostView> m_tags;
  const Ref<HostLinearLayout> m_pill;
  Ref<HostLabel> m_value, m_countdownLabel;
  Ref<HostView> m_strip;
  Ref<HostLabel> m_change;  // the one that shows
  std::deque<std::int64_t> m_changes;
  HostTimer m_next;
  HostAnimation::Running m_folding;
  Countdown m_countdown;
  bool m_isOpen = false;
  Lifetime m_life;
};

}  // namespace kx::room
