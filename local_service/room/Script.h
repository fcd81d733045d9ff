#pragma once
#include <functional>
#include <string_view>
#include <utility>

#include "platform/time/Lifetime.h"
#include "platform/values/Value.h"

namespace kx {
class Loop;
}

namespace kx::service {

// Plays steps one after another, each "at" its second: {"round": 60, "script": [{"at": 1, "...": "..."}]}. After the
// round it begins anew; without one it is played once.
class Script {
 public:
  // `round` counts from 0.
  using Play = std::function<void(const Value& step, int round)>;
  Script(Loop& loop, Play play) : m_loop(loop), m_play(std::move(play)) {}

  void begin(const Value& file);  // in the place of what ran before; nothing: it rests

  double secondsUntil(std::string_view does) const;  // the next step that does this; without end when none will

 private:
  void next();

  Loop& m_loop;
  const Play m_play;
  Value m_file;
  int m_step = 0, m_round = 0;
  double m_roundBegan = 0;
  Lifetime m_life;
};

}  // namespace kx::service
