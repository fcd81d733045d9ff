#pragma once
#include <cstdint>
#include <functional>
#include <utility>

#include "platform/time/Listeners.h"
#include "platform/values/Value.h"

namespace kx::room {

// A stage of a mode's game has been entered. Any may follow any other, itself included.
struct StageChange {
  // Found: a sync of the room says that the stage runs; it is only drawn. Begun: it begins just now, with its effects.
  enum Cause : std::uint8_t { Found, Begun };
  static constexpr int None = -1;
  int from = None;  // none: the first that is known
  int to = 0;
  Cause cause = Found;
  Value info = {};  // what the server said with it
};

// Where a mode's game stands. The server alone moves it on; whoever draws a part of the game listens.
class StageMachine {
 public:
  int stage() const { return m_stage; }
  void onEnter(const LifeSign& owner, std::function<void(const StageChange&)> handler) {
    m_listeners.add(owner, std::move(handler));
  }
  void enter(int stage, StageChange::Cause cause, const Value& info = {}) {
    m_listeners.tell({std::exchange(m_stage, stage), stage, cause, info});
  }

 private:
  int m_stage = StageChange::None;
  Listeners<const StageChange&> m_listeners;
};

}  // namespace kx::room
