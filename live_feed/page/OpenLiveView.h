#pragma once
#include <deque>

#include "platform/time/Loop.h"
#include "platform/values/Value.h"
#include "platform/views/HostLabel.h"

namespace kx::live {

class LiveContext;

// Says below the title bar who has just gone live, one after another. A tap leads there.
class OpenLiveView {
 public:
  explicit OpenLiveView(LiveContext& live);

  void addQueue(const Value& row);
  void play();  // the next one at once, in place of the one that shows
  void closeAnim() { m_ticks.stop(), m_waiting.clear(); }

 private:
  void tryPlayAnim();
  void playAnim(const Value& row);

  LiveContext& m_live;
  std::deque<Value> m_waiting;
  Value m_shown;
  Ref<HostView> m_bar;
  Ref<HostLabel> m_title;
  HostTimer m_ticks;
  Lifetime m_shows;  // ends with the tip that is seen
};

}  // namespace kx::live
